import Fastify from 'fastify'
import { beforeEach, expect, test } from 'vitest'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { createWorld } from '../../core/world'
import { type CampusBackend, createCampusBackend } from '../server'

let backend: CampusBackend
let app: ReturnType<typeof Fastify>
let count = 0
beforeEach(async () => {
  backend = await createCampusBackend(createWorld({ now: Date.parse('2026-10-14T04:00:00Z') }))
  app = Fastify()
  backend.mount(app)
})

const headersOf = (id: string) => ({
  cookie: backend.sessions.start(backend.campus.accounts.get(id)!).split(';')[0]!,
})
async function act(action: string, input: object, account: string) {
  const payload = { action, input, requestId: `request ${++count}` }
  const request = { method: 'POST', url: '/api/commands', payload, headers: headersOf(account) } as const
  return (await app.inject(request)).statusCode
}
async function slotsSeenBy(account: string) {
  const answer = await app.inject({ url: '/api/workspace?scope=app', headers: headersOf(account) })
  const entities = answer.json().entities as WorkspaceEntity[]
  return entities.filter(({ kind }) => kind === 'coffeeSlot')
}
const book = (slotId: string, account: string) => act('coffee.book', { slotId, topic: '桥' }, account)

test('a proposed move holds its place until the student has answered', async () => {
  const held = async () =>
    (await slotsSeenBy('lu-zhou')).find(({ id }) => id === 'slot-zhou-3')!.data.occupied
  expect(await held()).toBe(1)
  expect(await book('slot-zhou-3', 'lu-zhou')).toBe(409)
  expect(await act('coffee.answer', { id: 'coffee-moved', accept: false }, 'lu-zhou')).toBe(404)
  expect(await act('coffee.answer', { id: 'coffee-moved', accept: false }, 'lin-yushi')).toBe(200)
  expect(await held()).toBe(0)
  expect(await book('slot-zhou-3', 'lu-zhou')).toBe(200)
})

test.each([
  ['slot-zhou-closed', 'lin-yushi', 409],
  ['slot-zhou-past', 'lu-zhou', 409],
  ['slot-chang-2', 'lu-zhou', 409],
  ['slot-xu-1', 'xu-anran', 409],
  ['slot-zhou-five', 'qiao-muyan', 409],
  ['slot-bo-1', 'fang-lan', 403],
])('%s can’t be booked by %s', async (slotId, account, status) => {
  expect(await book(slotId, account)).toBe(status)
})

test('a talk can’t move to an hour that the same student has booked', async () => {
  const moveTo = (slotId: string) =>
    act('coffee.move', { id: 'coffee-today', slotId, reason: '工地' }, 'zhou-heming')
  expect(await moveTo('slot-zhou-five')).toBe(409)
  expect(await moveTo('slot-zhou-2')).toBe(200)
})

test('a booked hour stays as it is, and its teacher can’t close it', async () => {
  const { data } = backend.campus.find('slot-zhou-4', 'coffeeSlot')
  const update = (change: object, id = 'slot-zhou-4', account = 'zhou-heming') =>
    act('coffee.slot.update', { id, ...data, ...change }, account)
  expect(await update({ closed: true })).toBe(409)
  expect(await update({ location: '湖边' })).toBe(409)
  expect(await update({ capacity: 3 })).toBe(200)
  expect(await update({ closed: true }, 'slot-bo-1')).toBe(404)
})

test('hours that are over stay with their teacher and whoever came', async () => {
  const sees = async (account: string) =>
    (await slotsSeenBy(account)).some(({ id }) => id === 'slot-zhou-past')
  expect([await sees('lin-yushi'), await sees('zhou-heming'), await sees('lu-zhou')]).toEqual([
    true,
    true,
    false,
  ])
})
