/*
 * Checks how lessons are read into a course code and section, and how those are matched to exam
 * rows. The fixtures are small on purpose: each lesson in the shared timetable stands for one
 * outcome of the matcher.
 */
import { expect, test } from 'vitest'
import type { ExamScheduleRow } from '../../../contracts/final-exams'
import type { Timetable } from '../../../contracts/timetable'
import { lessonExamKey, matchFinalExams } from './match-exams'

/**
 * Without a course the note is an empty string, so the code has to be found in the name.
 */
const lesson = (name: string, course = '', needsReview = false) => ({
  name,
  note: course && `MIS · 2026-27 · ${course}`,
  needsReview,
})

// A key needs exactly one code and one section. Name and note together give 1005 and 1006 in the
// fourth case, so it has none; the last case is refused for its review flag alone.
test.each([
  [lesson('程序设计 (1005)', 'COMP1023-1005'), 'COMP1023 1005'],
  [lesson('程序设计', 'comp1023 （ 1005 ）'), 'COMP1023 1005'],
  [lesson('comp1023 程序设计 (1005)'), 'COMP1023 1005'],
  [lesson('程序设计 (1005)', 'COMP1023-1006'), undefined],
  [lesson('COMP1023 COMP1024 (1005)'), undefined],
  [lesson('程序设计'), undefined],
  [lesson('COMP1023 (1005)', '', true), undefined],
])('%j is sat as %s', (one, expected) => {
  const key = lessonExamKey(one)
  expect(key && `${key.code} ${key.section}`).toBe(expected)
})

const row = (code: string, section: string, date = '2026-12-16', time = '09:30-11:30'): ExamScheduleRow => ({
  date,
  time,
  unit: 'SCI',
  code,
  section,
  venue: '',
  page: 1,
})
const rows = [
  row('PHYS1013', '物理 (1003) (1004)', '', ''),
  row('MATH1033', '代数 (1006) (B)'),
  row('MATH1033', '代数 (1006) (A)'),
  row('CHEM1001', '化学 (1001-1004)'),
  row('BIOL1001', '生物 (1001)', '2026-12-11', '14:00-17:00'),
]
const timetable = (semester?: string) =>
  ({
    semester,
    lessons: [
      lesson('物理', 'PHYS1013-1004'),
      lesson('代数', 'MATH1033-1006'),
      lesson('生物', 'BIOL1001-1001'),
      lesson('化学', 'CHEM1001-1002'),
      lesson('化学（另一班）', 'CHEM1001-1007'),
      lesson('演讲', 'ENGL2013-1001'),
      lesson('演讲练习', 'ENGL2013-1001'),
      lesson('讨论课'),
    ],
  }) as Timetable

test('own exams come by time; a course named in a range is never called free of exams', () => {
  // The timetable carries no semester here, which counts as a fit and not as a mismatch.
  const match = matchFinalExams(rows, timetable(), 'now')
  expect(match.exams.map(({ section }) => section)).toEqual([
    '生物 (1001)',
    '代数 (1006) (B)',
    '代数 (1006) (A)',
    '物理 (1003) (1004)',
  ])
  // Section 1007 lies outside 1001-1004, so it has no final. The two ENGL2013 lessons share one
  // key, and the later name replaces the earlier.
  expect(match.noFinals.map(({ name }) => name)).toEqual(['化学（另一班）', '演讲练习'])
  // Section 1002 lies within the range, so it needs a look. It comes last because unreadable
  // lessons are collected before any course is matched.
  expect(match.unresolved).toEqual(['讨论课', '化学'])
})

test('a timetable of another semester matches nothing', () => {
  const nothing = { exams: [], noFinals: [] }
  expect(matchFinalExams(rows, timetable('later'), 'now')).toMatchObject({ ...nothing, wrongSemester: true })
  expect(matchFinalExams(rows, undefined, 'now')).toMatchObject({ ...nothing, hasTable: false })
})
