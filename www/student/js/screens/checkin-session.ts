/*
 * Starts, pauses, resumes, ends and discards the student's exercise, on the server in API mode and
 * on the device alone in local preview. Server work runs inside `change`, which lets one
 * transition through at a time and hands the work a check to repeat after its waits. Starting,
 * moving and finishing also go through `sent`, so a lost answer is settled by reading the session
 * back. Answers are written to the stored exercise with `persist`, and the catch block of each
 * flow picks the dialog. Once an exercise is finished it stays stored, until it is submitted or
 * discarded.
 */
import type { ExerciseSession } from '../../../../contracts/sports'
import { ApiError, isQualificationReached } from '../api'
import { tell } from '../api/call'
import { isApiError } from '../api/errors'
import {
  cancelServerSession,
  finishServerSession,
  getActiveSession,
  getServerSession,
  listMyRecords,
  pauseServerSession,
  resumeServerSession,
  startServerSession,
} from '../api/resources'
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import {
  checkinContext,
  checkinState,
  exerciseOf,
  exerciseScope,
  findCurrentCourse,
  isOpenSession,
  persist,
} from '../checkin/checkin-state'
import { courseSportSelection } from '../checkin/course-sport'
import { blockedReason } from '../checkin/readiness'
import { isSameSession, reconciliationError } from '../checkin/reconciliation'
import {
  type ExerciseDetails,
  isLive,
  isRunning,
  type LiveExercise,
  OTHER_SPORT_TYPE,
  pauseSession,
  restoreServerSession,
  resumeSession,
  sessionDurationMs,
  sessionKey,
  startSession,
} from '../checkin/session'
import { inTurn } from '../checkin/turns'
import { tx } from '../i18n'
import { html } from '../markup'
import { spinner } from '../ui'
import { conflictActions, openConflict } from './checkin-conflict'
import {
  followServer,
  offerLocalDiscard,
  restoreCheckinContinuity,
  settleSession,
} from './checkin-continuity'
import { dropEvidence } from './checkin-transfer'

// One change at a time

/** `inPlace` tells after every wait whether the student and the page are still the same. */
async function change(app: CheckinHost, work: (inPlace: () => boolean) => Promise<void>) {
  // `ui` is taken once, so the flags are cleared on the same object they were set on, even if the
  // page has changed by then.
  const ui = checkinState(app)
  if (ui.sessionTransitioning || !app.isWriteAllowed()) return app.render()
  const inPlace = checkinContext(app)
  // Set before the first wait, so a second press finds the flag and is turned away with a plain
  // render.
  ui.sessionTransitioning = true
  try {
    await work(inPlace)
  } finally {
    // Runs after a throw too; otherwise one failed change would block all later ones.
    Object.assign(ui, { sessionTransitioning: false, endingSession: false })
    if (inPlace()) app.render()
  }
}

/** Nobody said no: the change may have been made. */
const isUnanswered = (error: unknown) => !isApiError(error) || error.status >= 500

const isGone = (error: unknown) => isApiError(error, 404)

/** Sends a change; when its answer gets lost, the session itself tells what became of it. */
async function sent(
  change: Promise<ExerciseSession>,
  read: () => Promise<ExerciseSession>,
  isDone: (server: ExerciseSession) => boolean,
) {
  // Example: a finish request times out. If the read shows COMPLETED, that session is returned as
  // if the answer had come; if it is still IN_PROGRESS, the timeout error is thrown.
  try {
    return await change
  } catch (error) {
    // An API error below 500 is a real answer, so it is passed on without a read.
    if (!isUnanswered(error)) throw error
    // A 404 from the read settles the matter: there is no such session, so the first error stands.
    // Any other failure of the read leaves the outcome open and is wrapped, with the first error
    // as its reason.
    const server = await read().catch((further) => {
      throw isGone(further) ? error : new UnsettledError(error)
    })
    if (isDone(server)) return server
    throw error
  }
}

/** Not even the question what became of it was answered. */
class UnsettledError extends Error {
  /**
   * `reason` holds the error of the change itself, not that of the read that followed, because
   * that is the one to show the student.
   */
  constructor(readonly reason: unknown) {
    super('Outcome unknown')
  }
}

function tellFailure(app: CheckinHost, error: unknown, title: string) {
  if (!(error instanceof UnsettledError)) return apiFailureDialog(app, error, title)
  // The dialog has to be opened first, since the next line keeps whatever `app.state.dialog` holds
  // as the notice of the unsettled change.
  apiFailureDialog(app, error.reason, title)
  checkinState(app).unsettled = { nextRead: 0, notice: app.state.dialog }
}

// Start

/** What is chosen on the preparation page, as the exercise keeps it. */
export function chosenDetails(app: CheckinHost): ExerciseDetails {
  const { creditType, generalSportType, generalCustomSportName } = checkinState(app).setup
  if (creditType === 'course') {
    // A course check-in ignores the sport chosen for general exercise. Without a current course,
    // or with a name that yields no sport, it falls back to `OTHER_SPORT_TYPE` and no custom name.
    const course = findCurrentCourse(app.state.workspace)
    const sport = course && courseSportSelection(course.name)
    return {
      creditType,
      sportType: sport?.sportType ?? OTHER_SPORT_TYPE,
      customSportName: sport?.customSportName ?? null,
      description: '',
    }
  }
  // A custom name counts for the "other" type alone. One of blanks trims to an empty string and
  // becomes null, so a name left over from an earlier choice isn't sent along.
  const isOther = generalSportType === OTHER_SPORT_TYPE
  return {
    creditType,
    sportType: generalSportType,
    customSportName: (isOther && generalCustomSportName.trim()) || null,
    description: '',
  }
}

function start(app: CheckinHost) {
  if (checkinState(app).sessionTransitioning || !app.isWriteAllowed()) return
  if (blockedReason(app) !== null) return app.render()
  const details = chosenDetails(app)
  // Acknowledging the reminder calls `start` again from the top, so the checks above are repeated
  // and the details are read anew.
  if (!app.overlay.healthReminderAck) return showHealthReminder(app)

  if (app.isApiMode()) return startOnServer(app, details)
  if (app.isLocalPreview()) {
    persist(app, startSession(details))
    return app.render()
  }
  // Neither signed in to the API nor in preview: the missing session is reported without sending a
  // request.
  apiFailureDialog(app, new ApiError(401, { code: 'AUTH_SESSION_REQUIRED' }), cannotStart())
}

const cannotStart = () => tx('无法开始运动', 'Cannot start')

const showHealthReminder = (app: CheckinHost) =>
  app.showDialog({
    title: tx('健康安全提醒', 'Health and safety reminder'),
    body: tx(
      '请根据自身身体状况适量运动。如感不适应立即停止，必要时及时就医。',
      'Exercise within your limits. Stop immediately if you feel unwell and seek medical help when necessary.',
    ),
    dismissible: false,
    buttons: [{ label: tx('我知道了', 'Got it'), action: 'checkin.ackHealth' }],
  })

const startOnServer = (app: CheckinHost, details: ExerciseDetails) =>
  change(app, async (inPlace) => {
    app.render()
    await settleSession(app) // the last start may have arrived after all
    // Read after the wait above, so that a session the workspace has gained by then is restored
    // instead of a second one being started.
    const restores = app.state.workspace.activeServerSession
    try {
      const server = restores ? await readKnown(app, restores) : await startNew(app)
      if (!inPlace()) return
      persist(app, restoreServerSession(server, details))
      followServer(app, server)
      await restoreCheckinContinuity(app, inPlace)
    } catch (error) {
      if (!inPlace()) return
      // The order matters. A failed restore has changed nothing on the server, so it gets a plain
      // dialog; the cases below belong to a new start, and just the last of them can leave an
      // unsettled outcome behind.
      if (restores) apiFailureDialog(app, error, tx('无法恢复运动', 'Cannot restore exercise'))
      else if (isQualificationReached(error)) showQualified(app)
      else if (isApiError(error, 409) && error.code === 'SESSION_ALREADY_ACTIVE') openConflict(app, error)
      else tellFailure(app, error, cannotStart())
    }
  })

/** The session that the workspace knows, as it is now. Whatever else the server says is known from here on. */
async function readKnown({ state }: CheckinHost, known: ExerciseSession) {
  const { workspace } = state
  try {
    const server = await getActiveSession()
    // Stored before the ids are compared. If the workspace knew session A and the server answers
    // with B, this try ends in the conflict below, but the next start finds B in the workspace and
    // restores it.
    workspace.activeServerSession = server
    if (server.id === known.id) return server
  } catch (error) {
    // With the entry cleared, the next start creates a new session instead of asking for the old
    // one again.
    if (isGone(error)) workspace.activeServerSession = null
    throw error
  }
  throw new ApiError(409, { code: 'SESSION_VERSION_CONFLICT' })
}

function startNew({ state }: CheckinHost) {
  const { workspace } = state
  // The current course comes first; failing that, the first course that has an enrollment id.
  const enrollmentId =
    findCurrentCourse(workspace)?.enrollmentId ??
    workspace.courses.find((course) => course.enrollmentId)?.enrollmentId
  // This function isn't async, but it is called inside the caller's try block, so the throw still
  // ends up in its catch.
  if (!enrollmentId) throw new ApiError(400, { code: 'NO_ENROLLMENT' })
  // A start has no session id to ask for yet, so a lost answer is looked up through the active
  // session, which counts as success when it is open.
  return sent(startServerSession(enrollmentId), getActiveSession, isOpenSession)
}

const showQualified = (app: CheckinHost) =>
  app.showDialog({
    title: tx('已达到合格时长', 'Qualifying hours reached'),
    body: tx(
      '已达到合格打卡时长，无需继续打卡。',
      'You have reached the qualifying hours. No further check-ins are needed.',
    ),
    buttons: [{ label: tx('我知道了', 'Got it'), action: 'dialog.close' }],
  })

// Pause and go on

const moves = {
  pause: {
    from: 'active',
    here: pauseSession<LiveExercise>,
    there: pauseServerSession,
    status: 'PAUSED',
    // A function, so the text is chosen when the failure happens and not when the module loads.
    failed: () => tx('暂停失败', 'Pause failed'),
  },
  resume: {
    from: 'paused',
    here: resumeSession<LiveExercise>,
    there: resumeServerSession,
    status: 'IN_PROGRESS',
    failed: () => tx('继续失败', 'Resume failed'),
  },
} as const

/** Shows at once; the server's answer then sets the time, and a refusal takes it back. */
function move(app: CheckinHost, kind: keyof typeof moves) {
  const { from, here, failed } = moves[kind]
  const before = exerciseOf(app)
  // A second press finds the phase already changed and does nothing.
  if (!isLive(before) || before.phase !== from) return
  // Without a server session the move is made on the device, and just in local preview.
  if (!app.isApiMode() || !before.serverId) {
    if (!app.isLocalPreview()) return
    persist(app, here(before))
    return app.render()
  }
  return change(app, async (inPlace) => {
    // While the request is out, the stored exercise may be replaced by another one. Then neither
    // the answer nor the rollback may be written over it.
    const isStill = () => inPlace() && sessionKey(exerciseOf(app)) === before.serverId
    // `before` itself stays unmodified, since it is what a refusal puts back.
    persist(app, { ...here(before), isChanging: true })
    app.render()
    try {
      const server = await moveOnServer(before, kind)
      if (!inPlace()) return
      // The throw lands in the catch below, where `isStill()` is false as well, so the other
      // exercise is left alone and just the error is shown.
      if (!isStill()) throw reconciliationError()
      // The session may have been finished on another device. Then there is nothing left to pause
      // or resume, and its end is adopted here.
      if (server.status === 'COMPLETED') takeEndOver(app, server, inPlace)
      else followServer(app, server)
    } catch (error) {
      if (!inPlace()) return
      // The rollback comes before the dialog, so the page behind it shows the phase from before
      // the press.
      if (isStill()) persist(app, before)
      if (isGone(error)) offerLocalDiscard(app)
      else tellFailure(app, error, failed())
    }
  })
}

/** Another device may have moved the session: then its newer version counts, and the change is sent once more. */
async function moveOnServer(session: LiveExercise, kind: keyof typeof moves) {
  const { there, status } = moves[kind]
  const id = session.serverId!
  // Reads go through `sameSession`, so a session that was cancelled meanwhile surfaces as a 404
  // and leads to the offer to discard it here.
  const read = async () => sameSession(session, await getServerSession(id))
  const send = (version: number) => sent(there(id, version), read, (server) => server.status === status)
  try {
    return await send(session.serverVersion!)
  } catch (error) {
    // A 409 means our version is outdated. Example: we send a pause with version 4 while the
    // server is at 6. If the session is already PAUSED or COMPLETED, it is returned as it is;
    // otherwise the pause is sent again with 6. A second 409 goes to the caller.
    if (!isApiError(error, 409)) throw error
    const server = await read()
    return server.status === status || server.status === 'COMPLETED' ? server : send(server.version)
  }
}

/** A cancelled session is as gone as one that the server doesn't know. */
function sameSession(session: LiveExercise, server: ExerciseSession) {
  // Identity is checked before status, so an answer about another session is never taken as news
  // about this one.
  if (!isSameSession(session, server)) throw reconciliationError()
  if (server.status === 'CANCELLED') throw new ApiError(404, { code: 'SESSION_NOT_FOUND' })
  return server
}

// The end

function requestFinish(app: CheckinHost, event: Event) {
  const ui = checkinState(app)
  const session = exerciseOf(app)
  if (ui.sessionTransitioning || !isRunning(session)) return

  const minimum = app.state.workspace.creditPolicy?.minCreditThresholdMinutes
  // A missing threshold, a fraction or a value outside 1 to 1440 counts as no threshold, and then
  // no exercise is called too short.
  const hasMinimum = Number.isInteger(minimum) && minimum! >= 1 && minimum! <= 1440
  // With a threshold of 30 the limit is 1,800,000 ms: 29 min 59 s (1,799,000 ms) is short, exactly
  // 30 minutes is not.
  const isShort = hasMinimum && sessionDurationMs(session) < minimum! * 60_000
  const slideComplete = event.type === 'checkin-slide-complete'
  // A completed slide is confirmation enough and ends the exercise without a dialog, unless it is
  // too short to count; then the student is still asked.
  if (slideComplete && !isShort) return void finishSession(app, session)

  // Counts up with each question, so every dialog gets a `motionId` of its own, even for the same
  // exercise.
  ui.endDialogSequence = (ui.endDialogSequence ?? 0) + 1
  app.showDialog({
    motion: 'checkin-end',
    motionId: String(ui.endDialogSequence),
    sessionKey: sessionKey(session),
    slideComplete,
    title: tx('你确定要结束本次运动吗？', 'End this exercise session?'),
    body: isShort
      ? tx(
          `当前预计时长未达课程 ${minimum} 分钟门槛，结束后不会形成打卡记录或送交教师审核。`,
          `The estimated duration is below the course threshold of ${minimum} minutes and will not create a check-in record or enter teacher review.`,
        )
      : '',
    buttons: [
      { label: tx('取消', 'Cancel'), action: 'dialog.close' },
      { label: tx('确认结束', 'End exercise'), action: 'checkin.confirmFinish' },
    ],
  })
}

/** `automatic`: the longest time seems to be over, by a clock that may have been put forward. */
export function finishSession(app: CheckinHost, session: LiveExercise, { automatic = false } = {}) {
  const { serverId } = session
  if (!app.isApiMode() || !serverId) {
    if (!app.isLocalPreview()) return
    complete(app, session, null)
    return app.render()
  }
  return change(app, async (inPlace) => {
    const ui = checkinState(app)
    // Set inside `change`, which also resets it when the work ends, whether that succeeds or not.
    ui.endingSession = true
    app.render()
    const read = async () => sameSession(session, await getServerSession(serverId))
    try {
      let server = await read()
      if (!inPlace()) return
      // Without a maximum from the server the limit is infinite, so an automatic end is not
      // carried out while the session is open. With a maximum of 7200 and 7100 seconds counted by
      // the server, this device is ahead: the server's time is taken over and the exercise goes
      // on.
      const maximum = server.maximumDurationSeconds ?? Number.POSITIVE_INFINITY
      if (automatic && isOpenSession(server) && server.actualDurationSeconds < maximum) {
        followServer(app, server)
        ui.nextAutoEndAttempt = 0
        return
      }
      const endedElsewhere = server.status === 'COMPLETED'
      const isCompleted = ({ status }: ExerciseSession) => status === 'COMPLETED'
      if (!endedElsewhere) {
        // Sent with the version just read and not the stored one, so changes made on another
        // device don't cause a conflict here.
        server = await sent(finishServerSession(serverId, server.version), read, isCompleted)
      }
      if (!inPlace()) return
      // Fetched again because the stored exercise may have changed during the waits. It must still
      // be running and be the same session before the end is written to it.
      const current = exerciseOf(app)
      if (!isCompleted(server) || !isRunning(current) || !isSameSession(current, server)) {
        throw reconciliationError()
      }
      if (endedElsewhere) takeEndOver(app, server, inPlace)
      else complete(app, current, server)
    } catch (error) {
      if (!inPlace()) return
      // The lost outcome isn't recorded as unsettled here: the next press begins by reading the
      // session, and so finds out whether it was finished.
      if (isGone(error)) offerLocalDiscard(app)
      else apiFailureDialog(app, reasonOf(error), tx('结束运动失败', 'Could not end the session'))
    }
  })
}

/** Whoever ended it elsewhere may have submitted it too. */
function takeEndOver(app: CheckinHost, server: ExerciseSession, inPlace: () => boolean) {
  // `complete` empties the workspace's active session, so it has to run before the server is asked
  // again.
  complete(app, exerciseOf(app) as LiveExercise, server)
  checkinState(app).asksServerAgain = true
  // Not awaited, so the transition can end right away. `change` may have rendered by the time this
  // finishes, hence the render of its own.
  void restoreCheckinContinuity(app, inPlace).then(() => inPlace() && app.render())
}

const reasonOf = (error: unknown) => (error instanceof UnsettledError ? error.reason : error)

function complete(app: CheckinHost, session: LiveExercise, server: ExerciseSession | null) {
  // Stopped first, so the duration measured on the device below is that of an exercise at rest.
  const ended = pauseSession(session)
  // The server's figures win where there are any: 1830 seconds become 1,830,000 ms. Without a
  // usable end time `Date.parse` gives NaN, and the device's present time is used.
  persist(app, {
    ...ended,
    phase: 'finished',
    endedAt: Date.parse(server?.endedAt ?? '') || Date.now(),
    activeDurationMillis: server ? server.actualDurationSeconds * 1000 : sessionDurationMs(ended),
    serverActualDurationSeconds: server?.actualDurationSeconds ?? null,
    serverVersion: server?.version ?? ended.serverVersion,
  })
  // A fresh object, so errors or validation marks of an earlier exercise don't carry over.
  checkinState(app).finish = { submitting: false }
  app.state.workspace.activeServerSession = null
}

/** The exercise that the open question is about, unless another tab has ended it since and may have begun anew. */
function askedAbout(app: CheckinHost) {
  // The dialog carries the key of the exercise it was opened for. If the stored one has another
  // key, the confirmation no longer applies and null is returned.
  const session = exerciseOf(app)
  return isLive(session) && app.state.dialog?.sessionKey === sessionKey(session) ? session : null
}

// Giving it up

const askToAbandon = (app: CheckinHost) =>
  app.showDialog({
    sessionKey: sessionKey(exerciseOf(app)),
    title: tx('放弃待提交记录？', 'Discard pending record?'),
    body: tx(
      '放弃后不再恢复这次待提交记录，并清理本机凭证。服务器运动事实仍保留。',
      'Discard this pending submission and clear local proof. The server retains the exercise history.',
    ),
    buttons: [
      { label: tx('取消', 'Cancel'), action: 'dialog.close' },
      { label: tx('确认放弃', 'Discard'), action: 'checkin.abandonConfirm' },
    ],
  })

/**
 * `onlyHere` skips the server request and clears just what this device holds.
 */
const abandon = (app: CheckinHost, onlyHere: boolean) =>
  change(app, async (inPlace) => {
    const session = askedAbout(app)
    const { dialog } = app.state
    if (checkinState(app).finish.submitting) return
    if (!session) {
      app.state.dialog = null
      return
    }
    const busy = html`${spinner(18)}${tx('正在放弃…', 'Discarding…')}`
    // The same dialog stays open with a single button that does nothing, so it can be neither
    // closed nor confirmed again during the wait.
    app.showDialog({ ...dialog!, dismissible: false, buttons: [{ label: busy, action: 'checkin.noop' }] })
    try {
      // Submitting takes its turn under the same name, so one session is never discarded and
      // submitted at the same time.
      await inTurn(`submit.${session.serverId}`, async () => {
        if (!isLive(exerciseOf(app))) return // another tab has just sent it
        // The server comes first: if it refuses, the throw skips the lines below and both evidence
        // and exercise stay on the device.
        if (app.isApiMode() && session.serverId && !onlyHere) await discardOnServer(session)
        if (!inPlace()) return
        // The scope is worked out before `persist` removes the exercise it is derived from.
        void dropEvidence(app, exerciseScope(app))
        persist(app, null)
      })
    } catch (error) {
      if (!inPlace()) return
      return apiFailureDialog(app, error, tx('放弃未完成，请重试', 'Discard incomplete; retry'))
    }
    if (!inPlace()) return
    Object.assign(app.state, { dialog: null })
    app.state.workspace.activeServerSession = null
    await restoreCheckinContinuity(app, inPlace)
  })

async function discardOnServer({ phase, serverId, serverVersion }: LiveExercise) {
  const reason = 'student discarded'
  // A session that hasn't ended is cancelled. A finished one can't be undone that way, so its
  // draft record is discarded instead.
  if (phase !== 'finished') return void (await cancelServerSession(serverId!, serverVersion!, reason))
  const record = (await listMyRecords()).find(({ sessionId }) => sessionId === serverId)
  // Without a record, or with one past DRAFT, there is nothing to discard on the server, and the
  // caller goes on to clear the device.
  if (record?.status !== 'DRAFT') return
  await tell('POST /exercise-records/:id/discard', {
    params: { id: record.id },
    body: { expectedVersion: record.version, reason },
  }).catch((error) => {
    // This refusal is let through so that the exercise can still be cleared here; any other error
    // stops the discard.
    if (!isApiError(error) || error.code !== 'EXERCISE_RECORD_DURATION_NOT_CREDITABLE') throw error
  })
}

export const sessionActions: CheckinActions = {
  ...conflictActions,
  'checkin.start': start,
  'checkin.ackHealth'(app) {
    // Recorded before `start` runs again, which would otherwise show the reminder once more.
    app.overlay.healthReminderAck = true
    app.saveOverlay()
    app.state.dialog = null
    return start(app)
  },
  'checkin.pause': (app) => move(app, 'pause'),
  'checkin.resume': (app) => move(app, 'resume'),
  'checkin.requestFinish': (app, _element, event) => requestFinish(app, event),
  'checkin.confirmFinish'(app) {
    // Must come before the dialog is cleared, because the comparison needs the dialog's session
    // key.
    const session = askedAbout(app)
    app.state.dialog = null
    return isRunning(session) ? finishSession(app, session) : app.render()
  },
  'checkin.abandon': askToAbandon,
  'checkin.abandonConfirm': (app, element) => abandon(app, element.dataset.value === 'device'),
}
