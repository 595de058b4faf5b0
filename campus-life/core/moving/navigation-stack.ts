/*
 * Turns requests to open a page into pushes, replaces or moves back through the browser's history,
 * so that a page already below is returned to instead of stacked again. Each entry carries the
 * list of pages below it with their positions, and navigate decides from that list and the route
 * hierarchy. Moves arrive later through history.listen, where follow may refuse them, redirect
 * them or announce them to the subscribers. Until one arrives, further requests wait and only the
 * last is kept. Addresses are compared in their app form and written in the form of the current
 * host.
 */
import { type Action, createBrowserHistory, createPath, type Location, type To, type Update } from 'history'
import {
  areSiblings,
  emptyStack,
  type NavigationState,
  nextNavigationState,
  pathOf,
  readNavigationState,
  takesPlace,
} from './navigation-state'
import { portalHref, portalRoleOfHost, toAppPath } from './portal'
import { ancestorChain, parentRoute, safeAppPath } from './routes'

/** In the state of one navigation: never go back through history, always replace the current entry. */
export const EXPLICIT_NAVIGATION_KEY = 'campusExplicitNavigation'

export interface Shown {
  location: Location
  action: Action
  /** The move left a page for one below it, so its picture may fly home. */
  returnsFrom?: string
}

type CallerState = Record<string, unknown>

const stateOf = (state: unknown): CallerState =>
  typeof state === 'object' && state !== null ? (state as CallerState) : {}

/** Keeps the app's own stack of pages in the browser's history; nothing else writes history entries. */
export function createNavigationStack(page: Window = window) {
  const history = createBrowserHistory({ window: page })
  const role = portalRoleOfHost(page.location.hostname)
  const listeners = new Set<(shown: Shown) => void>()
  // Gives a path when this host serves the page and a full http address when another portal does;
  // navigate and start test for the latter to leave the app.
  const href = (target: To) =>
    portalHref(typeof target === 'string' ? target : createPath(target), page.location.origin)

  // The history library numbers its entries in idx. An entry without a number counts as the first.
  const position = () => {
    const index = (page.history.state as { idx?: unknown } | null)?.idx
    return typeof index === 'number' ? index : 0
  }
  const inApp = (location: Location): Location => ({
    ...location,
    pathname: toAppPath(location.pathname, role),
  })
  const addressOf = (location: Location) => createPath(inApp(location))

  let guard: (() => boolean) | null = null
  // What shall overwrite the entry that a move back lands on; follow uses it up or drops it when
  // the move is refused.
  let pending: { href: string; state: CallerState } | null = null
  // True from a refused move until the tab stands on its page again.
  let restoring = false

  /** Builds the pages above an address into the history, as if somebody had walked down to it. */
  function walkDown(address: string, { state, lastState }: { state: CallerState; lastState: CallerState }) {
    // For /v2/settings?section=privacy the chain is /v2/me and /v2/settings. The first overwrites
    // the current entry, the others are pushed, and in a new tab the last one records parents at
    // positions 0 and 1. An address without ancestors is just rewritten in place.
    const [first = address, ...rest] = [...ancestorChain(address), address]
    history.replace(href(first), {
      ...(rest.length ? state : lastState),
      campusNavigation: emptyStack(),
    })
    const parents: NavigationState['parents'] = []
    let above = first
    rest.forEach((next, step) => {
      parents.push({ path: above, index: position() })
      const own = step === rest.length - 1 ? lastState : state
      history.push(href(next), { ...own, campusNavigation: { version: 1, parents: [...parents] } })
      above = next
    })
  }

  function start() {
    const { location } = history
    const shownAs = href(addressOf(location))
    if (/^https?:/.test(shownAs)) return page.location.replace(shownAs)
    if (shownAs !== createPath(location)) history.replace(shownAs, location.state)
    const address = addressOf(history.location)
    // An entry that already carries its stack, as after a reload, is left alone; building again
    // would double the pages below it.
    if (!readNavigationState(location.state) && address.startsWith('/v2')) {
      walkDown(address, { state: {}, lastState: stateOf(location.state) })
    }
  }

  /** A move through history arrives later; positions mean nothing until then, so what is asked meanwhile waits. */
  let move: { giveUp: ReturnType<typeof setTimeout>; next?: () => void } | null = null

  function moveBy(delta: number) {
    // When no arrival is reported within a second, the move is given up and the waiting request
    // runs, so that navigation can't stay blocked.
    const giveUp = setTimeout(() => {
      pending = null
      arrive()?.()
    }, 1000)
    move = { giveUp }
    history.go(delta)
  }

  /** Ends the move; gives what was asked last while it was under way. */
  function arrive() {
    const next = move?.next
    clearTimeout(move?.giveUp)
    move = null
    return next
  }

  function navigate(target: To, given: unknown, replaces: boolean) {
    if (move) {
      move.next = () => {
        // A second tap on what led here asks for nothing more, and would lose the place where the page stood.
        if (href(target) !== href(addressOf(history.location))) navigate(target, given, replaces)
      }
      return
    }
    // The flag is taken out here so that it counts for this navigation and isn't stored with the
    // entry.
    const { [EXPLICIT_NAVIGATION_KEY]: flag, ...state } = stateOf(given)
    const explicit = flag === true
    const next = href(target)
    if (/^https?:/.test(next)) return replaces ? page.location.replace(next) : page.location.assign(next)

    const url = new URL(next, page.location.href)
    const to = toAppPath(url.pathname, role) + url.search + url.hash
    const from = addressOf(history.location)
    if (!to.startsWith('/v2')) return history[replaces ? 'replace' : 'push'](next, given)
    if (safeAppPath(to) && !safeAppPath(from)) return walkDown(to, { state, lastState: state })

    const here = position()
    const stack = readNavigationState(history.location.state)?.parents ?? []
    // Entries at or after the current position don't count, since the page must be reached by
    // going back.
    const known = stack.find((entry) => entry.path === to && entry.index < here)
    if (!explicit && known) return moveBy(known.index - here)

    const isAbove = parentRoute(to) && ancestorChain(from).includes(to)
    const record =
      isAbove || (replaces && pathOf(from) === pathOf(to))
        ? takesPlace(from, to, history.location.state)
        : nextNavigationState(from, to, history.location.state, here)
    // A page without a parent starts afresh at the bottom. From position 2 with the outermost
    // entry at 0, the tab moves back by two and the new page overwrites what it lands on.
    const outermost = stack[0]
    if (!explicit && !parentRoute(to) && outermost && outermost.index < here) {
      pending = { href: next, state: { ...state, campusNavigation: record } }
      return moveBy(outermost.index - here)
    }
    // A settings section opened from elsewhere gets the settings page put beneath it first, so
    // that Back leads there. The second push builds on the state that the first one wrote.
    if (!explicit && entersSection(from, url)) {
      const list = to.split('?')[0]!
      pushFrom(from, list, {})
      return pushFrom(list, to, state)
    }
    const chain = ancestorChain(to)
    const step = chain.indexOf(from)
    // The current page is an ancestor, but not the direct parent, so the levels between are pushed
    // too. With the chain A, B, C and a start at A, this pushes B, C and then the target; from C
    // an ordinary push is enough.
    if (!explicit && step >= 0 && step < chain.length - 1) {
      let above = from
      for (const page of [...chain.slice(step + 1), to]) {
        pushFrom(above, page, state)
        above = page
      }
      return
    }
    const stays = explicit || replaces || isAbove || !parentRoute(to) || areSiblings(from, to)
    history[stays ? 'replace' : 'push'](next, { ...state, campusNavigation: record })
  }

  function entersSection(from: string, { pathname, searchParams }: URL) {
    const settings = toAppPath(pathname, role)
    return settings.endsWith('/settings') && searchParams.has('section') && from.split('?')[0] !== settings
  }

  function pushFrom(from: string, to: string, state: CallerState) {
    // State and position must be read before the push, while they still describe the page
    // underneath.
    const campusNavigation = nextNavigationState(from, to, history.location.state, position())
    history.push(href(to), { ...state, campusNavigation })
  }

  // This runs before anything listens, so the entries it writes are not announced; the two values
  // below then start from the final one.
  start()
  let last = { location: history.location, position: position() }
  let shown: Shown = { location: inApp(history.location), action: 'POP' as Action }

  function comeBack() {
    restoring = true
    // Last at position 3 and now at 2 gives a move of one forward. At distance 0 there is nothing
    // to move, so the old page is written over the entry instead.
    const distance = last.position - position()
    if (distance === 0) history.replace(createPath(last.location), last.location.state)
    else moveBy(distance)
  }

  history.listen((change) => {
    // The move is ended before follow runs, because follow may start another one that must not be
    // cleared.
    const next = change.action === 'POP' ? arrive() : undefined
    follow(change)
    if (!move) next?.() // a refused move is on its way back, and nothing comes after it
  })

  function follow({ location, action }: Update) {
    // The way back is recognised by the key of the page that was kept. It neither asks the guard
    // again nor tells the subscribers, who never saw the page change.
    if (restoring && location.key === last.location.key) {
      restoring = false
      return
    }
    if (restoring && action === 'REPLACE') {
      restoring = false
      last = { location, position: position() }
      return
    }
    // The guard is asked about moves through history, including those a push turned into; entries
    // that are pushed or replaced pass without it.
    if (action === 'POP' && guard && !guard()) {
      pending = null
      return comeBack()
    }
    if (action === 'POP' && pending) {
      // The landing page is not announced. The replace brings this function a second change, and
      // that one reaches the subscribers.
      const redirect = pending
      pending = null
      return history.replace(redirect.href, redirect.state)
    }
    // These describe the page being left, so they must be read before last is overwritten.
    const before = addressOf(last.location)
    const below = readNavigationState(last.location.state)?.parents ?? []
    const returns = action === 'POP' && below.some((entry) => entry.path === addressOf(location))
    last = { location, position: position() }
    shown = { location: inApp(location), action, ...(returns && { returnsFrom: before }) }
    listeners.forEach((listener) => listener(shown))
  }

  return {
    getSnapshot: () => shown,
    subscribe(listener: (shown: Shown) => void) {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
      }
    },
    createHref: href,
    push: (target: To, state?: unknown) => navigate(target, state, false),
    replace: (target: To, state?: unknown) => navigate(target, state, true),
    go: history.go,
    /** One screen at a time may refuse a Back. Returns the release. */
    registerLeaveGuard(next: () => boolean) {
      guard = next
      return () => {
        // A release that comes late must not remove the guard that a newer screen has registered
        // since.
        if (guard === next) guard = null
      }
    },
  }
}

export type NavigationStack = ReturnType<typeof createNavigationStack>
