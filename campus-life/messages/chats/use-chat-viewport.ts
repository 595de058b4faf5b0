import { type RefObject, useLayoutEffect } from 'react'

const fields = 'textarea, input:not([type="file"]), [contenteditable="true"]'
/** Less than this is a bar of the browser, not a keyboard. */
const keyboard = 120

/**
 * On phones an open chat fills what is left above the keyboard. The pane gets its height and its top as
 * `--chat-height` and `--chat-top`, and the document `data-chat-keyboard` while the keyboard is up.
 */
export function useChatViewport(pane: RefObject<HTMLElement | null>, isOpen: boolean) {
  useLayoutEffect(() => {
    const element = pane.current
    if (!isOpen || !element) return
    const root = document.documentElement
    const { visualViewport: viewport } = window
    let full = { width: innerWidth, height: innerHeight }

    function measure() {
      const height = viewport?.height ?? innerHeight
      const isWriting = !!document.activeElement?.matches(fields) && element!.contains(document.activeElement)
      if (full.width !== innerWidth) full = { width: innerWidth, height: innerHeight }
      if (!isWriting) full.height = Math.max(full.height, innerHeight)
      const isCovered = innerHeight - height > keyboard || (isWriting && full.height - height > keyboard)
      element!.style.setProperty('--chat-height', `${height}px`)
      element!.style.setProperty('--chat-top', `${viewport?.offsetTop ?? 0}px`)
      root.toggleAttribute('data-chat-keyboard', (viewport?.scale ?? 1) === 1 && isCovered)
    }

    measure()
    const changes = new AbortController()
    const { signal } = changes
    window.addEventListener('resize', measure, { signal })
    viewport?.addEventListener('resize', measure, { signal })
    viewport?.addEventListener('scroll', measure, { signal })
    return () => {
      changes.abort()
      element.style.removeProperty('--chat-height')
      element.style.removeProperty('--chat-top')
      root.removeAttribute('data-chat-keyboard')
    }
  }, [pane, isOpen])
}
