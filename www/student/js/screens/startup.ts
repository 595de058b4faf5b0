/*
 * Draws what appears instead of, or above, the normal screens when data or the service is lacking:
 * splash, maintenance page, banners, loading and failure states, and the connection notice. The
 * functions turn app state into markup and keep nothing between calls; retry buttons carry root
 * actions. The sync banner and the connection notice depend on each other: the banner doesn't
 * repeat a network failure that the notice already tells.
 */
import { networkFailureMessage } from '../api'
import { getLanguage, tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import { maintenanceTimingPresentation, resolveMaintenanceTiming } from '../notices/v81-review'
import type { App, ConnectionError } from '../shell/contract'
import { formatLocalRecoveryTime } from '../time/local-time'
import { brandLockup, spinner, userFacingErrorPanel } from '../ui'

interface Banner {
  /**
   * Becomes part of the class name, as in is-planned, so a new kind needs a style of its own.
   */
  kind: 'planned' | 'preview' | 'sync'
  iconName: string
  text: Markup | string
  control?: Markup
}

const banner = ({ kind, iconName, text, control }: Banner) =>
  html`<div class="status-banner is-${kind}" role="status">${icon(iconName, 20)}<div class="ui-grow">${text}</div>${control}</div>`

const titled = (title: string, body: string) => html`<strong>${title}</strong><p>${body}</p>`

export const renderStartupSplash = () =>
  html`<div class="splash-screen">${brandLockup()}
    <div class="splash-progress">${spinner()}<p class="muted">${tx('正在恢复登录状态…', 'Restoring your sign-in…')}</p></div>
  </div>`

/**
 * Title and message from the system status win over the built-in texts and are shown as they come,
 * whatever the chosen language.
 */
export function renderMaintenancePage({ state }: App) {
  const { title, message, estimatedRecoveryTime } = state.systemModeStatus
  const english = getLanguage() === 'en'
  // An empty result selects the sentence that asks the student to watch for further notices, so
  // the line itself is there either way.
  const recovery = formatLocalRecoveryTime(estimatedRecoveryTime, english ? 'en' : 'zh')
  const timing = maintenanceTimingPresentation(
    resolveMaintenanceTiming(state.systemModeStatus, state.workspace.proofTodos),
    english,
  )
  return html`<main class="screen notice-page" data-scroll-key="maintenance"><div class="notice-column">
    ${icon('cloud-off', 56)}
    <h1 class="headline-small">${title || tx('系统维护中', 'System maintenance')}</h1>
    <p class="notice-text">${
      message ||
      tx('我们正在进行系统维护，请稍后再试。', 'We are performing system maintenance. Try again later.')
    }</p>
    <p class="title-medium accent">${
      recovery
        ? tx(`预计恢复时间：${recovery}`, `Estimated recovery time: ${recovery}`)
        : tx('预计恢复时间：请留意后续通知', 'Estimated recovery time: watch for further notices.')
    }</p>
    <p class="muted ui-small">${tx(
      '预计恢复时间仅供参考，不是实际恢复时间或补证截止时间。',
      'The estimated recovery time is informational; it is not the actual recovery time or a supplementary-evidence deadline.',
    )}</p>
    ${
      timing
        ? html`<section class="ui-card timing-panel">
      <h2 class="label-large muted">${timing.title}</h2>
      <p class="title-medium">${timing.status}</p>
      ${timing.remainingTime ? html`<p class="accent">${timing.remainingTime}</p>` : ''}
      <p class="muted ui-small">${timing.detail}</p>
    </section>`
        : ''
    }
  </div></main>`
}

export function renderPlannedMaintenanceBanner({ state }: App) {
  const { message, plannedMaintenanceAt: at } = state.systemModeStatus
  // The built-in sentence, which names the planned time, is used only when the status brings no
  // message.
  const text =
    message ||
    tx(
      `系统将于 ${at} 进行维护，请提前完成需要提交的操作。`,
      `The system will undergo maintenance at ${at}. Complete any submissions beforehand.`,
    )
  return banner({
    kind: 'planned',
    iconName: 'cloud-off',
    text: titled(tx('计划维护通知', 'Planned maintenance'), text),
  })
}

export const renderLocalPreviewBanner = () =>
  banner({
    kind: 'preview',
    iconName: 'info-outline',
    text: titled(
      tx('本地界面预览', 'Local UI preview'),
      tx(
        '不是正式入班或打卡，不写入 Backend。只用于查看当前规则和 UI。',
        'This is not a formal join or check-in and does not write to Backend. Use it only to review current rules and UI.',
      ),
    ),
  })

/**
 * A timeout counts as a network failure, so both get the same message and the same treatment in
 * the sync banner.
 */
const isNetwork = ({ category }: Pick<ConnectionError, 'category'>) =>
  category === 'NETWORK' || category === 'TIMEOUT'

export function renderSyncStatusBanner({ state }: App) {
  const { lastError, connectionError, workspace } = state
  const told = connectionError && lastError && isNetwork(lastError) // by the notice right above
  // The cached flag alone isn't enough: without a student id there is no content on show that
  // could be out of date.
  const isOld = state.isShowingCachedData && workspace.student.id !== ''
  // Example: after a TIMEOUT with the connection notice up and no cached student, nothing is
  // drawn. With a cached student the banner stays, but speaks of old data instead of the failure.
  if (told && !isOld) return ''
  const retry = html`<button type="button" class="ui-icon-btn" data-action="root.retrySync" aria-label="${tx('重新同步', 'Sync again')}">${icon('refresh')}</button>`
  // An error the notice doesn't cover gets its own panel; in all other cases the text is the one
  // about cached data. While loading, a spinner takes the place of the retry button, so no second
  // sync can be started from here.
  return banner({
    kind: 'sync',
    iconName: 'cloud-off',
    text:
      lastError && !told
        ? userFacingErrorPanel(lastError, { compact: true })
        : tx('当前显示缓存数据，内容可能不是最新', 'Cached data is shown and may not be up to date.'),
    control: state.isLoading ? spinner(22, 'on-error-container') : retry,
  })
}

/** In a tab's place until the student's data has been read for the first time. */
export const renderWorkspaceLoading = () =>
  html`<div class="workspace-loading" role="status"><span class="sr-only">${tx('正在加载…', 'Loading…')}</span>
    <div class="skel-field"><i></i><i></i></div><i></i><i></i><i></i>
  </div>`

/**
 * Fills the place of the content and offers the same retry action as the sync banner.
 */
export const renderWorkspaceMissing = () =>
  html`<div class="screen-failed">
    <p>${tx('还没有读到你的课程与进度。', 'Your courses and progress have not loaded yet.')}</p>
    <button type="button" class="primary-btn" data-action="root.retrySync">${tx('重新加载', 'Load again')}</button>
  </div>`

export function connectionMessage(error: ConnectionError) {
  // The browser's offline state outweighs the error's category: even a service error is told as a
  // network failure while offline. The comparison with false keeps an undefined value from
  // counting as offline.
  return navigator.onLine === false || isNetwork(error)
    ? networkFailureMessage()
    : tx('服务暂时不可用，请稍后重试', 'Service unavailable. Please try again later.')
}

export function renderConnectionNotice({ state }: App, blocking = false) {
  // Without a recorded error a NETWORK one is assumed, so the notice always has a text.
  // Reconnecting changes only the icon into a spinner; the button stays.
  const notice = html`<div class="notice-row" role="alert">${state.isReconnecting ? spinner(24, 'on-error-container') : icon('cloud-off')}<span class="ui-grow">${connectionMessage(
    state.connectionError ?? { category: 'NETWORK', title: '' },
  )}</span><button type="button" data-action="root.retryConnection">${tx('重新尝试', 'Try again')}</button></div>`
  // Blocking puts the same notice on a full splash page, for use where there is no screen to show
  // beneath it.
  return blocking ? html`<div class="splash-screen">${brandLockup()}${notice}</div>` : notice
}

export { formatLocalRecoveryTime }
