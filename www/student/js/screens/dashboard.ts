import { t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import type { ActionTable, App } from '../shell/contract'
import { actionButton } from '../ui'

export function renderDashboard(app: App) {
  const { student } = app.state.workspace
  const unread = app.unreadNoticeCount()
  const count = unread ? html`<span class="ui-count">${unread > 99 ? '99+' : unread}</span>` : ''
  return html`<div class="ui-field-hero on-field dash-field">
    <header class="dash-head">
      <div class="ui-grow"><h1 class="ellipsis">${t('dashboard_greeting', student.name)}</h1><p>${student.id}</p></div>
      <button type="button" class="ui-icon-btn" aria-label="${t('dashboard_open_notifications')}" data-action="dashboard.openNotifications">${icon('notifications')}${count}</button>
    </header>
    ${app.hasActiveEnrollment() ? '' : joinCard()}
  </div>
  <div class="dash-body"><p class="muted">${tx('你的运动进度会出现在这里。', 'Your exercise progress will appear here.')}</p></div>`
}

const joinCard = () =>
  html`<section class="dash-today">
    <h2 class="display-small">${t('dashboard_join_course')}</h2>
    <p class="muted">${t('dashboard_join_course_hint')}</p>
    <p class="dash-note">${tx(
      '加入成功后即为有效成员，无需教师审批。已开始的同一次入班可使用服务器 10 分钟宽限，且不得刷新续期。',
      'A successful join is an active membership with no teacher approval. A join already started may use the server 10-minute grace period, which cannot be refreshed.',
    )}</p>
    ${actionButton({ label: t('login_scan_button'), iconName: 'qr-code-scanner', action: 'dashboard.scanJoin', filled: true })}
    <button type="button" class="text-btn wide" data-action="dashboard.enterCode">${t('dashboard_enter_invite')}</button>
  </section>`

export const dashboardActions: ActionTable = {
  'dashboard.openNotifications'(app) {
    delete app.ui.notifications
    app.state.notificationSheetOpen = true
    app.render()
  },
  'dashboard.openCheckIn': (app) => app.selectTab('checkin'),
  'dashboard.openProofTodo': (app, element, event) =>
    app.actions['checkin.selectProof']?.(app, element, event),
  'dashboard.scanJoin'(app) {
    delete app.ui.scan
    app.openSub('scan')
  },
  'dashboard.enterCode'(app) {
    delete app.ui.enterCode
    app.openSub('enterCode')
  },
}
