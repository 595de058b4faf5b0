/*
 * Tells the student that another exercise stands in the way, and asks the server how it is doing.
 * openConflict puts a record on the check-in state, and refresh updates that record and draws the
 * dialog before and after its request. The refreshing flag on the record allows one request at a
 * time, and a late answer is drawn only while the same record is still in place.
 */
import { logSafeClientError, toUserFacingError } from '../api'
import { type ApiError, isApiError } from '../api/errors'
import { getActiveSession } from '../api/resources'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { summaryRow } from '../checkin/checkin-labels'
import { type ActiveSessionConflict, checkinContext, checkinState } from '../checkin/checkin-state'
import { currentLocale, tx } from '../i18n'
import { html } from '../markup'

const reference = () => tx('诊断编号', 'Diagnostic reference')

/** Another exercise of this student stands in the way. */
export function openConflict(app: CheckinHost, error: ApiError) {
  // The details have no guaranteed shape, so each is checked. currentState outranks status even
  // when it is unfamiliar: 'OTHER' beside 'PAUSED' gives null, and the dialog falls back to its
  // general wording. A start that can't be parsed becomes null and its row is left out.
  const { currentState, status, startedAt } = error.details as Record<string, unknown>
  const known = currentState ?? status
  checkinState(app).activeSessionConflict = {
    error,
    session: {
      status: known === 'IN_PROGRESS' || known === 'PAUSED' ? known : null,
      startedAt: typeof startedAt === 'string' && !Number.isNaN(Date.parse(startedAt)) ? startedAt : null,
    },
    refreshing: false,
    noActive: false,
    refreshMessage: null,
  }
  logSafeClientError(error)
  // refresh draws the dialog before its first wait, so it appears at once and not after the
  // answer.
  void refresh(app)
}

async function refresh(app: CheckinHost) {
  const conflict = checkinState(app).activeSessionConflict
  // Presses on the refresh button during a request end here.
  if (!conflict || conflict.refreshing) return
  const inPlace = checkinContext(app)
  Object.assign(conflict, { refreshing: true, refreshMessage: null })
  show(app, conflict)
  try {
    const session = await getActiveSession()
    Object.assign(conflict, { session, noActive: false })
    // It may well be the student's own, from a start whose answer got lost: the page offers to take it up.
    if (inPlace()) app.state.workspace.activeServerSession = session
  } catch (error) {
    // A 404 is an answer, not a failure: no exercise is active. Other errors leave the session as
    // it was last known and add their text.
    const isNone = isApiError(error, 404)
    if (isNone) Object.assign(conflict, { session: null, noActive: true })
    conflict.refreshMessage = isNone
      ? tx(
          '刷新后未发现正在进行的 Session；返回首页后可重新进入打卡页。',
          'No active session was found after refresh. Return home and reopen Check-in.',
        )
      : failureText(error)
  }
  // Reset before drawing, or the button would go on saying that it refreshes.
  conflict.refreshing = false
  // Returning home sets the record to null and a newer conflict replaces it; in both cases this
  // answer must not draw over what is there now.
  if (inPlace() && checkinState(app).activeSessionConflict === conflict) show(app, conflict)
}

function failureText(error: unknown) {
  const { message, action, requestId } = toUserFacingError(error)
  // Missing parts drop out with their spaces: a message without an action, with id x1, reads as
  // the message followed by the reference and x1.
  return [message, action, requestId && `${reference()}：${requestId}`].filter(Boolean).join(' ')
}

function statusText({ session, noActive }: ActiveSessionConflict) {
  // Comes first because the session is null by then and would otherwise get the wording for a
  // confirmed one.
  if (noActive) return tx('刷新后未发现 Active Session', 'No active session after refresh')
  if (session?.status === 'PAUSED') return tx('已暂停', 'Paused')
  return session?.status === 'IN_PROGRESS'
    ? tx('进行中', 'In progress')
    : tx('服务端已确认存在 Active Session', 'The server confirmed an active session')
}

function show(app: CheckinHost, conflict: ActiveSessionConflict) {
  const { session, refreshing, refreshMessage, error } = conflict
  // Belongs to the error that opened the conflict. The id of a failed refresh stands in
  // refreshMessage.
  const requestId = isApiError(error) && error.requestId
  const startedAt = session?.startedAt && new Date(session.startedAt).toLocaleString(currentLocale())
  app.showDialog({
    title: tx('已有运动正在进行', 'An exercise is already in progress'),
    body: tx(
      '检测到你的账号还有一条正在进行中的运动记录，可能是在另一台设备上创建的。',
      'Your account already has an exercise in progress, possibly from another device.',
    ),
    contentHtml: html`<div class="checkin-conflict">
      ${startedAt && summaryRow(tx('开始时间', 'Started'), startedAt)}
      ${summaryRow(tx('当前状态', 'Status'), statusText(conflict))}
      <p>${tx(
        '请回到原设备继续或明确结束该运动。本设备不会自动取消、接管或创建第二条 Session。',
        'Return to the original device to continue or explicitly end it. This device will not cancel, take over, or create a second session.',
      )}</p>
      ${refreshMessage && html`<p role="status">${refreshMessage}</p>`}
      ${requestId && html`<p class="ui-small">${reference()}：<code>${requestId}</code></p>`}
    </div>`,
    dismissible: false,
    buttons: [
      {
        label: refreshing ? tx('正在刷新…', 'Refreshing…') : tx('刷新状态', 'Refresh status'),
        action: 'checkin.refreshActiveSessionConflict',
      },
      { label: tx('返回首页', 'Return home'), action: 'checkin.activeSessionHome' },
    ],
  })
}

export const conflictActions: CheckinActions = {
  'checkin.refreshActiveSessionConflict': refresh,
  'checkin.activeSessionHome'(app) {
    // Clearing the record also keeps a refresh still under way from opening the dialog again over
    // the dashboard.
    checkinState(app).activeSessionConflict = null
    app.state.dialog = null
    app.selectTab('dashboard')
  },
}
