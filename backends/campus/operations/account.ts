/*
 * Lets people rename their account, delete it, or change its password. Deletion takes two calls:
 * the first sends a code to the account's address, the second wants that code or the password
 * before it removes the account and ends its sessions.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { hashSecret, secretMatches } from '../../core/secrets'
import { codesOf } from '../codes'
import { command, type OperationsModule, openRoute, route } from '../operations'

/**
 * For comparison alone, never stored: `Li Lei`, `lilei` and their full-width forms all count as
 * one name.
 */
const canonical = (name: string) => name.normalize('NFKC').replace(/\s/gu, '').toLowerCase()

export const routes: OperationsModule['routes'] = {
  'POST /api/account/name': route({
    body: z.object({ name: z.string(), requestId: z.string() }),
    run({ campus, account, body }) {
      const name = body.name.normalize('NFKC').trim().replace(/\s+/gu, ' ')
      // Measured after trimming and joining spaces. At least one letter of some script is needed,
      // so `123` is refused.
      if (!name || name.length > 40 || !/\p{L}/u.test(name)) {
        fail(400, 'INVALID_NAME', '请填写真实、可辨认的姓名。')
      }
      const taken = [...campus.accounts.values()].some(
        (other) => other.id !== account.id && other.name && canonical(other.name) === canonical(name),
      )
      if (taken) fail(409, 'NAME_TAKEN', '这个姓名已有成员使用，请加上字母或数字区分。')
      account.name = name
      return { saved: true }
    },
  }),
  'POST /api/account/deletion/request': route({
    run({ campus, account }) {
      codesOf(campus).send('deletion', account.email, '注销账户验证码')
      return { sent: true }
    },
  }),
  'POST /api/account/deletion/confirm': openRoute({
    body: z.object({
      requestId: z.string(),
      confirmed: z.literal(true),
      code: z.string().optional(),
      password: z.string().optional(),
    }),
    run({ campus, account, body, endSessions, signOut }) {
      // The session has gone with the account, so a repetition is known by its id alone.
      const deletions = campus.own('deletions', () => new Set<string>())
      // Stands before the sign-in check, because a repeated request comes without an account and
      // would otherwise get a 401.
      if (deletions.has(body.requestId)) return { deleted: true }
      if (!account) return fail(401, 'AUTH_REQUIRED', '请先登录。')
      // A code that was sent decides alone, even if a password came with it. An account without a
      // password can be deleted by code only.
      const proven = body.code
        ? codesOf(campus).use('deletion', account.email, body.code)
        : !!account.password && secretMatches(body.password ?? '', account.password)
      if (!proven) fail(403, 'VERIFICATION_FAILED', body.code ? '验证码不正确或已过期。' : '密码不正确。')
      campus.deleteAccount(account)
      // Noted once the account is gone, so a refused attempt can be repeated with the same id.
      deletions.add(body.requestId)
      endSessions(account.id)
      signOut()
      return { deleted: true }
    },
  }),
}

const password = z.string().min(8).max(128)

export const commands: OperationsModule['commands'] = {
  'accounts.password.change': command(
    z.object({
      version: z.number(),
      currentPassword: z.string(),
      newPassword: password,
      confirmPassword: password,
    }),
    ({ campus, account, input, endOtherSessions }) => {
      const { version, currentPassword, newPassword, confirmPassword } = input
      const identity = campus.ofKind('companionIdentity').find(({ ownerId }) => ownerId === account.id)
      if (!identity) fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
      if (newPassword !== confirmPassword) fail(400, 'PASSWORDS_DIFFER', '两次新密码不一致。')
      if (!account.password || !secretMatches(currentPassword, account.password)) {
        fail(400, 'WRONG_PASSWORD', '当前密码不正确。')
      }
      // Changes no field and hands over the version the caller saw. It comes before the new hash
      // is set, so a refusal here leaves the old password in force.
      campus.change(identity, {}, version)
      account.password = hashSecret(newPassword)
      endOtherSessions()
      return { changed: true }
    },
  ),
}
