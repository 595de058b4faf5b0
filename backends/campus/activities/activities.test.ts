/*
 * Checks over HTTP who may create an activity, how its times come back, and how openings of its
 * page are counted. Both tests share one backend with its clock set to noon on 14 October 2026 in
 * UTC+8, so what the first creates is still there in the second.
 */
import { expect, test } from 'vitest'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

async function ask(url: string, account: string, payload?: object) {
  const answer = await (payload ? backend.post(url, payload, account) : backend.get(url, account))
  return { status: answer.statusCode, body: answer.json() }
}
test('only a club invites, in its own name, and the evening stays an evening on campus', async () => {
  const input = {
    title: '印贺卡',
    description: '油墨管够。',
    startAt: '2026-10-20T11:30:00.000Z',
    location: 'T3',
    capacity: 0,
  }
  const create = (account: string) =>
    ask('/api/commands', account, { action: 'activity.create', input, requestId: account })
  expect((await create('lu-zhou')).status).toBe(403)
  const { id } = (await create('lin-yushi')).body.data
  // The instant is the same, written in campus time: 11:30 UTC plus eight hours is 19:30.
  expect((await ask(`/api/activity/${id}`, 'lu-zhou')).body.activity.data).toMatchObject({
    host: '海报社',
    startAt: '2026-10-20T19:30:00+08:00',
    status: 'published',
  })
})

test('an opening counts once, raises no version, and only staff read the figures', async () => {
  const { version } = backend.campus.find('lamp-drama')
  const open = async (openId: string) =>
    (await ask('/api/activity/lamp-drama/view', 'lu-zhou', { openId })).body.views as number
  // The activity may start with views counted earlier, so the first answer is the baseline: `one`
  // again adds nothing, `two` adds one.
  const first = await open('one')
  expect([await open('one'), await open('two')]).toEqual([first, first + 1])
  expect(backend.campus.find('lamp-drama').version).toBe(version)

  const figures = '/api/admin/activity-views?id=lamp-drama&id=bird-walk'
  expect((await ask(figures, 'song-zhiwei')).body.counts).toEqual({
    'lamp-drama': first + 1,
    'bird-walk': expect.any(Number),
  })
  expect((await ask(figures, 'lu-zhou')).status).toBe(403)
  expect((await ask('/api/activity/poster-review/view', 'lu-zhou', { openId: 'one' })).status).toBe(404)
})
