import type { PersonalExerciseList } from '../../../contracts/movement'

/** What the backend said, and when it came by this device's monotonic clock. */
export interface KnownExercise extends PersonalExerciseList {
  arrivedAt: number
}

export const currentSession = ({ sessions }: PersonalExerciseList) =>
  sessions.find(({ status }) => status !== 'finished')

/** Milliseconds of the current session; the device's own clock may be wrong and has no say. */
export function elapsedOf(known: KnownExercise, now: number) {
  const session = currentSession(known)
  if (!session) return 0
  const { status, elapsedMs, runningSince } = session
  if (status !== 'active' || runningSince === undefined) return elapsedMs
  return elapsedMs + Math.max(0, known.serverNow - runningSince + now - known.arrivedAt)
}

export function formatElapsed(duration: number) {
  const seconds = Math.floor(Math.max(0, duration) / 1000)
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}
