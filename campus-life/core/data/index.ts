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
  readListAnew,
  readOwnProfileCache,
  readWorkspace,
  refreshWorkspace,
  resetSession,
  shownOnceTracker,
  teacherWorkspaceStore,
  ttlCache,
  verificationWorkspaceStore,
} from './app-stores'
export { CampusApiError, isGone, isRefused, isSignedOut, messageOf, orReadAgain, statusOf } from './errors'
export { downloadFile, saveFile, uploadFile } from './files'
export type { HomeAccess } from './home-access'
export { newId } from './new-id'
export { entitiesOf, ownEntity } from './own-entity'
export { type Address, pathTo } from './path-to'
export { apiRequest } from './request'
export { isUnanswered, runCommand } from './run-command'
export { WORKSPACE_UPDATED_EVENT } from './session-workspace-store'
export { signOut } from './sign-out'
export { structuralShare } from './structural-share'
export { useMark, useRelation } from './use-mark'
export { useResource } from './use-resource'
export { type LiveWorkspace, useWorkspace } from './use-workspace'
