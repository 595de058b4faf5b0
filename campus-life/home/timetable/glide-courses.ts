import { flushSync } from 'react-dom'
import { MOTION_TOKENS } from '../../core'

const { stiffness, damping, mass } = MOTION_TOKENS.layoutSpring
const DURATION = 420

/** The layout spring as an easing: its way from 0 to 1 in even steps. */
const easing = (() => {
  const pull = damping / (2 * mass)
  const swing = Math.sqrt(stiffness / mass - pull ** 2)
  const at = (step: number) => {
    const time = (step * DURATION) / 24_000
    return 1 - Math.exp(-pull * time) * (Math.cos(swing * time) + (pull / swing) * Math.sin(swing * time))
  }
  return `linear(${Array.from({ length: 24 }, (_, step) => at(step).toFixed(4)).join(', ')}, 1)`
})()

const coursesIn = (board: HTMLElement) =>
  new Map(
    [...board.querySelectorAll<HTMLElement>('[data-course]')].map((element) => [
      element.dataset.course,
      { element, box: element.getBoundingClientRect() },
    ]),
  )

/** Draws a change of the board and lets each course glide from where it was to where it is. */
export function glideCourses(board: HTMLElement | null, reducedMotion: boolean, change: () => void) {
  if (!board?.animate || reducedMotion) return change()
  const before = coursesIn(board)
  flushSync(change)
  for (const [id, { element, box }] of coursesIn(board)) {
    const from = before.get(id)?.box
    if (!from || !box.width || !box.height) continue
    const move = `translate(${from.left - box.left}px, ${from.top - box.top}px)`
    const scale = `scale(${from.width / box.width}, ${from.height / box.height})`
    element.animate(
      [
        { transformOrigin: '0 0', transform: `${move} ${scale}` },
        { transformOrigin: '0 0', transform: 'none' },
      ],
      {
        duration: DURATION,
        easing,
      },
    )
  }
}
