import type { App } from './contract'

const focusable = 'a, button, input, select, textarea, summary, [tabindex]'

/** Enough to find the same control again in a new page. */
const identity = ({ tagName, id, dataset }: HTMLElement) =>
  id ? `#${id}` : `${tagName} ${JSON.stringify({ ...dataset })}`

/** The browser takes the focus from what is disabled or covered, but only a moment later. */
function holdsFocus(viewport: HTMLElement) {
  const element = document.activeElement
  return viewport.contains(element) && !element!.matches(':disabled, [inert] *')
}

/** Nobody gets onto the main step of a page or its way out without going there: the next Enter would take it. */
const canTakeOver = (element: HTMLElement) =>
  element.isConnected &&
  !element.matches(':disabled, [inert] *, .primary-btn, .back-btn') &&
  element.getClientRects().length > 0

/**
 * The control with the focus, also when it was drawn anew. One that is disabled meanwhile gets it back later. The
 * place of one that is gone is taken by the next of its kind, by the button before it or by the title of the page.
 */
export function createFocusKeeper() {
  let waiting: (() => void) | null = null

  return function keepFocus(viewport: HTMLElement) {
    const element = document.activeElement
    const earlier = waiting
    waiting = null
    if (!(element instanceof HTMLElement) || !viewport.contains(element)) return earlier ?? (() => {})
    const key = identity(element)
    const twins = () =>
      [...viewport.querySelectorAll<HTMLElement>(focusable)].filter((one) => identity(one) === key)
    const position = twins().indexOf(element)
    const page = element.closest('[data-scroll-key]')
    const all = [...(page?.querySelectorAll<HTMLElement>('a, button, summary') ?? [])]
    const at = all.indexOf(element)
    const before = all.slice(0, at).reverse()
    const isAlike = ({ dataset }: HTMLElement) => dataset.action === element.dataset.action
    const neighbours = at < 0 ? [] : [...[...all.slice(at + 1), ...before].filter(isAlike), ...before]

    return function putBack() {
      if (holdsFocus(viewport)) return
      const twin = twins()[position]
      if (twin?.matches(':disabled')) {
        waiting = putBack
        return
      }
      const next = twin ?? neighbours.find(canTakeOver)
      if (next) next.focus({ preventScroll: true })
      else focusTitle(page)
    }
  }
}

function focusTitle(page: ParentNode | null) {
  const title = [...(page?.querySelectorAll('h1') ?? [])].find((one) => !one.closest('[inert]'))
  if (!title) return false
  title.tabIndex = -1
  title.focus({ preventScroll: true })
  return true
}

/** A sub-screen, the sheet and a question lie over each other; each gives the focus back to what opened it. */
export function createLayerFocus({ state }: App) {
  const openers: (() => void)[] = []

  return {
    /** True when one was closed. */
    follow(viewport: HTMLElement, putBack: () => void) {
      const { subScreen, notificationSheetOpen, dialog } = state
      const depth = [subScreen, notificationSheetOpen, dialog].filter(Boolean).length
      const closed = depth < openers.length
      if (closed) openers.splice(depth)[0]!()
      while (openers.length < depth) openers.push(putBack)

      const top = dialog ? '.dialog' : notificationSheetOpen ? '[role="dialog"]' : null
      const layer = top && viewport.querySelector(top)
      if (layer && !layer.contains(document.activeElement)) {
        layer.querySelector('button')?.focus({ preventScroll: true })
      }
      return closed
    },
  }
}

/**
 * Who walks by keyboard or listens starts at the title of a new screen, also when the screen is still on its way.
 * A control that the new page still has, such as a tab, keeps the focus.
 */
export function createPlaceKeeper() {
  let isDue = false

  return function keepPlace(viewport: HTMLElement) {
    const wasOnTitle = document.activeElement?.matches('h1')

    return function takeUp(isNew: boolean) {
      isDue = (isNew || isDue || wasOnTitle === true) && !holdsFocus(viewport)
      if (isDue) isDue = !focusTitle(viewport)
    }
  }
}
