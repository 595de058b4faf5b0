/** A held finger, such as one that slides or records, doesn't keep the page waiting. */
const LONGEST_PRESS = 400
/** On a touch screen the click follows a moment after the finger was lifted. */
const CLICK_DELAY = 60

/**
 * A button that is drawn anew between the finger going down and up never hears of the press. Data that arrives just
 * then waits until the press has done its work.
 */
export function createPressGuard(resume: () => void) {
  let watched: HTMLElement | undefined
  let pressed = false
  let waiting = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function releaseIn(delay: number) {
    clearTimeout(timer)
    timer = setTimeout(() => {
      pressed = false
      if (!waiting) return
      waiting = false
      resume()
    }, delay)
  }

  return {
    watch(viewport: HTMLElement) {
      if (viewport === watched) return
      watched = viewport
      viewport.addEventListener('pointerdown', () => {
        pressed = true
        releaseIn(LONGEST_PRESS)
      })
      viewport.addEventListener('pointerup', () => releaseIn(CLICK_DELAY))
      viewport.addEventListener('pointercancel', () => releaseIn(0))
      // What the press itself changes is drawn at once.
      viewport.addEventListener(
        'click',
        () => {
          pressed = false
          releaseIn(0)
        },
        { capture: true },
      )
    },
    holds() {
      waiting = pressed
      return pressed
    },
  }
}
