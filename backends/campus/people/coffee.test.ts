import { expect, test } from 'vitest'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

const act = async (action: string, input: object, account: string) =>
  (await backend.act(action, input, account)).status
async function slotsSeenBy(account: string) {
  const answer = await backend.get('/api/workspace?scope=app', account)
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

test('what is over can be neither cancelled nor moved, and nobody is told of it', async () => {
  const { id } = backend.campus.ofKind('coffeeBooking').find(({ data }) => data.slotId === 'slot-zhou-past')!
  const told = backend.campus.notifications.length
  expect(await act('coffee.cancel', { id, reason: '' }, 'lin-yushi')).toBe(409)
  expect(await act('coffee.move', { id, slotId: 'slot-zhou-2', reason: '补课' }, 'zhou-heming')).toBe(409)
  expect(backend.campus.notifications.length).toBe(told)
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
