/*
 * Checks how conversations are merged, filtered and given a time, against fixed instants, so the
 * results don't depend on when the tests run. One list is merged once from two teams and two
 * people, and both the order test and the filter cases read it; the time cases pass their own
 * `now`.
 */
import { expect, test } from 'vitest'
import type { GroupConversation } from '../../core'
import { filterConversations, formatConversationTime, mergeConversations } from './conversations'

/**
 * 10:00 on the campus clock, so the campus day began at 16:00Z on the 13th.
 */
const at = '2026-10-14T02:00:00Z'
const said = { id: 'm', createdAt: at, personId: 'ann', from: 'Ann', avatar: '', time: '', unread: true }
const team = (id: string, messages: GroupConversation['messages'] = []): GroupConversation => ({
  id,
  title: id,
  createdAt: '2026-10-01T00:00:00Z',
  messages,
  unread: messages.length,
})
const person = { name: 'Bo', avatar: '', body: 'Hello', createdAt: at }

const conversations = mergeConversations(
  [team('quiet'), team('run', [{ ...said, body: 'See you', mine: false }])],
  [
    { ...person, id: 'bo', unread: -1, mine: true },
    { ...person, id: 'lost', createdAt: 'never' },
  ],
)

test('the latest talk comes first, at the same time people before teams, and a lost time last', () => {
  // `bo` and `run` share one instant, so their keys decide. `quiet` has no messages and falls back
  // to its creation on 1 October.
  expect(conversations.map(({ key }) => key)).toEqual([
    'direct:bo',
    'group:run',
    'group:quiet',
    'direct:lost',
  ])
  expect(conversations[1]).toMatchObject({ body: 'Ann：See you', unread: 1 })
  // The count of -1 given above is raised to 0.
  expect(conversations[0]).toMatchObject({ unread: 0, mine: true })
})

test.each([
  ['all', ' SEE ', ['run']],
  ['unread', '', ['run']],
  ['direct', 'bo hello', ['bo', 'lost']],
  ['group', '', ['run', 'quiet']],
] as const)('%s with "%s" leaves %j', (filter, query, ids) => {
  // `bo hello` matches across name and body, which are joined by a space.
  expect(filterConversations(conversations, filter, query).map(({ id }) => id)).toEqual(ids)
})

test.each([
  ['59 s ago', '2026-10-14T01:59:01Z', '刚刚', 'Now'],
  ['in the future', '2026-10-15T00:00:00Z', '刚刚', 'Now'],
  ['a minute ago', '2026-10-14T01:59:00Z', '1分钟前', '1m'],
  ['an hour ago', '2026-10-14T01:00:00Z', '09:00', '09:00'],
  ['before midnight on campus', '2026-10-13T15:50:00Z', '昨天', 'Yesterday'],
  ['two days ago', '2026-10-11T17:00:00Z', '10/12', '12/10'],
  ['months ago', '2026-05-03T04:00:00Z', '5/3', '03/05'],
  ['last year', '2025-12-30T04:00:00Z', '2025/12/30', '30/12/2025'],
  ['unreadable', 'soon', '', ''],
])('%s', (_, time, chinese, english) => {
  const now = Date.parse(at)
  expect([formatConversationTime(time, now), formatConversationTime(time, now, 'en')]).toEqual([
    chinese,
    english,
  ])
})
