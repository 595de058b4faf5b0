/*
 * Times personal exercise, with a list of sessions per account in a store of the campus.
 * `elapsedMs` holds the stretches already closed and `runningSince` the start of the open one, so
 * the total of an active session also needs the current time, which `exerciseList` sends along.
 */
import type { PersonalExerciseList, PersonalExerciseSession } from '../../../contracts/movement'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'

const exercise = (campus: Campus) =>
  campus.own('personal exercise', () => new Map<string, PersonalExerciseSession[]>())

/** An account's sessions, the newest first. */
export function sessionsOf(campus: Campus, accountId: string) {
  const all = exercise(campus)
  // The empty list is stored before it is returned, so that what `startExercise` adds to it is
  // kept.
  if (!all.has(accountId)) all.set(accountId, [])
  return all.get(accountId)!
}

export const forgetExercise = (campus: Campus, accountId: string) => exercise(campus).delete(accountId)

export const exerciseList = (campus: Campus, accountId: string): PersonalExerciseList => ({
  sessions: sessionsOf(campus, accountId),
  serverNow: campus.clock.now(),
})

export function startExercise(campus: Campus, accountId: string, sport: string) {
  const sessions = sessionsOf(campus, accountId)
  // A paused session blocks a new one as well.
  if (sessions.some(({ status }) => status !== 'finished')) {
    fail(409, 'EXERCISE_RUNNING', '已有一次运动正在进行，请先结束它。')
  }
  sessions.unshift({
    id: campus.newId(),
    version: 1,
    sport,
    status: 'active',
    elapsedMs: 0,
    runningSince: campus.clock.now(),
    startedAt: campus.clock.iso(),
  })
}

/** From where each state can be reached. */
const before: Record<PersonalExerciseSession['status'], PersonalExerciseSession['status'][]> = {
  active: ['paused'],
  paused: ['active'],
  finished: ['active', 'paused'],
}

export function changeExercise(
  campus: Campus,
  accountId: string,
  { id, version }: { id: string; version: number },
  status: PersonalExerciseSession['status'],
) {
  const session = sessionsOf(campus, accountId).find((one) => one.id === id)
  if (!session) return fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
  if (session.version !== version || !before[status].includes(session.status)) {
    fail(409, 'VERSION_CONFLICT', '这次运动已在别处更新，请再试一次。')
  }
  const now = campus.clock.now()
  // Closes the open stretch: 10 minutes kept, resumed at minute 70 and finished at 75 make 15. A
  // paused session has no `runningSince` and adds nothing; a clock that was set back adds 0
  // instead of taking time away.
  if (session.runningSince !== undefined) session.elapsedMs += Math.max(0, now - session.runningSince)
  session.runningSince = status === 'active' ? now : undefined
  session.status = status
  session.version += 1
}
