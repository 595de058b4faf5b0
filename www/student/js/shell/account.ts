/*
 * Signs the student in and out and loads the workspace into app.state. A fresh login and a
 * remembered session both pass through signIn and then reloadApiWorkspace, which numbers each load
 * and gives load a check to repeat after its waits, so that an overtaken answer writes nothing
 * more. Logging out, a sign-in ended by the server and one ended in another tab all go through
 * forgetAccount. The local preview stands apart: its marker in localStore makes reloadApiWorkspace
 * return without asking the server.
 */
import {
  ApiError,
  clearApiSession,
  currentApiSessionEpoch,
  currentApiUserId,
  getMyPreferences,
  hasApiSession,
  isCurrentApiSessionEpoch,
  loadApiStudentIdentity,
  logoutApi,
  toUserFacingError,
} from '../api'
import { STORAGE_PREFIX } from '../browser-storage'
import { isLive, loadSession } from '../checkin/session'
import { tx } from '../i18n'
import { forgetCodeStep } from '../joining/code-step'
import { forgetInvitation } from '../joining/kept-join'
import { localStore } from '../store'
import { revokeTransientBlobUrls } from './blob-urls'
import type { App } from './contract'
import { emptyWorkspace } from './data'
import { restoreCheckinContinuity } from './lazy-student-screens'
import { LOCAL_PREVIEW_ACCOUNT_ID, LOCAL_PREVIEW_SESSION_KIND, localPreviewEnabled } from './local-preview'

type Account = Pick<
  App,
  | 'isApiMode'
  | 'isLocalPreview'
  | 'enterLocalPreview'
  | 'completeApiLogin'
  | 'restoreRememberedSession'
  | 'reloadApiWorkspace'
  | 'logout'
  | 'leaveEndedSignIn'
  | 'followOtherTabs'
  | 'hasActiveEnrollment'
  | 'canStartNewCourseJoin'
>

/**
 * For work nobody waits for: its failure must not surface as an unhandled rejection.
 */
const ignore = () => {}
const TOKENS_KEY = `${STORAGE_PREFIX}apiTokens`

export function createAccount(app: App): Account {
  const { state } = app
  // Set in signIn and compared in followOtherTabs to notice that another tab has signed in
  // somebody else. It may go stale after signing out, since it is compared only while
  // authenticated.
  let userId: string | null = null

  /** What a load tells in the end; a load that was overtaken tells nothing. */
  async function load(
    current: () => boolean,
    identity?: Awaited<ReturnType<typeof loadApiStudentIdentity>>,
    enrollmentId?: string,
  ) {
    const assembly = import('../api/workspace') // on its way while the server says who this is
    // If the identity fails first, nobody awaits this import any more, and its own failure would
    // go unhandled. The promise itself still rejects where it is used below.
    assembly.catch(ignore)
    const known = identity ?? (await loadApiStudentIdentity())
    const { me, student } = known
    import('../checkin/media/native-album')
      .then(({ flushNativeAlbum }) => flushNativeAlbum(student.localOwnerId ?? ''))
      .catch(ignore)
    // What follows writes to the store and to state, so a load that was overtaken while waiting
    // has to stop here. The same check follows each later wait.
    if (!current()) return false

    // signIn may have stored no account id because the identity couldn't be read. It is filled in
    // here, and the time of signing in is carried over.
    const marker = localStore.getSession()
    localStore.setSession({
      kind: 'api',
      accountId: student.id,
      signedInAt: marker?.kind === 'api' ? marker.signedInAt : null,
    })
    state.postEnrollmentGuideCompleted = localStore.hasCompletedPostEnrollmentGuide(student.id)

    // Without a proven address the load ends with the student alone: neither workspace nor
    // preferences are asked for. It still counts as a success, so an earlier error is cleared.
    if (me.user.status === 'PENDING_CONTACT_BINDING' || !me.user.emailVerified) {
      state.workspace = { ...emptyWorkspace(), student }
      state.requiresContactBinding = true
      return true
    }

    // Both answers must be there before either is applied. If one fails, the workspace shown
    // before stays as it was.
    const [{ workspace, activeServerSession, supplements }, preferences] = await Promise.all([
      assembly.then(({ loadApiWorkspace }) => loadApiWorkspace(known, enrollmentId)),
      getMyPreferences(),
    ])
    if (!current()) return false
    app.takePreferences(preferences)
    state.workspace = { ...workspace, activeServerSession }
    localStore.setSelectedEnrollment(student.localOwnerId ?? '', workspace.selectedEnrollmentId ?? null)
    // An enrollment is named when the course is switched, and what these screens hold belongs to
    // the course before.
    if (enrollmentId) {
      for (const screen of ['checkin', 'exemption', 'courses'] as const) delete app.ui[screen]
    }

    // Without the list of supplements it can't be told which drafts are still needed, so nothing
    // is cleared.
    if (supplements) {
      import('../checkin/media/checkin-drafts')
        .then(({ clearForgottenDrafts, supplementScope }) => {
          // Read when the cleaning starts, so that an exercise begun since the load is kept as
          // well as the one the server named.
          const exercise = loadSession(student.id)
          const exercises = [activeServerSession?.id, isLive(exercise) ? exercise.serverId : undefined]
          return clearForgottenDrafts(student.id, [...exercises, ...supplements.map(supplementScope)])
        })
        .catch(ignore)
    }

    // Has to be read before the restoring, which may fill app.ui.checkin. It is true on the first
    // load and again after a switch of course, and then a live exercise opens the check-in tab;
    // later reloads leave the student on his tab.
    const firstUse = !app.ui.checkin
    await restoreCheckinContinuity(app, current)
    if (!current()) return false
    if (firstUse && isLive(loadSession(student.id))) state.tab = 'checkin'
    // Lifted last: when a load after binding fails, the student is still held at the binding and
    // can repeat the reading.
    state.requiresContactBinding = false
    return true
  }

  // Marks the student as signed in without loading anything; the workspace is left to the caller.
  // The account id is null when tokens exist but the identity isn't known yet.
  function signIn(accountId: string | null, signedInAt: string | null) {
    localStore.setSession({ kind: 'api', accountId, signedInAt })
    userId = currentApiUserId()
    Object.assign(state, {
      authenticated: true,
      lastError: null,
      isShowingCachedData: false,
      // The ways in are behind the student; signing out leads to their start.
      showEmailLogin: false,
      showRecoveryRequest: false,
      showScanJoin: false,
      pendingInvite: null,
      subScreen: null,
      subParams: {},
    })
    state.postEnrollmentGuideCompleted =
      accountId !== null && localStore.hasCompletedPostEnrollmentGuide(accountId)
    app.navDirection = 'forward'
  }

  /** Nothing of one account is left on the page for the next. */
  function forgetAccount() {
    localStore.clearSession()
    forgetCodeStep()
    // Must come before app.ui is replaced, as the blob URLs are found through it.
    revokeTransientBlobUrls(app.ui)
    app.ui = {}
    app.scrollPositions.clear()
    app.overlay = localStore.getOverlay()
    // A student on the way into a class goes on there, with an address in place of the sign-in.
    app.inviteLinkConsumed = false
    // With isLoading already false, a load still on its way finds no waiting to end and doesn't
    // render again. Any open dialog goes too, so a message about the sign-out has to be shown
    // afterwards.
    Object.assign(state, {
      authenticated: false,
      isLoading: false,
      courseSwitchInProgress: false,
      preferences: null,
      requiresContactBinding: false,
      workspace: emptyWorkspace(),
      tab: 'dashboard',
      subScreen: null,
      subParams: {},
      notificationSheetOpen: false,
      dialog: null,
    })
    app.navDirection = 'back'
    app.render()
  }

  function showFailure(error: unknown) {
    state.lastError = toUserFacingError(error)
    state.isShowingCachedData = true
  }

  return {
    // The marker alone is enough, so this stays true when the tokens are gone but the account has
    // not been forgotten yet.
    isApiMode: () => hasApiSession() || localStore.getSession()?.kind === 'api',
    isLocalPreview: () =>
      localStore.getSession()?.kind === LOCAL_PREVIEW_SESSION_KIND && localPreviewEnabled(),

    async completeApiLogin() {
      const now = new Date().toISOString()
      forgetCodeStep()
      try {
        const identity = await loadApiStudentIdentity()
        signIn(identity.student.id, now)
        // Returned without await: the catch below is meant for the identity, while
        // reloadApiWorkspace turns its own failures into false.
        return app.reloadApiWorkspace(identity)
      } catch (error) {
        // With no session there is nothing to go on with, so the caller gets the error.
        if (!hasApiSession()) throw error
        // The code is used up, the tokens are stored: go on as the next start of the page would.
        signIn(null, now)
        showFailure(error)
        app.render()
        return false
      }
    },

    // True means that a session was found, not that anything has loaded: the load goes on in the
    // background.
    restoreRememberedSession() {
      if (!hasApiSession()) return false
      const marker = localStore.getSession()
      const known = marker?.kind === 'api' ? marker : null
      signIn(known?.accountId ?? null, known?.signedInAt ?? null)
      state.isRestoringSession = false
      void app.reloadApiWorkspace()
      return true
    },

    /** The newest load wins, and none reaches into the next sign-in. What was shown before stays until then. */
    async reloadApiWorkspace(identity, enrollmentId) {
      if (app.isLocalPreview()) {
        Object.assign(state, { isLoading: false, lastError: null, isShowingCachedData: false })
        app.render()
        return true
      }
      app.workspaceGeneration += 1
      const generation = app.workspaceGeneration
      const epoch = currentApiSessionEpoch()
      // Kept apart from the session check because a load whose session has ended must still end
      // the waiting, as long as no newer load has begun. If load 2 starts during load 1, the
      // generation is 2: load 1 returns false and leaves isLoading alone, and load 2 clears it.
      const isNewest = () => generation === app.workspaceGeneration
      const current = () => isNewest() && isCurrentApiSessionEpoch(epoch)

      state.isLoading = true
      app.render()
      try {
        const loaded = await load(current, identity, enrollmentId)
        if (loaded) Object.assign(state, { lastError: null, isShowingCachedData: false })
        return loaded
      } catch (error) {
        // The session changed during the load and either a new one is in place or the student is
        // already signed out: the failure concerns nobody on the page. If the session is gone
        // while state still says authenticated, the sign-in was lost under this load, and
        // leaveEndedSignIn takes the student out.
        const replaced = !isCurrentApiSessionEpoch(epoch) && (hasApiSession() || !state.authenticated)
        if (!isNewest() || replaced) return false
        showFailure(error)
        app.leaveEndedSignIn(error)
        return false
      } finally {
        if (isNewest() && state.isLoading) {
          state.isLoading = false
          app.render()
        }
      }
    },

    logout({ clearAccountData = false } = {}) {
      // The ids are read first, because forgetAccount empties both the marker and the workspace
      // they come from.
      const accountId = localStore.getSession()?.accountId
      forgetInvitation()
      const { id: studentId, localOwnerId } = state.workspace.student
      if (app.isApiMode()) void logoutApi()
      else clearApiSession()
      if (clearAccountData && accountId) {
        import('../checkin/media/checkin-drafts')
          .then(({ clearProofDrafts }) => clearProofDrafts(studentId))
          .catch(ignore)
        import('../applications/application-draft-store')
          .then(({ clearApplicationDrafts }) => clearApplicationDrafts(localOwnerId))
          .catch(ignore)
        localStore.clearAccountData(studentId)
        // The marker can name an account whose workspace hasn't been read yet, so its id is
        // cleared besides the student's.
        localStore.clearAccountData(accountId)
      }
      Object.assign(state, { lastError: null, isShowingCachedData: false })
      forgetAccount()
    },

    /** Without its sign-in no press in here works any more; the way in says why. */
    leaveEndedSignIn(reason) {
      // Does nothing while a session stands, so it may be called after any failure: being offline
      // signs nobody out.
      if (!state.authenticated || hasApiSession() || app.isLocalPreview()) return
      forgetAccount()
      if (!(reason instanceof ApiError)) return
      const { title, message } = toUserFacingError(reason, { log: false })
      // Comes after forgetAccount, which would close it again.
      app.showDialog({
        title: title,
        body: message,
        buttons: [{ label: tx('知道了', 'Got it'), action: 'dialog.close' }],
      })
    },

    /** What another tab does to the sign-in holds here too: nobody goes on in the name of somebody else. */
    followOtherTabs() {
      // Browsers send this event to the other tabs, not to the one that wrote. A key of null means
      // the whole storage was cleared, and so the sign-in is checked then too.
      window.addEventListener('storage', ({ key }) => {
        const { id } = state.workspace.student
        if (key === `${STORAGE_PREFIX}exerciseSession.${id}`) {
          state.workspace.activeServerSession = null // what this tab had read of it is older
          if (loadSession(id)?.phase === 'submitted') void app.reloadApiWorkspace()
          else void restoreCheckinContinuity(app).then(() => app.render())
        }
        if ((key !== null && key !== TOKENS_KEY) || app.isLocalPreview()) return
        if (hasApiSession()) {
          // Another account, or a sign-in where there was none: the page starts afresh instead of
          // changing accounts in place.
          if (!state.authenticated || currentApiUserId() !== userId) location.reload()
        } else if (state.authenticated) {
          clearApiSession()
          forgetAccount()
        }
      })
    },

    // Returns true before the preview workspace has arrived; until then the page shows an empty
    // one as loading.
    enterLocalPreview() {
      if (!localPreviewEnabled()) return false
      clearApiSession()
      localStore.setSession({
        kind: LOCAL_PREVIEW_SESSION_KIND,
        accountId: LOCAL_PREVIEW_ACCOUNT_ID,
        signedInAt: new Date().toISOString(),
      })
      Object.assign(state, {
        systemMode: 'NORMAL',
        systemModeChecked: true,
        isRestoringSession: false,
        privacyConsentChecked: true,
        needsPrivacyConsent: false,
        loginPrivacyAccepted: true,
        authenticated: true,
        requiresContactBinding: false,
        preLoginGuideCompleted: true,
        postEnrollmentGuideCompleted: true,
        showEmailLogin: false,
        showScanJoin: false,
        showRecoveryRequest: false,
        lastError: null,
        isShowingCachedData: false,
        isLoading: true,
        workspace: emptyWorkspace(),
      })
      app.navDirection = 'forward'
      app.render()
      import('./preview-workspace')
        .then(({ buildLocalPreviewWorkspace }) => {
          // The preview may have been left while the import was on its way, and its workspace must
          // not land in what came after.
          if (!app.isLocalPreview()) return
          Object.assign(state, { isLoading: false, workspace: buildLocalPreviewWorkspace() })
          app.render()
        })
        .catch(ignore)
      return true
    },

    hasActiveEnrollment: () => enrolledCourses(app).length > 0,
    canStartNewCourseJoin() {
      const { student, courseJoinRequest } = state.workspace
      // Anything other than exactly 2, a missing value included, allows one course. With one
      // course enrolled and no request pending, a limit of 2 gives 1 < 2 and lets the student join
      // another; a limit of 1 doesn't.
      const limit = student.maximumActiveEnrollments === 2 ? 2 : 1
      return enrolledCourses(app).length < limit && courseJoinRequest?.status !== 'PENDING'
    },
  }
}

/**
 * Both conditions count: a course marked as enrolled that is no longer current takes up no place.
 */
const enrolledCourses = ({ state }: App) =>
  state.workspace.courses.filter((course) => course.isCurrent && course.enrollmentStatus === 'enrolled')
