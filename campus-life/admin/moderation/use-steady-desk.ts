import { type RefObject, useEffect } from 'react'
import { controlsIn } from '../../core'

const rows = '.mod-rows > li, .mod-list > li, .mod-record-list > li, .refused > ul > li'
const openRow = ':is([aria-current], :has(> [aria-expanded="true"], input:checked))'

/** Where a control stands: at which place in a pager, or on which row, or the row that it is about. */
function placeOf(control: Element, work: Element) {
  const all = [...work.querySelectorAll(rows)]
  const row = all.findIndex((one) => one.contains(control))
  return {
    turn: [...work.querySelectorAll('.ui-pager button')].indexOf(control),
    row: row < 0 ? all.findIndex((one) => one.matches(openRow)) : row,
    isOnRow: row >= 0,
  }
}

/** What stands there now. Nothing as long as all of it is locked. */
function controlAt({ turn, row }: ReturnType<typeof placeOf>, work: Element) {
  const button = work.querySelectorAll('.ui-pager button')[turn]
  if (button) {
    const ways = controlsIn(button.parentElement!)
    return ways.find((way) => way === button) ?? ways[0]
  }
  const all = [...work.querySelectorAll(rows)]
  // Without rows there is still the name of the tool.
  if (row < 0 || all.length === 0) return document.querySelector<HTMLElement>('.mod-tools [aria-current]')
  const near = [...all.slice(row), ...all.slice(0, row).reverse()]
  return near.map((one) => controlsIn(one)[0]).find(Boolean)
}

/**
 * Keeps the desk still under whoever works at it. While a list is read anew, the page keeps its height. Where the
 * control that has the focus goes, as after a decision, the focus goes to the row that now stands in its place; where
 * it is only locked for a while, it has the focus again.
 */
export function useSteadyDesk(desk: RefObject<HTMLElement | null>) {
  useEffect(() => {
    const box = desk.current!
    const work = () => box.querySelector('.mod-work:not([hidden])')!
    const isReading = () => work().querySelector('[aria-busy="true"]') !== null
    let held: HTMLElement | null = null
    /** The control on a row that was used last: it has opened what is open. */
    let opener: HTMLElement | null = null
    let place = { turn: -1, row: -1, isOnRow: false }
    let wasLocked = false
    let height = 0

    function hold({ target }: FocusEvent) {
      held = target as HTMLElement
      place = placeOf(held, work())
      wasLocked = false
      if (place.isOnRow) opener = held
    }
    /** Whoever presses on nothing wants to be nowhere. */
    function letGo({ target }: PointerEvent) {
      if (!(target as Element).closest('button, a, input, select, textarea, summary, label, [tabindex]'))
        held = null
    }
    function steady() {
      const reads = isReading()
      box.style.minHeight = reads ? `${height}px` : ''
      const { activeElement } = document
      if (!held || reads || (activeElement && !activeElement.matches('body, :disabled'))) return
      if (!held.isConnected) {
        const isBack = place.turn < 0 && opener?.isConnected
        const next = isBack ? opener : controlAt(place, work())
        next?.focus()
      } else if (!held.matches(':disabled')) {
        if (wasLocked) held.focus()
      } else {
        wasLocked = true
        // The last page has no next one.
        if (place.turn >= 0) controlAt(place, work())?.focus()
      }
    }

    const changes = new MutationObserver(steady)
    changes.observe(box, {
      subtree: true,
      childList: true,
      attributeFilter: ['disabled', 'aria-busy', 'hidden'],
    })
    const size = new ResizeObserver(() => {
      if (!isReading()) height = box.offsetHeight
    })
    size.observe(box)
    box.addEventListener('focusin', hold)
    document.addEventListener('pointerdown', letGo)
    return () => {
      changes.disconnect()
      size.disconnect()
      box.removeEventListener('focusin', hold)
      document.removeEventListener('pointerdown', letGo)
    }
  }, [desk])
}
