/*
 * Writes a failure to the console and, for a signed-in student, sends it to the backend. Both get
 * the same reduced record, in which unknown path segments and methods are masked, so ids from an
 * address don't end up in a log. A set of errors already seen keeps one failure from being
 * reported twice.
 */
import type { ClientErrorReport } from '../../../../contracts/sports'
import { ApiError, ClientTransportError, type UserFacingError } from './errors'
import { rawRequest } from './request'
import { readTokens } from './sign-in'

const reportRoute = '/audit-logs/client-errors'
const loggedMethods = ['GET', 'POST', 'PATCH', 'PUT', 'DELETE']

/** The only words of a path that may be logged; anything else could be an id. */
const safeSegments = new Set(
  `auth login logout refresh student-sign-in-challenges verify course-invites preview join-capabilities join
  me semesters current enrollments class-sections courses exercise-sessions active pause resume finish cancel
  exercise-records submit evidence-context student-scores media-uploads confirm media bind access-url
  system-mode app-release-policy exemption-applications exemption-application-details review notifications
  preferences feedback help-articles audit-logs client-errors`.split(/\s+/),
)

/**
 * Held weakly, so remembering an error doesn't keep it in memory.
 */
const reported = new WeakSet<object>()

let isKeptHere = false

/** For a page that only plays: the browser may hold the tokens of a student, who has nothing to do with it. */
export function keepErrorsHere() {
  isKeptHere = true
}

/**
 * Drops the query and masks each segment that isn't listed: /course-invites/AB12/preview?x=1
 * becomes /course-invites/:id/preview.
 */
export function safeLogRoute(route: unknown): string | null {
  if (typeof route !== 'string') return null
  const parts = route.split('?')[0]!.split('/').filter(Boolean)
  return `/${parts.map((part) => (safeSegments.has(part) ? part : ':id')).join('/')}`
}

/** Reports a failure once. It never waits, never fails, and never reports its own failure. */
export function reportClientError(error: unknown, shown: UserFacingError) {
  if (typeof error === 'object' && error) {
    // Works by object identity; a thrown string or other primitive can't be remembered and is
    // logged each time.
    if (reported.has(error)) return
    reported.add(error)
  }
  // Only these two kinds are read for a method and route; for others both are logged as null.
  const sent = error instanceof ApiError || error instanceof ClientTransportError ? error : null
  const record = {
    timestamp: new Date().toISOString(),
    level: 'ERROR',
    requestId: shown.requestId,
    errorCode: shown.code,
    category: shown.category,
    httpStatus: error instanceof ApiError ? error.status : null,
    method: sent?.method && loggedMethods.includes(sent.method) ? sent.method : null,
    route: safeLogRoute(sent?.route),
    retryable: shown.retryable,
    client: 'WEB_STUDENT',
  } as const
  globalThis.console?.error('[KOLU_WEB_CLIENT_ERROR]', record)

  // The last condition prevents a loop, in which a failed report would cause the next one. The
  // console line is already written by then.
  if (isKeptHere || !readTokens() || sent?.route?.startsWith(reportRoute)) return
  // Absent values are left out here, while the console record shows them as null.
  const report: ClientErrorReport = {
    platform: 'WEB_STUDENT',
    level: 'ERROR',
    errorCode: record.errorCode,
    category: record.category,
    retryable: record.retryable,
    clientOccurredAt: record.timestamp,
    ...(record.httpStatus !== null && { httpStatus: record.httpStatus }),
    ...(record.method !== null && { method: record.method }),
    ...(record.route !== null && { route: record.route }),
    ...(record.requestId !== null && { relatedRequestId: record.requestId }),
  }
  rawRequest(reportRoute, { method: 'POST', idempotent: true, body: report }).catch(() => {})
}
