// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import {
  type CommunityFeedPage,
  type CommunityPost,
  type CommunityPostPage,
  FIRST_FEED_PATH,
} from '../../contracts/community'
import { CampusApiError } from '../core'
import { type CommunityServices, createCommunityStore } from './community-store'
import { emptyFeed, overlay } from './feed'
import { feedPagePath, feedPath } from './feed-path'

/**
 * A visible note with three likes, from which the expected counts start: liked once it shows 4.
 * `more` overrides any of the fields.
 */
const postOf = (id: string, more: Partial<CommunityPost> = {}): CommunityPost => ({
  id,
  version: 1,
  ownerId: 'lu-zhou',
  author: '阿舟',
  title: `笔记 ${id}`,
  body: '',
  board: '校园',
  status: 'visible',
  likes: 3,
  saves: 0,
  comments: [],
  date: '2026-10-12T04:00:00Z',
  ...more,
})

/**
 * Differs from the owner that `postOf` sets, so the store reads a liked note back through its post
 * path and not through the list of one's own notes.
 */
const me = 'lin-yushi'
const base = feedPath()
/**
 * Both ends are included: `ids(1, 3)` gives n1, n2 and n3.
 */
const ids = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => `n${from + index}`)
/**
 * A timer fires after the promise callbacks that are already queued, so reads that nobody awaited
 * have been applied by then, unless a test holds them.
 */
const settled = () => new Promise((done) => setTimeout(done))

/** A backend with forty notes, of which tests change and delay what they need. */
function start(more: Partial<CommunityServices> = {}) {
  const backend = {
    posts: ids(1, 40).map((id) => postOf(id)),
    liked: new Set<string>(),
    reads: [] as string[],
    /** Thrown by the reads whose path holds the words. */
    failing: {} as Record<string, Error>,
    /** Reads whose path holds the words wait for it. */
    held: {} as Record<string, Promise<unknown> | undefined>,
  }
  async function read<Answer>(path: string) {
    backend.reads.push(path)
    const failure = Object.keys(backend.failing).find((words) => path.includes(words))
    // The answer is copied before the wait below. A held read therefore tells what the backend
    // knew when it was asked, and later changes to the notes can't leak into it.
    const answer = structuredClone(answerTo(path))
    await Object.entries(backend.held).find(([words]) => path.includes(words))?.[1]
    if (failure !== undefined) throw backend.failing[failure]
    return answer as Answer
  }
  // A path with `posts/<id>` gets that note or a 404; any other path gets a feed page of twenty.
  // With forty notes page 1 has more (40 > 20) and page 2 has not (40 > 40 is false).
  function answerTo(path: string): CommunityFeedPage | CommunityPostPage {
    const url = new URL(path, 'http://campus.example')
    const page = Number(url.searchParams.get('page'))
    const id = /posts\/([^?]+)/.exec(path)?.[1]
    const post = backend.posts.find((one) => one.id === id)
    if (id && !post) throw new CampusApiError(404, '内容不存在或已经删除。')
    if (post) {
      const liked = backend.liked.has(post.id)
      return { post, liked, saved: false, commentsHasMore: true, commentPage: page }
    }
    return {
      ...emptyFeed,
      account: { id: me, name: '雨时' },
      posts: backend.posts.slice((page - 1) * 20, page * 20),
      likedPosts: [...backend.liked],
      feedToken: `order ${page}`,
      page,
      hasMore: backend.posts.length > page * 20,
    }
  }
  const kept = new Map<string, unknown>()
  let epoch = 0
  const services: CommunityServices = {
    read,
    async run(_action, input) {
      const { id, enabled } = input as { id: string; enabled: boolean }
      const post = backend.posts.find((one) => one.id === id)!
      backend.liked[enabled ? 'add' : 'delete'](id)
      post.likes += enabled ? 1 : -1
      // News arrives while the command is still running, so the store defers it. That makes one
      // deferred refresh per command, which the store doesn't count as news from others.
      store.noteUpdate()
      return { data: { id } as never }
    },
    accountId: () => me,
    cache: {
      epoch: () => epoch,
      get: <Value>(key: string) => (kept.get(key) as Value) ?? null,
      // What was read before the last `clear` carries an older epoch and is not kept.
      put: (key, value, from) => void (from === epoch && kept.set(key, value)),
      clear() {
        epoch += 1
        kept.clear()
      },
    },
    invalidateFeeds: () => {},
    stopTransition: () => {},
    signIn: () => {},
    ...more,
  }
  const store = createCommunityStore(services, base)
  // Sends the first read without waiting for it; tests call `settled` before they rely on the
  // list. `look` returns the current snapshot, so it has to be called again after each change.
  store.start(base)
  return { backend, store, kept, look: store.getSnapshot }
}

const like = (id: string, enabled = true) => ['relation.set', { id, kind: 'like', enabled }] as const
/**
 * The shown count and whether the note is marked as liked, such as [4, true]; the count is
 * undefined for a note that isn't in the list.
 */
const likesOf = (look: ReturnType<typeof start>['look'], id: string) => {
  const { posts, likedPosts } = look()
  return [posts.find((post) => post.id === id)?.likes, likedPosts.includes(id)]
}

test.each([
  { name: 'a like counts one more', liked: [], enabled: true, likes: 4 },
  { name: 'a like that is counted already counts nothing', liked: ['n1'], enabled: true, likes: 3 },
  { name: 'a like taken back counts one less', liked: ['n1'], enabled: false, likes: 2 },
  { name: 'no count falls below nothing', liked: ['n1'], enabled: false, likes: 0, before: 0 },
])('$name', ({ liked, enabled, likes, before = 3 }) => {
  const account = { id: me, name: '' }
  const feed = { ...emptyFeed, account, posts: [postOf('n1', { likes: before })], likedPosts: liked }
  const shown = overlay(feed, null, { id: 'n1', kind: 'like', enabled, accountId: me })
  expect(shown.posts[0]!.likes).toBe(likes)
  expect(shown.likedPosts).toEqual(enabled ? ['n1'] : [])
})

test('a like shows at once, is read back, and only news from others reads the feed again', async () => {
  const { backend, store, look } = start()
  await settled()
  backend.reads = []
  // Not awaited, so that the next lines see the state while the command runs: the like already
  // shows, and a second command is turned away with null.
  const sent = store.mutate(...like('n1'))
  expect(likesOf(look, 'n1')).toEqual([4, true])
  expect(await store.mutate(...like('n2'))).toBeNull()
  expect(await sent).toBe('n1')
  // The note alone is read back. The update that the command itself reported leaves the deferred
  // count at 1, and only more than 1 reads the feed again.
  expect(backend.reads).toEqual(['/api/community/posts/n1?page=1'])
  expect(likesOf(look, 'n1')).toEqual([4, true])

  const next = store.mutate(...like('n2'))
  // Comes on top of the command's own update, so two refreshes are deferred and the feed is read
  // after the note.
  store.noteFocus()
  await next
  expect(backend.reads.at(-1)).toContain('/feed?')
})

test.each([
  { name: 'that arrived although its answer got lost', arrives: true, seen: [4, true] },
  { name: 'that was refused', arrives: false, seen: [3, false] },
])('a like $name shows what the backend says', async ({ arrives, seen }) => {
  const { backend, store, look } = start({
    run: async () => {
      if (arrives) {
        backend.liked.add('n1')
        backend.posts[0]!.likes += 1
      }
      // Thrown in both cases, so the store can't tell them apart and has to read the note back to
      // learn whether the like counts.
      throw new Error('网络连接中断，请检查网络后重试。')
    },
  })
  await settled()
  expect(await store.mutate(...like('n1'))).toBeNull()
  expect(likesOf(look, 'n1')).toEqual(seen)
  // A further page that arrives clears the feed's error but not the command's refusal, which is
  // still shown.
  await store.loadMore()
  expect(look().error).toContain('网络连接中断')
})

test('a like stands when it cannot be read back, and against a page that was asked for before it', async () => {
  const { backend, store, look } = start()
  await settled()
  let release = () => {}
  backend.held['page=2'] = new Promise<void>((done) => {
    release = done
  })
  // Page 2 is asked for before the like, so its answer holds no liked notes. The failing read of
  // n1 then makes the store record the like as it was asked for, and that record is laid over the
  // late page.
  const more = store.loadMore()
  backend.failing['posts/n1'] = new Error('失败')
  expect(await store.mutate(...like('n1'))).toBe('n1')
  release()
  await more
  expect(look().posts.length).toBe(40)
  expect(likesOf(look, 'n1')).toEqual([4, true])
})

test('news keeps every loaded note at its place, and a pull starts over', async () => {
  const { backend, store, look } = start()
  await settled()
  await store.loadMore()
  const mine = postOf('mine', { ownerId: me })
  // The first page now holds mine, new and n1 to n18. One's own note joins the top and n1 gets its
  // new title, but the stranger's note stays out, because it would shift what is being read.
  backend.posts = [mine, postOf('new'), { ...backend.posts[0]!, title: '改过' }, ...backend.posts.slice(1)]
  store.noteUpdate()
  await settled()
  const shown = look().posts.map(({ id }) => id)
  expect(shown).toEqual(['mine', ...ids(1, 40)])
  expect(look().posts[1]!.title).toBe('改过')
  expect(look()).toMatchObject({ page: 2, feedToken: 'order 1' })

  // Starting over drops the second page and takes the answer as it is: two new notes and eighteen
  // old ones make twenty.
  await store.refresh(true, false)
  expect(look().posts.map(({ id }) => id)).toEqual(['mine', 'new', ...ids(1, 18)])
  await store.loadMore()
  expect(backend.reads.at(-1)).toContain('page=2&limit=20&feedToken=order%201')
})

test('an open note outlives a failed read, but not its removal', async () => {
  const { backend, store, look } = start()
  await settled()
  await store.loadPost('n1')
  backend.failing['posts/n1'] = new CampusApiError(503, '服务暂时不可用，请稍后重试。')
  // The same note is asked for again, so its detail isn't cleared first and survives the failure.
  await store.loadPost('n1', 2)
  expect(look()).toMatchObject({ detailPost: { id: 'n1' }, detailError: '服务暂时不可用，请稍后重试。' })

  backend.failing['posts/n1'] = new CampusApiError(404, '内容不存在或已经删除。')
  await store.loadPost('n1')
  expect(look().detailPost).toBeNull()
  expect(look().posts.some(({ id }) => id === 'n1')).toBe(false)
})

test('a link to a note that is gone leaves the list below it to be read', async () => {
  const { backend, store, look } = start()
  let release = () => {}
  backend.held['/feed'] = new Promise<void>((done) => {
    release = done
  })
  // The read sent by `start()` was under way before the hold was set. This second one is held and
  // overtakes it, so the list is still unread when the missing note is opened. Dropping that note
  // discards this read too, and the store must ask once more.
  store.start(base)
  await store.recordOpen('gone')
  expect(look().isDetailGone).toBe(true)
  release()
  await settled()
  expect(look().posts.length).toBe(20)
})

test('a note that turns out to be gone when it is liked leaves a list of several pages', async () => {
  const { backend, store, look } = start({
    run: async () => {
      throw new CampusApiError(404, '内容不存在或已经删除。')
    },
  })
  await settled()
  await store.loadMore()
  backend.posts.shift()
  await store.mutate(...like('n1'))
  // The refused note is taken out, then the first page is read again and joined with what lay
  // below it: 39 notes remain, not just twenty.
  expect(look().posts.map(({ id }) => id)).toEqual(ids(2, 40))
  expect(look().error).toBe('内容不存在或已经删除。')
})

test('an open note that is gone when its like is taken back leaves sheet and list', async () => {
  const { backend, store, look } = start()
  await settled()
  await store.loadPost('n1')
  // The command succeeds here and only reading back fails. A 404 is not settled as asked: the note
  // leaves the list, and since it is open it is loaded again, which finds it gone.
  backend.failing['posts/n1'] = new CampusApiError(404, '内容不存在或已经删除。')
  await store.mutate(...like('n1', false))
  expect(look()).toMatchObject({ isDetailGone: true, detailError: '内容不存在或已经删除。' })
  expect(look().posts.map(({ id }) => id)).not.toContain('n1')
})

test('a comment keeps the pages of comments that were loaded', async () => {
  const { backend, store, look } = start()
  await settled()
  const comment = (id: string, parentId?: string) => ({ id, parentId }) as CommunityPost['comments'][0]
  const note = backend.posts[0]!
  const shown = () => look().detailPost?.comments.map(({ id }) => id)
  note.comments = [comment('a'), comment('b')]
  await store.loadPost('n1')
  note.comments = [comment('c')]
  await store.loadPost('n1', 2)
  // Page 1 is read again while page 2 is loaded. Its answer lacks b, yet b stays along with c, the
  // reply follows a, and the comment page remains 2.
  note.comments = [comment('mine'), comment('a'), comment('reply', 'a')]
  await store.loadPost('n1')
  expect([shown(), look().detailCommentPage]).toEqual([['mine', 'a', 'reply', 'b', 'c'], 2])
})

test('the community begins with what the entry page has asked for', () => {
  expect(feedPagePath(base)).toBe(FIRST_FEED_PATH)
})

test('another query that fails shows nothing of the one before', async () => {
  const { backend, store, look } = start()
  await settled()
  backend.failing['q=x'] = new Error('')
  store.start(feedPath({ query: 'x' }))
  // The earlier notes stay until the new query has answered; its failure then empties the list,
  // since they belong to another path.
  expect(look().posts.length).toBe(20)
  await settled()
  expect(look()).toMatchObject({ posts: [], error: '社区读取失败，请重试。' })
  // The first query comes back from the cache, so its notes are there without waiting, and its
  // token lets the second page follow.
  store.start(base)
  expect(look().posts.length).toBe(20)
  await store.loadMore()
  expect(look().posts.length).toBe(40)
})

test('what was read a moment ago is shown again without a read, to the same account alone', async () => {
  const { store, kept } = start()
  await settled()
  await store.loadMore()
  // Starts another store over what the first one kept. Its cache ignores writes and clearing, so
  // both calls find the same entries.
  const again = (accountId: string) => {
    const read = vi.fn(async () => emptyFeed) as unknown as CommunityServices['read']
    const cache = {
      epoch: () => 0,
      get: (key: string) => (kept.get(key) ?? null) as never,
      put() {},
      clear() {},
    }
    const { look } = start({ cache, read, accountId: () => accountId })
    return { look, read }
  }
  const mine = again(me)
  expect(mine.look()).toMatchObject({ restoredFromCache: true, page: 2 })
  expect(mine.read).not.toHaveBeenCalled()
  // The kept feed names another account and is passed over, so the list begins empty.
  expect(again('xu-anran').look().posts).toEqual([])
})
