/*
 * Starts one real server on a free local port and checks it over HTTP, over a temporary folder
 * whose files carry recognisable texts. The server, its address and the folder are shared by the
 * tests, but the state behind them is replaced before each one. A test therefore reads
 * `server.backends.current` inside its own body, and reaches past HTTP into that state to prepare
 * records or to look at what a request left behind.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { get } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { createServer } from './server'

const folder = mkdtempSync(join(tmpdir(), 'campus-host-'))
let origin = ''
let server: Awaited<ReturnType<typeof createServer>>

beforeAll(async () => {
  mkdirSync(join(folder, 'student'))
  mkdirSync(join(folder, 'assets'))
  // Each page holds a word of its own, by which the tests tell which file answered.
  writeFileSync(join(folder, 'index.html'), '<script>start()</script>entry')
  writeFileSync(join(folder, 'promo.html'), 'promo')
  writeFileSync(join(folder, 'student/index.html'), 'sports')
  // Ten bytes, each digit equal to its own offset, so the text of a range shows where it was cut.
  writeFileSync(join(folder, 'assets/app-Ab12Cd34.js'), '0123456789')
  writeFileSync(join(folder, 'assets/app-Ab12Cd34.js.gz'), 'packed')
  // The clock stands at noon in Beijing, 04:00 UTC, so both calendars agree on the day.
  server = await createServer({ folder, now: Date.parse('2026-10-12T04:00:00Z') })
  // Port 0 lets the system choose a free one; `listen` gives back the address that it chose.
  origin = await server.host.listen({ port: 0, host: '127.0.0.1' })
})
afterAll(async () => {
  await server.host.close()
  rmSync(folder, { recursive: true })
})
// The promise is returned, so a test waits for the fresh state. The reset also clears faults left
// by the test before, while the listening server and `origin` stay.
beforeEach(() => server.backends.reset())

async function post(path: string, body: object, headers: Record<string, string> = {}) {
  const answer = await fetch(origin + path, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(body),
  })
  // The body is always read as JSON; an answer in another form makes the call throw.
  return { status: answer.status, headers: answer.headers, body: await answer.json() }
}

async function signIn(account: string) {
  const { headers } = await post('/__local/account', { account })
  // Keeps only the name and value of the cookie, without its attributes, in an object that can be
  // passed on as request headers.
  return { cookie: headers.get('set-cookie')!.split(';')[0]! }
}

// An address without a file gets the entry page, but one that looks like a file, or lies below
// `/student`, gets 404. Encoded slashes don't lead out of the folder, and a lone percent sign
// can't be decoded at all.
test.each([
  { path: '/v2/activities/a1', status: 200, text: 'entry' },
  { path: '/promo', status: 200, text: 'promo' },
  { path: '/student', status: 200, text: 'sports' },
  { path: '/student/nothing', status: 404 },
  { path: '/v2/missing.png', status: 404 },
  { path: '/..%2f..%2fetc/hostname', status: 200, text: 'entry' },
  { path: '/%', status: 400 },
])('the host answers $path with $status', async ({ path, status, text = '' }) => {
  const answer = await fetch(origin + path)
  expect(answer.status).toBe(status)
  expect(await answer.text()).toContain(text)
})

test('a hashed file is kept for good, comes packed, and in ranges as it is', async () => {
  const whole = await fetch(`${origin}/assets/app-Ab12Cd34.js`, {
    headers: { 'accept-encoding': 'identity' },
  })
  expect(whole.headers.get('cache-control')).toBe('public, max-age=31536000, immutable')
  // A negative range counts from the end: the last three of ten bytes are offsets 7 to 9.
  const part = await fetch(`${origin}/assets/app-Ab12Cd34.js`, { headers: { range: 'bytes=-3' } })
  expect([part.status, part.headers.get('content-range'), await part.text()]).toEqual([
    206,
    'bytes 7-9/10',
    '789',
  ])
  const beyond = await fetch(`${origin}/assets/app-Ab12Cd34.js`, { headers: { range: 'bytes=20-' } })
  expect(beyond.status).toBe(416)
})

test('a command whose answer was dropped is applied once and answers the repetition', async () => {
  const { campus } = server.backends.current.campus
  const headers = await signIn('lin-yushi')
  const { id } = campus.create('activity', 'he-qing', { title: '晨跑', description: '', status: 'published' })
  // Counted afresh at each call, because the relations change between the checks.
  const likes = () => campus.relations.filter((relation) => relation.entityId === id).length
  const like = { action: 'relation.set', input: { id, kind: 'like', enabled: true }, requestId: 'one' }

  // The socket is destroyed only when the answer is sent, after the handler has run, so the
  // command has taken effect although `fetch` fails.
  await post('/__local/faults', { path: '/api/commands', drop: true })
  await expect(post('/api/commands', like, headers)).rejects.toThrow()
  expect(likes()).toBe(1)
  // Takes the like back behind the command's back. If the repetition were applied again, the count
  // would be 1 instead of 0.
  campus.setRelation({ accountId: 'lin-yushi', kind: 'like', entityId: id }, false)

  expect((await post('/api/commands', like, headers)).body).toEqual({
    data: { id, kind: 'like', enabled: true },
  })
  expect(likes()).toBe(0)
})

// A fault is refused when its path begins like no mounted route, or when it has a key that isn't
// known; otherwise a misspelt one would just never strike.
test.each([
  { path: '/api/v1/media/7/bind', status: 500, accepted: true },
  { path: '/api/v1/exercise-recrods', status: 500, accepted: false },
  { path: '/api/v1/me', stauts: 500, accepted: false },
])('the fault $path is taken: $accepted', async ({ accepted, ...fault }) => {
  expect((await post('/__local/faults', fault)).status).toBe(accepted ? 200 : 400)
})

// `toString` is inherited by every plain object, so a bare lookup by name would find something
// there.
test.each([
  { name: 'without a session', account: null, action: 'relation.set', status: 401 },
  { name: 'of an unknown name', account: 'lin-yushi', action: 'toString', status: 400 },
  { name: 'with an input of another form', account: 'lin-yushi', action: 'relation.set', status: 400 },
])('a command $name is refused in Chinese', async ({ account, action, status }) => {
  const answer = await post(
    '/api/commands',
    { action, input: {}, requestId: 'x' },
    account ? await signIn(account) : {},
  )
  expect(answer.status).toBe(status)
  expect(answer.body.message).toMatch(/\p{Script=Han}/u)
})

test('a change with a stale version is refused', () => {
  const { campus } = server.backends.current.campus
  const note = campus.create('post', 'lin-yushi', {
    title: '湖边',
    body: '',
    board: '校园',
    images: [],
    videoId: null,
    status: 'visible',
    views: 0,
  })
  // A new record has version 1, and this change makes it 2. The second change still names 1 and
  // must leave the title alone.
  campus.change(note, { title: '湖边的早晨' }, 1)
  expect(() => campus.change(note, { title: '别的' }, 1)).toThrow(expect.objectContaining({ status: 409 }))
  expect(note).toMatchObject({ version: 2, data: { title: '湖边的早晨' } })
})

test('somebody sees only what belongs to them, and a fixed clock gives the same campus again', async () => {
  const { campus } = server.backends.current.campus
  campus.create('preferences', 'gu-chen', { sidebarItems: ['theirs'] })
  // Signs in at every call, since the reset in between replaces the state that the first session
  // belonged to.
  const workspace = async () =>
    (await fetch(`${origin}/api/workspace?scope=app`, { headers: await signIn('lin-yushi') })).text()
  const first = await workspace()
  expect(first).not.toContain('theirs')
  await server.backends.reset()
  expect(await workspace()).toBe(first)
})

test('a reset gives back the first records as they were, however deep they were changed', async () => {
  // Looks the club up again each time; a kept reference would go on showing the old state after
  // the reset.
  const club = () => server.backends.current.campus.campus.find('club-robots', 'organization').data
  // A deep copy, because the next line changes the nested list in place.
  const first = structuredClone(club())
  club().profileSupplement!.activityTypes!.pop()
  await server.backends.reset()
  expect(club()).toEqual(first)
})

test('an object is taken only as it was reserved, and read in ranges', async () => {
  const { objects, clock } = server.backends.current.world
  const put = (address: string, bytes: string) =>
    fetch(origin + address, { method: 'PUT', body: bytes, headers: { 'content-type': 'image/jpeg' } })
  // The space and the Chinese character check that a key survives being put into an address.
  const address = objects.reserve('proof/你 1', { type: 'image/jpeg', size: 4 })

  expect((await put(address, '12345')).status).toBe(400)
  // The address holds for its own key only: the right bytes under another key are refused.
  expect((await put(address.replace('proof', 'other'), '1234')).status).toBe(403)
  const taken = await put(address, '1234')
  expect([taken.status, taken.headers.get('etag')]).toEqual([200, expect.stringMatching(/^".+"$/)])
  const part = await fetch(origin + objects.readAddress('proof/你 1'), { headers: { range: 'bytes=1-2' } })
  expect(await part.text()).toBe('23')

  // One hour later the same address with the same bytes has lapsed.
  clock.set(clock.now() + 3_600_000)
  expect((await put(address, '1234')).status).toBe(403)
})

test.each([
  { headers: {}, status: 200 },
  { headers: { host: 'elsewhere.example' }, status: 404 },
  { headers: { origin: 'http://elsewhere.example' }, status: 404 },
  { headers: { origin: 'null' }, status: 404 },
])('a call with $headers to what steers the backends gets $status', async ({ headers, status }) => {
  const answer = await new Promise<number | undefined>((resolve) => {
    // `get` sends the host and origin as they are given here. `resume` discards the body, so that
    // the connection is let go.
    get(`${origin}/__local/`, { headers }, (response) => resolve(response.resume().statusCode))
  })
  expect(answer).toBe(status)
})

test('who is not certified reads, but marks nothing', async () => {
  const like = { action: 'relation.set', input: { id: 'guqin', kind: 'like', enabled: true }, requestId: 'x' }
  const { status, body } = await post('/api/commands', like, await signIn('fang-lan'))
  expect([status, body.code]).toEqual([403, 'ALUMNI_CERTIFICATION_REQUIRED'])
})

test('a deletion whose answer was lost can be confirmed again, and leaves nothing of the account', async () => {
  const { campus } = server.backends.current.campus
  const headers = await signIn('lin-yushi')
  await post('/api/account/deletion/request', {}, headers)
  // The code is in the newest letter, so this has to come after the request.
  const { code } = server.backends.current.world.letters.at(-1)!
  const confirmation = { requestId: 'one', confirmed: true, code }
  // The second press repeats the same `requestId` and must get the same answer, although the
  // account is already gone.
  for (let press = 0; press < 2; press += 1) {
    expect((await post('/api/account/deletion/confirm', confirmation, headers)).body).toEqual({
      deleted: true,
    })
  }
  const { entities, relations, notifications } = campus
  // The entities are spread out because a Map turns into an empty object in JSON. Searching the
  // whole text also finds mentions deep inside a record.
  expect(JSON.stringify([...entities.values(), relations, notifications])).not.toContain('lin-yushi')
})
