/*
 * Animates the finished page when its blocks collapse or the rows of its proof queue change, and
 * field errors when they come or go. For a reflow, the heights of blocks and rows are measured
 * before the first effect starts and then compared with the snapshot. What is still there runs
 * from its old height to the new one; a row that has left is played by a ghost put back at its old
 * place in the list. Field errors need no snapshot, since they grow from nothing or shrink to it.
 */
import type { CheckinLayoutSnapshot } from './checkin-layout'
import { type MotionContext, type Play, removeStyles, shadowOf } from './motion-effects'

const heightOf = (element: Element) => element.getBoundingClientRect().height
const px = (size: number) => `${size}px`
const PADDING = '12px'

type Row = CheckinLayoutSnapshot['queue'][number]

/**
 * The finished page grows and shrinks: its form while a submission runs, its list of files when one comes or goes.
 * True when it did; whoever asks then leaves everything inside it where it is.
 */
export function animateFormReflow(context: MotionContext, previous: CheckinLayoutSnapshot, play: Play) {
  const root = context.root!
  if (previous.page !== 'finished' || root.dataset.checkinPage !== 'finished') return false

  // A block the snapshot doesn't know has no height to start from and is left out.
  const blocks = [...root.querySelectorAll<HTMLElement>('[data-checkin-collapse]')].flatMap((block) => {
    const old = previous.collapses.get(block.dataset.checkinCollapse!)
    return old ? [{ block, old, height: heightOf(block) }] : []
  })
  const list = root.querySelector<HTMLElement>('.proof-queue')
  const rows = [...root.querySelectorAll<HTMLElement>('.proof-queue-item[data-queue-id]')]
  const heights = rows.map(heightOf)
  const formChanged = blocks.some(({ old, height }) => Math.abs(old.height - height) > 1)
  // Rows are compared by position, so two that swapped places count as a change though both ids
  // are still there.
  const isOther = (row: HTMLElement, index: number) => {
    const old = previous.queue[index]
    return old?.id !== row.dataset.queueId || Math.abs(old!.height - heights[index]!) > 1
  }
  // Ghosts of the last drawing count as a change, so that their way out is carried on.
  const queueChanged =
    rows.length !== previous.queue.length || rows.some(isOther) || previous.queueGhosts.length > 0

  for (const { block, old, height } of blocks) {
    if (Math.abs(old.height - height) < 1) continue
    // A block that ends at height 0 has to be seen while it shrinks.
    block.style.visibility = 'visible'
    const change = { height: [px(old.height), px(height)], opacity: [old.opacity, height === 0 ? 0 : 1] }
    play(block, { ...change, duration: 300 }, context, () => removeStyles(block, 'visibility'))
  }
  if (queueChanged) {
    moveRows(context, previous.queue, rows, heights, play)
    if (list) leaveRows(context, previous, rows, list, play)
  }
  const scroller = root.closest('[data-scroll-key]')
  // This comes after the ghosts are in the list, because the browser limits a scroll position to
  // what the content allows at that moment.
  if ((formChanged || queueChanged) && scroller) scroller.scrollTop = previous.scrollTop
  return formChanged || queueChanged
}

function moveRows(context: MotionContext, before: Row[], rows: HTMLElement[], heights: number[], play: Play) {
  for (const [index, row] of rows.entries()) {
    const height = heights[index]!
    const old = before.find(({ id }) => id === row.dataset.queueId)
    if (!old) {
      const growing = { height: ['0px', px(height)], opacity: [0, 1] }
      // The padding grows along, because a height of 0 alone would still leave 12 px above and
      // below.
      play(row, { ...growing, paddingTop: ['0px', PADDING], paddingBottom: ['0px', PADDING] }, context)
    } else if (Math.abs(old.height - height) > 1) {
      play(row, { height: [px(old.height), px(height)] }, context)
    }
  }
}

function leaveRows(
  context: MotionContext,
  { queue, queueGhosts }: CheckinLayoutSnapshot,
  rows: HTMLElement[],
  list: HTMLElement,
  play: Play,
) {
  const collapse = (
    node: HTMLElement,
    before: Element | null,
    { height, opacity = 1, padding = PADDING }: { height: number; opacity?: number; padding?: string },
    duration: number,
  ) => {
    const ghost = shadowOf(node)
    ghost.dataset.motionGhost = ''
    list.insertBefore(ghost, before)
    const shrinking = { height: [px(height), '0px'], opacity: [opacity, 0] }
    const spacing = { paddingTop: [padding, '0px'], paddingBottom: [padding, '0px'] }
    play(ghost, { ...shrinking, ...spacing, duration }, context, () => ghost.remove())
  }
  const positionOf = (row: HTMLElement) => queue.findIndex(({ id }) => id === row.dataset.queueId)

  // A ghost goes on from the height, opacity and padding it had reached. An index past the end
  // gives null, which puts it last.
  for (const { node, height, index, opacity, padding } of queueGhosts) {
    collapse(node, list.children[index] ?? null, { height, opacity, padding }, 180)
  }
  for (const [position, { id, node, height }] of queue.entries()) {
    if (rows.some((row) => row.dataset.queueId === id)) continue
    // The ghost goes before the first remaining row that stood after it: when b leaves a, b, c,
    // that is c. A new row has position -1 and is never chosen.
    collapse(node, rows.find((row) => positionOf(row) > position) ?? null, { height }, 240)
  }
}

/** An error takes the gap above it along, so that what stands below slides without a jump. */
export function animateFieldError(error: HTMLElement, context: MotionContext, play: Play, removing = false) {
  if (error.dataset.removing) return
  const height = px(heightOf(error))
  // The negative margin cancels the parent's gap: with a gap of 8 px the error starts at -8 and
  // takes no room at all. A gap of `normal` isn't a number and counts as 0.
  const gap = px(-(Number.parseFloat(getComputedStyle(error.parentElement!).rowGap) || 0))
  if (removing) error.dataset.removing = 'true'
  const [heights, opacity, marginTop] = [
    ['0px', height],
    [0, 1],
    [gap, '0px'],
  ]
  const way = (values: (string | number)[]) => (removing ? [...values].reverse() : values) as [string, string]
  error.style.overflow = 'clip'
  const growing = { height: way(heights), opacity: way(opacity), marginTop: way(marginTop) }
  play(error, { ...growing, duration: 220 }, context, () => {
    if (removing) error.remove()
    else removeStyles(error, 'overflow')
  })
}
