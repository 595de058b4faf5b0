import type { CheckinHost } from './checkin-host'
import { exerciseOf } from './checkin-state'
import { creditedHours, isLive } from './session'

/** What will probably count; a guess until the server has reviewed the record. */
export function estimatedCreditedHours(app: Pick<CheckinHost, 'state'>, durationMs: number): number | '—' {
  const { creditPolicy } = app.state.workspace
  const session = exerciseOf(app)
  const maximum = isLive(session)
    ? (session.maximumDurationSeconds ?? 3600) / 60
    : (creditPolicy?.maxCreditMinutes ?? 60)
  const hours = creditedHours(durationMs, creditPolicy?.minCreditThresholdMinutes ?? null, maximum)
  return hours === null ? '—' : Math.round(hours * 100) / 100
}

/** The same as a bare number of minutes, for the large figures. */
export function estimatedMinutes(app: Pick<CheckinHost, 'state'>, durationMs: number) {
  const hours = estimatedCreditedHours(app, durationMs)
  return typeof hours === 'number' ? String(Math.round(hours * 60)) : hours
}
