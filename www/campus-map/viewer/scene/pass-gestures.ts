/*
 * Hands gestures that begin on the names on to the canvas below, as newly made pointer and wheel
 * events. A left press is held back until it wanders, so that a plain click stays with the name; a
 * right press, or a press while a drag is under way, goes on at once.
 */
import { viewer } from '../state'

const WANDERING = 5

/** Names lie over the picture, but whoever drags, pinches or turns the wheel there means the picture. */
export function passGestures(names: HTMLElement, canvas: HTMLElement) {
  let press: PointerEvent | undefined

  function pass({ pointerId, pointerType, isPrimary, clientX, clientY }: PointerEvent, button = 0) {
    // Forgotten first, so that one press is passed on only once.
    press = undefined
    const buttons = button === 2 ? 2 : 1
    const start = { pointerId, pointerType, isPrimary, clientX, clientY, button, buttons }
    canvas.dispatchEvent(new PointerEvent('pointerdown', start))
    // Dispatching is synchronous, so the canvas has already noted this press; marked as a drag,
    // its release can't count as a click on a building.
    if (viewer.pointerDown) viewer.pointerDown.dragged = true
  }

  names.addEventListener('pointerdown', (event) => {
    if (event.button === 2) return pass(event, 2)
    if (event.button !== 0) return
    if (viewer.dragging) return pass(event) // the second finger of two
    // The capture below keeps the moves coming here when the pointer leaves the name before it has
    // wandered far enough.
    press = event
    ;(event.target as Element).setPointerCapture(event.pointerId)
  })
  names.addEventListener('pointermove', (event) => {
    if (press?.pointerId !== event.pointerId) return
    const { clientX, clientY } = press
    if (Math.hypot(event.clientX - clientX, event.clientY - clientY) > WANDERING) pass(event)
  })
  for (const end of ['pointerup', 'pointercancel']) {
    names.addEventListener(end, () => {
      press = undefined
    })
  }
  names.addEventListener('contextmenu', (event) => event.preventDefault())
  names.addEventListener('wheel', (event) => {
    event.preventDefault()
    canvas.dispatchEvent(new WheelEvent('wheel', event))
  })
}
