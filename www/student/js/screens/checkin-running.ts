import type { CheckinHost } from '../checkin/checkin-host'
import type { LiveExercise } from '../checkin/session'
import { html } from '../markup'

export const renderRunning = (_app: CheckinHost, _session: LiveExercise) => html``
