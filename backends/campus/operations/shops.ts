/*
 * Serves shops to the campus: marking them, writing, changing, deleting and reporting reviews, and
 * reading lists, single shops and pictures. Commands that add something for a shop first pass
 * through openShop, which refuses paused ones. Deleting a review only changes its status and then
 * settles its reports. The list route answers members and managers with the same shape, adding
 * hidden shops and pending reports for managers who ask for them.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import { type CommandCall, command, type OperationsModule, route } from '../operations'
import {
  checkVersion,
  isManager,
  isOpenTo,
  keepPictures,
  metricsOf,
  pendingReports,
  presentReview,
  presentShop,
  settleReports,
  viewsOf,
} from '../shops/records'
import { isRestricted } from '../snapshot'

const certified = { certified: true }
const shopsOnPage = 12
const reviewsOnPage = 10

/** They have a read of their own. */
export const visible: OperationsModule['visible'] = {
  shop: { scopes: [] },
  shopReview: { scopes: [] },
  shopReport: { scopes: [] },
}

/**
 * The result is a visible shop or nothing, as fail doesn't return. Callers that ignore the result
 * use it purely as a check.
 */
function openShop(campus: Campus, id: string) {
  const shop = campus.find(id, 'shop')
  return shop.data.status === 'visible' ? shop : fail(409, 'SHOP_PAUSED', '该店铺已暂停公开。')
}

const marking = z.object({ id: z.string(), enabled: z.boolean() })
const mark =
  (kind: 'like' | 'save') =>
  ({ campus, account, input: { id, enabled } }: CommandCall<z.output<typeof marking>>) => {
    // Only setting a mark needs an open shop. Someone who liked a shop before it was paused can
    // still take the like back.
    if (enabled) openShop(campus, id)
    campus.setRelation({ accountId: account.id, kind, entityId: id }, enabled)
    return { id }
  }

const seen = { id: z.string(), version: z.number() }
/**
 * Blank is allowed here because authors may delete their own review without explaining. The delete
 * command asks others for a reason, and the report command adds its own pattern.
 */
const reason = z.string().max(300)
const review = {
  shopId: z.string(),
  body: z.string().max(1000).regex(/\S/),
  dish: z.string().max(80),
  images: z.array(z.string().max(4_000_000)).max(9),
}

/**
 * Someone else's review is answered with 404 instead of 403, as if it weren't there.
 */
function ownReview(campus: Campus, account: Account, id: string) {
  const found = campus.find(id, 'shopReview')
  return found.ownerId === account.id ? found : fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
}

export const commands: OperationsModule['commands'] = {
  'shop.like': command(marking, mark('like'), certified),
  'shop.bookmark': command(marking, mark('save'), certified),
  'shop.review.create': command(
    z.object(review),
    ({ campus, account, input: { shopId, body, dish, images } }) => {
      openShop(campus, shopId)
      const words = { shopId, body: body.trim(), dish: dish.trim(), images: keepPictures(campus, images) }
      return { id: campus.create('shopReview', account.id, { ...words, status: 'visible', reason: '' }).id }
    },
    { certified: true, speaks: true },
  ),
  'shop.review.update': command(
    z.object({ ...review, ...seen }),
    ({ campus, account, input: { id, version, body, dish, images } }) => {
      const own = ownReview(campus, account, id)
      // The shop comes from the stored review, not from the shopId in the input, so an update
      // can't move a review to another shop or get past a pause by naming an open one.
      openShop(campus, own.data.shopId)
      checkVersion(own, version)
      if (own.data.status !== 'visible') fail(409, 'NOT_VISIBLE', '这条点评已经不再公开，不能修改。')
      campus.change(own, {
        body: body.trim(),
        dish: dish.trim(),
        images: keepPictures(campus, images, own),
      })
      return { id }
    },
    { certified: true, speaks: true },
  ),
  'shop.review.delete': command(
    z.object({ ...seen, reason }),
    ({ campus, account, input: { id, version, reason } }) => {
      // Managers reach any review, others just their own.
      const found = isManager(account) ? campus.find(id, 'shopReview') : ownReview(campus, account, id)
      // Ownership decides, not the role: a manager removing their own review needs no reason
      // either, while a blank one for somebody else's review gets 400.
      if (found.ownerId !== account.id && !reason.trim()) fail(400, 'REASON_REQUIRED', '请先填写处理原因。')
      checkVersion(found, version)
      campus.change(found, { status: 'deleted', reason: reason.trim() })
      settleReports(campus, id)
      return { id }
    },
    certified,
  ),
  'shop.report': command(
    z.object({ ...seen, reason: reason.regex(/\S/) }),
    ({ campus, account, input: { id, version, reason } }) => {
      // The record is taken apart for its owner and data, then put together again below for
      // checkVersion.
      const { ownerId, data, ...found } = campus.find(id, 'shopReview')
      openShop(campus, data.shopId)
      checkVersion({ ...found, ownerId, data }, version)
      if (data.status !== 'visible' || ownerId === account.id) {
        fail(409, 'NOT_REPORTABLE', '这条点评不能举报。')
      }
      // One account can have one waiting report for a review. Only pendingReports is searched, so
      // a report that has left that list doesn't stop a new one.
      const isTold = pendingReports(campus).some(
        (one) => one.ownerId === account.id && one.data.reviewId === id,
      )
      if (isTold) fail(409, 'ALREADY_REPORTED', '你已经举报过这条点评，正在等待处理。')
      const { shopId, body } = data
      // The text is copied into the report, so staff judge the words that were reported even if
      // the author edits the review afterwards.
      const report = campus.create('shopReport', account.id, {
        reviewId: id,
        shopId,
        reason: reason.trim(),
        snapshot: { body },
        status: 'pending',
      })
      return { id: report.id }
    },
    certified,
  ),
}

/**
 * Pages count from 1. Of 30 items at 12 a page, page 2 takes indexes 12 to 23 and has more, as 30
 * > 24; page 3 takes the last 6 and has none. A page past the end is empty, not an error.
 */
const partOf = <Item>(all: Item[], page: number, size: number) => ({
  items: all.slice((page - 1) * size, page * size),
  hasMore: all.length > page * size,
})

export const routes: OperationsModule['routes'] = {
  'GET /api/shops': route({
    query: z.object({
      admin: z.literal('1').optional(),
      id: z.string().optional(),
      q: z.string().max(100).optional(),
      scope: z.enum(['', 'campus', 'outside']).optional(),
      category: z.string().max(30).optional(),
      page: z.coerce.number<number>().int().min(1),
    }),
    run({ campus, account, query: { admin, id, q = '', scope, category, page } }) {
      const isStaff = admin === '1'
      if (isStaff && !isManager(account)) fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
      // Managers see hidden shops only when they ask with admin=1; without it they get the same
      // list as everybody else.
      const offered = campus.ofKind('shop').filter(({ data }) => isStaff || data.status === 'visible')
      // Categories are gathered before search and filters apply, so the choices don't shrink as
      // someone narrows the list. For others than staff the spread of false adds no reports key at
      // all.
      const common = {
        categories: [...new Set(offered.map(({ data }) => data.category))],
        ...(isStaff && {
          reports: pendingReports(campus).map(({ id, version, data: { reason, snapshot, shopId } }) => {
            return { id, version, data: { reason, snapshot, shopId } }
          }),
        }),
        canReview: !isRestricted(account),
        canManage: isStaff,
        page,
      }
      if (id !== undefined) {
        const shop = campus.find(id, 'shop')
        // Newest first. The sort is stable, so reviews with the same createdAt keep the reversed
        // order, the later one in the list coming first. The reversal works on the array made by
        // filter, not on the stored one.
        const reviews = campus
          .ofKind('shopReview')
          .filter((one) => one.data.shopId === id && (isStaff || isOpenTo(account, one)))
          .reverse()
          .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
        const { items, hasMore } = partOf(reviews, page, reviewsOnPage)
        return {
          ...common,
          shops: [presentShop(campus, account, shop)],
          reviews: items.map((one) => presentReview(campus, account, one)),
          hasMore,
        }
      }
      // Every word has to occur, though each may be in a different field. An empty query splits
      // into one empty word, which any text includes, so it filters nothing out.
      const words = q.toLowerCase().split(/\s+/)
      const found = offered.filter(({ data }) => {
        // Words hold no whitespace, so the line breaks keep a word from matching across the end of
        // one field and the start of the next.
        const text = [data.name, data.category, data.address, data.description].join('\n').toLowerCase()
        return (
          words.every((word) => text.includes(word)) &&
          (!scope || data.scope === scope) &&
          (!category || data.category === category)
        )
      })
      const { items, hasMore } = partOf(found, page, shopsOnPage)
      return {
        ...common,
        shops: items.map((shop) => presentShop(campus, account, shop)),
        reviews: [],
        hasMore,
      }
    },
  }),
  'POST /api/shops/:id/view': route({
    body: z.object({ openId: z.string().min(1).max(64) }),
    run({ campus, params: { id = '' }, body: { openId } }) {
      const shop = openShop(campus, id)
      const { openings } = viewsOf(campus, id)
      // An opening counts once per openId: sending the same one again keeps the first time and
      // adds nothing. The metrics are read afterwards, so they can include this opening.
      if (!openings.has(openId)) openings.set(openId, campus.clock.now())
      return { metrics: metricsOf(campus, shop) }
    },
  }),
  'GET /api/shops/:id/images/:picture': route({
    run({ campus, account, params: { id = '', picture = '' } }) {
      // The id may belong to a shop or a review. Whatever isn't a shop is looked up as a review,
      // whose pictures follow the review's own visibility.
      const isShop = campus.entities.get(id)?.kind === 'shop'
      const review = isShop ? undefined : campus.find(id, 'shopReview')
      const isShown = !review || isManager(account) || isOpenTo(account, review)
      const { images } = (review ?? campus.find(id, 'shop')).data
      // Only a picture listed by this very record is read, so knowing a picture's name isn't
      // enough to fetch it through another id. A hidden review and an unlisted picture give the
      // same answer.
      return isShown && images.includes(picture)
        ? campus.pictures.read(picture)
        : fail(404, 'NOT_FOUND', '没有这张图片。')
    },
  }),
}
