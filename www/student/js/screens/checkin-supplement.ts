import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import type { Markup } from '../markup'

/** All requests for more evidence, or the one that is being answered. */
export const proofSubmitPanel = (_app: CheckinHost): Markup | '' => ''

export const supplementActions: CheckinActions = {}
