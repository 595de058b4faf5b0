import type { SportsWorkspace, StudentIdentityRead, SupplementTiming, UserFacingError } from '../api'
import type { InviteCourse } from '../joining/invitations'
import type { Markup } from '../markup'
import type { StudentNotice } from '../notices/v81-review'
import type { BUILD, SportsSessionMarker, ThemeMode, WorkspaceOverlay } from '../store'
import type { SharedAttributes } from './attributes'
import type { PageSwitches } from './deployment'

export type { SharedAttributes, SportsSessionMarker, SportsWorkspace, UserFacingError }

/** The element that names an action, with its arguments in `dataset`. */
export interface ActionElement extends HTMLElement {
  readonly dataset: SharedAttributes
}

/**
 * What a press, a submission, typing or a change does. Nobody waits for an action or catches its failure: it
 * reports its own. An action may name a narrower element, such as the input that it sits on.
 */
export type Action = { run(app: App, element: ActionElement, event: Event): unknown }['run']
export type ActionTable = Record<string, Action>

/** True when the press is used up. */
export type BackInterceptor = (app: App) => boolean
/** Runs after every drawing of the page; most of its nodes are the same as before. */
type AfterRenderHook = (app: App) => void

export type TabName = 'dashboard' | 'courses' | 'checkin' | 'grades' | 'profile'
export type SubScreenName =
  | 'endurance'
  | 'exemption'
  | 'account'
  | 'settings'
  | 'accountDeletion'
  | 'binding'
  | 'privacy'
  | 'help'
  | 'feedback'
  | 'about'
  | 'changelog'
  | 'scan'
  | 'enterCode'
  | 'joinStatus'
  | 'joinConfirm'
export type SubScreenParams = Record<string, unknown>

export interface SportsDialogSpec {
  title?: string | Markup
  body?: string | Markup
  contentHtml?: Markup
  buttons: {
    label: string | Markup
    action: string
    args?: SharedAttributes
    kind?: 'primary' | 'danger' | 'plain'
  }[]
  /** False: neither a press beside it nor going back closes it. */
  dismissible?: boolean
  motion?: 'checkin-end'
  motionId?: string
  /** The exercise that a question about its end belongs to, and whether a slide led to it. */
  sessionKey?: string
  slideComplete?: boolean
}

export interface SystemModeStatus {
  mode: 'NORMAL' | 'MAINTENANCE'
  supplementTiming: SupplementTiming
  title: string
  message: string
  estimatedRecoveryTime: string | null
  plannedMaintenanceAt: string | null
  policyVersion: number | null
  updatedAt: string | null
}

export interface SportsPreferences {
  locale: 'en' | 'zh-CN'
  pushEnabled: boolean
  emailEnabled: boolean
  version: number
}

/** What the connection notice needs to know of a failure. */
export type ConnectionError = Pick<UserFacingError, 'category' | 'title'>

interface PendingInvite {
  code: string
  course: InviteCourse
}

export interface SportsAppState {
  systemMode: 'NORMAL' | 'MAINTENANCE'
  /** A status has been applied, or none is needed. */
  systemModeChecked: boolean
  systemModeStatus: SystemModeStatus
  connectionError: ConnectionError | null
  /** Whether the backend answers again is being tried right now. */
  isReconnecting: boolean

  isRestoringSession: boolean
  privacyConsentChecked: boolean
  needsPrivacyConsent: boolean
  authenticated: boolean
  requiresContactBinding: boolean
  activationSupportScreen: 'privacy' | 'help' | null

  workspace: SportsWorkspace
  isLoading: boolean
  lastError: UserFacingError | null
  /** The workspace on show is older than a failed reload. */
  isShowingCachedData: boolean
  courseSwitchInProgress: boolean
  preferences: SportsPreferences | null

  loginPrivacyAccepted: boolean
  showLoginPrivacy: boolean
  showEmailLogin: boolean
  showRecoveryRequest: boolean
  showScanJoin: boolean
  pendingInvite: PendingInvite | null
  preLoginGuideCompleted: boolean
  postEnrollmentGuideCompleted: boolean

  tab: TabName
  subScreen: SubScreenName | null
  subParams: SubScreenParams
  notificationSheetOpen: boolean
  dialog: SportsDialogSpec | null
}

/**
 * What screens remember until the student signs out. Each screen declares its own member where it lives:
 * `declare module '../shell/contract' { interface ScreenStates { scan?: ScanState } }`
 */
export interface ScreenStates {
  preferenceIntent?: {
    input: { locale: 'en' | 'zh-CN'; pushEnabled: boolean; emailEnabled: boolean; expectedVersion: number }
    key: string
  } | null
  preferenceSaving?: boolean
  preferenceError?: UserFacingError | null
}

/** The client's one application object: screens read its state and change it through these operations. */
export interface App {
  readonly BUILD: typeof BUILD
  readonly page: PageSwitches
  readonly state: SportsAppState
  ui: ScreenStates
  readonly actions: ActionTable
  /** Of the next change of screen; every render uses it up. */
  navDirection: 'forward' | 'back' | 'none'
  readonly scrollPositions: Map<string, number>
  lastScreenKey: string
  overlay: WorkspaceOverlay
  _viewport: HTMLElement | null
  readonly _backInterceptors: BackInterceptor[]
  readonly _afterRenderHooks: AfterRenderHook[]
  workspaceGeneration: number
  inviteLinkConsumed: boolean
  readonly checkinDisclosures: Map<string, Record<string, boolean>>

  start(viewport: HTMLElement): void
  render(): void
  registerAfterRender(hook: AfterRenderHook): void
  screenKey(): string
  renderAuthContent(): Markup | ''
  renderTabContent(): Markup | ''
  renderSubScreen(): Markup | ''
  renderAuthenticatedShell(): Markup | ''
  bottomNavHtml(): Markup | ''
  renderDialog(): Markup | ''

  handleBack(): boolean
  registerBackInterceptor(interceptor: BackInterceptor): void
  openSub(name: SubScreenName, params?: SubScreenParams): void
  closeSub(): void
  selectTab(tab: TabName): void
  showDialog(dialog: SportsDialogSpec): void
  closeDialog(): void

  /** Every action that changes something on the server asks this first. */
  isWriteAllowed(): boolean
  hasActiveEnrollment(): boolean
  canStartNewCourseJoin(): boolean
  visibleNotices(): StudentNotice<SportsWorkspace['notices'][number]>[]
  unreadNoticeCount(): number
  markNoticeRead(id: string): Promise<boolean>
  markAllNoticesRead(): Promise<boolean>

  isApiMode(): boolean
  isLocalPreview(): boolean
  enterLocalPreview(): boolean
  /** After new tokens are stored: the student is signed in from here on, whether loading succeeds or not. */
  completeApiLogin(): Promise<boolean>
  restoreRememberedSession(): boolean
  reloadApiWorkspace(identity?: StudentIdentityRead, enrollmentId?: string): Promise<boolean>
  logout(options?: { clearAccountData?: boolean }): void
  leaveEndedSignIn(reason: unknown): void
  followOtherTabs(): void

  setAppLanguage(language: 'en' | 'zh'): Promise<void>
  applyAppLanguage(language: 'en' | 'zh'): void
  /** Keeps the preferences that a load has read, and speaks their language. */
  takePreferences(read: SportsPreferences): void
  applyTheme(): void
  setThemeMode(mode: ThemeMode): void
  saveOverlay(): void

  applySystemModeStatus(status: Partial<SystemModeStatus>): void
  refreshSystemMode(): Promise<void> | undefined
  retryConnection(): Promise<void>
  showNetworkFailure(failure?: unknown): void
}
