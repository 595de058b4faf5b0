/*
 * Turns a finished exercise into a submitted check-in record. `submitCheckIn` checks proof and
 * description, then `submitCheckInApi` takes the session's turn and has `submit` find or create
 * the record, match its description, transfer the files and send it. The request keys live in the
 * exercise's `recordSubmission` and are stored before the requests that use them, so a try that
 * was cut off can be repeated under the same keys. `conclude` replaces the exercise with a
 * summary, while `fail` keeps it for another try. The waits go through `still` or are followed by
 * a check that the page and the student are unchanged.
 */
import type { ExerciseRecord } from '../../../../contracts/sports'
import { ApiError, type RecordProof, toUserFacingError, uuid } from '../api'
import { call } from '../api/call'
import { isApiError } from '../api/errors'
import { cacheRecordProofs, loadServerRecordProofs } from '../api/record-proofs'
import { createRecordDraft, isSubmitted, listMyRecords, submitRecord } from '../api/resources'
import { reconcileRecordDraftMedia } from '../api/uploads'
import { revealCheckinField } from '../checkin/checkin-experience'
import { apiFailureDialog } from '../checkin/checkin-failure'
import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import {
  authoritativeCreditedHours,
  creditTypeLabel,
  exerciseDate,
  exerciseTime,
  sportLabel,
} from '../checkin/checkin-labels'
import {
  accountId,
  checkinState,
  exerciseOf,
  exerciseScope,
  originalOwnerId,
  persist,
} from '../checkin/checkin-state'
import type { ProofDraft } from '../checkin/media/checkin-drafts'
import { saveSuccessfulEvidence } from '../checkin/media/native-album'
import { queueCheckinSuccess } from '../checkin/motion/checkin-motion-loader'
import {
  formatTimer,
  isLive,
  type LiveExercise,
  type RecordSubmission,
  type SubmittedExercise,
} from '../checkin/session'
import { inTurn } from '../checkin/turns'
import { tx } from '../i18n'
import { descriptionActions, descriptionOf } from './checkin-description'
import {
  dropEvidence,
  followEvidence,
  gatherEvidence,
  keepDraft,
  type StepsInPlace,
  showTransfer,
  stepsInPlace,
  transferDrafts,
  videoInWorkDialog,
} from './checkin-transfer'

// Before anything is sent

/** Says what is missing where it has to be filled in. */
export function showCheckinValidation(app: CheckinHost, field: 'proof' | 'description') {
  // The render has to come before the lookup, so that the element found, focused and marked
  // belongs to the form now on the page.
  checkinState(app).finish.validation = field
  app.render()
  const selector = field === 'description' ? '#checkin-description' : '[data-action="checkin.capturePhoto"]'
  const target = app._viewport?.querySelector<HTMLElement>(selector)
  // Focusing alone would scroll at once; that is left to `revealCheckinField` in the next frame.
  target?.focus({ preventScroll: true })
  // The motion of the growing form puts the scroll place back first.
  requestAnimationFrame(() => revealCheckinField(target))
  target?.closest('section')?.classList.add('checkin-validation-attention')
}

export async function submitCheckIn(app: CheckinHost, session: LiveExercise) {
  const ui = checkinState(app)
  if (ui.finish.submitting) return
  // No result means stop without a word, whereas an empty list passes this check and is reported
  // below as missing proof.
  const retained = await gatherEvidence(app, stepsInPlace(app))
  if (!retained) return
  // One video still in work holds back the whole submission.
  if (retained.some(({ normalizationPending }) => normalizationPending)) {
    const wait = tx(
      '视频原件已保存在本机，请完成视频处理后再提交。',
      'The original video is saved. Finish processing before submitting.',
    )
    return videoInWorkDialog(app, wait)
  }
  const description = descriptionOf(app, session).trim()
  // If both are missing, proof is named first. Before giving up, the server is asked whether
  // another device has already submitted, because then nothing is missing after all.
  if (retained.length === 0 || !description) {
    showCheckinValidation(app, retained.length === 0 ? 'proof' : 'description')
    return completeIfSubmitted(app, session)
  }

  // The trimmed description is stored before anything is sent, so a later try starts from the same
  // text.
  const described = { ...session, details: { ...session.details, description } }
  persist(app, described)
  // Replacing the whole object also drops the error or validation mark of the last try.
  ui.finish = { submitting: true }
  if (app.isApiMode() && session.serverId) return submitCheckInApi(app, described)

  ui.finish = { submitting: false }
  if (app.isLocalPreview()) {
    app.showDialog({
      title: tx('本地预览不提交', 'Local preview does not submit'),
      body: tx(
        '这是本地界面预览，不会写入 Backend，也不是正式打卡成功。',
        'This is a local UI preview. Nothing is written to Backend, and this is not a formal check-in.',
      ),
      buttons: [{ label: tx('知道了', 'OK'), action: 'dialog.close' }],
    })
  } else {
    apiFailureDialog(
      app,
      new ApiError(401, { code: 'AUTH_SESSION_REQUIRED' }),
      tx('提交失败', 'Submission failed'),
    )
  }
}

/** Nothing is missing from an exercise that another device has submitted. */
async function completeIfSubmitted(app: CheckinHost, session: LiveExercise) {
  const ui = checkinState(app)
  if (!app.isApiMode() || !session.serverId) return
  const { still } = stepsInPlace(app)
  try {
    const record = await still(recordOf(session.serverId))
    // A draft isn't enough here. `submitting` is checked again because the student may have
    // pressed submit during the wait.
    if (!record || !isSubmitted(record.status) || ui.finish.submitting) return
    await completeSubmission(app, session, record)
    app.render()
    void app.reloadApiWorkspace()
  } catch {
    // What is missing has been said; the next press asks again.
  }
}

// The way to the server

export const recordOf = async (sessionId: string) =>
  (await listMyRecords()).find(
    ({ status, sessionId: of }) => of === sessionId && (status === 'DRAFT' || isSubmitted(status)),
  )

interface Attempt {
  app: CheckinHost
  sessionId: string
  steps: StepsInPlace
  /** With the keys and the input of its submission; the stored copy follows it. */
  session: LiveExercise & { recordSubmission: RecordSubmission }
  /**
   * Turns true as soon as the server has the record. From then on a failure must not be told as a
   * failed submission.
   */
  accepted: boolean
}

function keep({ app, session }: Attempt, further: Partial<RecordSubmission>) {
  // Changes the object in place, so code that reads `attempt.session.recordSubmission` afterwards
  // sees what was stored.
  Object.assign(session.recordSubmission, further)
  persist(app, session)
}

/**
 * Turns an ended exercise into a submitted record. Whatever was asked of the server before is looked up first, so
 * any try goes on where the last one was cut off; one record comes out of it, with each file once.
 */
export async function submitCheckInApi(app: CheckinHost, session: LiveExercise) {
  // These two are held on to for `isHere`, which asks less than `steps.inPlace()`: the same page
  // state and the same account, even if the steps themselves are no longer in place.
  const ui = checkinState(app)
  const owner = accountId(app)
  const isHere = () => app.ui.checkin === ui && accountId(app) === owner
  const sessionId = session.serverId!
  // Keys from an earlier try are reused; new ones are made just for an exercise that has none.
  const attempt: Attempt = {
    app,
    sessionId,
    steps: stepsInPlace(app),
    session: {
      ...session,
      recordSubmission: session.recordSubmission ?? { createKey: uuid(), submitKey: uuid() },
    },
    accepted: false,
  }
  Object.assign(ui, { uploadDraftId: null, uploadProgress: { phase: 'WAITING' } })
  app.render()
  try {
    await inTurn(`submit.${sessionId}`, async () => {
      // Waiting for the turn can take long, so the exercise is read afresh. If it is no longer
      // live or belongs to another session, there is nothing left to submit here.
      const stored = exerciseOf(app)
      if (!isLive(stored) || stored.serverId !== sessionId) {
        return void app.reloadApiWorkspace() // another tab came to the end
      }
      // Stored keys replace those made before the wait. If another tab has already used create key
      // A, this one drops its own B and goes on with A, so no second record is created. With
      // nothing stored, this writes the new keys down.
      keep(attempt, stored.recordSubmission ?? {})
      await attempt.steps.still(followEvidence(app))
      // `ui.drafts` is read after the wait above, so it includes what that step brought in.
      await submit(attempt, ui.drafts)
    })
  } catch (error) {
    // Another page state or account has taken over, so this failure isn't shown to it.
    if (!isHere()) return
    if (attempt.steps.inPlace()) return fail(attempt, error)
    // The steps are no longer in place, but page and student are: the button is released and the
    // error shown, without touching the stored keys.
    ui.finish = { submitting: false, error: toUserFacingError(error) }
    app.render()
  } finally {
    // Another tab was first, or the same student signed in anew after the server had accepted.
    if (isHere() && ui.finish.submitting) {
      ui.finish = { submitting: false }
      app.render()
    }
  }
}

async function submit(attempt: Attempt, retained: ProofDraft[]) {
  const { app, sessionId, session, steps } = attempt
  const { still } = steps
  const ui = checkinState(app)
  // Fixed before the waits, so drafts are filed under the account that began the submission.
  const owner = accountId(app)

  // The lookup comes first, so a draft whose creation went through in an earlier try is picked up
  // instead of created again.
  let record = (await still(recordOf(sessionId))) ?? (await still(create(attempt)))
  // Decided once and kept: after `send` the record is no longer a draft, but the lines below still
  // need to know whether this try submitted it.
  const isOpen = record.status === 'DRAFT'
  const { description } = session.details
  // The draft may hold the text of an earlier try. A missing description counts as empty, and the
  // answer replaces `record`, so the version sent later is the current one.
  if (isOpen && (record.description ?? '') !== description) {
    const change = { description, expectedVersion: record.version }
    const params = { id: record.id }
    record = await still(call('PATCH /exercise-records/:id', { params, body: change }))
  }

  let drafts = retained
  if (isOpen) {
    const known = await still(reconcileRecordDraftMedia(record.id, sessionId, retained))
    drafts = known.drafts
    ui.drafts = drafts
    for (const draft of drafts) {
      // Drafts that exist just on the server have nothing to keep on this device.
      if (!draft.serverOnly) await still(keepDraft(owner, sessionId, draft))
    }
    // Proof came back that the student hasn't seen in this form. The try ends here without an
    // error, and the next press finds the same draft record and goes on with it.
    if (known.restored > 0) {
      ui.finish = { submitting: false }
      ui.uploadProgress = null
      ui.mediaNotice = tx(
        '已恢复服务器保存的凭证，请核对照片和视频后再次提交。',
        'Uploaded proof restored. Review the photos and video, then submit again.',
      )
      return app.render()
    }
  }

  // A record that was already submitted takes no more files; its proof is loaded for the summary
  // instead.
  const media = isOpen
    ? await transferDrafts(app, drafts, { sessionId, scope: sessionId, steps })
    : await still(loadServerRecordProofs(record.id))
  showTransfer(app, {
    uploadDraftId: null,
    uploadProgress: { phase: 'SUBMITTING' },
    mediaNotice: tx('全部凭证已验证，正在提交打卡…', 'All proof is verified. Submitting the check-in…'),
  })
  if (isOpen) record = await send(attempt, record, media)
  // Set before `conclude`, so that an error while tidying up is reported as accepted by the server
  // and not as a submission to repeat.
  attempt.accepted = true
  conclude(app, { session, record, media, drafts, steps })
  // The success motion and the mark on the new record belong to a submission made by this try, not
  // to one that was found already done.
  if (isOpen) {
    queueCheckinSuccess(app, owner, record.id)
    ui.freshRecordId = record.id
  }
  app.render()
  void app.reloadApiWorkspace()
}

/** The first input counts for every try: the server knows the key by it. */
function create(attempt: Attempt) {
  const { details, recordSubmission } = attempt.session
  const { creditType, sportType, customSportName: sportName, description } = details
  // If the student edits the description after a first try, the create request still repeats the
  // old text under its key; `submit` then patches the record to the new one.
  const input = recordSubmission.input ?? {
    sessionId: attempt.sessionId,
    creditType,
    sportType,
    sportName,
    description,
  }
  // Stored before the request leaves, so even a reload in between repeats the same input.
  keep(attempt, { input })
  return createRecordDraft(input, recordSubmission.createKey)
}

function send(attempt: Attempt, { id, version }: ExerciseRecord, media: RecordProof[]) {
  const mediaIds = media.map(({ mediaId }) => mediaId!)
  const delay = attempt.session.swimDelayReason?.trim() ?? ''
  // Sorting makes the order of files irrelevant: b, a and a, b give the same fingerprint. Another
  // file, record version or delay reason changes it.
  const fingerprint = JSON.stringify({ mediaIds: [...mediaIds].sort(), version, delay })
  const { submitFingerprint: last } = attempt.session.recordSubmission
  // An unchanged repeat keeps its submit key, so it counts as the same request. If the content
  // differs from the last try, a new key is made; on the first try there is no last fingerprint,
  // and the original key stays.
  keep(attempt, {
    submitFingerprint: fingerprint,
    ...(last && last !== fingerprint && { submitKey: uuid() }),
  })
  // Read again after `keep`, which may just have replaced the key.
  const { submitKey } = attempt.session.recordSubmission
  return attempt.steps.still(submitRecord(id, mediaIds, version, delay, submitKey))
}

// The end

interface Accepted {
  session: LiveExercise
  record: ExerciseRecord
  media: RecordProof[]
  drafts: ProofDraft[]
  steps: StepsInPlace
}

/** The exercise is over on this device too. Its result doesn't wait for the phone's album. */
function conclude(app: CheckinHost, { session, record, media, drafts, steps }: Accepted) {
  const ui = checkinState(app)
  cacheRecordProofs(record.id, media)
  // A stored fingerprint shows that this device did send a submission. Without one, the student is
  // told about cleared proof just if a draft here still holds a file.
  const isOurs = session.recordSubmission?.submitFingerprint || !drafts.some(({ blob }) => blob)
  // Started before the clean-up, which is handed the promise because both deal with the same
  // files.
  const album = intoAlbum(app, record.id, drafts)
  const cleanUp = dropEvidence(app, session.serverId!, album)
  // From here on the stored exercise is no longer live, which is how another tab waiting for its
  // turn notices that it has nothing to do.
  persist(app, { phase: 'submitted', summary: summaryOf(session, record, media.length) })
  Object.assign(ui, {
    // The load that follows finds it in place, and leaves what is said here.
    draftScope: exerciseScope(app),
    finish: { submitting: false },
    uploadDraftId: null,
    uploadProgress: null,
    unsavedDescription: null,
    descriptionSave: undefined,
    captureError: null,
    mediaNotice: isOurs
      ? null
      : tx(
          '这次运动由其他设备提交，本机留存的凭证不在其中，已清理。',
          'Another device submitted this exercise. The proof kept on this device wasn’t part of it and has been cleared.',
        ),
  })
  // If both bring a notice, that of the album is shown, as it comes first in the list.
  void Promise.all([album, cleanUp]).then((notices) => {
    const notice = notices.find(Boolean)
    if (!notice || !steps.inPlace()) return
    ui.mediaNotice = notice
    app.render()
  })
}

async function intoAlbum(app: CheckinHost, recordId: string, drafts: ProofDraft[]) {
  // Files that are known just from the server were not kept here and are left out.
  const own = drafts.filter(({ serverOnly }) => !serverOnly)
  try {
    const { pending } = await saveSuccessfulEvidence(originalOwnerId(app), recordId, own)
    if (pending === 0) return null
    return tx('打卡已成功，相册保存待重试。', 'Check-in succeeded. Album saving will retry.')
  } catch {
    // A failure here becomes a notice instead of an error, since the record itself has been
    // accepted.
    return tx(
      '打卡已成功，本机凭证暂未存入相册。',
      'Check-in succeeded. Evidence has not yet been saved to the album.',
    )
  }
}

function summaryOf(
  { startedAt, endedAt, activeDurationMillis, accumulatedMs, details }: LiveExercise,
  record: ExerciseRecord,
  proofCount: number,
): SubmittedExercise['summary'] {
  // The credited hours come from the record, not from the time measured here. A missing end time
  // falls back to the start, and a missing final duration to the accumulated time.
  return {
    date: exerciseDate(startedAt),
    startTime: exerciseTime(startedAt),
    endTime: exerciseTime(endedAt ?? startedAt),
    duration: formatTimer(activeDurationMillis ?? accumulatedMs),
    creditedHours: authoritativeCreditedHours(record),
    creditType: creditTypeLabel(details.creditType),
    sportType: sportLabel(details),
    proofCount,
  }
}

/** The server has the record, whoever sent it. */
export async function completeSubmission(app: CheckinHost, session: LiveExercise, record: ExerciseRecord) {
  const steps = stepsInPlace(app)
  // Loaded before anything is changed, so if this fails the exercise and its drafts stay as they
  // were.
  const media = await steps.still(loadServerRecordProofs(record.id))
  conclude(app, { session, record, media, drafts: checkinState(app).drafts, steps })
}

// What went wrong

function fail(attempt: Attempt, error: unknown) {
  const { app, accepted } = attempt
  const ui = checkinState(app)
  // Has to be read before `uploadProgress` is overwritten two lines below.
  const isSubmitting = ui.uploadProgress?.phase === 'SUBMITTING'
  ui.finish = { submitting: false }
  ui.uploadProgress = isSubmitting ? { phase: 'SUBMITTING' } : null
  ui.mediaNotice = tx(
    '本次提交未完成，凭证已保留，请重试。',
    'Submission did not complete. Proof is retained; please retry.',
  )
  // A definite no is remembered by the server under its key.
  if (isApiError(error) && error.status >= 400 && error.status < 500) keep(attempt, { submitKey: uuid() })
  // The server has the record, so the retry notice gives way to a dialog and a reload, and no
  // error is set on the form.
  if (accepted) {
    app.showDialog({
      title: tx('打卡已提交', 'Check-in submitted'),
      body: tx(
        '服务器已受理，本机同步尚未完成，请刷新查看记录。',
        'Accepted by the server. Local synchronization is incomplete; refresh to view the record.',
      ),
      buttons: [{ label: tx('知道了', 'OK'), action: 'dialog.close' }],
    })
    void app.reloadApiWorkspace()
    return
  }
  // The upload itself worked and the file is still being checked, so this is shown as a notice and
  // not as an error.
  if (isApiError(error) && error.code === 'MEDIA_VERIFICATION_INCOMPLETE') {
    // `uploadDraftId` still names the file that was in transfer, as nothing above resets it. If it
    // matches no image, the text speaks of a video.
    const isPhoto = ui.drafts.some(({ id, type }) => id === ui.uploadDraftId && type === 'image')
    ui.mediaNotice = tx(
      `${isPhoto ? '照片' : '视频'}已上传，正在处理，可以继续填写其他内容。处理完成后请再次提交。`,
      `${isPhoto ? 'Photo' : 'Video'} uploaded and processing. Continue editing and submit when ready.`,
    )
  } else ui.finish.error = toUserFacingError(error)
  app.render()
}

/** Leaves the exercise behind. One that was too short takes its evidence along: nobody could reach it again. */
function leave(app: CheckinHost, tab: 'exercise' | 'records') {
  const ui = checkinState(app)
  // Leaving in the middle of a submission would remove the exercise that the running steps still
  // write to.
  if (ui.finish.submitting) return
  // Must run before `persist` clears the exercise, from which the scope is derived. A submitted
  // one is no longer live, and `conclude` has already seen to its evidence.
  if (isLive(exerciseOf(app))) void dropEvidence(app, exerciseScope(app))
  persist(app, null)
  ui.tab = tab
  app.render()
}

export const submissionActions: CheckinActions = {
  ...descriptionActions,
  'checkin.submit'(app) {
    const session = exerciseOf(app)
    // Any phase but `finished` is ignored, so a running, a submitted or a missing exercise can't
    // be sent from here.
    if (session?.phase === 'finished' && app.isWriteAllowed()) return submitCheckIn(app, session)
  },
  'checkin.viewRecords'(app) {
    // Set before `leave`, whose render then shows the records unfiltered.
    checkinState(app).recordFilter = 'all'
    leave(app, 'records')
  },
  'checkin.returnHome': (app) => leave(app, 'exercise'),
}
