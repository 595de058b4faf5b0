import type { AccountStatus, WorkspaceAccount } from './workspace'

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
  /** Gives and takes duties, mutes and bans. What a form ticked comes along, but `roles` decide. */
  'account.update': {
    input: {
      id: string
      status: AccountStatus
      roles: string[]
      reason: string
      role_student?: boolean
      role_teacher?: boolean
      role_reviewer?: boolean
      role_operator?: boolean
      role_superadmin?: boolean
    }
    answer: { id: string }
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
}
