// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { DEMO_USER_NAME } from './demo-seed'
import {
  LOCAL_STATE_KEY,
  type LocalState,
  loadLocalState,
  saveLocalState,
  seedLocalState,
} from './local-state'
import { buildRelationshipGraph } from './relationship-graph'
import { buildRelationships, currentRelationships, recordRelationshipChanges } from './relationships'

// Without this, a record stored by one test would be loaded by the next in place of the demo.
beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

const seed = seedLocalState('student')
const store = (state: object) => localStorage.setItem(LOCAL_STATE_KEY, JSON.stringify(state))

// Three ways to fall back: nothing stored, a shape check that fails, and an exception, since the
// notice without a path makes startsWith throw inside loadLocalState.
test.each([
  ['nothing', null],
  ['no rooms', { ...seed, rooms: undefined }],
  ['a notice without a path', { ...seed, notifications: [{ title: '旧' }] }],
])('the demo stands in for %s', (_, stored) => {
  if (stored) store(stored)
  expect(loadLocalState()).toEqual(seed)
})

test('a stored record is kept, without its role and without what no longer exists', () => {
  // This path begins with '/v2/announcements', so loading drops the notice and leaves the list
  // empty.
  const notice = { ...seed.notifications[0]!, path: '/v2/announcements/1' }
  saveLocalState({ ...seed, role: 'admin', notifications: [notice] })
  expect(localStorage.getItem(LOCAL_STATE_KEY)).not.toContain('"role"')
  expect(loadLocalState()).toMatchObject({ role: 'student', notifications: [] })

  // Having no alumni field, this record gets the two alumni posts appended. Of ['a', 'a', 3], the
  // number is filtered out and the duplicate collapses, leaving ['a'].
  store({ posts: [], rooms: [], participatingActivities: ['a', 'a', 3] })
  const old = loadLocalState()
  expect(old.posts.map(({ id }) => id)).toEqual(['alumni-post-1', 'alumni-post-2'])
  expect(old.participatingActivities).toEqual(['a'])
})

test('connections begin, end, and stay in the history', () => {
  // The counts leave out the demo user: room-2 has two others, room-3 has one, and room-1 gives no
  // connection.
  expect(currentRelationships(seed).map(({ status, members }) => [status, members.length])).toEqual([
    ['已加入', 2],
    ['队长 · 已加入', 1],
  ])
  // Takes the user out of room-2, keeps the owned room-3 and marks one activity, giving one
  // ending, one unchanged connection and one beginning.
  const left: LocalState = {
    ...seed,
    rooms: seed.rooms.map((room) => ({
      ...room,
      members:
        room.owner === DEMO_USER_NAME ? room.members : room.members.filter((name) => name !== DEMO_USER_NAME),
    })),
    participatingActivities: ['music-night'],
  }
  const next = recordRelationshipChanges(seed, left, '2026-09-07T00:00:00Z')
  // Checks identity, not equality: with nothing changed the same object must come back.
  expect(recordRelationshipChanges(next, next)).toBe(next)
  expect(
    buildRelationships(next).map(({ id, status, establishedAt }) => [id, status, establishedAt]),
  ).toEqual([
    ['activity:music-night', '已标记参与 · 非报名或出席记录', '2026-09-07T00:00:00Z'],
    ['team:room-3', '队长 · 已加入', undefined],
    ['team:room-2', '已退出或成员资格已移除', undefined],
  ])
})

test('the graph shows members of what is opened, and not too many', () => {
  const [team] = currentRelationships(seed)
  // p0 may not be viewed, which leaves 19 of the 20 members to show.
  const member = (index: number) => ({ id: `p${index}`, name: '', canView: index > 0, relation: '' })
  const large = { ...team!, members: Array.from({ length: 20 }, (_, index) => member(index)) }
  // Subtracts the nodes for the user and the team, so only people are counted. Asking for 20 gives
  // the cap of 12, and -1 is clamped to 0.
  const people = (membersPerEntity: number, active = true, open = [large.id]) =>
    buildRelationshipGraph([{ ...large, active }], open, membersPerEntity).nodes.length - 2
  expect([people(20), people(0), people(-1), people(6), people(6, false), people(6, true, [])]).toEqual([
    12, 0, 0, 6, 0, 0,
  ])
})
