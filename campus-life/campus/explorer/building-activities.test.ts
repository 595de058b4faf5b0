// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { resolveCampusBuilding } from '../../core'
import { splitBuildingActivities } from './building-activities'

const hour = 3_600_000
/**
 * A fixed noon on campus, passed in as `now`, so the result does not depend on when the test runs.
 */
const now = Date.parse('2026-10-14T12:00:00+08:00')
const at = (hours: number) => new Date(now + hours * hour).toISOString()
/**
 * Published and in the gym unless `more` says otherwise; it is spread last so that it can replace
 * the computed times too.
 */
const activity = (id: string, from: number, to?: number, more = {}) => ({
  id,
  startAt: at(from),
  endAt: to === undefined ? undefined : at(to),
  location: '体育馆 三号场',
  local: { status: 'published' },
  ...more,
})

test('a building shows what goes on in it and what comes, in order', () => {
  const items = [
    activity('later', 30),
    activity('b', 24, 25),
    activity('a', 24, 26),
    activity('now', -1, 1),
    activity('begun without an end', -1),
    activity('until tonight', -2, undefined, { endAt: '2026-10-14' }),
    activity('by the campus clock', 0, 0, { startAt: '2026-10-14T11:30', endAt: '2026-10-14T12:30' }),
    activity('over', -3, -1),
    activity('ends before it begins', 5, 4),
    activity('unreadable', 5, undefined, { startAt: '待定' }),
    activity('draft', -1, 1, { local: { status: 'draft' } }),
    activity('elsewhere', -1, 1, { location: '行政楼' }),
  ]
  const { ongoing, upcoming } = splitBuildingActivities(items, resolveCampusBuilding('体育馆'), now)
  // Ordered by start: 10:00, 11:00, 11:30. An end given as a bare date still counts as running at
  // noon that day.
  expect(ongoing.map(({ id }) => id)).toEqual(['until tonight', 'now', 'by the campus clock'])
  // "a" and "b" start together, so the id decides.
  expect(upcoming.map(({ id }) => id)).toEqual(['a', 'b', 'later'])
  // A place that resolves to no building would equal the null asked for, yet nothing may be listed
  // for it.
  expect(splitBuildingActivities([activity('online', -1, 1, { location: '线上' })], null, now)).toEqual({
    ongoing: [],
    upcoming: [],
  })
})
