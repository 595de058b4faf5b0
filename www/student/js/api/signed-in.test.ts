/*
 * Runs the real client against a local backend to check what happens around a sign-in: refreshing,
 * lost answers, several tabs, signing out, and the loading of the workspace. Each test starts from
 * a reset backend with a new client, signs a student in, and often expires the tokens or plants a
 * fault on a route before it calls. The outcome is read from the client's answer, the recorded
 * calls or localStorage. A further client from backend.reload stands for a reloaded page or a
 * second tab, because it shares the storage.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { supportOf } from '../../../../backends/sports/support'
import { type Client, type LocalBackend, startLocalBackend } from './local-backend'

let backend: LocalBackend
let client: Client

beforeAll(async () => {
  backend = await startLocalBackend()
  // Many tests provoke failures on purpose; their console errors would bury the output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
beforeEach(async () => {
  client = await backend.reset()
})
afterAll(() => backend.close())

const expireTokens = () => backend.grants.expireAll()

// The last row has a course that isn't current, so the workspace still assembles but no enrollment
// is selected.
test.each([
  { name: 'l260104201', courses: 1, current: 1, minutes: 630, records: 19, todos: 1, memberships: 0 },
  { name: 's250217306', courses: 2, current: 2, minutes: 147, records: 4, todos: 1, memberships: 2 },
  { name: 'f250119306', courses: 1, current: 1, minutes: 1663, records: 50, todos: 0, memberships: 0 },
  { name: 'chen.he', courses: 1, current: 1, minutes: 0, records: 0, todos: 0, memberships: 0 },
  { name: 'x260305118', courses: 1, current: 1, minutes: 0, records: 0, todos: 0, memberships: 0 },
  { name: 'h240118902', courses: 1, current: 0, minutes: 0, records: 0, todos: 0, memberships: 0 },
])('the workspace of $name assembles', async ({ name, courses, current, minutes, ...counts }) => {
  await client.signIn(name)
  const { workspace } = await client.loadApiWorkspace()
  expect(workspace.moduleErrors).toEqual([])
  expect(workspace.courses).toHaveLength(courses)
  expect(workspace.courses.filter(({ isCurrent }) => isCurrent)).toHaveLength(current)
  // Progress is kept in hours; rounding after the conversion keeps fractions such as 2.45 hours
  // from missing 147 minutes by a tiny error.
  expect(Math.round(workspace.progress.totalValidHours * 60)).toBe(minutes)
  expect(workspace.selectedEnrollmentId !== null).toBe(current > 0)
  expect({
    records: workspace.records.length,
    todos: workspace.proofTodos.length,
    memberships: workspace.memberships.length,
  }).toEqual(counts)
})

test('twenty calls on an expired token make one refresh and one replay each', async () => {
  await client.signIn('l260104201')
  expireTokens()
  backend.calls.length = 0
  const notices = await client.listMyNotificationPage()
  // Listing the notices has already refreshed the tokens, so they are expired again, and the calls
  // are cleared to count only what follows.
  expireTokens()
  backend.calls.length = 0

  const unread = notices!.data.slice(0, 20).map(({ id }) => id)
  // Started together, so that all of them meet the expired token and have to share one refresh.
  await Promise.all(unread.map(client.markNotificationRead))

  expect(backend.called('POST /auth/refresh')).toHaveLength(1)
  for (const id of unread) {
    // The first call is the refused one and the second its replay; anything left in more would be
    // a replay too many.
    const [first, replay, ...more] = backend.called(`POST /notifications/${id}/read`)
    expect(more).toEqual([])
    // The same key marks the replay as the same action, while the new request id tells the two
    // attempts apart.
    expect(replay!.headers['Idempotency-Key']).toBe(first!.headers['Idempotency-Key'])
    expect(replay!.headers['X-Request-ID']).not.toBe(first!.headers['X-Request-ID'])
  }
})

test('a refresh whose answer was lost is repeated with its key, also after a reload', async () => {
  await client.signIn('l260104201')
  expireTokens()
  backend.fault('/auth/refresh', { drop: true })
  await expect(client.getMe()).rejects.toThrow('Network request failed')
  // A lost answer doesn't show that the sign-in is over, so the tokens have to stay for the next
  // attempt.
  expect(client.hasApiSession()).toBe(true)

  // The new client has no memory of the first attempt, so the key it repeats can only come from
  // storage.
  client = await backend.reload()
  await expect(client.getMe()).resolves.toMatchObject({ user: { status: 'ACTIVE' } })
  const keys = backend.called('POST /auth/refresh').map(({ headers }) => headers['Idempotency-Key'])
  expect(keys).toHaveLength(2)
  // Two refreshes with one distinct key: the second repeats the first and doesn't start another.
  expect(new Set(keys).size).toBe(1)
})

test('a code is sent and used once, also when the answers to both get lost', async () => {
  const ask = () => client.requestStudentSignInCode('l260104201@stu.kolu.example')
  backend.fault('/auth/student-sign-in-codes', { drop: true })
  await expect(ask()).rejects.toThrow('Network')
  const { challengeId } = await ask()
  backend.fault('/auth/student-sign-in-codes/verify', { drop: true })
  await expect(client.verifyStudentSignInCode(challengeId, '123456')).rejects.toThrow('Network')
  // The same code succeeds here although it was sent before, because the first answer never
  // arrived. Once an answer has arrived, the third attempt counts as a new use and is refused.
  await expect(client.verifyStudentSignInCode(challengeId, '123456')).resolves.toBeTruthy()
  await expect(client.verifyStudentSignInCode(challengeId, '123456')).rejects.toMatchObject({
    code: 'AUTH_VERIFICATION_CODE_INVALID',
  })
})

test('long after a lost answer a press brings a code that still counts', async () => {
  const ask = () => client.requestStudentSignInCode('l260104201@stu.kolu.example')
  backend.fault('/auth/student-sign-in-codes', { drop: true })
  await expect(ask()).rejects.toThrow('Network')
  // Enough time passes that repeating the first request blindly could bring back a challenge that
  // has run out.
  backend.pass(660)
  const { challengeId } = await ask()
  await expect(client.verifyStudentSignInCode(challengeId, '123456')).resolves.toBeTruthy()
})

test('of two tabs one is faster to refresh, and the other goes on with what it got', async () => {
  await client.signIn('l260104201')
  const fasterTab = await backend.reload()
  expireTokens()
  const send = globalThis.fetch
  vi.stubGlobal('fetch', async (address: string, options: RequestInit) => {
    if (address.endsWith('/auth/refresh')) {
      // The real fetch is put back before the faster tab starts; otherwise its own refresh would
      // land in this stub again.
      vi.stubGlobal('fetch', send)
      localStorage.removeItem('kolu.student.web.refreshIntent') // not there yet when the other one looked
      await fasterTab.getMe()
    }
    // The slower tab's refresh goes out only now, with a token the faster one has already used.
    // getMe must still succeed, with the tokens found in storage.
    return send(address, options)
  })
  await expect(client.getMe()).resolves.toMatchObject({ user: { status: 'ACTIVE' } })
  expect(client.hasApiSession()).toBe(true)
})

// AUTH_TOKEN_EXPIRED appears twice: it ends the sign-in only if the stored refresh token has run
// out as well. A revoked session or a disabled account ends it regardless, and maintenance
// doesn't.
test.each([
  { status: 401, code: 'AUTH_SESSION_REVOKED', staysSignedIn: false },
  { status: 403, code: 'AUTH_ACCOUNT_DISABLED', staysSignedIn: false },
  { status: 401, code: 'AUTH_TOKEN_EXPIRED', staysSignedIn: true },
  { status: 401, code: 'AUTH_TOKEN_EXPIRED', ranOut: true, staysSignedIn: false },
  { status: 503, code: 'SYSTEM_MAINTENANCE', staysSignedIn: true },
])('a refresh refused with $code', async ({ status, code, ranOut, staysSignedIn }) => {
  const grant = await client.signIn('l260104201')
  // storeAuthSession doesn't compare the end with the clock, so a grant that is already over can
  // be put in place here.
  if (ranOut) client.storeAuthSession({ ...grant, refreshTokenExpiresAt: '2026-11-01T00:00:00Z' })
  expireTokens()
  backend.fault('/auth/refresh', { status, code })
  await expect(client.getMe()).rejects.toMatchObject({ code })
  expect(client.hasApiSession()).toBe(staysSignedIn)
})

test('a refresh that brings half a grant fails and leaves the sign-in as it was', async () => {
  await client.signIn('l260104201')
  const before = localStorage.getItem('kolu.student.web.apiTokens')
  expireTokens()
  // A grant without a refresh token would leave nothing to refresh with next time, so it must not
  // replace the stored one.
  const half = vi.spyOn(backend.grants, 'refresh').mockReturnValue({ accessToken: 'only' } as never)
  await expect(client.getMe()).rejects.toMatchObject({ status: 502, code: 'SYSTEM_INVALID_RESPONSE' })
  half.mockRestore()
  // Compares the stored text as a whole, so a change to any single field would show.
  expect(localStorage.getItem('kolu.student.web.apiTokens')).toBe(before)
})

test('a failure of the last student never reaches the next one', async () => {
  await client.signIn('l260104201')
  backend.fault('/me', { delay: 50, status: 401, code: 'AUTH_REQUIRED' })
  // Not awaited yet: the answer is held back for 50 ms so that it arrives after the next student
  // has signed in. Signing out and in each raise the epoch, by which the client tells that the
  // failure belongs to an earlier sign-in.
  const late = expect(client.getMe()).rejects.toThrow('API_SESSION_EPOCH_CHANGED')
  await client.logoutApi()
  await client.signIn('s250217306')
  await late
  await expect(client.loadApiStudentIdentity()).resolves.toMatchObject({ student: { name: '苏漾' } })
})

test.each([
  { name: 'right', days: 0 },
  { name: 'two months ahead', days: 60 },
])('with a clock that is $name one can sign in', async ({ days }) => {
  // 60 days of 86,400,000 ms put the device 5,184,000,000 ms ahead, so a client that trusted its
  // own clock could take fresh tokens for expired ones.
  vi.setSystemTime(Date.now() + days * 86_400_000)
  await client.signIn('l260104201')
  await expect(client.getMe()).resolves.toMatchObject({ user: { status: 'ACTIVE' } })
})

test('a refresh refused late leaves the next student of another tab alone', async () => {
  await client.signIn('l260104201')
  const otherTab = await backend.reload()
  expireTokens()
  backend.fault('/auth/refresh', { delay: 80, status: 401, code: 'AUTH_SESSION_REVOKED' })
  const late = expect(client.getMe()).rejects.toThrow()
  // The refresh has to be under way before the other tab signs in; otherwise it might already be
  // sent with the new student's tokens.
  await vi.waitFor(() => expect(backend.called('POST /auth/refresh')).toHaveLength(1))
  await otherTab.signIn('s250217306')
  await late
  // Both tabs read the same storage, so a late refusal that cleared it would sign the new student
  // out here too.
  expect(otherTab.currentApiUserId()).not.toBeNull()
})

test.each([
  { name: 'fresh', expired: false },
  { name: 'expired', expired: true },
])(
  'signing out with $name tokens ends the session here at once and then on the server',
  async ({ expired }) => {
    const { refreshToken } = await client.signIn('l260104201')
    if (expired) expireTokens()
    const ending = client.logoutApi()
    // Checked before anything is awaited: the local end must not depend on the server's answer.
    expect(client.hasApiSession()).toBe(false)
    await ending
    // The old refresh token being refused shows that the session has ended on the server as well.
    expect(() => backend.grants.refresh(refreshToken)).toThrow()
  },
)

test('maintenance is heard of, and the time for evidence stands still', async () => {
  await client.signIn('l260104201')
  Object.assign(backend.sports.systemMode, {
    mode: 'MAINTENANCE',
    updatedAt: backend.sports.clock.iso(),
    announcement: { titleZh: '维护', titleEn: 'Maintenance', bodyZh: '稍后恢复', bodyEn: 'Back soon' },
  })
  const heard = vi.fn()
  client.subscribeSystemMaintenance(heard)
  await expect(client.getMe()).rejects.toMatchObject({ code: 'SYSTEM_MAINTENANCE' })
  expect(heard).toHaveBeenCalledOnce()

  backend.pass(900)
  const first = vi.fn()
  const status = await client.getSystemModeStatus(first)
  // The status comes in two steps: the callback gets the announcement while the timing is still
  // unavailable, and the promise resolves with the timing filled in.
  expect(first).toHaveBeenCalledWith(
    expect.objectContaining({ title: '维护', supplementTiming: { kind: 'unavailable' } }),
  )
  // 208,800 seconds are 58 hours; the 900 passed just before must not be taken off, because the
  // time is paused.
  expect(status.supplementTiming).toEqual({ kind: 'paused', serverConfirmedRemainingSeconds: 208_800 })
})

test('a part that fails on its own is named; any other failure fails the load', async () => {
  await client.signIn('l260104201')
  backend.fault('/notifications', { status: 500 })
  const { workspace } = await client.loadApiWorkspace()
  // The failed part is named by its Chinese label for notifications and its list is empty, while
  // the load itself succeeds.
  expect([workspace.moduleErrors, workspace.notices]).toEqual([['通知'], []])

  backend.fault('/courses', { status: 500, code: 'SYSTEM_DOWN' })
  await expect(client.loadApiWorkspace()).rejects.toMatchObject({ code: 'SYSTEM_DOWN' })
})

test('a running exercise decides which course is shown, else the student does', async () => {
  await client.signIn('s250217306')
  const { workspace } = await client.loadApiWorkspace()
  const [badminton, swimming] = workspace.courses.map(({ enrollmentId }) => enrollmentId!)
  const shown = async (wanted: string) =>
    (await client.loadApiWorkspace(null, wanted)).workspace.selectedEnrollmentId
  // Shows first that the student's choice counts while nothing is running; only then does the last
  // line prove that the session overrides it.
  expect(await shown(swimming!)).toBe(swimming)
  await client.startServerSession(badminton!)
  expect(await shown(swimming!)).toBe(badminton)
})

test('without a progress list the valid records are summed', async () => {
  await client.signIn('l260104201')
  backend.fault('/student-progress', { status: 501 })
  const { workspace } = await client.loadApiWorkspace()
  // 6.5 and 4 hours make 10.5, the same 630 minutes that the progress list gives for this student
  // in the first table.
  expect(workspace.progress).toMatchObject({ course: 6.5, general: 4, status: '已按有效打卡累计' })
})

test('a failure that was shown is found again in the log of the server', async () => {
  await client.signIn('l260104201')
  const error = await client.getTeacherById('teacher-secret').catch((failure: unknown) => failure)
  const { requestId } = client.toUserFacingError(error)
  // The same error is shown a second time on purpose: the log must still hold one entry.
  client.toUserFacingError(error)
  const { clientErrors } = supportOf(backend.sports)
  // The report is sent in the background, so the test has to wait for it to arrive.
  await vi.waitFor(() => expect(clientErrors).toHaveLength(1))
  // The route is logged with its parts masked, so the id that was asked for doesn't appear in it.
  expect(clientErrors[0]).toMatchObject({ relatedRequestId: requestId, httpStatus: 404, route: '/:id/:id' })
})

test('nobody reads what belongs to another student', async () => {
  await client.signIn('s250217306')
  // Taken while its owner is signed in, so the ids exist and the 404 below comes from the change
  // of student.
  const [record] = await client.listMyRecords()
  await client.signIn('l260104201')
  const reads = [
    client.getRecordWorkflow(record!.id),
    client.getServerSession(record!.sessionId),
    client.getOwnPhysicalResult(record!.enrollmentId),
    client.listRecognitionAllocationRevisions('certification-team'),
  ]
  for (const read of reads) await expect(read).rejects.toMatchObject({ status: 404 })
})

test('help is there in both languages', async () => {
  await client.signIn('l260104201')
  const chinese = await client.listHelpArticles()
  client.setLanguage('en')
  const english = await client.listHelpArticles()
  // listHelpArticles already refuses articles in another language, so it is enough to compare the
  // categories and their order.
  expect(english.map(({ category }) => category)).toEqual(chinese.map(({ category }) => category))
  expect(english).toHaveLength(10)
})
