import { useEffect, useLayoutEffect, useRef } from 'react'
import { useNavigationType } from 'react-router'
import { usePageLocation } from './navigation-router'
import { isBelow } from './portal'
import { scrollAtOnce } from './shared-elements'

const tabRoots = ['/v2', '/v2/activities', '/v2/community', '/v2/campus', '/v2/me', '/v2/messages']
const details: Record<string, string[]> = {
  '/v2/community': ['item', 'compose', 'edit', 'draft'],
  '/v2/activities': ['item', 'compose', 'edit', 'draft'],
  '/v2/me': ['item', 'panel', 'compose', 'edit', 'draft', 'feed', 'range', 'kind'],
  '/v2/messages': ['person', 'conversation', 'filter'],
  '/v2/partners': ['item'],
  '/v2/partners/teams': ['item'],
  '/v2/alumni': ['item'],
  '/v2/coffee': ['slot'],
  '/v2/campus/faculty': ['n'],
}

/** Those of the staff's console are tabs too. */
const isTabRoot = (path: string) => tabRoots.includes(path) || isBelow(path, '/workspace')

/** A detail shown over its list is not another page. */
export function scrollMemoryKey(path: string, search: string) {
  const query = new URLSearchParams(search)
  query.delete('q')
  if (path !== '/v2/messages' || query.get('view') !== 'notifications') {
    for (const key of details[path] ?? []) query.delete(key)
  }
  return `${path}?${query}`
}

/** Where the sports page was opened from. */
let sports: { offset?: number; origin: string } = { origin: '/v2' }

export function rememberScrollForSports(origin = '/v2') {
  sports = { offset: scrollY, origin }
}

function createMemory() {
  const offsets = new Map<string, number>()
  return {
    scope: undefined as string | undefined,
    path: '',
    home: 0,
    offsetOf: (key: string) => offsets.get(key) ?? 0,
    clear: () => offsets.clear(),
    save(key: string, path: string) {
      offsets.delete(key)
      if (offsets.size >= 24) offsets.delete(offsets.keys().next().value!)
      offsets.set(key, scrollY)
      if (path === '/v2') this.home = scrollY
    },
  }
}

/** The page that the app begins with stands where it should: to hear of its place, or to set it, would lay it out at once. */
let begins = true

/** Pages reached by going back, and tabs that are switched to, stand where they were left. */
export function useScrollRestoration(scope = '') {
  const { pathname: path, search, state } = usePageLocation()
  const type = useNavigationType()
  const key = scrollMemoryKey(path, search)
  const memory = useRef<ReturnType<typeof createMemory>>(null)
  memory.current ??= createMemory()
  const latestType = useRef(type)
  latestType.current = type

  useEffect(() => {
    const before = history.scrollRestoration
    history.scrollRestoration = 'manual'
    return () => {
      history.scrollRestoration = before
    }
  }, [])

  useLayoutEffect(() => {
    const known = memory.current!
    if (known.scope !== scope) {
      known.clear()
      known.scope = scope
      known.home = 0
      sports.offset = undefined
    }
    const fromSports =
      known.path === '/v2/sports' &&
      (path === '/v2' || (path === '/v2/campus' && sports.origin === path && sports.offset !== undefined))
    const restores = latestType.current === 'POP' || (isTabRoot(path) && path !== known.path)
    const target = fromSports ? (sports.offset ?? known.home) : restores ? known.offsetOf(key) : 0
    if (path !== '/v2/sports') sports.offset = undefined
    known.path = path

    const save = () => {
      if (!stopFollowing) known.save(key, path)
    }
    const isFirst = begins && latestType.current === 'POP'
    begins = false
    if (!isFirst) {
      scrollWithContent(target)
      save()
    }
    addEventListener('scroll', save, { passive: true })
    return () => {
      removeEventListener('scroll', save)
      stopFollowing?.()
    }
  }, [key, path, scope])

  // also for a link to the page that is here already
  useLayoutEffect(() => {
    if (state?.beginsAtTop && latestType.current !== 'POP') scrollWithContent(0)
  }, [state])
}

/** While the page is still on its way to a place, where it stands isn't where somebody left it. */
let stopFollowing: (() => void) | undefined

/** Scrolls down to a place. Content that still loads is followed until it reaches so far, or until the person scrolls. */
export function scrollWithContent(target: number) {
  stopFollowing?.()
  scrollAtOnce(target)
  const reached = () => Math.abs(scrollY - target) < 1
  if (reached()) return

  const size = new ResizeObserver(() => {
    scrollAtOnce(target)
    if (reached()) stop()
  })
  const gestures = ['wheel', 'touchstart', 'keydown']
  const timer = setTimeout(stop, 25_000)

  function stop() {
    stopFollowing = undefined
    clearTimeout(timer)
    size.disconnect()
    for (const gesture of gestures) removeEventListener(gesture, stop)
  }
  stopFollowing = stop
  size.observe(document.querySelector('.v2-main') ?? document.body)
  for (const gesture of gestures) addEventListener(gesture, stop, { passive: true })
}
