import { t } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { ActionTable, App, UserFacingError } from '../shell/contract'

declare module '../shell/contract' {
  interface ScreenStates {
    notifications?: NotificationsState
  }
}

interface NotificationsState {
  filter: 'all' | 'unread' | 'deadline' | 'application'
  selectedNoticeId: string | null
  error: UserFacingError | null
  /** Earlier notices are on their way. */
  loading: boolean
}

export const renderNotificationSheet = (app: App) =>
  html`<div class="sheet-scrim" data-action="notifications.scrim">
    <section class="bottom-sheet" role="dialog" aria-modal="true" aria-labelledby="notices-title">
      <span class="handle"></span>
      <header><h2 id="notices-title">${t('notification_title')}</h2><button type="button" class="ui-icon-btn" aria-label="${t('notification_close')}" data-action="notifications.close">${icon('close')}</button></header>
      <div class="sheet-body"><p class="muted">${t('notification_unread_count', app.unreadNoticeCount())}</p></div>
    </section>
  </div>`

function close(app: App) {
  app.state.notificationSheetOpen = false
  delete app.ui.notifications
  app.render()
}

export const notificationActions: ActionTable = {
  'notifications.close': close,
  'notifications.scrim'(app, element, event) {
    if (event.target === element) close(app)
  },
}
