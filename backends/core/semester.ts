import type { SemesterProjection } from '../../contracts/sports'

/** The semester of a day: autumn from September, spring from February, summer in August. */
export function semesterAt(today: string, id: string): SemesterProjection {
  const [year = 0, month = 0] = today.split('-').map(Number)
  const start = month >= 9 ? year : year - 1
  const academicYear = `${start}-${start + 1}`
  const [termCode, name] =
    month >= 9 || month === 1
      ? ['FIRST_SEMESTER', '第一学期']
      : month === 8
        ? ['SUMMER_TERM', '暑期学期']
        : ['SECOND_SEMESTER', '第二学期']
  return { id, academicYear, termCode, displayName: `${academicYear} 学年${name}` }
}
