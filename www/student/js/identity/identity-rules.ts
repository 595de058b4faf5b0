/*
 * Holds the rules for the details a student gives on joining a class, and shapes those details for
 * the server. The form is checked as typed against an ordered list, and the first broken rule
 * supplies both the field to go to and the message. Conversion comes after: it trims and makes a
 * number of the year without checking anything itself.
 */
import type { StudentIdentity } from '../../../../contracts/sports'
import { tx } from '../i18n'
import { STUDENT_COLLEGES, validAcademicDetails } from './student-academics'

export const MAX_NAME = 64
export const MAX_STUDENT_NUMBER = 10
export const FIRST_BIRTH_DATE = '1900-01-01'

export const isStudentNumber = (value: string) => /^2[0-9]{9}$/.test(value.trim())

/** What a student says about themselves to join a class; everything as it stands in the form. */
export interface JoinIdentity {
  name: string
  studentNumber: string
  gender: string
  gradeYear: string
  collegeName: string
  majorName: string
  /**
   * As YYYY-MM-DD, the form in which the rule below compares it.
   */
  dateOfBirth: string
  regionCode: string
  otherRegionName: string
}
export type IdentityField = keyof JoinIdentity

/** Every field in the order in which a student is led to it, with its rule and what to say when it is broken. */
const rules: {
  /**
   * One field may have several rules; the name has two, and emptiness is asked first.
   */
  field: IdentityField
  fits(identity: JoinIdentity, today: string): boolean
  /**
   * A function, so that the message follows the language at the time it is shown.
   */
  text(): string
}[] = [
  {
    field: 'name',
    fits: ({ name }) => name.trim() !== '',
    text: () => tx('请填写姓名。', 'Enter your name.'),
  },
  {
    field: 'name',
    fits: ({ name }) => name.trim().length <= MAX_NAME,
    text: () => tx(`姓名最多 ${MAX_NAME} 个字符。`, `A name has at most ${MAX_NAME} characters.`),
  },
  {
    field: 'studentNumber',
    fits: ({ studentNumber }) => isStudentNumber(studentNumber),
    text: () => tx('学号须为 2 开头的 10 位数字。', 'Student ID must contain 10 digits and start with 2.'),
  },
  {
    field: 'gender',
    fits: ({ gender }) => gender !== '',
    text: () => tx('请选择性别。', 'Select your gender.'),
  },
  {
    field: 'gradeYear',
    fits: ({ gradeYear }) => gradeYear !== '',
    text: () => tx('请选择入学年份。', 'Select your admission year.'),
  },
  {
    field: 'collegeName',
    fits: ({ collegeName }) => STUDENT_COLLEGES.some(({ code }) => code === collegeName),
    text: () => tx('请选择学院。', 'Select your college.'),
  },
  {
    field: 'majorName',
    // The college has its own rule before this one, so whoever sees this message has already
    // chosen a known college.
    fits: ({ collegeName, majorName }) => validAcademicDetails(collegeName, majorName.trim()),
    text: () =>
      tx(
        '请选择对应学院的专业；自行填写的专业只能包含大写英文字母。',
        'Select a major for your college; custom majors require uppercase letters only.',
      ),
  },
  {
    field: 'dateOfBirth',
    // Plain string comparison works because year, month and day have fixed widths and stand in
    // that order. An empty date sorts before 1900-01-01 and fails as well.
    fits: ({ dateOfBirth }, today) => dateOfBirth >= FIRST_BIRTH_DATE && dateOfBirth <= today,
    text: () => tx('请填写有效资料。', 'Enter valid details.'),
  },
  {
    field: 'regionCode',
    fits: ({ regionCode }) => regionCode !== '',
    text: () => tx('请选择生源地。', 'Select your region.'),
  },
  {
    field: 'otherRegionName',
    // Asked only of those who chose OTHER; for any other region the name may stay empty.
    fits: ({ regionCode, otherRegionName }) => regionCode !== 'OTHER' || otherRegionName.trim() !== '',
    text: () => tx('请填写具体国家或地区。', 'Enter your country or region.'),
  },
]

export const firstWrongField = (identity: JoinIdentity, today: string) =>
  rules.find(({ fits }) => !fits(identity, today)) ?? null

/** The same details as the server takes them. */
export const identityToSend = (identity: JoinIdentity): StudentIdentity => ({
  fullName: identity.name.trim(),
  studentNumber: identity.studentNumber.trim(),
  gender: identity.gender,
  gradeYear: Number(identity.gradeYear),
  collegeName: identity.collegeName.trim(),
  majorName: identity.majorName.trim(),
  dateOfBirth: identity.dateOfBirth,
  regionCode: identity.regionCode,
  ...(identity.regionCode === 'OTHER' && { otherRegionName: identity.otherRegionName.trim() }),
})

/** The day on the student's own calendar. */
export function localDay(now = new Date()) {
  const two = (value: number) => String(value).padStart(2, '0')
  // Months count from 0, hence the + 1. The padding keeps the date comparable as a string: 5 March
  // 2026 gives 2026-03-05.
  return `${now.getFullYear()}-${two(now.getMonth() + 1)}-${two(now.getDate())}`
}
