/*
 * Renders the page that tells a student where a course join request stands, and the small entry
 * button that leads to it. The request is read from app.state.workspace.courseJoinRequest on every
 * render, and its status picks one of the panels in requestPanels. An unavailable invitation is
 * told before the request is looked at. The buttons carry action names, which joinStatusActions
 * answers by changing the app state or opening another sub-screen.
 */
import { tx } from '../i18n'
import { icon } from '../icons'
import { html, type Markup } from '../markup'
import type { ActionTable, App, SportsWorkspace, SubScreenParams } from '../shell/contract'
import { actionButton, statusBadge } from '../ui'
import { topBar } from './pieces'

type CourseJoinRequest = NonNullable<SportsWorkspace['courseJoinRequest']>

/**
 * A status without a label comes back as it is: 'PENDING' gives the pending label, while 'ON_HOLD'
 * would be shown as 'ON_HOLD'.
 */
export function localizedJoinStatus(status: string) {
  const labels: Record<string, string> = {
    PENDING: tx('服务端待审核（旧状态）', 'Server pending (legacy)'),
    ACTIVE: tx('已通过', 'Approved'),
    REJECTED: tx('已拒绝', 'Rejected'),
    NEEDS_CORRECTION: tx('需补正', 'Information needed'),
  }
  return labels[status] ?? status
}

/** Opens the state of a request; home and courses show it. */
export function joinRequestEntryPanel({ courseName, status }: CourseJoinRequest) {
  const label = localizedJoinStatus(status)
  return html`<button type="button" class="join-entry" data-action="join.openStatus">
    <span class="ui-grow"><b>${tx('加入申请', 'Join request')}</b><small>${courseName} · ${label}</small></span>
    ${statusBadge(label, status === 'PENDING')}
  </button>`
}

const statusHeading = (title: string, iconName = 'error-outline') =>
  html`<span class="code-hero">${icon(iconName, 32)}</span><h1 class="headline-small">${title}</h1>`

const contactTeacher = (filled: boolean) =>
  actionButton({
    label: tx('联系教师', 'Contact teacher'),
    action: 'join.contactTeacher',
    filled,
  })

const unavailable = () =>
  html`${statusHeading(tx('该邀请已过期或已被教师撤销', 'This invitation expired or was revoked by the teacher'))}
  <p class="lead">${tx(
    '请联系教师获取新的二维码或邀请码',
    'Contact the teacher for a new QR code or invitation code.',
  )}</p>${contactTeacher(true)}`

const missing = () =>
  html`${statusHeading(tx('暂时无法获取申请状态', 'Unable to load request status'))}
  <p class="lead">${tx(
    '请返回后刷新页面，或联系教师确认申请情况。',
    'Go back and refresh the page, or contact the teacher to confirm the request.',
  )}</p>${actionButton({ label: tx('返回', 'Back'), action: 'join.statusBack' })}`

/**
 * An empty string counts as missing, as null and undefined do: the placeholder shows instead of a
 * blank line.
 */
const factList = (facts: [string, string | null | undefined][]) =>
  html`<dl class="facts">${facts.map(
    ([label, value]) =>
      html`<div><dt>${label}</dt><dd>${value || tx('待公布', 'To be announced')}</dd></div>`,
  )}</dl>`

/**
 * The fallback is chosen here, before factList sees the value, so an empty comment asks the
 * student to contact the teacher and does not read as still to be announced.
 */
const teacherNote = (label: string, { reviewComment }: CourseJoinRequest) =>
  factList([
    [
      label,
      reviewComment ||
        tx(
          '教师暂未填写说明，请联系教师确认。',
          'The teacher has not provided a note. Please contact the teacher.',
        ),
    ],
  ])

/** Joins take effect at once today; these explain requests from before. */
const requestPanels: Record<string, (request: CourseJoinRequest) => Markup> = {
  PENDING: ({ courseName, teacherName, semester, submittedAt }) =>
    html`${statusHeading(tx('申请状态：服务端仍返回待审核', 'Status: server still returns pending review'))}
    <p class="lead">${tx(
      'v8.0 正常加入无需教师审批。若仍看到待审核，这是旧接口状态，本页不能改成直接有效。',
      'v8.0 joins do not need teacher approval. If this still shows pending, it is a legacy API status and this page cannot turn it into an active membership.',
    )}</p>
    ${factList([
      [tx('课程', 'Course'), courseName],
      [tx('教师', 'Teacher'), teacherName],
      [tx('学期', 'Term'), semester],
      [tx('提交时间', 'Submitted'), submittedAt],
    ])}${contactTeacher(false)}`,
  NEEDS_CORRECTION: (request) =>
    html`${statusHeading(tx('申请状态：需补正资料', 'Status: information needed'), 'edit')}
    ${teacherNote(tx('教师原因', "Teacher's note"), request)}
    ${actionButton({ label: tx('修改并重新提交', 'Edit and resubmit'), action: 'join.editResubmit', filled: true })}`,
  REJECTED: (request) =>
    html`${statusHeading(tx('申请状态：已拒绝', 'Status: rejected'))}
    ${teacherNote(tx('拒绝原因', 'Reason for rejection'), request)}
    ${contactTeacher(false)}
    ${actionButton({
      label: tx('使用新邀请码重新申请', 'Apply again with a new invitation code'),
      action: 'join.useNewInvite',
      filled: true,
    })}`,
}

export function renderJoinRequestStatus(app: App, { inviteUnavailable }: SubScreenParams) {
  const request = app.state.workspace.courseJoinRequest
  if (request?.status === 'ACTIVE' && !inviteUnavailable) {
    // There is nothing left to say.
    setTimeout(() => {
      // This runs after the render has returned. The student may have moved on by then, and
      // another sub-screen must not be closed in its place.
      if (app.state.subScreen === 'joinStatus') app.closeSub()
    })
    return ''
  }
  // The order decides: an unavailable invitation comes first, even for an approved request, then
  // the panel for the status, then the message that no request was found. A status without a panel
  // leaves the top bar alone on the page.
  const panel = inviteUnavailable
    ? unavailable()
    : request
      ? (requestPanels[request.status]?.(request) ?? '')
      : missing()
  return html`<div class="screen join-page" data-scroll-key="join-status">
    ${topBar({ back: 'join.statusBack', title: tx('加入申请', 'Join request') })}${panel}
  </div>`
}

export const joinStatusActions: ActionTable = {
  'join.statusBack': (app) => app.closeSub(),
  'join.contactTeacher'(app) {
    // Sub-screen, parameters and tab change together before the one render, so the profile tab is
    // drawn without the status page over it.
    Object.assign(app.state, { subScreen: null, subParams: {}, tab: 'profile' })
    app.navDirection = 'back'
    app.render()
  },
  'join.editResubmit'(app) {
    const correctionRequest = app.state.workspace.courseJoinRequest
    if (!correctionRequest) return
    // What an earlier visit to the confirm screen left in app.ui goes first, so that the screen
    // starts from the request passed here.
    delete app.ui.joinConfirm
    app.openSub('joinConfirm', { correctionRequest })
  },
  'join.useNewInvite'(app) {
    delete app.ui.scan
    app.openSub('scan')
  },
}
