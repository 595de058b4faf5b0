// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { monthGrid, overlapsDay, parseSlotTimes, weekDays } from './calendar'
import { buildScheduleEntries, type TeacherBooking } from './teacher-records'

/**
 * Noon in Beijing, which puts the 12:00 start on this day, among the refused times below, exactly
 * at now.
 */
const now = Date.parse('2026-10-14T04:00:00Z')

// The 18th is a Sunday and still belongs to the week from the 12th. June 2026 begins on a Monday,
// so its grid starts on the 1st; 1 November is a Sunday, so that grid reaches back to 26 October.
test('weeks and months begin on Mondays', () => {
  expect(weekDays('2026-10-18')).toEqual([
    '2026-10-12',
    '2026-10-13',
    '2026-10-14',
    '2026-10-15',
    '2026-10-16',
    '2026-10-17',
    '2026-10-18',
  ])
  expect(monthGrid('2026-06-20')[0]).toBe('2026-06-01')
  expect(monthGrid('2026-11-20')[0]).toBe('2026-10-26')
})

test('an hour over midnight belongs to both days', () => {
  const span = parseSlotTimes('2026-10-15', '23:00', '2026-10-16', '01:00', now)
  expect(
    ['2026-10-14', '2026-10-15', '2026-10-16', '2026-10-17'].map((day) => overlapsDay(span, day)),
  ).toEqual([false, true, true, false])
})

// In order: a day February does not have, an hour of 24, a start that is not after now, and an end
// equal to its start.
test.each([
  ['2027-02-30', '10:00', '2027-03-02', '11:00'],
  ['2026-10-15', '24:00', '2026-10-16', '11:00'],
  ['2026-10-14', '12:00', '2026-10-14', '13:00'],
  ['2026-10-15', '12:00', '2026-10-15', '12:00'],
])('%s %s to %s %s is no hour that lies ahead', (...times) => {
  expect(() => parseSlotTimes(...times, now)).toThrow('请填写未来有效起止时间。')
})

// Both slots start tomorrow, yet being closed puts them under past. The two cancelled talks appear
// under their own ids in place of their slot, while the slot without talks appears under its id.
test('a closed hour shows only the talks that were called off', () => {
  const slot = { startAt: '2026-10-15T02:00Z', endAt: '2026-10-15T03:00Z', location: '', capacity: 1 }
  const slots = [
    { ...slot, id: 'closed', closed: true },
    { ...slot, id: 'empty', closed: true },
  ]
  const bookings = ['a', 'b'].map((id) => ({ id, slotId: 'closed', status: 'cancelled' }) as TeacherBooking)
  const keys = (range: 'past' | 'upcoming') =>
    buildScheduleEntries({ slots, bookings }, range, now).map(({ scheduleKey }) => scheduleKey)
  expect(keys('past')).toEqual(['a', 'b', 'empty'])
  expect(keys('upcoming')).toEqual([])
})
