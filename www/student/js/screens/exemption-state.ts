import type { UserFacingError } from '../api'
import {
  deleteApplicationDraft,
  readApplicationDrafts,
  writeApplicationDraft,
} from '../applications/application-draft-store'
import {
  type ApplicationForm,
  emptyForm,
  enduranceExemptionTypeForGender,
  isOffered,
  isSupplement,
  placeOf,
  statusOf,
} from '../applications/application-form'
import { applicationProofCount } from '../checkin/media/proofs'
import { currentCourse } from '../courses/course-selection'
import { tx } from '../i18n'
import type { App, SubScreenParams } from '../shell/contract'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Dropped when the student switches to another class. */
    exemption?: ExemptionState
  }
}

export type MarkedField = 'organization' | 'reason' | 'proofs'

export interface ExemptionState {
  tab: 'applications' | 'new'
  selectedId: string | null
  /** Each opening of the screen leads to its target once. */
  _consumedTarget: SubScreenParams | null
  /** What was written for this class and isn't sent yet: one form for each place. */
  unsent: ApplicationForm[]
  /** Until the device has told of them. */
  reading: Promise<void> | null
  /** The one that is open. */
  form: ApplicationForm
  error: UserFacingError | string | null
  errorField: MarkedField | null
  success: string | null
  submitting: boolean
  uploadProgress: string | null
  /** Files that are being prepared, and how many of all were refused. */
  arriving: number
  refused: number
  /** What was said of the last one. */
  refusal: string | null
  proofPreviewUrls: Record<string, string>
  proofMimeTypes: Record<string, string>
  proofPreviewLoading: boolean
  proofPreviewError: string | null
}

/** What the form begins with. */
const firstType = ({ state }: App) =>
  enduranceExemptionTypeForGender(state.workspace.student.gender) ?? 'team'

/** The state as it is, or a fresh one with what the device keeps. */
export function exemptionState(app: App): ExemptionState {
  if (app.ui.exemption) return app.ui.exemption
  const ui: ExemptionState = {
    tab: 'applications',
    selectedId: null,
    _consumedTarget: null,
    unsent: [],
    reading: null,
    form: emptyForm(firstType(app), applicationOwner(app)),
    error: null,
    errorField: null,
    success: null,
    submitting: false,
    uploadProgress: null,
    arriving: 0,
    refused: 0,
    refusal: null,
    proofPreviewUrls: {},
    proofMimeTypes: {},
    proofPreviewLoading: false,
    proofPreviewError: null,
  }
  app.ui.exemption = ui
  ui.reading = takeUpForms(app, ui)
  return ui
}

export const selectedApplication = ({ state, ui }: App) =>
  state.workspace.exemptions.find(({ id }) => id === ui.exemption?.selectedId) ?? null

/** The application behind whose card a form was written. */
const ownOf = ({ state }: App, { place }: ApplicationForm) =>
  state.workspace.exemptions.find(({ id }) => place.endsWith(id))

/** It may have been sent meanwhile, by another tab or phone. */
function isOwnSent(app: App, form: ApplicationForm) {
  const own = ownOf(app, form)
  return own !== undefined && placeOf(own) !== form.place
}

/** What a form goes on with at the server: its own application, or a draft of its type that no other form has. */
export function applicationOf(app: App, form: ApplicationForm) {
  if (isSupplement(form)) return ownOf(app, form) ?? null
  const { exemptions } = app.state.workspace
  const drafts = exemptions.filter((one) => one.type === form.type && statusOf(one) === 'DRAFT')
  const taken = app.ui.exemption?.unsent.map(({ place }) => place) ?? []
  const own = drafts.find((one) => placeOf(one) === form.place)
  return own ?? drafts.find((one) => !taken.includes(placeOf(one))) ?? null
}

export const isPending = ({ state }: App, type: string) =>
  state.workspace.exemptions.some((one) => one.type === type && statusOf(one) === 'SUBMITTED')

/** The documents of the form, and what an application that gets more has from before. */
export function mediaOf(app: App, form: ApplicationForm) {
  const earlier = (isSupplement(form) && applicationOf(app, form)?.mediaIds) || []
  const kept = earlier.filter((id) => !form.removed?.includes(id))
  return [...new Set([...kept, ...form.proofs.flatMap(({ mediaId }) => mediaId || [])])]
}

export const exemptionProofCount = (app: App, form: ApplicationForm) =>
  applicationProofCount(mediaOf(app, form), form.proofs)

/** What the server has sent on just as it's written here: the answer to a try may have been lost. */
export const sentAs = (app: App, form: ApplicationForm) =>
  app.state.workspace.exemptions.find(
    (one) =>
      statusOf(one) !== 'DRAFT' &&
      placeOf(one) !== form.place &&
      one.type === form.type &&
      one.organization === form.organization.trim() &&
      one.reason === form.reason.trim() &&
      form.proofs.every(({ mediaId }) => mediaId) &&
      [...one.mediaIds].sort().join() === mediaOf(app, form).sort().join(),
  )

// What the device keeps

export function applicationOwner({ state }: App): string | null {
  const { student, courses } = state.workspace
  const enrolled = courses.filter((one) => one.enrollmentStatus === 'enrolled' && one.enrollmentId)
  const course = currentCourse(state.workspace) ?? (enrolled.length === 1 ? enrolled[0] : null)
  if (!student.localOwnerId || !course?.enrollmentId) return null
  return `${student.localOwnerId}:enrollment:${course.enrollmentId}:v${course.enrollmentVersion ?? 1}`
}

/**
 * The new application of the class as it was left, or an empty one. What was written on a draft that another tab or
 * phone has sent meanwhile is a new application too.
 */
export const newForm = (app: App, { unsent, form }: ExemptionState) =>
  unsent.find((one) => !one.place || (!isSupplement(one) && isOwnSent(app, one))) ??
  emptyForm(isOffered(form.type) ? form.type : firstType(app), applicationOwner(app))

async function takeUpForms(app: App, ui: ExemptionState) {
  const owner = applicationOwner(app)
  for (const form of await (owner ? readApplicationDrafts(owner) : [])) {
    // Nobody comes back to what was sent.
    if ((isSupplement(form) && isOwnSent(app, form)) || sentAs(app, form)) forget(ui, form).catch(() => {})
    else if (isOffered(form.type) || ownOf(app, form)) ui.unsent.push(form)
    if (!isSupplement(form)) {
      form.notice ??= tx(
        '已恢复本机草稿，可继续编辑或切换申请类型。',
        'Local draft restored. You can edit it or change its type.',
      )
    }
  }
  ui.form = newForm(app, ui)
  ui.reading = null
  if (app.ui.exemption === ui) app.render()
}

const withoutVersion = (key: string) => key.replace(/:v\d+(:.*)?$/, '')

/** The class may have a new version by now: the next visit looks under that one for everything that was written. */
function followVersion(app: App, { unsent }: ExemptionState) {
  const owner = applicationOwner(app)
  for (const form of unsent) {
    const { key, place } = form
    if (!owner || !key || key === owner + place || withoutVersion(key) !== withoutVersion(owner)) continue
    form.key = owner + place
    for (const change of [deleteApplicationDraft(key), writeApplicationDraft(form)]) change.catch(() => {})
  }
}

const notKept = () =>
  tx('本机草稿保存失败，请保持页面打开后重试。', 'Local draft saving failed. Keep this page open and retry.')

export async function persistApplication(app: App, ui: ExemptionState, form = ui.form) {
  if (!form.key) return
  ui.unsent = [form, ...ui.unsent.filter(({ place }) => place !== form.place)]
  followVersion(app, ui)
  const isKept = await writeApplicationDraft(form).then(
    () => true,
    () => false,
  )
  const { notice } = form
  if (!isKept) form.notice = notKept()
  else if (notice === notKept()) form.notice = null
  if (form.notice !== notice) app.render() // typing draws nothing anew
}

export async function forget(ui: ExemptionState, form: ApplicationForm) {
  const { key } = form
  form.key = null // a file that is still on its way isn't kept any more
  ui.unsent = ui.unsent.filter((one) => one !== form)
  if (key) await deleteApplicationDraft(key)
}
