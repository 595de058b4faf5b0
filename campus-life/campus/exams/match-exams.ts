import type { ExamScheduleRow } from '../../../contracts/final-exams'
import type { Lesson, Timetable } from '../../../contracts/timetable'

const distinct = (values: Iterable<string>) => [...new Set(values)]

export const courseCodesIn = (text: string) =>
  distinct(text.toUpperCase().match(/\b[A-Z]{2,}\d{4,}\b/g) ?? [])

export const sectionNumbersIn = (text: string) =>
  distinct([...text.matchAll(/[(（]\s*(\d{4})\s*[)）]/g)].map(([, section]) => section!))

/** The course part of a note that comes from the school's course system. */
const coursePartOf = (note: unknown) =>
  typeof note === 'string' ? (/^MIS\s*·[^·]*·\s*([^·]*)/.exec(note)?.[1]?.trim() ?? '') : ''

/** The course and section of a lesson, if it names exactly one of each. */
export function lessonExamKey(lesson: Pick<Lesson, 'name' | 'note' | 'needsReview'>) {
  if (typeof lesson?.name !== 'string' || lesson.needsReview === true) return
  const part = coursePartOf(lesson.note)
  const codes = courseCodesIn(part || lesson.name)
  const afterHyphen = /^[A-Z]{2,}\d{4,}\s*-\s*(\d{4})$/i.exec(part)?.[1]
  const sections = distinct([
    ...sectionNumbersIn(`${lesson.name} ${part}`),
    ...(afterHyphen ? [afterHyphen] : []),
  ])
  if (codes.length === 1 && sections.length === 1) return { code: codes[0]!, section: sections[0]! }
}

/** "(1001-1004)" means these sections too, though it names none of them. */
const liesInRange = (text: string, section: string) =>
  [...text.matchAll(/[(（]\s*(\d{4})\s*[-–—~～至]\s*(\d{4})\s*[)）]/g)].some(
    ([, first, last]) => first! <= section && section <= last!,
  )

interface Course {
  code: string
  section: string
  name: string
}

const order = ({ date, time, code }: ExamScheduleRow) => [date || '9999', time, code]

function compare(one: ExamScheduleRow, other: ExamScheduleRow) {
  const [mine, theirs] = [order(one), order(other)]
  const index = mine.findIndex((value, position) => value !== theirs[position])
  return index < 0 ? 0 : mine[index]! < theirs[index]! ? -1 : 1
}

/** Which examinations concern the student's own courses, and which courses have none or can't be read. */
export function matchFinalExams(rows: ExamScheduleRow[], table: Timetable | undefined, semester: string) {
  const courses = new Map<string, Course>()
  const unresolved = new Set<string>()
  for (const lesson of Array.isArray(table?.lessons) ? table.lessons : []) {
    const key = lessonExamKey(lesson)
    if (key) courses.set(`${key.code} ${key.section}`, { ...key, name: lesson.name })
    else if (typeof lesson?.name === 'string') unresolved.add(lesson.name)
  }

  const wrongSemester = typeof table?.semester === 'string' && table.semester !== semester
  const exams = new Set<ExamScheduleRow>()
  const noFinals: Course[] = []
  for (const course of wrongSemester ? [] : courses.values()) {
    const ofCourse = rows.filter(({ code }) => code.toUpperCase() === course.code)
    const own = ofCourse.filter((row) => sectionNumbersIn(row.section).includes(course.section))
    for (const row of own) exams.add(row)
    if (own.length > 0) continue
    // Somebody who reads "no exam" stays at home, so a range asks for a look at the draft.
    if (ofCourse.some((row) => liesInRange(row.section, course.section))) unresolved.add(course.name)
    else noFinals.push(course)
  }
  return {
    exams: [...exams].sort(compare),
    hasTable: Boolean(table),
    wrongSemester,
    unresolved: [...unresolved],
    noFinals,
  }
}
