import type { SportsAuthSession } from '../../../../contracts/sports'
import { settings } from '../../../../settings'
import { browserStorage, STORAGE_PREFIX } from '../browser-storage'
import { currentLocale } from '../i18n'
import { serverNow } from '../time/server-clock'
import { uuid } from './uuid'

export interface StoredApiTokens {
  schemaVersion: 2
  sessionId: string | null
  accessToken: string
  refreshToken: string
  accessTokenExpiresAt: string
  refreshTokenExpiresAt: string | null
  userId: string | null
}

export interface RefreshIntent {
  sessionScope: string
  idempotencyKey: string
}

/** What the invitation said of the course that was joined last. */
export interface JoinContext {
  classSectionId: string
  courseName: string
  courseCode: string
  teacherDisplayName: string
  semesterDisplayName: string
}

let authSessionEpoch = 0
let volatileTokens: StoredApiTokens | null = null
/** What the storage still held after it refused the last record: it says nothing about this sign-in. */
let supersededText: string | null | undefined
const clearedListeners = new Set<() => void>()

// Plain text under the shared prefix; the JSON store never reads these keys.

export function readRaw(name: string): string | null {
  try {
    return browserStorage()?.getItem(STORAGE_PREFIX + name) ?? null
  } catch {
    return null
  }
}

/** False when the storage refused. */
export function writeRaw(name: string, value?: string | null): boolean {
  try {
    if (value == null) browserStorage()?.removeItem(STORAGE_PREFIX + name)
    else browserStorage()?.setItem(STORAGE_PREFIX + name, value)
    return true
  } catch {
    return false
  }
}

function readRecord<Value>(name: string): Value | null {
  try {
    return JSON.parse(readRaw(name) ?? 'null')
  } catch {
    return null
  }
}

// Tokens

/**
 * The record as it is kept, or null: there is no partial one. Whether a kept one is over only the server can say: the
 * clock of a phone may be months off.
 */
export function normalizeStoredTokens(input: unknown): StoredApiTokens | null {
  if (typeof input !== 'object' || !input) return null
  const given = input as Partial<Record<keyof StoredApiTokens, unknown>>
  const trimmed = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

  const accessToken = trimmed(given.accessToken)
  const refreshToken = trimmed(given.refreshToken)
  const accessTokenExpiresAt = trimmed(given.accessTokenExpiresAt)
  const refreshTokenExpiresAt =
    typeof given.refreshTokenExpiresAt === 'string' ? given.refreshTokenExpiresAt.trim() : null
  if (!accessToken || !refreshToken || Number.isNaN(Date.parse(accessTokenExpiresAt))) return null
  if (refreshTokenExpiresAt !== null && Number.isNaN(Date.parse(refreshTokenExpiresAt))) return null

  return {
    schemaVersion: 2,
    sessionId: trimmed(given.sessionId) || null,
    accessToken,
    refreshToken,
    accessTokenExpiresAt,
    refreshTokenExpiresAt,
    userId: trimmed(given.userId) || null,
  }
}

export function readTokens(): StoredApiTokens | null {
  const key = `${STORAGE_PREFIX}apiTokens`
  try {
    const storage = browserStorage()
    if (!storage) return volatileTokens
    const stored = storage.getItem(key)
    if (stored === supersededText) {
      volatileTokens = normalizeStoredTokens(volatileTokens)
      return volatileTokens
    }
    const tokens = stored === null ? null : normalizeStoredTokens(parse(stored))
    if (stored !== null && !tokens) storage.removeItem(key)
    volatileTokens = tokens
    return tokens
  } catch {
    return volatileTokens
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

function writeTokens(record: unknown) {
  volatileTokens = normalizeStoredTokens(record)
  supersededText = undefined
  if (writeRaw('apiTokens', volatileTokens && JSON.stringify(volatileTokens))) return
  writeRaw('apiTokens', null)
  supersededText = readRaw('apiTokens')
}

const tokensOf = (grant: SportsAuthSession, sessionId: string | null = null) => ({
  sessionId: grant.sessionId || sessionId,
  accessToken: grant.accessToken,
  refreshToken: grant.refreshToken,
  accessTokenExpiresAt: grant.accessTokenExpiresAt,
  refreshTokenExpiresAt: grant.refreshTokenExpiresAt ?? null,
  userId: grant.user?.id ?? null,
})

/** Whether a grant holds a complete sign-in; an incomplete one must not replace what is stored. */
export function isUsableGrant(grant: unknown): grant is SportsAuthSession {
  if (typeof grant !== 'object' || !grant) return false
  const tokens = normalizeStoredTokens(tokensOf(grant as SportsAuthSession))
  return tokens !== null && !(Date.parse(tokens.refreshTokenExpiresAt ?? '') <= serverNow())
}

// The sign-in

export const hasApiSession = () => readTokens() !== null
export const currentApiUserId = () => readTokens()?.userId ?? null
export const currentApiSessionEpoch = () => authSessionEpoch
export const isCurrentApiSessionEpoch = (epoch: number) => epoch === authSessionEpoch

/** Hears of every local end of the sign-in. */
export function onSessionCleared(listener: () => void) {
  clearedListeners.add(listener)
  return () => void clearedListeners.delete(listener)
}

/** Stores a complete grant and starts a new sign-in. */
export function storeAuthSession(grant: SportsAuthSession) {
  authSessionEpoch += 1
  writeRefreshIntent(null)
  writeTokens(tokensOf(grant))
}

/** Replaces the tokens of the same sign-in; false when it isn't the one that asked any more. */
export function rotateAuthSession(grant: SportsAuthSession, epoch: number, usedRefreshToken: string) {
  const current = readTokens()
  if (epoch !== authSessionEpoch || current?.refreshToken !== usedRefreshToken) return false
  writeTokens(tokensOf(grant, current.sessionId))
  return true
}

export function clearApiSession() {
  authSessionEpoch += 1
  for (const listener of clearedListeners) listener()
  writeTokens(null)
  writeRefreshIntent(null)
  writeRaw('apiJoinContext', null)
}

export function readRefreshIntent(): RefreshIntent | null {
  const intent = readRecord<Partial<RefreshIntent>>('refreshIntent')
  const filled = (value: unknown) => typeof value === 'string' && value !== ''
  return filled(intent?.sessionScope) && filled(intent?.idempotencyKey) ? (intent as RefreshIntent) : null
}

export const writeRefreshIntent = (intent: RefreshIntent | null) =>
  writeRaw('refreshIntent', intent && JSON.stringify(intent))

export const storeJoinContext = (context: JoinContext) =>
  void writeRaw('apiJoinContext', JSON.stringify(context))
export const readJoinContext = () => readRecord<JoinContext>('apiJoinContext')

// How the client names itself

const askedOrganization = () =>
  new URLSearchParams(globalThis.location?.search).get('org')?.toUpperCase() ?? ''

export const organizationCode = () =>
  askedOrganization() || (readRaw('organizationCode') || settings.sports.organizationCode).toUpperCase()

/** Once the backend took it: a wrong one from a link would shut everybody of this device out for good. */
export function rememberOrganization() {
  const asked = askedOrganization()
  if (asked) writeRaw('organizationCode', asked)
}

export function stableDeviceId(): string {
  const known = readRaw('deviceId')
  if (known) return known
  const id = `web-${uuid()}`.slice(0, 128)
  writeRaw('deviceId', id)
  return id
}

export const apiLocale = () => (currentLocale() === 'en-US' ? 'en' : 'zh-CN')
