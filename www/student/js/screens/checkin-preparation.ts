import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { html } from '../markup'

export const renderPreparation = (_app: CheckinHost) => html``

export const preparationActions: CheckinActions = {}
