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
} from './app-stores'
export { CampusApiError, messageOf } from './errors'
export type { ApiAnswer } from './fetch'
export type { HomeAccess } from './home-access'
export { ownEntity } from './own-entity'
export { type Address, pathTo } from './path-to'
export { apiRequest } from './request'
export { runCommand } from './run-command'
export { WORKSPACE_UPDATED_EVENT } from './session-workspace-store'
export { structuralShare } from './structural-share'
export { type LiveWorkspace, useWorkspace } from './use-workspace'
