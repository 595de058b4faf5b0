/*
 * Keeps the admin menu as one ordered list, from which both the visible entries and the page
 * headings are derived.
 */
import * as icons from '../looks/paths'

export interface AdminNavEntry {
  path: string
  label: string
  icon: string
  /** Active only on exactly its path. */
  end?: boolean
  /** Only for super administrators. */
  super?: boolean
  operate?: boolean
  review?: boolean
}

export const ADMIN_NAV: AdminNavEntry[] = [
  { path: '/v2/admin', label: '系统概览', icon: icons.home, end: true },
  { path: '/v2/admin/user-activity', label: '用户活跃分析', icon: icons.chart },
  { path: '/v2/admin/accounts', label: '用户与账号', icon: icons.users, super: true },
  { path: '/v2/admin/mail-activities', label: '学校活动', icon: icons.calendar, operate: true },
  { path: '/v2/admin/moderation', label: '内容审核', icon: icons.shield, review: true },
  { path: '/v2/admin/verifications', label: '认证审核', icon: icons.medal, review: true },
  { path: '/v2/admin/shops', label: '店铺与点评', icon: icons.shop, operate: true },
  { path: '/v2/admin/keywords', label: '社区屏蔽词', icon: icons.block },
  { path: '/v2/admin/support', label: '问题反馈', icon: icons.inbox, operate: true },
  { path: '/v2/admin/system', label: '系统模式', icon: icons.settings, super: true },
  { path: '/v2/admin/help', label: '帮助中心', icon: icons.book, super: true },
  { path: '/v2/admin/audit', label: '审计日志', icon: icons.list, super: true },
]

/**
 * Super administrators get the list itself, not a copy, so callers must not change it. For others,
 * an entry without flags is open to any role, while a flagged one needs its role.
 */
export function visibleAdminNav(roles: readonly string[]): AdminNavEntry[] {
  if (roles.includes('superadmin')) return ADMIN_NAV
  return ADMIN_NAV.filter(
    (entry) =>
      !entry.super &&
      (!entry.operate || roles.includes('operator')) &&
      (!entry.review || roles.includes('reviewer')),
  )
}

export function adminHeading(pathname: string): string {
  // The first match wins, and a prefix is enough: `/v2/admin/accounts/a` gets the heading of
  // `/v2/admin/accounts`. The root entry needs `end`, or its path would match every admin page
  // first.
  const entry = ADMIN_NAV.find(({ path, end }) => (end ? pathname === path : pathname.startsWith(path)))
  // Settings has no menu entry, so its heading is chosen here.
  return entry?.label ?? (pathname.endsWith('/settings') ? '设置' : '管理控制台')
}

/**
 * Somebody who is both reviewer and operator is shown as reviewer.
 */
export function adminRoleLine(roles: readonly string[]): string {
  // stays Chinese: the console names roles as staff do
  if (roles.includes('superadmin')) return '总管理员'
  // stays Chinese: the console names roles as staff do
  return roles.includes('reviewer') ? '内容审核员' : '运营管理员'
}
