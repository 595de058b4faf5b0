/*
 * Checks which menu entries a set of roles sees and which heading a path gets.
 */
import { expect, test } from 'vitest'
import { ADMIN_NAV, adminHeading, visibleAdminNav } from './admin-nav'

// Numbers are positions in `ADMIN_NAV` counted from 1, so moving or inserting an entry shifts
// them.
test.each([
  [['reviewer'], [1, 2, 5, 6, 8]],
  [['operator'], [1, 2, 4, 7, 8, 9]],
  [
    ['operator', 'reviewer'],
    [1, 2, 4, 5, 6, 7, 8, 9],
  ],
  [['superadmin'], [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]],
])('%j see entries %j', (roles, entries) => {
  expect(visibleAdminNav(roles).map((entry) => ADMIN_NAV.indexOf(entry) + 1)).toEqual(entries)
})

test.each([
  ['/v2/admin', '系统概览'],
  ['/v2/admin/accounts/a', '用户与账号'],
  ['/v2/admin/settings', '设置'],
  ['/v2/admin/elsewhere', '管理控制台'],
])('%s is headed %s', (path, heading) => {
  expect(adminHeading(path)).toBe(heading)
})
