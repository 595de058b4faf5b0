import {
  ACADEMIC_CALENDAR_WEEKS,
  HOLIDAYS,
  MAKEUP_DAYS,
  READING_WEEK,
  type TeachingDay,
} from '../../../contracts/academic-calendar'
import type { CalendarKey } from '../../../contracts/preferences'
import { DAY, noonOf, shanghaiWeekday } from './business-time'

export { ACADEMIC_CALENDAR_WEEKS, type CalendarKey }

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
