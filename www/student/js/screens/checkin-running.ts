/*
 * Draws the screen of an exercise in progress from the session, the check-in state and the open
 * dialog, and changes none of them. The phase decides the controls: while the exercise runs there
 * is a pause button, while it is paused a resume button and the slider that ends it. Presses are
 * passed on as action names, so the effects happen elsewhere and come back through the next
 * render.
 */
import { exerciseProgressHtml } from '../checkin/checkin-experience'
import type { CheckinHost } from '../checkin/checkin-host'
import {
  creditTypeLabel,
  figure,
  homeButton,
  interactiveSportGlyph,
  sportLabel,
} from '../checkin/checkin-labels'
import { checkinState } from '../checkin/checkin-state'
import { estimatedMinutes } from '../checkin/credit-estimate'
import { controlGlyphPaths } from '../checkin/motion/checkin-motion-loader'
import { slideEndHtml } from '../checkin/motion/checkin-slide-end'
import { formatTimer, type LiveExercise, sessionDurationMs, sessionKey } from '../checkin/session'
import { tx } from '../i18n'
import { html } from '../markup'
import { data } from '../shell/attributes'
import { statusBadge } from '../ui'
import { evidenceSectionHtml } from './checkin-evidence'

/** The exercise while it runs or rests: its time, its evidence, one next step. */
export const renderRunning = (app: CheckinHost, session: LiveExercise) => html`<header>
    ${homeButton()}<span class="ui-grow"></span>${statusBadge(creditTypeLabel(session.details.creditType))}
  </header>
  <div class="run-title">
    <h1 class="headline-small" ${data({ checkinMotion: 'sport' })}>${sportLabel(session.details)}</h1>
    ${interactiveSportGlyph(session.details.sportType)}
  </div>
  ${timerPanel(app, session)}
  ${evidenceSectionHtml(app, false)}
  ${controls(app, session)}`

function timerPanel(app: CheckinHost, session: LiveExercise) {
  const paused = session.phase === 'paused'
  // One duration feeds the clock, the progress bar and the estimate, so the three agree within a
  // render.
  const duration = sessionDurationMs(session)
  const { maximumDurationSeconds: maximum } = session
  const minimum = app.state.workspace.creditPolicy?.minCreditThresholdMinutes
  // 3600 seconds show as 60. A maximum that is missing, fractional or not above zero shows a dash
  // instead of a limit.
  const limit = Number.isInteger(maximum) && maximum! > 0 ? Math.round(maximum! / 60) : '—'
  return html`<section class="timer-panel${paused && ' is-paused'}" aria-label="${tx('运动数据', 'Exercise metrics')}">
    <p class="status" ${data({ checkinMotion: 'timer-status' })}>${paused ? tx('计时已暂停', 'Timer paused') : tx('有效运动时长', 'Active exercise time')}</p>
    <span class="num timer" role="timer" data-timer-value ${data({ checkinMotion: 'timer' })}>${formatTimer(duration)}</span>
    ${exerciseProgressHtml(duration, minimum, maximum)}
    <div class="run-metrics">
      <div>${figure(estimatedMinutes(app, duration), html`data-timer-hours ${data({ checkinNumber: 'credit' })}`)}<span>${tx('预计计入', 'Estimated credit')}</span></div>
      <div>${figure(limit)}<span>${tx('自动结束上限', 'Automatic end limit')}</span></div>
    </div>
    <p class="fine">${tx('计入时长以审核结果为准', 'Credited time is subject to review')}</p>
  </section>`
}

function controls(app: CheckinHost, session: LiveExercise) {
  const { sessionTransitioning: busy, endingSession } = checkinState(app)
  const { dialog } = app.state
  const paused = session.phase === 'paused'
  // The key ties the question to this exercise: an end dialog that belongs to another session must
  // not lock the slider.
  const asking = dialog?.motion === 'checkin-end' && dialog.sessionKey === sessionKey(session)
  // The slider is locked during a synchronization and while the question is open, so the end can't
  // be asked for twice. confirming needs both the open question and its slideComplete mark.
  const slide = {
    disabled: busy || asking,
    pending: Boolean(endingSession),
    confirming: asking && Boolean(dialog.slideComplete),
  }
  // The slider is drawn in the paused phase alone, so an exercise has to be paused before it can
  // be ended from here.
  return html`<div class="checkin-dock">
    <div class="checkin-session-controls">
      ${primaryControl(paused, busy)}
      ${paused && slideEndHtml(slide)}
    </div>
    <p class="hint" id="checkin-end-hint">${hint(paused, busy)}</p>
  </div>`
}

/** One button that changes its meaning: it keeps its id, and with it the keyboard's place. */
const primaryControl = (paused: boolean, busy: boolean) =>
  html`<button type="button" class="primary-btn" id="checkin-primary-control" ${data({
    action: paused ? 'checkin.resume' : 'checkin.pause',
    checkinMotion: 'control-primary',
  })} aria-label="${paused ? tx('继续运动', 'Continue exercise') : tx('暂停运动', 'Pause exercise')}"${busy && ' disabled'}>
    <svg class="icon" width="24" height="24" viewBox="0 0 24 24" fill="currentColor" data-checkin-control-icon aria-hidden="true">${controlGlyphPaths(paused).map((path) => html`<path d="${path}"/>`)}</svg>
    <span data-control-label>${paused ? tx('继续', 'Resume') : tx('暂停运动', 'Pause')}</span>
  </button>`

/**
 * A running synchronization comes before the phase, since the controls are disabled then and their
 * instructions would mislead. The status role lets screen readers announce it.
 */
function hint(paused: boolean, busy: boolean) {
  if (busy) {
    return html`<span role="status">${tx('正在同步运动状态…', 'Synchronizing exercise state…')}</span>`
  }
  return paused
    ? tx('滑到最右侧松手结束，中途松开取消', 'Slide all the way right and release to end')
    : tx('暂停后可继续或结束本次运动', 'Pause to resume or end this exercise')
}
