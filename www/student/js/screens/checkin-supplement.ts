/*
 * Draws the open requests for more evidence and carries the answer to one of them from the drafts
 * on the page to the server. Selecting a request puts its record id into the shared check-in
 * state, which turns the list into the answer panel. A press on submit gathers the drafts, uploads
 * those without a media id, sends the ids of original and added material together, then clears the
 * local traces and reloads. The steps share `finish`, `drafts` and `proofSubmissionIntent` on that
 * state, and stop when the student or the page has changed during a wait.
 */
import type { ProofTodo } from '../../../../contracts/sports'
import { ApiError, uuid } from '../api'
import { isApiError } from '../api/errors'
import { getRecordEvidenceContext, getRecordWorkflow, submitRecordSupplement } from '../api/resources'
import { revealCheckinField } from '../checkin/checkin-experience'
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import { checkinState, originalOwnerId, selectedProofTodo } from '../checkin/checkin-state'
import { type ProofDraft, supplementScope } from '../checkin/media/checkin-drafts'
import { saveSuccessfulEvidence } from '../checkin/media/native-album'
import { proofTodoContext } from '../checkin/proof-todo'
import { inTurn } from '../checkin/turns'
import { tx } from '../i18n'
import { html, type Markup } from '../markup'
import { data } from '../shell/attributes'
import { spinner } from '../ui'
import { openCapture } from './checkin-add-photo'
import { restoreCheckinContinuity } from './checkin-continuity'
import {
  dropEvidence,
  followEvidence,
  gatherEvidence,
  type StepsInPlace,
  stepsInPlace,
  transferDrafts,
} from './checkin-transfer'
import { lanes } from './pieces'

/** All requests for more evidence, or the one that is being answered. */
export function proofSubmitPanel(app: CheckinHost): Markup | '' {
  const todo = selectedProofTodo(app)
  if (todo) return answerPanel(app, todo)
  const { proofTodos } = app.state.workspace
  return proofTodos.length > 0 ? html`${proofTodos.map(requestPanel)}` : ''
}

const requestPanel = (todo: ProofTodo) => html`<section class="supplement-request">
    ${proofTodoContext(todo)}
    <button type="button" class="tonal-btn wide" ${data({ action: 'checkin.selectProof', recordId: todo.recordId })}>${tx('为这条记录补证', 'Add evidence for this record')}</button>
  </section>`

function answerPanel(app: CheckinHost, todo: ProofTodo) {
  const { finish, restoringDrafts, drafts } = checkinState(app)
  // While drafts are being restored the list may be incomplete, so a press then could send only
  // part of the evidence.
  const isReady =
    app.isWriteAllowed() && !finish.submitting && !restoringDrafts && !todo.paused && !todo.expired
  return html`<section class="ui-field-hero on-field supplement-hero">${lanes()}${proofTodoContext(todo)}</section>
    <p class="hint-line">${tx(
      '请在有效期内现场拍摄并提交补充材料，原材料会一并保留供教师复核。',
      'Capture and submit additional evidence before the deadline. Original evidence is retained for teacher review.',
    )}</p>
    <div class="checkin-dock"><button type="button" class="primary-btn wide" ${data({ action: 'checkin.submitProof' })}${!isReady && ' disabled'}>${finish.submitting && spinner(20, 'on-primary')}${
      drafts.some(({ url }) => url)
        ? tx('提交这条记录的补证', 'Submit evidence for this record')
        : tx('为这条记录拍摄补证', 'Capture evidence for this record')
    }</button></div>`
}

// Which record

const scroller = ({ _viewport }: CheckinHost) =>
  _viewport?.querySelector<HTMLElement>('[data-scroll-key="tab-checkin"]')

/** Other evidence belongs to another record: it is exchanged before anything is drawn. */
async function focus(app: CheckinHost, recordId: string | null) {
  const ui = checkinState(app)
  const { inPlace } = stepsInPlace(app)
  // Both ids change together: `renderCheckIn` looks for a selected record first, so one left in
  // place would hide the request.
  Object.assign(ui, { focusProofRecordId: recordId, selectedRecordId: null })
  // Started here but awaited only after the first draw, so the page changes at once and is drawn a
  // second time when the evidence has been restored.
  const restoring = restoreCheckinContinuity(app, inPlace)
  const returnsToList = recordId === null && ui.tab === 'records'
  // True just for the tab change and the draw below. Reset right after, so that a later draw
  // doesn't take the list back to its old position.
  ui.restoreRecordScroll = returnsToList
  app.selectTab('checkin')
  app.render()
  ui.restoreRecordScroll = false
  if (!returnsToList) beginAtTitle(app)
  await restoring
  if (inPlace()) app.render()
}

/** To the shell this is still the same screen. */
function beginAtTitle(app: CheckinHost) {
  const place = scroller(app)
  if (!place) return
  place.scrollTop = 0
  const title = place.querySelector('h1')
  if (!title || place.contains(document.activeElement)) return
  // A heading takes focus from a script only with a tab index; -1 keeps it out of the tab order.
  title.tabIndex = -1
  title.focus({ preventScroll: true })
}

// The answer

async function submitProof(app: CheckinHost) {
  const ui = checkinState(app)
  const todo = selectedProofTodo(app)
  if (!app.isWriteAllowed() || !todo || ui.finish.submitting) return
  const steps = stepsInPlace(app)
  // Null means the student has been told what to wait for or look at, or has left the page, so
  // there is nothing to add here.
  let drafts = await gatherEvidence(app, steps)
  if (!drafts) return
  if (drafts.some(({ normalizationPending }) => normalizationPending)) {
    ui.captureError = tx(
      '请完成视频处理后再提交补证。',
      'Finish processing the video before submitting proof.',
    )
    return app.render()
  }
  // The same button opens the camera while there is no evidence; `answerPanel` words its label to
  // match.
  if (drafts.length === 0) return openCapture(app, 'photo')
  if (!app.isApiMode()) {
    const refusal = new ApiError(409, { code: 'PROOF_PREVIEW_NOT_SUBMITTED' })
    return apiFailureDialog(app, refusal, tx('未提交补证', 'Proof not submitted'))
  }

  // From here until the `finally` below, selecting another request, leaving this one and a second
  // submit are all refused.
  ui.finish = { submitting: true }
  app.render()
  revealCheckinField(app._viewport?.querySelector('.checkin-inline-progress, .proof-queue-footer'))
  try {
    await inTurn(`supplement.${todo.recordId}`, async () => {
      // The list may have changed while this waited for its turn, for instance through another
      // tab. It is read again, and `conclude` later gets the same list that was sent.
      await steps.still(followEvidence(app))
      drafts = ui.drafts
      await send(app, todo.recordId, drafts, steps)
    })
    if (!steps.inPlace()) return
  } catch (error) {
    if (steps.inPlace()) await tellFailure(app, error)
    return
  } finally {
    // Runs after the early returns too. The state object is compared because a new one may have
    // taken its place, and that one must keep its own `finish`.
    if (app.ui.checkin === ui) {
      Object.assign(ui, { finish: { submitting: false }, uploadProgress: null, uploadDraftId: null })
      app.render()
    }
  }
  await conclude(app, todo.recordId, drafts, steps)
}

/** Resolves once the server has the supplement. */
async function send(app: CheckinHost, recordId: string, drafts: ProofDraft[], steps: StepsInPlace) {
  const ui = checkinState(app)
  const { still } = steps
  // An intent left by an unanswered try is used again only for the same record and only if it
  // covers all the drafts. With ids m1, m2, m3 in it and a draft m3, it is repeated as it is; a
  // further draft m4, or one without a media id, makes it be built anew.
  let intent = ui.proofSubmissionIntent
  const holdsAll = drafts.every(({ mediaId }) => mediaId && intent?.mediaIds.includes(mediaId))
  if (intent?.recordId !== recordId || !holdsAll) {
    const [workflow, { sessionId }] = await still(
      Promise.all([getRecordWorkflow(recordId), getRecordEvidenceContext(recordId)]),
    )
    const { stage, supplement, materials, version } = workflow
    if (stage !== 'AWAITING_SUPPLEMENT' || !supplement || supplement.paused || supplement.expired) {
      // An earlier answer may have got lost: then the server has all of this.
      const isThere = ({ mediaId, pendingUpload }: ProofDraft) =>
        materials.some((one) => one.mediaId === (mediaId ?? pendingUpload?.initiated.mediaId))
      // Returning counts as success: the caller goes on to `conclude` as if this try had been the
      // accepted one. A single draft that the server doesn't hold makes it a conflict instead.
      if (drafts.every(isThere)) return
      throw new ApiError(409, { code: 'CONFLICT_STATE_TRANSITION' })
    }
    const original = materials.filter(({ materialVersion }) => materialVersion === 1)
    const added = await transferDrafts(app, drafts, { sessionId, scope: supplementScope(recordId), steps })
    // The request names the full set, not just the additions. Originals m1, m2 and added m2, m3
    // give m1, m2, m3, each once and originals first.
    const mediaIds = [...new Set([...original, ...added].map(({ mediaId }) => mediaId))]
    intent = { recordId, mediaIds, expectedVersion: version, key: uuid() }
    // Kept before the request goes out: if its answer is lost, the next try can send the same ids,
    // version and key.
    ui.proofSubmissionIntent = intent
  }
  await still(submitRecordSupplement(recordId, intent.mediaIds, intent.expectedVersion, intent.key))
}

/** After a definite no the next try asks anew; without an answer it says the same once more. */
async function tellFailure(app: CheckinHost, error: unknown) {
  const ui = checkinState(app)
  const { inPlace } = stepsInPlace(app)
  ui.mediaNotice = null
  // A 409 or 422 is such a no. A 503, or an error that didn't come from the API, leaves the intent
  // in place for the repeat.
  if (isApiError(error) && error.status >= 400 && error.status < 500) {
    ui.proofSubmissionIntent = null
    // The record isn't what this page took it for.
    if (error.status === 409) await app.reloadApiWorkspace()
  }
  if (inPlace()) apiFailureDialog(app, error, tx('补证提交失败', 'Supplement submission failed'))
}

async function conclude(app: CheckinHost, recordId: string, drafts: ProofDraft[], { inPlace }: StepsInPlace) {
  const ui = checkinState(app)
  // Both outcomes become a value, so a failed album never rejects and can't make an accepted
  // supplement look failed.
  const album = saveSuccessfulEvidence(originalOwnerId(app), recordId, drafts).then(
    () => null,
    () => tx('补证已成功，相册保存待重试。', 'Supplement succeeded. Album saving will retry.'),
  )
  // The page loses its drafts at once, but the kept copies are cleared only after the album
  // attempt has ended, well or badly.
  const cleanUp = dropEvidence(app, supplementScope(recordId), album)
  Object.assign(ui, {
    proofSubmissionIntent: null,
    focusProofRecordId: null,
    captureError: null,
    mediaNotice: null,
  })
  const { workspace } = app.state
  // Taken out by hand so that the request disappears now, even if the reload below brings nothing
  // new.
  workspace.proofTodos = workspace.proofTodos.filter((todo) => todo.recordId !== recordId)
  app.render()
  const isFresh = await app.reloadApiWorkspace()
  if (!inPlace()) return
  app.showDialog({
    title: tx('补证已受理', 'Supplement accepted'),
    body: isFresh
      ? tx(
          '原记录的补证已由服务器受理，等待教师复核。',
          'The server accepted the supplement for the original record. Await teacher review.',
        )
      : tx(
          '服务器已受理，请刷新查看最新记录。',
          'Accepted by the server. Refresh to view the latest record.',
        ),
    buttons: [{ label: isFresh ? tx('确定', 'OK') : tx('知道了', 'OK'), action: 'dialog.close' }],
  })
  // Not before: the load begins the exercise's own evidence without a word.
  const notice = (await Promise.all([album, cleanUp])).find(Boolean)
  // One notice at most: the album's message comes before the one about the clean-up when both
  // failed.
  if (!notice || !inPlace()) return
  ui.mediaNotice = notice
  app.render()
}

export const supplementActions: CheckinActions = {
  'checkin.selectProof'(app, { dataset: { recordId } }) {
    const ui = checkinState(app)
    const { proofTodos } = app.state.workspace
    if (ui.finish.submitting || !recordId || !proofTodos.some((todo) => todo.recordId === recordId)) return
    // The position is remembered only when the record list is what's on screen; `focus` asks for
    // it to be restored on the way back.
    if (app._viewport?.querySelector('[data-checkin-page="records"]')) {
      ui.recordListScroll = scroller(app)?.scrollTop ?? 0
    }
    return focus(app, recordId)
  },
  'checkin.leaveProof'(app) {
    if (!checkinState(app).finish.submitting) return focus(app, null)
  },
  'checkin.submitProof': submitProof,
}
