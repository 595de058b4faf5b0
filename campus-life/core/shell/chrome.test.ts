/*
 * Pins down the rules about access, bookings and unread counts: which addresses a guest may
 * browse, which belong to studying, when a request lapses, and which messages and notices still
 * count. The route tests are tables of path, query and expected answer. The later ones hand in a
 * fixed clock or a small workspace snapshot, so each expected result can be worked out from the
 * values written here.
 */
import { describe, expect, test } from 'vitest'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { accessOf, isBrowseOnlyRoute, isEarlyRoute, isStudyOnlyRoute } from '../people/access'
import { effectiveAlumniBookingStatus } from '../people/alumni-booking'
import { countsAsUnread, countTeamUnread, teamConversations } from '../people/conversations'

// The query weighs as much as the path. On the campus page a service key changes the answer even
// with an empty value, while an empty tab on the me page equals no tab. The last row is a name
// that plain objects inherit, so a lookup by path must not mistake it for an entry.
test.each([
  ['/v2/community', '?item=a', true],
  ['/v2/activities/a', '', false],
  ['/v2/campus', '?service=', false],
  ['/v2/campus', '', true],
  ['/v2/me', '?tab=', true],
  ['/v2/me', '?tab=events', false],
  ['/v2/settings', '?section=privacy', false],
  ['/v2/messages', 'view=notifications', true],
  ['/v2/messages', '', false],
  ['/v2/partners', '', false],
  ['constructor', '', false],
])('a guest may browse %s%s: %s', (pathname, search, expected) => {
  expect(isBrowseOnlyRoute(pathname, search)).toBe(expected)
})

// A query may sit inside the path itself, but a separate one wins, so ?tab=profile overrules the
// timetable in the path. The learnings row shows that sharing the first letters of a study address
// is not enough.
test.each([
  ['/v2/exams', '', true],
  ['/v2/learning/a', '', true],
  ['/v2/learnings', '', false],
  ['/v2/me?tab=timetable', '', true],
  ['/v2/me?tab=timetable', '?tab=profile', false],
  ['/v2/campus', '?service=teaching', true],
])('%s%s is for studying: %s', (path, search, expected) => {
  expect(isStudyOnlyRoute(path, search)).toBe(expected)
})

test('the workspace decides over the session', () => {
  const session = { restricted: true, status: 'pending' } as const
  expect(accessOf(null, session)).toMatchObject({ restricted: true, status: 'pending' })
  // An approved status in the workspace lifts the restriction that the session still reports.
  expect(accessOf({ alumniStatus: 'approved' }, session)).toMatchObject({
    restricted: false,
    status: 'approved',
  })
  expect(isEarlyRoute('/v2/messages', '', null)).toBe(false)
  expect(isEarlyRoute('/v2/messages', '', { restricted: false, status: 'approved' })).toBe(true)
})

test('a request expires when its slot begins', () => {
  const slots = [{ id: 's', alumniId: 'a', startAt: '2026-09-07T06:00:00Z', endAt: '' }]
  const at = Date.parse('2026-09-07T06:00:00Z')
  const status = (booked: 'pending' | 'confirmed', now: number, slotId = 's') =>
    effectiveAlumniBookingStatus({ slots }, { slotId, status: booked }, now)
  // The slot's first instant already counts as begun, one millisecond earlier does not. A slot
  // missing from the list expires its request even at time 0, and a confirmed booking keeps its
  // status.
  expect([
    status('pending', at - 1),
    status('pending', at),
    status('pending', 0, 'gone'),
    status('confirmed', at),
  ]).toEqual(['pending', 'expired', 'expired', 'confirmed'])
})

describe('unread messages', () => {
  const entity = (id: string, kind: string, data: object, ownerId = 'lin', createdAt = '2026-09-07') => ({
    id,
    kind,
    ownerId,
    version: 1,
    createdAt,
    updatedAt: '',
    data: data as Record<string, unknown>,
  })
  const room = { status: 'open', visibility: 'visible', isMember: true, title: '夜跑' }
  const workspace: WorkspaceSnapshot = {
    account: { id: 'me', roles: [] },
    people: [{ id: 'lin', name: '林雨时', nickname: '雨时' }],
    relations: [{ kind: 'message.read', entityId: 'read' }],
    entities: [
      entity('room', 'room', room),
      entity('closed', 'room', { ...room, status: 'finished' }),
      entity('later', 'message', { roomId: 'room', body: '好' }, 'lin', '2026-09-08'),
      entity('read', 'message', { roomId: 'room', body: '在吗' }),
      entity('own', 'message', { roomId: 'room', body: '在' }, 'me'),
      entity('elsewhere', 'message', { roomId: 'closed' }),
    ],
  }

  test('are those of others, in open teams of mine, without a mark', () => {
    const [talk, ...rest] = teamConversations(workspace)
    // Of the four messages one is left: one is my own, one carries a read mark and one lies in the
    // finished room.
    expect(talk).toMatchObject({ title: '夜跑', unread: 1 })
    // Messages come oldest first although the fixture lists the newest one first. Two share a
    // timestamp and come out in the reverse of their fixture order, so ties do not simply keep the
    // input order. A nickname goes before the name, and my account, absent from people, gets the
    // general word.
    expect(talk!.messages.map(({ id, from, mine }) => [id, from, mine])).toEqual([
      ['own', '用户', true],
      ['read', '雨时', false],
      ['later', '雨时', false],
    ])
    expect(rest).toEqual([])
    expect(countTeamUnread(workspace)).toBe(1)
  })

  test('follow the preferences', () => {
    const muted = { ...workspace, entities: [entity('p', 'preferences', { teams: false }, 'me')] }
    const notice = (event: string) => ({ id: event, event, body: '', createdAt: '' })
    expect(countsAsUnread(muted, notice('room.joined'))).toBe(false)
    expect(countsAsUnread(muted, notice('coffee.moved'))).toBe(true)
    expect(countsAsUnread(muted, { ...notice('coffee.moved'), readAt: '2026-09-07' })).toBe(false)
  })
})
