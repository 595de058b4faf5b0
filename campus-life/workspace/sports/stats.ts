import type { SportsDashboardSnapshot } from '../../../contracts/sports-dashboard'
import { addDays, shanghaiDateKey } from '../../core'

export type SportsCourse = SportsDashboardSnapshot['courses'][number]

/** What becomes of records, in the order in which they are shown; any status without a group is `other`. */
export const SPORTS_RECORD_GROUPS = [
  { key: 'valid', label: '有效记录', statuses: ['VALID'] },
  { key: 'pending', label: '等待检查', statuses: ['PENDING_AI', 'TEACHER_PENDING'] },
  { key: 'supplement', label: '待补充材料', statuses: ['SUPPLEMENT_REQUIRED'] },
  { key: 'invalid', label: '无效记录', statuses: ['INVALID'] },
  { key: 'other', label: '传输 / 技术处理', statuses: [] },
] as const

export const COURSE_STATUS_LABELS: Readonly<Record<string, string | undefined>> = {
  DRAFT: '草稿',
  PUBLISHED: '已发布',
  CLOSED: '已关闭',
}

export interface TrendDay {
  /** Such as `2026-10-14`. */
  day: string
  total: number
  valid: number
}

type Owned = { ownerId: string; data: { courseId: string } }

const groupOf = (status: string) =>
  SPORTS_RECORD_GROUPS.find(({ statuses }) => (statuses as readonly string[]).includes(status))?.key ??
  'other'

const members = (enrollments: readonly Owned[]) =>
  new Set(enrollments.flatMap(({ ownerId }) => ownerId || [])).size

/** The last entry of each student in each course. */
function latest(progress: SportsDashboardSnapshot['progress']) {
  const kept = new Map<string, (typeof progress)[number]>()
  for (const entry of progress) {
    const key = JSON.stringify([entry.ownerId, String(entry.data.courseId)])
    const known = kept.get(key)
    if (!known || (entry.data.sequence ?? 0) > (known.data.sequence ?? 0)) kept.set(key, entry)
  }
  return [...kept.values()]
}

/** Nothing where a part is missing: a sum without it would be wrong. */
function minutesOf(progress: SportsDashboardSnapshot['progress']) {
  const totals = progress.map(({ data }) => data.total)
  const isKnown = totals.length > 0 && totals.every((total) => Number.isFinite(total) && total >= 0)
  return isKnown ? totals.reduce((sum, total) => sum + total, 0) : null
}

function trendOf(records: SportsDashboardSnapshot['records'], serverNow: string, days: number) {
  const today = shanghaiDateKey(serverNow)
  if (!today) return []
  const trend = Array.from({ length: days }, (_, index): TrendDay => {
    return { day: addDays(today, index + 1 - days), total: 0, valid: 0 }
  })
  const byDay = new Map(trend.map((entry) => [entry.day, entry]))
  for (const { createdAt, data } of records) {
    const entry = byDay.get(shanghaiDateKey(createdAt))
    if (!entry) continue
    entry.total += 1
    if (data.status === 'VALID') entry.valid += 1
  }
  return trend
}

/**
 * What the sports page shows of a semester, or of one of its courses. Students see what is their own; who is neither
 * student nor teacher sees the courses alone.
 */
export function computeSportsStats(
  snapshot: SportsDashboardSnapshot,
  semesterId: string,
  courseId: string,
  days: number,
) {
  const { identity } = snapshot
  const role = String(identity.data.role)
  const isStudent = role === 'student'
  const canReadRecords = isStudent || role === 'teacher'
  const isTheirs = ({ ownerId }: Owned) => !isStudent || ownerId === identity.ownerId

  const active = snapshot.enrollments.filter((one) => one.data.status === 'ACTIVE' && isTheirs(one))
  const joined = new Set(active.map(({ data }) => String(data.courseId)))
  const courses = snapshot.courses.filter(
    ({ id, data }) => data.semesterId === semesterId && (!isStudent || joined.has(id)),
  )
  const selectedCourses = courses.filter(({ id }) => !courseId || id === courseId)
  const selected = new Set(selectedCourses.map(({ id }) => id))
  const inScope = <Entry extends Owned>(entries: readonly Entry[]) =>
    canReadRecords
      ? entries.filter((entry) => selected.has(String(entry.data.courseId)) && isTheirs(entry))
      : []

  const records = inScope(snapshot.records)
  const enrollments = inScope(active)
  const progress = latest(inScope(snapshot.progress))
  const counts = new Map<string, number>()
  for (const { data } of records) {
    counts.set(groupOf(data.status), (counts.get(groupOf(data.status)) ?? 0) + 1)
  }
  const isOf = (id: string) => (entry: Owned) => String(entry.data.courseId) === id
  const isOpen = ({ data }: (typeof records)[number]) => data.status !== 'VALID' && data.status !== 'INVALID'

  return {
    role,
    canReadRecords,
    courses,
    selectedCourses,
    records,
    trend: trendOf(records, snapshot.serverNow, days),
    groups: SPORTS_RECORD_GROUPS.map(({ key, label }) => ({ key, label, count: counts.get(key) ?? 0 })),
    memberCount: canReadRecords ? members(enrollments) : null,
    confirmedMinutes: canReadRecords ? minutesOf(progress) : null,
    pendingCount: canReadRecords ? records.filter(isOpen).length : null,
    rows: selectedCourses.map((course) => ({
      course,
      memberCount: canReadRecords ? members(enrollments.filter(isOf(course.id))) : null,
      minutes: canReadRecords ? minutesOf(progress.filter(isOf(course.id))) : null,
      records: canReadRecords ? records.filter(isOf(course.id)).length : null,
    })),
  }
}

export type SportsStats = ReturnType<typeof computeSportsStats>
