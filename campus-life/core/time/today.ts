/*
 * Sorts the live schedule into the groups that today's views show and measures how far an item has
 * got. Days are compared as campus dates and moments as milliseconds. Times that are absent or
 * unreadable become NaN, for which every comparison is false, so such items drop out of the groups
 * that depend on time.
 */
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { type AgendaItem, isDeadlineItem } from './agenda-item'
import { DAY, noonOf, shanghaiDateKey, startOfDay } from './business-time'
import { readLiveSchedule } from './live-schedule'

export interface TodayAgenda {
  /** What still lies ahead today, or goes on. */
  arrangements: AgendaItem[]
  courses: AgendaItem[]
  remainingCourses: AgendaItem[]
  /** The remaining courses; after the last one, all of today's. */
  visibleCourses: AgendaItem[]
  deadlines: AgendaItem[]
  other: AgendaItem[]
}

const startOf = ({ startAt }: AgendaItem) => Date.parse(startAt ?? '')
/**
 * An item without an end counts as over the moment it starts.
 */
const endOf = ({ startAt, endAt }: AgendaItem) => Date.parse(endAt ?? startAt ?? '')

export function splitTodayAgenda(
  snapshot: WorkspaceSnapshot | null | undefined,
  now = Date.now(),
): TodayAgenda {
  const today = shanghaiDateKey(now)
  const dayStart = startOfDay(today)
  const items = readLiveSchedule(snapshot, now, 1, dayStart)
  // Only lessons that start on the campus's today count, including those already over.
  const courses = items.filter(
    (item) => item.lessonId && item.startAt && shanghaiDateKey(item.startAt) === today,
  )
  const remainingCourses = courses.filter((item) => endOf(item) > now)
  return {
    arrangements: items.filter(
      (item) => startOf(item) < dayStart + DAY && endOf(item) >= dayStart && endOf(item) > now,
    ),
    courses,
    remainingCourses,
    visibleCourses: remainingCourses.length ? remainingCourses : courses,
    deadlines: items.filter(isDeadlineItem),
    other: items.filter((item) => !item.lessonId && !isDeadlineItem(item)),
  }
}

export function agendaItemProgress(item: AgendaItem, now: number) {
  const start = startOf(item)
  // Unlike endOf, this does not fall back to the start: without an end an item is neither active
  // nor ended.
  const end = Date.parse(item.endAt ?? '')
  // Being active implies end > start, so the division below never meets zero. From 14:00 to 15:40,
  // at 14:25, progress is 25 and 75 minutes remain.
  const active = start <= now && end > now
  return {
    active,
    ended: end <= now,
    /** Whole minutes until the end. */
    remaining: active ? Math.ceil((end - now) / 60_000) : 0,
    /** 0 to 100. */
    progress: active ? Math.min(100, Math.max(0, ((now - start) / (end - start)) * 100)) : 0,
  }
}

/** How many calendar days lie between now and the start of an item. */
export function agendaDayOffset({ startAt }: Pick<AgendaItem, 'startAt'>, now: number) {
  const day = startAt ? shanghaiDateKey(startAt) : ''
  // Measured from noon to noon, so 00:30 tomorrow is one day away even at 23:30 today. Without a
  // start, days is null and today is false.
  const days = day ? Math.round((noonOf(day) - noonOf(shanghaiDateKey(now))) / DAY) : null
  return { today: days === 0, days }
}
