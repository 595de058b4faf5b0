/*
 * Exercises the request layer and the readers built on it against a mocked global fetch, so the
 * tests judge what is sent and what an answer turns into. Single exchanges come first: the time
 * limit, offline, bodies without JSON, idempotency keys, published failures. Paging follows, then
 * the exact shapes that the resource readers accept or refuse, and last the system mode. The tests
 * share the one mock, and many count its calls, so it has to be reset before each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call } from './call'
import { createStorage } from './local-backend'
import {
  contractRequest,
  listAllCursorPages,
  proxyObjectUrl,
  request,
  subscribeNetworkFailure,
  subscribeProfileCorrection,
} from './request'
import * as data from './resources'
import { getSystemModeStatus, supplementTimingOf } from './system-mode'

const fetched = vi.fn()
/**
 * A string becomes the body unchanged, anything else is sent as JSON, so a test can also answer
 * with text that doesn't parse.
 */
const answer = (body: unknown, status = 200) =>
  new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })

beforeEach(() => {
  vi.stubGlobal('localStorage', createStorage())
  vi.stubGlobal('fetch', fetched.mockReset())
})
afterEach(() => {
  vi.unstubAllGlobals()
  // Done here and not inside the timer test, so that a failing assertion there can't leave the
  // fake clock to the tests after it.
  vi.useRealTimers()
})

test('a call ends after 20 seconds, whoever is at fault', async () => {
  vi.useFakeTimers()
  const heard = vi.fn()
  const stop = subscribeNetworkFailure(heard)
  // This fetch never answers and rejects only once its signal aborts, so nothing but the request's
  // own timer can end the call.
  fetched.mockImplementation(
    (_address, { signal }: RequestInit) =>
      new Promise((_, reject) => signal!.addEventListener('abort', () => reject(signal!.reason))),
  )
  // The expectation is attached before the clock moves; otherwise the promise would reject with
  // nobody listening, which counts as an unhandled rejection.
  const late = expect(request('/me')).rejects.toMatchObject({ name: 'AbortError', route: '/me' })
  // 19,999 ms and then 1 more hit the limit of 20,000 exactly: a shorter limit fails the first
  // check, a longer one the second.
  await vi.advanceTimersByTimeAsync(19_999)
  expect(heard).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  await late
  expect(heard).toHaveBeenCalledOnce()
  stop()
})

test('offline nothing is sent', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  await expect(request('/me')).rejects.toMatchObject({ name: 'ClientTransportError' })
  expect(fetched).not.toHaveBeenCalled()
})

test.each(['', '<!doctype html>'])('a success without JSON (%j) brings nothing', async (body) => {
  // Neither body parses, so the exchange yields null instead of an error. A GET may pass with
  // that, and the data read from null is undefined.
  fetched.mockResolvedValue(answer(body))
  await expect(request('/me')).resolves.toBeUndefined()
})

test.each(['<title>Campus Wi-Fi</title>', '{}', '{"data":null}'])(
  '%s is no answer to a call',
  async (body) => {
    fetched.mockResolvedValue(answer(body))
    // request alone would resolve all three bodies to undefined or null, so the refusal has to
    // come from call.
    await expect(call('GET /me/preferences')).rejects.toMatchObject({ code: 'SYSTEM_INVALID_RESPONSE' })
  },
)

test('a bare answer stays bare; a given key is the only one', async () => {
  fetched.mockResolvedValue(answer({ inGrace: true }))
  const headers = { 'idempotency-key': 'mine' }
  await expect(contractRequest('/x', { method: 'POST', idempotent: true, headers })).resolves.toEqual({
    inGrace: true,
  })
  // Header names ignore case, but keys of a plain object don't: a generated Idempotency-Key beside
  // the given one would reach the server as two values joined into one.
  const sent: Record<string, string> = fetched.mock.calls[0]![1].headers
  expect(Object.keys(sent).filter((name) => /idempotency/i.test(name))).toEqual(['idempotency-key'])
})

test.each([
  ['/enrollments', 1],
  ['/me/student-profile', 0],
])('a profile that needs mending, told by %s, is heard %i times', async (path, times) => {
  const heard = vi.fn()
  const stop = subscribeProfileCorrection(heard)
  fetched.mockResolvedValue(answer({ code: 'USER_PROFILE_INVALID' }, 422))
  // Listeners are told in addition to the caller: the call rejects in both rows, and only the
  // publishing depends on the path.
  await expect(request(path)).rejects.toThrow()
  expect(heard).toHaveBeenCalledTimes(times)
  stop()
})

// Only a loopback host with a port from 1 to 65535 is rewritten, and whatever follows the port is
// kept. 65536 has five digits like a valid port and fails only the range check; a dot after 9000
// fails the look-ahead.
test.each([
  ['http://127.0.0.1:9000/evidence/1?x=2', '/minio/evidence/1?x=2'],
  ['HTTPS://[::1]:9000', '/minio'],
  ['http://localhost/evidence', 'http://localhost/evidence'],
  ['http://localhost:0/evidence', 'http://localhost:0/evidence'],
  ['http://localhost:65536/e', 'http://localhost:65536/e'],
  ['http://localhost:9000.evil.example/e', 'http://localhost:9000.evil.example/e'],
  ['/minio/evidence/1', '/minio/evidence/1'],
])('the object address %s becomes %s', (address, reached) => {
  expect(proxyObjectUrl(address)).toBe(reached)
})

// Three lists, three ways to go wrong

const pages = {
  list: {
    read: () => listAllCursorPages('/list?limit=2'),
    page: (next: unknown) => ({ data: [], meta: { pagination: { nextCursor: next } } }),
  },
  records: {
    read: () => data.listMyRecordPage(),
    page: (next: unknown) => ({ data: [], meta: { pagination: { nextCursor: next } } }),
  },
  todos: {
    read: () => data.listOwnProofTodos(),
    page: (next: unknown) => ({ data: { items: [], nextCursor: next } }),
  },
}

// With repeated cursors the first page stores "same" and the second brings it again, hence 2
// reads. Endless cursors are stopped by the limit of 100 pages, missing ones by the first answer.
test.each([
  { name: 'list', cursors: 'repeated', failure: { message: 'API_PAGINATION_CURSOR_REPEATED' }, reads: 2 },
  {
    name: 'list',
    cursors: 'endless',
    failure: { message: 'API_PAGINATION_PAGE_LIMIT_EXCEEDED' },
    reads: 100,
  },
  { name: 'list', cursors: 'missing', failure: { code: 'SYSTEM_INVALID_RESPONSE' }, reads: 1 },
  { name: 'records', cursors: 'repeated', failure: { code: 'INVALID_SUCCESS_RESPONSE' }, reads: 2 },
  { name: 'records', cursors: 'endless', failure: { message: 'API_PAGINATION_LIMIT_EXCEEDED' }, reads: 100 },
  { name: 'records', cursors: 'missing', failure: { code: 'SYSTEM_INVALID_RESPONSE' }, reads: 1 },
  { name: 'todos', cursors: 'repeated', failure: { message: 'API_PAGINATION_CURSOR_REPEATED' }, reads: 2 },
  {
    name: 'todos',
    cursors: 'endless',
    failure: { message: 'API_PAGINATION_PAGE_LIMIT_EXCEEDED' },
    reads: 100,
  },
  { name: 'todos', cursors: 'missing', failure: { message: 'API_PAGINATION_CURSOR_REPEATED' }, reads: 1 },
] as const)('$name with $cursors cursors', async ({ name, cursors, failure, reads }) => {
  const next = {
    repeated: () => 'same',
    // The mock records a call before it runs, so the cursors are c1, c2 and so on, without a
    // repeat.
    endless: () => `c${fetched.mock.calls.length}`,
    // JSON.stringify drops an undefined value, so the answer has no nextCursor key at all, unlike
    // null, which marks the last page.
    missing: () => undefined,
  }
  // Builds a new Response for each call, since a body can be read only once and these lists fetch
  // several pages.
  fetched.mockImplementation(async () => answer(pages[name].page(next[cursors]())))
  await expect(pages[name].read()).rejects.toMatchObject(failure)
  expect(fetched).toHaveBeenCalledTimes(reads)
})

test('pages of drafts alone are passed over', async () => {
  const page = (status: string, nextCursor: string | null) =>
    answer({ data: [{ status }], meta: { pagination: { nextCursor } } })
  // The first page holds nothing but a draft, so the reader goes on with its cursor "a b" and
  // returns the second page, whose cursor "c" is the one handed back.
  fetched.mockResolvedValueOnce(page('DRAFT', 'a b')).mockResolvedValueOnce(page('REVIEWED', 'c'))
  const { meta } = await data.listMyRecordPage(null, 'e/1')
  expect(meta.pagination).toEqual({ nextCursor: 'c' })
  expect(fetched.mock.calls[1]![0]).toBe(
    '/api/v1/exercise-records?limit=50&sort=-businessDate&enrollmentId=e%2F1&cursor=a%20b',
  )
})

// Answers that must be exactly right

const rules = { published_at: '2026-09-01', minimum_minutes: 30, weekly_limit: 5, daily_limit: 1 }
/**
 * Accepted as it stands; the refused rows each change one thing, an additional key or a
 * registrationComplete that doesn't fit MATCHED.
 */
const roster = {
  enrollmentId: 'e',
  classSectionId: 's',
  generatedAt: '2026-09-01T00:00:00Z',
  available: true,
  rosterVersion: 1,
  status: 'MATCHED',
  registrationComplete: true,
}
const article = {
  id: 'a',
  category: 'login',
  locale: 'zh-CN',
  title: 't',
  bodyMarkdown: 'b',
  publishedAt: '2026-09-01T00:00:00Z',
  version: 1,
}

// The last column is what the reader must return, or null where it must refuse the body. A minimum
// of 30 minutes gives a maximum of 60, and a minimum of 90 lifts it to 90.
test.each([
  ['rules', () => data.getOwnCurrentCourseContract('s'), rules, { creditPolicy: { maxCreditMinutes: 60 } }],
  [
    'long rules',
    () => data.getOwnCurrentCourseContract('s'),
    { ...rules, minimum_minutes: 90 },
    { creditPolicy: { maxCreditMinutes: 90 } },
  ],
  [
    'unpublished rules',
    () => data.getOwnCurrentCourseContract('s'),
    { published_at: null },
    { creditPolicy: null },
  ],
  ['no rules', () => data.getOwnCurrentCourseContract('s'), null, { creditPolicy: null }],
  [
    'rules without a minimum',
    () => data.getOwnCurrentCourseContract('s'),
    { ...rules, minimum_minutes: 0 },
    null,
  ],
  ['a roster', () => data.getOwnRosterStatus('e'), roster, roster],
  ['a roster with more', () => data.getOwnRosterStatus('e'), { ...roster, more: 1 }, null],
  [
    'a roster that contradicts itself',
    () => data.getOwnRosterStatus('e'),
    { ...roster, registrationComplete: false },
    null,
  ],
  [
    'no result',
    () => data.getOwnPhysicalResult('e'),
    { status: 'NOT_RECORDED', result: null },
    { result: null },
  ],
  [
    'an exemption with a result',
    () => data.getOwnPhysicalResult('e'),
    { status: 'EXEMPT', result: {} },
    null,
  ],
  ['articles', () => data.listHelpArticles(), [article], [article]],
  [
    'one article of the other language',
    () => data.listHelpArticles(),
    [article, { ...article, locale: 'en' }],
    null,
  ],
])('%s', async (_name, read, body, expected) => {
  fetched.mockResolvedValue(answer({ data: body }))
  // Only the listed fields are compared. The mock answers with 200, so the 502 of a refusal is set
  // on the client.
  if (expected) await expect(read()).resolves.toMatchObject(expected)
  else await expect(read()).rejects.toMatchObject({ status: 502, code: 'SYSTEM_INVALID_RESPONSE' })
})

test.each([
  [' maintenance ', 'MAINTENANCE'],
  ['NORMAL', 'NORMAL'],
  ['PAUSED', null],
  [7, null],
])('the mode %j reads %s', async (mode, read) => {
  // The mode is trimmed and put in capitals before it is compared; an unknown word or a number is
  // refused.
  fetched.mockResolvedValue(answer({ data: { mode } }))
  if (read)
    await expect(getSystemModeStatus()).resolves.toMatchObject({
      mode: read,
      supplementTiming: { kind: 'noActiveTask' },
    })
  else await expect(getSystemModeStatus()).rejects.toMatchObject({ code: 'SYSTEM_MODE_INVALID_RESPONSE' })
  // A refused mode isn't asked for a second time.
  expect(fetched).toHaveBeenCalledOnce()
})

const todo = (remainingSeconds: number, paused: boolean, expired = false) =>
  ({ remainingSeconds, paused, expired }) as never
// Expired tasks count only when no other is left. Among paused ones the shortest time wins, 45 of
// 120 and 45, but a single task still running makes the answer unavailable.
test.each([
  [[], { kind: 'noActiveTask' }],
  [[todo(0, false, true)], { kind: 'expiredBeforeMaintenance' }],
  [
    [todo(120, true), todo(45, true), todo(0, false, true)],
    { kind: 'paused', serverConfirmedRemainingSeconds: 45 },
  ],
  [[todo(120, true), todo(45, false)], { kind: 'unavailable' }],
])('the time left of %o is %o', (todos, timing) => {
  expect(supplementTimingOf(todos)).toEqual(timing)
})
