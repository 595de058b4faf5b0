import { createHash } from 'node:crypto'
import { settings } from '../../settings'
import { fail } from '../core/refusal'
import { newToken } from '../core/secrets'
import type { Account, Campus } from './campus'

const cookieName = 'campus_session'
const lifetime = 30 * 24 * 3600

const digest = (token: string) => createHash('sha256').update(token).digest('hex')

/** Sessions by a cookie that scripts can't read and that the portal hosts share. */
export function createSessions(campus: Campus) {
  const sessions = new Map<string, { accountId: string; endsAt: number }>()

  function tokenOf(cookies = '') {
    return new RegExp(`(?:^|; *)${cookieName}=([^;]*)`).exec(cookies)?.[1]
  }

  function cookie(value: string, age: number, host: string) {
    const domain = host.split(':')[0]!.endsWith(`.${settings.productDomain}`)
      ? `; Domain=${settings.productDomain}`
      : ''
    return `${cookieName}=${value}; Path=/; Max-Age=${age}; HttpOnly; SameSite=Lax${domain}`
  }

  return {
    accountOf(cookies?: string) {
      const session = sessions.get(digest(tokenOf(cookies) ?? ''))
      if (!session || session.endsAt < campus.clock.now()) return null
      return campus.accounts.get(session.accountId) ?? null
    },
    /** Starts a session and returns the cookie that carries it. */
    start(account: Account, host = '') {
      if (account.status === 'banned') {
        fail(403, 'ACCOUNT_BANNED', '此账号已被停用，暂时不能登录。如有疑问，请联系平台管理员。')
      }
      const token = newToken()
      sessions.set(digest(token), { accountId: account.id, endsAt: campus.clock.now() + lifetime * 1000 })
      return cookie(token, lifetime, host)
    },
    end(cookies: string | undefined, host = '') {
      sessions.delete(digest(tokenOf(cookies) ?? ''))
      return cookie('', 0, host)
    },
    /** Who is signed in, for backends that take over from these. */
    hand: () => [...sessions],
    takeOver: (entries: [string, { accountId: string; endsAt: number }][]) =>
      entries.forEach(([key, session]) => sessions.set(key, session)),
    /** Ends every session of an account, or all but the one that `cookies` carry. */
    endAll(accountId: string, cookies?: string) {
      const kept = cookies === undefined ? '' : digest(tokenOf(cookies) ?? '')
      for (const [key, session] of sessions) {
        if (session.accountId === accountId && key !== kept) sessions.delete(key)
      }
    },
  }
}
