/*
 * Brings the client up in one page: it fills the action table, hangs listeners on the viewport and
 * the window, and then follows the backend. Presses, submissions and changes go from the viewport
 * to the entry of app.actions that the nearest marked element names, while Escape and the
 * browser's back button both end in handleBack. Failures, maintenance and the end of a sign-in
 * come in through subscriptions. The page is drawn once before the session is restored, and
 * restoring then draws it again or leaves that to the method that took over.
 */
import {
  clearApiSession,
  hasApiSession,
  subscribeNetworkFailure,
  subscribeProfileCorrection,
  subscribeSignInEnd,
  subscribeSystemMaintenance,
} from '../api'
import { switchCourse } from '../courses/course-selection'
import { consentActions, consentBackInterceptor, loadPolicyMarkdown } from '../screens/consent'
import { dashboardActions } from '../screens/dashboard'
import { attachGuideSwipe, guideActions, guideBackInterceptor } from '../screens/guide'
import { loginActions } from '../screens/login'
import { notificationActions } from '../screens/notifications'
import { recoveryActions } from '../screens/recovery'
import { resumeVerification, verificationActions } from '../screens/verification'
import { localStore } from '../store'
import type { ActionElement, ActionTable, App, TabName } from './contract'
import { followSystemDisplay } from './display'
import { walkByArrows } from './keyboard'
import * as lazy from './lazy-student-screens'
import { localPreviewEnabled } from './local-preview'
import { createPause } from './pause'
import { ignoreSecondPresses } from './second-press'
import {
  renderStudentDeviceNotice,
  showStudentBrowserNotice,
  supportsStudentBrowser,
  supportsStudentDevice,
} from './student-device'

const SYSTEM_MODE_POLL_MS = 15_000
const FETCH_AHEAD_MS = 2000

const rootActions: ActionTable = {
  'root.retryConnection': (app) => app.retryConnection(),
  'root.retrySync': (app) => app.reloadApiWorkspace(),
  'root.tab': (app, element) => app.selectTab(element.dataset.tab as TabName),
  'courses.switch': (app, element) => switchCourse(app, element.dataset.enrollmentId),
  'root.back': (app) => app.handleBack(),
  'dialog.scrim'(app, element, event) {
    // Presses inside the dialog bubble up to the scrim as well; only one on the scrim itself may
    // close it.
    if (event.target === element) app.closeDialog()
  },
  'dialog.close': (app) => app.closeDialog(),
}

/** The screens' tables in the order in which they join; a later one replaces what it shares with an earlier one. */
const screenActions = [
  consentActions,
  guideActions,
  loginActions,
  verificationActions,
  recoveryActions,
  lazy.joinActions,
  dashboardActions,
  notificationActions,
  lazy.coursesActions,
  lazy.checkinActions,
  lazy.profileActions,
]

const SAME_PLACE_PX = 10

/** What was under the finger when it went down is meant, also when the page has moved until it goes up. */
function followPresses(viewport: HTMLElement) {
  // Holds the latest press that went down on a marked control, or null. The next pointer click
  // uses it up, so an old press can't claim a later click.
  let pressed: { control: Element; x: number; y: number } | null = null
  viewport.addEventListener('pointerdown', ({ target, clientX, clientY }) => {
    const control = (target as Element).closest('[data-action]')
    pressed = control && { control, x: clientX, y: clientY }
  })

  // Gives the element that an event counts for, or null when it counts for none. Down at (100,
  // 200) and up at (103, 204) is a move of 5 pixels, so the pressed control counts even if
  // something else now lies there. Up at (106, 208) is a move of exactly 10, which is no longer
  // below the limit, and the click's own target counts.
  return function meantBy(event: Event) {
    const target = event.target as Element
    if (!(event instanceof MouseEvent) || event.type !== 'click' || event.detail === 0) return target // by keyboard
    const start = pressed
    pressed = null
    const stayed =
      start !== null && Math.hypot(event.clientX - start.x, event.clientY - start.y) < SAME_PLACE_PX
    if (!stayed || start.control.contains(target)) return target
    // A drawing in between may have taken the control out of the page. The click is then dropped
    // rather than given to what came in its place.
    return start.control.isConnected ? start.control : null
  }
}

/** Every press, submission and change in the page reaches the action that the nearest marked element names. */
function delegateEvents(app: App, viewport: HTMLElement) {
  const meantBy = followPresses(viewport)
  const listen = (type: string, mark: 'action' | 'submit' | 'input' | 'change') =>
    viewport.addEventListener(type, (event) => {
      const element = meantBy(event)?.closest<ActionElement>(`[data-${mark}]`)
      if (!element) return
      // Without this the browser would send the form itself and load another page. It comes before
      // the action is looked up, so it holds for an unknown name too.
      if (mark === 'submit') event.preventDefault()
      // The control from meantBy need not be the one the click hit, so the browser's own refusal
      // to click disabled buttons isn't enough.
      if (mark === 'action' && (element as Partial<HTMLButtonElement>).disabled) return
      const name = element.dataset[mark]!
      // Own entries only: a name such as toString would otherwise be found on the prototype and
      // called.
      if (Object.hasOwn(app.actions, name)) app.actions[name]!(app, element, event)
      else if (name) console.error(`Nothing happens at ${type} of ${name}: there is no such action.`)
    })

  listen('click', 'action')
  listen('submit', 'submit')
  listen('input', 'input')
  listen('change', 'change')
  viewport.addEventListener('keydown', walkByArrows)
  window.addEventListener('keydown', (event) => {
    // An open picker, preview or word under way uses its Escape up itself.
    if (event.key === 'Escape' && !event.defaultPrevented && !event.isComposing) app.handleBack()
  })
}

/** The browser's back button walks through the client and never leaves it. */
function catchBackButton(app: App) {
  /** The entry below still has the address that the page came with. */
  const push = () => {
    const address = new URL(location.href)
    if (app.inviteLinkConsumed) address.searchParams.delete('invite')
    history.pushState({ kolu: true }, '', address)
  }
  push()
  window.addEventListener('popstate', () => {
    app.handleBack()
    // Going back has used up the entry on top. Without a new one the next press would leave the
    // page.
    push()
  })
}

function followBackend(app: App) {
  // The callbacks below keep this one state object. It has to be changed in place, as a replaced
  // app.state would leave them reading old flags.
  const { state, page } = app
  const mayReadDetails = createPause()
  subscribeProfileCorrection(() => {
    if (state.authenticated && !state.isLoading && mayReadDetails()) void app.reloadApiWorkspace()
  })
  // Whoever made the call hears of its failure first.
  subscribeSignInEnd((reason) => setTimeout(() => app.leaveEndedSignIn(reason)))
  subscribeNetworkFailure((failure) => app.showNetworkFailure(failure))
  window.addEventListener('offline', () => app.showNetworkFailure())
  window.addEventListener('online', () => app.retryConnection())
  subscribeSystemMaintenance(() => {
    if (!page.remoteSystemMode) return // nothing here would notice its end
    // The maintenance shows at once, with the other fields of the last known status kept, before
    // the full status is asked for.
    app.applySystemModeStatus({ ...state.systemModeStatus, mode: 'MAINTENANCE' })
    void app.refreshSystemMode()
  })
}

/**
 * There are three ways out: the local preview was entered, a remembered session was taken over, or
 * nobody is signed in. In the first two this function neither clears isRestoringSession nor draws,
 * but leaves both to the method that returned true. The preview also leaves before the consent
 * flags are set.
 */
function restoreSession(app: App) {
  const { state } = app
  const marker = localStore.getSession()
  const agreed = localStore.hasAgreedPrivacyPolicy(app.BUILD.PRIVACY_POLICY_VERSION)
  state.privacyConsentChecked = true
  if (app.page.localPreview && localPreviewEnabled() && app.enterLocalPreview()) return

  state.needsPrivacyConsent = !agreed
  state.loginPrivacyAccepted = agreed
  if (app.restoreRememberedSession()) return
  // A marker without an API session names somebody who is no longer signed in, so both halves are
  // cleared together.
  if (marker && !hasApiSession()) {
    localStore.clearSession()
    clearApiSession()
  }
  resumeVerification(app)
  state.isRestoringSession = false
  app.navDirection = 'forward'
  app.render()
}

/**
 * The timers and the listener are never taken down, so a second call would double the ticks and
 * the polls.
 */
function startTimers(app: App) {
  setTimeout(lazy.fetchJoining, FETCH_AHEAD_MS)
  setInterval(() => lazy.checkinTick(app), 1000)
  if (!app.page.remoteSystemMode) return
  setInterval(() => app.refreshSystemMode(), SYSTEM_MODE_POLL_MS)
  // Browsers slow down the timers of a hidden page. On return the mode is asked for at once, not
  // after up to 15 seconds.
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState !== 'visible') return
    void app.refreshSystemMode()
    void lazy.resumeCheckinContinuity(app)
  })
}

export function start(app: App, viewport: HTMLElement) {
  app._viewport = viewport
  if (!supportsStudentBrowser()) return showStudentBrowserNotice(viewport)
  if (!supportsStudentDevice()) {
    viewport.innerHTML = String(renderStudentDeviceNotice())
    return
  }

  app.applyAppLanguage(localStore.getLanguage())
  app.applyTheme()
  followSystemDisplay(app)
  // The root actions go in first, so a screen's table can replace one of them by using its name.
  Object.assign(app.actions, rootActions, ...screenActions)

  app.registerBackInterceptor(consentBackInterceptor)
  app.registerBackInterceptor(guideBackInterceptor)
  app.registerBackInterceptor(lazy.joinBackInterceptor)
  app.registerBackInterceptor(lazy.coursesBackInterceptor)
  app.registerBackInterceptor(lazy.checkinBackInterceptor)
  app.registerAfterRender(attachGuideSwipe)
  app.registerAfterRender(lazy.attachDraftVideoPreview)
  app.registerAfterRender(lazy.attachScanCamera)

  // This listens in the capture phase and so stops a second press before the delegated click
  // listener on the same viewport sees it.
  ignoreSecondPresses(app, viewport)
  delegateEvents(app, viewport)
  catchBackButton(app)
  app.render()
  void app.refreshSystemMode()
  followBackend(app)
  app.followOtherTabs()
  loadPolicyMarkdown()
  // The preview is restored before start goes on. Otherwise restoring waits as a microtask until
  // the running code has finished, so the timers are already set by then.
  if (app.page.localPreview) restoreSession(app)
  else queueMicrotask(() => restoreSession(app))
  startTimers(app)
}
