/*
 * Decides whether a student's personal details and mail address are acceptable. `identitySchema`
 * fixes no more than the type of each field; `checkIdentity` then judges the values and refuses
 * with 422, naming all wrong fields in one answer. Addresses are judged apart from that: a caller
 * tests with `isStudentAddress` and refuses with `refuseAddress`. The current day comes in as an
 * argument, so nothing here reads a clock.
 */
import { z } from 'zod'
import { colleges } from '../../contracts/colleges'
import type { SportsApiErrorDetails, StudentIdentity } from '../../contracts/sports'
import { settings } from '../../settings'
import { fail } from '../core/refusal'

type FieldErrors = NonNullable<SportsApiErrorDetails['fieldErrors']>

const day = /^\d{4}-\d{2}-\d{2}$/
const undeclared = '未分流'

export const identitySchema = z.object({
  fullName: z.string(),
  studentNumber: z.string(),
  gender: z.string(),
  gradeYear: z.number(),
  collegeName: z.string(),
  majorName: z.string(),
  dateOfBirth: z.string(),
  regionCode: z.string(),
  otherRegionName: z.string().nullish(),
})

/** Any address at the school's student mail domain. */
export const isSchoolAddress = (address: string) =>
  address.toLowerCase().endsWith(`@${settings.schoolMailDomain}`)

/** A student's own mailbox: one lower-case letter and nine digits. */
export const isStudentAddress = (address: string) =>
  /^[a-z]\d{9}$/.test(address.slice(0, address.indexOf('@'))) && isSchoolAddress(address)

export const refuseAddress = (field: string) =>
  fail(422, 'VALIDATION_FAILED', 'This is no student address.', {
    fieldErrors: [{ field, code: 'STUDENT_EMAIL_PREFIX_INVALID' }],
  })

/**
 * An unknown college has no valid major, and the undeclared value goes with any known one. `open`
 * takes one to 200 capital letters, so `CS` passes and `cs` fails; `all` takes a major listed
 * under any college.
 */
function isMajorOf(collegeName: string, majorName: string) {
  const college = colleges.find(({ code }) => code === collegeName)
  if (!college) return false
  if (majorName === undeclared) return true
  if (college.further === 'open') return /^[A-Z]{1,200}$/.test(majorName)
  return (college.further === 'all' ? colleges.flatMap(({ majors }) => majors) : college.majors).includes(
    majorName,
  )
}

/** What is wrong with a student's details, field by field. */
function identityErrors(identity: StudentIdentity, today: string): FieldErrors {
  const year = Number(today.slice(0, 4))
  // Dates are compared as strings, which works because the pattern fixes the order year, month,
  // day with leading zeros. With `today` at 2025-03-01, grade years 2015 to 2026 pass and a birth
  // date of 2025-03-01 is refused.
  const wrong = {
    fullName: !identity.fullName.trim() || identity.fullName.length > 100,
    studentNumber: !/^2\d{9}$/.test(identity.studentNumber),
    gender: !['FEMALE', 'MALE', 'OTHER'].includes(identity.gender),
    gradeYear: !(identity.gradeYear >= year - 10 && identity.gradeYear <= year + 1),
    collegeName: !colleges.some(({ code }) => code === identity.collegeName),
    majorName: !isMajorOf(identity.collegeName, identity.majorName),
    dateOfBirth: !day.test(identity.dateOfBirth) || identity.dateOfBirth >= today,
    regionCode: !/^(CN-\d{2}|HK|MO|TW|OTHER)$/.test(identity.regionCode),
    otherRegionName: identity.regionCode === 'OTHER' && !identity.otherRegionName?.trim(),
  }
  // The keys of `wrong` become the field names in the answer, so they must match those of the
  // request.
  return Object.entries(wrong)
    .filter(([, isWrong]) => isWrong)
    .map(([field]) => ({ field, code: 'VALIDATION_FORMAT_INVALID' }))
}

export function checkIdentity(identity: StudentIdentity, today: string) {
  const fieldErrors = identityErrors(identity, today)
  if (fieldErrors.length) {
    fail(422, 'VALIDATION_FAILED', 'Some details are not valid.', { fieldErrors })
  }
}
