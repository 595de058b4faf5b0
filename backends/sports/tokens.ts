import { fail } from '../core/refusal'
import { newToken } from '../core/secrets'
import type { Sports, SportsUser } from './sports'

const minute = 60_000

interface Session {
  id: string
  userId: string
  accessToken: string
  accessEndsAt: number
  refreshToken: string
  refreshEndsAt: number
}

/** Bearer tokens: the access token is short-lived, the refresh token is replaced at each use. */
export function createGrants(sports: Sports) {
  const sessions = new Map<string, Session>()
  /** The session of every access token there ever was: an old one has expired, not become unknown. */
  const issued = new Map<string, string>()

  function issue(id: string, user: SportsUser) {
    const now = sports.clock.now()
    const session: Session = {
      id,
      userId: user.id,
      accessToken: newToken(),
      accessEndsAt: now + 30 * minute,
      refreshToken: newToken(),
      refreshEndsAt: now + 30 * 24 * 60 * minute,
    }
    sessions.set(id, session)
    issued.set(session.accessToken, id)
    return {
      sessionId: id,
      accessToken: session.accessToken,
      refreshToken: session.refreshToken,
      accessTokenExpiresAt: new Date(session.accessEndsAt).toISOString(),
      refreshTokenExpiresAt: new Date(session.refreshEndsAt).toISOString(),
      user: { id: user.id },
    }
  }

  function userOf(session: Session) {
    const user = sports.users.get(session.userId)
    if (!user || user.status === 'DELETED') fail(401, 'AUTH_SESSION_REVOKED', 'The session has ended.')
    if (user.status === 'DISABLED') fail(403, 'AUTH_ACCOUNT_DISABLED', 'The account is disabled.')
    return user
  }

  return {
    start: (user: SportsUser) => issue(sports.newId(), user),
    refresh(refreshToken: string) {
      const session = [...sessions.values()].find((one) => one.refreshToken === refreshToken)
      if (!session) fail(401, 'AUTH_TOKEN_INVALID', 'The refresh token is unknown.')
      if (session.refreshEndsAt < sports.clock.now())
        fail(401, 'AUTH_SESSION_REVOKED', 'The session is over.')
      return issue(session.id, userOf(session))
    },
    /** Who sent this `Authorization` header. */
    check(authorization: string | undefined) {
      const token = /^Bearer (.+)$/.exec(authorization ?? '')?.[1]
      if (!token) fail(401, 'AUTH_REQUIRED', 'A token is needed.')
      const id = issued.get(token)
      if (!id) fail(401, 'AUTH_TOKEN_INVALID', 'The token is unknown.')
      const session = sessions.get(id)
      if (!session) fail(401, 'AUTH_SESSION_REVOKED', 'The session has ended.')
      if (session.accessToken !== token || session.accessEndsAt < sports.clock.now()) {
        fail(401, 'AUTH_TOKEN_EXPIRED', 'The token has expired.')
      }
      return userOf(session)
    },
    /** Who is signed in, for backends that take over from these. */
    hand: () => [...sessions.values()],
    takeOver(entries: Session[]) {
      for (const session of entries) {
        sessions.set(session.id, session)
        issued.set(session.accessToken, session.id)
      }
    },
    end(refreshToken: string) {
      for (const [id, session] of sessions) if (session.refreshToken === refreshToken) sessions.delete(id)
    },
    endAll(userId: string) {
      for (const [id, session] of sessions) if (session.userId === userId) sessions.delete(id)
    },
    /** Lets every access token run out now, so that the client has to refresh. */
    expireAll() {
      for (const session of sessions.values()) session.accessEndsAt = 0
    },
  }
}

export type Grants = ReturnType<typeof createGrants>
