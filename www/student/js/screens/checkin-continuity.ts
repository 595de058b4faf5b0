import type { ExerciseSession } from '../../../../contracts/sports'
import { isApiError } from '../api/errors'
import { getActiveSession, getServerSession } from '../api/resources'
import { reconcileRecordDraftMedia } from '../api/uploads'
import type { CheckinHost } from '../checkin/checkin-host'
import {
  accountId,
  checkinContext,
  checkinState,
  draftScope,
  exerciseOf,
  isOpenSession,
  persist,
} from '../checkin/checkin-state'
import { loadProofDrafts, type ProofDraft } from '../checkin/media/checkin-drafts'
import { reconcileAuthoritativeSession, reconciliationError } from '../checkin/reconciliation'
import { isRunning, type LiveExercise, sessionKey } from '../checkin/session'
import { tx } from '../i18n'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import { addDraftFromFile } from './checkin-add-photo'
import { completeSubmission, recordOf } from './checkin-submission'
import { followEvidence, takeUpFound } from './checkin-transfer'

const SETTLE_MS = 4000

/** An answer tells the time once; later it would turn the clock back. */
const used = new WeakSet<ExerciseSession>()

/** The exercise goes on from what the server answered. */
export function followServer(app: CheckinHost, server: ExerciseSession) {
  const session = exerciseOf(app)
  if (!isRunning(session)) throw reconciliationError()
  persist(app, reconcileAuthoritativeSession(session, server))
  app.state.workspace.activeServerSession = server
  used.add(server)
}

/** The same for a mere read, which may be older than the last change here. True when it was news. */
function takeOver(app: CheckinHost, server: ExerciseSession) {
  const session = exerciseOf(app)
  if (!isRunning(session) || session.serverId !== server.id || !isOpenSession(server)) return false
  const isOld = server.version < (session.serverVersion ?? 0) || checkinState(app).sessionTransitioning
  if (isOld || used.has(server)) return false
  followServer(app, server)
  // The change may still be on its way to the server: ask once more.
  if (session.isChanging) {
    checkinState(app).unsettled = { nextRead: performance.now() + SETTLE_MS / 2, notice: null }
  }
  return true
}

/** Puts the exercise and its evidence together again: after a load of the workspace, and in another scope. */
export async function restoreCheckinContinuity(app: CheckinHost, current: () => boolean = () => true) {
  if (!current()) return
  const { activeServerSession } = app.state.workspace
  if (activeServerSession) takeOver(app, activeServerSession)

  const owner = accountId(app)
  const ui = checkinState(app)
  const scope = draftScope(app)
  if (!owner) return
  const inPlace = checkinContext(app)
  const holds = () => current() && inPlace() && ui.draftScope === scope
  if (ui.draftScope === scope) {
    await followEvidence(app)
    if (ui.asksServerAgain && holds()) await askServerForEvidence(app, scope, holds)
    return
  }

  revokeTransientBlobUrls(ui.drafts)
  Object.assign(ui, {
    drafts: [],
    proofSubmissionIntent: null,
    captureError: null,
    mediaNotice: null,
    draftScope: scope,
    restoringDrafts: true,
  })
  try {
    const kept = await loadProofDrafts(owner, scope)
    if (!holds()) return revokeTransientBlobUrls(kept)
    await addKept(app, kept)
  } catch {
    if (!holds()) return
    ui.captureError = tx(
      '无法读取本机保存的凭证，请保持此页面并重试。',
      'Cannot read saved proof on this device. Keep this page open and retry.',
    )
    ui.draftScope = null
  } finally {
    if (current()) ui.restoringDrafts = false
  }
  await askServerForEvidence(app, scope, holds)
}

async function askServerForEvidence(app: CheckinHost, scope: string, holds: () => boolean) {
  const session = exerciseOf(app)
  checkinState(app).asksServerAgain = false
  if (app.isApiMode() && session?.phase === 'finished' && session.serverId === scope) {
    await restoreServerEvidence(app, session, holds)
  }
}

async function addKept(app: CheckinHost, kept: ProofDraft[]) {
  const ui = checkinState(app)
  for (const draft of kept) {
    if (ui.drafts.some(({ id }) => id === draft.id)) revokeTransientBlobUrls(draft)
    else ui.drafts.push(draft)
  }
  for (const { id, blob, normalizationPending, capturedDurationSeconds } of kept) {
    if (!normalizationPending || !blob) continue
    await addDraftFromFile(app, blob, 'video', capturedDurationSeconds, id)
  }
}

/** What reached the server before a reload is not asked for again. */
async function restoreServerEvidence(app: CheckinHost, session: LiveExercise, holds: () => boolean) {
  const ui = checkinState(app)
  ui.mediaNotice = null // it may say that the last look failed
  const sessionId = session.serverId!
  const isStill = () => holds() && draftScope(app) === sessionId
  try {
    const record = await recordOf(sessionId)
    if (!record || !isStill()) return
    if (record.status !== 'DRAFT') return await completeSubmission(app, session, record)
    const known = ui.drafts
    const { drafts, restored } = await reconcileRecordDraftMedia(record.id, sessionId, known)
    if (!isStill()) return
    takeUpFound(ui, known, drafts)
    if (restored > 0) {
      ui.mediaNotice = tx(
        '已恢复服务器保存的凭证，请核对后提交；未上传的素材仍需补充。',
        'Uploaded proof restored. Review it before submitting; add any missing local-only proof.',
      )
    }
  } catch {
    if (!isStill()) return
    ui.mediaNotice = tx(
      '暂时无法恢复服务器凭证，请保持页面打开后重试。',
      'Server proof could not be restored. Keep this page open and retry.',
    )
    ui.asksServerAgain = true
  }
}

/** Asks the server how the exercise stands. Without an answer everything stays: a cut line ends no run. */
export async function resumeCheckinContinuity(app: CheckinHost) {
  const { state } = app
  const session = exerciseOf(app)
  if (!state.authenticated || state.isLoading || !app.isApiMode()) return
  void followEvidence(app).then(() => app.render())
  if (!isRunning(session) || !session.serverId) return
  const inPlace = checkinContext(app)
  try {
    const server = await getServerSession(session.serverId)
    if (!inPlace()) return
    if (takeOver(app, server) && exerciseOf(app)?.phase !== session.phase) app.render()
    else if (server.status === 'CANCELLED' && !state.dialog) offerLocalDiscard(app)
  } catch {
    // The next return to the page asks again.
  }
}

/** After a change without an answer: finds out what became of it, and takes back what was said too early. */
export async function settleSession(app: CheckinHost) {
  const ui = checkinState(app)
  const { unsettled } = ui
  if (!unsettled) return
  unsettled.nextRead = performance.now() + SETTLE_MS
  const before = exerciseOf(app)
  const inPlace = checkinContext(app)
  try {
    const server =
      isRunning(before) && before.serverId
        ? await getServerSession(before.serverId)
        : await getActiveSession()
    if (!inPlace() || ui.unsettled !== unsettled) return
    ui.unsettled = null
    const arrived = isRunning(before)
      ? takeOver(app, server) && exerciseOf(app)?.phase !== before.phase
      : isOpenSession(server)
    if (!arrived) return
    app.state.workspace.activeServerSession = server
    if (unsettled.notice && app.state.dialog === unsettled.notice) app.state.dialog = null
    app.render()
  } catch (error) {
    if (isApiError(error) && error.status < 500 && ui.unsettled === unsettled) ui.unsettled = null
  }
}

/** The server has ended the exercise without a result: only this device still holds it. */
export function offerLocalDiscard(app: CheckinHost) {
  app.showDialog({
    sessionKey: sessionKey(exerciseOf(app)),
    title: tx('本次运动已被取消', 'This exercise was cancelled'),
    body: tx(
      '服务器上已没有这次进行中的运动，可能已在其他设备取消。放弃后只清理本机的计时和凭证，即可重新开始。',
      'The server no longer has this exercise; it may have been cancelled on another device. Discarding only clears the timer and proof on this device, so that you can start again.',
    ),
    buttons: [
      { label: tx('取消', 'Cancel'), action: 'dialog.close' },
      { label: tx('确认放弃', 'Discard'), action: 'checkin.abandonConfirm', args: { value: 'device' } },
    ],
  })
}
