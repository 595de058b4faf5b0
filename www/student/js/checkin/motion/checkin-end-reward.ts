/*
 * Chooses the words for an ended exercise, decides whether the end happened on this page, and
 * plays the effects for it. The decision compares the last snapshot with the data attributes of
 * the page as it is now. The halo, the ring and the copy of the ending control are added to the
 * page as decoration and removed when their effects are over, while the encouragement just fades
 * in.
 */
import { tx } from '../../i18n'
import { icon } from '../../icons'
import type { CheckinLayoutSnapshot } from './checkin-layout'
import type { MotionContext, Play } from './motion-effects'

/** A word at the end, by the hours that will probably count. */
export function endRewardText(credited: unknown) {
  // Zero is told apart from unknown: 0 gets this sentence, 1.5 the one about the goal, and null,
  // NaN or a negative number the neutral one.
  if (credited === 0) return tx('每一次行动，都有意义。', 'Every effort matters.')
  return typeof credited === 'number' && credited > 0 && Number.isFinite(credited)
    ? tx('目标达成，做得不错。', 'Goal reached. Well done.')
    : tx('今天的坚持，已完成。', 'Your effort for today is complete.')
}

/** The exercise ended on this page just now; one that is found ended was rewarded before. */
export function isEndReward(previous: CheckinLayoutSnapshot, { dataset }: HTMLElement) {
  // The session must be present as well as equal, since two missing ones would compare as equal
  // too.
  return (
    previous.page === 'running' &&
    (previous.phase === 'active' || previous.phase === 'paused') &&
    dataset.checkinPage === 'finished' &&
    previous.owner === dataset.checkinOwner &&
    Boolean(previous.session) &&
    previous.session === dataset.checkinSession
  )
}

// The way along the goal's arc closes to a ring. Both have the same points.
const arc = 'M-70 20C-45 -8 -25 -12 0 -12C25 -12 45 -8 70 20C45 -8 25 -12 0 -12C-25 -12 -45 -8 -70 20'
/**
 * The arc runs out and back along the same line, passing 0 -12 twice. On the way out that point
 * rises to 0 -38, the top of the ring; on the way back it becomes 0 38, the bottom.
 */
const circle = 'M-38 0C-38 -21 -21 -38 0 -38C21 -38 38 -21 38 0C38 21 21 38 0 38C-21 38 -38 21 -38 0'

export function animateEndReward(context: MotionContext, play: Play, previous: CheckinLayoutSnapshot) {
  const root = context.root!
  const timer = root.querySelector<HTMLElement>('[data-checkin-motion="timer"]')
  if (!timer) return
  leaveSlide(context, play, previous)

  const halo = document.createElement('span')
  halo.className = 'checkin-end-halo'
  halo.setAttribute('aria-hidden', 'true')
  timer.append(halo)
  const glow = { opacity: [0, 0.65, 0], scale: [0.85, 1.15, 1.25] }
  play(halo, { ...glow, duration: 760 }, context, () => halo.remove())

  timer.insertAdjacentHTML(
    'beforeend',
    `<svg class="checkin-end-ring" width="160" height="100" viewBox="-90 -55 180 110" aria-hidden="true"><path d="${arc}"/></svg>`,
  )
  const ring = timer.lastElementChild!
  play(ring, { opacity: [0, 0.38, 0], duration: 780 }, context, () => ring.remove())
  // The ring is closed after 180 + 420 = 600 ms, before the fade that removes it ends at 780.
  const closing = { d: [arc, circle], duration: 420, delay: 180, ease: 'inOutCubic' } as const
  play(ring.firstElementChild, closing, context)

  const words = root.querySelector('[data-end-encouragement]')
  play(words, { opacity: [0, 1], translateY: [5, 0], duration: 260, delay: 360 }, context)
}

/** The control that ended the exercise stays a moment longer, with its check mark. */
function leaveSlide(context: MotionContext, play: Play, { endSlide }: CheckinLayoutSnapshot) {
  if (!endSlide || endSlide.rect.width === 0) return
  const { node, rect } = endSlide
  const ghost = document.createElement('div')
  ghost.className = 'checkin-session-controls checkin-end-commit-ghost'
  ghost.inert = true
  ghost.setAttribute('aria-hidden', 'true')
  const control = node.cloneNode(true) as HTMLElement
  // A copy that kept these attributes would double ids and could be found as a second working
  // control.
  for (const element of [control, ...control.querySelectorAll('*')]) {
    for (const name of ['id', 'tabindex', 'data-action']) element.removeAttribute(name)
  }
  const thumb = control.querySelector('[data-slide-thumb]')
  if (thumb) thumb.innerHTML = String(icon('check'))
  ghost.append(control)
  Object.assign(ghost.style, {
    left: `${rect.left}px`,
    top: `${rect.top}px`,
    width: `${rect.width}px`,
    height: `${rect.height}px`,
  })
  context.root!.append(ghost)
  play(ghost, { opacity: [1, 0], scale: [1, 0.98], duration: 200 }, context, () => ghost.remove())
}
