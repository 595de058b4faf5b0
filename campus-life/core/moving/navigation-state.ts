import { parentRoute, safeAppPath } from './routes'

const depth = 16

export interface StackedPage {
  path: string
  /** History position of the entry that shows it. */
  index: number
}

/** Kept in every history entry under `campusNavigation`: the pages below it, outermost first. */
export interface NavigationState {
  version: 1
  parents: StackedPage[]
  /** The page shown underneath a panel or an activity. */
  background?: string
}

export const emptyStack = (): NavigationState => ({ version: 1, parents: [] })

export function readNavigationState(state: unknown): NavigationState | undefined {
  const record = (state as { campusNavigation?: Partial<NavigationState> } | null)?.campusNavigation
  if (record?.version !== 1 || !Array.isArray(record.parents) || record.parents.length > depth) return
  const sound = record.parents.every((page) => safeAppPath(page?.path) && Number.isInteger(page.index))
  if (!sound) return
  const background = safeAppPath(record.background)
  return { version: 1, parents: record.parents, ...(background && { background }) }
}

export const pathOf = (address: string) => address.split(/[?#]/)[0]!

const isActivity = /^\/v2\/activities\/[^/]+$/

/** The page that stays visible underneath notices or an activity. Other addresses fill the window themselves. */
export function pageBehind({
  pathname,
  search,
  state,
}: {
  pathname: string
  search: string
  state: unknown
}) {
  const background = readNavigationState(state)?.background
  if (isActivity.test(pathname)) return background
  const query = new URLSearchParams(search)
  const isSheet = query.get('view') === 'notifications' && query.get('presentation') !== 'page'
  return pathname === '/v2/messages' && isSheet ? (background ?? '/v2/me') : undefined
}

function coversPage(address: string) {
  const { pathname, searchParams } = new URL(address, 'https://inside.invalid')
  return (
    pathname === '/v2/settings' || searchParams.get('view') === 'notifications' || isActivity.test(pathname)
  )
}

export const areSiblings = (one: string, other: string) =>
  parentRoute(one) === parentRoute(other) && pathOf(one) === pathOf(other)

/** The record for a new entry that shows `to`, when `from` was left at a history position. */
export function nextNavigationState(
  from: string,
  to: string,
  state: unknown,
  position: number,
): NavigationState {
  const current = readNavigationState(state)
  const stack = current?.parents ?? []
  if (!parentRoute(to)) return emptyStack()
  if (from === to) return current ?? emptyStack()

  const known = stack.findIndex((page) => page.path === to)
  const below = current?.background && { background: current.background }
  if (known >= 0) return { version: 1, parents: stack.slice(0, known), ...below }
  if (areSiblings(from, to)) return { version: 1, parents: stack, ...below }
  return {
    version: 1,
    parents: [...stack, { path: from, index: position }].slice(-depth),
    ...(coversPage(to) && (below || { background: from })),
  }
}

export const backTarget = (address: string, state: unknown, fallback?: string) =>
  readNavigationState(state)?.parents.at(-1)?.path ?? parentRoute(address) ?? fallback ?? '/v2'

/** For an address that takes the place of `from`: the pages below stay, except one that only `from` belonged to. */
export function takesPlace(from: string, to: string, state: unknown): NavigationState {
  const current = readNavigationState(state)
  const above = parentRoute(from)
  const parents = (current?.parents ?? []).filter(({ path }) => path !== above || above === parentRoute(to))
  return { version: 1, parents, ...(current?.background && { background: current.background }) }
}
