import type { WorkspaceAccount } from './workspace'

/** Who is signed in, and what is still missing before the app opens. */
export interface SessionAnswer {
  account: WorkspaceAccount
  schoolAccountRequired?: boolean
  accountNameRequired?: boolean
  schoolSyncSuggested?: boolean
}

export interface SystemStatus {
  mode: 'NORMAL' | 'MAINTENANCE'
  title: string
  message: string
}

export interface AccountEntities {
  /** Vouches for a member of staff; its version guards their password. */
  companionIdentity: { status: string; role: 'teacher' | 'admin' }
}

export interface AccountCommands {
  'accounts.password.change': {
    input: { version: number; currentPassword: string; newPassword: string; confirmPassword: string }
    answer: { changed: true }
  }
}

export interface AccountRoutes {
  'GET /api/auth/me': { answer: SessionAnswer }
  'POST /api/auth/logout': { answer: { signedOut: true } }
  'GET /api/system/status': { answer: SystemStatus }
  'POST /api/account/name': { body: { name: string; requestId: string }; answer: { saved: true } }
  'POST /api/account/deletion/request': { answer: { sent: true } }
  'POST /api/account/deletion/confirm': {
    /** Proven by a code that came by mail, or by the password. */
    body: { requestId: string; confirmed: true; code?: string; password?: string }
    answer: { deleted: true }
  }
  'POST /api/usage/active': {
    body: { event: 'page' | 'interaction'; path: string; visible: true }
    answer: { day: string }
  }
}
