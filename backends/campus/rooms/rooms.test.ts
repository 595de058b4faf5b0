import { expect, test } from 'vitest'
import type { RoomListing } from '../../../contracts/rooms'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

const get = async (url: string, account = 'lin-yushi') => (await backend.get(url, account)).json()
const act = async (action: string, input: object, account: string) =>
  (await backend.act(action, input, account)).status
const carried = async (kind: string, account: string) =>
  ((await get('/api/workspace?scope=app', account)).entities as WorkspaceEntity[]).filter(
    (entity) => entity.kind === kind,
  )

test('of two applicants for the last place one gets it', async () => {
  backend.campus.find('room-pier', 'room').data.capacity = 3
  const [first, second] = await carried('roomApplication', 'lin-yushi').then((all) =>
    all.filter(({ data }) => data.roomId === 'room-pier'),
  )
  const accept = (id: string, account = 'lin-yushi') => act('room.decide', { id, accept: true }, account)
  expect(await accept(first!.id, 'jiang-xiaoman')).toBe(403)
  expect(await accept(first!.id)).toBe(200)
  expect(await accept(second!.id)).toBe(409)
  expect(await act('room.apply', { id: 'room-pier' }, 'tang-yinuo')).toBe(409)
})

test('a page goes on where the last one ended, even when its last team has ended', async () => {
  const first = await get('/api/rooms')
  const last = first.items.at(-1)
  expect(await act('room.finish', { id: last.id }, last.owner)).toBe(200)
  const next = await get(`/api/rooms?cursor=${encodeURIComponent(first.nextCursor)}`)
  const ids = [...first.items, ...next.items].map(({ id }: RoomListing) => id)
  expect(new Set(ids).size).toBe(ids.length)
  expect(ids.length).toBe(24)
})

test('whoever still waits for a team hears that it has ended', async () => {
  await act('room.apply', { id: 'room-chemistry' }, 'lin-yushi')
  const { ownerId } = backend.campus.find('room-chemistry', 'room')
  await act('room.finish', { id: 'room-chemistry' }, ownerId)
  const [application] = (await carried('roomApplication', 'lin-yushi')).filter(
    ({ data }) => data.roomId === 'room-chemistry',
  )
  expect(application!.data.status).toBe('rejected')
})

test('teams that have started are found no more, and nobody begins one in the past', async () => {
  const ids = async () => (await get('/api/rooms?query=绕湖')).items.map(({ id }: RoomListing) => id)
  expect(await ids()).toContain('room-soon')
  backend.later(11 * 60_000)
  expect(await ids()).not.toContain('room-soon')
  const team = { type: 'sport', title: '跑', body: '', time: '', place: '湖边', capacity: 4, cover: '' }
  const create = (startsAt: string) => act('room.create', { ...team, details: { startsAt } }, 'lin-yushi')
  expect(await create('2026-10-14T12:00')).toBe(400) // noon in UTC+8 was eleven minutes ago
  expect(await create('2026-10-14T12:30')).toBe(200)
})

test('every filter finds what fits and leaves out the rest', async () => {
  const search = async (query: string) =>
    (await get(`/api/rooms?${query}`)).items.map(({ id }: RoomListing) => id)
  expect(await search('type=carpool&destinationLocation=机场')).toEqual(['room-airport'])
  expect(await search('type=study&gpaMin=3.9')).toEqual(['room-chemistry'])
  expect(await search('query=羽毛球')).toContain('room-badminton')
  expect(await search('sportType=游泳&extraCost=yes&genderPreference=female')).toEqual(['room-swim'])
  expect(await search('timeFrom=2026-10-22T00:00&timeTo=2026-10-22T23:00')).toEqual(['room-concert'])
})

test('members of a finished team review each other once, and read only the stars of others', async () => {
  const review = { id: 'room-dumplings', targetId: 'bai-luzhou', stars: 5, tags: ['守时可靠'], comment: '' }
  expect(await act('room.review', review, 'lu-zhou')).toBe(403)
  expect(await act('room.review', review, 'lin-yushi')).toBe(200)
  expect(await act('room.review', review, 'lin-yushi')).toBe(409)
  const seen = (await carried('roomReview', 'bai-luzhou')).map(({ data }) => data)
  expect(seen).toContainEqual({ roomId: 'room-dumplings', stars: 4 })
  expect(await carried('roomReview', 'lu-zhou')).toEqual([])
})
