import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import type { LiveExercise } from '../checkin/session'

export const finishSession = async (_app: CheckinHost, _session: LiveExercise) => {}

export const sessionActions: CheckinActions = {}
