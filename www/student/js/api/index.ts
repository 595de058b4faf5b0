/**
 * What every page of the client needs of its backend. The rest loads with the screens that use it:
 * `resources`, `workspace`, `uploads` (evidence), `record-proofs`, `document-uploads` (exemptions), `feedback-attachments`.
 */
export * from './account'
export { call, tell } from './call'
export {
  ApiError,
  ClientTransportError,
  type ErrorCategory,
  networkFailureMessage,
  type UserFacingError,
} from './errors'
export * from './limits'
export {
  apiBaseUrl,
  contractRequest,
  proxyObjectUrl,
  request,
  type SportsRequestOptions,
  subscribeNetworkFailure,
  subscribeProfileCorrection,
  subscribeSignInEnd,
  subscribeSystemMaintenance,
} from './request'
export {
  apiLocale,
  clearApiSession,
  currentApiSessionEpoch,
  currentApiUserId,
  hasApiSession,
  isCurrentApiSessionEpoch,
  type JoinContext,
  readJoinContext,
  type StoredApiTokens,
  storeAuthSession,
  storeJoinContext,
} from './sign-in'
export { getSystemModeStatus, type SupplementTiming, type SystemModeStatus } from './system-mode'
export {
  apiErrorText,
  isQualificationReached,
  isUnsupported,
  logSafeClientError,
  sessionStartErrorText,
  toUserFacingError,
} from './user-error'
export { uuid } from './uuid'
export type * from './views'
