/*
 * Draws the student's home screen from the workspace in app.state and the exercise session loaded
 * for that student, requesting nothing from the server itself. The top field holds a running
 * exercise, today's check-in or a way to join a class; below it follow semester progress, its
 * breakdown and the requests for further evidence. The helpers turn one part of the workspace into
 * markup and keep no state, so a change shows at the next app.render(). The actions lead
 * elsewhere: to the notification sheet, the check-in tab, or the scan and code screens.
 */
import { proofTodoContext } from '../checkin/proof-todo'
import {
  canStartExercise,
  formatTimer,
  hasSubmittedCheckInToday,
  isLive,
  isRunning,
  type LiveExercise,
  loadSession,
  sessionDurationMs,
} from '../checkin/session'
import { hoursAsMinutes, progressOf, wholeMinutes, wholePercent } from '../courses/progress'
import { currentLocale, t, tx } from '../i18n'
import { icon } from '../icons'
import { html } from '../markup'
import { data } from '../shell/attributes'
import type { ActionTable, App, SportsWorkspace } from '../shell/contract'
import { renderJoinRequestEntry } from '../shell/lazy-student-screens'
import { actionButton, statusBadge } from '../ui'
import { lanes, progressBar } from './pieces'

/** Where the student stands and what comes next, from what the shell holds anyway. */
export function renderDashboard(app: App) {
  const { workspace } = app.state
  const { student, courseJoinRequest: request } = workspace
  const session = loadSession(student.id)
  const isEnrolled = app.hasActiveEnrollment()
  // The way back into an exercise floats above the tabs and stands for its panel: the figures take the free place.
  const isAway = isLive(session) && isEnrolled
  // A running exercise is shown even without an enrollment, while the today panel needs one. A
  // join request that is not ACTIVE takes the place of the join card, so a student waiting on a
  // request is not offered a second way in. The two isAway conditions are opposites, which puts
  // the progress card on the screen exactly once.
  return html`<div class="ui-field-hero on-field dash-field">${lanes()}
    ${header(app)}
    ${isRunning(session) ? exercisePanel(session) : isEnrolled && todayPanel(app)}
    ${request && request.status !== 'ACTIVE' ? renderJoinRequestEntry(request) : !isEnrolled && joinCard()}
    ${isAway && progressCard(workspace)}
  </div>
  <div class="dash-body">
    ${!isAway && progressCard(workspace)}
    ${breakdown(workspace)}
    ${proofPanel(workspace)}
  </div>`
}

function header(app: App) {
  const { name, id } = app.state.workspace.student
  // Zero draws neither the badge nor aria-describedby, so the attribute does not point at a
  // missing element. 99 is shown as it is, 100 becomes '99+'.
  const unread = app.unreadNoticeCount()
  return html`<header class="dash-head">
    <div class="ui-grow"><h1 class="ellipsis">${t('dashboard_greeting', name)}</h1><p>${id}</p></div>
    <button type="button" class="ui-icon-btn" aria-label="${t('dashboard_open_notifications')}"${unread > 0 && html` aria-describedby="unread-notices"`} data-action="dashboard.openNotifications">${icon('notifications')}${
      unread > 0 && html`<span class="ui-count" id="unread-notices">${unread > 99 ? '99+' : unread}</span>`
    }</button>
  </header>`
}

// Today

const openCheckIn = (label: string) => actionButton({ label, action: 'dashboard.openCheckIn', filled: true })

function todayPanel(app: App) {
  const isDone = hasSubmittedCheckInToday(app.state.workspace)
  // Becomes part of the text keys below: 'pending' leads to dashboard_today_checkin_pending and
  // dashboard_today_checkin_pending_hint. A further state would need both texts.
  const state = isDone ? 'complete' : 'pending'
  // The window line does not depend on whether today's check-in is done; a finished day changes
  // the heading, the texts and the button's label, but the button stays.
  const { tone, title, detail, pill } = exerciseWindow(app)
  return html`<section class="panel dash-today">
    <h2>${isDone && icon('check', 18)}${t('dashboard_today_checkin')}</h2>
    <p class="display-small">${t(`dashboard_today_checkin_${state}`)}</p>
    <p class="muted">${t(`dashboard_today_checkin_${state}_hint`)}</p>
    <div class="dash-window">${icon('timer')}<span class="ui-grow"><b>${title}</b>${detail}</span><span class="pill ${tone}">${pill}</span></div>
    ${openCheckIn(isDone ? tx('打开打卡', 'Open check-in') : t('dashboard_start_checkin'))}
  </section>`
}

/** Signed in, the server decides when an exercise may start; only the preview asks the clock. */
function exerciseWindow(app: App) {
  const { checkInTimeWindow: hours } = app.state.workspace
  // This answer comes before any look at the hours, so the panel stays neutral here and points to
  // the teacher's hours without claiming that they are open now.
  if (app.isApiMode()) {
    return {
      tone: 'is-good',
      title: tx('选择运动，开始今日打卡', 'Choose an activity to check in today'),
      detail: tx(
        '请在老师设置的开放时间内运动并上传凭证',
        'Exercise during your course hours and upload your evidence',
      ),
      pill: tx('今日运动', 'Today’s activity'),
    }
  }
  // Hours that are not known yet are reported as syncing, and the clock check below is not
  // reached.
  if (hours.windowMode === 'unavailable') {
    return {
      tone: '',
      title: tx('正在同步打卡时间窗', 'Syncing check-in hours'),
      detail: tx('加载完成后将显示当前状态', 'Your current status will appear once loading finishes.'),
      pill: tx('同步中', 'Syncing'),
    }
  }
  // Despite its name the call yields the reason for a refusal: a text means the student cannot
  // start and is shown as the detail, an empty result means the way is free.
  const reason = canStartExercise(hours)
  if (reason) {
    return {
      tone: 'is-bad',
      title: tx('当前不可开始运动', 'You cannot start exercising now'),
      detail: reason,
      pill: tx('不可开始', 'Unavailable'),
    }
  }
  // Two nulls stand for no limit and read as all day. With '06:00' and '22:00' the detail is
  // 'Daily check-in hours 06:00–22:00'.
  const { dailyStartTime: start, dailyEndTime: end } = hours
  return {
    tone: 'is-good',
    title: tx('当前可开始运动', 'You can start exercising now'),
    detail:
      start === null && end === null
        ? tx('老师设置为全天可打卡', 'Your teacher allows check-in all day')
        : tx(`每日打卡时间 ${start}–${end}`, `Daily check-in hours ${start}–${end}`),
    pill: tx('可开始', 'Available'),
  }
}

function exercisePanel(session: LiveExercise) {
  // h23 counts the hours from 00 to 23, so five past midnight reads 00:05 and not 24:05 or 12:05,
  // whatever the locale prefers.
  const start = new Date(session.startedAt).toLocaleTimeString(currentLocale(), {
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
  return html`<section class="panel dash-today">
    <h2>${icon('timer', 18)}${t('dashboard_exercise_in_progress')}</h2>
    <div class="dash-rows">
      <div><span>${t('dashboard_exercise_start_time')}</span><span class="num">${start}</span></div>
      <div><span>${t('dashboard_exercise_duration')}</span><span class="num" data-dashboard-duration>${formatTimer(sessionDurationMs(session))}</span></div>
    </div>
    ${openCheckIn(t('dashboard_exercise_continue'))}
  </section>`
}

/**
 * Offers the same two ways in as the courses screen, scanning and typing a code, under this
 * screen's own action names.
 */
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

// The semester

const upper = (text: string | null | undefined) => (text ?? '').trim().toUpperCase()
const syncing = () => tx('同步中', 'Syncing')

/**
 * The student's status decides first, and the progress status counts just for an ACTIVE student.
 * Case and outer spaces are ignored: ' active' with 'qualified' gives 'Completed', 'ACTIVE' with
 * no progress status gives 'In progress'. A missing student status reads 'Status unavailable', and
 * PENDING is worded as 'Withdrawn'.
 */
export function dashboardProgressStatusLabel(studentStatus?: string, progressStatus?: string) {
  if (upper(studentStatus) === 'PENDING') return tx('已退班', 'Withdrawn')
  if (upper(studentStatus) !== 'ACTIVE') return tx('状态未知', 'Status unavailable')
  return ['COMPLETED', 'QUALIFIED', '已达标'].includes(upper(progressStatus))
    ? tx('已达标', 'Completed')
    : tx('进行中', 'In progress')
}

function progressCard(workspace: SportsWorkspace) {
  const { student, progress } = workspace
  // done and target may each be null while their figures are still to come, independently of one
  // another, so the markup below tests them one by one.
  const { done, target, ratio, isQualified } = progressOf(workspace)
  const title = t('dashboard_progress')
  // An unknown total shows a dash for both minutes and percentage, and an unknown target shows the
  // syncing text. The closing line takes the 'reached' look when the student is qualified and both
  // figures are known.
  return html`<section class="panel dash-progress">
    <header><h2 class="title-medium">${title}</h2>${statusBadge(
      dashboardProgressStatusLabel(student.status, progress.status),
      upper(student.status) === 'ACTIVE' && isQualified,
    )}</header>
    <p class="muted">${t('dashboard_total_completed')}</p>
    <p class="num">${done === null ? '—' : wholeMinutes(done)}<small>${tx('分钟', 'min')}</small></p>
    <p class="goal"><span>${tx('学期目标', 'Semester goal')} · ${target === null ? syncing() : hoursAsMinutes(target)}</span><b>${done === null ? '—' : `${wholePercent(ratio)}%`}</b></p>
    ${progressBar(ratio, title)}
    <p class="${isQualified && target !== null && done !== null ? 'reached' : 'muted'} ui-small">${progressMessage(workspace)}</p>
  </section>`
}

function progressMessage(workspace: SportsWorkspace) {
  const { done, target, remaining, isQualified } = progressOf(workspace)
  // Compared with null and not tested for truth, because 0 is a real total for a student who has
  // just begun and must go on to the remaining time.
  if (done === null) return tx('正在同步有效运动时长。', 'Syncing your valid exercise time.')
  if (target === null) {
    return tx('运动时长已更新，学期目标同步中。', 'Exercise time updated. Syncing your semester goal.')
  }
  // Qualification is asked before the remaining time, so a qualified student reads that the goal
  // is reached whatever the figures leave over.
  if (isQualified) return t('dashboard_goal_reached')
  const goal = hoursAsMinutes(target)
  // Nothing remains, yet isQualified is still false at this point, so the text speaks of
  // confirming instead of announcing success. Otherwise the student reads how many minutes are
  // missing.
  return remaining === 0
    ? tx(
        `总进度已达到 ${goal}，正在确认达标状态。`,
        `The total has reached ${goal}; confirming completion status.`,
      )
    : t('dashboard_total_remaining', hoursAsMinutes(remaining))
}

function breakdown({ progress, hourRule }: SportsWorkspace) {
  // Number.isFinite turns null, undefined and NaN into the syncing text, while a goal of 0 is
  // finite and is shown as a goal.
  const row = (label: string, hours: number, goal: number | null) =>
    html`<div><span>${label}</span><span class="num">${wholeMinutes(hours)}</span><small> / ${Number.isFinite(goal) ? hoursAsMinutes(goal) : syncing()}</small></div>`
  return html`<section class="panel">
    <h2 class="title-medium">${t('dashboard_breakdown')}</h2>
    <div class="dash-rows">
      ${row(t('dashboard_course_exercise'), progress.course, hourRule.courseRequired)}
      ${row(t('dashboard_general_exercise'), progress.general, hourRule.generalRequired)}
    </div>
  </section>`
}

function proofPanel({ proofTodos }: SportsWorkspace) {
  // With no requests a quiet line replaces the whole panel, including its button to the check-in
  // tab.
  if (proofTodos.length === 0) {
    return html`<p class="dash-quiet">${icon('check', 18)}${tx('当前没有补证待办。', 'No supplementary evidence is needed right now.')}</p>`
  }
  // The recordId on a row's button tells the check-in action which exercise was tapped, as that
  // action is handed the element itself.
  return html`<section class="panel">
    <h2 class="title-medium">${tx('补证待办', 'Proof to-do')}</h2>
    <p class="hint-line">${tx(
      '选择下方记录，查看要求并为该次运动补充材料。',
      'Select a record to review the request and add evidence for that exercise.',
    )}</p>
    ${proofTodos.map(
      (todo) =>
        html`<button type="button" class="proof-todo" ${data({ action: 'dashboard.openProofTodo', recordId: todo.recordId })}>${proofTodoContext(todo)}</button>`,
    )}
    ${actionButton({ label: tx('打开补证待办', 'Open proof to-do'), action: 'dashboard.openCheckIn' })}
  </section>`
}

/**
 * Opening a request is passed on to 'checkin.selectProof', which is looked up in app.actions at
 * the moment of the tap. If no such action is registered, the optional call does nothing.
 */
export const dashboardActions: ActionTable = {
  'dashboard.openNotifications'(app) {
    // The sheet's earlier state and its stored scroll position both go before it is drawn; with
    // one of them left, it would open partly as it was last seen.
    delete app.ui.notifications
    app.scrollPositions.delete('notifications')
    app.state.notificationSheetOpen = true
    app.render()
  },
  'dashboard.openCheckIn': (app) => app.selectTab('checkin'),
  'dashboard.openProofTodo': (app, element, event) =>
    app.actions['checkin.selectProof']?.(app, element, event),
  'dashboard.scanJoin'(app) {
    // Clears what an earlier scan left behind, so the screen opened next starts anew. The code
    // entry below does the same for its own state.
    delete app.ui.scan
    app.openSub('scan')
  },
  'dashboard.enterCode'(app) {
    delete app.ui.enterCode
    app.openSub('enterCode')
  },
}
