/*
 * Gathers the join screens behind one import, with their stylesheet, one action table and one
 * check for going back, in which the first interceptor with a truthy answer wins.
 */
import '../../css/screens/join.css'
import type { ActionTable, App } from '../shell/contract'
import { enterCodeActions, enterCodeBackInterceptor } from './join-code'
import { joinConfirmActions, joinConfirmBackInterceptor } from './join-confirm'
import { scanActions, scanBackInterceptor } from './join-scan'
import { joinStatusActions } from './join-status'

export { renderEnterInviteCode } from './join-code'
export { renderCourseJoinConfirm } from './join-confirm'
export { attachScanCamera, renderScanJoin, resolveCode } from './join-scan'
export { joinRequestEntryPanel, renderJoinRequestStatus } from './join-status'

/**
 * On an equal action name the later spread wins, so names must differ between the four tables.
 */
export const joinActions: ActionTable = {
  ...scanActions,
  ...enterCodeActions,
  ...joinConfirmActions,
  ...joinStatusActions,
}

/** While a code is looked up or a join is on its way, going back waits. */
export const joinBackInterceptor = (app: App) =>
  enterCodeBackInterceptor(app) || joinConfirmBackInterceptor(app) || scanBackInterceptor(app)
