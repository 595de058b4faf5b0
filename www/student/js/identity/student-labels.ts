import type { SportsStudent, SportsWorkspace } from '../api'
import { currentLocale, tx } from '../i18n'
import { LOCAL_PREVIEW_ACCOUNT_ID } from '../shell/local-preview'

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

/** Ids that stand in where no student number was given say nothing to a student. */
export function studentNumberForDisplay(id: string) {
  const number = id.trim()
  return number && number !== LOCAL_PREVIEW_ACCOUNT_ID && !UUID.test(number)
    ? number
    : tx('学号未提供', 'Student number unavailable')
}

export function localizedGradeLabel(level: string) {
  const labels: Record<string, string> = {
    '': tx('待计算', 'Pending calculation'),
    freshman: tx('大一', 'Year 1'),
    sophomore: tx('大二', 'Year 2'),
    junior: tx('大三', 'Year 3'),
    senior: tx('大四', 'Year 4'),
  }
  return labels[level] ?? level
}

export function genderLabel(gender: string) {
  if (gender === 'male') return tx('男', 'Male')
  return gender === 'female' ? tx('女', 'Female') : tx('待完善', 'Pending')
}

/** Only a course that ended says that the student has left one. */
export function studentStatusLabel({ student, courses }: Pick<SportsWorkspace, 'student' | 'courses'>) {
  if (student.status === 'ACTIVE') return tx('已进班', 'Enrolled')
  return courses.some(({ enrollmentStatus }) => enrollmentStatus === 'ended')
    ? tx('已退班', 'Withdrawn')
    : tx('未进班', 'Not enrolled')
}

const dayFormats: Record<string, Intl.DateTimeFormat> = {} // each takes longer to make than a page to draw

/** A calendar day stays the same day, wherever the device is. */
export function displayDate(value: string) {
  const text = value.slice(0, 10)
  const [year, month, day] = text.split('-').map(Number)
  if (!year || !month || !day) return text
  const locale = currentLocale()
  dayFormats[locale] ??= new Intl.DateTimeFormat(locale, { year: 'numeric', month: 'short', day: 'numeric' })
  return dayFormats[locale].format(new Date(year, month - 1, day))
}

/** The fields of the profile form, where the student's record keeps them, and their names. */
export const profileFields = [
  { field: 'fullName', from: 'name', label: () => tx('真实姓名', 'Full name') },
  { field: 'studentNumber', from: 'id', label: () => tx('学号', 'Student number') },
  { field: 'gender', from: 'gender', label: () => tx('性别', 'Gender') },
  { field: 'gradeYear', from: 'admissionYear', label: () => tx('入学年份', 'Admission year') },
  { field: 'collegeName', from: 'college', label: () => tx('学院', 'College') },
  { field: 'majorName', from: 'major', label: () => tx('专业', 'Major') },
  { field: 'dateOfBirth', from: 'dateOfBirth', label: () => tx('出生年月日', 'Date of birth') },
  { field: 'regionCode', from: 'regionCode', label: () => tx('生源地', 'Region') },
] as const satisfies { field: string; from: keyof SportsStudent; label: () => string }[]

export const otherRegionLabel = () => tx('国家或地区名称', 'Country or region name')

export function missingProfileFields(student: SportsStudent) {
  const missing = profileFields
    .filter(({ from }) => !String(student[from] ?? '').trim())
    .map(({ label }) => label())
  const region = student.regionCode === 'OTHER' && !student.otherRegionName.trim()
  return region ? [...missing, otherRegionLabel()] : missing
}
