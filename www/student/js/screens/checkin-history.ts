/*
 * Exports an empty action table, which contributes no check-in actions.
 */
import type { CheckinActions } from '../checkin/checkin-host'

export const historyActions: CheckinActions = {}
