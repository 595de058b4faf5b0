import { fail } from '../core/refusal'
import type { Account, AccountStatus } from './campus'
import type { CommandCall } from './operations'

export const isStaff = ({ roles }: Account) =>
  roles.some((role) => role === 'operator' || role === 'reviewer' || role === 'superadmin')

/** Staff and oneself are neither suspended nor deleted by anybody's press. */
export const isProtected = (actor: Account, who: Account) => who.id === actor.id || isStaff(who)

/** Mutes, bans or restores somebody. A ban also ends all their sessions. */
export function setAccountStatus(
  { account: actor, endSessions }: Pick<CommandCall, 'account' | 'endSessions'>,
  who: Account,
  status: AccountStatus,
) {
  if (who.status === status) return
  if (isProtected(actor, who)) fail(403, 'ACCOUNT_PROTECTED', '管理身份和本人账号受保护，不能更改状态。')
  who.status = status
  if (status === 'banned') endSessions(who.id)
}
