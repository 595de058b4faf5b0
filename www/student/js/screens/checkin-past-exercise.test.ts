/*
 * Checks that the last allowed day is the earlier of yesterday and the class's limit, across month
 * and year ends.
 */
import { expect, test } from 'vitest'
import { latestPastDate } from './checkin-past-exercise'

test.each([
  ['2026-03-01', '2026-03-05', '2026-02-28'],
  ['2026-03-01', '2026-02-10', '2026-02-10'],
  ['2026-01-01', undefined, '2025-12-31'],
])('on %s, with %s as the last day, %s can be entered', (today, latestDate, latest) => {
  expect(latestPastDate({ today, latestDate })).toBe(latest)
})
