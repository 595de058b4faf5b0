/*
 * Signs people in by password or mailed code, registers them and resets passwords. The password
 * routes share checkPassword and differ in which field names the account; the code routes redeem a
 * code first and then find or create the account by its address. Each sign-in ends with signIn and
 * the short account description from entered. Registering and resetting store a new password hash
 * without signing anyone in.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { z } from 'zod'
import { settings } from '../../../settings'
import { fail } from '../../core/refusal'
import { hashSecret, secretMatches } from '../../core/secrets'
import type { Account, Campus } from '../campus'
import { codesOf } from '../codes'
import { type OperationsModule, openRoute } from '../operations'
import { connectSchool } from '../school'

/**
 * The @ belongs to the comparison: without it, an address at a longer domain that merely ends in
 * the same letters would count as school mail. The comparison minds case, so addresses should come
 * through the mail schema, which lowercases them.
 */
const isSchoolMail = (address: string) => address.endsWith(`@${settings.schoolMailDomain}`)
const mail = z.email().transform((address) => address.toLowerCase())

/**
 * One field takes an email, login name or student number. Only the typed text is lowercased, so
 * stored values are matched as they stand; a field that is null or undefined never matches.
 */
const accountOf = (campus: Campus, identifier: string) => {
  const name = identifier.trim().toLowerCase()
  return [...campus.accounts.values()].find(({ email, loginName, studentNumber }) =>
    [email, loginName, studentNumber].includes(name),
  )
}

/** Wrong passwords take longer each time, so that guessing leads nowhere. */
async function checkPassword(campus: Campus, identifier: string, password: string) {
  const misses = campus.own('misses', () => new Map<string, number>())
  const key = identifier.trim().toLowerCase()
  const account = accountOf(campus, identifier)
  if (account?.password && secretMatches(password, account.password)) {
    // A success clears the count, so the next slip waits 100 ms again.
    misses.delete(key)
    return account
  }
  // Unknown identifiers are counted too, and get the same delay and the same message as a wrong
  // password.
  const count = (misses.get(key) ?? 0) + 1
  // The count is stored before the wait, so attempts sent at the same time each see a higher one
  // instead of sharing a single delay.
  misses.set(key, count)
  // The third miss waits 300 ms; from the twentieth on it stays at 2000 ms.
  await wait(Math.min(2000, 100 * count))
  return fail(401, 'SIGN_IN_FAILED', '账号或密码不正确，请重新填写。')
}

/**
 * Fields are picked by name so that the password hash and the rest of the account stay out of the
 * answer.
 */
const entered = ({ id, roles, name, email }: Account) => ({
  authenticated: true as const,
  account: { id, roles, name, email },
})

const passwords = z.object({ identifier: z.string(), password: z.string(), audience: z.string().optional() })

/**
 * The address must already be proven by a code, since this hands out or creates the account that
 * belongs to it.
 */
function accountForMail(campus: Campus, email: string, audience: string) {
  const known = accountOf(campus, email)
  // Teacher accounts are never created here; the address must belong to an account that already
  // has the role.
  if (audience === 'teacher') {
    return known?.roles.includes('teacher')
      ? known
      : fail(403, 'NOT_A_TEACHER', '尚未开通教师账号，请联系平台管理员。')
  }
  if (audience === 'student' && !isSchoolMail(email)) {
    fail(400, 'SCHOOL_MAIL_REQUIRED', `请输入以 @${settings.schoolMailDomain} 结尾的学校邮箱。`)
  }
  if (known) return known
  const isStudent = isSchoolMail(email)
  // Everyone new gets the student role. The address decides the rest: school mail gives alumni
  // 'student' and schoolAccount 'suggested', any other gives 'unsubmitted' and 'connected'.
  return campus.addAccount({
    id: campus.newId(),
    name: null,
    email,
    roles: ['student'],
    alumni: isStudent ? 'student' : 'unsubmitted',
    schoolAccount: isStudent ? 'suggested' : 'connected',
  })
}

export const routes: OperationsModule['routes'] = {
  'POST /api/auth/sign-in': openRoute({
    body: passwords,
    async run({ campus, body, signIn }) {
      const account = await checkPassword(campus, body.identifier, body.password)
      signIn(account)
      return entered(account)
    },
  }),
  'POST /api/auth/admin-login': openRoute({
    body: z.object({ loginName: z.string(), password: z.string() }),
    async run({ campus, body, signIn }) {
      const account = await checkPassword(campus, body.loginName, body.password)
      signIn(account)
      return entered(account)
    },
  }),
  'POST /api/auth/login': openRoute({
    body: z.object({ email: mail, password: z.string() }),
    async run({ campus, body, signIn }) {
      const account = await checkPassword(campus, body.email, body.password)
      signIn(account)
      return entered(account)
    },
  }),
  'POST /api/auth/school-login': openRoute({
    body: passwords,
    async run({ campus, body, signIn }) {
      const account = await checkPassword(campus, body.identifier, body.password)
      // The connection is made only once the password has been accepted, and before the session
      // starts.
      connectSchool(campus, account)
      signIn(account)
      return entered(account)
    },
  }),
  'POST /api/auth/verification-codes': openRoute({
    body: z.object({ email: mail, purpose: z.literal('register') }),
    run({ campus, body }) {
      codesOf(campus).send(body.purpose, body.email, '澜汀舍登录验证码')
      return { sent: true, message: '验证码已发送，请查看邮箱。' }
    },
  }),
  'POST /api/auth/email-login': openRoute({
    body: z.object({
      email: mail,
      code: z.string(),
      audience: z.enum(['student', 'alumni', 'teacher']),
      agreement: z.string().optional(),
    }),
    run({ campus, body: { email, code, audience }, signIn }) {
      if (!codesOf(campus).use('register', email, code)) {
        fail(401, 'CODE_INVALID', '验证码不正确或已过期，请重新获取。')
      }
      const account = accountForMail(campus, email, audience)
      signIn(account)
      return entered(account)
    },
  }),
  'POST /api/auth/register': openRoute({
    body: z.object({ email: mail, code: z.string(), password: z.string().min(8).max(128) }),
    run({ campus, body }) {
      if (!codesOf(campus).use('register', body.email, body.code)) {
        fail(401, 'CODE_INVALID', '验证码不正确或已过期，请重新获取。')
      }
      // The 'alumni' audience skips both refusals in accountForMail, so any address can register.
      // If the address already has an account, that one is kept and gets the new password.
      accountForMail(campus, body.email, 'alumni').password = hashSecret(body.password)
      return { registered: true }
    },
  }),
  'POST /api/auth/password-reset/request': openRoute({
    body: z.object({ identifier: z.string() }),
    run({ campus, body }) {
      // Who has an account here is nobody else's business, so the answer is always the same.
      const account = accountOf(campus, body.identifier)
      if (account) codesOf(campus).send('reset', account.email, '找回密码验证码')
      return { sent: true, message: '如果账号存在，验证码会在几分钟内送达绑定邮箱。' }
    },
  }),
  'POST /api/auth/password-reset/complete': openRoute({
    body: z.object({ identifier: z.string(), code: z.string(), password: z.string().min(8).max(128) }),
    run({ campus, body, endSessions }) {
      const account = accountOf(campus, body.identifier)
      // An unknown account and a wrong code are answered alike, in keeping with the request route.
      if (!account || !codesOf(campus).use('reset', account.email, body.code)) {
        return fail(401, 'CODE_INVALID', '验证码不正确或已过期，请重新获取。')
      }
      account.password = hashSecret(body.password)
      // Sessions opened under the old password shouldn't outlive it.
      endSessions(account.id)
      return { reset: true }
    },
  }),
}
