/*
 * Answers which majors a college offers and whether a given one fits, from the shared college
 * catalog.
 */
import { colleges } from '../../../../contracts/colleges'

export const STUDENT_COLLEGES = colleges
export const UNDECLARED_MAJOR = '未分流'

const collegeOf = (code: string) => colleges.find((college) => college.code === code)

/** Some colleges have no list of majors: their students type the code. */
export const allowsCustomMajor = (college: string) => collegeOf(college)?.further === 'open'

export function academicMajorOptions(code: string): string[] {
  const college = collegeOf(code)
  if (!college) return []
  // A college marked "all" offers the majors of every college, its own included.
  const majors = college.further === 'all' ? colleges.flatMap((one) => one.majors) : college.majors
  return [UNDECLARED_MAJOR, ...majors]
}

export function validAcademicDetails(college: string, major: string) {
  if (academicMajorOptions(college).includes(major)) return true
  // Typed codes are one to 200 capitals: NEW passes, New doesn't.
  return allowsCustomMajor(college) && /^[A-Z]{1,200}$/.test(major)
}
