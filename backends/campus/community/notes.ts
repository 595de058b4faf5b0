/*
 * Builds what one account reads: pages of the feed, single notes and the threads below them.
 * readFeed counts reactions once, narrows all notes to those that are readable and not dismissed,
 * applies the query and cuts a page out of an order of ids. That order is the state shared between
 * requests: a first page stores it in the campus under a token, and later pages hand the token
 * back. readComments stores nothing and sorts its threads again for each page.
 */
import { createHash } from 'node:crypto'
import type {
  CommunityBoard,
  CommunityComment,
  CommunityFeedPage,
  CommunityFeedQuery,
  CommunityPost,
} from '../../../contracts/community'
import { COMMUNITY_BOARDS } from '../../../contracts/community'
import type { Account, Campus } from '../campus'
import { isLowQuality } from '../governance/quality'
import { pictureAddresses } from './media'
import { areApart, followedBy, follows, shownName } from './people'
import type { CommentEntity, NoteEntity } from './records'

export const features = { postViews: true }

/** How often each note was liked, kept and answered, counted once for a whole answer. */
export function countReactions(campus: Campus) {
  // Ids without a reaction get no entry, so readers fall back to 0, and has() means at least one.
  // Likes of comments land in the same map under the ids of the comments.
  const likes = new Map<string, number>()
  const saves = new Map<string, number>()
  const comments = new Map<string, number>()
  const add = (counts: Map<string, number>, id: string) => counts.set(id, (counts.get(id) ?? 0) + 1)
  for (const { kind, entityId } of campus.relations) {
    if (kind === 'like') add(likes, entityId)
    if (kind === 'save') add(saves, entityId)
  }
  for (const { data } of campus.ofKind('comment')) if (data.status === 'visible') add(comments, data.postId)
  return { likes, saves, comments }
}

type Reactions = ReturnType<typeof countReactions>

/** A note as one account reads it. */
export function presentNote(
  campus: Campus,
  account: Account,
  note: NoteEntity,
  { likes, saves, comments }: Reactions,
): CommunityPost {
  // Every status but visible is told as pending, and only the author gets the view count. The
  // comments stay empty here; readComments yields them page by page.
  const { id, ownerId, version, createdAt, data } = note
  const author = campus.accounts.get(ownerId)
  return {
    id,
    version,
    ownerId,
    author: shownName(author),
    authorAvatar: author?.avatar,
    title: data.title,
    body: data.body,
    board: data.board as CommunityBoard,
    images: pictureAddresses(note),
    ...(data.videoId && {
      videoId: data.videoId,
      videoUrl: `/api/community/videos/${encodeURIComponent(data.videoId)}`,
    }),
    status: data.status === 'visible' ? 'visible' : 'pending',
    likes: likes.get(id) ?? 0,
    saves: saves.get(id) ?? 0,
    commentCount: comments.get(id) ?? 0,
    comments: [],
    date: createdAt,
    editedAt: data.editedAt,
    ...(ownerId === account.id && { viewCount: data.views }),
    alumniId: data.alumniId,
  }
}

/** Public notes of people who haven't blocked each other, and one's own that wait for their review. */
export const isReadable = (campus: Campus, account: Account, { ownerId, data }: NoteEntity) =>
  ownerId === account.id
    ? data.status !== 'hidden'
    : data.status === 'visible' && !areApart(campus, account.id, ownerId)

/**
 * Relations also point to comments and perhaps to entities that are gone; the check of the kind
 * leaves only existing notes.
 */
export const markedBy = (campus: Campus, accountId: string, kind: string) =>
  campus.relations.flatMap((one) =>
    one.kind === kind && one.accountId === accountId && campus.entities.get(one.entityId)?.kind === 'post'
      ? [one.entityId]
      : [],
  )

const day = 86_400_000

/** What was liked, kept and talked about, and the more so the newer it is. */
function heat({ id, createdAt }: NoteEntity, { likes, saves, comments }: Reactions, now: number) {
  // Keeping and commenting weigh twice as much as liking: 2 likes, 1 save and 1 comment make 2 + 2
  // + 2 = 6.
  const reactions = (likes.get(id) ?? 0) + 2 * (saves.get(id) ?? 0) + 2 * (comments.get(id) ?? 0)
  // The 3 gives a note without reactions a start, so new ones can be seen. Those 6 reactions score
  // 9 when fresh and 9 / 2 ** 1.2, about 3.9, after a day, still ahead of a fresh note without
  // any, at 3.
  return (reactions + 3) / (1 + (now - Date.parse(createdAt)) / day) ** 1.2
}

/**
 * Compares text, which is right as long as all times are written in the same sortable format.
 */
const newest = (one: NoteEntity, other: NoteEntity) => other.createdAt.localeCompare(one.createdAt)

function hottest(notes: NoteEntity[], reactions: Reactions, now: number) {
  // Scored once for each note before sorting, with one value of now, so that the comparisons agree
  // with each other. Equal scores fall back to the newer note.
  const scores = new Map(notes.map((note) => [note, heat(note, reactions, now)]))
  return notes.toSorted((one, other) => scores.get(other)! - scores.get(one)! || newest(one, other))
}

/** Orders of first pages, so that the pages after them neither repeat nor leave out a note. */
const orders = (campus: Campus) => campus.own('community orders', () => new Map<string, string[]>())
const ordersKept = 200

function keepOrder(campus: Campus, ids: string[]) {
  const known = orders(campus)
  // The token is derived from the ids, so the same order gets the same token and is stored once.
  const token = createHash('sha256').update(ids.join()).digest('base64url').slice(0, 16)
  // A Map keeps the place of a key that is set again. Deleting it first moves the order to the
  // end, so that the one dropped below is the one handed out longest ago.
  known.delete(token)
  known.set(token, ids)
  if (known.size > ordersKept) known.delete(known.keys().next().value!)
  return token
}

type Filter = (note: NoteEntity) => boolean

function filterFor(campus: Campus, account: Account, query: CommunityFeedQuery): Filter {
  const { board = '全部', q = '', view = '', author = '', alumni = '', surface } = query
  const words = q.trim().toLocaleLowerCase()
  // Cutting the last letter turns the view into the kind of relation: liked becomes like, saved
  // becomes save.
  const marks = new Set(
    view === 'liked' || view === 'saved' ? markedBy(campus, account.id, view.slice(0, -1)) : [],
  )
  const followed = new Set(view === 'following' ? followedBy(campus, account.id) : [])
  const isInView = ({ id, ownerId }: NoteEntity) => {
    if (view === 'mine') return ownerId === account.id
    if (view === 'following') return followed.has(ownerId)
    // Without a view every note passes. An unknown view finds no marks and so shows nothing.
    return view === '' || marks.has(id)
  }
  // Empty means no restriction, "all" any note with an alumni id, and anything else exactly that
  // id.
  const isOfAlumni = (alumniId?: string) => !alumni || (alumni === 'all' ? !!alumniId : alumniId === alumni)
  const isFollowed = (alumniId?: string) =>
    query.alumniFollowing !== '1' || (!!alumniId && follows(campus, account.id, alumniId))
  // Joined by line breaks, so that words on one line can't match across the end of one field and
  // the start of the next.
  const texts = ({ ownerId, data }: NoteEntity) =>
    [data.title, data.body, data.board, shownName(campus.accounts.get(ownerId))]
      .join('\n')
      .toLocaleLowerCase()

  return (note) =>
    (board === '全部' || note.data.board === board) &&
    (!author || note.ownerId === author) &&
    (surface !== 'home' || note.data.status === 'visible') &&
    isInView(note) &&
    isOfAlumni(note.data.alumniId) &&
    isFollowed(note.data.alumniId) &&
    (!words || texts(note).includes(words))
}

/** One page of notes. With the token of a first page it continues that page's order. */
export function readFeed(
  campus: Campus,
  account: Account,
  { page = 1, limit = 20, feedToken = '', ...query }: CommunityFeedQuery & Record<string, unknown> & Paging,
): CommunityFeedPage {
  const now = campus.clock.now()
  const reactions = countReactions(campus)
  // Dismissed notes are dropped before anything else is built, so they are missing from the hot
  // lists as well.
  const dismissed = new Set(markedBy(campus, account.id, 'dismiss'))
  const readable = campus
    .ofKind('post')
    .filter((note) => isReadable(campus, account, note) && !dismissed.has(note.id))
  const shown = new Map(
    readable.filter(filterFor(campus, account, query)).map((note) => [note.id, note] as const),
  )
  const isByTime = query.sort === 'newest' || query.surface === 'home'
  // On the home surface notes of low quality sink below the others, whatever their age; elsewhere
  // this is 0 for all and time alone decides.
  const last = (note: NoteEntity) => Number(query.surface === 'home' && isLowQuality(campus, note))
  const sorted = () =>
    (isByTime
      ? [...shown.values()].sort((one, other) => last(one) - last(other) || newest(one, other))
      : hottest([...shown.values()], reactions, now)
    ).map(({ id }) => id)
  // A first page always sorts anew. A later one does so only if its token is unknown, for example
  // because more than 200 newer orders pushed it out.
  const order = (page > 1 && orders(campus).get(feedToken)) || sorted()
  const from = (page - 1) * limit
  // Ids in a kept order may have been hidden, dismissed or deleted since. They are skipped without
  // being replaced, so a page can be shorter than the limit, but the pages after it don't shift.
  const notes = order.slice(from, from + limit).flatMap((id) => shown.get(id) ?? [])
  const present = (note: NoteEntity) => presentNote(campus, account, note, reactions)
  // Taken from all readable notes, not from the filtered ones, so a search or a board doesn't
  // change the hot lists.
  const hot = hotLists(readable, reactions, now)
  const hotIds = new Set([...hot.overall, ...Object.values(hot.byBoard).flat()])
  return {
    account: { id: account.id, name: shownName(account) },
    posts: notes.map(present),
    likedPosts: markedBy(campus, account.id, 'like'),
    savedPosts: markedBy(campus, account.id, 'save'),
    hotPosts: readable.filter(({ id }) => hotIds.has(id)).map(present),
    hotLists: hot,
    feedToken: page > 1 && feedToken ? feedToken : keepOrder(campus, order),
    features,
    alumniProfiles: alumniOf(campus, notes),
    page,
    hasMore: order.length > from + limit,
  }
}

interface Paging {
  page?: number
  limit?: number
  feedToken?: string
}

function hotLists(readable: NoteEntity[], reactions: Reactions, now: number) {
  // A save alone doesn't bring a note into the hot lists, though it counts for its place there.
  // One's own pending notes stay out.
  const isTalkedAbout = ({ id, data }: NoteEntity) =>
    data.status === 'visible' && (reactions.likes.has(id) || reactions.comments.has(id))
  const sorted = hottest(readable.filter(isTalkedAbout), reactions, now)
  const first = (count: number, notes: NoteEntity[]) => notes.slice(0, count).map(({ id }) => id)
  const ofBoard = (board: string) => sorted.filter(({ data }) => data.board === board)
  return {
    overall: first(10, sorted),
    byBoard: Object.fromEntries(COMMUNITY_BOARDS.map((board) => [board, first(3, ofBoard(board))])),
  }
}

export function alumniOf(campus: Campus, notes: NoteEntity[]) {
  // One entry for each alumni id; if several notes share it, the name comes from the last of them.
  const profiles = new Map(
    notes.flatMap(({ ownerId, data: { alumniId } }) =>
      alumniId ? [[alumniId, shownName(campus.accounts.get(ownerId))] as const] : [],
    ),
  )
  return [...profiles].map(([id, name]) => ({ id, name }))
}

const threadsOnPage = 10

/** One page of whole threads, the one that was last answered first, so that a new comment is on the first page. */
export function readComments(campus: Campus, account: Account, note: NoteEntity, page: number) {
  const threads = new Map<string, CommentEntity[]>()
  for (const comment of campus.ofKind('comment')) {
    if (comment.data.postId !== note.id || !isCommentReadable(campus, account, comment)) continue
    // Replies name the top comment as their parent, so a thread holds together even if that
    // comment itself can't be read.
    const top = comment.data.parentId ?? comment.id
    threads.set(top, [...(threads.get(top) ?? []), comment])
  }
  // The last entry is the latest only once the thread is sorted by time, which the chain below
  // does first.
  const latest = (thread: CommentEntity[]) => thread.at(-1)!.createdAt
  // Sorting is stable, so the reversal decides between threads that were last answered at the same
  // time: the one met later comes first.
  const sorted = [...threads.values()]
    .map((thread) => thread.sort((one, other) => one.createdAt.localeCompare(other.createdAt)))
    .reverse()
    .sort((one, other) => latest(other).localeCompare(latest(one)))
  const from = (page - 1) * threadsOnPage
  // Gathered in one pass for all ids, instead of searching the relations again for each comment.
  // The account ids are kept, because a comment needs both their number and whether the reader is
  // among them.
  const likes = new Map<string, string[]>()
  for (const { kind, entityId, accountId } of campus.relations) {
    if (kind === 'like') likes.set(entityId, [...(likes.get(entityId) ?? []), accountId])
  }
  return {
    comments: sorted
      .slice(from, from + threadsOnPage)
      .flat()
      .map((comment) => presentComment(campus, account, comment, likes.get(comment.id) ?? [])),
    hasMore: sorted.length > from + threadsOnPage,
  }
}

/**
 * The same rule as for notes: authors also see their own comment while it is pending, and a
 * reviewer gets no exception here.
 */
export const isCommentReadable = (campus: Campus, account: Account, { ownerId, data }: CommentEntity) =>
  ownerId === account.id
    ? data.status !== 'hidden'
    : data.status === 'visible' && !areApart(campus, account.id, ownerId)

function presentComment(
  campus: Campus,
  account: Account,
  { id, ownerId, createdAt, data }: CommentEntity,
  likes: string[],
): CommunityComment {
  const author = campus.accounts.get(ownerId)
  // If the answered comment no longer exists, the reply is still shown, only without the name.
  const answered = campus.entities.get(data.replyToId ?? '')
  return {
    id,
    ...(data.parentId && { parentId: data.parentId }),
    ownerId,
    author: shownName(author),
    authorAvatar: author?.avatar,
    body: data.body,
    status: data.status === 'visible' ? 'visible' : 'pending',
    ...(answered && { replyToAuthor: shownName(campus.accounts.get(answered.ownerId)) }),
    liked: likes.includes(account.id),
    likes: likes.length,
    date: createdAt,
  }
}
