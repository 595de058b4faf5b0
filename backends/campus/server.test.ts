/*
 * Checks the campus backend through its HTTP routes, using requests injected into a Fastify app
 * without opening a port. Each test gets a new world, backend and app with the clock starting at
 * one fixed time, so nothing carries over. The helpers sign in an account and send its cookie, and
 * tests also reach into `backend.campus` to prepare data or look at the outcome. The last test
 * calls `joinTables` directly instead.
 */
import Fastify from 'fastify'
import { beforeEach, expect, test } from 'vitest'
import { joinTables } from '../core/modules'
import { createWorld } from '../core/world'
import { type CampusBackend, createCampusBackend } from './server'

let backend: CampusBackend
let app: ReturnType<typeof Fastify>
beforeEach(async () => {
  backend = await createCampusBackend(createWorld({ now: Date.parse('2026-10-12T04:00:00Z') }))
  app = Fastify()
  backend.mount(app)
})

/**
 * The session start returns a whole cookie header; only the pair before the first semicolon
 * belongs in a request. The account must exist.
 */
const cookieOf = (id: string) => backend.sessions.start(backend.campus.accounts.get(id)!).split(';')[0]!

/**
 * An object is sent as JSON, a string goes out as it stands and needs its own content type.
 * Headers given by the caller come last and so win over the cookie.
 */
function send(url: string, payload: object | string, headers: object = {}, account = 'lin-yushi') {
  return app.inject({ method: 'POST', url, payload, headers: { cookie: cookieOf(account), ...headers } })
}
/**
 * The request id is `one` unless given. A test that sends several different inputs from the same
 * account has to pass its own ids, or the second is refused with 409.
 */
const command = (action: string, input: object, requestId = 'one', account?: string) =>
  send('/api/commands', { action, input, requestId }, {}, account)
const read = (url: string, headers: object = {}, account = 'lin-yushi') =>
  app.inject({ url, headers: { cookie: cookieOf(account), ...headers } })

const lesson = { id: 'a', name: '物理', weekday: 1, startTime: '', endTime: '', needsReview: false }
const words = { period: '', location: '', teacher: '', weeks: '', note: '' }
/**
 * Names no existing table, so a test that replaces one has to spread the expected id and version
 * over it.
 */
const table = { fileName: '', source: 'photo', expectedTableId: '', expectedVersion: 0 }

test.each([
  { name: 'an unknown field', action: 'preferences.schedule', input: { hiddenDailyCurses: [] } },
  {
    name: 'an unknown field deep inside',
    action: 'timetable.save',
    input: { ...table, lessons: [{ ...lesson, ...words, room: 'B204' }] },
    field: 'lessons.0.room',
  },
])('$name is refused by its name', async ({ action, input, field = 'hiddenDailyCurses' }) => {
  const answer = await command(action, input)
  // The message must hold the full path of the field in full-width brackets, as in
  // `lessons.0.room`, not just its last part.
  expect([answer.statusCode, answer.json().message]).toEqual([400, expect.stringContaining(`（${field}）`)])
})

test('a photo of another timetable takes the semester of the old one away', async () => {
  const own = backend.campus.ofKind('timetable').find(({ ownerId }) => ownerId === 'lin-yushi')!
  expect(own.data.semester).toBeTruthy()
  // Taken from the stored timetable, so that the save names the table and version it replaces.
  const expected = { expectedTableId: own.id, expectedVersion: own.version }
  const answer = await command('timetable.save', {
    ...table,
    ...expected,
    lessons: [{ ...lesson, ...words }],
  })
  // `own` is the stored entity itself and is not fetched again, so this also relies on the save
  // changing it in place.
  expect([answer.statusCode, own.data.semester]).toEqual([200, undefined])
})

test('a request id stands for one input, and a refusal leaves it open', async () => {
  // Every call uses the same request id. The 404 does not use it up, so the same input succeeds
  // once the activity exists. Repeating that input is again answered with 200, and another input
  // under the id gets 409.
  const like = (id: string) => command('relation.set', { id, kind: 'like', enabled: true })
  expect((await like('later')).statusCode).toBe(404)
  backend.campus.create(
    'activity',
    'he-qing',
    { title: '', description: '', status: 'published' },
    { id: 'later' },
  )
  expect((await like('later')).statusCode).toBe(200)
  expect((await like('later')).statusCode).toBe(200)
  expect((await like('bird-walk')).statusCode).toBe(409)
})

// The large body is 1,048,578 bytes with its two quotes, just over 1 MiB. Rows without a `url` go
// to the command route.
test.each([
  { name: 'words in place of JSON', payload: 'hello', type: 'text/plain', status: 415 },
  { name: 'broken JSON', payload: '{', type: 'application/json', status: 400 },
  {
    name: 'a large body',
    payload: JSON.stringify('x'.repeat(2 ** 20)),
    type: 'application/json',
    status: 413,
  },
  { name: 'a form that is none', url: '/api/timetable/recognize', payload: '{}', status: 415 },
])(
  '$name is answered $status',
  async ({ url = '/api/commands', payload, type = 'application/json', status }) => {
    const answer = await send(url, payload, { 'content-type': type })
    // A Chinese character is required in the message, so an English default message from the
    // framework would fail here.
    expect([answer.statusCode, answer.json().message]).toEqual([
      status,
      expect.stringMatching(/\p{Script=Han}/u),
    ])
  },
)

test('a photo of a timetable arrives as a form', async () => {
  const form = new FormData()
  form.set('image', new Blob(['x'], { type: 'image/png' }), 'table.png')
  // Wrapping the form in a `Response` encodes it and makes the matching content type. The boundary
  // is chosen there, so header and bytes must come from this one object.
  const body = new Response(form)
  const answer = await send('/api/timetable/recognize', Buffer.from(await body.arrayBuffer()), {
    'content-type': body.headers.get('content-type')!,
  })
  expect(answer.json().lessons.length).toBeGreaterThan(3)
})

test('others get an avatar by its address, the same as long as the picture; the profile stays with its owner', async () => {
  const picture = (bytes: string) => `data:image/png;base64,${Buffer.from(bytes).toString('base64')}`
  const save = async (avatar: string, requestId: string) => {
    const answer = await command(
      'profile.save',
      { nickname: '雨', avatar, cover: picture('cover') },
      requestId,
    )
    return answer.json().data.data.avatar as string
  }
  // Saving the address itself leaves the avatar alone, and other bytes give another address. The
  // fourth save puts the first picture back, because the requests below expect `address` to be in
  // use again.
  const address = await save(picture('0123456789'), 'one')
  expect(await save(address, 'two')).toBe(address)
  expect(await save(picture('another'), 'three')).not.toBe(address)
  await save(picture('0123456789'), 'four')

  // Another account sees the address but no embedded picture data, while the owner still gets the
  // cover in full.
  const workspace = (await read('/api/workspace', {}, 'xu-anran')).body
  expect(workspace).toContain(address)
  expect(workspace).not.toContain('data:image')
  expect((await read('/api/workspace')).body).toContain(picture('cover'))

  // Both ends of a range are included, so `2-4` of `0123456789` is `234` with status 206. The tag
  // from this partial answer must also serve for the 304.
  const part = await read(address, { range: 'bytes=2-4' }, 'xu-anran')
  expect([part.statusCode, part.headers['content-type'], part.body]).toEqual([206, 'image/png', '234'])
  const { etag } = part.headers
  expect((await read(address, { 'if-none-match': etag }, 'xu-anran')).statusCode).toBe(304)
  // Sent without the helper and so without a cookie: the picture needs a session.
  expect((await app.inject(address)).statusCode).toBe(401)
})

test('a notice leads to what it is about as long as its reader may see it', async () => {
  const { campus } = backend
  const { id } = campus.notify('lin-yushi', 'room.joined', '', { entityId: 'room-movie' })
  expect((await read('/api/workspace')).json().notifications[0]).toMatchObject({ id, entityId: 'room-movie' })
  // Asked again on each call, because the answer has to change once the room is hidden.
  const target = async () => (await read(`/api/notifications/${id}/target`)).json()

  expect(await target()).toEqual({ status: 'available', path: '/v2/partners/teams?item=room-movie' })
  campus.changeAside(campus.find('room-movie'), { visibility: 'hidden' })
  expect(await target()).toMatchObject({ status: 'unavailable', reason: expect.any(String) })
  // For an account that did not receive the notice, it is as if it did not exist.
  expect((await read(`/api/notifications/${id}/target`, {}, 'xu-anran')).statusCode).toBe(404)
})

test('the workspace carries the latest notes, and those that the account wrote or marked', async () => {
  const { campus } = backend
  // Sixty notes are more than the 41 expected, so the list has to be cut, and the liked `post-12`
  // must survive the cut.
  for (let index = 0; index < 60; index += 1) {
    campus.create(
      'post',
      'lu-zhou',
      { title: '', body: '', board: '校园', images: [], videoId: null, status: 'visible', views: 0 },
      { id: `new-${index}` },
    )
  }
  campus.setRelation({ accountId: 'xu-anran', kind: 'like', entityId: 'post-12' }, true)
  const { entities } = (await read('/api/workspace?scope=app', {}, 'xu-anran')).json()
  const notes = entities.filter(({ kind }: { kind: string }) => kind === 'post')
  expect(notes.length).toBe(41)
  expect(notes).toContainEqual(expect.objectContaining({ id: 'post-12' }))
})

test('two files that define the same end the start', () => {
  const modules = new Map([
    ['operations/a.ts', { visible: { post: {} } }],
    ['operations/b.ts', { visible: { post: {} } }],
  ])
  // The call is wrapped in a function so that `expect` can catch the error. The message has to
  // name both files, the key and the table.
  expect(() => joinTables(modules, 'visible')).toThrow(
    'operations/a.ts and operations/b.ts both define "post" in their "visible".',
  )
})
