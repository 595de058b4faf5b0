import { WORKSPACE_UPDATED_EVENT } from '../data/session-workspace-store'
import './answers.css'

/** What was pressed last, until something answers it. */
let press: { time: number; place: DOMRect } | undefined

const READING_TIME = 7000
const EDGE = 16

export function notePresses() {
  const note = ({ target }: Event) => {
    const control = (target as Element).closest('a, button, input, label, select, summary, textarea')
    const isWay = !control || control.matches('a')
    press = isWay ? undefined : { time: Date.now(), place: control.getBoundingClientRect() }
  }
  window.addEventListener('click', note, true)
  window.addEventListener('change', note, true)
  // Done, and what there is to say stands there at once: what fails later was only read again.
  window.addEventListener(WORKSPACE_UPDATED_EVENT, () => {
    const done = press
    window.setTimeout(() => {
      if (press === done) press = undefined
    }, 5000)
  })
}

/**
 * The `ref` of a message. What answers a press may appear far above or below: then it floats beside what was pressed
 * for as long as it takes to read, and goes to its place afterwards.
 */
export function answerPress(line: HTMLElement | null) {
  if (!line) return
  let landing = 0
  const frame = requestAnimationFrame(() => {
    if (!press || Date.now() - press.time > 15_000 || line.closest('[inert]') || isSeen(line)) return
    const { place } = press
    press = undefined
    if (!float(line)) return line.scrollIntoView({ block: 'center' })
    const { offsetHeight: height, offsetWidth: width } = line
    const above = place.top - height - 10
    const top = above < EDGE ? place.bottom + 10 : above
    const left = (place.left + place.right - width) / 2
    line.style.top = `${within(top, innerHeight - height)}px`
    line.style.left = `${within(left, innerWidth - width)}px`
    landing = window.setTimeout(() => land(line), READING_TIME)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(landing)
  }
}

const within = (value: number, end: number) => Math.max(EDGE, Math.min(value, end - EDGE))

/** Over everything else, dialogs included. Old browsers can't. */
export function float(line: HTMLElement) {
  if (!line.showPopover) return false
  line.popover = 'manual'
  line.showPopover()
  return true
}

function land(line: HTMLElement) {
  line.removeAttribute('role') // it has been read aloud, and would be again where it lands
  line.popover = null
  line.removeAttribute('style')
}

/** Neither scrolled away nor beneath something. */
export function isSeen(line: Element) {
  const { left, top, width, height } = line.getBoundingClientRect()
  return line.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}
