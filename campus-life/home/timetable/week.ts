/*
 * Turns lessons into the dated events of one week, with days passed around as YYYY-MM-DD strings.
 */
import {
  addDays,
  type CourseEvent,
  expandLessonsToCourseEvents,
  type Lesson,
  noonOf,
  type SchedulePreferences,
  shanghaiWeekday,
  teachingWeekOf,
} from '../../core'

/** One lesson on one day of the week that is shown. */
export interface TimetableWeekEvent extends CourseEvent {
  lesson: Lesson
  /** YYYY-MM-DD */
  date: string
}

/** 1 is Monday, 7 is Sunday. */
const weekdayOf = (date: string) => shanghaiWeekday(noonOf(date))

/**
 * Wednesday is 3 and goes back 2 days; Sunday is 7 and goes back 6, to the Monday before it.
 */
export const mondayOf = (date: string) => addDays(date, 1 - weekdayOf(date))

export const daysOfWeek = (monday: string) => Array.from({ length: 7 }, (_, index) => addDays(monday, index))

export const teachingWeekFrom = (monday: string) =>
  daysOfWeek(monday)
    .map(teachingWeekOf)
    .find((week) => week !== undefined)

/** What the week holds, past days included. */
export function eventsOfWeek(
  lessons: readonly Lesson[],
  monday: string,
  { semesterStartDate, academicCalendar }: SchedulePreferences,
): TimetableWeekEvent[] {
  const byId = new Map(lessons.map((lesson) => [lesson.id, lesson]))
  // Monday's midnight in Shanghai, whatever the time zone of the device.
  const start = Date.parse(`${monday}T00:00:00+08:00`)
  return expandLessonsToCourseEvents(lessons, start, semesterStartDate, 7, academicCalendar).flatMap(
    (event) => {
      const lesson = byId.get(event.lessonId)
      // The date is cut from the text without conversion, so `startAt` must be written in Shanghai
      // time. An event without a known lesson is dropped.
      return lesson ? [{ ...event, lesson, date: event.startAt.slice(0, 10) }] : []
    },
  )
}
