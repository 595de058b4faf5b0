import rows from './final-exams.generated.json'

/** One examination of one course group: one date, time and place. */
export interface ExamScheduleRow {
  /** The day in UTC+8, YYYY-MM-DD; empty while it isn't fixed. */
  date: string
  /** "HH:MM-HH:MM" in UTC+8, or empty. */
  time: string
  unit: string
  code: string
  /** The course's title and, in brackets, the sections that sit this exam, beside other notes. */
  section: string
  /** Empty until the college announces it. */
  venue: string
  /** Where the row stands in the printed draft. */
  page: number
}

/** Written together with the draft's print, by `npm run campus exams`. */
export const FINAL_EXAM_TABLE: ExamScheduleRow[] = (
  rows as [string, string, string, string, string, string, number][]
).map(([date, time, unit, code, section, venue, page]) => ({
  date,
  time,
  unit,
  code,
  section,
  venue,
  page,
}))

/** What changes with each edition of the draft. */
export const FINAL_EXAM_EDITION = {
  title: '2026–27 学年第一学期',
  note: '草案 · 11月3日更新',
  /** The semester's name in a timetable of the school. */
  semester: 'Semester 1 of 2026-2027',
  document: '/exams/2026-27-s1-draft.pdf',
}
