/*
 * Supplies the visible notices and their unread count, and marks notices read in the workspace
 * before the server answers. markAllNoticesRead goes through markNoticeRead one by one, so each
 * failure is undone by itself.
 */
import { toUserFacingError } from '../api'
import { toVisibleStudentNotices } from '../notices/v81-review'
import type { App } from './contract'

type Notices = Pick<App, 'visibleNotices' | 'unreadNoticeCount' | 'markNoticeRead' | 'markAllNoticesRead'>

export function createNotices(app: App): Notices {
  const unread = () =>
    toVisibleStudentNotices(app.state.workspace.notices.filter((notice) => notice.isUnread))

  return {
    visibleNotices: () => toVisibleStudentNotices(app.state.workspace.notices),
    unreadNoticeCount: () => unread().length,

    /** Read at once on the screen, taken back when the server doesn't take it. Callers render. */
    async markNoticeRead(id) {
      const notice = app.state.workspace.notices.find((one) => one.id === id)
      // An unknown id or a notice already read counts as success and sends nothing.
      if (!notice?.isUnread) return true

      // Kept so that a failed request can restore the earlier value.
      const { readAt } = notice
      Object.assign(notice, { isUnread: false, readAt: new Date().toISOString() })
      if (app.isLocalPreview() || !app.isApiMode()) return true
      try {
        const { markNotificationRead } = await import('../api/resources')
        notice.readAt = (await markNotificationRead(id)).readAt
        return true
      } catch (error) {
        Object.assign(notice, { isUnread: true, readAt })
        app.state.lastError = toUserFacingError(error)
        return false
      }
    },

    async markAllNoticesRead() {
      let all = true
      // The await stands left of &&, so one failure doesn't skip the remaining notices; the result
      // still ends up false.
      for (const { id } of unread()) all = (await app.markNoticeRead(id)) && all
      return all
    },
  }
}
