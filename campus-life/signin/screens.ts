/*
 * Ties each sign-in screen's name to a dynamic import. Each loader picks a named export, because
 * these modules have no default one.
 */
import { lazyComponent, type Screens } from '../core'

export const screens: Screens = {
  V2Auth: lazyComponent(async () => (await import('./v2-auth')).V2Auth),
  StaffLogin: lazyComponent(async () => (await import('./staff-login')).StaffLogin),
  V2ForgotPassword: lazyComponent(async () => (await import('./v2-forgot-password')).V2ForgotPassword),
  V2Identity: lazyComponent(async () => (await import('./v2-identity')).V2Identity),
  SchoolSyncPrompt: lazyComponent(async () => (await import('./school-sync-prompt')).SchoolSyncPrompt),
}
