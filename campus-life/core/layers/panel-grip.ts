/*
 * Turns a pull on a panel's grip into movement, in windows up to 600 px wide. Past 6 px a drag
 * writes a CSS custom property on the panel; letting go hands over to a spring or asks the owner
 * to close. The number behind it, `value`, is an offset downwards in dismiss mode and a height in
 * resize mode. Drag and spring both write it through `show`, so the spring must be stopped before
 * a drag begins.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react'
import { MOTION_TOKENS } from '../moving/motion-tokens'
import {
  clamp,
  nearestSnapPoint,
  releaseVelocity,
  rubberBand,
  rubberClamp,
  shouldDismissSheet,
} from './gesture-physics'
import { isTopmostLayer } from './layers'
import { beginDrag, isSideways, listen, type PointerDrag, releasePointer } from './pointer-drag'
import { createSpring } from './spring'

export type GripMode = 'dismiss' | 'resize'

const isNarrow = () => window.innerWidth <= 600

/** The three heights that a resized panel rests at. */
function snapPoints(panel: HTMLElement) {
  // A `bottom` of `auto` parses to NaN and counts as 0. A window 800 px high then leaves 732 px of
  // room, and heights of about 249, 454 and 732.
  const bottom = Number.parseFloat(getComputedStyle(panel).bottom) || 0
  const room = Math.max(120, window.innerHeight - bottom - 68)
  return [0.34 * room, 0.62 * room, room]
}

/** Panels in layers move only on top of them; others only while no dialog lies over the page. */
function mayMove(panel: HTMLElement) {
  if (document.documentElement.hasAttribute('data-shared-transition')) return false
  if (panel.closest('.v2-drawer-layer, .v2-modal-layer')) return isTopmostLayer(panel)
  return !document.querySelector('.v2-modal-layer, .v2-map-picker-layer')
}

/** Lets a panel be pulled by its grip: away, or from height to height. Returns the function that ends it. */
export function attachPanelGrip(
  panel: HTMLElement,
  mode: GripMode,
  reduced: boolean,
  onDismiss: () => unknown,
): () => void {
  const grip = panel.querySelector<HTMLElement>('[data-panel-grip]')
  if (!grip) return () => {}

  const listeners = new AbortController()
  const on = listen(listeners.signal)
  const resizes = mode === 'resize'
  let drag: PointerDrag | null = null
  let stillOpen: ReturnType<typeof setTimeout> | undefined
  let wasDragged = false
  let value = 0

  function show(next: number) {
    value = next
    panel.style.setProperty(resizes ? '--gesture-height' : '--gesture-offset', `${value}px`)
    if (resizes) return
    // Pulled by 200 in a window of 800 px, the shade is 0.75; from 600 on it stays at 0.25.
    const shade = Math.max(0.25, 1 - value / window.innerHeight)
    panel.parentElement?.style.setProperty('--gesture-scrim', String(shade))
  }
  const spring = createSpring(0, MOTION_TOKENS.sheetSpring, show)
  const rest = () => delete panel.dataset.panelGesture

  function settle(target: number, push = 0) {
    spring.stop()
    panel.dataset.panelGesture = 'settling'
    if (reduced) {
      show(target)
      rest()
      return
    }
    // A drag changes `value` without telling the spring, which would otherwise start from where it
    // last stood.
    spring.jump(value)
    spring.animate(target, { push, done: rest })
  }

  async function dismiss() {
    panel.dataset.panelGesture = 'closing'
    await onDismiss()
    // The panel may have been detached during the wait; `clear` has then run already, and would
    // not catch a timer set now.
    if (listeners.signal.aborted) return
    stillOpen = setTimeout(() => settle(0), 80) // its owner kept it open
  }

  function release() {
    if (drag) releasePointer(grip!, drag.id)
    drag = null
  }

  function cancel() {
    // Kept because `release` empties `drag`. The `lostpointercapture` after an ordinary release
    // finds null here and changes nothing.
    const left = drag
    release()
    if (left?.started) settle(resizes ? left.base : 0)
  }

  function clear() {
    release()
    clearTimeout(stillOpen)
    spring.stop()
    rest()
    value = 0
    panel.style.removeProperty('--gesture-height')
    panel.style.removeProperty('--gesture-offset')
    panel.parentElement?.style.removeProperty('--gesture-scrim')
  }

  on(grip, 'pointerdown', (event) => {
    if (!isNarrow() || event.button !== 0 || !event.isPrimary || !mayMove(panel)) return
    spring.stop()
    wasDragged = false
    // A panel caught on its way back is pulled on from its present offset. A height is measured,
    // since `value` is 0 until something sets it.
    drag = beginDrag(event, resizes ? panel.getBoundingClientRect().height : value)
    grip.setPointerCapture(event.pointerId)
  })
  on(grip, 'pointermove', (event) => {
    if (drag?.id !== event.pointerId) return
    const distance = event.clientY - drag.startY
    if (!drag.started) {
      if (isSideways(drag, event)) return release()
      if (Math.abs(distance) < 6) return
      drag.started = true
      wasDragged = true
      panel.style.animation = 'none' // or it would enter once more when it is let go
      panel.dataset.panelGesture = 'dragging'
    }
    event.preventDefault()
    drag.move(event)
    const { base } = drag
    if (resizes) {
      const [low, , high] = snapPoints(panel) as [number, number, number]
      // Upwards is negative: a height of 400 pulled by -50 asks for 450. With reduced motion the
      // height changes only on release.
      show(reduced ? base : rubberClamp(base - distance, low, high))
    } else if (reduced) show(0)
    else show(Math.max(0, base + (distance < 0 ? distance : rubberBand(distance))))
  })
  on(grip, 'pointerup', (event) => {
    if (drag?.id !== event.pointerId) return
    const { started, base, startY } = drag
    const distance = event.clientY - startY
    const velocity = drag.velocity(event.timeStamp)
    release()
    if (!started) {
      if (!resizes && value) settle(0)
    } else if (resizes) {
      const height = nearestSnapPoint(base - distance, velocity, snapPoints(panel))
      // From px per ms downwards to px per second of growing height: -0.5 gives a push of 500, and
      // 3 is held at -2400.
      settle(height, -clamp(velocity * 1000, -2400, 2400))
    } else if (shouldDismissSheet(Math.max(0, distance), velocity, panel.offsetHeight)) dismiss()
    else settle(0, releaseVelocity(Math.max(0, distance), velocity))
  })
  on(grip, 'pointercancel', cancel)
  on(grip, 'lostpointercapture', cancel)
  on(window, 'blur', cancel)
  on(window, 'resize', clear)
  on(
    grip,
    'click',
    (event) => {
      if (!isNarrow()) return
      // A click from the keyboard has a `detail` of 0, so it counts even after a drag.
      const endsDrag = wasDragged && event.detail > 0
      wasDragged = false
      event.preventDefault()
      if (endsDrag) return event.stopImmediatePropagation()
      if (!resizes) return onDismiss()
      const { height } = panel.getBoundingClientRect()
      const snaps = snapPoints(panel)
      value = height
      // From 454 the next height is 732; from there none is higher, so it goes round to 249. The
      // 20 px keep a height just short of a stop from choosing that same stop.
      settle(snaps.find((snap) => snap > height + 20) ?? snaps[0]!)
    },
    { capture: true },
  )

  return () => {
    listeners.abort()
    clear()
  }
}

export function usePanelGripGesture(
  panel: RefObject<HTMLElement | null>,
  enabled: boolean,
  reduced: boolean,
  mode: GripMode,
  /** May give a promise, while the panel is still on its way out. */
  onDismiss: () => unknown,
  /** Attaches anew when it changes, for instance with the place that the panel shows. */
  resetKey = '',
) {
  // Calls the latest `onDismiss` without being a dependency, so a new function on a render does
  // not break off a pull.
  const dismiss = useEffectEvent(onDismiss)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key only asks for a new start
  useEffect(() => {
    if (!enabled || !panel.current) return
    return attachPanelGrip(panel.current, mode, reduced, () => dismiss())
  }, [panel, enabled, reduced, mode, resetKey])
}
