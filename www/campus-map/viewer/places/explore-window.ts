/*
 * Drives the small category window that sits beside the map in the explorer. It holds no filter
 * state itself: its buttons press the checkboxes of the tools dialog and then read their own state
 * back from them. Only the switch for buildings is its own, kept on the root element and in
 * storage. Because the checkboxes appear later than this code runs, a watcher waits for them
 * before the window is marked as ready.
 */
import type { ViewerAppearance } from '../../../../contracts/viewer-messages'
import { isFromHost } from '../host/messages'
import { byId, queryElement, readStored, writeStored } from '../shared/page'

const KEY = 'quelmaris-map-building-labels'
const GLASS = ['surface', 'line', 'shadow', 'control', 'ink', 'active', 'divider']
/** Kinds of places that share a button. */
const TOGETHER: Record<string, string[]> = { facility: ['facility', 'transport', 'entrance'] }
/**
 * Terms in the details that this window hides, matched by their exact visible text.
 */
const NOT_HERE = ['地图坐标', '设施', '菜系']
/**
 * The number of category checkboxes that must exist before setup goes ahead.
 */
const BOXES = 10

const root = document.documentElement

/** Takes over the colours of the page around the map. */
function syncGlass() {
  // A page that is not in a frame is its own parent and has nothing to take over.
  if (window.parent === window) return
  try {
    const style = getComputedStyle(window.parent.document.body)
    for (const name of GLASS) {
      // A property the outer page does not set comes back empty, and the map's own colour then
      // stays.
      const value = style.getPropertyValue(`--student-glass-${name}`).trim()
      if (value) root.style.setProperty(`--glass-${name}`, value)
    }
  } catch {
    // a page of another origin keeps its colours
  }
}

/** The small window of the app's explorer. It filters by pressing the boxes of the tools dialog. */
export function createExploreWindow() {
  if (!root.classList.contains('companion-explore')) return
  const panel = queryElement('.panel.explore')!
  const toggle = byId('map-category-toggle')
  const buttons = [...document.querySelectorAll<HTMLElement>('[data-map-category]')]
  const press = (selector: string) => queryElement(selector)?.click()
  // Queried afresh on each call, since the boxes do not exist yet when the window is created.
  const boxes = () => [...document.querySelectorAll<HTMLInputElement>('#place-category-layers input')]
  const boxesOf = (category: string) => {
    const keys = TOGETHER[category] ?? [category]
    return boxes().filter(({ value }) => keys.includes(value))
  }
  // A missing attribute counts as on.
  const showsBuildings = () => root.dataset.mapBuildingsEnabled !== 'false'

  function setBuildings(on: boolean) {
    root.dataset.mapBuildingsEnabled = String(on)
    writeStored(KEY, on)
  }

  // One button can stand for several boxes: with one of the three facility boxes checked it is
  // mixed, with all three it is true.
  function stateOf(category: string) {
    if (category === 'buildings') return String(showsBuildings())
    const group = boxesOf(category)
    const checked = group.filter((box) => box.checked).length
    return checked === group.length ? 'true' : checked ? 'mixed' : 'false'
  }

  function sync() {
    for (const button of buttons) button.setAttribute('aria-pressed', stateOf(button.dataset.mapCategory!))
  }

  function refresh() {
    sync()
    document.dispatchEvent(new Event('quelmaris-map-filter-change'))
  }

  function toggleCategory(button: HTMLElement) {
    const category = button.dataset.mapCategory!
    // A mixed button is not 'true', so a press on it switches the whole group on.
    const on = button.getAttribute('aria-pressed') !== 'true'
    if (category === 'buildings') {
      setBuildings(on)
    } else {
      // Boxes that already stand right are skipped, so they send no needless change events.
      for (const box of boxesOf(category).filter(({ checked }) => checked !== on)) {
        box.checked = on
        // Setting checked fires nothing by itself. The event has to bubble to reach listeners
        // further up, such as the one on the document below.
        box.dispatchEvent(new Event('change', { bubbles: true }))
      }
    }
    refresh()
  }

  function fold(folded: boolean) {
    panel.classList.toggle('categories-collapsed', folded)
    toggle.setAttribute('aria-expanded', String(!folded))
  }

  function switchAll(on: boolean) {
    setBuildings(on)
    press(on ? '#all-place-categories' : '#no-place-categories')
    refresh()
  }

  /** The tools come after the first picture. */
  function setup() {
    // Returns false to be tried again; nothing has been changed by then.
    if (boxes().length < BOXES) return false
    const views = queryElement('.campus-switch')
    // Appending an element that is already in the page moves it, so the switch leaves its old
    // place.
    if (views) byId('map-campus-switch').append(views)
    refresh()
    root.dataset.mapCategoryWindow = 'ready'
    return true
  }

  function trimDetails() {
    for (const term of document.querySelectorAll<HTMLElement>('#detail-body dt')) {
      if (!NOT_HERE.includes(term.textContent.trim())) continue
      term.hidden = true
      // The value is hidden only if it directly follows its term, so other elements stay visible.
      const next = term.nextElementSibling
      if (next instanceof HTMLElement && next.tagName === 'DD') next.hidden = true
    }
  }

  syncGlass()
  // Anything stored but a plain false, or nothing at all, leaves the buildings on.
  root.dataset.mapBuildingsEnabled = String(readStored<unknown>(KEY, true) !== false)
  document.addEventListener('quelmaris-map-place-details', trimDetails)
  fold(true)
  toggle.addEventListener('click', () => fold(toggle.getAttribute('aria-expanded') === 'true'))
  byId('building-search').addEventListener('focus', () => {
    if (innerWidth <= 600) fold(true)
  })
  for (const button of buttons) button.addEventListener('click', () => toggleCategory(button))
  byId('map-category-all').addEventListener('click', () => switchAll(true))
  byId('map-category-none').addEventListener('click', () => switchAll(false))
  byId('map-window-layers').addEventListener('click', () => press('#open-campus-tools'))
  byId('map-window-favorites').addEventListener('click', () => {
    // The dialog is opened before its tab is pressed.
    press('#open-campus-tools')
    press('[data-tools-tab="favorites"]')
  })
  // Catches changes made in the dialog itself, so that the buttons here follow.
  document.addEventListener('change', ({ target }) => {
    if ((target as Element).closest('#place-category-layers')) sync()
  })
  // Listening on the document lets the handlers on the buttons themselves run first, so sync reads
  // the new state of the boxes.
  document.addEventListener('click', ({ target }) => {
    if ((target as Element).closest('#all-place-categories, #no-place-categories')) sync()
  })
  addEventListener('message', (event: MessageEvent<ViewerAppearance>) => {
    if (isFromHost(event) && event.data?.type === 'quelmaris-map-appearance') requestAnimationFrame(syncGlass)
  })

  const watcher = new MutationObserver(() => {
    if (setup()) watcher.disconnect()
  })
  // Tries at once and watches the page only if the boxes are not there yet. The watcher ends with
  // the first success or when the page goes away.
  if (!setup()) watcher.observe(document.body, { childList: true, subtree: true })
  addEventListener('pagehide', () => watcher.disconnect(), { once: true })
}
