import { concurrencyLimiter, retryOnce, withTimeout } from './attempts'
import { checkEarlyProfile, takeEarlyRead } from './early-reads'
import {
  accountCodes,
  CampusApiError,
  isNetworkError,
  isSignedOut,
  ReadTimeoutError,
  requestAborted,
} from './errors'
import { parseHomeAccess } from './home-access'
import { apiListeners } from './listeners'
import { OWN_PROFILE_PATH } from './own-profile-path'
import { isAdminRequest } from './paths'

// biome-ignore lint/suspicious/noExplicitAny: each caller knows the fields of its own answer
export type ApiAnswer = Record<string, any>

const events: Record<string, string> = {
  ALUMNI_CERTIFICATION_REQUIRED: 'quelmaris:alumni-certification-required',
  ACCOUNT_NAME_REQUIRED: 'quelmaris:account-name-required',
  SCHOOL_ACCOUNT_REQUIRED: 'quelmaris:school-account-required',
}

const inTurn = concurrencyLimiter()

/** Sends one JSON request; a body makes it a write. Throws for every answer that is no JSON object. */
export async function apiFetch(
  path: string,
  body?: unknown,
  signal?: AbortSignal,
  timeout = body === undefined ? 30_000 : isAdminRequest(path) ? 60_000 : 0,
): Promise<ApiAnswer> {
  const writes = body !== undefined
  const attempt = (inner: AbortSignal) => exchange(path, body, inner)

  try {
    return await withTimeout(
      (inner) => {
        if (writes) return attempt(inner)
        return isAdminRequest(path) ? inTurn(attempt, inner) : retryOnce(attempt, inner)
      },
      timeout,
      signal,
    )
  } catch (error) {
    if (isNetworkError(error)) throw new Error('网络连接中断，请检查网络后重试。')
    if (writes && error instanceof ReadTimeoutError) {
      throw new Error('操作等待超时，结果尚未确认，请刷新核对后重试。')
    }
    throw error
  }
}

async function exchange(path: string, body: unknown, signal: AbortSignal) {
  const early = body === undefined ? takeEarlyRead(path) : undefined
  if (early) signal.addEventListener('abort', () => early.controller.abort(), { once: true })
  const response = await (early?.response ?? send(path, body, signal))
  const answer: unknown = await readBody(response)
  if (signal.aborted) throw requestAborted()

  if (!response.ok) throw refusal(path, response.status, answer)
  if (typeof answer !== 'object' || answer === null || Array.isArray(answer)) {
    throw new CampusApiError(response.status, '服务返回异常，请稍后重试。')
  }
  const result = answer as ApiAnswer
  checkIdentity(path, response.status, result)
  if (early?.accountId) checkEarlyProfile(early.accountId, result, apiListeners.accountId())
  if (body === undefined) note(path, response, result)
  return result
}

function send(path: string, body: unknown, signal: AbortSignal) {
  const writes = body !== undefined
  return fetch(path, {
    method: writes ? 'POST' : 'GET',
    credentials: 'same-origin',
    cache: 'no-store',
    signal,
    headers: { Accept: 'application/json', ...(writes && { 'Content-Type': 'application/json' }) },
    body: writes ? JSON.stringify(body) : undefined,
  })
}

/** A body that is no JSON counts as none; a line that breaks midway is a broken line. */
const readBody = (response: Response) =>
  response.json().catch((error) => {
    if (error instanceof SyntaxError) return
    throw error
  })

interface Refusal {
  message?: string
  code?: string
  /** Where the school's services put their words. */
  error?: { message?: string }
}

/** The error of a refused call, after those who must know of it have been told. */
export function refusal(
  path: string,
  status: number,
  answer: unknown,
  otherwise = '服务暂时不可用，请稍后重试。',
) {
  const { message, code, error: inner } = (answer ?? {}) as Refusal
  const words = inner?.message || message || otherwise
  const error = new CampusApiError(status, words, code)
  if (code === 'ALUMNI_CERTIFICATION_REQUIRED') {
    window.dispatchEvent(new Event(events[code]!))
    apiListeners.certificationRequired()
  }
  if (status === 401 && !path.startsWith('/api/auth/')) apiListeners.signedOut()
  if (isSignedOut(error)) apiListeners.refused(path)
  if (code && accountCodes.includes(code)) window.dispatchEvent(new Event(events[code]!))
  return error
}

/** A session or workspace without an identity would show one person's data to nobody in particular. */
function checkIdentity(path: string, status: number, { account }: ApiAnswer) {
  const name = path.split('?')[0]
  if (name !== '/api/workspace' && name !== '/api/auth/me') return
  if (account?.id && Array.isArray(account.roles)) return
  throw new CampusApiError(status, '账号接口尚未返回有效身份，暂不展示业务数据。')
}

/** Remembers the facts that some answers carry beside their data. */
function note(path: string, response: Response, answer: ApiAnswer) {
  const name = path.split('?')[0]
  if (name === '/api/auth/me') {
    const homeAccess = parseHomeAccess(response.headers.get('X-Quelmaris-Home-Access'))
    if (homeAccess) answer.homeAccess = homeAccess
    if (response.headers.get('X-Quelmaris-School-Sync') === 'syncing') {
      apiListeners.schoolSyncing(answer.account.id)
    }
  }
  if (name === '/api/workspace' && answer.capabilities?.schoolSync === 'syncing') {
    apiListeners.schoolSyncing(answer.account.id)
  }
  if (path === OWN_PROFILE_PATH) apiListeners.ownProfile(answer.profile ?? {})
}
