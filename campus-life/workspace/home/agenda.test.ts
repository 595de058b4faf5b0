// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { consoleAgenda } from './agenda'

/**
 * Noon by the campus's clock, 04:00 UTC. Every case below is to come or over as measured against
 * this moment.
 */
const now = Date.parse('2026-10-14T12:00:00+08:00')

/**
 * `data` is spread last, so a case can replace the published status. The owner is someone other
 * than the account `me` unless a case names one.
 */
const entity = (id: string, kind: string, data: object, ownerId = 'other') =>
  ({ id, kind, ownerId, data: { title: id, status: 'published', ...data } }) as never
const activity = (id: string, data: object) => entity(id, 'activity', data)
/**
 * Starts as a team that passes all three checks in `teams`, so each case changes only what it is
 * about.
 */
const room = (id: string, data: object) =>
  entity(id, 'room', { isMember: true, status: 'open', visibility: 'visible', details: {}, ...data })

/**
 * Every given entity gets a participate mark, so no activity here is left out for want of one.
 */
function agendaOf(entities: never[], rest: Partial<WorkspaceSnapshot> = {}) {
  const relations = entities.map(({ id }) => ({ kind: 'participate', entityId: id }))
  return consoleAgenda({ account: { id: 'me', roles: [] }, entities, relations, ...rest }, now)
}

// The bare date 2026-10-14 lasts past noon, and 11:00 UTC is 19:00 on campus. An activity without
// an end counts as to come one minute before its start.
test.each([
  [
    'a bare end goes on until midnight',
    activity('a', { startAt: '2026-10-13T08:00:00+08:00', endAt: '2026-10-14' }),
  ],
  ['without an end it ends with its start', activity('a', { startAt: '2026-10-14T12:01:00+08:00' })],
  [
    'a team made in the app',
    room('a', { time: '10月14日周三 19:00', details: { startsAt: '2026-10-14T19:00' } }),
  ],
  ['a team with its time alone', room('a', { time: '2026-10-14T11:00:00.000Z' })],
])('to come: %s', (_, entity) => expect(agendaOf([entity])).toHaveLength(1))

// An end that can't be read doesn't fall back to the start: tomorrow's activity with the end "以后"
// is left out.
test.each([
  ['the day before', activity('a', { startAt: '2026-10-13T08:00:00+08:00', endAt: '2026-10-13' })],
  ['an end that says nothing', activity('a', { startAt: '2026-10-15T08:00:00+08:00', endAt: '以后' })],
  ['taken off', activity('a', { startAt: '2026-10-15T08:00:00+08:00', status: 'hidden' })],
  ['a team that meets whenever', room('a', { time: '每周三晚' })],
  ['a team of others', room('a', { time: '2026-10-14T11:00:00.000Z', isMember: false })],
])('left out: %s', (_, entity) => expect(agendaOf([entity])).toEqual([]))

// Here `me` owns the booking `talk` and also the alumni profile behind `request`, so the account
// stands on a different side of each.
test('talks of both sides stand among the rest by their start', () => {
  const hour = (time: string) => ({
    startAt: `2026-10-15T${time}:00.000Z`,
    endAt: `2026-10-15T23:00:00.000Z`,
  })
  const slot = { id: 's', alumniId: 'p', location: '线上', open: true, ...hour('05:00') }
  const booking = {
    id: 'request',
    slotId: 's',
    student: 'her',
    question: '',
    status: 'confirmed',
    reason: '',
  }
  const agenda = agendaOf(
    [
      entity('slot', 'coffeeSlot', hour('06:00'), 'teacher'),
      entity('talk', 'coffeeBooking', { slotId: 'slot', teacherId: 'teacher', status: 'confirmed' }, 'me'),
      entity('lost', 'coffeeBooking', { slotId: 'gone', teacherId: 'me', status: 'confirmed' }),
      activity('run', { startAt: '2026-10-15T12:00:00+08:00' }),
    ],
    {
      people: [{ id: 'teacher', name: '周鹤鸣' }],
      alumni: {
        profiles: [{ id: 'p', owner: 'me', name: '周以宁' }],
        slots: [slot],
        bookings: [booking, { ...booking, id: 'open', status: 'pending' }],
      } as never,
    },
  )
  // In UTC the starts are 04:00, 05:00 and 06:00, though the entities were given in another order.
  // `lost` is missing because its slot doesn't exist, and `open` because it is pending.
  expect(agenda.map(({ id, detail }) => [id, detail])).toEqual([
    ['run', ''],
    ['request', '周以宁 · 线上'],
    ['talk', '周鹤鸣 · 2026/10/15 14:00:00'],
  ])
})
