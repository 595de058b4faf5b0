/*
 * Pins down the rules by which address and deployment choose the system mode and the local
 * preview, and checks that preview workspaces are independent of each other. The tables call the
 * deciding functions with plain values, so no page or global configuration is needed.
 */
import { expect, test } from 'vitest'
import { toVisibleStudentNotices } from '../notices/v81-review'
import { qaSystemModeOverride, shouldQuerySystemMode } from './deployment'
import { localPreviewEnabled, localPreviewRequested } from './local-preview'
import { buildLocalPreviewWorkspace } from './preview-workspace'

test.each([
  ['QA', 'Planned', 'planned'],
  ['local', 'maintenance', 'maintenance'],
  ['production', 'maintenance', null],
  ['qa', 'off', null],
])('in %s, sysmode=%s gives %s', (environment, requested, override) => {
  expect(qaSystemModeOverride(environment, requested)).toBe(override)
})

// A loopback host without a named environment doesn't ask the server, whatever the case of its
// name. Naming one, as in the first row, turns the query on, and a valid override turns it off
// again.
test.each([
  [{ hostname: 'localhost', appEnv: 'qa' }, true],
  [{ hostname: 'localhost', appEnv: 'qa', override: 'normal' }, false],
  [{ hostname: 'LOCALHOST' }, false],
  [{ hostname: 'sports.example' }, true],
])('%o follows the remote system mode: %s', (rule, follows) => {
  expect(shouldQuerySystemMode(rule)).toBe(follows)
})

test.each([
  ['QA', 'localhost', false],
  ['Local', 'sports.example', true],
  [undefined, 'LOCALHOST', true],
  ['development', 'sports.example', false],
  ['production', 'localhost', false],
])('environment %s on %s allows the local preview: %s', (appEnv, hostname, allowed) => {
  expect(localPreviewEnabled(appEnv ? { appEnv } : undefined, hostname)).toBe(allowed)
})

test('the address asks for the local preview', () => {
  expect(['?preview=Student', 'mock=student', '?preview=teacher'].map(localPreviewRequested)).toEqual([
    true,
    true,
    false,
  ])
})

// All notices of the first workspace are marked read before the second is counted. If the two
// shared their notices, the unread count would be 0 instead of 3.
test('each preview has a workspace of its own, with three new notices of four', () => {
  const [one, other] = [buildLocalPreviewWorkspace(), buildLocalPreviewWorkspace()]
  for (const notice of one.notices) notice.isUnread = false
  const visible = toVisibleStudentNotices(other.notices)
  expect([visible.length, visible.filter((notice) => notice.isUnread).length]).toEqual([4, 3])
})
