/*
 * Sends the open exemption form to the server and reports the outcome on the ExemptionState. It
 * waits for files, checks the fields, settles the class, and then repeats a round of refreshing,
 * uploading and submitting while the server answers with a conflict. The server calls up to the
 * submission pass through `still`, which ends the run once the state or the session has been
 * replaced. Uploaded media ids live on the form's proofs and drafts in the workspace, so a later
 * round goes on from there.
 */
import type { ExemptionApplication } from '../../../../contracts/sports'
import { ApiError, currentApiSessionEpoch, isCurrentApiSessionEpoch, toUserFacingError } from '../api'
import { uploadExemptionApplicationMediaDraft } from '../api/document-uploads'
import { isApiError } from '../api/errors'
import { mapStructuredExemptionApplication } from '../api/mappers'
import { getMediaEvidence } from '../api/record-proofs'
import {
  createExemptionApplication,
  listMyEnrollments,
  listMyStructuredExemptionApplications,
  submitExemptionApplication,
  updateExemptionApplication,
} from '../api/resources'
import { oneByOne } from '../applications/application-draft-store'
import {
  type ApplicationForm,
  EXEMPTION_TYPES,
  isCheckinType,
  isOffered,
  isSupplement,
  placeOf,
  statusOf,
} from '../applications/application-form'
import { uploadProgressLabel } from '../checkin/media/upload-progress'
import { inTurn } from '../checkin/turns'
import { currentCourse } from '../courses/course-selection'
import { tx } from '../i18n'
import type { App } from '../shell/contract'
import { focusFirstInvalidField } from '../ui'
import {
  applicationOf,
  type ExemptionState,
  exemptionProofCount,
  exemptionState,
  forget,
  isPending,
  type MarkedField,
  mediaOf,
  newForm,
  persistApplication,
  sentAs,
} from './exemption-state'
import { revealError } from './pieces'
import { beginAtTitle } from './way-back'

/**
 * Where the focus goes for a marked field; for proofs it's the photo button.
 */
const controls: Record<MarkedField, string> = {
  organization: '#exemption-organization',
  reason: '#exemption-reason',
  proofs: '[data-action="exemption.takePhoto"]',
}
/** The server's names of the fields. */
const fields: Record<string, MarkedField> = {
  organizationName: 'organization',
  reason: 'reason',
  mediaIds: 'proofs',
}

/**
 * Counts whole rounds, not single requests: the third conflict is passed on to the student.
 */
const TRIES = 3

export async function submitApplication(app: App): Promise<void> {
  const ui = exemptionState(app)
  const { state } = app
  const isReading = app.isApiMode() && (state.isLoading || state.isRestoringSession)
  if (isReading || ui.submitting || !app.isWriteAllowed()) return

  // Taken before the first wait, so that a change of session during any later step is noticed.
  const epoch = currentApiSessionEpoch()
  const isHere = () => app.ui.exemption === ui && isCurrentApiSessionEpoch(epoch)
  /** Nothing goes on in the name of somebody who has signed out. */
  async function still<Result>(work: Promise<Result>) {
    // The request itself isn't cancelled; only what would follow from its answer is stopped. A
    // rejection passes through unchanged, and the catch below looks at isHere itself.
    const result = await work
    if (!isHere()) throw new Error('The application has been left.')
    return result
  }

  const { form } = ui
  // Set before anything is awaited, so a second tap is turned away by the check above.
  ui.submitting = true
  showProgress(app, ui, uploadProgressLabel({ phase: 'WAITING' }))
  try {
    // The count from before the wait: if it's another one afterwards, a file was refused meanwhile
    // and the student should see that before anything is sent.
    const { refused } = ui
    await still(oneByOne(async () => {})) // files still on their way
    if (ui.refused !== refused) return // the notice tells what is missing now
    // Checked only after the wait, because a file that has just arrived may be the proof that was
    // missing.
    const missing = missingField(app, form)
    if (missing) {
      Object.assign(ui, { error: null, errorField: missing })
      return
    }
    const enrollmentId = await still(chooseEnrollment(app))
    if (!followClass(form, enrollmentId)) return
    Object.assign(ui, { error: null, errorField: null })
    await inTurn(`application.${enrollmentId}`, async () => {
      // isSent runs before each round, so after a 409 the applications and their versions are
      // fresh. If the lost answer was a success, it returns true and nothing is sent twice. Its
      // own 409 arises outside the inner try and therefore isn't retried.
      for (let attempt = 1; !(await isSent(app, form, enrollmentId, still)); attempt += 1) {
        try {
          await sendDocuments(app, ui, enrollmentId, still)
          showProgress(app, ui, tx('正在提交申请…', 'Submitting application…'))
          return await bringToReview(app, form, enrollmentId, still)
        } catch (error) {
          if (!isApiError(error, 409) || attempt === TRIES) throw error
        }
      }
    })
    await conclude(app, ui)
  } catch (error) {
    if (!isHere()) return
    ui.error = toUserFacingError(error)
    // Only the first field error is marked. A name that isn't in `fields` gives null, and then the
    // error panel is revealed instead.
    const [first] = ui.error.fieldErrors
    ui.errorField = (first && fields[first.field]) ?? null
  } finally {
    // Reset even when the screen was left, but drawn only if this state is still the one shown.
    ui.submitting = false
    ui.uploadProgress = null
    if (isHere()) {
      app.render()
      if (ui.errorField) focusFirstInvalidField(app._viewport, [controls[ui.errorField]])
      else if (ui.error) revealError(app)
    }
  }
}

function showProgress(app: App, ui: ExemptionState, label: string) {
  // Progress may be reported far more often than its label changes; the same label causes no
  // render.
  if (ui.uploadProgress === label) return
  ui.uploadProgress = label
  app.render()
}

/**
 * Names the first gap only, and words of nothing but spaces count as missing. The organization is
 * asked for check-in types alone.
 */
function missingField(app: App, form: ApplicationForm): MarkedField | null {
  const { type, organization, reason } = form
  if (isCheckinType(type) && !organization.trim()) return 'organization'
  if (!reason.trim()) return 'reason'
  return exemptionProofCount(app, form) === 0 ? 'proofs' : null
}

async function chooseEnrollment({ state }: App) {
  // The current class wins if it's active, otherwise a single active one is taken. With two active
  // classes and neither of them current, there is no telling which is meant, so it throws.
  const active = (await listMyEnrollments()).filter(({ status }) => status === 'ACTIVE')
  const own = currentCourse(state.workspace)?.enrollmentId
  const chosen = active.find(({ id }) => id === own) ?? (active.length === 1 ? active[0] : undefined)
  if (!chosen) throw new ApiError(409, { code: 'ENROLLMENT_NOT_ACTIVE' })
  return chosen.id
}

/** What belongs to an earlier class stays there; false when nothing is left to send. */
function followClass(form: ApplicationForm, enrollmentId: string) {
  // The closing colon keeps ids apart: looking for class 1 must not match a key with
  // `:enrollment:12:`. A form without a key isn't tied to a class.
  if (!form.key || form.key.includes(`:enrollment:${enrollmentId}:`)) return true
  // Without a place it's a new application. Media ids belong to the earlier class, so only proofs
  // whose file is still at hand can come along, to be uploaded again.
  form.place = ''
  form.proofs = form.proofs.filter(({ file }) => file).map((proof) => ({ ...proof, mediaId: undefined }))
  if (form.proofs.length > 0 && isOffered(form.type)) return true
  form.notice = tx(
    '班级已变更，请为当前班级重新添加证明材料。',
    'Your class has changed. Add proof for your current class.',
  )
  return false
}

type Still = <Result>(work: Promise<Result>) => Promise<Result>

/** The server may know more than this page: of another tab, or of a try whose answer was lost. */
async function isSent(app: App, form: ApplicationForm, enrollmentId: string, still: Still) {
  const all = await still(listMyStructuredExemptionApplications())
  app.state.workspace.exemptions = all
    .filter((one) => one.enrollmentId === enrollmentId)
    .map(mapStructuredExemptionApplication)
  const sent = sentAs(app, form)
  // Only a twin that is still SUBMITTED counts as success; one that has moved on to another status
  // ends in the 409 below.
  if (sent && statusOf(sent) === 'SUBMITTED') return true
  const own = applicationOf(app, form)
  // A supplement is closed when its application is gone or has changed its place; a new
  // application is closed while another of its type awaits a decision.
  const isClosed = isSupplement(form) ? !own || placeOf(own) !== form.place : isPending(app, form.type)
  if (sent || isClosed) throw new ApiError(409, { code: 'EXEMPTION_APPLICATION_TRANSITION_NOT_ALLOWED' })
  return false
}

async function sendDocuments(app: App, ui: ExemptionState, enrollmentId: string, still: Still) {
  for (const proof of ui.form.proofs) {
    if (proof.mediaId) {
      const media = await still(
        getMediaEvidence(proof.mediaId).catch((error) => {
          // Media the server no longer has can be replaced as long as the file is here; null leads
          // on to the upload.
          if (proof.file && isApiError(error, 404)) return null
          throw error
        }),
      )
      // Already uploaded for this class, so a repeated round doesn't send it again.
      if (media?.enrollmentId === enrollmentId) continue
      proof.mediaId = undefined
    }
    if (!proof.file) throw new ApiError(422, { code: 'EXEMPTION_APPLICATION_MEDIA_INVALID' })
    await still(
      uploadExemptionApplicationMediaDraft(enrollmentId, proof, proof.file, {
        onProgress: (progress) => showProgress(app, ui, uploadProgressLabel(progress)),
        // Keeps the form on the device during the upload, so a reload needn't begin from nothing.
        onCheckpoint: () => persistApplication(app, ui),
      }),
    )
  }
}

async function bringToReview(app: App, form: ApplicationForm, enrollmentId: string, still: Still) {
  const begun = applicationOf(app, form)
  const { applicationType, applicationSubtype } = isOffered(form.type) ? EXEMPTION_TYPES[form.type] : begun!
  const content = {
    applicationSubtype,
    organizationName: form.organization.trim() || null,
    reason: form.reason.trim(),
    mediaIds: mediaOf(app, form),
  }
  const create = () => createExemptionApplication({ ...content, enrollmentId, applicationType })
  // A draft that exists is reused, otherwise one is created and remembered. The version goes from
  // step to step: if creating answers 1, the update expects 1, and the submission carries whatever
  // version the update returned.
  const { id, version } = begun ?? remember(app, await still(create()))
  const updated = await still(updateExemptionApplication(id, { ...content, expectedVersion: version }))
  remember(app, updated)
  await still(submitExemptionApplication(id, updated.version))
}

/** The workspace knows it from now on, so a form that opens anew goes on with it. */
function remember({ state }: App, application: ExemptionApplication) {
  const view = mapStructuredExemptionApplication(application)
  const { exemptions } = state.workspace
  const index = exemptions.findIndex(({ id }) => id === view.id)
  // An unknown application goes to the front; a known one is replaced where it stands, so the list
  // keeps its order.
  if (index < 0) exemptions.unshift(view)
  else exemptions[index] = view
  return view
}

async function conclude(app: App, ui: ExemptionState) {
  // Before its first wait, forget already takes the form out of unsent, so newForm below can't
  // pick up what was just sent. If the deletion fails, takeUpForms can still recognise the form
  // through sentAs on a later visit.
  forget(ui, ui.form).catch(() => {})
  Object.assign(ui, {
    success: tx(
      '申请已提交，可在“我的申请”查看审核进度。',
      'Application submitted. Track its progress in My applications.',
    ),
    error: null,
    errorField: null,
    tab: 'applications',
    form: newForm(app, ui),
  })
  // `submitting` stays on during the reload, as the caller's finally comes after it.
  await app.reloadApiWorkspace()
  if (app.ui.exemption !== ui) return
  ui.error = null // somebody may have asked for the way back meanwhile
  beginAtTitle(app, '.sub-screen-overlay h1')
}
