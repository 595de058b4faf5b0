const DOUBLE = { time: 500, distance: 24 }
const CONTROLS = 'a, button, input, label, select, summary, textarea, [role="button"]'

/**
 * Many people press everything twice. Where the first half took away what was pressed, or covered it, the second would
 * fall upon whatever has come there. Fingers give no click count on every phone, so time and place tell.
 */
export function ignoreSecondPresses() {
  let last = { time: -Infinity, x: 0, y: 0, control: document.documentElement as Element }
  window.addEventListener(
    'keydown',
    (event) => {
      last.time = -Infinity
      const { key, repeat, target } = event
      // held down, it would press whatever gets the focus next
      if (key === 'Enter' && repeat && (target as Element).matches('a, button')) event.preventDefault()
    },
    true,
  )
  // what is entered without keys: dictated, pasted, or filled in
  window.addEventListener(
    'beforeinput',
    () => {
      last.time = -Infinity
    },
    true,
  )
  window.addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp: time, clientX: x, clientY: y } = event
      const target = event.target as HTMLInputElement
      const isPassedOn = [...(target.labels ?? [])].includes(last.control as HTMLLabelElement)
      if (detail === 0 || isPassedOn) return // by keyboard, by a script, or by the label that was pressed
      const isSecond = time - last.time < DOUBLE.time && Math.hypot(x - last.x, y - last.y) < DOUBLE.distance
      if (isSecond && !last.control.contains(document.elementFromPoint(last.x, last.y))) {
        event.preventDefault()
        event.stopPropagation()
      } else {
        last = { time, x, y, control: target.closest(CONTROLS) ?? target }
      }
    },
    true,
  )
}
