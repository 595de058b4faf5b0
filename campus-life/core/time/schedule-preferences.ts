import type { CalendarKey } from './academic-calendar'
import { normalizeCourseKey } from './course-names'
import { isMondayDate } from './week-expression'

export interface SchedulePreferences {
  /** Keys of the courses that the daily agenda leaves out. */
  hiddenDailyCourses: string[]
  /** How many of today's arrangements the home page shows at first. */
  homeScheduleCount: number
  /** A Monday, or empty. */
  semesterStartDate: string
  academicCalendar: CalendarKey
}

export function readSchedulePreferences(data?: Record<string, unknown> | null): SchedulePreferences {
  const { hiddenDailyCourses, homeScheduleCount, semesterStartDate, academicCalendar } = data ?? {}
  const start = isMondayDate(semesterStartDate) ? semesterStartDate : ''
  const isCustom = academicCalendar === 'custom' || ((academicCalendar ?? null) === null && start !== '')
  const count = Number.isInteger(homeScheduleCount) ? (homeScheduleCount as number) : 0
  return {
    hiddenDailyCourses: Array.isArray(hiddenDailyCourses)
      ? hiddenDailyCourses.filter((name) => typeof name === 'string').map(normalizeCourseKey)
      : [],
    homeScheduleCount: count >= 1 && count <= 6 ? count : 3,
    semesterStartDate: start,
    academicCalendar: isCustom ? 'custom' : 'kolu-2026-s1',
  }
}
