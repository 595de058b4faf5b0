/*
 * Pins down which typed times normalizeMailActivityTime accepts and the single stored form it
 * gives them.
 */
import { expect, test } from 'vitest'
import { normalizeMailActivityTime } from './activity-fields'

// Spaces around the text and a +08:00 offset are accepted; impossible days, hour 24, seconds other
// than 00 and a Z are not.
test.each([
  ['2027-01-01 10:00', '2027-01-01T10:00:00+08:00'],
  [' 2027-01-01T10:00:00+08:00 ', '2027-01-01T10:00:00+08:00'],
  ['2028-02-29 23:59', '2028-02-29T23:59:00+08:00'],
  ['2027-02-29 10:00', ''],
  ['2027-13-01 10:00', ''],
  ['2027-01-01 24:00', ''],
  ['2027-01-01T10:00:30', ''],
  ['2027-01-01t10:00', ''],
  ['2027-01-01T10:00Z', ''],
  ['2027-01-01', ''],
  ['', ''],
])('"%s" is stored as "%s"', (typed, stored) => {
  expect(normalizeMailActivityTime(typed)).toBe(stored)
})

test('a bare date stays one where that is allowed', () => {
  expect(['2027-01-01', '2027-02-29'].map((day) => normalizeMailActivityTime(day, true))).toEqual([
    '2027-01-01',
    '',
  ])
})
