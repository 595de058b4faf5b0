/** What subjects may use. Modules behind it are private to the ground of the app. */
export { CampusApiError } from './api/errors'
export type { ApiAnswer } from './api/fetch'
export type { HomeAccess } from './api/home-access'
export { apiRequest } from './api/request'
export { runCommand } from './commands/run-command'
export { type LiveWorkspace, useWorkspace } from './commands/use-workspace'
export { MOTION_TOKENS } from './navigation/motion-tokens'
export { LeaveGuardContext, useBackTarget } from './navigation/navigation-router'
export { EXPLICIT_NAVIGATION_KEY } from './navigation/navigation-stack'
export { currentPortal, portalHref } from './navigation/portal'
export { parentRoute } from './navigation/routes'
export { rememberScrollForSports } from './navigation/scroll-memory'
export { postLoginDestination } from './session/destination'
export { isAllowedLoginEmail, isSchoolEmail, SCHOOL_EMAIL_HINT, STUDENT_ENTRY_HINT } from './session/email'
export { PROFILE_SKELETON_HTML } from './start/entry-markup'
export { HOME_PHOTO, HOME_PHOTO_AVIF_SRCSET, HOME_PHOTO_SIZES, HOME_PHOTO_SRCSET } from './start/home-photo'
export {
  appReferencesWorkspaceStore,
  appWorkspaceStore,
  dropListCache,
  invalidateCommunityFeed,
  invalidateShopLists,
  loadPrivateImage,
  mailWorkspaceStore,
  mainStore,
  ownDisplayName,
  peekListCache,
  readOwnProfileCache,
  readWorkspace,
  refreshWorkspace,
  resetSession,
  shownOnceTracker,
  teacherWorkspaceStore,
  ttlCache,
  verificationWorkspaceStore,
} from './stores/app-stores'
export { WORKSPACE_UPDATED_EVENT } from './stores/session-workspace-store'
export { structuralShare } from './stores/structural-share'
export { cancelSharedTransition } from './transitions/media-flight'
export { SharedMediaLink } from './transitions/shared-media-link'
export { isSharedTransitionActive, startSharedTransition } from './transitions/shared-transition'
