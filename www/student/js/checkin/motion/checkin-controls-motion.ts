/*
 * Animates the controls of a check-in from where the last layout snapshot saw them to where they
 * stand now. The new elements are measured in place, and their differences from the snapshot
 * become starting offsets that run to zero. A control or dialog that has left is shown by a ghost,
 * which is removed when its effect is done. Rows that open work without a snapshot: the frame they
 * start from is measured at the press.
 */
import type { CheckinLayoutSnapshot } from './checkin-layout'
import { controlGlyphPaths } from './checkin-motion-loader'
import { cancelEffect, type MotionContext, play, removeStyles, shadowOf, springy } from './motion-effects'

const within = (root: ParentNode, key: string) =>
  root.querySelector<HTMLElement>(`[data-checkin-motion="${key}"]`)

// Pausing and going on

/** The large button makes room for the control that ends the exercise, and takes it back. */
export function animateSessionControls(
  context: MotionContext,
  previous: CheckinLayoutSnapshot,
  phaseChanged: boolean,
) {
  const root = context.root!
  const primary = within(root, 'control-primary')
  const old = previous.rects.get('control-primary')?.rect
  if (!primary || !old) return
  const row = primary.parentElement!
  const now = primary.getBoundingClientRect()
  const ease = springy(360, 0.08)
  // Old minus new is the offset that puts the button back where it was: a move from top 600 to top
  // 560 gives 40, which then runs to 0. Differences of up to half a pixel start nothing.
  const rise = old.top - now.top
  const isWider = Math.abs(old.width - now.width) > 0.5
  if (isWider || Math.abs(rise) > 0.5) {
    const width = isWider && { width: [`${old.width}px`, `${now.width}px`] }
    play(primary, { translateY: [rise, 0], ...width, ease }, context)
  }

  const end = within(root, 'control-end')
  const oldEnd = previous.rects.get('control-end')
  if (end) {
    // A control that wasn't there starts shifted by the width the large button gives up: when that
    // shrinks from 300 to 180, it comes in from 120 px to the right. One that was there goes on
    // from its old left edge and opacity.
    const offset = oldEnd ? oldEnd.rect.left - end.getBoundingClientRect().left : old.width - now.width
    const opacity = oldEnd?.opacity ?? 0
    if (Math.abs(offset) > 0.5 || opacity < 1) {
      play(end, { opacity: [opacity, 1], translateX: [offset, 0], ease }, context)
    }
  } else if (oldEnd) {
    leaveEnd(context, row, oldEnd, now.width - old.width)
  }
  if (phaseChanged) turnGlyph(context, primary, previous)
}

function leaveEnd(
  context: MotionContext,
  row: HTMLElement,
  { node, rect, opacity }: { node: HTMLElement; rect: DOMRect; opacity: number },
  distance: number,
) {
  const ghost = shadowOf(node)
  const place = row.getBoundingClientRect()
  ghost.classList.add('checkin-control-ghost')
  // Snapshot rects are relative to the window, the ghost's place to the row, so the row's own
  // corner is subtracted.
  Object.assign(ghost.style, {
    left: `${rect.left - place.left}px`,
    top: `${rect.top - place.top}px`,
    width: `${rect.width}px`,
  })
  row.append(ghost)
  play(ghost, { opacity: [opacity, 0], translateX: [0, distance], ease: springy(360, 0.08) }, context, () =>
    ghost.remove(),
  )
}

function turnGlyph(
  context: MotionContext,
  primary: HTMLElement,
  { phase, controlPaths }: CheckinLayoutSnapshot,
) {
  // Paths from the snapshot win, which keeps a glyph that was still turning from jumping. Where
  // the snapshot has none at an index, the glyph that belongs to the former phase is the start.
  const last = controlGlyphPaths(phase === 'paused')
  for (const [index, path] of [...primary.querySelectorAll('[data-checkin-control-icon] path')].entries()) {
    const shape = path.getAttribute('d')!
    play(path, { d: [controlPaths[index] ?? last[index]!, shape], duration: 260 }, context)
  }
  const label = primary.querySelector('[data-control-label]')
  play(label, { opacity: [0, 1], translateY: [4, 0], duration: 220 }, context)
}

// The question whether to end

export function animateEndDialog(
  context: MotionContext,
  previous: CheckinLayoutSnapshot | null,
  isSame: boolean,
) {
  const { viewport } = context
  const scrim = viewport.querySelector<HTMLElement>('[data-checkin-end-dialog]')
  const panel = scrim?.querySelector<HTMLElement>('.dialog')
  const last = previous?.endDialog
  if (scrim && panel) {
    // Values are taken over only from a dialog with the same key. One that practically stood at
    // rest is left alone, one seen halfway goes on from there, and a new one starts 20 px lower at
    // a scale of 0.96.
    const seen = last?.key === scrim.dataset.checkinEndDialog ? last : null
    const isThere =
      seen &&
      Math.min(seen.opacity, seen.panelOpacity) >= 0.999 &&
      Math.abs(seen.y) < 0.1 &&
      Math.abs(seen.scale - 1) < 0.001
    if (isThere) return
    play(scrim, { opacity: [seen?.opacity ?? 0, 1], duration: 260 }, context)
    panel.style.transformOrigin = '50% 80%'
    const coming = {
      opacity: [seen?.panelOpacity ?? 0, 1],
      translateY: [seen?.y ?? 20, 0],
      scale: [seen?.scale ?? 0.96, 1],
    }
    play(panel, { ...coming, duration: 340, ease: 'outQuart' }, context, () =>
      removeStyles(panel, 'transform-origin'),
    )
  } else if (last && isSame && !viewport.querySelector('.dialog-scrim')) {
    const ghost = shadowOf(last.node)
    ghost.classList.add('checkin-end-dialog-exit')
    viewport.append(ghost)
    const going = { opacity: [last.panelOpacity, 0], translateY: [last.y, 8], scale: [last.scale, 0.98] }
    play(ghost.querySelector('.dialog'), { ...going, duration: 180 }, context)
    play(ghost, { opacity: [last.opacity, 0], duration: 200 }, context, () => ghost.remove())
  }
}

// What is chosen before the start

/** The mark of the choice slides from the last one to the new one. */
export function animateSelection(context: MotionContext, { selections }: CheckinLayoutSnapshot) {
  const chosen = context.root!.querySelectorAll<HTMLElement>(':is(.category-btn, .sport-btn).selected')
  for (const button of chosen) {
    // The old choice is looked up by action, so that a group of buttons is compared with its own
    // last choice. The same value, or an old rect without width, gives nothing to slide from.
    const old = selections.get(button.dataset.action!)
    if (!old || old.value === button.dataset.value || old.rect.width === 0) continue
    play(button.querySelector('.sport-check'), { scale: [0.6, 1], opacity: [0, 1], duration: 180 }, context)

    const now = button.getBoundingClientRect()
    const surface = document.createElement('span')
    surface.className = 'checkin-selection-surface'
    surface.setAttribute('aria-hidden', 'true')
    // The colour is read before the button turns transparent; afterwards the span would get no
    // colour either. It is the span that gets scaled, because scaling the button would distort its
    // label. From a button 80 px wide to one of 100, the span starts at a scaleX of 0.8.
    surface.style.background = getComputedStyle(button).backgroundColor
    button.prepend(surface)
    button.style.background = 'transparent'
    const way = {
      translateX: [old.rect.left - now.left, 0],
      translateY: [old.rect.top - now.top, 0],
      scaleX: [old.rect.width / now.width, 1],
      scaleY: [old.rect.height / now.height, 1],
    }
    play(surface, { ...way, duration: 220 }, context, () => {
      surface.remove()
      removeStyles(button, 'background')
    })
  }
}

// Rows that open

const contentOf = (disclosure: HTMLElement) => disclosure.querySelector<HTMLElement>(':scope > :not(summary)')

export function animateDisclosure(
  context: MotionContext,
  disclosure: HTMLDetailsElement,
  { height, opacity, opening }: { height: number; opacity: number; opening: boolean },
) {
  const content = contentOf(disclosure)
  const summary = disclosure.querySelector('summary')
  // Running effects are cancelled before measuring, so that their height isn't taken for the
  // natural one.
  cancelEffect(disclosure)
  if (content) cancelEffect(content)
  disclosure.open = opening
  // The row has its final state just long enough to read the height for it. Then it is open until
  // the effect is done, even on the way to closed, because a closed details element hides the
  // content that should be seen shrinking.
  const target = disclosure.getBoundingClientRect().height
  disclosure.open = true
  disclosure.dataset.disclosureTarget = opening ? 'open' : 'closed'
  disclosure.style.overflow = 'clip'
  summary?.setAttribute('aria-expanded', String(opening))
  content?.toggleAttribute('inert', !opening)
  play(content, { opacity: [opacity, opening ? 1 : 0], duration: 280 }, context)
  play(disclosure, { height: [`${height}px`, `${target}px`], duration: 280 }, context, () => {
    disclosure.open = opening
    delete disclosure.dataset.disclosureTarget
    removeStyles(disclosure, 'overflow')
    summary?.removeAttribute('aria-expanded')
    content?.removeAttribute('inert')
  })
}

/** A press in the middle of the way turns it around. */
export function toggleDisclosure(context: MotionContext, disclosure: HTMLDetailsElement) {
  const { disclosureTarget: target } = disclosure.dataset
  const content = contentOf(disclosure)
  // The frame is read before `animateDisclosure` cancels anything, so a turned row starts from the
  // height on the screen. `open` is true on both ways and can't tell the direction; the target
  // mark can: while it says closed, a press opens.
  const frame = {
    height: disclosure.getBoundingClientRect().height,
    opacity: disclosure.open && content ? Number(getComputedStyle(content).opacity) : 0,
    opening: target ? target === 'closed' : !disclosure.open,
  }
  animateDisclosure(context, disclosure, frame)
}
