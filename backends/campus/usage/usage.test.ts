/*
 * Checks how visits become user-activity figures: first the mapping from user agent to client
 * kind, then the admin report over a mounted backend. Requests go through `inject`, so no port is
 * opened, and the clock stands still at `now`, which keeps the expected dates fixed. The second
 * test posts its visits before it asks for reports, because the reports read what those posts
 * changed.
 */
import Fastify from 'fastify'
import { expect, test } from 'vitest'
import type { UserActivityReport } from '../../../contracts/usage'
import { beijingDay } from '../../core/clock'
import { createWorld } from '../../core/world'
import { createCampusBackend } from '../server'
import { clientOf, usageOf } from './log'

// The near-identical pairs are the point: `wv` turns an Android browser into the app, and an
// iPhone agent without `Safari` is the app too.
test.each([
  ['Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 Chrome/140.0 Safari/537.36', 'desktop_web'],
  ['Mozilla/5.0 (Linux; Android 15; K) AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36', 'mobile_web'],
  ['Mozilla/5.0 (Linux; Android 15; K; wv) AppleWebKit/537.36 Version/4.0 Chrome/140.0', 'android_app'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 18_1 like Mac OS X) Version/18.1 Safari/604.1', 'mobile_web'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 18_1 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148', 'ios_app'],
  ['', 'unknown'],
])('%s is counted as %s', (userAgent, client) => {
  expect(clientOf(userAgent)).toBe(client)
})

const now = Date.parse('2026-10-14T16:30:00Z') // half past midnight on the campus
const day = (days: number) => beijingDay(now, days)

test('people count once however they come, and days without collection stay unknown', async () => {
  const backend = await createCampusBackend(createWorld({ now }))
  const app = Fastify()
  backend.mount(app)
  // `start` gives a whole Set-Cookie value; a request sends back only the part before the first
  // semicolon.
  const cookieOf = (id: string) => backend.sessions.start(backend.campus.accounts.get(id)!).split(';')[0]!
  const report = async (start: string, end: string, account = 'song-zhiwei') => {
    const url = `/api/admin/user-activity?start=${start}&end=${end}`
    const answer = await app.inject({ url, headers: { cookie: cookieOf(account) } })
    return { status: answer.statusCode, report: answer.json<UserActivityReport>() }
  }
  const come = (id: string, agent: string) =>
    app.inject({
      method: 'POST',
      url: '/api/usage/active',
      payload: { event: 'page', path: '/v2', visible: true },
      headers: { cookie: cookieOf(id), 'user-agent': agent },
    })

  // Must come before the visits: with today's entry gone, the totals below rest on these three
  // posts alone.
  usageOf(backend.campus).days.delete(day(0))
  await come('lin-yushi', 'iPhone')
  await come('lin-yushi', 'Windows')
  await come('fang-lan', 'Windows')
  const today = (await report(day(0), day(0))).report
  expect(today).toMatchObject({
    metrics: { today: 1 },
    coverage: { today: true, wau: true, mau: false },
    rangeUsers: 1,
    trend: [{ date: '2026-10-15', users: 1 }],
  })
  // A client kind with zero or null users drops out, so two kinds remain for the one counted
  // person.
  const used = today.clients.flatMap(({ client, users }) => (users ? client : []))
  expect(used.sort()).toEqual(['desktop_web', 'ios_app'])

  const { trend } = (await report(day(-60), day(0))).report
  expect(trend.filter(({ users }) => users === null).map(({ date }) => date)).toEqual([
    day(-60),
    day(-18),
    day(-17),
  ])
  expect((await report(day(-364), day(-300))).report).toMatchObject({ rangeUsers: null })

  // Both ends count: -92 to 0 is 93 days and passes, 94 days do not. A start at -365 is refused
  // though its range is short, while -364 was answered above. Then come a future end, a reversed
  // range and an account without access.
  const statuses = [
    await report(day(-92), day(0)),
    await report(day(-93), day(0)),
    await report(day(-365), day(-300)),
    await report(day(0), day(1)),
    await report(day(0), day(-1)),
    await report(day(0), day(0), 'lin-yushi'),
  ]
  expect(statuses.map(({ status }) => status)).toEqual([200, 400, 400, 400, 400, 403])
})
