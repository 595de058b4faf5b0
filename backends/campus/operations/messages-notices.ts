/*
 * Lists an account's notices by group, marks them as read and tells where one leads. All of it
 * starts from the same selection by account, so an id belonging to somebody else is never acted
 * on. The notices are the campus's own objects, so marking one changes what the next list counts
 * as unread.
 */
import { z } from 'zod'
import { classifyInteractionEvent, INTERACTION_GROUPS } from '../../../contracts/messages'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { interactionOf, targetOf } from '../messages/interactions'
import { command, type OperationsModule, route } from '../operations'
import { pageAfter } from '../page-after'

const pageSize = 20

const noticesOf = (campus: Campus, { id }: Account) =>
  campus.notifications.filter(({ accountId }) => accountId === id)

function markRead(campus: Campus, account: Account, ids: string[]) {
  // Ids that are unknown or belong to others are passed over without an error, and repeated ones
  // count once.
  const wanted = new Set(ids)
  for (const notice of noticesOf(campus, account)) {
    // Keeps the time of the first reading when a notice is marked again.
    if (wanted.has(notice.id)) notice.readAt ??= campus.clock.iso()
  }
}

export const commands: OperationsModule['commands'] = {
  'notification.read': command(z.object({ id: z.string() }), ({ campus, account, input }) => {
    markRead(campus, account, [input.id])
    return input
  }),
  'notification.readmany': command(z.object({ ids: z.array(z.string()) }), ({ campus, account, input }) => {
    markRead(campus, account, input.ids)
    return input
  }),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/notifications/interactions': route({
    query: z.object({
      group: z.enum(INTERACTION_GROUPS),
      kind: z.enum(['all', 'like', 'save']).optional(),
      cursor: z.string().optional(),
    }),
    // The group is applied first, then the kind: like keeps the event community.like. Asking for a
    // kind that does not occur in the group gives an empty list.
    run({ campus, account, query: { group, kind = 'all', cursor } }) {
      const notices = noticesOf(campus, account)
        .filter(({ event }) => classifyInteractionEvent(event) === group)
        .filter(({ event }) => kind === 'all' || event === `community.${kind}`)
      const { rows, next } = pageAfter(notices, { place: cursor, size: pageSize })
      // The unread number covers all notices that passed the filters, not just this page: with 25
      // unread, the first page may show 20 rows and still say 25.
      return {
        items: rows.map((notice) => interactionOf(campus, account, notice)),
        unread: notices.filter(({ readAt }) => !readAt).length,
        nextCursor: next,
      }
    },
  }),
  'GET /api/notifications/:id/target': route({
    run({ campus, account, params }) {
      const notice = noticesOf(campus, account).find(({ id }) => id === params.id)
      return notice ? targetOf(campus, account, notice) : fail(404, 'NOT_FOUND', '这条通知已经不在了。')
    },
  }),
}
