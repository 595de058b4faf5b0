import type { StateCommands } from './calls'

/** A shop as staff write it. */
export type ShopContent = {
  name: string
  category: string
  scope: 'campus' | 'outside'
  address: string
  description: string
  /** Addresses; in commands also new pictures as data addresses. The first is the cover. */
  images: string[]
  sourceUrl: string
  sourceLabel: string
  /** As the source writes it. */
  sourceDate: string
}

export interface ShopMetrics {
  /** Of the last seven days: views + 5 × likes + 10 × public comments. */
  heat: number
  views: number
  likes: number
  comments: number
  recentViews: number
  recentLikes: number
  recentComments: number
}

export interface ShopRecord {
  id: string
  version: number
  /** A hidden shop is paused: it isn't listed for students. */
  data: ShopContent & { status: 'visible' | 'hidden' }
  metrics?: ShopMetrics
  liked: boolean
  saved: boolean
}

export interface ShopReview {
  id: string
  version: number
  author: string
  mine: boolean
  createdAt: string
  data: {
    body: string
    dish: string
    images: string[]
    /** Hidden ones were taken down. */
    status: 'visible' | 'hidden' | 'deleted'
    /** Why it was taken down or deleted. */
    reason: string
  }
}

export interface ShopReport {
  id: string
  version: number
  data: { reason: string; snapshot: { body: string }; shopId: string }
}

export interface ShopListPage {
  /** With an id in the question only that shop. */
  shops: ShopRecord[]
  categories: string[]
  /** Those of the shop that was asked for. */
  reviews: ShopReview[]
  /** Pending ones, for staff. */
  reports?: ShopReport[]
  canReview: boolean
  canManage: boolean
  page: number
  hasMore: boolean
}

/** What a command is about, in the version that its sender has seen. */
type Seen = { id: string; version: number }
type ReviewContent = Pick<ShopReview['data'], 'body' | 'dish' | 'images'> & { shopId: string }
type Done = { id: string }

export interface ShopCommands {
  'shop.like': { input: { id: string; enabled: boolean }; answer: Done }
  'shop.bookmark': { input: { id: string; enabled: boolean }; answer: Done }
  'shop.review.create': { input: ReviewContent; answer: Done }
  'shop.review.update': { input: ReviewContent & Seen; answer: Done }
  'shop.review.delete': { input: Seen & { reason: string }; answer: Done }
  'shop.report': { input: Seen & { reason: string }; answer: Done }
  'shop.save': { input: ShopContent & Partial<Seen>; answer: Done }
  'shop.visibility': { input: Seen & { status: 'visible' | 'hidden'; reason: string }; answer: Done }
  'shop.review.moderate': { input: Seen & { status: 'visible' | 'hidden'; reason: string }; answer: Done }
  'shop.report.decide': { input: Seen & { upheld: boolean; reason: string }; answer: Done }
}

export const shopStates = {
  'shop.like': ['id'],
  'shop.bookmark': ['id'],
} satisfies StateCommands<ShopCommands>

export interface ShopRoutes {
  'GET /api/shops': {
    query: {
      admin?: '1'
      /** One shop with its reviews, in place of a list. */
      id?: string
      q?: string
      scope?: '' | 'campus' | 'outside'
      category?: string
      page: number
    }
    answer: ShopListPage
  }
  /** One opening of a shop's page counts once, however often it is told. */
  'POST /api/shops/:id/view': { body: { openId: string }; answer: { metrics: ShopMetrics } }
  /** A picture of a shop or of a review. */
  'GET /api/shops/:id/images/:picture': { answer: Blob }
}
