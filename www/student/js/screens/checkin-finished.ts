/*
 * Builds the pages that follow an exercise: one to describe and submit it, and one that confirms
 * the submission. An ended exercise first gets a credit estimate, and this decides whether the
 * submission page or the page for a too short exercise is drawn. The same duration feeds the
 * estimate and the timer, so the two agree. The functions return markup and attach no handlers: a
 * button names its action in a data attribute. While a submission runs, the flag in the check-in
 * state disables or collapses the controls at the next drawing.
 */
import '../../css/screens/checkin-finished.css'
import { submitButtonContent } from '../checkin/checkin-experience'
import type { CheckinHost } from '../checkin/checkin-host'
import {
  creditTypeLabel,
  exerciseDate,
  exerciseDateTime,
  figure,
  homeButton,
  interactiveSportGlyph,
  sportIconName,
  sportLabel,
  summaryRow,
} from '../checkin/checkin-labels'
import { checkinState } from '../checkin/checkin-state'
import { estimatedCreditedHours } from '../checkin/credit-estimate'
import { endRewardText } from '../checkin/motion/checkin-end-reward'
import { formatTimer, type LiveExercise, type SubmittedExercise } from '../checkin/session'
import { tx } from '../i18n'
import { icon } from '../icons'
import { type Content, html } from '../markup'
import { data } from '../shell/attributes'
import { statusBadge } from '../ui'
import { descriptionSection } from './checkin-description'
import { checkinMediaStatus, draftListHtml, evidenceSectionHtml, mediaNotice } from './checkin-evidence'

/**
 * The ?? falls back to accumulatedMs on null or undefined alone, so an activeDurationMillis of 0
 * counts as a real duration and leads to an estimate from 0.
 */
const activeMs = ({ activeDurationMillis, accumulatedMs }: LiveExercise) =>
  activeDurationMillis ?? accumulatedMs

/** The page on which an ended exercise is described and submitted. */
export function renderFinished(app: CheckinHost, session: LiveExercise) {
  const estimate = estimatedCreditedHours(app, activeMs(session))
  // Strictly 0 is compared, because the estimate may also be '—' when no number can be given. An
  // unknown estimate therefore still gets the full page with its submit button, and a known zero
  // gets a page that offers just the way back.
  if (estimate === 0) return belowMinimum(app, session)

  // Both values are read once per drawing. The past-entry flag changes the heading here, and
  // summary checks the same origin again to leave out the encouragement.
  const { submitting } = checkinState(app).finish
  const isPast = session.recordOrigin === 'HISTORICAL'
  return html`<div class="checkin-finished${submitting && ' is-submitting'}">
    <header>${homeButton(submitting)}</header>
    <h1 class="headline-small">${isPast ? tx('历史补录', 'Past exercise entry') : tx('完成记录', 'Complete record')}</h1>
    ${summary(session, estimate, submitting)}
    ${evidenceSectionHtml(app, true)}
    ${descriptionSection(app, session)}
    <button type="button" class="text-btn discard${submitting && ' is-collapsed'}" ${data({ action: 'checkin.abandon', checkinCollapse: 'discard' })}${submitting && html` disabled inert aria-hidden="true"`}>${tx('放弃本次记录', 'Discard this record')}</button>
    <div class="checkin-dock">
      ${checkinMediaStatus(app)}
      <button type="button" class="primary-btn wide" ${data({ action: 'checkin.submit', checkinMotion: 'submit-button' })}${(submitting || !app.isWriteAllowed()) && ' disabled'}>${submitButtonContent(checkinState(app))}</button>
    </div>
  </div>`
}

/**
 * The estimate comes in hours and is shown in minutes, but endRewardText gets the hours as they
 * came. The details collapse and become inert while submitting, so they can be neither opened nor
 * focused.
 */
function summary(session: LiveExercise, estimate: number | '—', submitting: boolean) {
  // Without an endedAt the end row repeats the start. The exercise date is taken from startedAt,
  // so an exercise begun at 23:50 and ended after midnight shows the day on which it began.
  const { details, startedAt, endedAt, recordOrigin } = session
  // An estimate of 0.75 hours becomes 45 minutes. The '—' skips the arithmetic, which would turn
  // it into NaN.
  const minutes = typeof estimate === 'number' ? Math.round(estimate * 60) : estimate
  return html`<section class="finish-summary" aria-label="${tx('本次运动', 'This exercise')}" ${data({ checkinMotion: 'summary' })}>
    <p class="of">${icon(sportIconName(details.sportType), 24)}<b class="title-medium" ${data({ checkinMotion: 'sport' })}>${sportLabel(details)}</b>${statusBadge(creditTypeLabel(details.creditType))}</p>
    <p class="muted">${tx('有效运动时长', 'Active exercise time')}</p>
    ${timer(activeMs(session))}
    <p class="finish-estimate"><span>${tx('预计计入', 'Estimated credit')}</span>${figure(minutes, data({ checkinNumber: 'credit' }))}</p>
    ${recordOrigin !== 'HISTORICAL' && html`<p class="encouragement" data-end-encouragement>${endRewardText(estimate)}</p>`}
    <details class="disclosure checkin-disclosure${submitting && ' is-collapsed'}" ${data({ checkinDisclosure: 'session-details', checkinCollapse: 'time' })}${submitting && html` inert aria-hidden="true"`}>
      <summary>${tx('时间详情', 'Time details')}</summary>
      <div>
        ${summaryRow(tx('开始时间', 'Started'), exerciseDateTime(startedAt))}
        ${summaryRow(tx('结束时间', 'Ended'), exerciseDateTime(endedAt ?? startedAt))}
        ${summaryRow(tx('打卡日期', 'Exercise date'), exerciseDate(startedAt))}
        <p class="muted ui-small">${tx('计入时长以审核结果为准', 'Credited time is subject to review')}</p>
      </div>
    </details>
  </section>`
}

/**
 * Used by the submission page and the too-short page alike, so the figure carries the same motion
 * name on both.
 */
const timer = (duration: number) =>
  html`<span class="num timer" ${data({ checkinMotion: 'timer' })}>${formatTimer(duration)}</span>`

/** Nothing to submit: the time doesn't suffice. */
const belowMinimum = (app: CheckinHost, session: LiveExercise) => html`<div class="checkin-finished">
    <header>${homeButton()}</header>
    <div class="run-title">
      <h1 class="headline-small">${tx('本次运动已结束', 'Exercise ended')}</h1>
      ${interactiveSportGlyph(session.details.sportType)}
    </div>
    <section class="finish-summary" ${data({ checkinMotion: 'summary' })}>
      ${timer(activeMs(session))}
      <p class="encouragement" data-end-encouragement>${endRewardText(0)}</p>
      <p class="muted">${tx(
        '运动时长未达到课程最低要求，本次不会生成打卡记录，也不会送交教师审核。',
        'The duration is below the course minimum. No check-in record or teacher review will be created.',
      )}</p>
    </section>
    ${checkinState(app).drafts.length > 0 && html`<section class="evidence">${draftListHtml(app, false, false)}</section>`}
    ${dock('checkin.returnHome', tx('返回打卡', 'Back to check-in'))}
  </div>`

/**
 * A bar with one main action; further is placed after that button, inside the same bar. The
 * submission page builds its own bar, since its button can be disabled and has the media status
 * above it.
 */
const dock = (action: string, label: string, further: Content = '') =>
  html`<div class="checkin-dock"><button type="button" class="primary-btn wide" ${data({ action })}>${label}</button>${further}</div>`

/**
 * Works from the summary stored with the submission, whose texts are printed as they are, and not
 * from a live session. The result has two roots, the message and the bar below it. Setting
 * pathLength to 24 makes the tick count as 24 units long whatever its geometry, so a dash
 * animation can use that number.
 */
export const renderSubmitted = (
  app: CheckinHost,
  { summary: done }: SubmittedExercise,
) => html`<div class="submitted">
    <span class="submit-success-circle" aria-hidden="true"><svg viewBox="0 0 24 24"><path data-success-check pathLength="24" d="M5.5 12.5l4.5 4.5 8.5-9"/></svg></span>
    <h1 class="headline-small">${tx('提交成功', 'Submitted')}</h1>
    <span class="num timer">${done.duration}</span>
    <p class="muted">${done.sportType} · ${done.creditType}</p>
    <p class="muted ui-small caption">${tx(
      '记录已提交，审核状态与计入时长请查看打卡记录。',
      'Record submitted. View check-in records for review status and credited time.',
    )}</p>
    ${mediaNotice(app)}
  </div>
  ${dock(
    'checkin.viewRecords',
    tx('查看打卡记录', 'View check-in records'),
    html`<button type="button" class="text-btn wide" ${data({ action: 'checkin.returnHome' })}>${tx('返回运动首页', 'Back to exercise home')}</button>`,
  )}`
