import type { ExemptionApplicationInput } from '../../../../contracts/sports'
import type { ExemptionApplicationView, UserFacingError } from '../api'
import {
  deleteApplicationDraft,
  hasApplicationDraft,
  readApplicationDraft,
  writeApplicationDraft,
} from '../applications/application-draft-store'
import {
  type ApplicationForm,
  emptyForm,
  enduranceExemptionTypeForGender,
  isOffered,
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
  /** Whose it is and of which class, also when another class is open by now. */
  owner: string | null
  tab: 'applications' | 'new'
  selectedId: string | null
  /** Each opening of the screen leads to its target once. */
  _consumedTarget: SubScreenParams | null
  /** The application that gets more material. */
  resubmitting: ExemptionApplicationView | null
  /** A draft whose card was pressed: it has a copy of its own, so that the unsent form waits untouched. */
  continued: string | null
  /** Drafts of the server that have a copy of their own here: no other form goes on with them. */
  apart: string[]
  /** What the form continues on the server. */
  serverDraft: ExemptionApplicationView | null
  /** A new application whose answer never came: it is asked for again, not made again. */
  creation: { key: string; input: ExemptionApplicationInput } | null
  form: ApplicationForm
  /** A copy of the device that arrives later replaces nothing. */
  formEdited: boolean
  error: UserFacingError | string | null
  errorField: MarkedField | null
  success: string | null
  submitting: boolean
  uploadProgress: string | null
  /** Files that are being prepared, one after another, and how many of all were refused. */
  arriving: number
  arrival: Promise<void>
  refused: number
  proofPreviewUrls: Record<string, string>
  proofMimeTypes: Record<string, string>
  proofPreviewLoading: boolean
  proofPreviewError: string | null
}

/** What the form begins with. */
export const firstType = ({ state }: App) =>
  enduranceExemptionTypeForGender(state.workspace.student.gender) ?? 'team'

/** The state as it is, or a fresh one with what the device keeps. */
export function exemptionState(app: App): ExemptionState {
  const owner = applicationOwner(app)
  if (app.ui.exemption) return Object.assign(app.ui.exemption, { owner })
  const ui: ExemptionState = {
    owner,
    tab: 'applications',
    selectedId: null,
    _consumedTarget: null,
    resubmitting: null,
    continued: null,
    apart: [],
    serverDraft: null,
    creation: null,
    form: emptyForm(firstType(app)),
    formEdited: false,
    error: null,
    errorField: null,
    success: null,
    submitting: false,
    uploadProgress: null,
    arriving: 0,
    arrival: Promise.resolve(),
    refused: 0,
    proofPreviewUrls: {},
    proofMimeTypes: {},
    proofPreviewLoading: false,
    proofPreviewError: null,
  }
  app.ui.exemption = ui
  forgetSentCopies(app)
  ui.arrival = takeUpCopy(app, ui) // a new file joins what was kept
  return ui
}

export const selectedApplication = ({ state, ui }: App) =>
  state.workspace.exemptions.find(({ id }) => id === ui.exemption?.selectedId) ?? null

const draftsOf = ({ state }: App) => state.workspace.exemptions.filter((one) => statusOf(one) === 'DRAFT')

/** The draft of the server with which a form of this type goes on. */
export function serverDraftOf(app: App, { continued, apart }: ExemptionState, type: string) {
  const drafts = draftsOf(app).filter((one) => one.type === type)
  return drafts.find(({ id }) => id === continued) ?? drafts.find(({ id }) => !apart.includes(id)) ?? null
}

/** The form alone says what belongs to it. */
export const withoutFiles = (application: ExemptionApplicationView) => ({ ...application, mediaIds: [] })

export const isPending = ({ state }: App, type: string) =>
  state.workspace.exemptions.some((one) => one.type === type && statusOf(one) === 'SUBMITTED')

/** What an application has from before, beside the documents of the form. */
export const earlierMedia = ({ serverDraft, form }: ExemptionState) =>
  (serverDraft?.mediaIds ?? []).filter((id) => !form.removed?.includes(id))

export const exemptionProofCount = (ui: ExemptionState) =>
  applicationProofCount(earlierMedia(ui), ui.form.proofs)

// The copy on the device: one unsent form for each class, and one for each application that gets more material

export function applicationOwner({ state }: App): string | null {
  const { student, courses } = state.workspace
  const enrolled = courses.filter((one) => one.enrollmentStatus === 'enrolled' && one.enrollmentId)
  const course = currentCourse(state.workspace) ?? (enrolled.length === 1 ? enrolled[0] : null)
  if (!student.localOwnerId || !course?.enrollmentId) return null
  return `${student.localOwnerId}:enrollment:${course.enrollmentId}:v${course.enrollmentVersion ?? 1}`
}

export function copyKey({ owner, resubmitting, continued }: ExemptionState) {
  const apart = resubmitting ? `supplement:${resubmitting.id}` : continued && `draft:${continued}`
  return owner && apart ? `${owner}:${apart}` : owner
}

export async function persistApplication(ui: ExemptionState) {
  ui.formEdited = true
  const key = copyKey(ui)
  if (!key) return
  const { form } = ui
  await writeApplicationDraft(key, form).catch(() => {
    form.notice = tx(
      '本机草稿保存失败，请保持页面打开后重试。',
      'Local draft saving failed. Keep this page open and retry.',
    )
  })
}

const sentApplications = ({ state }: App) =>
  state.workspace.exemptions.filter((one) => !['DRAFT', 'SUPPLEMENT_REQUIRED'].includes(statusOf(one)))

/** A try may have worked though its answer was lost: nobody comes back to its copy. */
function forgetSentCopies(app: App) {
  const owner = applicationOwner(app)
  for (const { id } of sentApplications(app)) {
    for (const apart of ['supplement', 'draft'])
      forgetCopy(owner && `${owner}:${apart}:${id}`).catch(() => {})
  }
}

/** What asks for more was sent too, unless the copy is what it gets. */
const isSent = (
  { state }: App,
  { resubmitting }: ExemptionState,
  { type, organization, reason, proofs }: Omit<ApplicationForm, 'notice'>,
) =>
  proofs.length > 0 &&
  state.workspace.exemptions.some(
    (one) =>
      statusOf(one) !== 'DRAFT' &&
      one.id !== resubmitting?.id &&
      one.type === type &&
      one.organization === organization.trim() &&
      one.reason === reason.trim() &&
      proofs.every(({ mediaId }) => mediaId && one.mediaIds.includes(mediaId)),
  )

const restored = () =>
  tx(
    '已恢复本机草稿，可继续编辑或切换申请类型。',
    'Local draft restored. You can edit it or change its type.',
  )

async function draftsApart(app: App) {
  const owner = applicationOwner(app)
  const ids = draftsOf(app).map(({ id }) => id)
  const kept = await Promise.all(
    ids.map((id) => hasApplicationDraft(`${owner}:draft:${id}`).catch(() => false)),
  )
  return ids.filter((_, index) => kept[index])
}

export async function takeUpCopy(app: App, ui: ExemptionState) {
  const key = copyKey(ui)
  const { form, resubmitting } = ui
  ui.apart = await draftsApart(app)
  const copy = key && (await readApplicationDraft(key).catch(() => undefined))
  if (!copy || app.ui.exemption !== ui || ui.form !== form || ui.formEdited) return
  if (isSent(app, ui, copy)) return forgetCopy(key)
  if (resubmitting ? copy.type !== resubmitting.type : !isOffered(copy.type)) return
  ui.form = {
    ...copy,
    notice: copy.notice ?? (resubmitting ? null : restored()),
  }
  if (!resubmitting) {
    const begun = serverDraftOf(app, ui, copy.type)
    ui.serverDraft = begun && withoutFiles(begun) // what was removed here stays removed
  }
  app.render()
}

export async function hasUnsent(app: App) {
  const owner = applicationOwner(app)
  const copy = owner && (await readApplicationDraft(owner))
  return Boolean(copy && (copy.organization || copy.reason || copy.proofs.length > 0))
}

export const forgetCopy = async (key: string | null) => {
  if (key) await deleteApplicationDraft(key)
}
