import type { ExerciseSession } from '../../../../contracts/sports'
import { ApiError } from '../api'
import { isOpenSession } from './checkin-state'
import type { LiveExercise } from './session'

export const reconciliationError = () => new ApiError(409, { code: 'SESSION_RECONCILIATION_REQUIRED' })

const isCount = (value: unknown, least: number) => Number.isInteger(value) && (value as number) >= least

/** Whether the server speaks of this exercise, in numbers that can be right. */
export const isSameSession = ({ serverId, enrollmentId }: LiveExercise, server: ExerciseSession) =>
  Boolean(serverId) &&
  server.id === serverId &&
  (!enrollmentId || server.enrollmentId === enrollmentId) &&
  isCount(server.actualDurationSeconds, 0) &&
  isCount(server.version, 1)

/** The exercise as the server has it now; nothing that this device counted is added. */
export function reconcileAuthoritativeSession(
  mirror: LiveExercise,
  server: ExerciseSession,
  now = Date.now(),
): LiveExercise {
  if (!isSameSession(mirror, server) || !isOpenSession(server)) throw reconciliationError()
  const paused = server.status === 'PAUSED'
  const { isChanging: _, ...known } = mirror
  return {
    ...known,
    phase: paused ? 'paused' : 'active',
    accumulatedMs: server.actualDurationSeconds * 1000,
    lastResumedAt: paused ? null : now,
    serverVersion: server.version,
    serverActualDurationSeconds: server.actualDurationSeconds,
    maximumDurationSeconds: server.maximumDurationSeconds ?? null,
  }
}
