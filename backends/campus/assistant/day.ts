/*
 * Works out what remains of an account's day: lessons, plans and deadlines, for today or a number
 * of days ahead. `dayOf` first turns the offset into a calendar day and asks `taughtOn` which
 * teaching week and weekday apply, then keeps the lessons held in that week. Plans and deadlines
 * don't depend on the teaching calendar, so they are still found on holidays. Everything is
 * measured against the campus clock.
 */
import {
  ACADEMIC_CALENDAR_WEEKS,
  HOLIDAYS,
  MAKEUP_DAYS,
  READING_WEEK,
} from '../../../contracts/academic-calendar'
import { beijing, beijingDay } from '../../core/clock'
import type { Account, Campus } from '../campus'
import { endOf } from '../mail/times'

const week = 7 * 86_400_000
/**
 * A bare date is read as midnight UTC, so the server's time zone can't shift the weekday. Sunday
 * comes as 0 and becomes 7.
 */
const weekdayOf = (day: string) => new Date(day).getUTCDay() || 7

/** Which week and whose weekday is taught on a day; nothing on holidays. */
function taughtOn(day: string, termStart?: string) {
  const weekday = weekdayOf(day)
  // With an own term start, weeks are merely counted, without holidays or makeup days. From
  // 2026-09-07 to 2026-10-14 are 37 days, five whole weeks, so that day is in week 6.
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
  // "1,3,5-7 周" gives 1 to 1, 3 to 3 and 5 to 7: week 6 is in, week 4 isn't. Without numbers, as
  // in "单周", parity alone decides.
  const ranges = [...weeks.matchAll(/(\d+)(?:\s*[-–—~～至到]\s*(\d+))?/g)]
  return (
    ranges.length === 0 || ranges.some(([, from, to = from]) => Number(from) <= week && week <= Number(to))
  )
}

interface Plan {
  title: string
  startAt: string
  endAt?: string
  location?: string
}

/** What somebody has arranged: own entries, activities, and talks with teachers and alumni. */
function plansOf(campus: Campus, { id }: Account) {
  const isOwn = ({ ownerId }: { ownerId: string }) => ownerId === id
  const participates = new Set(
    campus.relations.flatMap(({ accountId, kind, entityId }) =>
      accountId === id && kind === 'participate' ? entityId : [],
    ),
  )
  const entries = campus
    .ofKind('personalSchedule')
    .filter((one) => isOwn(one) && one.data.status === 'active')
  const activities = campus
    .ofKind('activity')
    .filter((one) => one.data.status === 'published' && (isOwn(one) || participates.has(one.id)))
  const talks = [...campus.ofKind('coffeeBooking'), ...campus.ofKind('alumniBooking')]
    .filter((one) => isOwn(one) && one.data.status === 'confirmed')
    .flatMap(({ data }): Plan[] => {
      // Time and place come from the booked slot, while the title is replaced by one that names
      // its owner. A booking whose slot is gone is left out.
      const slot = campus.entities.get(data.slotId)
      const host = campus.accounts.get(slot?.ownerId ?? '')
      return slot ? [{ ...(slot.data as unknown as Plan), title: `与${host?.name}的 Coffee Chat` }] : []
    })
  return [...entries.map(({ data }) => data), ...activities.map(({ data }) => data as Plan), ...talks]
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
      // A lesson stays until it ends, so one that is running still counts. Without an end time it
      // goes once it has started.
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
  const plans = plansOf(campus, account)
    .filter(({ startAt, endAt = startAt }) => {
      // The start decides the day, the end whether it is over. A plan without an end uses its
      // start, and one for which `endOf` finds nothing counts as over.
      return startAt && beijingDay(Date.parse(startAt)) === day && (endOf(endAt) ?? 0) > now
    })
    .sort((one, other) => Date.parse(one.startAt) - Date.parse(other.startAt))
  return {
    timetable,
    lessons,
    plans,
    due: deadlines.filter(isDue),
    later: deadlines.filter((one) => !isDue(one)),
  }
}
