/*
 * Checks which message a student sees first for a given form, by changing single fields of a form
 * that fits. The expected texts are Chinese because that is the language at the start.
 */
import { expect, test } from 'vitest'
import { firstWrongField, type JoinIdentity } from './identity-rules'

/**
 * The spaces around the student number are meant: the rule trims before it tests.
 */
const complete: JoinIdentity = {
  name: '林予时',
  studentNumber: ' 2026010421 ',
  gender: 'FEMALE',
  gradeYear: '2026',
  collegeName: 'INF',
  majorName: 'SE',
  dateOfBirth: '2007-05-18',
  regionCode: 'CN-33',
  otherRegionName: '',
}

// With two broken fields, only the name is reported, since its rule stands first.
test.each<{ change: Partial<JoinIdentity>; expected: string | null }>([
  { change: {}, expected: null },
  { change: { name: '  ', studentNumber: '' }, expected: '请填写姓名。' },
  { change: { name: 'a'.repeat(64) }, expected: null },
  { change: { name: 'a'.repeat(65) }, expected: '姓名最多 64 个字符。' },
  { change: { studentNumber: '202601042' }, expected: '学号须为 2 开头的 10 位数字。' },
  { change: { studentNumber: '1026010421' }, expected: '学号须为 2 开头的 10 位数字。' },
  { change: { majorName: 'MAR' }, expected: '请选择对应学院的专业；自行填写的专业只能包含大写英文字母。' },
  { change: { dateOfBirth: '2026-10-13' }, expected: '请填写有效资料。' },
  { change: { regionCode: 'OTHER' }, expected: '请填写具体国家或地区。' },
  { change: { regionCode: 'OTHER', otherRegionName: '新西兰' }, expected: null },
])('$change: $expected', ({ change, expected }) => {
  // The day is fixed, so a birth date of 2026-10-13 is one day too late.
  expect(firstWrongField({ ...complete, ...change }, '2026-10-12')?.text() ?? null).toBe(expected)
})
