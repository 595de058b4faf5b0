/*
 * Settles whether an account belongs to a student, either by school name and student number or by
 * a code sent to the school mailbox. Both ways end in the same step, which changes the identity
 * record and the account together. Records are made on first sight and then altered in place.
 */
import { z } from 'zod'
import { settings } from '../../../settings'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { codesOf } from '../codes'
import { type OperationsModule, route } from '../operations'

interface Identity {
  status: 'unrequested' | 'pending' | 'verified' | 'rejected' | 'revoked'
  request?: { schoolName: string; studentNumber: string; reason: string }
}

/** The school's register knows this number; one that ends in 0000 is refused, any other waits for a reviewer. */
const registered = '2019110520'

/**
 * An account with a role that is marked as a student starts as verified, any other as unrequested.
 * The record is stored even on a mere read, so that what callers change on the returned object
 * lasts.
 */
function identityOf(campus: Campus, account: Account): Identity {
  const identities = campus.own('identities', () => new Map<string, Identity>())
  const isKnown = account.roles.length > 0 && account.alumni === 'student'
  const identity = identities.get(account.id) ?? { status: isKnown ? 'verified' : 'unrequested' }
  identities.set(account.id, identity)
  return identity
}

/** Whoever was here as a guest or an alumnus takes part like every student from now on. */
function becomeStudent(campus: Campus, account: Account) {
  identityOf(campus, account).status = 'verified'
  // Checked first, since a second proof would otherwise add the role twice.
  if (!account.roles.includes('student')) account.roles.push('student')
  account.alumni = 'student'
}

export const routes: OperationsModule['routes'] = {
  'GET /api/identity/me': route({ run: ({ campus, account }) => identityOf(campus, account) }),
  'POST /api/identity/request': route({
    body: z.object({
      schoolName: z.string().min(2).max(80),
      studentNumber: z.string().regex(/^[A-Za-z0-9]{5,30}$/),
    }),
    run({ campus, account, body }) {
      const identity = identityOf(campus, account)
      const refused = body.studentNumber.endsWith('0000')
      identity.request = { ...body, reason: refused ? '学号与登记姓名不一致，请核对后重新提交。' : '' }
      // Set before the register is consulted, because becomeStudent overwrites it: 2019110520
      // becomes pending here and verified on the next line. A number ending in 0000 stays
      // rejected, with the reason in the request.
      identity.status = refused ? 'rejected' : 'pending'
      if (body.studentNumber === registered) becomeStudent(campus, account)
      return identity
    },
  }),
  'POST /api/auth/email/request': route({
    run({ campus, account }) {
      codesOf(campus).send('identity', account.email, '学校邮箱验证码')
      return { sent: true }
    },
  }),
  'POST /api/auth/email/confirm': route({
    body: z.object({ code: z.string() }),
    run({ campus, account, body }) {
      // The @ is part of the comparison, so a longer domain that merely ends in the school's name
      // does not pass. Checking this first leaves the code untouched on refusal.
      if (!account.email.endsWith(`@${settings.schoolMailDomain}`)) {
        fail(403, 'SCHOOL_MAIL_REQUIRED', '请先绑定学校邮箱。')
      }
      if (!codesOf(campus).use('identity', account.email, body.code)) {
        fail(401, 'CODE_INVALID', '验证码不正确或已过期，请重新获取。')
      }
      becomeStudent(campus, account)
      return { verified: true }
    },
  }),
}

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  // The key must be the one identityOf uses. If the account is looked up again, its starting
  // status is worked out afresh.
  campus.own('identities', () => new Map<string, Identity>()).delete(id)
}
