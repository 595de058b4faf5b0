/*
 * Plays one exercise through the HTTP command route, with a clock that moves when the test sets
 * it, so the minutes come out exact. The steps build on each other: each accepted change raises
 * the version that the next one must name.
 */
import Fastify from 'fastify'
import { expect, test } from 'vitest'
import type { PersonalExerciseList } from '../../../contracts/movement'
import { createWorld } from '../../core/world'
import { createCampusBackend } from '../server'
import { sessionsOf } from './exercise'

test('one exercise runs at a time, only its last version changes, and pauses do not count', async () => {
  const start = Date.parse('2026-10-14T04:00:00Z')
  const world = createWorld({ now: start })
  const backend = await createCampusBackend(world)
  const app = Fastify()
  backend.mount(app)

  async function ask(operation: string, input: object = {}, account = 'lu-zhou') {
    // Every request signs in afresh; the cookie header takes the part before the first semicolon,
    // without the attributes.
    const cookie = backend.sessions.start(backend.campus.accounts.get(account)!).split(';')[0]!
    const payload = { operation: `personal.${operation}`, input }
    const answer = await app.inject({
      method: 'POST',
      url: '/api/movement/command',
      payload,
      headers: { cookie },
    })
    // A refusal comes back as its bare status, a success as the newest session in minutes.
    if (answer.statusCode !== 200) return answer.statusCode
    const [newest] = (answer.json() as PersonalExerciseList).sessions
    return newest && { status: newest.status, minutes: newest.elapsedMs / 60_000 }
  }
  // Counts from the start, not from the previous step.
  const after = (minutes: number) => world.clock.set(start + minutes * 60_000)

  expect(await ask('start', { sport: ' ' })).toBe(400)
  expect(await ask('start', { sport: '健走' })).toEqual({ status: 'active', minutes: 0 })
  expect(await ask('start', { sport: '跑步' })).toBe(409)
  const { id } = sessionsOf(backend.campus, 'lu-zhou')[0]!
  after(10)
  expect(await ask('pause', { id, version: 1 }, 'lin-yushi')).toBe(404)
  expect(await ask('pause', { id, version: 1 })).toEqual({ status: 'paused', minutes: 10 })
  // The pause made it version 2, so version 1 is out of date.
  expect(await ask('resume', { id, version: 1 })).toBe(409)
  after(70)
  expect(await ask('resume', { id, version: 2 })).toEqual({ status: 'active', minutes: 10 })
  after(75)
  // 10 minutes before the pause and 5 after minute 70; the hour between is left out.
  expect(await ask('finish', { id, version: 3 })).toEqual({ status: 'finished', minutes: 15 })
  // The version is right this time; the finished state is what refuses.
  expect(await ask('resume', { id, version: 4 })).toBe(409)
  expect(await ask('list', {}, 'fang-lan')).toBe(403)
})
