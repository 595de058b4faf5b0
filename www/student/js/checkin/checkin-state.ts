import type { ExerciseSession } from '../../../../contracts/sports'
import {
  currentApiSessionEpoch,
  isCurrentApiSessionEpoch,
  type SportsWorkspace,
  type UserFacingError,
} from '../api'
import { currentCourse } from '../courses/course-selection'
import type { SportsDialogSpec } from '../shell/contract'
import type { CheckinHost } from './checkin-host'
import { type ProofDraft, supplementScope, UNSTARTED } from './media/checkin-drafts'
import type { UploadProgress } from './media/upload-progress'
import { type ExerciseSessionMirror, loadSession, saveSession } from './session'

declare module '../shell/contract' {
  interface ScreenStates {
    /** Whoever only opens a record sets `selectedRecordId` alone; `checkinState` completes it. */
    checkin?: Partial<CheckinState>
  }
}

export type CreditType = 'course' | 'general'

export interface ShownOriginal {
  id: string
  name: string
  savedAt: string
  size?: number
  url: string
}

export interface ShownOriginals {
  rows: ShownOriginal[]
  isReading: boolean
  dialog?: SportsDialogSpec
}

export interface CheckinState {
  /** Which half shows while no exercise has the whole screen. */
  tab: 'exercise' | 'records'
  /** What is chosen for the next exercise. */
  setup: { creditType: CreditType; generalSportType: string; generalCustomSportName: string }
  pickerOpen?: boolean
  pickerExpanded?: boolean

  /** A change of the session is under way: no other one begins. */
  sessionTransitioning: boolean
  /** It is the end. */
  endingSession?: boolean
  /** Nobody knows whether the last change arrived: the server is asked until it answers. */
  unsettled?: {
    /** By the page's own time, as below. */ nextRead: number
    notice: SportsDialogSpec | null
  } | null
  activeSessionConflict: ActiveSessionConflict | null
  nextAutoEndAttempt?: number
  endDialogSequence?: number

  /** The evidence of the current scope, in the order of its capture. */
  drafts: ProofDraft[]
  /** Whose evidence `drafts` holds; null makes the next restore read it again. */
  draftScope?: string | null
  /** The next restore looks for what the server holds of an ended exercise, and leaves `drafts` as they are. */
  asksServerAgain?: boolean
  restoringDrafts?: boolean
  normalizingVideo?: boolean
  captureError: string | null
  previewDraftId: string | null
  /** What the dialog of the photos as they were taken shows. */
  originals?: ShownOriginals
  liveCamera: { mode: string | null; stream?: MediaStream | null }

  finish: { submitting: boolean; validation?: 'description' | 'proof' | null; error?: UserFacingError | null }
  /** The one status line below the page. */
  mediaNotice: string | null
  uploadProgress?: UploadProgress | null
  uploadDraftId?: string | null
  descriptionSave?: 'saved' | 'error'
  /** Words that the device could not keep; they live as long as the page. */
  unsavedDescription?: { session: string; text: string } | null

  /** The record that gets further evidence. */
  focusProofRecordId: string | null
  proofSubmissionIntent?: {
    recordId: string
    mediaIds: string[]
    expectedVersion: number
    key: string
  } | null

  selectedRecordId: string | null
  recordOpenError: string | UserFacingError | null
  recordProofLoadingId: string | null
  recordFilter?: 'all' | CreditType
  loadingRecords?: boolean
  recordListError?: UserFacingError | null
  /** It was about earlier records, which belong to the end of the list. */
  recordListMore?: boolean
  recordListScroll?: number
  restoreRecordScroll?: boolean
  /** Just submitted: its row stands out. */
  freshRecordId?: string | null
  historySettings?: object | null

  quelmarisEvidenceOpen?: boolean
}

export interface ActiveSessionConflict {
  error: unknown
  session: { status?: string | null; startedAt?: string | null } | null
  refreshing: boolean
  /** Asked again, the server knew of none. */
  noActive: boolean
  refreshMessage: string | null
}

/** The one way to the check-in's state; it lives until the student signs out or changes the class. */
export function checkinState({ ui, state }: Pick<CheckinHost, 'ui' | 'state'>): CheckinState {
  const known = ui.checkin ?? {}
  ui.checkin = known
  if (known.setup && known.liveCamera && known.drafts && known.finish) return known as CheckinState

  const { workspace } = state
  const defaults: CheckinState = {
    tab: 'exercise',
    setup: {
      creditType:
        categoryLocked(workspace, 'course') && !categoryLocked(workspace, 'general') ? 'general' : 'course',
      generalSportType: 'running',
      generalCustomSportName: '',
    },
    sessionTransitioning: false,
    activeSessionConflict: null,
    drafts: [],
    captureError: null,
    previewDraftId: null,
    liveCamera: { mode: null, stream: null },
    finish: { submitting: false },
    mediaNotice: null,
    focusProofRecordId: null,
    selectedRecordId: null,
    recordOpenError: null,
    recordProofLoadingId: null,
  }
  return Object.assign(known, { ...defaults, ...known })
}

// Whose it is

type Owned = Pick<CheckinHost, 'state'>

/** The student number: it keys the exercise and its evidence on this device. */
export const accountId = ({ state }: Owned) => state.workspace.student.id

/** The account itself: it keys the originals of photos and what waits for the phone's album. */
export const originalOwnerId = (app: Owned) => app.state.workspace.student.localOwnerId || accountId(app)

export const exerciseOf = (app: Owned) => loadSession(accountId(app))

export const persist = (app: Owned, session: ExerciseSessionMirror | null) =>
  saveSession(accountId(app), session)

/** The request for further evidence that is being answered. */
export function selectedProofTodo({ ui, state }: Pick<CheckinHost, 'ui' | 'state'>) {
  const focused = ui.checkin?.focusProofRecordId
  return (focused && state.workspace.proofTodos.find(({ recordId }) => recordId === focused)) || null
}

export function exerciseScope(app: Owned) {
  const exercise = exerciseOf(app)
  return (exercise && exercise.phase !== 'submitted' && exercise.serverId) || UNSTARTED
}

/** What the evidence being captured belongs to: a returned record, or the exercise. */
export function draftScope(app: Pick<CheckinHost, 'ui' | 'state'>) {
  const todo = selectedProofTodo(app)
  return todo ? supplementScope(todo.recordId) : exerciseScope(app)
}

// What the workspace allows

/** A target of no hours at all closes the category; an unknown one closes nothing. */
export const categoryLocked = ({ hourRule }: Pick<SportsWorkspace, 'hourRule'>, category: CreditType) =>
  (category === 'course' ? hourRule.courseRequired : hourRule.generalRequired) === 0

/** The class that is open for check-ins. */
export function findCurrentCourse(workspace: SportsWorkspace) {
  const course = currentCourse(workspace)
  const isOpen = ['active', 'open', 'enabled'].includes((course?.status ?? '').trim().toLowerCase())
  return isOpen ? course : null
}

export const isOpenSession = (session: Pick<ExerciseSession, 'status'> | null | undefined) =>
  session?.status === 'IN_PROGRESS' || session?.status === 'PAUSED'

/**
 * What is begun here ends here: after signing out, or in another class, a late answer changes nothing and says
 * nothing. Ask after every wait.
 */
export function checkinContext(app: Pick<CheckinHost, 'ui' | 'state'>) {
  const entry = checkinState(app)
  const owner = accountId(app)
  const epoch = currentApiSessionEpoch()
  return () => app.ui.checkin === entry && accountId(app) === owner && isCurrentApiSessionEpoch(epoch)
}
