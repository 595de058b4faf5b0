import type { ExemptionApplication } from '../../../../contracts/sports'
import { ApiError, currentApiSessionEpoch, isCurrentApiSessionEpoch, toUserFacingError, uuid } from '../api'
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
import { EXEMPTION_TYPES, emptyForm, isCheckinType, isOffered } from '../applications/application-form'
import { uploadProgressLabel } from '../checkin/media/upload-progress'
import { inTurn } from '../checkin/turns'
import { currentCourse } from '../courses/course-selection'
import { tx } from '../i18n'
import type { App } from '../shell/contract'
import { focusFirstInvalidField } from '../ui'
import {
  copyKey,
  type ExemptionState,
  earlierMedia,
  exemptionProofCount,
  exemptionState,
  firstType,
  forgetCopy,
  isPending,
  type MarkedField,
  persistApplication,
  serverDraftOf,
  takeUpCopy,
  withoutFiles,
} from './exemption-state'
import { revealError } from './pieces'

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

const TRIES = 3

export async function submitApplication(app: App): Promise<void> {
  const ui = exemptionState(app)
  const { state } = app
  const isReading = app.isApiMode() && (state.isLoading || state.isRestoringSession)
  if (isReading || ui.submitting || !app.isWriteAllowed()) return

  const epoch = currentApiSessionEpoch()
  const isHere = () => app.ui.exemption === ui && isCurrentApiSessionEpoch(epoch)
  /** Nothing goes on in the name of somebody who has signed out. */
  async function still<Result>(work: Promise<Result>) {
    const result = await work
    if (!isHere()) throw new Error('The application has been left.')
    return result
  }

  ui.submitting = true
  showProgress(app, ui, uploadProgressLabel({ phase: 'WAITING' }))
  try {
    const { refused } = ui
    if (ui.arriving > 0) await still(ui.arrival)
    if (ui.refused !== refused) return // the notice tells what is missing now
    const missing = missingField(ui)
    if (missing) {
      Object.assign(ui, { error: null, errorField: missing })
      return
    }
    const key = copyKey(ui)
    const enrollmentId = await still(chooseEnrollment(app))
    if (!followClass(ui, enrollmentId)) return
    Object.assign(ui, { error: null, errorField: null })
    await inTurn(`application.${enrollmentId}`, async () => {
      if (!ui.serverDraft) await followOthers(app, ui, enrollmentId, still)
      await sendDocuments(app, ui, enrollmentId, still)
      showProgress(app, ui, tx('正在提交申请…', 'Submitting application…'))
      await bringToReview(app, ui, enrollmentId, still)
    })
    await conclude(app, ui, key)
  } catch (error) {
    if (!isHere()) return
    ui.error = toUserFacingError(error)
    const [first] = ui.error.fieldErrors
    ui.errorField = (first && fields[first.field]) ?? null
  } finally {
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
  if (ui.uploadProgress === label) return
  ui.uploadProgress = label
  app.render()
}

function missingField(ui: ExemptionState): MarkedField | null {
  const { type, organization, reason } = ui.form
  if (isCheckinType(type) && !organization.trim()) return 'organization'
  if (!reason.trim()) return 'reason'
  return exemptionProofCount(ui) === 0 ? 'proofs' : null
}

async function chooseEnrollment({ state }: App) {
  const active = (await listMyEnrollments()).filter(({ status }) => status === 'ACTIVE')
  const own = currentCourse(state.workspace)?.enrollmentId
  const chosen = active.find(({ id }) => id === own) ?? (active.length === 1 ? active[0] : undefined)
  if (!chosen) throw new ApiError(409, { code: 'ENROLLMENT_NOT_ACTIVE' })
  return chosen.id
}

/** What belongs to an earlier class stays there; false when nothing is left to send. */
function followClass(ui: ExemptionState, enrollmentId: string) {
  if (!ui.serverDraft || ui.serverDraft.enrollmentId === enrollmentId) return true
  Object.assign(ui, { serverDraft: null, resubmitting: null })
  const { form } = ui
  form.proofs = form.proofs.filter(({ file }) => file).map((proof) => ({ ...proof, mediaId: undefined }))
  if (form.proofs.length > 0 && isOffered(form.type)) return true
  form.notice = tx(
    '班级已变更，请为当前班级重新添加证明材料。',
    'Your class has changed. Add proof for your current class.',
  )
  return false
}

type Still = <Result>(work: Promise<Result>) => Promise<Result>

/** The same may have been applied for in another tab: once is enough, and one that was only begun goes on. */
async function followOthers(app: App, ui: ExemptionState, enrollmentId: string, still: Still) {
  const { type } = ui.form
  for (const one of await still(listMyStructuredExemptionApplications())) {
    if (one.enrollmentId === enrollmentId) remember(app, one)
  }
  if (isPending(app, type)) {
    throw new ApiError(409, { code: 'EXEMPTION_APPLICATION_TRANSITION_NOT_ALLOWED' })
  }
  const begun = serverDraftOf(app, ui, type)
  if (begun) Object.assign(ui, { creation: null, serverDraft: withoutFiles(begun) })
}

async function sendDocuments(app: App, ui: ExemptionState, enrollmentId: string, still: Still) {
  for (const proof of ui.form.proofs) {
    if (proof.mediaId) {
      const media = await still(
        getMediaEvidence(proof.mediaId).catch((error) => {
          if (proof.file && isApiError(error, 404)) return null
          throw error
        }),
      )
      if (media?.enrollmentId === enrollmentId) continue
      proof.mediaId = undefined
    }
    if (!proof.file) throw new ApiError(422, { code: 'EXEMPTION_APPLICATION_MEDIA_INVALID' })
    await still(
      uploadExemptionApplicationMediaDraft(enrollmentId, proof, proof.file, {
        onProgress: (progress) => showProgress(app, ui, uploadProgressLabel(progress)),
        onCheckpoint: () => persistApplication(ui),
      }),
    )
  }
}

/** An answer that says no; after any other the server may have done it. */
const isRefusal = (error: unknown) => isApiError(error) && error.status >= 400 && error.status < 500

async function bringToReview(app: App, ui: ExemptionState, enrollmentId: string, still: Still) {
  const { form } = ui
  const type = isOffered(form.type) ? EXEMPTION_TYPES[form.type] : ui.resubmitting!
  const content = {
    applicationSubtype: type.applicationSubtype,
    organizationName: isOffered(form.type)
      ? isCheckinType(form.type)
        ? form.organization.trim()
        : null
      : ui.resubmitting!.organization || null,
    reason: form.reason.trim(),
    mediaIds: [...new Set([...earlierMedia(ui), ...form.proofs.flatMap(({ mediaId }) => mediaId || [])])],
  }

  if (!ui.serverDraft) {
    const asked = ui.creation?.input
    const isSame =
      asked?.enrollmentId === enrollmentId && asked.applicationSubtype === content.applicationSubtype
    if (!isSame) {
      const input = { ...content, enrollmentId, applicationType: type.applicationType }
      ui.creation = { key: uuid(), input }
    }
    const { input, key } = ui.creation!
    const created = await still(
      createExemptionApplication(input, key).catch((error) => {
        if (isRefusal(error)) ui.creation = null
        throw error
      }),
    )
    ui.creation = null
    ui.serverDraft = withoutFiles(remember(app, created))
  }
  const { id } = ui.serverDraft

  for (let attempt = 1; ; attempt += 1) {
    const expectedVersion: number = ui.serverDraft.version
    try {
      const updated: ExemptionApplication = await still(
        updateExemptionApplication(id, { ...content, expectedVersion }),
      )
      remember(app, updated)
      ui.serverDraft = { ...ui.serverDraft, version: updated.version, mediaIds: content.mediaIds }
      await still(submitExemptionApplication(id, updated.version))
      return
    } catch (error) {
      if (!isApiError(error, 409) || attempt === TRIES) throw error
      // An earlier answer may have been lost: what does the server have?
      const all: ExemptionApplication[] = await still(listMyStructuredExemptionApplications())
      const found = all.find((one) => one.id === id)
      if (!found) throw error
      remember(app, found)
      const isAsWritten =
        found.reason === content.reason &&
        found.organizationName === content.organizationName &&
        [...found.mediaIds].sort().join() === [...content.mediaIds].sort().join()
      if (found.status === 'SUBMITTED' && isAsWritten) return
      if (!['DRAFT', 'SUPPLEMENT_REQUIRED'].includes(found.status)) throw error
      ui.serverDraft = { ...ui.serverDraft, version: found.version }
    }
  }
}

/** The workspace knows it from now on, so a form that opens anew goes on with it. */
function remember({ state }: App, application: ExemptionApplication) {
  const view = mapStructuredExemptionApplication(application)
  const { exemptions } = state.workspace
  const index = exemptions.findIndex(({ id }) => id === view.id)
  if (index < 0) exemptions.unshift(view)
  else exemptions[index] = view
  return view
}

async function conclude(app: App, ui: ExemptionState, key: string | null) {
  const wasApart = ui.resubmitting !== null || ui.continued !== null
  forgetCopy(key).catch(() => {})
  Object.assign(ui, {
    success: tx(
      '申请已提交，可在“我的申请”查看审核进度。',
      'Application submitted. Track its progress in My applications.',
    ),
    error: null,
    errorField: null,
    resubmitting: null,
    continued: null,
    serverDraft: null,
    tab: 'applications',
    form: emptyForm(isOffered(ui.form.type) ? ui.form.type : firstType(app)),
    formEdited: false,
  })
  await app.reloadApiWorkspace()
  // The unsent form of another application had to wait.
  if (wasApart) await takeUpCopy(app, ui)
}
