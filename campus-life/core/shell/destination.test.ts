/*
 * Checks where signing in leads for a given return path, set of roles and portal. An undefined
 * portal makes the default parameter ask currentPortal(), so those rows also rely on the test's
 * host belonging to no portal.
 */
import { expect, it } from 'vitest'
import { postLoginDestination } from './destination'

it.each([
  ['/v2/admin', ['student'], undefined, '/v2'],
  ['/v2/admin/audit', ['student', 'operator'], undefined, '/v2/admin/audit'],
  ['/v2/activities', ['teacher'], undefined, '/v2/teacher/coffee'],
  ['/v2/activities', ['teacher'], 'student', '/v2/login?roleMismatch=1'],
  ['//elsewhere.invalid/v2', ['student'], undefined, '/v2'],
  ['/v2/me?tab=timetable#x', ['student'], undefined, '/v2/me?tab=timetable#x'],
  ['/v2', [], undefined, '/v2/identity'],
] as const)(
  'after signing in, %s opens for %j on portal %s as %s',
  (returnTo, roles, portal, destination) => {
    expect(postLoginDestination(returnTo, roles, portal)).toBe(destination)
  },
)
