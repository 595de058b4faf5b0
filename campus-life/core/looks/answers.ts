import { WORKSPACE_UPDATED_EVENT } from '../data/session-workspace-store'
import './answers.css'

/** What was pressed last, and until when a message may be its answer. */
let press: { control: Element; place: DOMRect; until: number } | null = null
/** What came in this frame: a page and the sheet above it may say the same. */
let fresh: HTMLElement[] = []
let floating: HTMLElement | null = null
let landing = 0

const EDGE = 16
/** A phone's status bar may lie over the page. */
const HEAD = 56

export function notePresses() {
  function note({ target }: Event) {
    const control = (target as Element).closest('a, button, input, label, select, summary, textarea')
    if (control !== press?.control) land()
    if (!control) {
      press = null
      return
    }
    const place = control.getBoundingClientRect()
    const until = control.matches('a') ? 0 : Date.now() + 15_000
    const isHidden = place.width < 2 // a file comes by such a field, and was asked for by the control before it
    press = isHidden && press ? { ...press, until } : { control, place, until }
  }
  window.addEventListener('click', note, true)
  // A text field tells of its change when it is left: by then a finger lies upon something else, which mustn't move.
  const noteChoice = (event: Event) =>
    (event.target as Element).matches('select, [type="file"]') && note(event)
  window.addEventListener('change', noteChoice, true)
  // Done, and what there is to say stands there at once: what fails later was only read again.
  window.addEventListener(WORKSPACE_UPDATED_EVENT, () => {
    if (press) press.until = Math.min(press.until, Date.now() + 5000)
  })
}

/**
 * The `ref` of a message. What answers a press may appear far above or below: then it floats beside what was pressed
 * for as long as it takes to read, or until something else is pressed, and goes to its place afterwards.
 */
export function answerPress(line: HTMLElement | null) {
  if (line && fresh.push(line) === 1) requestAnimationFrame(answer)
}

function answer() {
  const lines = fresh.filter((line) => line.isConnected && !line.closest('[inert]'))
  fresh = []
  const [line] = lines
  if (!line || !press || Date.now() > press.until || lines.some(isSeen)) return
  press.until = 0
  land()
  if (!float(line)) return line.scrollIntoView({ block: 'center' })
  floating = line
  landing = window.setTimeout(land, Math.max(7000, line.textContent.length * 100))

  // what came above the control may have pushed it away, or beneath the bottom bar
  const place = isSeen(press.control) ? press.control.getBoundingClientRect() : press.place
  const { offsetHeight: height, offsetWidth: width } = line
  const above = place.top - height - 10
  const top = above < HEAD ? place.bottom + 10 : above
  const left = (place.left + place.right - width) / 2
  line.style.top = `${within(top, endOfSight() - height)}px`
  line.style.left = `${within(left, innerWidth - width)}px`
}

const within = (value: number, end: number) => Math.max(EDGE, Math.min(value, end - EDGE))

/** A phone's keyboard may lie over the page. */
const endOfSight = () => (visualViewport ? visualViewport.offsetTop + visualViewport.height : innerHeight)

/** Over everything else, dialogs included. Old browsers can't. */
export function float(line: HTMLElement) {
  if (!line.showPopover) return false
  line.popover = 'manual'
  line.showPopover()
  return true
}

function land() {
  clearTimeout(landing)
  if (!floating) return
  floating.removeAttribute('role') // it has been read aloud, and would be again where it lands
  floating.popover = null
  floating.removeAttribute('style')
  floating = null
}

/** Neither scrolled away nor beneath something. */
export function isSeen(line: Element) {
  const { left, top, width, height } = line.getBoundingClientRect()
  const middle = top + height / 2
  return middle < endOfSight() && line.contains(document.elementFromPoint(left + width / 2, middle))
}
