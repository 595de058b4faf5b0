import type { CheckinHost } from '../checkin/checkin-host'
import { homeButton } from '../checkin/checkin-labels'
import { formatTimer, type LiveExercise, type SubmittedExercise } from '../checkin/session'
import { tx } from '../i18n'
import { html } from '../markup'
import { checkinMediaStatus, evidenceSectionHtml } from './checkin-evidence'

/** The page on which an ended exercise is described and submitted. */
export const renderFinished = (app: CheckinHost, session: LiveExercise) => html`<div class="checkin-finished">
  <header>${homeButton()}</header>
  <h1 class="headline-small">${tx('完成记录', 'Complete your record')}</h1>
  <span class="num timer" data-checkin-motion="timer">${formatTimer(session.activeDurationMillis ?? session.accumulatedMs)}</span>
 ${evidenceSectionHtml(app, true)}${checkinMediaStatus(app)}
  <button type="button" class="text-btn discard" data-action="checkin.abandon">${tx('放弃本次记录', 'Discard this record')}</button>
</div>`

export const renderSubmitted = (_app: CheckinHost, { summary }: SubmittedExercise) =>
  html`<div class="submitted"><span class="num timer">${summary.duration}</span></div>`
