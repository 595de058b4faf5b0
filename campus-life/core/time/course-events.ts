/*
 * Turns weekly lessons into single dated events for a run of campus days. The days are worked out
 * first, each with its teaching week and weekday from the school's or the student's own calendar,
 * and every lesson is then matched against that list. Entries that can't be read are skipped, not
 * reported, so one bad lesson doesn't cost the others.
 */
import { translate, translateTemplate } from '../words/language'
import { type CalendarKey, customTeachingDay, schoolTeachingDay } from './academic-calendar'
import type { AgendaItem } from './agenda-item'
import { DAY, isTimeOfDay, noonOf, shanghaiDateKey } from './business-time'
import { isWeekday } from './lesson'
import { isMondayDate, LAST_WEEK, readWeekExpression } from './week-expression'

export interface CourseEvent extends AgendaItem {
  kind: 'course'
  lessonId: string
  startAt: string
}

/** Weekly lessons as dated events, from the day of `now` on; what has ended by then is left out. */
export function expandLessonsToCourseEvents(
  lessons: unknown,
  now: number,
  semesterStart: string,
  days = 371,
  calendar: CalendarKey = 'custom',
): CourseEvent[] {
  const bySchool = calendar === 'kolu-2026-s1'
  // One's own calendar counts weeks from a Monday, so without a valid one there are no events. The
  // school's calendar doesn't need the date.
  if (!Array.isArray(lessons) || (!bySchool && !isMondayDate(semesterStart))) return []

  const first = noonOf(shanghaiDateKey(now))
  const teachingDays = Array.from({ length: days }, (_, index) => {
    const day = shanghaiDateKey(first + index * DAY)
    return { day, teaching: bySchool ? schoolTeachingDay(day) : customTeachingDay(day, semesterStart) }
  })

  return lessons.flatMap((entry: unknown, index) => {
    if (typeof entry !== 'object' || entry === null) return []
    const lesson = entry as Record<string, unknown>
    const { name, weekday, startTime, endTime } = lesson
    if (typeof name !== 'string' || !name.trim() || !isWeekday(weekday) || !isTimeOfDay(startTime)) return []

    // The position stands in for a missing id, so the ids of such events change when the lessons
    // are reordered.
    const lessonId = String(lesson.id ?? index)
    const weeks = typeof lesson.weeks === 'string' ? lesson.weeks.trim() : ''
    // No weeks given means every teaching week under the school's calendar. Otherwise the reader
    // decides, and if it returns no test the lesson yields no events.
    const isHeldIn = weeks || !bySchool ? readWeekExpression(weeks) : () => true
    const location = typeof lesson.location === 'string' ? lesson.location.trim() : ''
    // Both are "HH:MM" with leading zeros, so comparing text compares times. An end that isn't
    // later is dropped, but the lesson stays.
    const hasEnd = isTimeOfDay(endTime) && endTime > startTime

    return teachingDays.flatMap(({ day, teaching }): CourseEvent[] => {
      // A day without teaching has no weekday and matches nothing. Days before one's own term
      // start give week 0 or less.
      if (teaching?.weekday !== weekday || teaching.week < 1 || teaching.week > LAST_WEEK) return []
      if (!isHeldIn?.(teaching.week)) return []
      const startAt = `${day}T${startTime}:00+08:00`
      const endAt = hasEnd ? `${day}T${endTime}:00+08:00` : undefined
      // Without an end, a 09:00 lesson is gone from 09:00 on.
      if (Date.parse(endAt ?? startAt) <= now) return []
      return [
        {
          id: `course:${lessonId}:${day}`,
          kind: 'course',
          lessonId,
          title: name,
          time: translateTemplate`第${teaching.week}周 · ${translate(weeks || '按学校校历')}`,
          startAt,
          endAt,
          location: location || '教室待确认',
          path: '/v2/me?tab=timetable',
          label: teaching.makeup ? '我的课程 · 补课' : '我的课程',
        },
      ]
    })
  })
}
