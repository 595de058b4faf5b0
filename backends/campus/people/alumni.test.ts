/*
 * Checks who may see and decide alumni appointments, alumni applications and club memberships.
 * Requests go through the test backend under an account's name, and most expectations are on
 * status codes. All tests share one campus with a fixed clock, and within a test the steps build
 * on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import type { AlumniWorkspace } from '../../../contracts/alumni'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

const get = async (url: string, account: string) => {
  const answer = await backend.get(url, account)
  return { status: answer.statusCode, body: answer.json() }
}
const act = async (action: string, input: object, account: string) =>
  (await backend.act(action, input, account)).status
const alumniOf = async (account: string, scope = 'app'): Promise<AlumniWorkspace> =>
  (await get(`/api/workspace?scope=${scope}`, account)).body.alumni

test('of two requests for an hour one becomes an appointment, and the other learns that it is taken', async () => {
  const ofSlot = async (account: string) =>
    (await alumniOf(account)).bookings.filter(({ slotId }) => slotId === 'shen-zhiyuan-1')
  // The test needs at least two requests waiting for this slot in the test data.
  const [first, second] = await ofSlot('shen-zhiyuan')
  const accept = (id: string, account = 'shen-zhiyuan') =>
    act('alumni.decide', { id, accept: true, reason: '' }, account)
  // The refusal comes first, while the request is still open, so that 403 can only be about who is
  // asking.
  expect(await accept(first!.id, 'lu-zhou')).toBe(403)
  expect(await accept(first!.id)).toBe(200)
  expect(await accept(second!.id)).toBe(409)
  // Nobody declined the second request by hand: accepting the first one is what made it
  // unavailable.
  expect((await ofSlot(second!.student)).map(({ status }) => status)).toEqual(['unavailable'])

  const { slots, bookings } = await alumniOf('tang-yinuo')
  // Someone uninvolved sees that the hour is taken, but not by whom.
  expect([slots.find(({ id }) => id === 'shen-zhiyuan-1')?.occupied, bookings]).toEqual([true, []])
  expect(await act('alumni.request', { slotId: 'shen-zhiyuan-1', question: '?' }, 'tang-yinuo')).toBe(409)
})

test('an application and its pictures are seen by applicant and reviewers alone until it is approved', async () => {
  const id = 'alumni-fang-lan'
  const proofs = (account: string) => get(`/api/certifications/proofs?kind=alumni&id=${id}`, account)
  // A stranger gets 404, which doesn't reveal that there is an application.
  expect((await proofs('lin-yushi')).status).toBe(404)
  expect((await proofs('fang-lan')).body.proofs).toHaveLength(2)
  expect((await proofs('song-zhiwei')).body.proofs).toHaveLength(2)
  const find = async (account: string) => (await alumniOf(account)).profiles.find((one) => one.id === id)
  expect(await find('lin-yushi')).toBeUndefined()

  expect(await act('alumni.review', { id, approve: true, reason: '' }, 'lin-yushi')).toBe(403)
  // Turning someone down needs a reason, and a space isn't one. The refused call leaves the
  // application open, or the approval below couldn't succeed.
  expect(await act('alumni.review', { id, approve: false, reason: ' ' }, 'song-zhiwei')).toBe(400)
  // The same call is made before and after the approval, showing that the approval is what allows
  // following.
  expect(await act('alumni.follow', { id: 'alumni-tao-ran' }, 'fang-lan')).toBe(403)
  expect(await act('alumni.review', { id, approve: true, reason: '' }, 'song-zhiwei')).toBe(200)
  expect(await act('alumni.follow', { id: 'alumni-tao-ran' }, 'fang-lan')).toBe(200)
  const shown = await find('lin-yushi')
  expect(shown).toMatchObject({ name: '方岚', status: 'approved' })
  // Even once the profile is public, what was handed in for the application stays out of it.
  for (const hidden of ['studentNumber', 'evidence', 'reviewNote']) expect(shown).not.toHaveProperty(hidden)
})

test('club memberships are decided by reviewers; operators may look, but find no applications', async () => {
  const applications = async (account: string) => {
    const { status, body } = await get('/api/workspace?scope=verification', account)
    const entities = body.entities as { id: string; kind: string; data: { status: string } }[]
    return { status, found: entities.filter(({ kind }) => kind === 'certification') }
  }
  // The status is checked along with the empty list, so that a refused request can't pass for one
  // that found nothing.
  expect(await applications('he-qing')).toEqual({ status: 200, found: [] })
  const { id } = (await applications('song-zhiwei')).found.find(({ data }) => data.status === 'pending')!
  const decide = (approve: boolean, reason: string, account = 'song-zhiwei') =>
    act('certification.review', { id, approve, reason }, account)
  expect(await decide(true, '', 'he-qing')).toBe(403)
  expect(await decide(true, '')).toBe(200)
  // Approving twice is a conflict, yet an approved membership can still be withdrawn, as the last
  // step shows, provided that a reason is given.
  expect(await decide(true, '')).toBe(409)
  expect(await decide(false, ' ')).toBe(400)
  expect(await decide(false, '已经退社')).toBe(200)
})
