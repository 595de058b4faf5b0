import { type SyntheticEvent, useEffect, useRef } from 'react'

/** A button that is disabled while its command runs loses the focus. This gives it back, unless it went elsewhere. */
export function useKeptFocus(busy: boolean) {
  const pressed = useRef<HTMLElement | null>(null)
  useEffect(() => {
    if (busy || !pressed.current) return
    const at = document.activeElement
    if (!at || at === document.body) pressed.current.focus({ preventScroll: true })
    pressed.current = null
  }, [busy])
  return ({ currentTarget }: SyntheticEvent<HTMLElement>) => {
    pressed.current = currentTarget
  }
}
