import { useLayoutEffect, useRef } from 'react'
import { controlsIn, goRound, returnFocus } from '../layers/focus'
import { useOpenedAt } from '../layers/use-opened-at'

/** On narrow screens the sidebar is a drawer that takes the keyboard. Every change of page closes it. */
export function useSidebarDrawer(pathname: string) {
  const drawer = useRef<HTMLElement>(null)
  const menuButton = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpenedAt] = useOpenedAt(pathname)

  useLayoutEffect(() => {
    const sidebar = drawer.current
    if (!isOpen || !sidebar) return
    const opener = document.activeElement
    controlsIn(sidebar)[0]?.focus()
    function press(event: KeyboardEvent) {
      if (event.key === 'Tab') goRound(event, controlsIn(sidebar!))
      if (event.key !== 'Escape' || event.isComposing) return
      event.preventDefault()
      setOpenedAt(null)
      menuButton.current?.focus()
    }
    /** A tablet may be turned: on a wide screen the menu stands beside the page and covers nothing. */
    function fit() {
      if (menuButton.current?.getClientRects().length === 0) setOpenedAt(null)
    }
    document.addEventListener('keydown', press)
    window.addEventListener('resize', fit)
    return () => {
      document.removeEventListener('keydown', press)
      window.removeEventListener('resize', fit)
      returnFocus(opener)
    }
  }, [isOpen, setOpenedAt])

  return {
    drawer,
    menuButton,
    isOpen,
    openDrawer: () => setOpenedAt(pathname),
    closeDrawer: () => setOpenedAt(null),
  }
}
