/*
 * Sorts the lessons of a weekday and turns the untyped result of a photo recognition into lessons.
 * The parser is all or nothing: a single entry that can't be used throws, so no partial timetable
 * comes back. Accepted entries are trimmed, cut to length and freed of duplicates.
 */
import type { Lesson } from '../../../contracts/timetable'
import { isTimeOfDay } from './business-time'

export type { Lesson }

/**
 * Starts with Monday, so weekday 1 is at index 0.
 */
export const WEEKDAY_LABELS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'] as const

export const isWeekday = (value: unknown): value is number =>
  Number.isInteger(value) && (value as number) >= 1 && (value as number) <= 7

export function lessonsOfWeekday<Row extends Pick<Lesson, 'weekday' | 'startTime' | 'period'>>(
  lessons: readonly Row[],
  weekday: number,
): Row[] {
  // Lessons without a time sort behind all real ones, the latest of which is 23:59.
  const start = ({ startTime }: Row) => startTime || '99:99'
  return lessons
    .filter((lesson) => lesson.weekday === weekday)
    .sort((a, b) => {
      if (start(a) !== start(b)) return start(a) < start(b) ? -1 : 1
      // Numeric comparison puts period 2 before period 10.
      return a.period.localeCompare(b.period, 'zh-CN', { numeric: true })
    })
}

/** Checks what the recognition of a photo gave back. Its errors carry the text to show. */
export function parseRecognizedLessons(result: unknown): Lesson[] {
  const entries = (result as { lessons?: unknown } | null)?.lessons
  if (!Array.isArray(entries) || entries.length < 1 || entries.length > 100) {
    throw new Error('未识别到有效课程，请换一张清晰、完整的课表照片重试。')
  }
  const found = new Map<string, Lesson>()
  entries.forEach((entry, index) => {
    const lesson = readLesson(entry, index)
    const { weekday, name, startTime, endTime, period, location, teacher, weeks } = lesson
    // The id, the note and the review mark are left out of the key, so entries that differ only
    // there count as one, and the first is kept.
    const key = JSON.stringify([weekday, name, startTime, endTime, period, location, teacher, weeks])
    if (!found.has(key)) found.set(key, lesson)
  })
  return [...found.values()]
}

function readLesson(entry: unknown, index: number): Lesson {
  if (typeof entry !== 'object' || entry === null) throw new Error('识别结果格式异常，请重试。')
  const fields = entry as Record<string, unknown>
  // Anything but a string reads as empty.
  const text = (field: string, length: number) =>
    typeof fields[field] === 'string' ? fields[field].trim().slice(0, length) : ''

  const name = text('name', 100)
  const { weekday } = fields
  if (!name || !isWeekday(weekday)) {
    throw new Error('部分课程缺少名称或星期，请重新识别，原课表已保留。')
  }
  // The long limit keeps "09:00-10:00" whole, so it fails the check below instead of being cut to
  // a valid time.
  const startTime = text('startTime', 300)
  const endTime = text('endTime', 300)
  const areTimes = [startTime, endTime].every((time) => !time || isTimeOfDay(time))
  // Either time may be missing; the order is checked only when both are there.
  if (!areTimes || (startTime && endTime && endTime <= startTime)) {
    throw new Error('识别出的课程时间无效，请重新识别，原课表已保留。')
  }
  // Ids follow the position in the result, so they have gaps where duplicates were dropped. A
  // lesson goes without review only if that was said explicitly and both times are known.
  return {
    id: `lesson-${index}`,
    name,
    weekday,
    startTime,
    endTime,
    period: text('period', 60),
    location: text('location', 100),
    teacher: text('teacher', 80),
    weeks: text('weeks', 100),
    note: text('note', 300),
    needsReview: !(fields.needsReview === false && startTime && endTime),
  }
}
