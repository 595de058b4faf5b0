/*
 * Holds what shop operations share: the stored forms, version and role checks, pictures, figures,
 * and the shapes an account receives. Stored pictures are keys or paths; `withAddresses` turns
 * them into addresses on the way out, and `keepPictures` turns addresses back on the way in.
 * Figures are counted anew at each call from openings, relations and reviews, so no total has to
 * be kept in step.
 */
import type { ShopContent, ShopMetrics, ShopRecord, ShopReport, ShopReview } from '../../../contracts/shops'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity, Role } from '../campus'
import { shownName } from '../community/people'

export interface StoredShops {
  shop: ShopRecord['data']
  shopReview: ShopReview['data'] & { shopId: string }
  shopReport: ShopReport['data'] & { reviewId: string; status: 'pending' | 'upheld' | 'denied' | 'settled' }
}
type ShopEntity = Entity<StoredShops['shop']>
type ReviewEntity = Entity<StoredShops['shopReview']>

export const managers: Role[] = ['operator', 'superadmin']
export const isManager = ({ roles }: Account) => roles.some((role) => managers.includes(role))

/**
 * The caller sends the version it last saw. Any difference means someone else has changed the
 * entity since, and going on would overwrite that change.
 */
export function checkVersion(entity: Entity<object>, seen: number) {
  if (entity.version !== seen) fail(409, 'VERSION_CONFLICT', '内容已被更新，请刷新后再试。')
}

// Pictures

type Pictured = Entity<Pick<ShopContent, 'images'>>

/**
 * A key `abc` of `shop-shore-coffee` becomes `/api/shops/shop-shore-coffee/images/abc`. A picture
 * of a review gets the review's id in that place.
 */
const addressOf = ({ id }: Pictured, picture: string) =>
  picture.startsWith('/') ? picture : `/api/shops/${id}/images/${picture}`

/**
 * Works on a copy, so the entity itself goes on holding keys.
 */
const withAddresses = <Data extends { images: string[] }>(entity: Entity<Data>): Data => ({
  ...entity.data,
  images: entity.data.images.map((picture) => addressOf(entity, picture)),
})

/** Keeps new pictures and finds the others among those that were there before. */
export const keepPictures = (campus: Campus, given: string[], before?: Pictured) =>
  given.map((one) =>
    one.startsWith('data:')
      ? campus.pictures.keep(one)
      : (before?.data.images.find((picture) => addressOf(before, picture) === one) ??
        fail(400, 'UNKNOWN_PICTURE', '有图片已经失效，请移除后重新添加。')),
  )

// Figures

interface Views {
  /** From before the openings were written down. */
  earlier: number
  /** When each opening was, by its id. */
  openings: Map<string, number>
}

/**
 * Hands out the live record and stores it on first sight, so what a caller adds to `openings` is
 * kept.
 */
export function viewsOf(campus: Campus, shopId: string) {
  const all = campus.own('shop views', () => new Map<string, Views>())
  const views = all.get(shopId) ?? { earlier: 0, openings: new Map() }
  all.set(shopId, views)
  return views
}

const week = 7 * 24 * 3_600_000

export function metricsOf(campus: Campus, { id }: ShopEntity): ShopMetrics {
  // The comparison is strict: something exactly seven days old is no longer recent.
  const since = campus.clock.now() - week
  const count = (times: number[]) => ({
    all: times.length,
    recent: times.filter((time) => time > since).length,
  })
  const { earlier, openings } = viewsOf(campus, id)
  const views = count([...openings.values()])
  const likes = count(
    campus.relations.flatMap(({ kind, entityId, createdAt }) =>
      kind === 'like' && entityId === id ? Date.parse(createdAt) : [],
    ),
  )
  // Only visible reviews count, so hiding one lowers both the comments and the heat.
  const comments = count(
    campus
      .ofKind('shopReview')
      .flatMap(({ data, createdAt }) =>
        data.shopId === id && data.status === 'visible' ? Date.parse(createdAt) : [],
      ),
  )
  // With 3 views, 2 likes and 1 comment in the last week the heat is 3 + 10 + 10 = 23. Earlier
  // views have no times, so they raise the total alone.
  return {
    heat: views.recent + 5 * likes.recent + 10 * comments.recent,
    views: earlier + views.all,
    likes: likes.all,
    comments: comments.all,
    recentViews: views.recent,
    recentLikes: likes.recent,
    recentComments: comments.recent,
  }
}

// What an account gets

export function presentShop(campus: Campus, account: Account, shop: ShopEntity): ShopRecord {
  const isMarked = (kind: 'like' | 'save') =>
    campus.relations.some(
      (one) => one.kind === kind && one.accountId === account.id && one.entityId === shop.id,
    )
  return {
    id: shop.id,
    version: shop.version,
    data: withAddresses(shop),
    metrics: metricsOf(campus, shop),
    liked: isMarked('like'),
    saved: isMarked('save'),
  }
}

export function presentReview(campus: Campus, account: Account, review: ReviewEntity): ShopReview {
  const { id, version, ownerId, createdAt } = review
  // The shop's id is taken out, and the owner's id leaves only as a name and as `mine`.
  const { shopId: _, ...data } = withAddresses(review)
  const author = shownName(campus.accounts.get(ownerId))
  return { id, version, author, mine: ownerId === account.id, createdAt, data }
}

/** What was taken down or deleted stays with its author. */
export const isOpenTo = (account: Account, { ownerId, data }: ReviewEntity) =>
  data.status === 'visible' || ownerId === account.id

export const pendingReports = (campus: Campus) =>
  campus.ofKind('shopReport').filter(({ data }) => data.status === 'pending')

/** There is nothing left to decide about a review that is gone. */
export function settleReports(campus: Campus, reviewId: string) {
  // The list was filtered beforehand, so changing a status doesn't disturb the loop.
  for (const report of pendingReports(campus)) {
    if (report.data.reviewId === reviewId) campus.change(report, { status: 'settled' })
  }
}
