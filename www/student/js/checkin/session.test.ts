/*
 * Tests the exercise clock, the restoring of a server session, the credit estimate, the displays
 * of time and the rules for starting. Moments are handed in as milliseconds wherever the result
 * hangs on them, so the outcome doesn't depend on when the suite runs. Sessions are passed along
 * as values: what one call returns goes into the next.
 */
import { describe, expect, test } from 'vitest'
import {
  businessDisplay,
  canStartExercise,
  creditedHours,
  formatTimer,
  hasSubmittedCheckInToday,
  type LiveExercise,
  pauseSession,
  restoreServerSession,
  resumeSession,
  sessionDurationMs,
  shanghaiParts,
  shouldAutoEnd,
  startSession,
} from './session'

process.env.TZ = 'America/New_York' // the university's day doesn't depend on where the student is

const details = {
  creditType: 'course',
  sportType: 'running',
  customSportName: null,
  description: '',
} as const
const minute = 60_000

test('a run adds up over its pauses, and a clock set back takes nothing away', () => {
  const paused = pauseSession(startSession(details, 0), 10 * minute)
  // toBe asks for the same object: pausing a paused session changes nothing, so the later moment
  // adds no time.
  expect(pauseSession(paused, 99 * minute)).toBe(paused)
  const running = resumeSession(paused, 60 * minute)
  // 10 minutes stand from before the pause, and 65 - 60 adds 5.
  expect(sessionDurationMs(running, 65 * minute)).toBe(15 * minute)
  // The clock now reads earlier than the resume at 60, so the running stretch counts as zero and
  // the 10 minutes remain.
  expect(sessionDurationMs(running, 50 * minute)).toBe(10 * minute)
  expect(sessionDurationMs(null)).toBe(0)
})

test('a running exercise ends at its cap, a resting one never by itself', () => {
  const running: LiveExercise = { ...startSession(details, 0), maximumDurationSeconds: 1800 }
  // The cap of 1800 seconds is 30 minutes; one millisecond less must not end the exercise.
  expect(shouldAutoEnd(running, 30 * minute - 1)).toBe(false)
  expect(shouldAutoEnd(running, 40 * minute)).toBe(true)
  // The duration itself stops at the cap, even when the end is noticed 10 minutes late.
  expect(sessionDurationMs(running, 40 * minute)).toBe(30 * minute)
  expect(shouldAutoEnd(pauseSession(running, 40 * minute))).toBe(false)
  // A null cap means no limit.
  expect(shouldAutoEnd({ ...running, maximumDurationSeconds: null }, 9000 * minute)).toBe(false)
})

describe('an exercise found open on the server', () => {
  // A session that passes every check; the refused cases below spoil one field each.
  const server = {
    id: 's1',
    enrollmentId: 'e1',
    status: 'PAUSED',
    version: 3,
    actualDurationSeconds: 90,
    startedAt: '2026-10-12T08:00:00Z',
  }

  test('goes on from the server’s duration', () => {
    const running = restoreServerSession({ ...server, status: 'IN_PROGRESS' }, details, 1000)
    // 90 seconds from the server are 90,000 ms, and 6000 - 1000 adds 5000 since the restore.
    expect(sessionDurationMs(running, 6000)).toBe(95_000)
    expect(restoreServerSession(server, details).lastResumedAt).toBeNull()
  })

  // The state must be open, the version at least 1, the duration a whole number not below zero,
  // the enrollment present and the start a readable time.
  test.each([
    { status: 'COMPLETED' },
    { version: 0 },
    { actualDurationSeconds: 1.5 },
    { actualDurationSeconds: -1 },
    { enrollmentId: '' },
    { startedAt: 'soon' },
  ])('is refused with %o', (fault) => {
    expect(() => restoreServerSession({ ...server, ...fault }, details)).toThrow('INVALID_ACTIVE_SESSION')
  })
})

// Below the minimum the estimate is 0, and above the maximum it is cut: 90 minutes count as 60, so
// 1 hour. Null is kept apart from 0: it means that the limits or the time can't be used.
test.each([
  [30 * minute - 1, 30, 60, 0],
  [45 * minute, 30, 60, 0.75],
  [90 * minute, 30, 60, 1],
  [45 * minute, 0, 60, null],
  [45 * minute, 1441, 60, null],
  [Number.NaN, 30, 60, null],
])('%d ms of exercise, from %d to %d minutes, estimate %s hours', (ms, least, most, hours) => {
  expect(creditedHours(ms, least, most)).toBe(hours)
})

// Negative time reads as zero, a part of a second is cut off, and the hours run on past 24 and
// past two digits.
test.each([
  [-5, '00:00:00'],
  [3_599_999, '00:59:59'],
  [360_000_000, '100:00:00'],
])('%d ms read %s', (ms, text) => expect(formatTimer(ms)).toBe(text))

test('midnight is the first minute of a day', () => {
  // 16:00 UTC is midnight of the next day at UTC+8, and must read 00:00, not 24:00.
  expect(shanghaiParts(Date.parse('2026-10-11T16:00:00Z'))).toEqual({ date: '2026-10-12', time: '00:00' })
  expect(businessDisplay('2026-10-11T16:05:00Z', { locale: 'en' })).toContain('00:05')
  expect(businessDisplay('soon')).toBe('')
})

describe('whether an exercise may start', () => {
  const allDay = {
    windowMode: 'semester_wide' as const,
    dateRangeStart: null,
    dateRangeEnd: null,
    dailyStartTime: null,
    dailyEndTime: null,
    excludedDates: [] as string[],
  }
  // Null for both times leaves the whole day open; null for just one is an invalid setting.
  const daily = (dailyStartTime: string | null, dailyEndTime: string | null) => ({
    ...allDay,
    dailyStartTime,
    dailyEndTime,
  })

  // A start later than the end makes a window across midnight, so 00:30 lies within 22:00 - 01:00.
  // The rows named 'before' fix which message wins when several rules fail: daily hours, then
  // excluded dates, then the date range.
  test.each([
    {
      name: 'rules not loaded',
      now: '12:00',
      window: { ...allDay, windowMode: 'unavailable' as const },
      says: /尚未从服务器加载/,
    },
    { name: 'all day', now: '03:00', window: allDay, says: null },
    { name: 'half a window', now: '12:00', window: daily('08:00', null), says: /时间配置无效/ },
    { name: 'the last minute', now: '20:00', window: daily('08:00', '20:00'), says: null },
    { name: 'one minute late', now: '20:01', window: daily('08:00', '20:00'), says: /08:00 - 20:00/ },
    { name: 'past midnight', now: '00:30', window: daily('22:00', '01:00'), says: null },
    { name: 'before the night', now: '21:59', window: daily('22:00', '01:00'), says: /22:00 - 01:00/ },
    {
      name: 'hours before exceptions',
      now: '21:00',
      window: { ...daily('08:00', '20:00'), excludedDates: ['2027-01-16'] },
      says: /可运动时段/,
    },
    {
      name: 'exceptions before a broken range',
      now: '12:00',
      window: { ...allDay, excludedDates: ['2027-01-16'], dateRangeEnd: 'never' },
      says: /特殊排除日/,
    },
    {
      name: 'a broken range',
      now: '12:00',
      window: { ...allDay, dateRangeEnd: 'never' },
      says: /日期范围配置无效/,
    },
    {
      name: 'after the last day',
      now: '00:00',
      window: { ...allDay, dateRangeEnd: '2027-01-15' },
      says: /（ 至 2027-01-15）/,
    },
  ])('$name', ({ now, window, says }) => {
    // The day is fixed, and the excluded dates and range ends above are chosen around it. The 30
    // seconds show that hours are compared by the minute: 20:00:30 still falls within a window
    // ending at 20:00.
    const answer = canStartExercise(window, Date.parse(`2027-01-16T${now}:30+08:00`))
    if (says) expect(answer).toMatch(says)
    else expect(answer).toBeNull()
  })
})

test('today’s record counts by the university’s day', () => {
  // This is 07:30 on October 12 at UTC+8, though still the 11th in UTC and New York. A record
  // dated the 12th counts, unless its credit type is 'offset'.
  const at = Date.parse('2026-10-11T23:30:00Z')
  const on = (businessDate: string, creditType = 'course') => ({ records: [{ businessDate, creditType }] })
  expect(hasSubmittedCheckInToday(on('2026-10-12'), at)).toBe(true)
  expect(hasSubmittedCheckInToday(on('2026-10-11'), at)).toBe(false)
  expect(hasSubmittedCheckInToday(on('2026-10-12', 'offset'), at)).toBe(false)
})
