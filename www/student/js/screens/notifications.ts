/*
 * Draws the notification sheet, as a list or as one notice in detail, and answers its buttons.
 * What the sheet remembers lives in app.ui.notifications, made on first use and deleted on
 * closing, while the notices and the cursor for earlier ones come from the app and its workspace.
 * Pressing a notice marks it read first and then leads to an exemption, a record or the detail
 * view. Opening a notice and loading earlier ones compare object identity after their wait, to
 * notice a sheet that was closed or a workspace that was replaced.
 */
import { toUserFacingError } from '../api'
import { t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { notificationText } from '../notices/notification-text'
import { data } from '../shell/attributes'
import type { ActionTable, App, UserFacingError } from '../shell/contract'
import { openRecord } from '../shell/lazy-student-screens'
import { emptyPlaceholder, statusBadge, userFacingErrorPanel } from '../ui'
import { revealError } from './pieces'
import { beginAtTitle, returnTo } from './way-back'

declare module '../shell/contract' {
  interface ScreenStates {
    notifications?: NotificationsState
  }
}

interface NotificationsState {
  filter: string
  /**
   * Null shows the list. So does an id that is no longer among the visible notices, since
   * renderNotificationSheet looks it up each time.
   */
  selectedNoticeId: string | null
  error: UserFacingError | null
  /** It was about earlier notices, which belong to the end of the list. */
  failedMore: boolean
  /** Earlier notices are on their way. */
  loading: boolean
}

type Notice = ReturnType<App['visibleNotices']>[number]

/**
 * The id is what a chip sends and ui.filter holds, the key names its text, and keeps picks the
 * notices. Id and category differ in the last row: 'application' keeps the category 'review'.
 */
const filters: [id: string, key: Parameters<typeof t>[0], keeps: (notice: Notice) => boolean][] = [
  ['all', 'notification_all', () => true],
  ['unread', 'notification_unread', ({ isUnread }) => isUnread],
  ['deadline', 'notification_deadline', ({ category }) => category === 'deadline'],
  ['application', 'notification_application', ({ category }) => category === 'review'],
]

function notificationsState(app: App) {
  app.ui.notifications ??= {
    filter: 'all',
    selectedNoticeId: null,
    error: null,
    failedMore: false,
    loading: false,
  }
  return app.ui.notifications
}

export function renderNotificationSheet(app: App) {
  const ui = notificationsState(app)
  const selected = app.visibleNotices().find(({ id }) => id === ui.selectedNoticeId)
  return html`<div class="sheet-scrim" data-action="notifications.scrim">
    <section class="bottom-sheet" role="dialog" aria-modal="true" aria-labelledby="notices-title">
      <span class="handle"></span>
      <header>${
        selected
          ? html`<button type="button" class="ui-icon-btn" aria-label="${t('notification_back_list')}" data-action="notifications.backToList">${icon('arrow-back')}</button>`
          : icon('notifications')
      }<h2 id="notices-title">${t(selected ? 'notification_detail' : 'notification_title')}</h2><button type="button" class="ui-icon-btn" aria-label="${t('notification_close')}" data-action="notifications.close">${icon('close')}</button></header>
      ${selected ? noticeDetail(app, ui, selected) : noticeList(app, ui)}
    </section>
  </div>`
}

function noticeList(app: App, ui: NotificationsState) {
  const unread = app.unreadNoticeCount()
  const hasMore = Boolean(app.state.workspace.notificationNextCursor)
  const keeps = filters.find(([id]) => id === ui.filter)?.[2] ?? (() => true)
  const notices = app.visibleNotices().filter(keeps)
  return html`<div class="sheet-body" data-scroll-key="notifications">
    <p class="hint-line">${tx('点击通知查看详情；如需补充材料，请以补证待办中的截止时间为准。', 'Select a notification to view details. If additional evidence is required, follow the deadline shown in your evidence tasks.')}</p>
    ${proofCountdown(app)}
    <div class="notice-tools">${statusBadge(
      unread ? t('notification_unread_count', unread) : t('notification_none_unread'),
      unread > 0,
    )}<button type="button" class="text-btn" data-action="notifications.markAll"${unread === 0 && ' disabled'}>${
      hasMore ? tx('已加载通知全部已读', 'Mark loaded notifications read') : t('notification_mark_all')
    }</button></div>
    ${!ui.failedMore && userFacingErrorPanel(ui.error, { compact: true })}
    <div class="filter-chips">${filters.map(
      ([id, key]) =>
        html`<button type="button" class="filter-chip" aria-pressed="${String(id === ui.filter)}" ${data({ action: 'notifications.filter', value: id })}>${id === ui.filter && icon('check', 18)}${t(key)}</button>`,
    )}</div>
    ${notices.length > 0 ? html`<div>${notices.map(noticeRow)}</div>` : emptyPlaceholder(t('notification_empty'), t('notification_empty_hint'))}
    ${ui.failedMore && userFacingErrorPanel(ui.error, { compact: true })}
    ${hasMore && html`<button type="button" class="tonal-btn wide" data-action="notifications.more"${ui.loading && html` aria-busy="true"`}>${tx('加载更早通知', 'Load earlier notifications')}</button>`}
  </div>`
}

/**
 * The notice id ends up as data-notice-id, which the press reads and which backToList uses to find
 * the row again.
 */
function noticeRow(notice: Notice) {
  const { title, message } = notificationText(notice, tx)
  return html`<button type="button" class="notice-item${notice.isUnread && ' is-unread'}" ${data({ action: 'notifications.openNotice', noticeId: notice.id })}>${icon(notice.isUnread ? 'notifications' : 'check', 22)}<b>${title}</b><time>${notice.time}</time><span>${message}</span></button>`
}

function noticeDetail(app: App, ui: NotificationsState, notice: Notice) {
  const { title, message } = notificationText(notice, tx)
  const isBeta = app.isLocalPreview() && notice.id === 'preview-notice-app-beta'
  return html`<div class="sheet-body" data-scroll-key="notification">
    ${userFacingErrorPanel(ui.error, { compact: true })}
    <article class="notice-detail"><h3 tabindex="-1">${title}</h3><time>${notice.time}</time><p>${message}</p>${
      isBeta &&
      html`<a class="text-btn" href="/student/download.html" target="_blank" rel="noopener noreferrer">${tx('查看下载与安装指南 →', 'Download and installation guide →')}</a>`
    }</article>
    ${notice.isUnread && html`<button type="button" class="text-btn" ${data({ action: 'notifications.markRead', noticeId: notice.id })}>${t('notification_mark_read')}</button>`}
  </div>`
}

function proofCountdown({ state }: App) {
  const { proofTodos } = state.workspace
  if (proofTodos.length === 0) return ''
  const left = proofTodos
    .flatMap(({ remainingSeconds }) => (remainingSeconds === undefined ? [] : Number(remainingSeconds)))
    .filter((seconds) => !Number.isNaN(seconds))
  // Rounds the nearest deadline up to whole minutes: 150 and 3600 seconds give 150 / 60 = 2.5,
  // shown as 3. A deadline that has passed gives 0, not a negative number. The length is checked
  // because Math.min of nothing is Infinity.
  const minutes = left.length ? Math.max(0, Math.ceil(Math.min(...left) / 60)) : 0
  return html`<p class="next-deadline">${icon('schedule', 18)}${tx(`最近补证截止还剩约 ${minutes} 分钟`, `Nearest proof deadline: about ${minutes} min`)}</p>`
}

/**
 * Deleting the state makes the next opening start at the full list, and tells a waiting openNotice
 * that its sheet is gone.
 */
function close(app: App) {
  app.state.notificationSheetOpen = false
  delete app.ui.notifications
  app.render()
}

/** What a mark couldn't do stands in the sheet. */
async function mark(app: App, run: () => Promise<boolean>) {
  const ui = notificationsState(app)
  Object.assign(ui, { error: null, failedMore: false })
  const isDone = await run()
  if (!isDone) ui.error = app.state.lastError
  return isDone
}

async function openNotice(app: App, id: string | undefined) {
  const notice = app.visibleNotices().find((one) => one.id === id)
  if (!notice) return
  const ui = notificationsState(app)
  // A notice that is read already skips the request. An unread one must be marked before anything
  // opens.
  const isRead = !notice.isUnread || (await mark(app, () => app.markNoticeRead(notice.id)))
  const wasClosed = app.ui.notifications !== ui // while the mark was on its way
  if (!isRead || wasClosed) {
    app.render()
    return
  }
  const { targetId } = notice
  // A record of another class, or older than the list reaches, has no page here: the notice itself is read.
  // Only the preview's notices lead to the check-in without one.
  const leadsOn = app.isLocalPreview() || app.state.workspace.records.some(({ id }) => id === targetId)
  // The exemption comes first and needs no target: a missing id is passed on as null. A review
  // leads to its record when there is an id and leadsOn holds; everything else opens in the sheet.
  if (notice.opensExemption) {
    close(app)
    app.openSub('exemption', { targetId: targetId ?? null })
  } else if (notice.kind === 'review' && targetId && leadsOn) {
    close(app)
    await openRecord(app, targetId)
  } else {
    Object.assign(ui, { selectedNoticeId: notice.id, error: null })
    app.render()
    beginAtTitle(app, '.notice-detail h3')
  }
}

async function loadEarlier(app: App) {
  const ui = notificationsState(app)
  const { workspace } = app.state
  const cursor = workspace.notificationNextCursor
  // A second press while loading would ask for the same page again, and without a cursor there is
  // nothing earlier.
  if (ui.loading || !cursor) return
  Object.assign(ui, { loading: true, error: null })
  app.render()
  try {
    const [{ listMyNotificationPage }, { mapServerNotification }] = await Promise.all([
      import('../api/resources'),
      import('../api/mappers'),
    ])
    const page = await listMyNotificationPage(cursor)
    // If the workspace was replaced while the page was on its way, the page belongs to the old one
    // and is dropped.
    if (app.state.workspace === workspace) {
      // A notice that is already listed is skipped: with a and b known, a page of b and c adds c.
      const known = new Set(workspace.notices.map(({ id }) => id))
      workspace.notices.push(...page.data.map(mapServerNotification).filter(({ id }) => !known.has(id)))
      workspace.notificationNextCursor = page.meta.pagination?.nextCursor ?? null
    }
  } catch (error) {
    // A failed import of the two modules lands here as well. The cursor is unchanged, so the next
    // press tries the same page.
    Object.assign(ui, { error: toUserFacingError(error), failedMore: true })
  }
  ui.loading = false
  app.render()
  // The panel has to be on the page before it can be scrolled to, so this follows the render.
  if (ui.error) revealError(app)
}

export const notificationActions: ActionTable = {
  'notifications.close': close,
  'notifications.scrim'(app, element, event) {
    // A press on something inside the sheet has another target than the scrim and must not close
    // it.
    if (event.target === element) close(app)
  },
  'notifications.backToList'(app) {
    const ui = notificationsState(app)
    // Read before it is cleared, because the id is needed after the render to find the row that
    // was opened.
    const { selectedNoticeId } = ui
    ui.selectedNoticeId = null
    app.render()
    returnTo(app, `[data-notice-id="${CSS.escape(selectedNoticeId ?? '')}"]`)
  },
  'notifications.filter'(app, { dataset }) {
    notificationsState(app).filter = dataset.value ?? 'all'
    app.render()
  },
  'notifications.openNotice': (app, { dataset }) => openNotice(app, dataset.noticeId),
  async 'notifications.markRead'(app, { dataset }) {
    await mark(app, () => app.markNoticeRead(dataset.noticeId ?? ''))
    app.render()
  },
  async 'notifications.markAll'(app) {
    await mark(app, () => app.markAllNoticesRead())
    app.render()
  },
  'notifications.more': loadEarlier,
}
