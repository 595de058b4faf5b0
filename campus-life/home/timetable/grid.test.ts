// @vitest-environment happy-dom
import { describe, expect, test } from 'vitest'
import type { Lesson } from '../../core'
import { assignCourseLanes, courseTone, gridHours, placeInGrid } from './grid'
import { eventsOfWeek, mondayOf, teachingWeekFrom } from './week'

/**
 * Only the fields these tests need, hence the cast. The start time doubles as id and name, and
 * every lesson has the same weekday, as lanes are worked out for one day at a time.
 */
const lesson = (startTime: string, endTime: string, weeks = '1-16 周') =>
  ({ id: startTime, name: startTime, weekday: 4, startTime, endTime, weeks }) as Lesson

const preferences = {
  hiddenDailyCourses: [],
  homeScheduleCount: 3,
  semesterStartDate: '2026-09-07',
  academicCalendar: 'custom' as const,
}
/**
 * 2026-10-12 is a Monday 35 days after the semester start, so it opens the sixth week, inside the
 * default '1-16 周'.
 */
const week = (...lessons: Lesson[]) => eventsOfWeek(lessons, '2026-10-12', preferences)
const lanes = (...times: [string, string][]) =>
  assignCourseLanes(week(...times.map((time) => lesson(...time)))).map((event) => [event.lane, event.lanes])

// In the chain the third course takes lane 0 again, since the first ends at 10:50, while the
// second keeps the cluster open until 11:50. At 14:00 a new cluster starts with its full width.
describe('side by side', () => {
  test.each([
    [
      'apart',
      [
        ['09:00', '10:00'],
        ['11:00', '12:00'],
      ],
      [
        [0, 1],
        [0, 1],
      ],
    ],
    [
      'touching',
      [
        ['09:00', '10:00'],
        ['10:00', '11:00'],
      ],
      [
        [0, 1],
        [0, 1],
      ],
    ],
    [
      'overlapping',
      [
        ['09:00', '10:00'],
        ['09:30', '10:30'],
      ],
      [
        [0, 2],
        [1, 2],
      ],
    ],
    [
      'a chain shares its width, the next cluster has all of it',
      [
        ['09:00', '10:50'],
        ['10:00', '11:50'],
        ['10:50', '12:00'],
        ['14:00', '15:00'],
      ],
      [
        [0, 2],
        [1, 2],
        [0, 2],
        [0, 1],
      ],
    ],
  ] as [string, [string, string][], number[][]][])('%s', (_, times, expected) => {
    expect(lanes(...times)).toEqual(expected)
  })
})

// 07:30 rounds down to 7 and 21:05 up to 22. From 7 o'clock the first course starts 30 minutes
// down, 30 / 60 × 64 = 32, and its 50 minutes give 53.33 less the gap of 3.
test('hours grow with early and late lessons', () => {
  expect(gridHours([])).toEqual({ first: 8, last: 18 })
  const early = week(lesson('07:30', '08:20'), lesson('19:00', '21:05'))
  expect(gridHours(early)).toEqual({ first: 7, last: 22 })
  const [first] = assignCourseLanes(early)
  const place = first && placeInGrid(first, 7)
  expect(place?.top).toBe(32)
  expect(place?.height).toBeCloseTo(50.33, 2)
})

test('a lesson without an end is in the week, but not in the grid', () => {
  const events = week(lesson('09:00', ''))
  expect(events).toHaveLength(1)
  expect(assignCourseLanes(events)).toEqual([])
})

// '1-16 周' includes week 8, so the empty result comes from the school calendar and not from the
// lesson. 2026-10-25 is a Sunday and still belongs to week 7.
test('the reading week is taught nothing', () => {
  const school = { ...preferences, academicCalendar: 'kolu-2026-s1' as const }
  expect(teachingWeekFrom('2026-10-26')).toBe(8)
  expect(eventsOfWeek([lesson('09:00', '10:00')], '2026-10-26', school)).toEqual([])
  expect(teachingWeekFrom(mondayOf('2026-10-25'))).toBe(7)
})

test('tones follow the letters, not their order', () => {
  expect(courseTone('线性代数')).toBe(courseTone('数代性线'))
})
