/*
 * Carries the student's account requests: signing in with an emailed code, joining a course,
 * signing out, reading the profile, binding an address and deleting the account. Two module
 * variables outlive a call, one for a code request that got no clear answer and one for an
 * unfinished join, so a repeated press sends the same keys again. A new session is stored only
 * after its grant was checked, and a join also checks that the sign-in hasn't changed while it
 * waited. Deletion asks for a challenge first and then confirms it, and each answer must have its
 * exact shape.
 */
import type {
  AccountDeletionChallenge,
  AccountDeletionResult,
  CourseInvitationContract,
  EmailCodeChallenge,
  JoinEmailVerification,
  JoinProfile,
  MeProjection,
  PreferencesUpdate,
  SportsAuthSession,
  StudentProfileProjection,
} from '../../../../contracts/sports'
import { serverNow } from '../time/server-clock'
import { call, callForEnvelope, pathOf, tell } from './call'
import { hasExactKeys, invalidSuccessResponse, isApiDateTime, isUuid, isWholeNumber } from './checks'
import { ApiError, isApiError } from './errors'
import { contractRequest, rawRequest } from './request'
import {
  apiLocale,
  clearApiSession,
  currentApiSessionEpoch,
  isCurrentApiSessionEpoch,
  isUsableGrant,
  onSessionCleared,
  organizationCode,
  readTokens,
  rememberOrganization,
  stableDeviceId,
  storeAuthSession,
} from './sign-in'
import { mapServerStudent } from './student'
import { uuid } from './uuid'
import type { SportsStudent } from './views'

/**
 * One slot for all callers of sendOnce: a call with another body empties it, and the older intent
 * then gets a new key.
 */
let unanswered: { intent: string; key: string; until: number } | null = null

/**
 * Counted from the first try, since a repeat keeps the old limit. After a lost answer at 12:00, a
 * press at 12:04 reuses the key and one at 12:05 makes a new one.
 */
const REPEAT_MS = 5 * 60_000

/**
 * A code is sent and used once. When only the answer got lost, the next press repeats the call with its key, and
 * gets that answer. Much later the code in it would be over.
 */
async function sendOnce<Body extends object, Answer>(
  body: Body,
  send: (options: { body: Body; key: string }) => Promise<Answer>,
): Promise<Answer> {
  const intent = JSON.stringify(body)
  const attempt =
    unanswered?.intent === intent && Date.now() < unanswered.until
      ? unanswered
      : { intent, key: uuid(), until: Date.now() + REPEAT_MS }
  // Emptied while the call runs; only an unclear failure puts the attempt back.
  unanswered = null
  try {
    return await send({ body, key: attempt.key })
  } catch (error) {
    // Below 500 the server has decided, so the next press is a new intent. A 5xx, or an error that
    // isn't an ApiError, leaves open whether the code was sent or used. A malformed success counts
    // as 502 and keeps the key too.
    const refused = isApiError(error) && error.status < 500
    if (!refused) unanswered = attempt
    throw error
  }
}

// Signing in with a code

export async function requestStudentSignInCode(
  account: string,
  joinInviteToken?: string | null,
): Promise<EmailCodeChallenge> {
  const challenge = await sendOnce(
    {
      organizationCode: organizationCode(),
      account: account.trim(),
      channel: 'EMAIL' as const,
      locale: apiLocale(),
      ...(joinInviteToken && { joinInviteToken }),
    },
    (options) => call('POST /auth/student-sign-in-codes', { auth: false, ...options }),
  )
  rememberOrganization()
  return challenge
}

export async function verifyStudentSignInCode(challengeId: string, code: string): Promise<SportsAuthSession> {
  const route = 'POST /auth/student-sign-in-codes/verify'
  const envelope = await sendOnce({ challengeId, code, deviceId: stableDeviceId() }, (options) =>
    callForEnvelope(route, { auth: false, ...options }),
  )
  // The envelope check only proves that data is an object. The same route also serves the join's
  // address check, so the grant is tested before anything is stored.
  if (!isUsableGrant(envelope.data)) throw invalidSuccessResponse(envelope, pathOf(route))
  storeAuthSession(envelope.data)
  return envelope.data
}

/** Proves the address for a join; nobody is signed in by it. */
export const verifyJoinEmail = (
  challengeId: string,
  code: string,
  joinEmail: string,
  joinInviteToken: string,
) =>
  sendOnce({ challengeId, code, joinEmail, joinInviteToken, deviceId: stableDeviceId() }, (options) =>
    call('POST /auth/student-sign-in-codes/verify', { auth: false, ...options }),
  ) as Promise<JoinEmailVerification>

// Joining a course

export const previewInvite = (inviteToken: string) =>
  call('GET /course-invites/:token/preview', {
    auth: false,
    params: { token: inviteToken },
  })

/** The grace facts of an invitation; this route answers without an envelope. */
export const previewCourseInvitation = (code: string, { auth = false }: { auth?: boolean } = {}) =>
  contractRequest<CourseInvitationContract>(pathOf('GET /course-invitations/:code', { code }), { auth })

/** The one attempt that is remembered between tries, so that a repeated try repeats its keys. */
interface PendingInviteJoin {
  inviteToken: string
  /**
   * The profile as JSON with sorted keys; a changed field makes it another attempt.
   */
  identity: string
  epoch: number
  /**
   * Each of the two requests has its own key, as each can lose its answer separately.
   */
  issueKey: string
  joinKey: string
  /**
   * Null until the first request was answered; after that a retry goes straight to the join.
   */
  capability: { joinCapability: string } | null
}

let pendingInviteJoin: PendingInviteJoin | null = null
// An attempt belongs to the sign-in it began under, so its capability goes when that ends.
onSessionCleared(() => {
  pendingInviteJoin = null
})

/** With one of these the capability is worth nothing any more. */
const deadCapabilityCodes = [
  'AUTH_JOIN_CAPABILITY_EXPIRED',
  'AUTH_JOIN_CAPABILITY_ALREADY_USED',
  'AUTH_JOIN_CAPABILITY_INVALID',
]

/**
 * Joins in two requests: the first trades the invitation and profile for a capability, the second
 * spends it and brings a session. A retry with the same invitation, profile and epoch continues
 * the pending attempt.
 */
export async function joinWithInvite(inviteToken: string, profile: JoinProfile) {
  const member = readTokens() !== null
  const identity = JSON.stringify(
    Object.fromEntries(Object.entries(profile).sort(([a], [b]) => (a < b ? -1 : 1))),
  )
  const epoch = currentApiSessionEpoch()
  const known = pendingInviteJoin
  const pending =
    known?.inviteToken === inviteToken && known.identity === identity && known.epoch === epoch
      ? known
      : { inviteToken, identity, epoch, issueKey: uuid(), joinKey: uuid(), capability: null }
  pendingInviteJoin = pending

  const params = { token: inviteToken }
  // The right side runs only while there is no capability. A signed-in student uses the member
  // route; anyone else asks without a sign-in.
  pending.capability ??= member
    ? await call('POST /course-invites/:token/join-capabilities/member', {
        params,
        key: pending.issueKey,
        body: profile,
      })
    : await call('POST /course-invites/:token/join-capabilities', {
        params,
        key: pending.issueKey,
        auth: false,
        body: profile,
      })
  // The student may have signed out or in again during the wait, and the capability was issued for
  // the earlier state.
  checkSameSignIn(epoch)

  const route = pathOf('POST /course-invites/:token/join', params)
  const envelope = await rawRequest<{ data?: { authSession: SportsAuthSession } } | null>(route, {
    method: 'POST',
    auth: false,
    idempotent: true,
    includeMeta: true,
    headers: {
      'X-Join-Capability': pending.capability.joinCapability,
      'Idempotency-Key': pending.joinKey,
    },
  }).catch((error: unknown) => {
    // Other errors keep the attempt, so that a retry repeats joinKey. The comparison protects a
    // newer attempt that took the slot meanwhile.
    if (isApiError(error) && deadCapabilityCodes.includes(error.code) && pendingInviteJoin === pending) {
      pendingInviteJoin = null
    }
    throw error
  })
  // Checked again before storing, or a late answer would replace a newer sign-in.
  checkSameSignIn(epoch)
  const joined = envelope?.data
  if (!isUsableGrant(joined?.authSession)) throw invalidSuccessResponse(envelope, route)

  pendingInviteJoin = null
  storeAuthSession(joined.authSession)
  return joined
}

function checkSameSignIn(epoch: number) {
  if (!isCurrentApiSessionEpoch(epoch)) throw new Error('AUTH_SESSION_CHANGED')
}

/** Ends the sign-in here at once, then on the server as well as it goes. */
export async function logoutApi() {
  // Read before clearing, because the request below still needs both tokens.
  const ending = readTokens()
  clearApiSession()
  if (!ending) return
  const end = (headers: Record<string, string>) =>
    rawRequest('/auth/logout', {
      method: 'POST',
      auth: false,
      idempotent: true,
      headers,
      body: { refreshToken: ending.refreshToken },
    })
  // A 401 leads to a second try with the refresh token alone. Any other failure is dropped, since
  // the sign-in here has already ended.
  await end({ Authorization: `Bearer ${ending.accessToken}` })
    // An access token that ran out must not keep the refresh token alive: that one proves enough.
    .catch((error: unknown) => isApiError(error, 401) && end({}))
    .catch(() => {})
}

// Who is signed in

export const getMe = () => call('GET /me')

export interface StudentIdentityRead {
  me: MeProjection
  profile: StudentProfileProjection
  student: SportsStudent
}

export async function loadApiStudentIdentity(): Promise<StudentIdentityRead> {
  const me = await getMe()
  const profile = me.studentProfile
  // The request itself succeeded, but an account without a student profile is treated as forbidden
  // here.
  if (!profile) throw new ApiError(403, { code: 'FORBIDDEN' }, { method: 'GET', route: '/me' })
  return { me, profile, student: mapServerStudent(me, profile) }
}

export const getMyPreferences = () => call('GET /me/preferences')

export const updateMyPreferences = (input: PreferencesUpdate, idempotencyKey: string) =>
  call('PATCH /me/preferences', { key: idempotencyKey, body: input })

// Binding an address

export const requestEmailVerificationChallenge = (email: string, expectedVersion: number) =>
  sendOnce({ email: email.trim(), locale: apiLocale(), expectedVersion }, (options) =>
    call('POST /me/email-verification-challenges', options),
  )

/**
 * Without a current code its field is left out of the body altogether, not sent as null.
 */
export const verifyEmailVerificationChallenge = (
  challengeId: string,
  { newEmailCode, currentEmailCode }: { newEmailCode: string; currentEmailCode?: string | null },
) =>
  sendOnce(currentEmailCode ? { currentEmailCode, newEmailCode } : { newEmailCode }, (options) =>
    tell('POST /me/email-verification-challenges/:id/verify', { params: { id: challengeId }, ...options }),
  )

// Deleting the account

const deletionRoute = '/me/account-deletion-challenges'
/**
 * Input refused here gets the backend's own validation code, and no request is sent.
 */
const refusedInput = (route: string) =>
  new ApiError(422, { code: 'VALIDATION_FAILED' }, { method: 'POST', route })

export async function requestCurrentUserAccountDeletionChallenge(
  expectedVersion: number,
): Promise<AccountDeletionChallenge> {
  if (!isWholeNumber(expectedVersion)) throw refusedInput(deletionRoute)
  const envelope = await callForEnvelope('POST /me/account-deletion-challenges', {
    body: { expectedVersion, locale: apiLocale() },
  })
  const challenge: unknown = envelope.data
  // An extra key is refused just like a missing one.
  if (
    !hasExactKeys(challenge, ['challengeId', 'mode', 'expiresAt', 'version']) ||
    !isUuid(challenge.challengeId) ||
    challenge.mode !== 'STUDENT_EMAIL_OTP' ||
    !isApiDateTime(challenge.expiresAt) ||
    !isWholeNumber(challenge.version)
  ) {
    throw invalidSuccessResponse(envelope, deletionRoute)
  }
  return envelope.data
}

/** Every sign-in is revoked: an earlier try was applied, and only its answer got lost. */
const deletedBefore = (): AccountDeletionResult => ({
  status: 'DELETED',
  deletedAt: new Date(serverNow()).toISOString(),
  allSessionsRevoked: true,
  newRegistrationRequired: true,
})

/**
 * The code is trimmed and must have 4 to 10 digits: " 123456 " is sent as "123456", while "123" is
 * refused before any request.
 */
export async function confirmCurrentUserAccountDeletion(
  challengeId: string,
  expectedVersion: number,
  verificationCode: string,
): Promise<AccountDeletionResult> {
  const route = `${deletionRoute}/:id/confirm`
  const code = String(verificationCode ?? '').trim()
  if (!isUuid(challengeId) || !isWholeNumber(expectedVersion) || !/^\d{4,10}$/.test(code)) {
    throw refusedInput(route)
  }
  const envelope = await callForEnvelope('POST /me/account-deletion-challenges/:id/confirm', {
    params: { id: challengeId },
    body: { expectedVersion, verificationCode: code },
    revokes: true,
  }).catch((error: unknown) => {
    // Wrapped like an envelope so that it passes through the same checks below. Its deletedAt is
    // the present server time, not the moment of the earlier deletion.
    if (isApiError(error) && error.code === 'AUTH_SESSION_REVOKED') return { data: deletedBefore(), meta: {} }
    throw error
  })
  const result: unknown = envelope.data
  if (
    !hasExactKeys(result, ['status', 'deletedAt', 'allSessionsRevoked', 'newRegistrationRequired']) ||
    result.status !== 'DELETED' ||
    !isApiDateTime(result.deletedAt) ||
    result.allSessionsRevoked !== true ||
    result.newRegistrationRequired !== true
  ) {
    throw invalidSuccessResponse(envelope, route)
  }
  // Comes after the checks, so a malformed answer doesn't reach this clearing.
  clearApiSession()
  return envelope.data
}
