import { type ExerciseSessionMirror, isLive, loadSession } from '../checkin/session'
import type { joinRequestEntryPanel } from '../screens/join'
import type { ActionTable, App, SubScreenParams } from './contract'
import { createScreenModule } from './screen-module'

const checkin = createScreenModule({
  load: () => import('../screens/checkin'),
  actions: (module) => module.checkinActions,
  prepare: (module, app, current) => module.restoreCheckinContinuity(app, current),
})
const courses = createScreenModule({
  load: () => import('../screens/courses'),
  actions: (module) => module.coursesActions,
})
const grades = createScreenModule({ load: () => import('../screens/grades') })
const binding = createScreenModule({
  load: () => import('../screens/binding'),
  actions: (module) => module.bindingActions,
})
const loadJoining = () => import('../screens/join')
const joining = createScreenModule({ load: loadJoining, actions: (module) => module.joinActions })
const profile = createScreenModule({
  load: () => import('../screens/profile'),
  actions: (module) => module.profileActions,
})

export const renderCheckIn = (app: App) => checkin.render(app, (module) => module.renderCheckIn(app))
export const renderCourses = (app: App) => courses.render(app, (module) => module.renderCourses(app))
export const renderGrades = (app: App) => grades.render(app, (module) => module.renderGrades(app))
export const renderProfile = (app: App) => profile.render(app, (module) => module.renderProfile(app))
export const renderRequiredProfile = (app: App) =>
  profile.render(app, (module) => module.renderRequiredProfile(app))
export const renderAccountDetails = (app: App) =>
  profile.render(app, (module) => module.renderAccountDetails(app))
export const renderSettings = (app: App) => profile.render(app, (module) => module.renderSettings(app))
export const renderAccountDeletion = (app: App) =>
  profile.render(app, (module) => module.renderAccountDeletion(app))

export const renderContactBinding = (app: App, mode: 'requiredActivation' | 'manageContacts') =>
  binding.render(app, (module) => module.renderContactBinding(app, { mode }))
export const renderActivationHelp = (app: App) =>
  binding.render(app, (module) => module.renderActivationHelp(app))

export const renderScanJoin = (app: App) => joining.render(app, (module) => module.renderScanJoin(app))
export const renderEnterInviteCode = (app: App) =>
  joining.render(app, (module) => module.renderEnterInviteCode(app))
export const renderCourseJoinConfirm = (app: App, params: SubScreenParams) =>
  joining.render(app, (module) => module.renderCourseJoinConfirm(app, params))
export const renderJoinRequestStatus = (app: App, params: SubScreenParams) =>
  joining.render(app, (module) => module.renderJoinRequestStatus(app, params))

export const renderJoinRequestEntry = (request: Parameters<typeof joinRequestEntryPanel>[0]) =>
  joining.loaded()?.joinRequestEntryPanel(request) ?? ''

/** Brings the joining screens before they are asked for: a whole class opens them at the same moment. */
export const fetchJoining = () => void loadJoining().catch(() => {})

/** An invitation in the page's address opens like one that was scanned. */
export async function openInviteLink(app: App, code: string) {
  const { state } = app
  if (state.authenticated) app.openSub('scan')
  else {
    state.showScanJoin = true
    app.navDirection = 'forward'
    app.render()
  }
  const module = await joining.ready(app).catch(() => null) // the screen's place says so
  if (state.showScanJoin || state.subScreen === 'scan') await module?.resolveCode(app, code)
}

export const joinActions: ActionTable = {
  'join.openStatus': (app) => app.openSub('joinStatus'),
}
export const coursesActions: ActionTable = {}
export const profileActions: ActionTable = {}
export const checkinActions: ActionTable = {
  /** A request for more evidence on the home tab: it opens once the check-in is there, if the student still waits. */
  async 'checkin.selectProof'(app, element, event) {
    const { workspace } = app.state
    const key = app.screenKey()
    try {
      const module = await checkin.ready(app)
      if (app.state.workspace !== workspace || app.screenKey() !== key || !app.state.authenticated) return
      ;(module.checkinActions as ActionTable)['checkin.selectProof']?.(app, element, event)
    } catch {
      app.selectTab('checkin')
    }
  },
}

/** Its page alone has a layout to keep, and whatever keeps it comes with that page. */
export const captureCheckinLayout = (viewport: HTMLElement) =>
  checkin.loaded()?.captureCheckinLayout(viewport) ?? null
export const restoreCheckinLayout = (
  app: App,
  viewport: HTMLElement,
  previous: ReturnType<typeof captureCheckinLayout>,
) => checkin.loaded()?.restoreCheckinLayout(viewport, previous, app.checkinDisclosures, app)

/** A load of the workspace waits for the check-in while there is an exercise to come back to. */
export const renderExerciseReturn = (session: ExerciseSessionMirror | null, owner: string) =>
  checkin.loaded()?.renderExerciseReturn(session, owner) ?? ''

/** A notice leads to its record, which reads its photos as it does after a press in the list. */
export async function openRecord(app: App, recordId: string) {
  app.ui.checkin = Object.assign(app.ui.checkin ?? {}, { selectedRecordId: recordId, recordOpenError: null })
  app.scrollPositions.delete('tab-checkin') // the list was left there, and the record begins at its title
  app.selectTab('checkin')
  const module = await checkin.ready(app).catch(() => null) // the tab says so itself
  if (app.state.authenticated && app.ui.checkin?.selectedRecordId === recordId) {
    await module?.readRecordEvidence(app, recordId)
  }
}

export const checkinTick = (app: App) => checkin.loaded()?.checkinTick(app)
export const attachScanCamera = (app: App) => joining.loaded()?.attachScanCamera(app)
export const joinBackInterceptor = (app: App) => joining.loaded()?.joinBackInterceptor(app) ?? false
export const attachDraftVideoPreview = (app: App) => checkin.loaded()?.attachDraftVideoPreview(app)
export const checkinBackInterceptor = (app: App) => checkin.loaded()?.checkinBackInterceptor(app) ?? false
export const coursesBackInterceptor = (app: App) => courses.loaded()?.coursesBackInterceptor(app) ?? false

const isCheckinInUse = ({ state, ui }: App) =>
  state.tab === 'checkin' ||
  ui.checkin !== undefined ||
  Boolean(state.workspace.activeServerSession) ||
  isLive(loadSession(state.workspace.student.id))

/** Part of every load of the workspace. Without its script the load still counts: the check-in says so itself. */
export async function restoreCheckinContinuity(app: App, current: () => boolean = () => true) {
  if (!isCheckinInUse(app) || !current()) return
  const module = await checkin.ready(app).catch(() => null)
  if (!module || !current()) return
  await module.restoreCheckinContinuity(app, current)
  const openRecord = app.ui.checkin?.selectedRecordId
  if (openRecord && current()) void module.readRecordEvidence(app, openRecord) // the load came without it
}

export async function resumeCheckinContinuity(app: App) {
  const { workspace, authenticated } = app.state
  if (!authenticated || !isCheckinInUse(app)) return
  try {
    const module = await checkin.ready(app)
    if (app.state.workspace === workspace && app.state.authenticated)
      await module.resumeCheckinContinuity(app)
  } catch {
    // The check-in offers its own retry.
  }
}
