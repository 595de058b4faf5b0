import type { AgendaItem } from './agenda-item'

/** Under this key a course is hidden from the daily agenda. */
export const normalizeCourseKey = (name: string) =>
  name.trim().replace(/\s+/g, ' ').toLocaleLowerCase('en-US')

/** The name without the term and the lecturer that the course platform puts behind it. */
export const normalizeCourseName = (name: string) =>
  name
    .normalize('NFKC')
    .replace(/\s*\[(semester\b|学期)[^\]]*\]\s*$/i, '')
    .replace(/\s*\((?:(?:dr|prof)[. ]|professor )[^()]*\)\s*$/i, '')
    .trim()

export const courseDisplayName = ({ course }: Pick<AgendaItem, 'course'>) => normalizeCourseName(course ?? '')

export const cleanDeadlineTitle = (title: string) =>
  title
    .replace(/\s+is due\s*$/i, '')
    .replace(/\s*\(DDL:[^)]*\)/gi, '')
    .replace(/^\s*Lab Assignment Submission Portal\s*[-–]\s*/i, '')
    .replace(/^\s*Essay Submission Portal\s*/, 'Essay ')
    .trim()

export function deadlineDisplayTitle(item: Pick<AgendaItem, 'title' | 'course'>) {
  return [courseDisplayName(item), cleanDeadlineTitle(item.title)].filter(Boolean).join(' · ')
}

const courseIdentity = (name: string) => normalizeCourseKey(normalizeCourseName(name))

/**
 * Deadlines of the school's platform show only for courses in the timetable; those of one's own always,
 * unless their course is hidden.
 */
export function deadlineMatchesTimetable(
  item: { course?: unknown; source?: unknown },
  lessons: unknown,
  hiddenCourses: readonly string[],
): boolean {
  const identity = typeof item.course === 'string' ? courseIdentity(item.course) : ''
  const courses = (Array.isArray(lessons) ? lessons : [])
    .map((lesson) => lesson?.name)
    .filter((name): name is string => typeof name === 'string' && name.trim() !== '')
    .map((name) => ({ identity: courseIdentity(name), key: normalizeCourseKey(name) }))

  let matches = identity ? courses.filter((course) => course.identity === identity) : []
  const year = /\s*\(\d{4}\)$/
  if (matches.length === 0 && identity && !year.test(identity)) {
    const candidates = courses.filter((course) => course.identity.replace(year, '') === identity)
    if (new Set(candidates.map((course) => course.identity)).size === 1) matches = candidates
  }

  const hidden = new Set(hiddenCourses.map(normalizeCourseKey))
  if (item.source === 'tessaly' && matches.length === 0) return false
  return !matches.some(({ key }) => hidden.has(key))
}
