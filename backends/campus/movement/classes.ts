import type { SportsDashboardSnapshot, WorkspaceSportsProgress } from '../../../contracts/sports-dashboard'
import type { Account, Campus } from '../campus'
import { isKnownToSports } from './newcomers'
import { termOf } from './term'

type Course = SportsDashboardSnapshot['courses'][number] & { teacherId: string }

/** What the sports platform keeps of classes and exercise, as far as it passes it on. */
interface SportsPlatform
  extends Pick<SportsDashboardSnapshot, 'semesters' | 'enrollments' | 'records' | 'progress'> {
  courses: Course[]
  /** Staff who have an account there. */
  staff: Map<string, 'teacher' | 'admin'>
  /** Those who haven't changed their first password yet. */
  newcomers: Set<string>
}

export const sportsPlatform = (campus: Campus) =>
  campus.own(
    'sports platform',
    (): SportsPlatform => ({
      semesters: [],
      courses: [],
      enrollments: [],
      records: [],
      progress: [],
      staff: new Map(),
      newcomers: new Set(),
    }),
  )

export const roleInSports = (campus: Campus, account: Account) =>
  sportsPlatform(campus).staff.get(account.id) ??
  (account.roles.includes('student') && isKnownToSports(campus, account) ? 'student' : undefined)

/** How often the platform hands over its figures: what is read in between is the same. */
const pace = 5 * 60_000

/** Teachers get what belongs to their classes, students what is their own, others only the list of classes. */
export function sportsDashboardFor(
  campus: Campus,
  account: Account,
  role: 'student' | 'teacher' | 'admin',
): SportsDashboardSnapshot {
  const { semesters, courses, enrollments, records, progress, newcomers } = sportsPlatform(campus)
  const now = campus.clock.now()
  const own = new Set(
    enrollments.flatMap(({ ownerId, data }) => (ownerId === account.id ? [data.courseId] : [])),
  )
  const shown = courses.filter(({ id, teacherId }) =>
    role === 'teacher' ? teacherId === account.id : role === 'admin' || own.has(id),
  )
  const ids = new Set(shown.map(({ id }) => id))
  const isShown = ({ ownerId, data }: { ownerId: string; data: { courseId: string } }) =>
    role === 'teacher' ? ids.has(data.courseId) : role === 'student' && ownerId === account.id
  return {
    semesters,
    courses: shown.map(({ id, data }) => ({ id, data })),
    enrollments: enrollments.filter(isShown),
    records: records.filter(isShown),
    progress: progress.filter(isShown),
    identity: { ownerId: account.id, data: { role } },
    serverNow: new Date(now - (now % pace)).toISOString(),
    firstLoginOnly: newcomers.has(account.id),
    system: { mode: campus.system.mode },
  }
}

const hours = (seconds: number) => Math.round(seconds / 36) / 100

/** How far a student has come this term, in the same figures as on the home page. */
export function sportsProgressOf(campus: Campus, account: Account): WorkspaceSportsProgress {
  const { semesters, courses, enrollments } = sportsPlatform(campus)
  const semester = semesters.find(({ data }) => data.status === 'CURRENT')?.data.name ?? ''
  const enrolment = enrollments.find(
    ({ ownerId, data }) => ownerId === account.id && data.status === 'ACTIVE',
  )
  const course = courses.find(({ id }) => id === enrolment?.data.courseId)?.data.name ?? ''
  const common = { semester, source: 'platform', course }
  const term = termOf(campus, account)
  if (!term) {
    const nothing = { percent: null, completedHours: null, targetHours: null, remainingHours: null }
    return { ...common, ...nothing, status: 'not-enrolled' }
  }
  const { courseSeconds, generalSeconds, totalTargetSeconds } = term
  const done = courseSeconds + generalSeconds
  return {
    ...common,
    status: done >= totalTargetSeconds ? 'completed' : done > 0 ? 'in-progress' : 'not-started',
    percent: Math.min(100, (done / totalTargetSeconds) * 100),
    completedHours: hours(done),
    targetHours: hours(totalTargetSeconds),
    remainingHours: hours(Math.max(0, totalTargetSeconds - done)),
  }
}
