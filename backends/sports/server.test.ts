import Fastify from 'fastify'
import { expect, test } from 'vitest'
import { createWorld } from '../core/world'
import { challenge, demoCode, openChallenge } from './challenges'
import { recordsOf, todoOf } from './exercise'
import { change, page } from './operations'
import { enrollmentsOf } from './school'
import { createSportsBackend } from './server'
import { changeSystemMode } from './steering'

test('a list comes in pages without gaps, and its end is named', () => {
  const items = ['a', 'b', 'c'].map((id) => ({ id }))
  const first = page(items, { limit: 2 })
  const added = [{ id: 'new' }, ...items]
  const second = page(added, { limit: 2, cursor: first.nextCursor! })
  expect([first.items, second.items, second.nextCursor]).toEqual([
    [{ id: 'a' }, { id: 'b' }],
    [{ id: 'c' }],
    null,
  ])
})

test('a stale version is refused with the current one', () => {
  const record = change({ id: 'r', version: 1, text: 'old' }, { text: 'new' }, 1)
  expect(record).toEqual({ id: 'r', version: 2, text: 'new' })
  expect(() => change(record, { text: 'lost' }, 1)).toThrow(
    expect.objectContaining({ code: 'CONFLICT_VERSION_MISMATCH', details: { actualVersion: 2 } }),
  )
})

test('tokens expire and rotate; an old refresh token is worth nothing', async () => {
  const world = createWorld({ now: 0 })
  const { sports, grants, mount } = await createSportsBackend(world)
  const [user] = sports.users.values()
  const grant = grants.start(user!)
  const app = Fastify()
  mount(app)

  const authorization = `Bearer ${grant.accessToken}`
  expect(grants.check(authorization)).toBe(user)
  world.clock.set(3_600_000)
  expect(() => grants.check(authorization)).toThrow(expect.objectContaining({ code: 'AUTH_TOKEN_EXPIRED' }))
  const next = grants.refresh(grant.refreshToken)
  expect(grants.check(`Bearer ${next.accessToken}`)).toBe(user)
  expect(() => grants.refresh(grant.refreshToken)).toThrow(expect.objectContaining({ status: 401 }))

  sports.systemMode.mode = 'MAINTENANCE'
  const open = await app.inject('/api/v1/system-mode/announcement')
  expect(open.json()).toMatchObject({
    data: { mode: 'MAINTENANCE' },
    meta: { requestId: expect.any(String) },
  })
})

test('a maintenance takes nothing from the time for a supplement', async () => {
  const world = createWorld({ now: Date.parse('2026-11-16T04:00:00Z') })
  const { sports } = await createSportsBackend(world)
  const returned = [...recordsOf(sports).values()].find(({ supplementEndsAt }) => supplementEndsAt)!
  const before = todoOf(sports, returned)!.remainingSeconds

  changeSystemMode(sports, { mode: 'MAINTENANCE' })
  world.clock.set(world.clock.now() + 3_600_000)
  expect(todoOf(sports, returned)).toMatchObject({ paused: true, remainingSeconds: before })
  changeSystemMode(sports, { mode: 'NORMAL' })
  expect(todoOf(sports, returned)).toMatchObject({ paused: false, remainingSeconds: before })
})

test("nobody takes over an address with another student's code", async () => {
  const { sports, grants, mount } = await createSportsBackend(createWorld())
  const [owner, other] = [...sports.users.values()].filter(({ status }) => status === 'ACTIVE')
  const { id } = challenge(sports, { purpose: 'BINDING', address: 'n260000001@x', userId: owner!.id })
  const app = Fastify()
  mount(app)

  const answer = await app.inject({
    method: 'POST',
    url: `/api/v1/me/email-verification-challenges/${id}/verify`,
    headers: { authorization: `Bearer ${grants.start(other!).accessToken}`, 'idempotency-key': 'once' },
    payload: { newEmailCode: demoCode },
  })
  expect(answer.statusCode).toBe(422)
  expect(openChallenge(sports, id, 'BINDING', owner!.id)?.tries).toBe(0)
})

test.each([
  { name: 'without a key', student: 'l260104201', code: 'VALIDATION_FIELD_REQUIRED', key: {} },
  { name: 'of an unbound address', student: 'chen.he', code: 'USER_STATUS_NOT_ACTIVE' },
  { name: 'of a student with wrong details', student: 'x260305118', code: 'USER_PROFILE_INVALID' },
])('an exercise $name is refused', async ({ student, code, key = { 'idempotency-key': 'once' } }) => {
  const { sports, grants, mount } = await createSportsBackend(createWorld())
  const user = [...sports.users.values()].find(({ email }) => email.startsWith(student))!
  const app = Fastify()
  mount(app)
  const answer = await app.inject({
    method: 'POST',
    url: '/api/v1/exercise-sessions',
    headers: { authorization: `Bearer ${grants.start(user).accessToken}`, ...key },
    payload: { enrollmentId: enrollmentsOf(sports, user)[0]!.id, clientObservedAt: sports.clock.iso() },
  })
  expect(answer.json()).toMatchObject({ code })
})
