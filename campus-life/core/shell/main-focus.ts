import { useEffect, useRef } from 'react'

/**
 * A link that went away with its page leaves the keyboard's focus to the page that has come;
 * there it goes to the link that leads back to where somebody was, if the page has one.
 */
export function useMainFocus(address: string) {
  const before = useRef(address)
  useEffect(() => {
    const left = before.current
    if (left === address) return
    before.current = address
    const main = document.querySelector('main')
    if (!main || document.activeElement !== document.body) return
    const link = main.querySelector<HTMLElement>(`a[href="${CSS.escape(left)}"]`)
    if (!link) {
      main.tabIndex = -1
      // else every press on mere words would give it the focus again, and close a menu that stands open
      main.addEventListener('pointerdown', () => main.removeAttribute('tabindex'), { once: true })
    }
    ;(link ?? main).focus({ preventScroll: true })
  }, [address])
}
