import type { CommunityComment, CommunityFeedPage, CommunityPost } from '../../contracts/community'

export const emptyFeed: CommunityFeedPage = {
  account: { id: '', name: '' },
  posts: [],
  likedPosts: [],
  savedPosts: [],
  page: 1,
  hasMore: false,
}

/** What the reader asked for with a press, until the backend has said how it stands. */
export interface PendingRelation {
  id: string
  kind: 'like' | 'save'
  enabled: boolean
  accountId: string
}

/** A note as the backend gives it to one reader. */
export interface SeenPost {
  post: CommunityPost
  liked: boolean
  saved: boolean
}

/** The same list when nothing changes. */
function withId(ids: string[], id: string, included: boolean) {
  if (ids.includes(id) === included) return ids
  return included ? [...ids, id] : ids.filter((one) => one !== id)
}

/** Shows a press at once. A count only moves when the mark isn't counted yet. */
export function overlay(feed: CommunityFeedPage, detail: SeenPost | null, pending: PendingRelation | null) {
  let { posts, likedPosts, savedPosts } = feed
  let detailPost = detail?.post ?? null
  if (detail) {
    likedPosts = withId(likedPosts, detail.post.id, detail.liked)
    savedPosts = withId(savedPosts, detail.post.id, detail.saved)
  }
  if (pending && pending.accountId === feed.account.id) {
    const { id, kind, enabled } = pending
    if (kind === 'save') savedPosts = withId(savedPosts, id, enabled)
    else {
      const change = Number(enabled) - Number(likedPosts.includes(id))
      const counted = (post: CommunityPost) =>
        post.id === id && change ? { ...post, likes: Math.max(0, post.likes + change) } : post
      posts = posts.map(counted)
      detailPost &&= counted(detailPost)
      likedPosts = withId(likedPosts, id, enabled)
    }
  }
  return { posts, likedPosts, savedPosts, detailPost }
}

/** Puts what is known of one note into the feed. */
export function withSeen(feed: CommunityFeedPage, { post, liked, saved }: SeenPost): CommunityFeedPage {
  return {
    ...feed,
    posts: feed.posts.map((one) => (one.id === post.id ? post : one)),
    likedPosts: withId(feed.likedPosts, post.id, liked),
    savedPosts: withId(feed.savedPosts, post.id, saved),
  }
}

/** A further page comes below. All pages belong to the order that the first page's token names. */
export function withNextPage(feed: CommunityFeedPage, next: CommunityFeedPage): CommunityFeedPage {
  const held = new Set(feed.posts.map(({ id }) => id))
  const posts = [...feed.posts, ...next.posts.filter(({ id }) => !held.has(id))]
  return { ...next, posts, feedToken: feed.feedToken }
}

/**
 * The first page read anew under a reader who is further down: every note stays at its place with its newest words,
 * and only what the reader has just written comes on top. Other new notes wait until the feed starts over.
 */
export function withFirstPage(feed: CommunityFeedPage, first: CommunityFeedPage): CommunityFeedPage {
  const held = new Set(feed.posts.map(({ id }) => id))
  const isSame = first.posts.length === feed.posts.length && first.posts.every(({ id }) => held.has(id))
  if (feed.page <= 1 && !isSame) return first
  const fresh = new Map(first.posts.map((post) => [post.id, post]))
  const written = first.posts.filter(({ id, ownerId }) => ownerId === first.account.id && !held.has(id))
  return {
    ...first,
    posts: [...written, ...feed.posts.map((post) => fresh.get(post.id) ?? post)],
    feedToken: feed.feedToken,
    page: feed.page,
    hasMore: feed.hasMore,
  }
}

const threadOf = ({ id, parentId }: CommunityComment) => parentId ?? id

/** A further page of comments comes below those that are shown. */
export function withFurtherComments(held: CommunityComment[], page: CommunityComment[]) {
  const known = new Set(held.map(({ id }) => id))
  return [...held, ...page.filter(({ id }) => !known.has(id))]
}

/** The first page read anew; further ones that were loaded stay below it. */
export function withFirstComments(held: CommunityComment[], page: CommunityComment[]) {
  const threads = new Set(page.map(threadOf))
  return [...page, ...held.filter((comment) => !threads.has(threadOf(comment)))]
}

/** Takes notes away, out of the hot lists too. */
export function withoutPosts(
  feed: CommunityFeedPage,
  isGone: (post: Pick<CommunityPost, 'id' | 'ownerId'>) => boolean,
): CommunityFeedPage {
  const gone = new Set([...feed.posts, ...(feed.hotPosts ?? [])].filter(isGone).map(({ id }) => id))
  const rest = (ids: string[]) => ids.filter((id) => !gone.has(id) && !isGone({ id }))
  const { hotPosts, hotLists } = feed
  return {
    ...feed,
    posts: feed.posts.filter(({ id }) => !gone.has(id)),
    likedPosts: rest(feed.likedPosts),
    savedPosts: rest(feed.savedPosts),
    ...(hotPosts && { hotPosts: hotPosts.filter(({ id }) => !gone.has(id)) }),
    ...(hotLists && {
      hotLists: {
        overall: rest(hotLists.overall),
        byBoard: Object.fromEntries(
          Object.entries(hotLists.byBoard).map(([board, ids]) => [board, rest(ids)]),
        ),
      },
    }),
  }
}
