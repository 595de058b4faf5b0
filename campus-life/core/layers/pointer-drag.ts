/** What one finger does on a handle, with its velocity smoothed. */
export interface PointerDrag {
  id: number
  startX: number
  startY: number
  started: boolean
  /** Value that was dragged from. */
  base: number
  /** Px per ms; positive downwards. */
  velocity(now: number): number
  move(event: PointerEvent): void
}

export function beginDrag(event: PointerEvent, base: number): PointerDrag {
  let y = event.clientY
  let time = event.timeStamp
  let velocity = 0
  return {
    id: event.pointerId,
    startX: event.clientX,
    startY: event.clientY,
    started: false,
    base,
    velocity: (now) => (now - time > 100 ? 0 : velocity),
    move(next) {
      const step = next.timeStamp - time
      if (step > 0) velocity = 0.35 * velocity + (0.65 * (next.clientY - y)) / step
      y = next.clientY
      time = next.timeStamp
    },
  }
}

export const isSideways = (drag: PointerDrag, { clientX, clientY }: PointerEvent) =>
  Math.abs(clientX - drag.startX) > Math.max(8, Math.abs(clientY - drag.startY))

export function releasePointer(element: Element, id: number) {
  if (element.hasPointerCapture?.(id)) element.releasePointerCapture(id)
}

/** Adds listeners that all end with one call. */
export function listen(signal: AbortSignal) {
  return <Name extends keyof HTMLElementEventMap>(
    target: EventTarget,
    name: Name | 'resize' | 'blur',
    listener: (event: HTMLElementEventMap[Name]) => void,
    options?: AddEventListenerOptions,
  ) => target.addEventListener(name, listener as EventListener, { ...options, signal })
}
