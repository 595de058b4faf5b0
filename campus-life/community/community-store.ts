import type { CampusCommand, CommandAnswer, CommandInput } from '../../contracts/campus-commands'
import type { CommunityFeedPage, CommunityPostPage } from '../../contracts/community'
import { isGone, isSignedOut, messageOf, newId, statusOf } from '../core'
import {
  emptyFeed,
  overlay,
  type PendingRelation,
  type SeenPost,
  withFirstComments,
  withFirstPage,
  withFurtherComments,
  withNextPage,
  withoutPosts,
  withSeen,
} from './feed'
import { feedPagePath, ownNotePath, postPath } from './feed-path'

/** What the store needs from the app. */
export interface CommunityServices {
  read<Answer>(path: string, options?: { force: boolean }): Promise<Answer>
  run<Action extends CampusCommand>(
    action: Action,
    input: CommandInput<Action>,
  ): Promise<{ data: CommandAnswer<Action> }>
  accountId(): string
  cache: {
    epoch(): number
    get<Value>(key: string): Value | null
    put(key: string, value: unknown, epoch: number): void
    clear(): void
  }
  /** Marks every kept feed stale. */
  invalidateFeeds(): void
  stopTransition(): void
  signIn(): void
}

interface State {
  feed: CommunityFeedPage
  restoredFromCache: boolean
  feedError: string
  /** Why the last command failed. Only another command or a new first page takes it away. */
  refusal: string
  detail: SeenPost | null
  detailError: string
  /** The note was deleted, or is no longer for this reader. */
  isDetailGone: boolean
  detailCommentsHasMore: boolean
  detailCommentPage: number
  loadingMore: boolean
  busy: boolean
  pending: PendingRelation | null
}

/** Larger feeds are read again after a while away. */
const mostKept = 200

const noDetail = { detail: null, detailCommentsHasMore: false }

/**
 * One list of notes with the note that is open above it. Reads may overlap: each remembers the generation it was
 * asked in, and an answer that was overtaken is dropped. Commands go one at a time.
 */
export function createCommunityStore(
  services: CommunityServices,
  firstBase: string,
  readAhead?: CommunityFeedPage,
) {
  const { cache } = services
  const listeners = new Set<() => void>()
  let base = firstBase
  let active = false
  let state: State = {
    feed: readAhead ?? emptyFeed,
    restoredFromCache: false,
    feedError: '',
    refusal: '',
    ...noDetail,
    detailError: '',
    isDetailGone: false,
    detailCommentPage: 1,
    loadingMore: false,
    busy: false,
    pending: null,
  }

  const firstPage = () => feedPagePath(base)
  /** The first page whose feed is held. */
  let loaded = ''
  let token = ''
  let feedGeneration = 0
  let detailGeneration = 0
  let refreshing = false
  let openId = ''
  let prepared: { id: string; features?: CommunityPostPage['features'] } | null = null
  /** Refreshes that were asked for while a command ran. */
  let deferred = 0
  /** Notes read back after a like: a read that began earlier knows less. */
  const readBack: SeenPost[] = []

  restore()
  let view = look()

  function look() {
    const { feed, detail, pending, feedError, refusal, ...rest } = state
    const error = refusal || state.detailError || feedError
    return { ...feed, ...rest, ...overlay(feed, detail, pending), error }
  }

  function change(part: Partial<State>) {
    state = { ...state, ...part }
    view = look()
    listeners.forEach((listener) => listener())
  }

  /** Takes the feed that was left a moment ago, if it is this account's. */
  function restore() {
    const kept = cache.get<CommunityFeedPage>(firstPage())
    if (!kept || kept.account.id !== services.accountId()) return false
    state = { ...state, feed: kept, restoredFromCache: true }
    loaded = firstPage()
    token = kept.feedToken ?? ''
    return true
  }

  function keep(feed: CommunityFeedPage, epoch: number) {
    if (feed.posts.length <= mostKept) cache.put(firstPage(), feed, epoch)
  }

  const withReadBack = (feed: CommunityFeedPage, since: number) =>
    readBack.slice(since).reduce((known, seen) => withSeen(known, seen), feed)

  /** Reads the first page. What was loaded below it stays, unless the feed starts over. */
  async function readFirstPage(force: boolean, withDetail: boolean, startOver: boolean) {
    const mine = ++feedGeneration
    const epoch = cache.epoch()
    const path = firstPage()
    const known = readBack.length
    const isCurrent = () => active && mine === feedGeneration
    refreshing = true
    try {
      const answer = await services.read<CommunityFeedPage>(path, { force })
      if (!isCurrent()) return
      const continues = !startOver && loaded === path && state.feed.account.id === answer.account.id
      const feed = withReadBack(continues ? withFirstPage(state.feed, answer) : answer, known)
      loaded = path
      token = feed.feedToken ?? ''
      change({ feed, restoredFromCache: false, feedError: '', refusal: '' })
      keep(feed, epoch)
      if (withDetail && openId) await loadPost(openId)
    } catch (error) {
      if (!isCurrent()) return
      const feedError = messageOf(error, '社区读取失败，请重试。')
      if (isSignedOut(error)) {
        detailGeneration += 1
        change({ ...noDetail, feed: emptyFeed, feedError })
      } else change({ feedError, ...(loaded !== path && { feed: emptyFeed }) })
      if (statusOf(error) === 401) services.signIn()
    } finally {
      if (mine === feedGeneration) refreshing = false
    }
  }

  const refresh = (force = true, withDetail = true) => readFirstPage(force, withDetail, true)
  const reread = (force = true, withDetail = true) => readFirstPage(force, withDetail, false)

  async function loadMore() {
    if (!state.feed.hasMore || state.busy || state.loadingMore || refreshing) return
    const mine = feedGeneration
    const epoch = cache.epoch()
    const known = readBack.length
    change({ loadingMore: true })
    try {
      const path = feedPagePath(base, state.feed.page + 1, token)
      const next = await services.read<CommunityFeedPage>(path)
      if (!active || mine !== feedGeneration) return
      const feed = withReadBack(withNextPage(state.feed, next), known)
      change({ feed, feedError: '' })
      keep(feed, epoch)
    } catch (error) {
      if (active && mine === feedGeneration) change({ feedError: messageOf(error, '更多帖子读取失败。') })
    } finally {
      change({ loadingMore: false })
    }
  }

  async function loadPost(id: string, page = 1): Promise<CommunityPostPage | undefined> {
    const mine = ++detailGeneration
    const known = readBack.length
    const isCurrent = () => active && mine === detailGeneration
    openId = id
    change({ detailError: '', isDetailGone: false, ...(state.detail?.post.id !== id && noDetail) })
    try {
      const answer = await services.read<CommunityPostPage>(postPath(id, page))
      if (!isCurrent()) return
      const later = readBack.slice(known).findLast(({ post }) => post.id === id)
      const seen = later ?? answer
      const held = state.detail?.post.comments ?? []
      const isBelow = state.detail !== null && state.detailCommentPage > page
      const add = page > 1 ? withFurtherComments : isBelow ? withFirstComments : null
      const comments = add?.(held, answer.post.comments) ?? answer.post.comments
      change({
        detail: { post: { ...seen.post, comments }, liked: seen.liked, saved: seen.saved },
        ...(!isBelow && {
          detailCommentsHasMore: answer.commentsHasMore,
          detailCommentPage: answer.commentPage,
        }),
      })
      return answer
    } catch (error) {
      if (!isCurrent()) return
      if (isGone(error)) drop(id)
      change({ detailError: messageOf(error, '帖子详情读取失败。') })
    }
  }

  /** The backend no longer shows a note to this account: it goes from every list. */
  function drop(id: string) {
    feedGeneration += 1
    refreshing = false
    prepared = null
    services.stopTransition()
    services.invalidateFeeds()
    change({ ...noDetail, isDetailGone: true, feed: withoutPosts(state.feed, (post) => post.id === id) })
    // The list was still on its way, and its answer counts no longer.
    if (loaded !== firstPage()) void refresh(false, false)
  }

  function clearPost() {
    openId = ''
    prepared = null
    detailGeneration += 1
    // What was refused in the sheet closes with it.
    change({ ...noDetail, detailCommentPage: 1, detailError: '', isDetailGone: false, refusal: '' })
  }

  async function preparePost(id: string) {
    const answer = await loadPost(id)
    if (answer) prepared = { id, features: answer.features }
    return answer !== undefined
  }

  async function recordOpen(id: string) {
    const ready = prepared?.id === id && state.detail?.post.id === id ? prepared : null
    const read = ready ?? (await loadPost(id))
    prepared = null
    const isOpen = () => active && openId === id && state.detail?.post.id === id
    if (!read || !isOpen() || state.detail?.post.status !== 'visible') return
    if (!(read.features ?? state.feed.features)?.postViews) return
    try {
      const { data } = await services.run('post.view', { id, openId: newId() })
      if (!isOpen() || !state.detail || typeof data.viewCount !== 'number') return
      const { detail } = state
      change({ detail: { ...detail, post: { ...detail.post, viewCount: data.viewCount } } })
    } catch (error) {
      if (!isOpen() || !isGone(error)) return
      drop(id)
      change({ detailError: messageOf(error, '帖子详情读取失败。') })
    }
  }

  /** How a note stands after a like. One's own note is found by its title, so that a pending one is found too. */
  async function readSeen({ id, accountId }: PendingRelation): Promise<SeenPost | undefined> {
    const post = find(id)
    if (post?.ownerId !== accountId) return services.read<CommunityPostPage>(postPath(id))
    const own = await services.read<CommunityFeedPage>(ownNotePath(accountId, post.title), { force: true })
    const found = own.posts.find((one) => one.id === id)
    if (!found || own.account.id !== accountId) return
    return { post: found, liked: own.likedPosts.includes(id), saved: own.savedPosts.includes(id) }
  }

  const find = (id: string) =>
    state.feed.posts.find((post) => post.id === id) ??
    (state.detail?.post.id === id ? state.detail.post : undefined)

  function settle(relation: PendingRelation, seen: SeenPost, epoch: number) {
    readBack.push(seen)
    if (!active) return
    if (state.feed.account.id === relation.accountId) {
      const feed = withSeen(state.feed, seen)
      change({ feed })
      if (loaded === firstPage()) keep(feed, epoch)
    }
    const { detail } = state
    if (detail?.post.id !== relation.id) return
    const { comments, images } = detail.post
    const isOwn = seen.post.ownerId === relation.accountId
    change({ detail: { ...seen, post: { ...seen.post, comments, ...(isOwn && { images }) } } })
  }

  async function reconcile(relation: PendingRelation) {
    const epoch = cache.epoch()
    const seen = await readSeen(relation)
    if (seen) settle(relation, seen, epoch)
    else await reread()
  }

  /** Shows at once, then shows what the backend says; also when nobody knows whether the command arrived. */
  async function setRelation(relation: PendingRelation, run: () => Promise<string>) {
    const again = () => reconcile(relation).then(() => true)
    const not = () => false
    change({ pending: relation })
    try {
      const id = await run()
      await again()
        .catch(again)
        .catch(async (error) => {
          // Applied, though it can't be read back: it stands as it was asked for.
          if (statusOf(error) !== 404) return settleAsAsked(relation)
          change({ feed: withoutPosts(state.feed, (post) => post.id === relation.id) })
          if (openId === relation.id) await loadPost(openId)
        })
      // The command itself asked for one of them.
      if (deferred > 1) await reread()
      return id
    } catch (error) {
      const isRead = await again().catch(not)
      if (!isRead && statusOf(error) === 404) {
        change({ feed: withoutPosts(state.feed, (post) => post.id === relation.id) })
      }
      if (deferred > 0 || (!isRead && (openId || isGone(error)))) await reread()
      throw error
    }
  }

  function settleAsAsked(relation: PendingRelation) {
    const { posts, likedPosts, savedPosts, detailPost } = overlay(state.feed, state.detail, relation)
    const { id } = relation
    const post = posts.find((one) => one.id === id) ?? detailPost
    if (post) {
      settle(
        relation,
        { post, liked: likedPosts.includes(id), saved: savedPosts.includes(id) },
        cache.epoch(),
      )
    }
  }

  /** What a command took from the reader's sight, before the next read says so. */
  function takeAway(action: CampusCommand, { id, targetId, enabled }: Record<string, unknown>) {
    const { detail } = state
    if (action === 'comment.delete' && detail) {
      const comments = detail.post.comments.filter((comment) => comment.id !== id)
      change({ detail: { ...detail, post: { ...detail.post, comments } } })
    }
    const hides = action === 'post.delete' || (action === 'social.dismiss' && enabled !== false)
    const blocks = action === 'social.block' && enabled === true
    if (!hides && !blocks) return false
    const isGone = (post: { id: string; ownerId?: string }) =>
      hides ? post.id === id : post.ownerId === targetId
    change({ feed: withoutPosts(state.feed, isGone) })
    return detail !== null && isGone(detail.post)
  }

  /** The id counts only for who still sees the list; `onArrived` is called even if its reader has gone elsewhere. */
  async function mutate<Action extends CampusCommand>(
    action: Action,
    input: CommandInput<Action>,
    onArrived?: () => void,
  ) {
    if (state.busy) return null
    deferred = 0
    change({ busy: true, feedError: '', refusal: '' })
    const opened = openId
    async function run() {
      const { data } = await services.run(action, input)
      onArrived?.()
      return (data as { id: string }).id
    }
    try {
      const relation = relationOf(action, input)
      if (relation) {
        const id = await setRelation(relation, run)
        return active ? id : null
      }
      const id = await run()
      const isOver = takeAway(action, input as Record<string, unknown>)
      await reread(true, false)
      if (opened && opened === openId && !isOver) await loadPost(opened)
      return active ? id : null
    } catch (error) {
      if (!relationOf(action, input) && (openId || isGone(error))) await reread()
      change({ refusal: messageOf(error, '保存失败，请重试。') })
      return null
    } finally {
      change({ busy: false, pending: null })
    }
  }

  /** What was refused belongs to the sheet where it was written. */
  const forgetRefusal = () => state.refusal && change({ refusal: '' })

  function relationOf(action: CampusCommand, input: object): PendingRelation | null {
    const { id, kind, enabled } = input as PendingRelation
    const isMark = action === 'relation.set' && (kind === 'like' || kind === 'save')
    return isMark && find(id) ? { id, kind, enabled, accountId: state.feed.account.id } : null
  }

  /** Somebody may have changed something, here or elsewhere. */
  function noteFocus() {
    if (document.hidden) return
    if (state.busy) deferred += 1
    else if (!cache.get(firstPage())) void reread(false)
  }

  function noteUpdate() {
    cache.clear()
    if (state.busy) deferred += 1
    else void reread()
  }

  function noteOnline() {
    if ((state.feedError || state.refusal) && !state.busy) void reread()
  }

  return {
    getSnapshot: () => view,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
      }
    },

    /** Shows a query from now on; what is held stays until its first page has come. Returns the end of it. */
    start(nextBase: string) {
      base = nextBase
      active = true
      refreshing = false
      if (restore()) change({})
      else void readFirstPage(false, true, true)
      return () => {
        active = false
        feedGeneration += 1
      }
    },

    noteFocus,
    noteUpdate,
    noteOnline,
    refresh,
    loadMore,
    loadPost,
    clearPost,
    preparePost,
    recordOpen,
    mutate,
    forgetRefusal,
  }
}
