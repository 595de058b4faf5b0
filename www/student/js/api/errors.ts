import type { SportsApiErrorBody, SportsApiErrorDetails } from '../../../../contracts/sports'
import { tx } from '../i18n'
import { uuid } from './uuid'

export interface RequestContext {
  method?: string | null
  /** The path below the base, query included. */
  route?: string | null
  requestId?: string | null
}

/** An answer that says no, or that can't be used. The server's own words are never kept. */
export class ApiError extends Error {
  override readonly name = 'ApiError'
  readonly status: number
  readonly code: string
  readonly details: SportsApiErrorDetails
  readonly requestId: string
  readonly method: string | null
  readonly route: string | null

  constructor(status: number, body?: Partial<SportsApiErrorBody> | null, context: RequestContext = {}) {
    super('Backend request failed')
    this.status = Number(status)
    this.code = (typeof body?.code === 'string' && body.code) || 'UNKNOWN'
    this.details = body?.details || {}
    this.requestId = body?.requestId || context.requestId || uuid()
    this.method = context.method ?? null
    this.route = context.route ?? null
  }
}

/** No answer could be read: offline, a broken line, or too late. */
export class ClientTransportError extends Error {
  readonly requestId: string
  readonly method: string | null
  readonly route: string | null

  constructor(cause?: unknown, context: RequestContext = {}) {
    super('Network request failed', { cause })
    const causeName = nameOf(cause)
    this.name =
      causeName === 'AbortError' || causeName === 'TimeoutError' ? causeName : 'ClientTransportError'
    this.requestId = context.requestId || uuid()
    this.method = context.method ?? null
    this.route = context.route ?? null
  }
}

export type ErrorCategory =
  | 'NETWORK'
  | 'TIMEOUT'
  | 'AUTHENTICATION'
  | 'AUTHORIZATION'
  | 'CONFLICT'
  | 'VALIDATION'
  | 'RATE_LIMIT'
  | 'SERVER'
  | 'UNKNOWN'

/** The one form in which a student sees a failure. */
export interface UserFacingError {
  code: string
  category: ErrorCategory
  title: string
  message: string
  action: string
  requestId: string
  retryable: boolean
  fieldErrors: { field: string; message: string }[]
}

export const nameOf = (error: unknown) => (error as { name?: unknown } | null | undefined)?.name

export const isApiError = (error: unknown, status?: number): error is ApiError =>
  error instanceof ApiError && (status === undefined || error.status === status)

const terminalCodes = [
  'AUTH_CREDENTIAL_INVALID',
  'AUTH_REQUIRED',
  'AUTH_SESSION_REVOKED',
  'AUTH_TOKEN_INVALID',
]

/** The sign-in is over and no refresh can save it. */
export const endsSignIn = (error: unknown) =>
  isApiError(error) &&
  ((error.status === 403 && error.code === 'AUTH_ACCOUNT_DISABLED') ||
    (error.status === 401 && terminalCodes.includes(error.code)))

export const networkFailureMessage = () =>
  globalThis.navigator?.onLine === false
    ? tx('当前无网络连接，请检查网络后重试', 'No internet connection. Check your network and try again.')
    : tx('网络连接不稳定，请稍后重试', 'Your connection is unstable. Please try again later.')
