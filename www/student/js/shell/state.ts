/*
 * Builds the full state that a page begins with, from two page switches and the stored flag of the
 * guide before signing in. The session counts as being restored from the start, so the splash is
 * shown rather than a login screen that might vanish again.
 */
import { localStore } from '../store'
import type { SportsAppState } from './contract'
import { emptyWorkspace } from './data'
import type { PageSwitches } from './deployment'

export function initialState({ systemModeOverride, remoteSystemMode }: PageSwitches): SportsAppState {
  // Only 'maintenance' changes the mode. With 'planned' it stays NORMAL and just the announced
  // time is filled in. When remoteSystemMode is on, the mode begins as unchecked either way.
  const systemMode = systemModeOverride === 'maintenance' ? 'MAINTENANCE' : 'NORMAL'
  return {
    systemMode,
    systemModeChecked: !remoteSystemMode,
    systemModeStatus: {
      mode: systemMode,
      supplementTiming: { kind: 'unavailable' },
      title: '',
      message: '',
      estimatedRecoveryTime: null,
      plannedMaintenanceAt: systemModeOverride === 'planned' ? '2026-08-01 02:00' : null,
      policyVersion: null,
      updatedAt: null,
    },
    connectionError: null,
    isReconnecting: false,

    isRestoringSession: true,
    privacyConsentChecked: false,
    needsPrivacyConsent: false,
    authenticated: false,
    requiresContactBinding: false,
    activationSupportScreen: null,

    workspace: emptyWorkspace(),
    isLoading: false,
    lastError: null,
    isShowingCachedData: false,
    courseSwitchInProgress: false,
    preferences: null,

    loginPrivacyAccepted: false,
    showLoginPrivacy: false,
    showEmailLogin: false,
    showRecoveryRequest: false,
    showScanJoin: false,
    pendingInvite: null,
    preLoginGuideCompleted: localStore.hasCompletedPreLoginCourseGuide(),
    postEnrollmentGuideCompleted: false,

    tab: 'dashboard',
    subScreen: null,
    subParams: {},
    notificationSheetOpen: false,
    dialog: null,
  }
}
