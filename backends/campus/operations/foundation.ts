/*
 * Answers who is signed in, signs people out, reports the system status, and sets or clears a
 * person's mark on an entity. Sign-out and system status are open routes, while the mark needs a
 * certified account. Setting a mark also updates the connection history and the reaction log, and
 * passes the mark on for notices.
 */
import { z } from 'zod'
import { tellOfMark } from '../community/notices'
import { logReaction } from '../governance/reactions'
import { command, type OperationsModule, openRoute, route } from '../operations'
import { rememberConnection } from '../people/connections'
import { schoolSync } from '../school'
import { isRestricted } from '../snapshot'

export const routes: OperationsModule['routes'] = {
  'GET /api/auth/me': route({
    run({ campus, account, header }) {
      const { id, roles, name, email, organization, alumni } = account
      // Only 'student' is renamed: an unrestricted student gets 'enabled:approved', and other
      // alumni values go into the header as they stand.
      const status = alumni === 'student' ? 'approved' : alumni
      header('X-Quelmaris-Home-Access', `${isRestricted(account) ? 'restricted' : 'enabled'}:${status}`)
      if (schoolSync(campus, account).state === 'syncing') header('X-Quelmaris-School-Sync', 'syncing')
      return {
        account: { id, roles, name, email, organization },
        schoolAccountRequired: account.schoolAccount === 'missing',
        accountNameRequired: name === null,
        schoolSyncSuggested: account.schoolAccount === 'suggested',
      }
    },
  }),
  'POST /api/auth/logout': openRoute({
    run({ signOut }) {
      signOut()
      return { signedOut: true }
    },
  }),
  'GET /api/system/status': openRoute({
    run({ campus }) {
      // The fields are picked one by one, so the record's id and version stay out of this open
      // answer.
      const { mode, title, message } = campus.system
      return { mode, title, message }
    },
  }),
}

export const commands: OperationsModule['commands'] = {
  'relation.set': command(
    z.object({
      id: z.string(),
      kind: z.enum(['like', 'save', 'participate', 'follow']),
      enabled: z.boolean(),
    }),
    ({ campus, account, input }) => {
      const { id: entityId, kind, enabled } = input
      // Only switching on requires that the account can find the entity. Switching off skips the
      // lookup, so a mark can be withdrawn from something no longer there.
      if (enabled) campus.findFor(account, entityId)
      // The history and the log are handled while the relation still has its former state; the
      // notice follows once the new one is set. Keep this order when adding steps.
      rememberConnection(campus, account, input)
      logReaction(campus, account.id, input)
      campus.setRelation({ accountId: account.id, kind, entityId }, enabled)
      tellOfMark(campus, account, input)
      return input
    },
    { certified: true },
  ),
}
