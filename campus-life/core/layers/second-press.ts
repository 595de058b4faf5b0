const DOUBLE = { time: 500, distance: 24 }
const CONTROLS = 'a, button, input, label, select, summary, textarea, [role="button"]'

/** What a control says of itself, but for its numbers. */
function saidBy(control: Element) {
  const { textContent, ariaLabel, ariaPressed, ariaChecked, ariaExpanded } = control
  const { checked } = ((control as HTMLLabelElement).control ?? control) as HTMLInputElement
  const words = `${ariaLabel}${textContent}`.replace(/\d+/g, '')
  return [words, ariaPressed, ariaChecked, ariaExpanded, checked, control.closest('details')?.open].join()
}

/**
 * Many people press everything twice. Where the first half took away what was pressed, or covered it, the second would
 * fall upon whatever has come there; where what was pressed now means the opposite, it would take the first one back.
 * Fingers give no click count on every phone, so time and place tell.
 */
export function ignoreSecondPresses() {
  const nothing = { control: document.documentElement as Element, said: '' }
  /** `touch` is when the finger last came down there: who waits also presses what is locked, and gets no click. */
  let last = { time: -Infinity, touch: -Infinity, x: 0, y: 0, ...nothing }
  const isThere = ({ clientX, clientY }: MouseEvent) =>
    Math.hypot(clientX - last.x, clientY - last.y) < DOUBLE.distance
  const isRestless = (event: MouseEvent) => isThere(event) && event.timeStamp - last.touch < DOUBLE.time
  function forget() {
    last.time = last.touch = -Infinity
  }

  window.addEventListener(
    'keydown',
    (event) => {
      forget()
      const { key, repeat, target } = event
      // held down, it would press whatever gets the focus next
      if (key === 'Enter' && repeat && (target as Element).matches('a, button')) event.preventDefault()
    },
    true,
  )
  // what is entered without keys: dictated, pasted, or filled in
  window.addEventListener('beforeinput', forget, true)
  window.addEventListener(
    'pointerdown',
    (event) => {
      if (isRestless(event)) last.touch = event.timeStamp
    },
    true,
  )
  window.addEventListener(
    'click',
    (event) => {
      const { detail, timeStamp: time, clientX: x, clientY: y } = event
      const target = event.target as HTMLInputElement
      const control = target.closest(CONTROLS) ?? target
      const isPassedOn = [...(target.labels ?? [])].includes(last.control as HTMLLabelElement)
      if (detail === 0 || isPassedOn) return // by keyboard, by a script, or by the label that was pressed
      const isSecond = isThere(event) && time - last.time < DOUBLE.time
      const isGone = isSecond && !last.control.contains(document.elementFromPoint(last.x, last.y))
      const takesBack = isRestless(event) && control === last.control && saidBy(control) !== last.said
      const isWaiting = isRestless(event) && last.control.matches(':disabled')
      if (isGone || takesBack) {
        event.preventDefault()
        event.stopPropagation()
      } else if (!isWaiting) last = { time, touch: time, x, y, control, said: saidBy(control) }
    },
    true,
  )
}
