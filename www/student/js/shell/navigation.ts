/*
 * Changes tab, sub-screen and dialog in app.state, sets app.navDirection where the screen may
 * slide, and renders. handleBack works from the top layer down: dialog, notification sheet,
 * maintenance, interceptors, then one step in the signed-in or signed-out client. It returns true
 * when the press has been used up and false when nothing was left to go back to.
 */
import { forgetCodeStep } from '../joining/code-step'
import { leaveInvitation } from '../joining/kept-join'
import type { App, SubScreenName } from './contract'

/** These come and go without sliding. */
const instantSubScreens: SubScreenName[] = ['settings', 'exemption', 'endurance']
const isInstant = (name: SubScreenName | null) => name !== null && instantSubScreens.includes(name)

/**
 * Going back from changelog leads to about, then to settings, then to the tab, since settings has
 * no entry here.
 */
const parents: Partial<Record<SubScreenName, SubScreenName>> = {
  binding: 'settings',
  privacy: 'settings',
  help: 'settings',
  feedback: 'settings',
  about: 'settings',
  changelog: 'about',
}

type Navigation = Pick<
  App,
  | 'openSub'
  | 'closeSub'
  | 'selectTab'
  | 'showDialog'
  | 'closeDialog'
  | 'handleBack'
  | 'registerBackInterceptor'
>

export function createNavigation(app: App): Navigation {
  const { state } = app

  /** One step back within the signed-in client. */
  function backWhenSignedIn() {
    // Checked before sub-screens and tabs, so back can close the support screen here but reach
    // nothing else.
    if (state.requiresContactBinding) {
      if (state.activationSupportScreen) {
        state.activationSupportScreen = null
        showPrevious()
      }
      return true // nobody leaves the binding by going back
    }
    if (state.subScreen) {
      leaveInvitation()
      state.subScreen = parents[state.subScreen] ?? null
      state.subParams = {}
      return showPrevious()
    }
    if (state.tab === 'dashboard') return false
    app.selectTab('dashboard')
    return true
  }

  function backBeforeSignIn() {
    if (state.needsPrivacyConsent) return true
    forgetCodeStep()
    leaveInvitation()
    // An invitation waiting for sign-in goes back to the scan screen rather than out of the flow.
    if (state.pendingInvite) {
      state.pendingInvite = null
      state.showScanJoin = true
      return showPrevious()
    }
    // One press closes one screen. If several flags are set, the first in this list goes first.
    const open = (
      ['showScanJoin', 'showRecoveryRequest', 'showEmailLogin', 'showLoginPrivacy'] as const
    ).find((screen) => state[screen])
    if (!open) return false
    state[open] = false
    return showPrevious()
  }

  function showPrevious() {
    app.navDirection = 'back'
    app.render()
    return true
  }

  return {
    openSub(name, params = {}) {
      state.subScreen = name
      state.subParams = { ...params }
      app.navDirection = isInstant(name) ? 'none' : 'forward'
      app.render()
    },
    closeSub() {
      // Read before subScreen is cleared; afterwards the name would be null and settings would
      // slide too.
      app.navDirection = isInstant(state.subScreen) ? 'none' : 'back'
      state.subScreen = null
      state.subParams = {}
      app.render()
    },
    selectTab(tab) {
      if (state.tab === tab) return
      state.tab = tab
      app.navDirection = 'none'
      app.render()
    },
    showDialog(dialog) {
      state.dialog = dialog
      app.render()
    },
    closeDialog() {
      state.dialog = null
      app.render()
    },

    handleBack() {
      if (state.dialog) {
        // A dialog with dismissible set to false stays open, yet the press still counts as
        // handled, so nothing beneath it moves.
        if (state.dialog.dismissible !== false) app.closeDialog()
        return true
      }
      if (state.notificationSheetOpen) {
        const step = app.ui.notifications?.selectedNoticeId ? 'backToList' : 'close'
        app.actions[`notifications.${step}`]?.(app, document.body, new Event('back'))
        return true
      }
      if (state.systemMode === 'MAINTENANCE') return true
      // Interceptors run in the order they were registered, and the first to return true keeps the
      // later ones from running.
      if (app._backInterceptors.some((intercept) => intercept(app))) return true
      return state.authenticated ? backWhenSignedIn() : backBeforeSignIn()
    },
    registerBackInterceptor(interceptor) {
      app._backInterceptors.push(interceptor)
    },
  }
}
