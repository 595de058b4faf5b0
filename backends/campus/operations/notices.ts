/*
 * Tells where one of the caller's notices leads. Another account's notice is answered as missing,
 * while one whose subject has no path any more is reported as unavailable, with a reason.
 */
import { fail } from '../../core/refusal'
import { type OperationsModule, route } from '../operations'

export const routes: OperationsModule['routes'] = {
  'GET /api/notifications/:id/target': route({
    run({ campus, account, params }) {
      const notice = campus.notifications.find(
        ({ id, accountId }) => id === params.id && accountId === account.id,
      )
      if (!notice) return fail(404, 'NOT_FOUND', '这条通知已经不在了。')
      const path = campus.noticePath(notice)
      return path
        ? { status: 'available', path }
        : { status: 'unavailable', reason: '相关内容已删除或不再公开。' }
    },
  }),
}
