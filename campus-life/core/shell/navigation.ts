/*
 * Holds the entries of the student and teacher navigation and decides which one is lit for an
 * address. The sidebar is a list of ids that a student can choose, so a stored list is checked
 * before use and then resolved through one table by id. The sidebar and the bottom bar share the
 * list of campus pages but match by different rules, so a change to one does not carry over to the
 * other.
 */
import * as icons from '../looks/paths'
import { isBelow } from '../moving/portal'
import type { StudentNavEntry } from './bottom-nav'

export interface SidebarItem {
  id: string
  label: string
  path: string
  icon: string
}

const item = (id: string, label: string, path: string, icon: string): SidebarItem => ({
  id,
  label,
  path,
  icon,
})

const core = [
  item('home', '首页', '/v2', icons.home),
  item('discover', '发现', '/v2/activities', icons.calendar),
  item('campus', '校园', '/v2/campus', icons.building),
  item('conversations', '会话', '/v2/messages', icons.chat),
  item('me', '我的', '/v2/me', icons.user),
]
const optional = [
  item('community', '校园社区', '/v2/community', icons.group),
  item('partners', '找搭子', '/v2/partners', icons.building),
  item('alumni', '校友同行', '/v2/alumni', icons.cap),
  item('explore', '校园探索', '/v2/campus/explore', icons.map),
  item('ai', '校园 AI', '/v2/ai', icons.assist),
  item('organizations', '社团组织', '/v2/organizations', icons.flag),
  item('coffee', 'Coffee Chat', '/v2/coffee', icons.coffee),
  item('sports', '运动', '/v2/sports', icons.run),
  item('teaching', '教学支持', '/v2/campus?service=teaching', icons.book),
  item('academic', '学术讨论', '/v2/campus?service=academic', icons.chat),
]

const idsOf = (items: SidebarItem[]) => items.map(({ id }) => id)
export const CORE_SIDEBAR_IDS = idsOf(core)
export const OPTIONAL_SIDEBAR_IDS = idsOf(optional)
/**
 * The defaults are the five core entries and the first five optional ones, community to ai, so
 * reordering the optional list changes what is shown by default.
 */
export const DEFAULT_SIDEBAR_IDS = [...CORE_SIDEBAR_IDS, ...OPTIONAL_SIDEBAR_IDS.slice(0, 5)]
export const SIDEBAR_ITEMS_BY_ID = Object.fromEntries([...core, ...optional].map((one) => [one.id, one]))

/** A stored choice counts only when it is whole: known entries, none twice, the core ones all there. */
export function validSidebarItems(value: unknown): string[] | undefined {
  // Five is the number of core entries and fifteen that of core and optional together. With
  // another optional entry a full selection would have sixteen and be refused unless the upper
  // bound moves too.
  if (!Array.isArray(value) || value.length < 5 || value.length > 15) return
  // The own-key test matters because the table is a plain object: toString would otherwise be
  // found on its prototype.
  const known = value.every((id) => typeof id === 'string' && Object.hasOwn(SIDEBAR_ITEMS_BY_ID, id))
  const whole = new Set(value).size === value.length && CORE_SIDEBAR_IDS.every((id) => value.includes(id))
  return known && whole ? value : undefined
}

const onCampus = ['/v2/sports', '/v2/partners', '/v2/organizations', '/v2/coffee', '/v2/alumni', '/v2/shops']
const belowAny = (path: string, bases: string[]) => bases.some((base) => isBelow(path, base))

function isSidebarItemActive(id: string, path: string, query: URLSearchParams) {
  switch (id) {
    case 'home':
      return path === '/v2'
    case 'conversations':
      return path === '/v2/messages' && query.get('view') !== 'notifications'
    case 'coffee':
      return path === '/v2/coffee'
    case 'teaching':
    case 'academic':
      return path === '/v2/campus' && query.get('service') === id
    case 'campus':
      // The campus entry never claims a page itself. It is the fallback in activeSidebarItem, so
      // that a more specific entry can win wherever it stands in the list.
      return false
    default:
      // An id outside the table would throw here, so the ids must have passed validSidebarItems or
      // come from the defaults.
      return isBelow(path, SIDEBAR_ITEMS_BY_ID[id]!.path)
  }
}

/** The entry that says where somebody is; the campus speaks for what lies on it. */
export function activeSidebarItem(ids: string[], path: string, search: string) {
  const query = new URLSearchParams(search)
  // The first matching id wins. With the defaults /v2/campus/explore lights explore; without that
  // entry it falls through to campus.
  const own = ids.find((id) => isSidebarItemActive(id, path, query))
  if (own) return own
  // Coffee is left out here, so a coffee page lights nothing when its entry is not in the sidebar,
  // though the bottom bar still lights campus for it.
  const campus = [...onCampus.filter((base) => base !== '/v2/coffee'), '/v2/community', '/v2/campus/explore']
  return path === '/v2/campus' || belowAny(path, campus) ? 'campus' : undefined
}

export const STUDENT_BOTTOM_NAV: StudentNavEntry[] = [
  { path: '/v2', label: '首页', icon: icons.home },
  { path: '/v2/activities', label: '发现', icon: icons.compass },
  { path: '/v2/campus', label: '校园', icon: icons.building },
  { path: '/v2/messages', label: '消息', icon: icons.chat },
  { path: '/v2/me', label: '我的', icon: icons.user },
]

export function activeBottomEntry(entries: readonly StudentNavEntry[], path: string, search: string) {
  const query = new URLSearchParams(search)
  return entries.findIndex((entry) => {
    // The community has no entry of its own in the bottom bar: with ?person=me it lights the me
    // entry, otherwise the activities.
    if (path === '/v2/community') {
      return entry.path === (query.get('person') === 'me' ? '/v2/me' : '/v2/activities')
    }
    // Home needs an exact match because the other paths begin with /v2 too. The rest match by
    // plain prefix, and /v2/messages also begins with /v2/me. So the messages entry must stand
    // before the me entry, and when it declines the notifications view, the search goes on and
    // lights me.
    const matches = entry.path === '/v2' ? path === '/v2' : path.startsWith(entry.path)
    if (entry.path === '/v2/messages') return matches && query.get('view') !== 'notifications'
    return matches || (entry.path === '/v2/campus' && belowAny(path, onCampus))
  })
}

export const TEACHER_NAV = [
  { path: '/v2/teacher/coffee', label: '预约管理', short: '预约', icon: icons.coffee },
  { path: '/v2/teacher/schedule', label: '日程', short: '日程', icon: icons.calendar },
  { path: '/v2/teacher/messages', label: '消息与通知', short: '通知', icon: icons.chat },
  { path: '/v2/teacher/profile', label: '个人资料', short: '资料', icon: icons.user },
]

/** Pages whose title moves into the top bar on phones. */
export const COMPACT_ROUTE_HEADINGS: Record<string, string> = {
  '/v2/partners': '找搭子',
  '/v2/coffee': 'Coffee Chat',
  '/v2/alumni': '校友同行',
  '/v2/organizations': '社团组织',
  '/v2/partners/teams': '我的组队',
  '/v2/ai': 'Solvan AI',
}
