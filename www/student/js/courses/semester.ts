/**
 * Builds a semester's name: a given name wins, else the academic year and a term label are joined,
 * else the fallback serves.
 */
const termLabels: Record<string, string> = {
  FIRST: '第一学期',
  FIRST_SEMESTER: '第一学期',
  SECOND: '第二学期',
  SECOND_SEMESTER: '第二学期',
  SUMMER: '暑期学期',
  SUMMER_TERM: '暑期学期',
}

interface SemesterNames {
  displayName?: string | null
  name?: string | null
  academicYear?: string | null
  termCode?: string | null
  term?: string | null
}

export function semesterDisplayName(semester: SemesterNames | null | undefined, fallback = ''): string {
  const name = text(semester?.displayName || semester?.name)
  if (name) return name

  const term = text(semester?.termCode || semester?.term)
  // The code "first-semester" becomes FIRST_SEMESTER and finds its label; an unknown one is shown
  // as given.
  const label = termLabels[term.replace(/[\s-]+/g, '_').toUpperCase()] ?? term
  return [text(semester?.academicYear), label].filter(Boolean).join(' ') || fallback
}

const text = (value: unknown) => String(value ?? '').trim()
