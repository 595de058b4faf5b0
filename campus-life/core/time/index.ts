export { ACADEMIC_CALENDAR_WEEKS, teachingWeekOf } from './academic-calendar'
export { type AgendaItem, isDeadlineItem } from './agenda-item'
export { AgendaPreview } from './agenda-preview'
export {
  addDays,
  isTimeOfDay,
  isWholeDay,
  noonOf,
  readInstant,
  shanghaiDateKey as beijingDate,
  shanghaiDateKey,
  shanghaiWeekday,
} from './business-time'
export { dayWords, formatBeijing, greetingWord, monthDay, timeOfDay, useNow } from './clock'
export { type CourseEvent, expandLessonsToCourseEvents } from './course-events'
export {
  cleanDeadlineTitle,
  courseDisplayName,
  deadlineDisplayTitle,
  normalizeCourseKey,
  normalizeCourseName,
} from './course-names'
export { type Lesson, lessonsOfWeekday, parseRecognizedLessons, WEEKDAY_LABELS } from './lesson'
export { readLiveSchedule } from './live-schedule'
export {
  type RecognitionPhase,
  recognizeSampleTimetable,
  recognizeTimetablePhoto,
  validateTimetablePhoto,
} from './photo-recognition'
export { readSchedulePreferences, type SchedulePreferences } from './schedule-preferences'
export { describeSchoolSync, type SchoolSyncStatus } from './school-sync'
export { agendaDayOffset, agendaItemProgress, splitTodayAgenda, type TodayAgenda } from './today'
export { isMondayDate, matchesWeekExpression } from './week-expression'
