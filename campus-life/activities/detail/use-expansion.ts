import { type RefObject, useEffect, useRef, useState } from 'react'
import { goRound, isComposing, returnFocus } from '../../core'

const shrinking = 460
const controls = 'button:not(:disabled), select:not(:disabled)'

interface Elements {
  /** Keeps the panel's place in the page. */
  anchor: RefObject<HTMLElement | null>
  panel: RefObject<HTMLElement | null>
  toggle: RefObject<HTMLElement | null>
}

type Box = Record<'left' | 'top' | 'width' | 'height', number>

function place(element: HTMLElement, { left, top, width, height }: Box) {
  for (const [side, size] of Object.entries({ left, top, width, height })) {
    element.style.setProperty(side, `${size}px`)
  }
}

/** The window, less a margin. */
function windowBox(): Box {
  const margin = innerWidth < 600 ? 8 : 28
  return { left: margin, top: margin, width: innerWidth - 2 * margin, height: innerHeight - 2 * margin }
}

/** Lets a panel grow over the page and back. It stays where it is in the document, so its frame lives on. */
export function useExpansion({ anchor, panel, toggle }: Elements) {
  const [expanded, setExpanded] = useState(false)
  const current = useRef<{ collapse(): void; end(): void } | null>(null)
  useEffect(() => () => current.current?.end(), [])

  function expand() {
    const element = panel.current
    if (!element || !anchor.current || current.current) return
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    const map = element.querySelector('iframe')
    const opener = document.activeElement
    const { overflow } = document.body.style
    const listeners = new AbortController()
    const { signal } = listeners
    let timer: ReturnType<typeof setTimeout> | undefined
    let isCollapsing = false

    function fill() {
      if (!isCollapsing) place(element!, windowBox())
    }
    function end() {
      current.current = null
      clearTimeout(timer)
      cancelAnimationFrame(frame)
      listeners.abort()
      // The sheet around may have let the page go already, for instance on the browser's Back.
      if (document.body.style.overflow === 'hidden') document.body.style.overflow = overflow
      if (element!.matches(':popover-open')) element!.hidePopover()
      element!.removeAttribute('popover')
      element!.removeAttribute('style')
    }
    function collapse() {
      if (isCollapsing) return
      isCollapsing = true
      if (anchor.current) place(element!, anchor.current.getBoundingClientRect())
      const finish = () => {
        end()
        setExpanded(false)
        returnFocus(opener)
      }
      if (isStill) finish()
      else timer = setTimeout(finish, shrinking)
    }
    function listen(event: KeyboardEvent) {
      if (event.key === 'Escape' && !isComposing(event)) {
        event.preventDefault()
        event.stopImmediatePropagation() // the sheet around would close too
        collapse()
      } else if (event.key === 'Tab') {
        event.stopImmediatePropagation()
        const within = [...element!.querySelectorAll<HTMLElement>(controls)].filter(
          (one) => one.offsetParent, // `checkVisibility` is missing before Safari 17.4
        )
        if (element!.contains(document.activeElement)) return goRound(event, within)
        event.preventDefault()
        within[0]?.focus()
      }
    }

    /** A frame keeps its keys to itself; Escape is ours where the map has no use for it. */
    function listenInMap() {
      const listenThere = (event: KeyboardEvent) => {
        const isTheirs = (event.target as Element).closest('input, dialog')
        if (event.key === 'Escape' && !isComposing(event) && !isTheirs) collapse()
      }
      map?.contentWindow?.addEventListener('keydown', listenThere, { signal })
    }

    element.popover = 'manual'
    place(element, anchor.current.getBoundingClientRect())
    element.showPopover()
    document.body.style.overflow = 'hidden'
    setExpanded(true)
    window.addEventListener('keydown', listen, { capture: true, signal })
    map?.addEventListener('load', listenInMap, { signal })
    listenInMap()
    window.addEventListener('resize', fill, { signal })
    element.getBoundingClientRect() // it grows from there
    const frame = requestAnimationFrame(() => {
      fill()
      toggle.current?.focus({ preventScroll: true })
    })
    current.current = { collapse, end }
  }

  return { expanded, expand, collapse: () => current.current?.collapse() }
}
