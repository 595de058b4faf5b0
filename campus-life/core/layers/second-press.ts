const CONTROLS = 'a, button, input, label, summary, tr, [tabindex="0"]'
const ON =
  '[aria-pressed="true"], [aria-checked="true"], [aria-expanded="true"], [open] > summary, :checked, :has(:checked)'

/** What a control says of itself, but for its numbers: a counter means the same as it counts. */
const saidBy = (control: Element) =>
  `${control.matches(ON)} ${control.ariaLabel} ${control.textContent}`.replace(/\d+/g, '')

/**
 * Many people press everything twice, or until something happens. A press that follows at once counts only if what was
 * pressed is still there and, pressed again, says the same: else it would fall upon what has come instead, or take the
 * first one back. Fingers give no click count on every phone, so time and place tell.
 */
export function ignoreSecondPresses() {
  let last = { time: -Infinity, x: 0, y: 0, control: document.body as Element, said: '' }
  const isThere = () => last.control.contains(document.elementFromPoint(last.x, last.y))
  const followsAtOnce = ({ timeStamp, clientX, clientY }: MouseEvent) =>
    timeStamp - last.time < 500 && Math.hypot(clientX - last.x, clientY - last.y) < 24

  function judge(event: MouseEvent) {
    const { detail, timeStamp: time, clientX: x, clientY: y } = event
    const target = event.target as Element
    const isPassedOn = (last.control as HTMLLabelElement).control === target
    if (detail === 0 || isPassedOn) return // by keyboard, by a script, or by the label that was pressed
    const control = target.closest(CONTROLS)
    const isMeant = control === last.control ? saidBy(control) === last.said : isThere()
    if (followsAtOnce(event) && !isMeant) {
      event.preventDefault()
      event.stopPropagation()
    } else if (control) last = { time, x, y, control, said: saidBy(control) }
  }
  /** Locked while it is saved, a control gets no clicks, but may be pressed on and on. */
  function keepWatch(event: MouseEvent) {
    if (followsAtOnce(event) && isThere()) last.time = event.timeStamp
  }
  window.addEventListener('click', judge, true)
  window.addEventListener('pointerdown', keepWatch, true)
  // whoever types has seen what is there
  window.addEventListener('keydown', () => (last.time = -Infinity), true)
}
