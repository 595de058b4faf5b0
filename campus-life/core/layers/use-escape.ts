import { type RefObject, useEffect, useEffectEvent } from 'react'
import { isTopmostLayer } from './layers'

/** The key belongs to an input method; Safari says so only by its number once the word is confirmed. */
export const isComposing = (event: KeyboardEvent) => event.isComposing || event.keyCode === 229

/** Escape, which the phone's back button sends too, closes only the overlay on top, however long it is held. */
export function useEscape(dialog: RefObject<HTMLElement | null>, onClose: () => void) {
  const close = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || isComposing(event) || !isTopmostLayer(dialog.current)) return
    event.preventDefault() // or Safari also leaves the full screen
    if (!event.repeat) onClose()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => close(event)
    document.addEventListener('keydown', listen)
    return () => document.removeEventListener('keydown', listen)
  }, [])
}
