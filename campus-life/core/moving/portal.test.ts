/*
 * Pins down how portal hosts leave a role's base out of the address bar: `toAppPath` adds it when
 * reading, `portalHref` drops it when writing.
 */
import { expect, test } from 'vitest'
import { portalHref, portalRoleOfHost, toAppPath } from './portal'

const host = (role: string) => `https://${role}.quelmaris.example`

// `/loginx` merely begins like a public page, so it gets the teacher's base.
test.each([
  ['student', '/', '/v2'],
  ['student', '/me', '/v2/me'],
  ['teacher', '/', '/v2/teacher'],
  ['teacher', '/login', '/v2/login'],
  ['teacher', '/loginx', '/v2/teacher/loginx'],
  ['admin', '/accounts', '/v2/admin/accounts'],
  ['admin', '/v2/me', '/v2/me'],
  ['admin', '/workspace/home', '/workspace/home'],
  [undefined, '/me', '/me'],
] as const)('on the %s host, %s is %s', (role, path, expected) => {
  expect(toAppPath(path, role)).toBe(expected)
})

// A page of another role gets that role's host; `backup` is no role, so its address stays as it
// is.
test.each([
  ['student', '/v2/me?tab=profile#top', '/me?tab=profile#top'],
  ['student', '/v2/teacher/coffee', 'https://teacher.quelmaris.example/coffee'],
  ['teacher', '/v2/teacher', '/'],
  ['teacher', '/v2/login', '/login'],
  ['teacher', '/v2', 'https://student.quelmaris.example/'],
  ['admin', '/workspace', '/workspace'],
  ['admin', '//elsewhere.example', '/login'],
  ['backup', '/v2/me', '/v2/me'],
])('on the %s host, %s is written as %s', (name, target, expected) => {
  expect(portalHref(target, host(name))).toBe(expected)
})

// The whole host is compared, in lower case, so a longer name that starts alike doesn't match.
test('only the three sub-hosts belong to a role', () => {
  expect(portalRoleOfHost('Student.Quelmaris.Example')).toBe('student')
  expect(portalRoleOfHost('student.quelmaris.example.evil.example')).toBeUndefined()
})
