/*
 * Keeps a running exercise up to date once a second. checkinTick first compares the clocks and
 * rereads an unsettled session when that is due; for an active exercise it then resumes after a
 * clock jump, ends it when its time is up and writes the new figures into the page. The reading in
 * last carries over from tick to tick.
 */
import { refreshExerciseProgress, write } from '../checkin/checkin-experience'
import type { CheckinHost } from '../checkin/checkin-host'
import { checkinState, exerciseOf } from '../checkin/checkin-state'
import { estimatedMinutes } from '../checkin/credit-estimate'
import { updateCheckinNumber } from '../checkin/motion/checkin-motion-loader'
import { formatTimer, type LiveExercise, sessionDurationMs, shouldAutoEnd } from '../checkin/session'
import { resumeCheckinContinuity, settleSession } from './checkin-continuity'
import { finishSession } from './checkin-session'

const AUTO_END_GAP = 15_000
const JUMP = 5000

const clocks = () => ({ wall: Date.now(), steady: performance.now() })
let last = clocks()

/** Somebody set the phone's clock, or it slept: what ran meanwhile, only the server knows. */
function hasJumped() {
  const now = clocks()
  // Setting the clock an hour ahead between two ticks gives 3,601,000 ms of wall time against
  // 1,000 steady, a drift of 3,600,000. Setting it back counts too, through Math.abs.
  const drift = now.wall - last.wall - (now.steady - last.steady)
  last = now
  return Math.abs(drift) > JUMP
}

/** Once a second. It writes into the page as it stands, so that a playing video and typing go on. */
export function checkinTick(app: CheckinHost) {
  // Asked before the early returns, so that last stays fresh while no exercise runs and an old
  // clock change isn't blamed on a new one.
  const jumped = hasJumped()
  if (!app.state.authenticated) return
  const unsettled = app.ui.checkin?.unsettled
  if (unsettled && performance.now() >= unsettled.nextRead) void settleSession(app)

  const session = exerciseOf(app)
  if (session?.phase !== 'active') return
  if (jumped) void resumeCheckinContinuity(app)
  endWhenDue(app, session)
  showTime(app, session)
}

function endWhenDue(app: CheckinHost, session: LiveExercise) {
  if (!shouldAutoEnd(session)) return
  const ui = checkinState(app)
  const now = performance.now()
  if (ui.sessionTransitioning || now < (ui.nextAutoEndAttempt ?? 0)) return
  // Set before the call, so the next tick doesn't try again: an attempt at 40,000 ms holds off
  // others until 55,000.
  ui.nextAutoEndAttempt = now + AUTO_END_GAP
  void finishSession(app, session, { automatic: true })
}

function showTime(app: CheckinHost, session: LiveExercise) {
  const { _viewport: viewport, state } = app
  if (!viewport) return
  const duration = sessionDurationMs(session)
  const time = formatTimer(duration)
  const minimum = state.workspace.creditPolicy?.minCreditThresholdMinutes
  refreshExerciseProgress(viewport, duration, minimum, session.maximumDurationSeconds)
  for (const timer of viewport.querySelectorAll('[data-timer-value], [data-dashboard-duration]')) {
    write(timer, time)
  }
  updateCheckinNumber(viewport.querySelector('[data-timer-hours]'), estimatedMinutes(app, duration))
}
