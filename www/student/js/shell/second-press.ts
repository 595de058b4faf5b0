import type { App } from './contract'

const AGAIN_MS = 500
const SAME_PLACE_PX = 24

const controlOf = (element: Element | null) => element?.closest('button, a, [data-action]')

/**
 * Many people press everything twice. Where the first half has brought something else under the finger, at once or
 * when the server answered, the second isn't meant for it: no exercise pauses because it was begun twice. Fingers give
 * no click count on every phone, so time and place tell.
 */
export function ignoreSecondPresses(app: App, viewport: HTMLElement) {
  /** What the last press was for and where, what lies there now, and since when if it is something else. */
  let last: { pressed: Element; x: number; y: number; there?: Element | null; since: number } | null = null

  app.registerAfterRender(() => {
    if (!last) return
    const there = controlOf(document.elementFromPoint(last.x, last.y))
    if (there !== last.there) Object.assign(last, { there, since: performance.now() })
  })
  // Whoever typed in between has seen what is there.
  for (const typing of ['keydown', 'input']) {
    window.addEventListener(typing, () => {
      last = null
    })
  }
  viewport.addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp, clientX: x, clientY: y } = event
      if (detail === 0) return // by keyboard, or by a script
      const control = controlOf(event.target as Element)
      const isSecond =
        last !== null &&
        control !== last.pressed &&
        timeStamp - last.since < AGAIN_MS &&
        Math.hypot(x - last.x, y - last.y) < SAME_PLACE_PX
      if (isSecond) {
        event.preventDefault()
        event.stopPropagation()
        return
      }
      last = control ? { pressed: control, x, y, there: control, since: Number.NEGATIVE_INFINITY } : null
    },
    true,
  )
}
