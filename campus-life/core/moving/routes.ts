/*
 * Derives the app's page hierarchy from addresses alone, without any history. An address is parsed
 * against a dummy origin, and an ordered list of rules names its parent; `ancestorChain` repeats
 * that step up to a top-level page. `safeAppPath` decides which addresses count as the app's own,
 * also for the `returnTo` that a page carries in its query. `routeTransitionKey` turns a detail
 * address into the key under which pictures are matched.
 */
import { isBelow } from './portal'

const dummy = 'https://inside.invalid'
const outside = /^\/v2\/(login|register|forgot-password|identity|welcome)(\/|$)/

const textOf = ({ pathname, search, hash }: URL) => pathname + search + hash

/** An address of the app in its normal form, or undefined when it leads elsewhere. */
export function safeAppPath(value: unknown) {
  // A URL parser reads a backslash as a slash and drops line breaks, so both are refused before
  // parsing. The path is checked afterwards, when dot segments are resolved.
  if (typeof value !== 'string' || !value.startsWith('/v2') || /[\\\r\n]/.test(value)) return
  const url = new URL(value, dummy)
  if (url.origin !== dummy || !isBelow(url.pathname, '/v2') || outside.test(url.pathname)) return
  return textOf(url)
}

/** The same address without some keys of its query. */
function minus(url: URL, ...keys: string[]) {
  // A copy, because the caller's URL and its live `searchParams` are handed on to the next rules.
  const rest = new URL(url)
  for (const key of keys) rest.searchParams.delete(key)
  return textOf(rest)
}

/**
 * A non-empty string is the answer; anything falsy passes the address on to the next rule.
 */
type Rule = (url: URL, query: URLSearchParams) => string | false | undefined

const onPath =
  (path: string, rule: Rule): Rule =>
  (url, query) =>
    url.pathname === path && rule(url, query)

/**
 * One of the keys is enough, and then all of them go: `?edit=1&draft=2` loses both.
 */
const without =
  (...keys: string[]): Rule =>
  (url, query) =>
    keys.some((key) => query.has(key)) && minus(url, ...keys)

const settingsHome = (path: string) => {
  if (isBelow(path, '/v2/admin')) return '/v2/admin'
  return isBelow(path, '/v2/teacher') ? '/v2/teacher/profile' : '/v2/me'
}

/** The first rule that answers names the page that an address belongs to. */
const parents: Rule[] = [
  without('edit', 'draft', 'compose'),
  without('item'),
  without('panel'),
  onPath('/v2/messages', (url, query) => query.has('interaction') && minus(url, 'interaction', 'kind')),
  onPath('/v2/messages', without('person', 'conversation')),
  onPath('/v2/messages', (_, query) => query.get('view') === 'notifications' && '/v2/messages'),
  (url, query) => url.pathname.endsWith('/settings') && query.has('section') && minus(url, 'section'),
  ({ pathname }) => pathname.endsWith('/settings') && settingsHome(pathname),
  onPath(
    '/v2/me',
    (url, query) => query.has('tab') && query.get('tab') !== 'overview' && minus(url, 'tab', 'kind', 'range'),
  ),
  onPath('/v2/community', (_, query) => query.has('person') && '/v2/activities?section=community'),
  ({ pathname }) => /^\/v2\/activities\/[^/]+$/.test(pathname) && '/v2/activities?section=activities',
  onPath('/v2/organizations', without('id')),
  // Beside an id the page is one of its reviews.
  (url, query) => /^\/v2(\/admin)?\/shops$/.test(url.pathname) && query.has('id') && minus(url, 'id', 'page'),
  onPath('/v2/partners/teams', () => '/v2/partners'),
  onPath('/v2/campus/faculty', without('id')),
  onPath('/v2/campus/faculty', () => '/v2/campus'),
  onPath('/v2/campus', (_, query) => query.has('service') && '/v2/campus'),
  onPath('/v2/campus/explore', (_, query) => safeAppPath(query.get('returnTo')) ?? '/v2/campus'),
  onPath('/v2/coffee', (url, query) => query.has('teacher') && minus(url, 'teacher', 'person', 'slot')),
  onPath('/v2/alumni', (url, query) => query.has('person') && minus(url, 'teacher', 'person')),
  (url, query) =>
    ['/v2/coffee', '/v2/alumni', '/v2/organizations'].includes(url.pathname) && query.has('view') && '/v2/me',
  ({ pathname }) => ['/v2/help', '/v2/exams'].includes(pathname) && '/v2/me',
  onPath('/v2/sports', () => '/v2/campus'),
  onPath('/v2/organizations', () => '/v2/activities?section=organizations'),
  onPath('/v2/community', () => '/v2/activities?section=community'),
  ({ pathname }) =>
    ['/v2/coffee', '/v2/alumni', '/v2/shops', '/v2/partners', '/v2/ai'].includes(pathname) && '/v2/campus',
]

/** The page above an address; top-level pages have none. */
export function parentRoute(address: string) {
  const url = new URL(address, dummy)
  // Order matters: `/v2/shops?id=7` has to meet the rule for its id, which gives `/v2/shops`,
  // before the one that sends the bare path to `/v2/campus`.
  for (const rule of parents) {
    const parent = rule(url, url.searchParams)
    if (parent) return parent
  }
}

/** Every page above an address, outermost first. */
export function ancestorChain(address: string) {
  const url = new URL(address, dummy)
  const person = url.searchParams.get('person')
  // Exactly two pages, even with `edit=1`, where the walk below would also list the note itself.
  if (url.pathname === '/v2/community' && person && url.searchParams.has('item')) {
    const profile = new URL('/v2/community', dummy)
    profile.searchParams.set('person', person)
    return ['/v2/activities?section=community', textOf(profile)]
  }
  const chain: string[] = []
  let parent = parentRoute(address)
  // `/v2/settings?section=privacy` gives `/v2/settings`, then `/v2/me`, then nothing. Repeats and
  // the limit of 12 end the walk whatever a `returnTo` contains.
  while (parent && parent !== address && !chain.includes(parent) && chain.length < 12) {
    chain.unshift(parent)
    parent = parentRoute(parent)
  }
  return chain
}

/**
 * `decodeURIComponent` throws on a broken escape such as `%E0%A4%A`; the raw text then serves as
 * the id.
 */
const decoded = (segment: string) => {
  try {
    return decodeURIComponent(segment)
  } catch {
    return segment
  }
}

/**
 * The first entry with a value wins, so `post` must stay before `avatar` for a community address
 * with both `item` and `person`.
 */
const keyed: [prefix: string, paths: string[], parameter: string][] = [
  ['partner', ['/v2/partners'], 'item'],
  ['organization', ['/v2/organizations'], 'id'],
  ['alumni', ['/v2/alumni'], 'person'],
  ['coffee', ['/v2/coffee'], 'teacher'],
  ['post', ['/v2/me', '/v2/community', '/v2/activities'], 'item'],
  ['shop', ['/v2/shops'], 'id'],
  ['avatar', ['/v2/community'], 'person'],
]

/** Names the picture that a detail page shares with the card it was opened from. */
export function routeTransitionKey(address: string) {
  const { pathname, searchParams } = new URL(address, dummy)
  const activity = /^\/v2\/activities\/([^/]+)$/.exec(pathname)
  // `pathname` keeps its percent escapes while `searchParams` decodes them, so only this id needs
  // decoding.
  if (activity) return `activity:${decoded(activity[1]!)}`
  for (const [prefix, paths, parameter] of keyed) {
    // An empty value counts as absent: `?item=&person=wen` gives `avatar:wen`.
    const id = paths.includes(pathname) && searchParams.get(parameter)
    if (id) return `${prefix}:${id}`
  }
}
