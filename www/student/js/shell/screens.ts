/*
 * Decides which screen the student sees and puts together its markup. An ordered list of
 * conditions yields one current screen, which supplies both the key and the content, so the two
 * can't disagree. For a signed-in student with nothing left to settle that is the shell: a tab,
 * with a sub-screen or the notification sheet laid over it, each looked up by name in a table.
 * Nothing is stored here; every call reads the shared state afresh, and the parts of the shell are
 * reached through the app object.
 */
import { electricBrand } from '../brand/electric-brand'
import { isFocusedCheckin, loadSession } from '../checkin/session'
import { renderCourseSwitcher } from '../courses/course-selection'
import { t, tx } from '../i18n'
import { tabIcon } from '../icons'
import { html, type Markup } from '../markup'
import { renderPrivacyConsent, renderPrivacyPolicy } from '../screens/consent'
import { renderDashboard } from '../screens/dashboard'
import { renderPostEnrollmentGuide, renderPreLoginGuide } from '../screens/guide'
import { renderLogin } from '../screens/login'
import { renderNotificationSheet } from '../screens/notifications'
import { renderRecoveryRequest } from '../screens/recovery'
import {
  renderLocalPreviewBanner,
  renderStartupSplash,
  renderSyncStatusBanner,
  renderWorkspaceLoading,
  renderWorkspaceMissing,
} from '../screens/startup'
import { renderVerificationLogin } from '../screens/verification'
import { data } from './attributes'
import type { App, SportsDialogSpec, SubScreenName, TabName } from './contract'
import { serviceScreens, supportScreens } from './deferred-screens'
import * as lazy from './lazy-student-screens'

type Renderer = (app: App) => Markup | ''

interface Screen {
  shown(app: App): boolean
  key(app: App): string
  render: Renderer
}

/** The first that applies is the one screen on show; its key names it to everybody else. */
const screens: Screen[] = [
  {
    // Stands first so that neither login nor the shell flashes up while the mode, the session or
    // the consent is still unknown.
    shown: ({ state }) =>
      !state.systemModeChecked || state.isRestoringSession || !state.privacyConsentChecked,
    key: () => 'splash',
    render: renderStartupSplash,
  },
  {
    shown: ({ state }) => state.needsPrivacyConsent,
    // Opening the full policy changes the key, so it counts as a screen of its own although one
    // renderer draws both.
    key: ({ ui }) => (ui.consent?.showFullPolicy ? 'consent-policy' : 'consent'),
    render: renderPrivacyConsent,
  },
  {
    shown: ({ state }) => state.authenticated && state.requiresContactBinding,
    // Gives binding-main, binding-privacy or binding-help, matching the three branches of render.
    key: ({ state }) => `binding-${state.activationSupportScreen ?? 'main'}`,
    render(app) {
      const support = app.state.activationSupportScreen
      if (support === 'privacy') return renderPrivacyPolicy(app, { context: 'activation' })
      return support === 'help'
        ? lazy.renderActivationHelp(app)
        : lazy.renderContactBinding(app, 'requiredActivation')
    },
  },
  {
    // Comes before the guide and the shell, so a student whose profile needs an update gets to
    // neither while in API mode.
    shown: (app) =>
      app.state.authenticated &&
      app.state.workspace.student.profileQualityStatus === 'REQUIRES_PROFILE_UPDATE' &&
      app.isApiMode(),
    key: () => 'required-profile',
    render: lazy.renderRequiredProfile,
  },
  {
    shown: (app) =>
      app.state.authenticated && !app.state.postEnrollmentGuideCompleted && app.hasActiveEnrollment(),
    key: () => 'post-guide',
    render: renderPostEnrollmentGuide,
  },
  {
    // Takes every signed-in state that the entries above let through; those below are therefore
    // met only by someone who isn't signed in.
    shown: ({ state }) => state.authenticated,
    // The prefixes matter elsewhere: the renderer treats tab- and sub- keys as one continuing
    // screen, and a screen that failed to load offers a way back under sub- but not under tab-.
    key: ({ state }) => (state.subScreen ? `sub-${state.subScreen}` : `tab-${state.tab}`),
    render: (app) => app.renderAuthenticatedShell(),
  },
  {
    shown: ({ state }) => state.pendingInvite !== null,
    // The prelogin- prefix, here and for scanning, gives a screen that failed to load its back
    // button.
    key: () => 'prelogin-join-confirm',
    render(app) {
      // Can't be null here, as render is reached only after shown has found an invitation.
      const { code, course } = app.state.pendingInvite!
      return lazy.renderCourseJoinConfirm(app, { inviteCode: code, course, preLogin: true })
    },
  },
  {
    shown: ({ state }) => state.showScanJoin,
    key: () => 'prelogin-scan',
    render: lazy.renderScanJoin,
  },
  { shown: ({ state }) => state.showRecoveryRequest, key: () => 'recovery', render: renderRecoveryRequest },
  {
    shown: ({ state }) => state.showEmailLogin,
    key: () => 'email-login',
    render: renderVerificationLogin,
  },
  {
    // Joining, scanning, recovery and email login stand above this, so they can be opened before
    // the guide is completed.
    shown: ({ state }) => !state.preLoginGuideCompleted,
    key: () => 'pre-guide',
    render: renderPreLoginGuide,
  },
  {
    shown: ({ state }) => state.showLoginPrivacy,
    key: () => 'login-privacy',
    render: (app) => renderPrivacyPolicy(app, { context: 'login' }),
  },
  { shown: () => true, key: () => 'login', render: renderLogin },
]

/**
 * Labels are functions, so their text is looked up at each draw instead of once at load. The order
 * of the entries is the order of the buttons in the navigation.
 */
const tabs: Record<TabName, { label: () => string; mark: (isOn: boolean) => Markup | ''; render: Renderer }> =
  {
    dashboard: {
      label: () => t('navigation_dashboard'),
      mark: () => electricBrand('navigation-home', 'nav'),
      render: renderDashboard,
    },
    courses: {
      label: () => t('navigation_courses'),
      mark: (isOn) => tabIcon('menu-book', isOn),
      render: lazy.renderCourses,
    },
    checkin: {
      label: () => t('navigation_checkin'),
      mark: (isOn) => tabIcon('add-box', isOn),
      render: lazy.renderCheckIn,
    },
    grades: {
      label: () => t('navigation_grades'),
      mark: (isOn) => tabIcon('bar-chart', isOn),
      render: lazy.renderGrades,
    },
    profile: {
      label: () => t('navigation_profile'),
      mark: (isOn) => tabIcon('account-circle', isOn),
      render: lazy.renderProfile,
    },
  }

/**
 * Several names share one renderer, which is handed only the app and has to tell from it which of
 * them is meant. The Record type makes the compiler ask for an entry whenever a name is added.
 */
const subScreens: Record<SubScreenName, Renderer> = {
  endurance: serviceScreens.render,
  exemption: serviceScreens.render,
  help: supportScreens.render,
  feedback: supportScreens.render,
  about: supportScreens.render,
  changelog: supportScreens.render,
  account: lazy.renderAccountDetails,
  settings: lazy.renderSettings,
  accountDeletion: lazy.renderAccountDeletion,
  binding: (app) => lazy.renderContactBinding(app, 'manageContacts'),
  privacy: (app) => renderPrivacyPolicy(app, { context: 'settings' }),
  scan: lazy.renderScanJoin,
  enterCode: lazy.renderEnterInviteCode,
  joinStatus: (app) => lazy.renderJoinRequestStatus(app, app.state.subParams),
  joinConfirm: (app) => lazy.renderCourseJoinConfirm(app, app.state.subParams),
}

type Screens = Pick<
  App,
  | 'screenKey'
  | 'renderAuthContent'
  | 'renderTabContent'
  | 'renderSubScreen'
  | 'renderAuthenticatedShell'
  | 'bottomNavHtml'
  | 'renderDialog'
>

export function createScreens(app: App): Screens {
  // Taken once, so this relies on app.state staying the same object, with changes made to its
  // fields.
  const { state } = app
  // The last entry applies to everybody, so the search always finds one. Anything placed after it
  // would never be shown.
  const current = () => screens.find((screen) => screen.shown(app))!
  const exercise = () => loadSession(state.workspace.student.id)

  return {
    // Maintenance goes before the whole list and has no entry in it; the renderer draws that page
    // itself instead of calling renderAuthContent.
    screenKey: () => (state.systemMode === 'MAINTENANCE' ? 'maintenance' : current().key(app)),
    renderAuthContent: () => current().render(app),
    // Only the table's own names count: an unknown tab, or an inherited name such as toString,
    // gives an empty string instead of an error.
    renderTabContent: () => (Object.hasOwn(tabs, state.tab) ? tabs[state.tab].render(app) : ''),
    renderSubScreen: () =>
      state.subScreen && Object.hasOwn(subScreens, state.subScreen) ? subScreens[state.subScreen](app) : '',

    renderAuthenticatedShell() {
      // A focused check-in has the page to itself: the course switcher is left out here, and
      // bottomNavHtml drops the navigation by the same test.
      const focused = isFocusedCheckin(state, exercise())
      // The tab stays in the page beneath an overlay, but inert, so that it takes neither clicks
      // nor focus until the overlay is gone.
      return html`<div class="main-shell"${state.subScreen || state.notificationSheetOpen ? ' inert' : ''}>
        ${app.isLocalPreview() ? renderLocalPreviewBanner() : ''}
        ${state.lastError || state.isShowingCachedData ? renderSyncStatusBanner(app) : ''}
        ${moduleErrors(app)}
        <div class="tab-host${focused ? ' checkin-focus-host' : ''}" ${data({ scrollKey: `tab-${state.tab}` })}>
          ${focused ? '' : renderCourseSwitcher(app)}${firstLoad(app) ?? app.renderTabContent()}
        </div>
        ${state.tab === 'dashboard' ? lazy.renderExerciseReturn(exercise(), state.workspace.student.id) : ''}
        ${app.bottomNavHtml()}
      </div>
      ${state.subScreen ? html`<div class="sub-screen-overlay" ${data({ screen: state.subScreen })}>${app.renderSubScreen()}</div>` : ''}
      ${state.notificationSheetOpen ? renderNotificationSheet(app) : ''}`
    },

    bottomNavHtml() {
      // An open live camera hides the navigation as well, even when the check-in isn't focused.
      if (app.ui.checkin?.liveCamera?.mode || isFocusedCheckin(state, exercise())) return ''
      const buttons = Object.entries(tabs).map(
        ([tab, { label, mark }]) =>
          html`<button type="button" role="tab" aria-selected="${String(tab === state.tab)}" ${data({ action: 'root.tab', tab })}>${mark(tab === state.tab)}<span>${label()}</span></button>`,
      )
      return html`<nav class="bottom-nav" role="tablist" aria-label="${tx('主导航', 'Main')}">${buttons}</nav>`
    },

    renderDialog: () => (state.dialog ? dialogMarkup(state.dialog) : ''),
  }
}

/** A tab without any data would tell a student to join a course that was joined long ago. */
function firstLoad({ state }: App) {
  // Null means that nothing stands in the way, and the shell goes on to the tab's content. Without
  // a student id, loading shows on every tab; once loading has ended, the profile is still drawn,
  // while the others say that the data is missing.
  if (state.workspace.student.id) return null
  if (state.isLoading) return renderWorkspaceLoading()
  return state.tab === 'profile' ? null : renderWorkspaceMissing()
}

function moduleErrors({ state }: App) {
  const names = state.workspace.moduleErrors ?? []
  if (names.length === 0) return ''
  return html`<p class="module-errors" role="status">${tx('部分数据暂时无法加载：', 'Temporarily unavailable: ')}${names.join('、')}</p>`
}

function dialogMarkup({
  title,
  body,
  contentHtml,
  buttons,
  dismissible = true,
  motion,
  motionId,
}: SportsDialogSpec) {
  // The scrim carries an action only if the dialog may be dismissed, which is the default. The
  // check-in end dialog also passes on its motionId, or an empty string if it has none.
  const scrim = data({
    action: dismissible ? 'dialog.scrim' : undefined,
    checkinEndDialog: motion === 'checkin-end' ? (motionId ?? '') : undefined,
  })
  // The action is written after args, so an args entry of the same name can't replace it.
  const actions = buttons.map(
    ({ label, action, args, kind }, index) =>
      html`<button type="button" class="${buttonClass(kind, index, buttons.length)}" ${data({ ...args, action })}>${label}</button>`,
  )
  return html`<div class="dialog-scrim" ${scrim}>
    <div class="dialog" role="alertdialog" aria-modal="true"${title ? html` aria-labelledby="dialog-title"` : ''}${body ? html` aria-describedby="dialog-body"` : ''}>
      ${title ? html`<h2 id="dialog-title">${title}</h2>` : ''}
      ${body ? html`<p id="dialog-body">${body}</p>` : ''}
      ${contentHtml ?? ''}
      <div class="actions">${actions}</div>
    </div>
  </div>`
}

/** The last button is the step that the dialog is about, unless the caller says otherwise. */
function buttonClass(kind: SportsDialogSpec['buttons'][number]['kind'], index: number, count: number) {
  // Position counts only for a button without a kind. Of two such buttons, index 0 becomes tonal
  // and index 1 = 2 - 1 primary; a single one is primary. An explicit primary on the first doesn't
  // demote a last button without a kind, so both would be primary.
  const primary = kind ? kind === 'primary' : index === count - 1
  if (kind === 'danger') return 'danger-btn'
  return primary ? 'primary-btn' : 'tonal-btn'
}
