import type { SportsApiEnvelope, SportsAuthSession } from '../../../../contracts/sports'
import { STORAGE_PREFIX } from '../browser-storage'
import { noteServerTime, serverNow } from '../time/server-clock'
import { invalidSuccessResponse, isFilledText, isRecord } from './checks'
import { ApiError, ClientTransportError, endsSignIn, isApiError, type RequestContext } from './errors'
import {
  clearApiSession,
  currentApiSessionEpoch,
  isCurrentApiSessionEpoch,
  isUsableGrant,
  type RefreshIntent,
  readRefreshIntent,
  readTokens,
  rotateAuthSession,
  type StoredApiTokens,
  writeRefreshIntent,
} from './sign-in'
import { uuid } from './uuid'

export interface SportsRequestOptions {
  method?: string
  body?: unknown
  headers?: Record<string, string>
  /** False sends no stored token and leaves refresh and sign-out alone. */
  auth?: boolean
  /** The call changes something: it carries one key through every try. */
  idempotent?: boolean
  /** The whole envelope instead of its data. */
  includeMeta?: boolean
  /** The call itself revokes the sign-in, so an answer that says so is the caller's to read. */
  revokes?: boolean
}

const EXCHANGE_LIMIT = 20_000
const CURSOR_PAGE_LIMIT = 100

export const apiBaseUrl = () => '/api/v1'

// Who hears of failures

function createListeners<Event extends unknown[]>() {
  const listeners = new Set<(...event: Event) => void>()
  return {
    subscribe(listener: (...event: Event) => void) {
      if (typeof listener !== 'function') return () => {}
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    publish: (...event: Event) => {
      for (const listener of listeners) listener(...event)
    },
  }
}

const networkFailure = createListeners<[ClientTransportError]>()
const systemMaintenance = createListeners<[]>()
const profileCorrection = createListeners<[]>()
const signInEnd = createListeners<[unknown]>()

export const subscribeNetworkFailure = networkFailure.subscribe
export const subscribeSystemMaintenance = systemMaintenance.subscribe
export const subscribeProfileCorrection = profileCorrection.subscribe
/** The server ended the sign-in; what it said comes along. */
export const subscribeSignInEnd = signInEnd.subscribe

function endSignIn(reason: unknown) {
  clearApiSession()
  signInEnd.publish(reason)
}

// One exchange

async function fetchApiJson(url: string, options: RequestInit, context: RequestContext) {
  const limit = new AbortController()
  const timer = setTimeout(() => limit.abort(), EXCHANGE_LIMIT)
  try {
    if (globalThis.navigator?.onLine === false) throw new TypeError('offline')
    // With a cache in between, a read would wait for an earlier one of the same address that is stuck.
    const response = await fetch(url, { ...options, cache: 'no-store', signal: limit.signal })
    noteServerTime(response.headers.get('Date'))
    const parsed: unknown = await response.json().catch((error: unknown) => {
      if (error instanceof SyntaxError) return null
      throw error
    })
    return { response, parsed }
  } catch (cause) {
    const failure = new ClientTransportError(cause, context)
    networkFailure.publish(failure)
    throw failure
  } finally {
    clearTimeout(timer)
  }
}

const hasIdempotencyKey = (headers: Record<string, string>) =>
  Object.keys(headers).some((name) => name.toLowerCase() === 'idempotency-key')

/** The exchange with its headers; answers with the whole body. */
async function exchange(path: string, options: SportsRequestOptions, isAnswer: (body: unknown) => boolean) {
  const { method = 'GET', body, auth = true, idempotent = false } = options
  const tokens = readTokens()
  const requestId = uuid()
  const headers: Record<string, string> = { ...options.headers, 'X-Request-ID': requestId }
  if (body !== undefined) headers['Content-Type'] = 'application/json'
  if (idempotent && !hasIdempotencyKey(headers)) headers['Idempotency-Key'] = uuid()
  if (auth && tokens) headers.Authorization = `Bearer ${tokens.accessToken}`

  const context = { method, route: path, requestId }
  const { response, parsed } = await fetchApiJson(
    apiBaseUrl() + path,
    { method, headers, body: body === undefined ? undefined : JSON.stringify(body) },
    context,
  )
  if (response.ok) {
    // Whether a write was applied is only known from its answer: without one it may be sent again with its key.
    if (method === 'GET' || response.status === 204 || isAnswer(parsed)) return parsed
    throw invalidSuccessResponse(null, path, method)
  }

  const error = new ApiError(response.status, parsed as Partial<ApiError> | null, context)
  if (error.code === 'SYSTEM_MAINTENANCE') systemMaintenance.publish()
  if (error.code === 'USER_PROFILE_INVALID' && path !== '/me/student-profile') profileCorrection.publish()
  throw error
}

const isEnvelope = (body: unknown) => isRecord(body) && ('data' in body || 'meta' in body)

/** One try without refresh and replay. */
export async function rawRequest<Answer = unknown>(path: string, options: SportsRequestOptions = {}) {
  const envelope = (await exchange(path, options, isEnvelope)) as SportsApiEnvelope | null
  return (options.includeMeta ? envelope : envelope?.data) as Answer
}

const rawContractRequest = async <Answer>(path: string, options: SportsRequestOptions) =>
  (await exchange(path, options, isRecord)) as Answer

// The policy of every call

/** Answers with the envelope's data. */
export const request = <Answer = unknown>(path: string, options: SportsRequestOptions = {}) =>
  withPolicy(path, options, rawRequest<Answer>)

/** For the routes that answer without an envelope. */
export const contractRequest = <Answer = unknown>(path: string, options: SportsRequestOptions = {}) =>
  withPolicy(path, options, rawContractRequest<Answer>)

async function withPolicy<Answer>(
  path: string,
  options: SportsRequestOptions,
  attempt: (path: string, options: SportsRequestOptions) => Promise<Answer>,
) {
  const stable = stableRequestOptions(options)
  const auth = options.auth !== false
  const epoch = currentApiSessionEpoch()
  const sent = auth ? readTokens() : null
  let alreadyRefreshed = false

  /** Somebody signed in or out since, here or in another tab. */
  const isReplaced = () =>
    !isCurrentApiSessionEpoch(epoch) || (!!sent?.sessionId && readTokens()?.sessionId !== sent.sessionId)
  function endIfOver(error: unknown) {
    if (options.revokes && isApiError(error) && error.code === 'AUTH_SESSION_REVOKED') return
    if (endsSignIn(error)) endSignIn(error)
  }

  try {
    return await attempt(path, stable)
  } catch (error) {
    if (isReplaced()) throw sessionChanged()
    const tokens = readTokens()
    if (!auth || !tokens) throw error
    endIfOver(error)
    if (!isRefreshableAccessFailure(error)) throw error
    // Of many calls in flight, some hear of the old token only after the refresh for the others is done.
    alreadyRefreshed = sent !== null && tokens.accessToken !== sent.accessToken
  }

  try {
    if (!alreadyRefreshed) await sharedRefresh()
  } catch (error) {
    if (isReplaced()) throw error
    if (isRefreshOver(error)) endSignIn(error)
    else endIfOver(error)
    throw error
  }
  return attempt(path, stable)
}

function stableRequestOptions(options: SportsRequestOptions): SportsRequestOptions {
  const headers = { ...options.headers }
  if (options.idempotent && !hasIdempotencyKey(headers)) headers['Idempotency-Key'] = uuid()
  return { ...options, headers }
}

const sessionChanged = () => new Error('API_SESSION_EPOCH_CHANGED')

const isRefreshableAccessFailure = (error: unknown) =>
  isApiError(error, 401) && error.code === 'AUTH_TOKEN_EXPIRED'

/** The refresh token itself has run out, by the server's clock: no later try could bring another one. */
const isRefreshOver = (error: unknown) =>
  isRefreshableAccessFailure(error) && Date.parse(readTokens()?.refreshTokenExpiresAt ?? '') <= serverNow()

// Refresh

let refreshAttempt: { epoch: number; promise: Promise<unknown> } | null = null

/** Everyone of one sign-in who finds the token expired waits for the same refresh. */
function sharedRefresh() {
  const epoch = currentApiSessionEpoch()
  if (refreshAttempt?.epoch === epoch) return refreshAttempt.promise

  const promise = refreshInTurn(epoch).finally(() => {
    if (refreshAttempt === attempt) refreshAttempt = null
  })
  const attempt = { epoch, promise }
  refreshAttempt = attempt
  return promise
}

const OTHER_TAB_DELAY = 300

/** A refresh token works once and all tabs hold the same: they take turns, and use what another one got. */
async function refreshInTurn(epoch: number) {
  const tokens = readTokens()
  if (!tokens) throw new ApiError(401, { code: 'AUTH_REQUIRED' })

  function isDoneElsewhere() {
    if (!isCurrentApiSessionEpoch(epoch)) throw sessionChanged()
    const held = readTokens()
    return held?.sessionId === tokens!.sessionId && held?.refreshToken !== tokens!.refreshToken
  }

  await takeTurn(async () => {
    if (isDoneElsewhere()) return
    try {
      await refreshSession(epoch, tokens)
    } catch (error) {
      if (isDoneElsewhere()) return
      if (!endsSignIn(error)) throw error
      // What another tab stored may take a moment to arrive here.
      await new Promise((resolve) => setTimeout(resolve, OTHER_TAB_DELAY))
      if (!isDoneElsewhere()) throw error
    }
  })
}

/** Pages without a secure origin have no locks; a tab that never lets go holds nobody up for good. */
async function takeTurn(work: () => Promise<void>) {
  let begun = false
  const begin = () => {
    begun = true
    return work()
  }
  try {
    const signal = AbortSignal.timeout(EXCHANGE_LIMIT)
    await navigator.locks.request(`${STORAGE_PREFIX}refresh`, { signal }, begin)
  } catch (error) {
    if (begun) throw error
    await work()
  }
}

async function refreshSession(epoch: number, tokens: StoredApiTokens) {
  const route = '/auth/refresh'
  const { refreshToken } = tokens
  const { idempotencyKey } = refreshIntentFor(tokens)
  const settle = () => {
    if (readRefreshIntent()?.idempotencyKey === idempotencyKey) writeRefreshIntent(null)
  }

  let envelope: SportsApiEnvelope<SportsAuthSession> | null
  try {
    envelope = await rawRequest(route, {
      method: 'POST',
      auth: false,
      idempotent: true,
      includeMeta: true,
      headers: { 'Idempotency-Key': idempotencyKey },
      body: { refreshToken },
    })
  } catch (error) {
    if (isApiError(error) && error.code === 'SYSTEM_MAINTENANCE' && isCurrentApiSessionEpoch(epoch)) settle()
    throw error
  }

  if (!isUsableGrant(envelope?.data)) throw invalidSuccessResponse(envelope, route)
  if (!rotateAuthSession(envelope.data, epoch, refreshToken)) throw sessionChanged()
  settle()
  return envelope.data
}

/** The key of a refresh outlives lost answers and reloads. */
function refreshIntentFor(tokens: StoredApiTokens): RefreshIntent {
  const sessionScope = tokens.sessionId ?? `legacy-user:${tokens.userId ?? 'unknown'}`
  const kept = readRefreshIntent()
  if (kept?.sessionScope === sessionScope) return kept
  const intent = { sessionScope, idempotencyKey: uuid() }
  writeRefreshIntent(intent)
  return intent
}

// Lists

export const withCursor = (path: string, cursor: string) =>
  `${path}${path.includes('?') ? '&' : '?'}cursor=${encodeURIComponent(cursor)}`

/** Every item of a list, page after page. */
export async function listAllCursorPages<Item>(path: string): Promise<Item[]> {
  const items: Item[] = []
  const seen = new Set<string>()
  let cursor: string | null = null

  for (let page = 0; page < CURSOR_PAGE_LIMIT; page += 1) {
    const envelope: SportsApiEnvelope<Item[]> | null = await request(
      cursor ? withCursor(path, cursor) : path,
      {
        includeMeta: true,
      },
    )
    const next: unknown = envelope?.meta?.pagination?.nextCursor
    if (!Array.isArray(envelope?.data)) throw invalidSuccessResponse(envelope, path, 'GET')
    items.push(...envelope.data)
    if (next === null) return items
    if (!isFilledText(next)) throw invalidSuccessResponse(envelope, path, 'GET')
    if (seen.has(next)) throw new Error('API_PAGINATION_CURSOR_REPEATED')
    seen.add(next)
    cursor = next
  }
  throw new Error('API_PAGINATION_PAGE_LIMIT_EXCEEDED')
}

/** An object store on this machine is reached through the page's own origin. */
export function proxyObjectUrl(address: string): string {
  const match = /^https?:\/\/(?:127\.0\.0\.1|localhost|\[::1\]):(\d{1,5})(?=$|[/?#])/i.exec(String(address))
  const port = Number(match?.[1])
  return match && port >= 1 && port <= 65535 ? `/minio${String(address).slice(match[0].length)}` : address
}
