/*
 * Sends sign-ins, code requests and registrations to the account endpoints, and turns every
 * unconfirmed answer into an error that can be shown. Requests take one of two ways: authService
 * goes through callAuthEndpoint and its own fetch, while signInThrough uses the shared apiRequest.
 * On both, a successful status is not enough; the answer must also carry its confirmation flag as
 * true. For a school account, routeAccountLogin first picks the path and input that signInThrough
 * is then given. goToDestination handles the step after that, within this document or into
 * another.
 */
import type { NavigateFunction } from 'react-router'
import { apiRequest, portalHref, resetSession } from '../core'

/** Its message is a text for whoever signs in. */
export class AuthServiceError extends Error {
  /**
   * Set as a field, so that the error prints under this name instead of the inherited "Error".
   */
  override name = 'AuthServiceError'

  /**
   * The status is there only when refuse throws. A lost connection, an answer that isn't JSON and
   * a missing confirmation leave it undefined, so callers can't count on a number.
   */
  constructor(
    message: string,
    readonly status?: number,
  ) {
    super(message)
  }
}

/**
 * For answers that arrive with a successful status but without the flag that was asked for.
 */
const unconfirmed = '账号服务未返回有效确认，请稍后重试。'

/**
 * Each word is also the name of the field that must be true in the answer: 'sent' asks for {
 * "sent": true }.
 */
type Confirmation = 'authenticated' | 'sent' | 'registered'

/**
 * Returns never, so ask goes on only with a successful status. A string from the service wins over
 * the texts here; without one, 429 speaks of too many requests and any other status of the details
 * filled in.
 */
function refuse(status: number, message: unknown): never {
  const otherwise = status === 429 ? '请求过于频繁，请稍后再试。' : '操作未完成，请检查填写的信息。'
  throw new AuthServiceError(typeof message === 'string' ? message : otherwise, status)
}

/**
 * The checks run from the outside in: connection, content type, status, confirmation. A 200 with {
 * "sent": true, "message": "ok" } gives "ok"; without a message it gives undefined, which still
 * means success.
 */
async function ask(action: string, body: object, confirmation: Confirmation): Promise<string | undefined> {
  const response = await fetch(`/api/auth/${action}`, {
    method: 'POST',
    credentials: 'same-origin',
    cache: 'no-store',
    headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
    body: JSON.stringify(body),
  }).catch(() => {
    // fetch rejects when no response comes, not for a status such as 500. Throwing here means that
    // response below is a real one.
    throw new AuthServiceError('暂时无法连接登录服务，请稍后重试。')
  })
  // Stands before the status check, because a page of HTML has no message to read. A 404 with HTML
  // therefore ends here and not in refuse.
  if (!response.headers.get('Content-Type')?.includes('application/json')) {
    throw new AuthServiceError('当前预览尚未接入账号服务，验证码邮件不会发送。')
  }
  // A body that can't be parsed becomes null, so a failed status still reaches refuse and a
  // successful one fails the confirmation.
  const answer: Record<string, unknown> | null = await response.json().catch(() => null)
  if (!response.ok) refuse(response.status, answer?.message)
  // Compared strictly: the string "true" or the number 1 confirms nothing.
  if (answer?.[confirmation] !== true) throw new AuthServiceError(unconfirmed)
  return typeof answer.message === 'string' ? answer.message : undefined
}

/** Asks the account service. Around a sign-in every store is emptied; other tabs hear only of one that worked. */
export async function callAuthEndpoint(action: string, body: object, confirmation: Confirmation) {
  // Sending a code or registering signs nobody in, so the stores keep what they hold.
  if (confirmation !== 'authenticated') return ask(action, body, confirmation)
  resetSession()
  // Turns true only once ask has returned, so any error thrown on the way leaves it false for the
  // second reset.
  let signedIn = false
  try {
    const message = await ask(action, body, confirmation)
    signedIn = true
    return message
  } finally {
    // Runs after a failure too, and the error then travels on to the caller.
    resetSession(signedIn)
  }
}

export const authService = {
  signIn: (identifier: string, password: string, audience = 'student') =>
    callAuthEndpoint('sign-in', { identifier, password, audience }, 'authenticated'),
  adminLogin: (loginName: string, password: string) =>
    callAuthEndpoint('admin-login', { loginName, password }, 'authenticated'),
  login: (email: string, password: string) => callAuthEndpoint('login', { email, password }, 'authenticated'),
  sendCode: (email: string) => callAuthEndpoint('verification-codes', { email, purpose: 'register' }, 'sent'),
  register: (email: string, code: string, password: string) =>
    callAuthEndpoint('register', { email, code, password }, 'registered'),
}

/** Signs in by a code or with the school's account; the app then watches the school's data arrive. */
export async function signInThrough(path: string, input: object) {
  // Errors of apiRequest pass through unchanged; only a missing confirmation becomes an
  // AuthServiceError here.
  const answer = await apiRequest(`/api/auth/${path}`, input)
  if (answer.authenticated !== true) throw new AuthServiceError(unconfirmed)
}

/** The product's own accounts among the school's. */
export function matchReservedAccount(identifier: string) {
  // Compares the whole name without outer spaces or case: " SolvanAI " gives "solvanai", while
  // "solvanai2" gives null.
  const word = identifier.trim().toLowerCase()
  return ['solvanai', 'quelmaris'].find((reserved) => reserved === word) ?? null
}

/**
 * Returns the request without sending it. " Quelmaris " goes to sign-in as "quelmaris"; " Ab12 "
 * goes to school-login as "Ab12", trimmed but with its case kept. The password is passed on
 * exactly as typed, since spaces may belong to it.
 */
export function routeAccountLogin(identifier: string, password: string) {
  const reserved = matchReservedAccount(identifier)
  return reserved
    ? { path: 'sign-in', input: { identifier: reserved, password, audience: 'student' } }
    : { path: 'school-login', input: { identifier: identifier.trim(), password } }
}

/** Leaves the sign-in page; another portal is another document. */
export function goToDestination(path: string, navigate: NavigateFunction) {
  // The base turns a relative address into a full one, so that the origins can be compared. Both
  // ways replace the history entry, so the back button doesn't lead to the sign-in page again.
  const target = new URL(portalHref(path), location.origin)
  if (target.origin === location.origin) navigate(path, { replace: true })
  else location.replace(target)
}
