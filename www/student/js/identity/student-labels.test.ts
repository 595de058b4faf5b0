/*
 * Tests how a student's record is put into words: dates, student number, enrolment status and the
 * names of missing profile fields.
 */
import { afterEach, expect, test } from 'vitest'
import { setLanguage } from '../i18n'
import { emptyWorkspace } from '../shell/data'
import {
  displayDate,
  missingProfileFields,
  studentNumberForDisplay,
  studentStatusLabel,
} from './student-labels'

// The language is shared by the whole module, so a test that switches to English must not leave it
// so.
afterEach(() => setLanguage('zh'))

test('a bare day stays that day in every zone and both languages', () => {
  const zone = process.env.TZ
  // West of Greenwich, a bare date read as midnight UTC would show as 30 August.
  process.env.TZ = 'America/New_York'
  expect([displayDate('2026-08-31'), displayDate('2026-08-31T16:30:00Z')]).toEqual([
    '2026年8月31日',
    '2026年8月31日',
  ])
  setLanguage('en')
  // Text that isn't a date comes back cut to its first ten characters.
  expect([displayDate('2026-08-31'), displayDate('unknown date')]).toEqual(['Aug 31, 2026', 'unknown da'])
  process.env.TZ = zone
})

test.each([
  [' 2026010421 ', '2026010421'],
  ['', '学号未提供'],
  ['LOCAL-REVIEW-STUDENT', '学号未提供'],
  ['0b6ef3c2-58a1-4f0e-9c1d-2a4b6c8d0e1f', '学号未提供'],
])('the student number "%s" reads %s', (id, expected) => {
  expect(studentNumberForDisplay(id)).toBe(expected)
})

test('only an ended course says that somebody has left', () => {
  const { student } = emptyWorkspace()
  // The label reads nothing but this one field, so the rest of a course is left out.
  const course = (enrollmentStatus: 'enrolled' | 'ended') => ({ enrollmentStatus }) as never
  const label = (status: 'ACTIVE' | 'PENDING', courses: never[]) =>
    studentStatusLabel({ student: { ...student, status }, courses })
  expect([label('ACTIVE', []), label('PENDING', [course('ended')]), label('PENDING', [])]).toEqual([
    '已进班',
    '已退班',
    '未进班',
  ])
})

test('what is missing, in the order of the form', () => {
  const student = { ...emptyWorkspace().student, id: '2', name: '林', gender: 'male', admissionYear: 2026 }
  const rest = {
    college: 'INF',
    major: ' ',
    dateOfBirth: '2007-01-01',
    regionCode: 'OTHER',
    otherRegionName: '',
  }
  // A major of one space counts as missing. The region itself is given, but OTHER also asks for a
  // name, which comes last.
  expect(missingProfileFields({ ...student, ...rest })).toEqual(['专业', '国家或地区名称'])
})
