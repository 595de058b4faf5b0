/*
 * Runs the client against a local backend through a student's whole time with an account:
 * previewing an invitation, joining, signing in, binding an address, saving the profile and
 * deleting the account. Each test gets a newly reset server and client, so none depends on what
 * another one left. Faults set on the backend stand in for lost answers and refusals; the tests
 * then look at what the client reports, at the server's own data and at the log of requests.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { enrollmentsOf } from '../../../../backends/sports/school'
import type { JoinProfile } from '../../../../contracts/sports'
import { type Client, type LocalBackend, startLocalBackend } from './local-backend'

const invitation = 'pe1040-02.open-invitation'
const address = 'n260409917@stu.kolu.example'
const identity: JoinProfile = {
  fullName: '南乔',
  studentNumber: '2026040991',
  gender: 'FEMALE',
  gradeYear: 2026,
  collegeName: 'HUM',
  majorName: 'HIS',
  dateOfBirth: '2008-03-14',
  regionCode: 'CN-31',
}

let backend: LocalBackend
let client: Client

beforeAll(async () => {
  backend = await startLocalBackend()
  // Many tests here provoke failures on purpose, and whatever is logged for them would bury the
  // test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
// The backend object stays the same for the whole file, but reset loads the client's modules anew,
// so a client kept from an earlier test would still carry that test's state.
beforeEach(async () => {
  client = await backend.reset()
})
afterAll(() => backend.close())

/**
 * Walks through the email check for the invitation and adds the resulting proof to the identity.
 * Someone who is signed in already joins without it, as the member test shows.
 */
async function proven(): Promise<JoinProfile> {
  const { challengeId } = await client.requestStudentSignInCode(address, invitation)
  const { joinEmailProof } = await client.verifyJoinEmail(challengeId, '123456', address, invitation)
  return { ...identity, joinEmailProof }
}

/** Meets the capability step, or with a harmless one before it, the join itself. */
function meet(step: 'capability' | 'join', fault: Parameters<LocalBackend['fault']>[1]) {
  // Both steps share the start of their path and a fault is set for one use, so the short delay is
  // spent on the capability request and leaves the real fault for the join.
  if (step === 'join') backend.fault(`/course-invites/${invitation}/join-capabilities`, { delay: 1 })
  backend.fault(`/course-invites/${invitation}/join`, fault)
}

/**
 * Returns all matches, not the first, so that an account created twice would show.
 */
const studentsOf = (email: string) =>
  [...backend.sports.users.values()].filter((user) => user.email === email)

test.each([
  { fate: 'open', answer: { enrollmentOpen: true, courseName: '健身气功' } },
  { fate: 'closed', answer: { enrollmentOpen: false } },
])('the $fate invitation shows its course', async ({ fate, answer }) => {
  await expect(client.previewInvite(`pe1040-02.${fate}-invitation`)).resolves.toMatchObject(answer)
})

// The status is 200 here, so only the body can tell the client that this isn't its server.
test('a portal that answers in place of the server is no invitation', async () => {
  backend.fault('/course-invites', { status: 200, body: '<title>Campus Wi-Fi</title>' })
  await expect(client.previewInvite(invitation)).rejects.toMatchObject({ code: 'SYSTEM_INVALID_RESPONSE' })
})

test.each([
  { fate: 'expired', status: 410, code: 'COURSE_INVITE_EXPIRED' },
  { fate: 'revoked', status: 410, code: 'COURSE_INVITE_REVOKED' },
  { fate: 'unknown', status: 404, code: 'COURSE_INVITE_INVALID' },
])('the $fate invitation says so', async ({ fate, ...failure }) => {
  await expect(client.previewInvite(`pe1040-02.${fate}-invitation`)).rejects.toMatchObject(failure)
})

// The course takes no new joins any more, yet one that was begun may still be finished until
// graceExpiresAt.
test('an invitation that just ended says how long a begun join may take', async () => {
  await expect(client.previewCourseInvitation('pe1040-02.grace-invitation')).resolves.toMatchObject({
    joinStartAllowed: false,
    inGrace: true,
    graceExpiresAt: expect.any(String),
  })
})

test.each(['capability', 'join'] as const)(
  'the lost answer of the %s: pressing again joins once',
  async (step) => {
    // Both presses use the same proof, so the second one has to succeed without a new email code.
    const profile = await proven()
    meet(step, { drop: true })
    await expect(client.joinWithInvite(invitation, profile)).rejects.toThrow()
    await client.joinWithInvite(invitation, profile)

    // A second account made by the repeated press would land in `more`.
    const [student, ...more] = studentsOf(address)
    expect(more).toEqual([])
    expect(enrollmentsOf(backend.sports, student!)).toHaveLength(1)
    await expect(client.loadApiWorkspace()).resolves.toMatchObject({
      workspace: { student: { name: '南乔' } },
    })
  },
)

// The count covers both tries. With 2, the refused capability was dropped and a new one asked for;
// with 1, the outage said nothing against the capability, so the second try uses it again.
test.each([
  { code: 'AUTH_JOIN_CAPABILITY_EXPIRED', capabilities: 2 },
  { code: 'AUTH_JOIN_CAPABILITY_ALREADY_USED', capabilities: 2 },
  { code: 'AUTH_JOIN_CAPABILITY_INVALID', capabilities: 2 },
  { code: 'SYSTEM_SERVICE_UNAVAILABLE', capabilities: 1 },
])('after $code the next try asks for $capabilities in all', async ({ code, capabilities }) => {
  const profile = await proven()
  meet('join', { status: 409, code })
  await expect(client.joinWithInvite(invitation, profile)).rejects.toMatchObject({ code })
  await client.joinWithInvite(invitation, profile)
  expect(backend.called(`POST /course-invites/${invitation}/join-capabilities`)).toHaveLength(capabilities)
})

test('a member joins another class; a full one is told so', async () => {
  await client.signIn('h240118902')
  const { profile } = await client.loadApiStudentIdentity()
  // A member joins under the student number the account already has, not the one in the sample
  // identity.
  const own = { ...identity, studentNumber: profile.studentNumber }
  await client.joinWithInvite(invitation, own)
  // This is the members' own path, used without any email proof; exactly one such request is
  // expected.
  expect(backend.called(`POST /course-invites/${invitation}/join-capabilities/member`)).toHaveLength(1)
  await expect(client.joinWithInvite(invitation, own)).rejects.toMatchObject({
    code: 'ENROLLMENT_ALREADY_ACTIVE',
  })

  await client.signIn('l260104201')
  await expect(
    client.joinWithInvite(invitation, { ...identity, studentNumber: '2026010421' }),
  ).rejects.toMatchObject({ code: 'ENROLLMENT_SEMESTER_CONFLICT' })
})

test('an address without an account, a wrong code, too many codes', async () => {
  await expect(client.signIn('n260409917')).rejects.toMatchObject({
    status: 404,
    details: { resourceType: 'STUDENT_SIGN_IN_ACCOUNT' },
  })
  const { challengeId } = await client.requestStudentSignInCode('l260104201@stu.kolu.example')
  await expect(client.verifyStudentSignInCode(challengeId, '0000')).rejects.toMatchObject({
    code: 'AUTH_VERIFICATION_CODE_INVALID',
  })
  // All six are sent at once. Promise.all rejects with the first refusal, so it is enough that one
  // of them meets the limit.
  const asked = Array.from({ length: 6 }, () =>
    client.requestStudentSignInCode('l260104201@stu.kolu.example'),
  )
  await expect(Promise.all(asked)).rejects.toMatchObject({
    status: 429,
    details: { retryAfterSeconds: 60 },
  })
})

test('an unbound student binds an address; changing it asks for both codes', async () => {
  await client.signIn('chen.he')
  // The user version is read again for every attempt, because an earlier binding may have raised
  // it and an outdated one would be refused for the wrong reason.
  const bind = async (email: string, codes: { newEmailCode: string; currentEmailCode?: string }) => {
    const { student } = await client.loadApiStudentIdentity()
    const { challengeId } = await client.requestEmailVerificationChallenge(email, student.userVersion)
    await client.verifyEmailVerificationChallenge(challengeId, codes)
  }
  await expect(bind('chen.he@stu.kolu.example', { newEmailCode: '123456' })).rejects.toMatchObject({
    details: { fieldErrors: [{ field: 'email', code: 'STUDENT_EMAIL_PREFIX_INVALID' }] },
  })
  await bind('c260311080@stu.kolu.example', { newEmailCode: '123456' })
  expect((await client.getMe()).user).toMatchObject({ status: 'ACTIVE', emailVerified: true })
  // An address is bound by now, so the code sent to the new one is no longer enough; the next call
  // adds the code of the current address and passes.
  await expect(bind('c260311081@stu.kolu.example', { newEmailCode: '123456' })).rejects.toMatchObject({
    status: 422,
  })
  await bind('c260311081@stu.kolu.example', { newEmailCode: '123456', currentEmailCode: '654321' })
})

test('profile and preferences know their versions', async () => {
  await client.signIn('x260305118')
  const { profile } = await client.loadApiStudentIdentity()
  const save = (expectedVersion: number, majorName: string) =>
    client.tell('POST /me/student-profile', {
      body: { ...identity, studentNumber: profile.studentNumber, majorName, expectedVersion },
    })
  await save(profile.version, 'HIS')
  // The first save raised the version by one, so repeating the old number is a conflict. The next
  // line sends the current number, version + 1, and therefore gets past that check to the lock on
  // the major.
  await expect(save(profile.version, 'HIS')).rejects.toMatchObject({ code: 'CONFLICT_VERSION_MISMATCH' })
  await expect(save(profile.version + 1, 'LAW')).rejects.toMatchObject({
    details: { fieldErrors: [{ code: 'MAJOR_CONFIRMATION_LOCKED' }] },
  })

  const { version: expectedVersion, ...preferences } = await client.getMyPreferences()
  const key = 'a5b1c2d3-0000-4000-8000-000000000003'
  const change = { ...preferences, locale: 'en', expectedVersion } as const
  await client.updateMyPreferences(change, key)
  // The same key repeats the same request: the first answer comes back and the version stays at 2,
  // though expectedVersion is outdated by now. Under another key the same change counts as a new
  // one and conflicts.
  await expect(client.updateMyPreferences(change, key)).resolves.toMatchObject({ locale: 'en', version: 2 })
  await expect(client.updateMyPreferences(change, `${key}0`)).rejects.toMatchObject({ status: 409 })
})

test('a deletion whose answer got lost is a deletion at the next press', async () => {
  await client.signIn('h240118902')
  const ended = vi.fn()
  client.subscribeSignInEnd(ended)
  const { challengeId, version } = await client.requestCurrentUserAccountDeletionChallenge(1)
  const confirm = () => client.confirmCurrentUserAccountDeletion(challengeId, version, '123456')
  // The answer is dropped once. The second press uses the same challenge, version and code, and
  // must report the deletion instead of an error.
  backend.fault('/me/account-deletion-challenges/', { drop: true })
  await expect(confirm()).rejects.toThrow('Network')
  await expect(confirm()).resolves.toMatchObject({ status: 'DELETED' })
  // The session is gone, but the listeners for an ended sign-in weren't called: the student asked
  // for this end.
  expect([client.hasApiSession(), ended.mock.calls]).toEqual([false, []])
})

test('an account is deleted with a code, and every sign-in with it', async () => {
  await client.signIn('l260104201')
  await expect(client.requestCurrentUserAccountDeletionChallenge(1)).rejects.toMatchObject({
    code: 'ACCOUNT_DELETION_PENDING_REVIEW',
  })
  await client.signIn('h240118902')
  const { challengeId, version } = await client.requestCurrentUserAccountDeletionChallenge(1)
  // Emptied in place, because the fetch stub keeps pushing to this very array. The malformed code
  // below must then be refused by the client itself, without a single request.
  backend.calls.length = 0
  await expect(client.confirmCurrentUserAccountDeletion(challengeId, version, '12a')).rejects.toMatchObject({
    code: 'VALIDATION_FAILED',
  })
  expect(backend.calls).toEqual([])
  await expect(
    client.confirmCurrentUserAccountDeletion(challengeId, version, '000000'),
  ).rejects.toMatchObject({
    details: { currentState: 'ACCOUNT_DELETION_CODE_INVALID' },
  })
  // Spaces around the code, as pasting may leave them, are accepted.
  await client.confirmCurrentUserAccountDeletion(challengeId, version, ' 123456 ')
  expect(client.hasApiSession()).toBe(false)
  await expect(client.signIn('h240118902')).rejects.toMatchObject({ status: 404 })
})
