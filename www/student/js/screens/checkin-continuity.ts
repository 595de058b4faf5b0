import type { ExerciseSession } from '../../../../contracts/sports'
import { getServerSession, listMyRecords } from '../api/resources'
import { reconcileRecordDraftMedia } from '../api/uploads'
import { loadProofDrafts } from '../checkin/checkin-drafts'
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
import type { ProofDraft } from '../checkin/proof-draft'
import { reconcileAuthoritativeSession } from '../checkin/reconciliation'
import { isRunning, type LiveExercise } from '../checkin/session'
import { tx } from '../i18n'
import { revokeTransientBlobUrls } from '../shell/blob-urls'
import { addDraftFromFile } from './checkin-proofs'
import { completeSubmission } from './checkin-submission'

/** A read tells the time once; later it would turn the clock back. */
const used = new WeakSet<ExerciseSession>()

/** True when the server's word on a running exercise was taken over. */
function takeOver(app: CheckinHost, server: ExerciseSession) {
  const session = exerciseOf(app)
  if (!isRunning(session) || session.serverId !== server.id || !isOpenSession(server)) return false
  // What was asked before the last change is no news.
  const isOld = server.version < (session.serverVersion ?? 0) || checkinState(app).sessionTransitioning
  if (isOld || used.has(server)) return false
  persist(app, reconcileAuthoritativeSession(session, server))
  used.add(server)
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
  if (!owner || ui.draftScope === scope) return

  const inPlace = checkinContext(app)
  const holds = () => current() && inPlace() && ui.draftScope === scope
  revokeTransientBlobUrls(ui.drafts)
  Object.assign(ui, {
    drafts: [],
    proofSubmissionIntent: null,
    captureError: null,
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

  const session = exerciseOf(app)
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
  for (const { id, blob, normalizationPending, capturedDurationSeconds, nativeCapture } of kept) {
    if (!normalizationPending || !blob) continue
    await addDraftFromFile(app, blob, 'video', capturedDurationSeconds, id, nativeCapture)
  }
}

/** What reached the server before a reload is not asked for again. */
async function restoreServerEvidence(app: CheckinHost, session: LiveExercise, holds: () => boolean) {
  const ui = checkinState(app)
  const sessionId = session.serverId!
  const isStill = () => holds() && draftScope(app) === sessionId
  try {
    const record = (await listMyRecords()).find((one) => one.sessionId === sessionId)
    if (!record || !isStill()) return
    if (record.status !== 'DRAFT') return await completeSubmission(app, session, record)
    const { drafts, restored } = await reconcileRecordDraftMedia(record.id, sessionId, ui.drafts)
    if (!isStill()) return
    ui.drafts = drafts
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
    ui.draftScope = null
  }
}

/** Asks the server how the exercise stands. Without an answer everything stays: a cut line ends no run. */
export async function resumeCheckinContinuity(app: CheckinHost) {
  const { state } = app
  const session = exerciseOf(app)
  if (!state.authenticated || state.isLoading || !app.isApiMode()) return
  if (!isRunning(session) || !session.serverId) return
  const inPlace = checkinContext(app)
  try {
    const server = await getServerSession(session.serverId)
    if (!inPlace() || !takeOver(app, server)) return
    state.workspace.activeServerSession = server
    if (exerciseOf(app)?.phase !== session.phase) app.render()
  } catch {
    // The next return to the page asks again.
  }
}
