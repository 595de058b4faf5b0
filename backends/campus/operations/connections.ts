/*
 * Answers the snapshot's relationship history for the whole and app scopes, otherwise undefined,
 * and clears those connections when an account is forgotten.
 */
import type { OperationsModule } from '../operations'
import { connectionHistory, forgetConnections } from '../people/connections'

export const snapshot: OperationsModule['snapshot'] = {
  relationshipHistory: ({ campus, account, scope }) =>
    scope === 'all' || scope === 'app' ? connectionHistory(campus, account.id) : undefined,
}

export const forget: OperationsModule['forget'] = (campus, { id }) => forgetConnections(campus, id)
