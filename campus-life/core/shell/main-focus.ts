import { useEffect, useRef } from 'react'

/** A link that went away with its page leaves the keyboard's focus to the page that has come. */
export function useMainFocus(path: string) {
  const before = useRef(path)
  useEffect(() => {
    if (before.current === path) return
    before.current = path
    const main = document.querySelector('main')
    if (!main || document.activeElement !== document.body) return
    main.tabIndex = -1
    main.focus({ preventScroll: true })
  }, [path])
}
