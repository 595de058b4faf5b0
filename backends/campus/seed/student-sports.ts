/*
 * Builds the sports platform's staff, semesters, courses, enrollments, progress and thirty days of
 * records by pushing into the lists that `sportsPlatform` returns. The semesters and courses come
 * first, then each student is enrolled and given records by rolls of a seeded dice. All rolls come
 * from one sequence, so an added, removed or moved roll changes every figure after it.
 */
import { beijingDay } from '../../core/clock'
import { semesterAt } from '../../core/semester'
import type { Campus } from '../campus'
import { sportsPlatform } from '../movement/classes'
import { isKnownToSports } from '../movement/newcomers'
import { termOf } from '../movement/term'

const minute = 60_000
const day = 24 * 60 * minute
const teacher = 'shen-zhiyao'

/** What becomes of a record; the newest may still be waited for. */
function statusOf(chance: number, isNew: boolean) {
  if (chance < 2) return 'SUPPLEMENT_REQUIRED'
  if (chance < 6) return 'INVALID'
  if (chance < 7) return 'UPLOAD_FAILED'
  if (isNew && chance < 20) return chance < 15 ? 'PENDING_AI' : 'TEACHER_PENDING'
  return 'VALID'
}

/** The same figures on every run. */
function createDice() {
  let state = 20261014
  return (sides: number) => {
    // The product stays far below 2 to the power of 53, so the arithmetic is exact and the
    // sequence repeats.
    state = (state * 48271) % 2147483647
    return state % sides
  }
}

/** 沈知遥 teaches a hundred students badminton, and prepares a third class. */
export function seed(campus: Campus) {
  const now = campus.clock.now()
  const platform = sportsPlatform(campus)
  const { staff, newcomers, semesters, courses, enrollments, records, progress } = platform
  staff.set(teacher, 'teacher').set('gu-xingzhou', 'teacher').set('gu-chen', 'admin')
  newcomers.add('gu-xingzhou')

  const nameOf = (days: number) => semesterAt(beijingDay(now, days), '').displayName!
  semesters.push(
    { id: 'semester-now', data: { name: nameOf(0), status: 'CURRENT' } },
    { id: 'semester-before', data: { name: nameOf(-200), status: 'ENDED' } },
  )
  const course = (
    id: string,
    name: string,
    status: string,
    { by = teacher, semesterId = 'semester-now' } = {},
  ) => void courses.push({ id, teacherId: by, data: { semesterId, name, status } })
  course('badminton-3', '羽毛球 03 班', 'PUBLISHED')
  course('badminton-4', '羽毛球 04 班', 'PUBLISHED')
  course('badminton-next', '羽毛球提高 01 班', 'DRAFT')
  course('badminton-2', '羽毛球 02 班', 'CLOSED', { semesterId: 'semester-before' })
  course('swimming-1', '游泳提高 01 班', 'PUBLISHED', { by: 'gu-xingzhou' })

  const roll = createDice()
  const known = [...campus.accounts.values()].filter((account) => isKnownToSports(campus, account))
  const others = Array.from({ length: 100 - known.length }, (_, index) => `sports-student-${index + 1}`)
  const students = [...known.map(({ id }) => id), ...others]
  students.forEach((ownerId, index) => {
    const courseId = index % 2 === 0 ? 'badminton-3' : 'badminton-4'
    const account = campus.accounts.get(ownerId)
    const term = account && termOf(campus, account)
    // Minutes: from the account's term where there is one, otherwise rolled from 240 to 1199.
    const total = term ? (term.courseSeconds + term.generalSeconds) / 60 : 240 + roll(960)
    enrollments.push({ ownerId, data: { status: 'ACTIVE', courseId } })
    // Sequence 1 holds half of the total and sequence 2 all of it: 500 gives 250, then 500.
    progress.push({ ownerId, data: { courseId, sequence: 1, total: Math.round(total / 2) } })
    progress.push({ ownerId, data: { courseId, sequence: 2, total } })
    for (let ago = 0; ago < 30; ago += 1) {
      // Most run every other day, and more of them when the week begins.
      if (roll(100) >= 38 + 6 * (ago % 4)) continue
      const createdAt = new Date(now - ago * day - roll(600) * minute).toISOString()
      records.push({ ownerId, createdAt, data: { courseId, status: statusOf(roll(100), ago < 5) } })
    }
  })
}
