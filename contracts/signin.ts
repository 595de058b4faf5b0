/*
 * Types the calls by which someone signs in, registers, resets a password or proves an address or
 * a student identity, keyed by method and path. The password logins and the login with an emailed
 * code all answer `Entered`, so a caller can treat the account alike whichever was used.
 * Registration and password reset answer only a literal flag, so the account still has to come
 * from a login afterwards.
 */
import type { WorkspaceAccount } from './workspace'

interface Entered {
  authenticated: true
  account: WorkspaceAccount
}

interface Sent {
  sent: true
  message?: string
}

interface SchoolLogin {
  identifier: string
  password: string
  audience?: string
}

/** How far an account without a role has come with being known as a student's. */
export interface IdentityStatus {
  status: 'unrequested' | 'pending' | 'verified' | 'rejected' | 'revoked'
  /**
   * Optional under each status, since the type doesn't tie the two together; check for it even
   * while `pending`.
   */
  request?: { schoolName: string; studentNumber: string; reason: string }
}

export interface SignInRoutes {
  'POST /api/auth/sign-in': { body: SchoolLogin; answer: Entered }
  'POST /api/auth/school-login': { body: SchoolLogin; answer: Entered }
  'POST /api/auth/admin-login': { body: { loginName: string; password: string }; answer: Entered }
  'POST /api/auth/login': { body: { email: string; password: string }; answer: Entered }
  'POST /api/auth/email-login': {
    /**
     * Required and limited to three values here, whereas `SchoolLogin` takes any string or none.
     */
    body: { email: string; code: string; audience: 'student' | 'alumni' | 'teacher'; agreement?: string }
    answer: Entered
  }
  'POST /api/auth/verification-codes': { body: { email: string; purpose: 'register' }; answer: Sent }
  'POST /api/auth/register': {
    body: { email: string; code: string; password: string }
    answer: { registered: true }
  }
  'POST /api/auth/password-reset/request': { body: { identifier: string }; answer: Sent }
  'POST /api/auth/password-reset/complete': {
    body: { identifier: string; code: string; password: string }
    answer: { reset: true }
  }

  'GET /api/identity/me': { answer: IdentityStatus }
  'POST /api/identity/request': {
    body: { schoolName: string; studentNumber: string }
    answer: IdentityStatus
  }
  'POST /api/auth/email/request': { answer: Sent }
  'POST /api/auth/email/confirm': { body: { code: string }; answer: { verified: true } }
}
