/*
 * Checks talks, interactions and notices through the backend's own requests, stepping into the
 * campus directly only where a test needs a state that requests don't give it. One backend serves
 * the whole file, so messages, read marks and bans stay from one test to the next and the order
 * matters. Helpers ask as 雨时 unless another account is named, which keeps the tests about who may
 * see or do what short.
 */
import { expect, test } from 'vitest'
import type {
  DirectInbox,
  DirectThread,
  InteractionItemPage,
  NotificationSendResult,
} from '../../../contracts/messages'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { testCampus } from '../test-campus'

/**
 * The clock is set to noon on campus, 04:00 in UTC.
 */
const backend = testCampus('2026-10-12T04:00:00Z')

const ask = backend.get
const read = async <Answer>(url: string, account = 'lin-yushi') => (await ask(url, account)).json() as Answer
const act = <Data = { id: string }>(action: string, input: object, account = 'lin-yushi') =>
  backend.act<Data>(action, input, account)
const threadOf = (account: string, person: string) =>
  read<DirectThread>(`/api/community/direct?person=${person}`, account)
/**
 * Expects the conversation to exist already; without one, the lookup throws instead of giving
 * zero.
 */
const unreadOf = async (account: string, person: string) =>
  (await read<DirectInbox>('/api/community/inbox', account)).conversations.find(({ id }) => id === person)!
    .unread
const say = (from: string, targetId: string, body = '在吗') => act('direct.send', { targetId, body }, from)

test('unread messages hang on one notice, and the next one after it was read raises another', async () => {
  await say('xu-anran', 'lin-yushi')
  await say('xu-anran', 'lin-yushi')
  const { unreadNoticeIds } = await threadOf('lin-yushi', 'xu-anran')
  // Two messages make one notice but two unread messages, so the two numbers are counted apart.
  expect([unreadNoticeIds.length, await unreadOf('lin-yushi', 'xu-anran')]).toEqual([1, 2])
  expect(await read(`/api/notifications/${unreadNoticeIds[0]}/target`)).toEqual({
    status: 'available',
    path: '/v2/messages?person=xu-anran',
  })

  await act('notification.readmany', { ids: unreadNoticeIds }, 'shen-qinghe') // somebody else's mark changes nothing
  expect(await unreadOf('lin-yushi', 'xu-anran')).toBe(2)
  await act('notification.readmany', { ids: unreadNoticeIds })
  expect(await unreadOf('lin-yushi', 'xu-anran')).toBe(0)

  await say('xu-anran', 'lin-yushi')
  // The new message must not reuse the notice that was read, or nothing would call attention to
  // it.
  expect((await threadOf('lin-yushi', 'xu-anran')).unreadNoticeIds).not.toEqual(unreadNoticeIds)
  expect(await unreadOf('lin-yushi', 'xu-anran')).toBe(1)
})

test('a stranger writes once, until the other answers', async () => {
  expect((await say('bai-luzhou', 'lu-zhou')).status).toBe(200)
  // The thread already says that writing is closed, before the next attempt is refused with 403.
  expect((await threadOf('bai-luzhou', 'lu-zhou')).canSendDirect).toBe(false)
  expect((await say('bai-luzhou', 'lu-zhou')).status).toBe(403)
  await say('lu-zhou', 'bai-luzhou')
  expect((await say('bai-luzhou', 'lu-zhou')).status).toBe(200)
})

// Each row names a sender, a target and the status expected; a target that doesn't exist is told
// apart from one who may not be written to.
test.each([
  ['to oneself', 'lin-yushi', 'lin-yushi', 400],
  ['to somebody who is blocked', 'lin-yushi', 'yan-beichuan', 403],
  ['by somebody who may only browse', 'fang-lan', 'lin-yushi', 403],
  ['to nobody', 'lin-yushi', 'who', 404],
])('no message %s', async (_, from, to, status) => {
  expect((await say(from, to)).status).toBe(status)
})

test('a picture is there for the two who talk, and comes as a short address', async () => {
  const images = [`data:image/png;base64,${Buffer.from('picture').toString('base64')}`]
  await act('direct.send', { targetId: 'xu-anran', body: '', images })
  // The picture goes in as a data address and is read back from the other person's thread, where
  // the message holds an address that can be requested.
  const [address] = (await threadOf('xu-anran', 'lin-yushi')).messages.at(-1)!.images
  expect((await ask(address!, 'xu-anran')).body).toBe('picture')
  // An outsider gets 404 and not 403, so the answer doesn't confirm that the picture exists.
  expect((await ask(address!, 'shen-qinghe')).statusCode).toBe(404)
})

test('only its members hear, join and mark the talk of a team', async () => {
  const heard = async (account: string) =>
    (await read<WorkspaceSnapshot>('/api/workspace?scope=app', account)).entities!.filter(
      ({ kind, data }) => kind === 'message' && data.roomId === 'room-run',
    ).length
  // The room may already hold messages, so the test counts from what is there and expects one
  // more, whatever the number was.
  const before = await heard('xu-anran')
  const send = (account: string) => act('message.send', { roomId: 'room-run', body: '我来了' }, account)
  expect([(await send('lin-yushi')).status, (await send('shen-qinghe')).status]).toEqual([200, 403])
  // The refused message must not be stored either: with two sent and one accepted, the count rises
  // by one.
  expect([await heard('xu-anran'), await heard('shen-qinghe')]).toEqual([before + 1, 0])
})

test('interactions come page by page without a repetition, and say when what they led to is gone', async () => {
  // The first page leaves the cursor out altogether; later ones encode it, as it may hold signs
  // with a meaning in an address.
  const page = (group: string, cursor = '') =>
    read<InteractionItemPage>(
      `/api/notifications/interactions?group=${group}&kind=all${cursor && `&cursor=${encodeURIComponent(cursor)}`}`,
    )
  const first = await page('reactions')
  const { campus } = backend
  // Between the two pages a like arrives and the entry that ended the first page is removed, so
  // the cursor has to work without the entry it came from.
  campus.notify('lin-yushi', 'community.like', '', { actorId: 'lu-zhou', entityId: 'post-13' })
  const last = first.items.at(-1)!.id
  campus.notifications = campus.notifications.filter(({ id }) => id !== last)
  const second = await page('reactions', first.nextCursor)
  const ids = [...first.items, ...second.items].map(({ id }) => id)
  // The set is as large as the list only if no id came twice; the first page must also be a full
  // one of twenty.
  expect([first.items.length, new Set(ids).size]).toEqual([20, ids.length])

  // The same interaction is asked for twice, in the list and by its target, as both have to call
  // it unavailable.
  const gone = (await page('comments')).items.find(({ status }) => status === 'unavailable')!
  expect(gone).toMatchObject({ actor: null, path: null })
  expect(await read(`/api/notifications/${gone.id}/target`)).toMatchObject({
    status: 'unavailable',
    reason: expect.any(String),
  })
})

test('a notice goes to current students alone, and a retry to those it missed', async () => {
  // Four entries name three accounts. With one who is not a current student and one banned below,
  // a single recipient remains and two are excluded.
  const send = { recipients: ['lin-yushi', 'fang-lan', 'xu-anran', 'lin-yushi'], body: '停水两小时。' }
  expect((await act('notification.send', send)).status).toBe(403)
  // The ban is set on the account itself and not lifted again, so a test added after this one
  // would find it in force.
  backend.campus.accounts.get('xu-anran')!.status = 'banned'
  const { data } = await act<NotificationSendResult>('notification.send', send, 'he-qing')
  expect(data).toMatchObject({ version: 1, recipients: 1, excluded: 2, sent: 1, failed: 0 })

  const { notificationDeliveries: batches } = await read<{
    notificationDeliveries: { id: string; version: number; data: { deliveries: { status: string }[] } }[]
  }>('/api/workspace', 'he-qing')
  // The sending above had no failures, so this finds a batch that the campus already held.
  const { id, version } = batches.find((batch) =>
    batch.data.deliveries.some((one) => one.status === 'failed'),
  )!
  // Both calls carry the version read before the first one. The first moves the record on, so the
  // second is out of date and gets 409.
  const retry = () =>
    act<NotificationSendResult>('notification.retry', { id, expectedVersion: version }, 'gu-chen')
  // Only the two that had failed are counted: one is reached now, the other is still not eligible.
  expect((await retry()).data).toMatchObject({ version: version + 1, recipients: 2, sent: 1, failed: 1 })
  expect((await retry()).status).toBe(409)
  // A student's workspace leaves the field out entirely, instead of giving an empty list.
  expect(await read('/api/workspace')).not.toHaveProperty('notificationDeliveries')
})
