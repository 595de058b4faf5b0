import type { CommunityFeedQuery } from '../../contracts/community'

/** What one list of notes shows. */
export interface FeedQuery {
  board?: string
  query?: string
  sort?: NonNullable<CommunityFeedQuery['sort']>
  view?: NonNullable<CommunityFeedQuery['view']>
  /** An account: its notes alone. */
  author?: string
  /** A person, or "all" for every alumni note. */
  alumni?: string
  alumniFollowing?: boolean
  surface?: NonNullable<CommunityFeedQuery['surface']>
}

const encode = encodeURIComponent

export function feedPath({
  board = '全部',
  query = '',
  sort = 'recommended',
  view = '',
  author = '',
  alumni = '',
  alumniFollowing = false,
  surface = 'community',
}: FeedQuery = {}) {
  const filter = `board=${encode(board)}&q=${encode(query)}&sort=${sort}&view=${encode(view)}`
  const people = `author=${encode(author)}&alumni=${encode(alumni)}&alumniFollowing=${alumniFollowing ? 1 : 0}`
  return `/api/community/feed?${filter}&${people}&surface=${surface}`
}

/** The first page never names a token: its address is also the name under which the feed is kept. */
export function feedPagePath(base: string, page = 1, token = '') {
  const path = `${base}&page=${page}&limit=20`
  return page > 1 && token ? `${path}&feedToken=${encode(token)}` : path
}

/** Where one's own note is read back after a like: found by its title among one's own. */
export const ownNotePath = (accountId: string, title: string) =>
  `/api/community/feed?${new URLSearchParams({
    board: '全部',
    q: title,
    sort: 'newest',
    view: 'mine',
    author: accountId,
    page: '1',
    limit: '20',
  })}`

export const postPath = (id: string, page = 1) => `/api/community/posts/${encode(id)}?page=${page}`
