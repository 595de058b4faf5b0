// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { AgendaItem } from '../../../core'
import { firstOfDays, groupAgendaByDay } from './group'

/**
 * 10:00 on campus, so the campus day runs from 14 October 00:00 to 15 October 00:00.
 */
const now = Date.parse('2026-10-14T10:00:00+08:00')
const item = (id: string, startAt = '', endAt = '', kind: AgendaItem['kind'] = 'activity') =>
  ({ id, kind, startAt, endAt, title: id, time: '', location: '', path: '', label: '' }) as AgendaItem

/**
 * The list is not in order of time, so the expectations below also check the sorting.
 */
const items = [
  item('team', '', '', 'room'),
  item('next week', '2026-10-22T10:00:00+08:00'),
  item('since yesterday', '2026-10-13T10:00:00+08:00', '2026-10-14T20:00:00+08:00'),
  item('late', '2026-10-14T23:30:00+08:00'),
  item('midnight', '2026-10-15T00:00:00+08:00'),
]
/**
 * Gives one row per day: its key first, then the ids in order.
 */
const shown = (...asked: [Parameters<typeof groupAgendaByDay>[1], Parameters<typeof groupAgendaByDay>[2]]) =>
  groupAgendaByDay(items, ...asked, now).map(({ key, items: all }) => [key, ...all.map(({ id }) => id)])

test('days follow the campus, and what has no time is always there', () => {
  // What began yesterday stays because it ends today at 20:00, under the day it started. Midnight
  // on the 15th is already outside, since the upper bound is exclusive.
  expect(shown('全部', 'today')).toEqual([
    ['2026-10-13', 'since yesterday'],
    ['2026-10-14', 'late'],
    ['undated', 'team'],
  ])
  // The room falls under another kind, so no undated day appears here.
  expect(shown('活动', 'all').map(([day]) => day)).toEqual([
    '2026-10-13',
    '2026-10-14',
    '2026-10-15',
    '2026-10-22',
  ])
  expect(firstOfDays(groupAgendaByDay(items, '全部', 'all', now), 2).map(({ key }) => key)).toEqual([
    '2026-10-13',
    '2026-10-14',
  ])
})
