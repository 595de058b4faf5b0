/*
 * Tests which majors fit a college, whether listed, undeclared or typed by the student, and how
 * many choices each college offers.
 */
import { expect, test } from 'vitest'
import { academicMajorOptions, validAcademicDetails } from './student-academics'

test.each([
  { college: 'INF', major: 'SE', valid: true },
  { college: 'INF', major: 'MAR', valid: false },
  { college: 'INF', major: '未分流', valid: true },
  { college: 'GEX', major: 'MAR', valid: true },
  { college: 'GEX', major: 'NEW', valid: false },
  { college: 'GRAD', major: 'NEW', valid: true },
  { college: 'GRAD', major: 'New', valid: false },
  { college: 'GRAD', major: '', valid: false },
  { college: '', major: '未分流', valid: false },
])('$major in the college "$college": $valid', ({ college, major, valid }) => {
  expect(validAcademicDetails(college, major)).toBe(valid)
})

test('choices of a major', () => {
  // The undeclared major counts as a choice: GRAD offers nothing else, while an unknown college
  // doesn't offer even that.
  expect(['', 'GEX', 'GRAD'].map((college) => academicMajorOptions(college).length)).toEqual([0, 36, 1])
})
