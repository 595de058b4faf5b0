// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { listCache, mainStore, teacherWorkspaceStore } from './app-stores'
import type { EarlyReads } from './early-reads'
import { parseHomeAccess } from './home-access'
import { apiRequest } from './request'

/**
 * Has the `id` and the array of `roles` without which `checkIdentity` refuses a session.
 */
const wen = { account: { id: 'wen', roles: ['student'], name: '闻溪' } }

/** Answers the calls in turn, then all others with an empty object. */
function backend(...answers: [status: number, body: unknown][]) {
  // The caller gets this very array, so it can count calls made later. A body given as a string
  // goes out raw, which is how the tests send something that isn't JSON.
  const calls: string[] = []
  vi.stubGlobal('fetch', async (path: string) => {
    calls.push(path)
    const [status, body] = answers.shift() ?? [200, {}]
    return new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })
  })
  return calls
}

beforeEach(() => {
  // The stores are shared by the whole module; a session seeded in one test would otherwise be
  // there in the next.
  mainStore.reset()
  vi.spyOn(Math, 'random').mockReturnValue(0)
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  ['a list instead of an object', 200, [], '服务返回异常，请稍后重试。'],
  ['nothing readable', 200, '', '服务返回异常，请稍后重试。'],
  ['a refusal with its reason', 409, { message: '名额已满。' }, '名额已满。'],
  ['a failure without words', 500, '<html>', '服务暂时不可用，请稍后重试。'],
])('%s says what the person should know', async (_, status, body, message) => {
  // Only the first call gets the row's answer. Were the 500 read again, the empty object would
  // come back and nothing would be thrown, so that row also shows that a 500 isn't repeated.
  backend([status, body])
  await expect(apiRequest('/api/help')).rejects.toThrow(message)
})

test('a session without an account is an error, not an anonymous visit', async () => {
  backend([200, { account: null }])
  await expect(apiRequest('/api/auth/me')).rejects.toThrow('账号接口尚未返回有效身份')
  // `checkIdentity` throws before `note` runs, so the answer without an account reaches no
  // listener.
  expect(mainStore.session.getSnapshot().data).toBeNull()
})

test.each([
  ['a server that restarts', 2, 503, undefined],
  ['a maintenance', 1, 503, 'SYSTEM_MAINTENANCE'],
  ['a refusal', 1, 404, undefined],
])('after %s the calls number %s', async (_, times, status, code) => {
  // An undefined `code` vanishes in the JSON, so the first row is a bare 503. Its second call gets
  // the empty object and succeeds; the maintenance code makes the same status final after one
  // call.
  const calls = backend([status, { code }])
  await apiRequest('/api/help').catch(() => {})
  expect(calls).toHaveLength(times)
})

test.each([
  ['hear of a sign-in that worked', 200, true],
  ['keep their open forms when one is refused', 403, false],
])('signing in begins with empty stores; other tabs %s', async (_, status, heard) => {
  mainStore.session.seed(wen)
  const epoch = localStorage.getItem('quelmaris.session-epoch')
  backend([status, {}])
  await apiRequest('/api/auth/email-login', {}).catch(() => {})
  // Holds for both rows: even a refused sign-in leaves this tab's stores empty. Only the epoch in
  // `localStorage`, which the tabs share, tells success from refusal.
  expect(mainStore.session.getSnapshot().data).toBeNull()
  expect(localStorage.getItem('quelmaris.session-epoch') !== epoch).toBe(heard)
})

test('an answer that breaks off midway is a broken line, so the read is repeated', async () => {
  const broken = Response.json({ guides: 3 })
  // `readBody` swallows only a `SyntaxError`. A `TypeError` passes through it and counts as a
  // network error, so the second response is fetched.
  broken.json = () => Promise.reject(new TypeError('network error'))
  vi.stubGlobal(
    'fetch',
    vi
      .fn()
      .mockResolvedValueOnce(broken)
      .mockResolvedValueOnce(Response.json({ guides: 3 })),
  )
  expect(await apiRequest('/api/help')).toEqual({ guides: 3 })
})

test.each([
  ['ends the session of the whole app', 401, { account: null }],
  ['leaves the session alone and is told', 403, wen],
])('a staff workspace answered with %s: %i', async (_, status, session) => {
  mainStore.session.seed(wen)
  backend([status, { message: '没有权限。' }])
  await expect(teacherWorkspaceStore.workspace.read()).rejects.toThrow('没有权限。')
  expect(mainStore.session.getSnapshot().data).toEqual(session)
  // The caller gets the refusal in both rows, but the store keeps it only at 403; after a 401 no
  // error remains in it.
  expect(teacherWorkspaceStore.workspace.getSnapshot().error?.message).toBe(
    status === 403 ? '没有权限。' : undefined,
  )
})

test.each([
  ['stays, for the session lives', 200, wen],
  ['has to sign in again', 401, { account: null }],
])('when another platform answers 401, somebody %s', async (_, status, session) => {
  mainStore.session.seed(wen)
  // The first answer goes to the list, the second to the check of the session that its 401 sets
  // off. That check alone decides whether the person stays signed in.
  backend([401, {}], [status, wen])
  await listCache.read('/api/movement').catch(() => {})
  // The list's failure arrives before the session has been checked, so the test waits until
  // nothing is loading.
  await vi.waitFor(() => expect(mainStore.session.getSnapshot().loading).toBe(false))
  expect(mainStore.session.getSnapshot().data).toEqual(session)
})

test('a school that refuses to say how far it is isn’t asked on and on', async () => {
  vi.useFakeTimers()
  const asked = vi.fn()
  vi.stubGlobal('fetch', async (path: string) => {
    if (path === '/api/learning/status') asked()
    // Each answer carries the header, but `note` looks at it only for `/api/auth/me`. A 401 from
    // the status call can have the session read again, which says `syncing` once more: a circle
    // that has to stop after one question.
    const headers = { 'X-Quelmaris-School-Sync': 'syncing' }
    return Response.json(wen, { headers, status: path === '/api/learning/status' ? 401 : 200 })
  })
  await mainStore.session.read()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(asked).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('signing out counts only when it worked', async () => {
  mainStore.session.seed(wen)
  backend([500, {}])
  await apiRequest('/api/auth/logout', {}).catch(() => {})
  expect(mainStore.session.getSnapshot().data).toEqual(wen)
  // The listed 500 is used up, so this call gets the default 200, and only now is the session
  // emptied.
  await apiRequest('/api/auth/logout', {})
  expect(mainStore.session.getSnapshot().data).toEqual({ account: null })
})

test('a change makes lists stale, a mere look doesn’t', async () => {
  const calls = backend()
  const read = () => apiRequest('/api/shops')
  await read()
  await apiRequest('/api/commands', { action: 'post.view', input: {} })
  await read()
  // The first read fetches, and the second is served from the cache, because `post.view` counts as
  // a mere look. After `shop.save` the third read fetches again, which makes two.
  expect(calls.filter((path) => path === '/api/shops')).toHaveLength(1)
  await apiRequest('/api/commands', { action: 'shop.save', input: {} })
  await read()
  expect(calls.filter((path) => path === '/api/shops')).toHaveLength(2)
  listCache.reset()
})

test.each([
  ['in time', {}, 0],
  ['after a minute', { startedAt: 0 }, 1],
  ['after somebody else signed in', { epoch: 'other' }, 1],
])('an answer that the entry page asked for is taken once, %s', async (_, more, asked) => {
  const calls = backend([200, wen])
  const epoch = localStorage.getItem('quelmaris.session-epoch')
  const identity = Promise.resolve(Response.json(wen))
  // `more` comes last, so a row can replace the start time or the epoch. With `startedAt: 0` the
  // early answer is too old, and with another epoch it belongs to an earlier sign-in; both times
  // the backend is asked once instead of not at all.
  const early = { startedAt: Date.now(), epoch, controller: new AbortController(), identity, ...more }
  window.__quelmarisEarlyReads = early as EarlyReads
  expect(await apiRequest('/api/auth/me')).toEqual(wen)
  expect(calls).toHaveLength(asked)
})

test.each([
  ['restricted:pending', { restricted: true, status: 'pending' }],
  ['enabled:approved', { restricted: false, status: 'approved' }],
  ['restricted', undefined],
  ['enabled:approved, x', undefined],
  [null, undefined],
])('the header %s gives %j', (header, access) => expect(parseHomeAccess(header)).toEqual(access))
