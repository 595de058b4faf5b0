/*
 * Lets a dialog follow a pointer that pulls its header down, in windows up to 760 px wide. The
 * pull, `offset`, is written as custom properties on the dialog's parent, whose `data-sheet-state`
 * tells whether it is being dragged, settling or closing. On release `settle` sends it back or out
 * below the window, and the owner is called only once it is out, or at once with reduced motion.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react'
import { MOTION_TOKENS } from '../moving/motion-tokens'
import { releaseVelocity, rubberBand, shouldDismissSheet } from './gesture-physics'
import { isTopmostLayer } from './layers'
import { beginDrag, isSideways, listen, type PointerDrag, releasePointer } from './pointer-drag'
import { createSpring } from './spring'

const NO_HANDLE = 'button, a, input, textarea, select, [contenteditable="true"]'

/** Lets a dialog be pulled down by its header and thrown away. Returns the function that ends it. */
export function attachSheetDrag(dialog: HTMLElement, reduced: boolean, onDismiss: () => void): () => void {
  const layer = dialog.parentElement
  const handle = dialog.querySelector<HTMLElement>('header')
  if (!layer || !handle) return () => {}

  const listeners = new AbortController()
  const on = listen(listeners.signal)
  let drag: PointerDrag | null = null
  let stillOpen: ReturnType<typeof setTimeout> | undefined
  let offset = 0

  function show(value: number) {
    offset = Math.max(0, value)
    // At 100 of 400 px the shade is 0.75. Counting at least 240 px keeps a low dialog from losing
    // its shade after a short pull.
    const shade = Math.max(0, 1 - offset / Math.max(240, dialog.offsetHeight))
    layer!.style.setProperty('--sheet-drag-y', `${offset}px`)
    layer!.style.setProperty('--sheet-scrim-opacity', String(shade))
  }
  const spring = createSpring(0, MOTION_TOKENS.sheetSpring, show)

  function reset() {
    offset = 0
    delete layer!.dataset.sheetState
    layer!.style.removeProperty('--sheet-drag-y')
    layer!.style.removeProperty('--sheet-scrim-opacity')
  }

  function release() {
    if (drag) releasePointer(handle!, drag.id)
    drag = null
  }

  function settle(closing: boolean, push = 0) {
    spring.stop()
    layer!.dataset.sheetState = closing ? 'closing' : 'settling'
    if (reduced) {
      reset()
      if (closing) onDismiss()
      return
    }
    // Adding `offset` takes the pull out again, as the target counts from rest: a dialog at 480
    // after a pull of 180 rests at 300, so in a window of 800 px it goes to 524.
    const below = window.innerHeight - dialog.getBoundingClientRect().top + offset + 24
    spring.jump(offset)
    spring.animate(closing ? below : 0, { push, done: closing ? dismiss : reset })
  }

  function dismiss() {
    onDismiss()
    stillOpen = setTimeout(() => settle(false), 80) // its owner kept it open
  }

  function cancel() {
    const wasStarted = drag?.started
    release()
    // A press that caught the sheet on its way back stopped the spring, so it must be sent home
    // even if no drag began. A closing sheet goes on.
    if (wasStarted || (offset && layer!.dataset.sheetState !== 'closing')) settle(false)
  }

  on(handle, 'pointerdown', (event) => {
    const target = event.target
    if (window.innerWidth > 760 || event.button !== 0 || !event.isPrimary) return
    // A closing sheet can't be caught any more, but a settling one can.
    if (layer.dataset.sheetState === 'closing' || !(target instanceof Element)) return
    if (target.closest(NO_HANDLE) || !isTopmostLayer(dialog)) return
    spring.stop()
    drag = beginDrag(event, offset)
    handle.setPointerCapture(event.pointerId)
  })
  on(handle, 'pointermove', (event) => {
    if (drag?.id !== event.pointerId) return
    const distance = event.clientY - drag.startY
    if (!drag.started) {
      if (isSideways(drag, event)) {
        release()
        if (offset) settle(false)
        return
      }
      // A sheet at rest has nowhere to go upwards; one caught lower down may be pushed back.
      if (Math.abs(distance) < 6 || (distance < 0 && drag.base === 0)) return
      drag.started = true
      dialog.style.animation = 'none' // or it would enter once more when it is let go
      layer.dataset.sheetState = 'dragging'
    }
    event.preventDefault()
    drag.move(event)
    if (reduced) show(0)
    else show(distance < 0 ? drag.base + distance : drag.base + rubberBand(distance))
  })
  on(handle, 'pointerup', (event) => {
    if (drag?.id !== event.pointerId) return
    const { started, base, startY } = drag
    // Counts from rest, not from the press: caught at 50 and pulled by 100, it is 150.
    const distance = Math.max(0, base + event.clientY - startY)
    const velocity = drag.velocity(event.timeStamp)
    release()
    if (started) {
      const isThrown = shouldDismissSheet(distance, velocity, dialog.offsetHeight)
      settle(isThrown, releaseVelocity(distance, velocity))
    } else if (offset) settle(false)
  })
  on(handle, 'pointercancel', cancel)
  on(handle, 'lostpointercapture', () => {
    // Letting go on `pointerup` loses the capture too. `drag` is null by then, and without this
    // check `cancel` would start the settling afresh, without its push.
    if (drag) cancel()
  })
  on(window, 'blur', cancel)
  on(window, 'resize', () => {
    release()
    spring.stop()
    clearTimeout(stillOpen)
    reset()
  })

  return () => {
    // First, so that giving up the pointer below can't call `cancel` again.
    listeners.abort()
    release()
    spring.stop()
    clearTimeout(stillOpen)
    reset()
  }
}

export function useSheetDrag(
  dialog: RefObject<HTMLElement | null>,
  enabled: boolean,
  reduced: boolean,
  onDismiss: () => void,
) {
  // A new `onDismiss` on a render is used without attaching anew, which would reset a pull under
  // way.
  const dismiss = useEffectEvent(onDismiss)
  useEffect(() => {
    if (!enabled || !dialog.current) return
    return attachSheetDrag(dialog.current, reduced, () => dismiss())
  }, [dialog, enabled, reduced])
}
