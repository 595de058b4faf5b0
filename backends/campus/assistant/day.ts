import {
  ACADEMIC_CALENDAR_WEEKS,
  HOLIDAYS,
  MAKEUP_DAYS,
  READING_WEEK,
} from '../../../contracts/academic-calendar'
import { beijing, beijingDay } from '../../core/clock'
import type { Account, Campus } from '../campus'

const week = 7 * 86_400_000
const weekdayOf = (day: string) => new Date(day).getUTCDay() || 7

/** Which week and whose weekday is taught on a day; nothing on holidays. */
function taughtOn(day: string, termStart?: string) {
  const weekday = weekdayOf(day)
  if (termStart) return { weekday, week: Math.floor((Date.parse(day) - Date.parse(termStart)) / week) + 1 }
  const found = ACADEMIC_CALENDAR_WEEKS.find(({ firstDay, lastDay }) => firstDay <= day && day <= lastDay)
  const isFree = HOLIDAYS.some(([first, last]) => first <= day && day <= last)
  if (!found || isFree || found.week === READING_WEEK) return
  return MAKEUP_DAYS[day] ?? (weekday === 7 ? undefined : { weekday, week: found.week })
}

/** "1–16 周", "单周", "1,3,5-7 周". */
function isHeldIn(weeks: string, week: number) {
  if (weeks.includes('单') && week % 2 === 0) return false
  if (weeks.includes('双') && week % 2 === 1) return false
  const ranges = [...weeks.matchAll(/(\d+)(?:\s*[-–—~～至到]\s*(\d+))?/g)]
  return (
    ranges.length === 0 || ranges.some(([, from, to = from]) => Number(from) <= week && week <= Number(to))
  )
}

const keyOf = (course: string) => course.trim().replace(/\s+/g, ' ').toLowerCase()

/** What a student still has to do on a day, as the app's own agenda shows it. */
export function dayOf(campus: Campus, account: Account, days: number) {
  const now = campus.clock.now()
  const day = beijingDay(now, days)
  const isOwn = ({ ownerId }: { ownerId: string }) => ownerId === account.id
  const timetable = campus.ofKind('timetable').find(isOwn)
  const {
    academicCalendar,
    semesterStartDate,
    hiddenDailyCourses = [],
  } = campus.ofKind('preferences').find(isOwn)?.data ?? {}
  const hidden = hiddenDailyCourses.map(keyOf)
  const taught = taughtOn(day, academicCalendar === 'kolu-2026-s1' ? undefined : semesterStartDate)

  const lessons = (timetable?.data.lessons ?? [])
    .filter(({ name, weekday, weeks, startTime, endTime }) => {
      if (!taught || taught.weekday !== weekday || !isHeldIn(weeks, taught.week)) return false
      return (
        startTime &&
        !hidden.includes(keyOf(name)) &&
        Date.parse(beijing(now, days, endTime || startTime)) > now
      )
    })
    .sort((one, other) => one.startTime.localeCompare(other.startTime))

  const deadlines = campus
    .ofKind('learningItem')
    .filter((item) => isOwn(item) && !item.data.done && !item.data.schoolCompleted)
    .filter(({ data }) => Date.parse(data.startAt) > now && !hidden.includes(keyOf(data.course ?? '')))
    .sort((one, other) => one.data.startAt.localeCompare(other.data.startAt))
  const isDue = (item: (typeof deadlines)[number]) => beijingDay(Date.parse(item.data.startAt)) === day
  return { timetable, lessons, due: deadlines.filter(isDue), later: deadlines.filter((one) => !isDue(one)) }
}
