import { type RefObject, useLayoutEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { isRendered, isTopmostLayer } from './layers'

const CONTROLS =
  'button:not(:disabled), a[href], input:not(:disabled), textarea:not(:disabled), select:not(:disabled)'
const MORE_CONTROLS = `${CONTROLS}, summary, [tabindex="0"]`

export const controlsIn = (dialog: Element, { more = false } = {}) =>
  [...dialog.querySelectorAll<HTMLElement>(more ? MORE_CONTROLS : CONTROLS)].filter(isRendered)

export function returnFocus(element: Element | null) {
  if (element instanceof HTMLElement && element.isConnected) element.focus({ preventScroll: true })
}

/** Nothing has it, or a control that was locked meanwhile. */
export const isFocusLost = () => document.activeElement?.matches('body, :disabled') ?? true

/** What was pressed to open this: looked up before anything inside can take the focus for itself. */
export const useOpener = () => useState(() => document.activeElement)[0]

/** The first control takes the focus, unless the dialog has given it to another one already. */
export function takeFocus(dialog: Element, controls: HTMLElement[]) {
  if (!dialog.contains(document.activeElement)) controls[0]?.focus({ preventScroll: true })
}

const holds = new Map<Element | 'scrolling', { count: number; letGo: () => void }>()

/** Several dialogs may hold the same thing and close in any order: the last one lets it go. */
function hold(what: Element | 'scrolling', take: () => () => void) {
  const held = holds.get(what) ?? { count: 0, letGo: take() }
  held.count++
  holds.set(what, held)
  return () => {
    held.count--
    if (held.count > 0) return
    holds.delete(what)
    held.letGo()
  }
}

const holdElement = (element: Element) =>
  hold(element, () => {
    const wasInert = element.hasAttribute('inert')
    element.toggleAttribute('inert', true)
    return () => element.toggleAttribute('inert', wasInert)
  })

/** Makes elements inert and keeps the page from scrolling; the function returned puts back what was there. */
export function holdPage(behind: Iterable<Element>) {
  const releases = [...behind].map(holdElement)
  releases.push(
    hold('scrolling', () => {
      const { overflow } = document.body.style
      document.body.style.overflow = 'hidden'
      return () => {
        document.body.style.overflow = overflow
      }
    }),
  )
  return () => {
    for (const release of releases) release()
  }
}

/** Lets Tab go round within the controls; focus that is outside comes back to them. */
export function goRound(event: KeyboardEvent, controls: HTMLElement[], isOutside = false) {
  const [first] = controls
  const last = controls.at(-1)
  const at = document.activeElement
  const next = event.shiftKey ? (at === first || isOutside) && last : (at === last || isOutside) && first
  if (!next) return
  event.preventDefault()
  next.focus()
}

/** For a row of tabs or radio buttons: the arrow keys choose the next one, and Tab leaves the row. */
export function chooseByArrows(event: { key: string; currentTarget: Element; preventDefault(): void }) {
  const step = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }[event.key]
  const choices = controlsIn(event.currentTarget)
  const at = choices.indexOf(document.activeElement as HTMLElement)
  if (!step || at < 0) return
  event.preventDefault()
  const next = choices[(at + step + choices.length) % choices.length]!
  next.focus()
  next.click()
}

export function onTab(listener: (event: KeyboardEvent) => void) {
  const listen = (event: KeyboardEvent) => {
    if (event.key === 'Tab') listener(event)
  }
  document.addEventListener('keydown', listen)
  return () => document.removeEventListener('keydown', listen)
}

/** In the staff portals every dialog takes the keyboard and holds the page behind it. */
export function useStaffFocusTrap(dialogRef: RefObject<HTMLElement | null>) {
  const opener = useOpener()
  const isStaff = /^\/(v2\/(admin|teacher)|workspace)(\/|$)/.test(useLocation().pathname)
  useLayoutEffect(() => {
    const dialog = dialogRef.current
    if (!isStaff || !dialog) return
    const layer = dialog.parentElement
    const release = holdPage([...document.body.children].filter((element) => element !== layer))
    takeFocus(dialog, controlsIn(dialog, { more: true }))
    const stop = onTab((event) => {
      if (!isTopmostLayer(dialog)) return
      const controls = controlsIn(dialog, { more: true })
      if (controls.length === 0) event.preventDefault()
      else goRound(event, controls, !dialog.contains(document.activeElement))
    })
    return () => {
      stop()
      release()
      returnFocus(opener)
    }
  }, [dialogRef, isStaff, opener])
}
