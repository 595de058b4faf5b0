/*
 * Leaves one account with a follow of club-night that began 74 days ago and has ended, its end
 * remembered as 21 days ago. The account must exist before this runs.
 */
import type { Campus } from '../campus'
import { rememberConnection } from '../people/connections'

const day = 86_400_000

/** A club that somebody followed for a while. */
export function seed(campus: Campus) {
  const account = campus.accounts.get('lin-yushi')!
  const club = { id: 'club-night', kind: 'follow' as const }
  const mark = { accountId: account.id, kind: club.kind, entityId: club.id }
  const at = (days: number) => new Date(campus.clock.now() - days * day).toISOString()
  campus.setRelation(mark, true, at(74))
  rememberConnection(campus, account, { ...club, enabled: false }, at(21))
  campus.setRelation(mark, false)
}
