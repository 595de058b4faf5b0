/*
 * Drives the community through its reading paths and its actions, as different accounts, and
 * checks the answers and now and then the campus behind them. The helpers below read as one
 * default account unless a test names another. Most rules are tested from two sides, by what the
 * author or a reviewer gets and by what someone else is refused. Two tests start from post-hidden
 * as taken down although both make it visible, so the tests count on starting from the same
 * initial data. Time passes only where a test calls later().
 */
import { expect, test } from 'vitest'
import type { CommunityFeedPage, CommunityPostPage } from '../../../contracts/community'
import { governance } from '../governance/state'
import { testCampus } from '../test-campus'

const backend = testCampus('2026-10-12T04:00:00Z')
const { later } = backend

/**
 * The status comes back beside the body so that a test can expect a refusal. The type is only a
 * cast, and nothing checks the shape at run time.
 */
async function read<Answer>(path: string, account = 'lin-yushi') {
  const answer = await backend.get(`/api/community/${path}`, account)
  return { status: answer.statusCode, body: answer.json() as Answer }
}
/**
 * A refused action resolves with its status instead of throwing. A preparing step whose status
 * isn't checked can therefore fail unnoticed, and shows only in a later expectation.
 */
const act = (action: string, input: object, account = 'lin-yushi') => backend.act(action, input, account)
const feed = async (query = '', account?: string) =>
  (await read<CommunityFeedPage>(`feed?${query}`, account)).body
const idsOf = ({ posts }: CommunityFeedPage) => posts.map(({ id }) => id)
const noteIn = async (id: string, account?: string) =>
  (await read<CommunityPostPage>(`posts/${id}`, account)).body.post

/**
 * Neither picture nor video, so that a note made of it needs no reviewer. Tests spread it and
 * override the one field they are about.
 */
const words = { title: '湖边', body: '今天有风。', board: '校园', images: [] as string[], videoId: null }
/**
 * The bytes are just the given text, not an image that could be drawn; the tests only need
 * something that is kept and gets an address.
 */
const picture = (text: string) => `data:image/png;base64,${Buffer.from(text).toString('base64')}`

test('further pages continue the order of the first, whatever is liked meanwhile', async () => {
  const first = await feed()
  // This like raises the heat of the note, so sorting again could carry it over a page border. The
  // token has to keep the order that the first page saw.
  await act('relation.set', { id: 'post-58', kind: 'like', enabled: true }, 'xu-anran')
  const next = `feedToken=${encodeURIComponent(first.feedToken!)}`
  const second = await feed(`page=2&${next}`)
  const third = await feed(`page=3&${next}`)
  const all = [first, second, third].flatMap(idsOf)
  expect(new Set(all).size).toBe(all.length)
  // With 20 notes to a page, these three values hold only while the feed has 41 to 60 notes.
  // Initial data that grows beyond that breaks the test.
  expect([first.hasMore, second.hasMore, third.hasMore]).toEqual([true, true, false])
  // The list names the reader's own likes, so the like of another account must not appear in it.
  expect(second.likedPosts).toEqual(first.likedPosts)
})

test("what others don't show, what was dismissed and who was blocked stay out", async () => {
  // One page of the 50 newest, so the notes that are expected here have to be among those.
  const of = async (account: string) => idsOf(await feed('limit=50&sort=newest', account))
  expect(await of('lin-yushi')).toContain('post-pending')
  expect(await of('lu-zhou')).not.toContain('post-pending')

  await act('social.dismiss', { id: 'post-03' })
  // The block is set by the other side, and the feed checked below is that of the blocked account:
  // a block hides notes in both directions.
  await act('social.block', { targetId: 'lin-yushi', enabled: true }, 'shen-qinghe')
  const rest = await feed('limit=50&sort=newest')
  expect(idsOf(rest)).not.toContain('post-03')
  expect(rest.posts.some(({ ownerId }) => ownerId === 'shen-qinghe')).toBe(false)
  expect((await read('posts/post-01')).status).toBe(404)
  // Following is refused with 403, while the note above is answered with 404 as if it didn't
  // exist.
  expect((await act('social.follow', { targetId: 'shen-qinghe', enabled: true })).status).toBe(403)
  await act('social.dismiss', { id: 'post-03', enabled: false })
  expect(idsOf(await feed('limit=50&sort=newest'))).toContain('post-03')
})

test('an own note is found by its title before it is public, and words alone are public soon', async () => {
  const { id } = await act('post.create', words)
  const mine = () => feed(`view=mine&q=${encodeURIComponent(words.title)}&author=lin-yushi`)
  // For an array, toMatchObject compares the length too, so the search must find this note and no
  // other.
  expect((await mine()).posts).toMatchObject([{ id, status: 'pending' }])
  expect((await read(`posts/${id}`, 'lu-zhou')).status).toBe(404)
  later()
  expect((await noteIn(id, 'lu-zhou')).status).toBe('visible')

  const pictured = await act('post.create', { ...words, images: [picture('one')] })
  later()
  // Time alone publishes words, but a picture keeps the note pending until a reviewer decides.
  expect((await noteIn(pictured.id)).status).toBe('pending')
  // The waiting didn't raise the version: it is still the 1 that the note was created with.
  const decision = { id: pictured.id, expectedVersion: 1, status: 'visible', reason: '' }
  expect((await act('content.review', decision, 'he-qing')).status).toBe(403)
  await act('content.review', decision, 'song-zhiwei')
  expect((await noteIn(pictured.id, 'lu-zhou')).status).toBe('visible')
})

test('only a change of its words gives a note a new version', async () => {
  const { id } = await act('post.create', words)
  later()
  await act('relation.set', { id, kind: 'like', enabled: true }, 'lu-zhou')
  await act('comment.create', { postId: id, body: '去看看' }, 'lu-zhou')
  await act('post.view', { id, openId: 'a' }, 'fang-lan')
  // The same openId again is the same opening, so the two calls count as one view.
  await act('post.view', { id, openId: 'a' }, 'fang-lan')
  // Read as the author, since the view count is left out for everybody else.
  expect(await noteIn(id)).toMatchObject({ version: 1, likes: 1, viewCount: 1 })
  expect((await act('post.update', { ...words, id, version: 1, title: '湖边的风' })).status).toBe(200)
  expect(await noteIn(id)).toMatchObject({ version: 2, title: '湖边的风' })
  // The edit before made version 2, so one that still starts from version 1 is a conflict and must
  // not overwrite it.
  expect((await act('post.update', { ...words, id, version: 1 })).status).toBe(409)
})

test('a draft grows by one version for each save, and goes when its note is published', async () => {
  const draft = async (id: string) =>
    (await read<{ draft: { version: number; data: typeof words } | null }>(`social?draft=${id}`)).body.draft
  const { id } = await act('draft.save', { ...words, images: [picture('one')] })
  // The draft was sent the picture itself and gives back an address under its own id. The next
  // save sends that address, which is accepted because the draft already has the picture.
  const images = (await draft(id))!.data.images
  expect(images).toEqual([expect.stringMatching(`^/api/community/posts/${id}/images/`)])
  await act('draft.save', { ...words, images, id, version: 1 })
  expect((await draft(id))!.version).toBe(2)
  expect((await act('draft.save', { ...words, id, version: 1 })).status).toBe(409)
  // Someone else's draft reads as null, the same as one that doesn't exist.
  expect((await read<{ draft: null }>(`social?draft=${id}`, 'lu-zhou')).body.draft).toBeNull()

  const note = await act('post.create', { ...words, images, draftId: id })
  // The picture keeps its name and only the id in the address changes from the draft to the note,
  // so nothing is uploaded twice.
  expect((await noteIn(note.id)).images).toEqual([images[0]!.replace(id, note.id)])
  expect(await draft(id)).toBeNull()
})

test('pictures are for those who may see their note, and foreign addresses are refused', async () => {
  const { id } = await act('post.create', { ...words, images: [picture('one')] })
  const address = (await noteIn(id)).images![0]!
  const open = async (account: string) => (await backend.get(address, account)).statusCode
  // The note is still pending: its author and a reviewer may open the picture, anyone else gets
  // 404.
  expect([await open('lin-yushi'), await open('song-zhiwei'), await open('lu-zhou')]).toEqual([200, 200, 404])
  // A well-formed address isn't enough. It has to belong to a note or draft that the new content
  // comes from, which another account's note is not.
  expect((await act('post.create', { ...words, images: [address] }, 'lu-zhou')).status).toBe(400)
  expect((await act('post.create', { ...words, images: ['https://elsewhere.example/a.png'] })).status).toBe(
    400,
  )
})

test('a new comment is on the first page, below the thread that it answers', async () => {
  const page = async (number = 1) => (await read<CommunityPostPage>(`posts/post-03?page=${number}`)).body
  const second = await page(2)
  // Page 2 is the last one, so its last comment without a parent heads the thread that went
  // unanswered the longest. If the reply lifts this thread to the top, it would lift any other.
  const top = second.post.comments.findLast(({ parentId }) => !parentId)!
  // At ten threads to a page, this needs 11 to 20 threads under the note.
  expect([(await page()).commentsHasMore, second.commentsHasMore]).toEqual([true, false])

  const reply = await act('comment.create', { postId: 'post-03', body: '谢谢', replyToId: top.id })
  const [first, ...rest] = (await page()).post.comments
  expect(first!.id).toBe(top.id)
  // Searched for anywhere in the rest, because older replies of the thread stand before the new
  // one.
  expect(rest).toContainEqual(
    expect.objectContaining({ id: reply.id, parentId: top.id, replyToAuthor: top.author, status: 'pending' }),
  )
})

test('those concerned are told once, and of comments when they are public', async () => {
  // Emptied first, so that only what this test causes is counted.
  backend.campus.notifications = []
  const told = (to: string) =>
    backend.campus.notifications.filter(({ accountId }) => accountId === to).map(({ event }) => event)
  // Liking, taking it back and liking again must leave a single notice.
  for (const enabled of [true, false, true]) {
    await act('relation.set', { id: 'post-01', kind: 'like', enabled }, 'xu-anran')
  }
  await act('social.follow', { targetId: 'shen-qinghe', enabled: true }, 'xu-anran')
  const { id } = await act('comment.create', { postId: 'post-01', body: '真好' }, 'xu-anran')
  // The comment is still pending, so its notice is missing here and appears only in the check
  // after later().
  expect(told('shen-qinghe')).toEqual(['community.like', 'community.follow'])
  later()
  await act('comment.like', { id, enabled: true }, 'lu-zhou')
  await act('comment.create', { postId: 'post-01', body: '是的', replyToId: id }, 'shen-qinghe')
  later()
  await read('feed')
  expect(told('shen-qinghe')).toEqual(['community.like', 'community.follow', 'community.comment'])
  // The like comes first because the reply, though written right after it, is told only once it is
  // public.
  expect(told('xu-anran')).toEqual(['community.commentlike', 'community.reply'])
})

test('a blocked word keeps a note back once, and a reviewer can let it through', async () => {
  const note = { ...words, body: '墙上又有人贴代写论文。' }
  for (const _ of [1, 2]) expect(await act('post.create', note)).toMatchObject({ status: 422 })
  const list = async (query: string, account?: string) =>
    (
      await read<{ items: { id: string; version: number; status: string }[] }>(
        `submissions?${query}`,
        account,
      )
    ).body.items
  const [kept, ...others] = await list('review=0')
  expect(others.length).toBe(1)
  expect(await list('review=0', 'lu-zhou')).toEqual([])
  const { id } = kept!

  await act('submission.appeal', { id, expectedVersion: 1, reason: '这是提醒。' })
  // The appeal raised the submission from version 1 to 2, which is what the reviewer has to name.
  const verdict = {
    id,
    expectedVersion: 2,
    reason: '确为提醒。',
    outcome: 'overturned',
    mediaReviewed: false,
  }
  expect((await act('submission.review', verdict, 'lu-zhou')).status).toBe(403)
  expect((await act('submission.review', verdict, 'song-zhiwei')).status).toBe(200)
  const { campus } = backend
  expect(campus.noticePath(campus.notifications.at(-1)!)).toBe('/v2/me?panel=submissions')
  // Read again, because publishing must name the version that the submission has after the review.
  const [approved] = await list(`review=0&id=${id}`)
  expect(approved!.status).toBe('approved')
  await act('submission.publish', { id, expectedVersion: approved!.version, reason: '' })
  // No later() comes before this: a submission that a reviewer approved is public as soon as its
  // author publishes it, blocked word or not.
  expect((await feed('sort=newest', 'lu-zhou')).posts[0]).toMatchObject({ body: note.body })
})

test('staff keep the blocked words, and none of them meets what is already public', async () => {
  const post = async () =>
    (await act('post.create', { ...words, body: '谁要 usdt 换现金' }, 'lu-zhou')).status
  const save = (word: string, account: string, id?: string) => act('keyword.save', { word, id }, account)
  // Saved with spaces around it and in capitals, while the note has it in small letters: neither
  // may keep the word from matching.
  const { id } = await save(' USDT 换现金 ', 'he-qing')
  expect(await post()).toBe(422)
  expect((await save('usdt 换现金', 'song-zhiwei')).status).toBe(409)
  // With its own id the same word is a change of the entry; without the id, as above, it is a
  // duplicate and gives 409.
  expect((await save('Usdt 换现金', 'song-zhiwei', id)).status).toBe(200)
  for (const account of ['lin-yushi', 'zhou-heming']) expect((await save('别的', account)).status).toBe(403)
  // A word that is switched off stays in the list but stops nothing, so the same note now goes
  // through.
  await act('keyword.set', { id, enabled: false }, 'gu-chen')
  expect(await post()).toBe(200)
  expect((await act('keyword.delete', { id }, 'he-qing')).status).toBe(200)

  // From here on the initial data itself is tested. Whoever adds a note, a comment or a blocked
  // word to it must not make one contain the other.
  const { campus } = backend
  const texts = [...campus.ofKind('post'), ...campus.ofKind('comment')].map(({ data }) =>
    JSON.stringify(data),
  )
  const blocked = campus.ofKind('communityKeyword').map(({ data }) => data.word)
  // A lower bound, so that the check below can't pass merely because the list is empty.
  expect(blocked.length).toBeGreaterThanOrEqual(40)
  expect(blocked.filter((word) => texts.some((text) => text.includes(word)))).toEqual([])
})

/**
 * What the appeals page answers: items are appeals already made, decisions those that the account
 * can still appeal.
 */
interface Appeals {
  items: { id: string; version: number; targetVersion: number; status: string }[]
  decisions: { id: string }[]
}
const appeals = async (account?: string) => (await read<Appeals>('appeals', account)).body

test('a note that was taken down can be appealed once, and comes back when the appeal succeeds', async () => {
  const [decision] = (await appeals()).decisions
  expect((await read('posts/post-hidden')).status).toBe(404)
  await act('content.appeal', { decisionId: decision!.id, reason: '已经修好了。' })
  expect((await appeals()).decisions).toEqual([])
  expect((await appeals('lu-zhou')).items).toEqual([])

  const [{ id, version, targetVersion }] = (await appeals('song-zhiwei')).items as [Appeals['items'][0]]
  // The verdict names two versions, that of the appeal and that of the note it is about.
  const verdict = { id, expectedVersion: version, expectedTargetVersion: targetVersion, reason: '同意恢复。' }
  await act('content.appeal.resolve', { ...verdict, outcome: 'overturned' }, 'song-zhiwei')
  expect((await appeals()).items).toMatchObject([{ status: 'accepted' }])
  expect((await noteIn('post-hidden', 'lu-zhou')).status).toBe('visible')
})

test('an appeal ends with what another desk decides, and its answer is final', async () => {
  const violation = { primaryReasonTag: 'HATE_HARASSMENT', reasonTags: ['HATE_HARASSMENT'] }
  const verdict = { ...violation, reasonDetail: '', reasonTaxonomyVersion: '', reason: '已核对。' }
  // Version 1 fits both calls below, since a decision changes the status of a note but not its
  // version.
  const decide = (status: string) =>
    act('content.review', { id: 'post-hidden', expectedVersion: 1, status, ...verdict }, 'song-zhiwei')
  const appeal = async () =>
    act('content.appeal', { decisionId: (await appeals()).decisions[0]!.id, reason: '请再看看。' })

  await appeal()
  // The reviewer decides on the note directly and never answers the appeal, which must still end
  // as accepted.
  await decide('visible')
  expect((await appeals()).items).toMatchObject([{ status: 'accepted' }])

  // Taking the note down again makes a new decision, and that one can be appealed although the
  // first already was.
  await decide('hidden')
  await appeal()
  // The first appeal stays in the list as accepted, so the new one is picked by its status.
  const { id, version, targetVersion } = (await appeals()).items.find(({ status }) => status === 'pending')!
  const answer = { id, expectedVersion: version, expectedTargetVersion: targetVersion, outcome: 'upheld' }
  expect((await act('content.appeal.resolve', { ...answer, ...verdict }, 'song-zhiwei')).status).toBe(200)
  // Upholding must not count as a fresh decision, or the author could appeal without end.
  expect((await appeals()).decisions).toEqual([])
  expect(backend.campus.notifications.at(-1)!.body).toContain('维持下架')
})

test('an edit that was let through takes the place of what waited for a reviewer', async () => {
  const { id } = await act('post.create', { ...words, images: [picture('one')] })
  // Counts the cases of this note that wait for a person, anew at each call: one because of the
  // picture, none once the edit is published.
  const openCases = () =>
    [...governance(backend.campus).cases.values()].filter(
      (one) => one.targetId === id && one.status === 'waiting_human',
    ).length
  expect(openCases()).toBe(1)
  // Spreading the words also empties the images, so the edit drops the picture that the note was
  // waiting for.
  const edit = { ...words, id, version: 1, body: '有人贴代写论文。' }
  expect((await act('post.update', edit)).status).toBe(422)
  // The refused edit is kept as a submission that points back to the note, whose own content stays
  // as it was.
  const kept = backend.campus.ofKind('submission').find(({ data }) => data.sourcePostId === id)!
  const verdict = { id: kept.id, expectedVersion: 1, reason: '提醒。', outcome: 'overturned' }
  await act('submission.review', { ...verdict, mediaReviewed: true }, 'song-zhiwei')
  await act('submission.publish', { id: kept.id, expectedVersion: kept.version, reason: '' })
  expect([backend.campus.find(id, 'post').data.status, openCases()]).toEqual(['visible', 0])
  const records = backend.campus.ofKind('contentDecision').filter(({ data }) => data.targetId === kept.id)
  expect(records.map(({ data }) => data.targetVersion)).toEqual([1, 1])
})

test('whoever is not certified reads, and is counted as a reader, but takes no part', async () => {
  const input = { id: 'post-01', openId: 'a' }
  expect((await act('post.view', input, 'fang-lan')).status).toBe(200)
  // Even dismissing, which changes only one's own feed, takes a certified account.
  expect((await act('social.dismiss', { id: 'post-01' }, 'fang-lan')).status).toBe(403)
})
