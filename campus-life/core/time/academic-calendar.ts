import type { CalendarKey } from '../../../contracts/preferences'
import { DAY, noonOf, shanghaiWeekday } from './business-time'

export type { CalendarKey }

export interface TeachingDay {
  week: number
  /** Whose lessons are held: 1 is Monday, 7 is Sunday. */
  weekday: number
  makeup: boolean
}

/** First term of 2026/27; both days belong to the week. */
export const ACADEMIC_CALENDAR_WEEKS = [
  { firstDay: '2026-09-01', lastDay: '2026-09-05', week: 1 },
  { firstDay: '2026-09-06', lastDay: '2026-09-12', week: 2 },
  { firstDay: '2026-09-13', lastDay: '2026-09-19', week: 3 },
  { firstDay: '2026-09-20', lastDay: '2026-09-26', week: 4 },
  { firstDay: '2026-09-27', lastDay: '2026-10-10', week: 5 },
  { firstDay: '2026-10-11', lastDay: '2026-10-17', week: 6 },
  { firstDay: '2026-10-18', lastDay: '2026-10-24', week: 7 },
  { firstDay: '2026-10-25', lastDay: '2026-10-31', week: 8 },
  { firstDay: '2026-11-01', lastDay: '2026-11-07', week: 9 },
  { firstDay: '2026-11-08', lastDay: '2026-11-14', week: 10 },
  { firstDay: '2026-11-15', lastDay: '2026-11-21', week: 11 },
  { firstDay: '2026-11-22', lastDay: '2026-11-28', week: 12 },
  { firstDay: '2026-11-29', lastDay: '2026-12-05', week: 13 },
  { firstDay: '2026-12-06', lastDay: '2026-12-11', week: 14 },
]

const HOLIDAYS = [
  ['2026-09-25', '2026-09-27'],
  ['2026-10-01', '2026-10-07'],
] as const
const READING_WEEK = 8

/** Days that follow the timetable of another weekday. */
const MAKEUP_DAYS: Record<string, TeachingDay> = {
  '2026-09-20': { week: 4, weekday: 5, makeup: true },
  '2026-10-10': { week: 5, weekday: 1, makeup: true },
}

export const teachingWeekOf = (day: string) =>
  ACADEMIC_CALENDAR_WEEKS.find(({ firstDay, lastDay }) => firstDay <= day && day <= lastDay)?.week

/** What is taught on a day of the school's calendar; nothing on holidays, Sundays and in the reading week. */
export function schoolTeachingDay(day: string): TeachingDay | undefined {
  const week = teachingWeekOf(day)
  if (!week || week === READING_WEEK) return undefined
  if (HOLIDAYS.some(([first, last]) => first <= day && day <= last)) return undefined
  if (MAKEUP_DAYS[day]) return MAKEUP_DAYS[day]
  const weekday = shanghaiWeekday(noonOf(day))
  return weekday === 7 ? undefined : { week, weekday, makeup: false }
}

/** With a calendar of one's own, weeks are counted from the Monday on which the term starts. */
export function customTeachingDay(day: string, semesterStart: string): TeachingDay {
  const week = Math.floor((noonOf(day) - noonOf(semesterStart)) / (7 * DAY)) + 1
  return { week, weekday: shanghaiWeekday(noonOf(day)), makeup: false }
}
