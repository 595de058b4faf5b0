/*
 * Shows a menu in a portal on the body, placed by the box of the element that had the focus. On
 * mounting it measures that opener and moves the focus to its first control. From then on
 * listeners on the document and window close it or move within it, and closing by key hands the
 * focus back.
 */
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { controlsIn, onlyCloses, returnFocus } from '../../core'

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

/**
 * A small menu under the button that had the focus when it opened. Entries that open a dialog carry `data-leads-on`:
 * the dialog then gives the focus back to that button.
 */
export function AnchoredMenu({
  children,
  onClose,
  label,
}: {
  children: ReactNode
  onClose(): void
  label: string
}) {
  const menu = useRef<HTMLDivElement>(null)
  // Read in the first render, before the layout effect moves the focus. The body means nobody had
  // it; the menu then keeps the default place below.
  const [opener] = useState(() => (document.activeElement === document.body ? null : document.activeElement))
  const [{ top, right }, setPlace] = useState({ top: 60, right: 16 })

  useLayoutEffect(() => {
    if (opener) {
      // Keeps 240 pixels of height free: in a window 800 high, a button ending at 700 gives 560,
      // not 708.
      const box = opener.getBoundingClientRect()
      setPlace({
        top: Math.min(box.bottom + 8, innerHeight - 240),
        right: Math.max(12, innerWidth - box.right),
      })
    }
    if (menu.current) controlsIn(menu.current)[0]?.focus({ preventScroll: true })
  }, [opener])

  const press = useEffectEvent((event: PointerEvent) => {
    const target = event.target as Node
    // A press on the opener is left to the opener's own handler.
    if (menu.current?.contains(target) || opener?.contains(target)) return
    onlyCloses(event)
    onClose()
  })
  const type = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      event.preventDefault()
      event.stopPropagation() // a sheet below listens too
      returnFocus(opener)
      onClose()
    }
    // The default isn't prevented, so the browser tabs onward from the opener.
    if (event.key === 'Tab') {
      returnFocus(opener)
      onClose()
    }
    const controls = menu.current ? controlsIn(menu.current) : []
    const at = controls.indexOf(document.activeElement as HTMLElement)
    const step = steps[event.key]
    if (!step || at < 0) return
    event.preventDefault()
    // Adding the length keeps the index from going negative: up from the first of three gives (0 -
    // 1 + 3) % 3 = 2.
    controls[(at + step + controls.length) % controls.length]?.focus()
  })
  useEffect(() => {
    const onPress = (event: PointerEvent) => press(event)
    const onKey = (event: KeyboardEvent) => type(event)
    document.addEventListener('pointerdown', onPress)
    // Capturing on the window comes before handlers further down, which is what lets Escape be
    // stopped there.
    window.addEventListener('keydown', onKey, { capture: true })
    return () => {
      document.removeEventListener('pointerdown', onPress)
      window.removeEventListener('keydown', onKey, { capture: true })
    }
  }, [])

  return createPortal(
    <section
      ref={menu}
      className="anchored-menu"
      aria-label={label}
      onClickCapture={({ target }) => {
        // Runs in the capture phase, so the focus is back before the entry's own click handler
        // opens its dialog.
        if ((target as Element).closest('[data-leads-on]')) returnFocus(opener)
      }}
      style={{ inset: `${top}px ${right}px auto auto` }}
    >
      {children}
    </section>,
    document.body,
  )
}
