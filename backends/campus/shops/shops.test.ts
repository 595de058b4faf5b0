/*
 * Drives the shop routes and commands over HTTP, from session cookie to JSON answer. `testCampus`
 * builds a new backend before each test, so changes and clock moves don't carry over, while within
 * a test the steps build on each other. Expected counts such as the four outside shops rest on the
 * seeded campus.
 */
import { expect, test } from 'vitest'
import type { ShopListPage, ShopMetrics } from '../../../contracts/shops'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-14T04:00:00Z')

/**
 * Puts the status beside the members of the body, so one result serves both refusals and pages.
 */
async function read(query: string, account = 'lin-yushi') {
  const answer = await backend.get(`/api/shops?${query}`, account)
  return { status: answer.statusCode, ...(answer.json() as ShopListPage) }
}
async function post<Answer>(url: string, payload: object, account: string) {
  const answer = await backend.post(url, payload, account)
  return { status: answer.statusCode, body: answer.json() as Answer }
}
const act = (action: string, input: object, account = 'lin-yushi') => backend.act(action, input, account)
const coffee = 'shop-shore-coffee'
const shopOf = async (id: string, account?: string) => (await read(`id=${id}&page=1`, account)).shops[0]!
const reviewsOf = async (id: string, account?: string) => (await read(`id=${id}&page=1`, account)).reviews

test('filters narrow the shops, never the categories, and hidden shops are found by staff alone', async () => {
  const all = await read('page=1')
  const outside = await read('scope=outside&page=1')
  const found = await read(`q=${encodeURIComponent('钟楼')}&page=1`)
  // The last entry pins that the search finds the coffee shop and nothing else.
  expect([all.hasMore, outside.shops.length, found.shops.map(({ id }) => id)]).toEqual([true, 4, [coffee]])
  expect(outside.categories).toEqual(all.categories)

  const query = `q=${encodeURIComponent('北馆咖啡')}&page=1`
  expect((await read(query)).shops).toEqual([])
  // The same words that found nothing above find the hidden shop once staff ask with `admin=1`.
  expect((await read(`admin=1&${query}`, 'he-qing')).shops).toHaveLength(1)
  expect((await read('admin=1&page=1')).status).toBe(403)
  // Asked for by its id, the hidden shop still comes back to an account that can't find it by
  // searching.
  expect((await shopOf('shop-north-coffee')).data.status).toBe('hidden')
})

test('an opening counts once, and heat forgets what is older than seven days', async () => {
  const before = await shopOf(coffee)
  const open = (openId: string) =>
    post<{ metrics: ShopMetrics }>(`/api/shops/${coffee}/view`, { openId }, 'lu-zhou')
  await open('one')
  // The same opening id again must add nothing: three posts with two ids make two views and two
  // points of heat.
  await open('one')
  const { metrics } = (await open('two')).body
  expect(metrics).toMatchObject({ views: before.metrics!.views + 2, heat: before.metrics!.heat + 2 })

  await act('shop.bookmark', { id: coffee, enabled: true })
  await act('shop.review.create', { shopId: coffee, body: '很好', dish: '', images: [] })
  const after = await shopOf(coffee)
  // Neither a bookmark nor a review touches the shop entity, so its version stays and an editor's
  // open form isn't outdated.
  expect(after).toMatchObject({ version: before.version, saved: true })
  // The review brings the 10. A bookmark counted as a like would make it 15.
  expect(after.metrics!.heat).toBe(metrics.heat + 10)

  // Eight days put everything beyond the week that counts for heat, while the total of views
  // stays.
  backend.campus.clock.set(backend.campus.clock.now() + 8 * 24 * 3_600_000)
  expect((await shopOf(coffee)).metrics).toMatchObject({ heat: 0, views: metrics.views })
})

test('who is not certified reads, and only staff decide', async () => {
  expect(await read(`id=${coffee}&page=1`, 'fang-lan')).toMatchObject({ status: 200, canReview: false })
  // Valid input, so that a 403 can only be about the account.
  const review = { shopId: coffee, body: '很好', dish: '', images: [] }
  const decision = { id: 'review-12', version: 1, status: 'hidden', reason: '试试' }
  const statuses = [
    await act('shop.like', { id: coffee, enabled: true }, 'fang-lan'),
    await act('shop.review.create', review, 'fang-lan'),
    await act('shop.report', { id: 'review-12', version: 1, reason: '试试' }, 'fang-lan'),
    await act('shop.review.moderate', decision),
    await act('shop.review.delete', { id: 'review-12', version: 1, reason: '试试' }),
    await act('shop.review.moderate', decision, 'song-zhiwei'),
  ].map(({ status }) => status)
  // In the order above: three refusals for the uncertified account, one for moderating without the
  // role, a 404 for deleting this review from the default account, and one more for moderating.
  expect(statuses).toEqual([403, 403, 403, 403, 404, 403])
})

test('an upheld report hides the review with its pictures and settles what else was reported on it', async () => {
  // The content needn't be a real image; the `data:` prefix is what makes `keepPictures` store it
  // as new.
  const images = [`data:image/png;base64,${Buffer.from('photo').toString('base64')}`]
  const { id } = (await act('shop.review.create', { shopId: coffee, body: '很好', dish: '', images })).data
  // Two accounts report the same review, so that one report is left over when the other is
  // decided.
  for (const account of ['lu-zhou', 'xu-anran']) {
    expect((await act('shop.report', { id, version: 1, reason: '不像真的' }, account)).status).toBe(200)
  }
  // The new review is expected at the head of the list.
  const shown = (await reviewsOf(coffee, 'lu-zhou'))[0]!
  const look = async (account: string) => (await backend.get(shown.data.images[0]!, account)).statusCode
  expect(await look('lu-zhou')).toBe(200)

  const reports = async () => (await read('admin=1&page=1', 'he-qing')).reports!
  const report = (await reports()).at(-1)!
  const decision = { id: report.id, version: report.version, upheld: true, reason: '图片不是这家店' }
  expect((await act('shop.report.decide', decision, 'he-qing')).status).toBe(200)
  // Deciding one report must clear its twin as well; if only the decided one left, there would be
  // three.
  expect(await reports()).toHaveLength(2)
  expect((await reviewsOf(coffee, 'lu-zhou')).map((one) => one.id)).not.toContain(id)
  // The author still finds the review, now with its status and the reason given.
  expect((await reviewsOf(coffee))[0]).toMatchObject({ data: { status: 'hidden', reason: '图片不是这家店' } })
  // The picture follows its review: gone for another reader, still there for the author and for
  // staff.
  expect([await look('lu-zhou'), await look('lin-yushi'), await look('he-qing')]).toEqual([404, 200, 200])
})

test('staff save a shop with old and new pictures, and never over a newer version', async () => {
  const { data, version, id } = await shopOf(coffee, 'he-qing')
  // The status is left out of what is sent back for saving.
  const { status: _, ...words } = data
  // One picture is named by the address it was shown under, the other is new data, so both
  // branches of `keepPictures` run.
  const images = [data.images[1]!, `data:image/png;base64,${Buffer.from('new').toString('base64')}`]
  expect((await act('shop.save', { ...words, images, id, version }, 'he-qing')).status).toBe(200)
  const saved = await shopOf(coffee)
  expect(saved.data.images).toEqual([
    images[0],
    expect.stringMatching(/^\/api\/shops\/shop-shore-coffee\/images\/\w+$/),
  ])
  const again = { ...words, images: saved.data.images, id }
  // The first save raised the version, so the one read at the start is now stale.
  expect((await act('shop.save', { ...again, version }, 'he-qing')).status).toBe(409)
  expect((await act('shop.save', { ...again, version: saved.version }, 'he-qing')).status).toBe(200)
  // Saving addresses just received must lead back to the same stored pictures.
  expect((await shopOf(coffee)).data.images).toEqual(saved.data.images)
})
