import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isTopmostLayer } from './layers'

/** Escape, which the phone's back button sends too, closes only the overlay on top. */
export function useEscape(dialog: RefObject<HTMLElement | null>, onClose: () => void) {
  const close = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.isComposing && isTopmostLayer(dialog.current)) onClose()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => close(event)
    document.addEventListener('keydown', listen)
    return () => document.removeEventListener('keydown', listen)
  }, [])
}
