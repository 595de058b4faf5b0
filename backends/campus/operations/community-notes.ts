/*
 * Runs the life of a community note: drafts, posting, editing, deletion, view counts, the feed,
 * and pictures and videos. Posting and editing follow one path: check the fields, settle the
 * media, refuse blocked words, write the post, pass it to submitForReview, and only then delete
 * the draft it came from. Deletion records a verdict through decide before removing the note with
 * its comments and relations. Reads are made for the asking account, so what comes back can differ
 * from one reader to another.
 */
import { z } from 'zod'
import { COMMUNITY_BOARDS, type NoteContent } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { carriedNotes, isReviewed } from '../community/carried'
import { keepMedia, keepVideo, pictureAddresses, readPicture, readVideo } from '../community/media'
import {
  countReactions,
  features,
  isReadable,
  markedBy,
  presentNote,
  readComments,
  readFeed,
} from '../community/notes'
import { areApart, isReviewer } from '../community/people'
import type { NoteEntity, StoredDraft } from '../community/records'
import { selection } from '../community/selection'
import { checkUndecided, decide } from '../governance/decisions'
import { checkReason, checkViolation } from '../governance/reasons'
import { refuseBlockedWords, submitForReview } from '../governance/submissions'
import { command, FileAnswer, type OperationsModule, route } from '../operations'

const certified = { certified: true }
const page = z.coerce.number<number>().int().min(1).optional()
/**
 * Binary megabyte: the video limit of 50 * megabyte comes to 52,428,800 bytes.
 */
const megabyte = 2 ** 20

const content = {
  title: z.string().max(80),
  body: z.string().max(1000),
  board: z.string().refine((board) => COMMUNITY_BOARDS.some((one) => one === board)),
  images: z.array(z.string().max(4_000_000)).max(9),
  videoId: z.string().nullable(),
}

const alumniBoards = ['校友升学', '校友就业']

/**
 * Titles and bodies made of spaces count as missing. The alumni boards need an alumniId, which
 * post.create does not pass, so posting to them here works only when editing a post that already
 * carries one.
 */
function checkComplete({ title, body, board }: NoteContent, alumniId?: string) {
  if (!title.trim() || !body.trim()) fail(400, 'INCOMPLETE_NOTE', '请填写标题和正文。')
  if (alumniBoards.includes(board) && !alumniId) fail(400, 'ALUMNI_BOARD', '这个分区只收录校友的分享。')
}

function ownOf<Kind extends 'post' | 'draft'>(campus: Campus, account: Account, id: string, kind: Kind) {
  const entity = campus.find(id, kind)
  // Someone else's entity answers 404 instead of a permission error, which keeps the id's
  // existence from the caller.
  return entity.ownerId === account.id ? entity : fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
}

/** A draft may have gone meanwhile; then there is nothing to take pictures from, and nothing to clear away. */
function draftOf(campus: Campus, account: Account, id = '') {
  const draft = campus.entities.get(id) as Entity<StoredDraft> | undefined
  return draft?.kind === 'draft' && draft.ownerId === account.id ? draft : undefined
}

function remove(campus: Campus, note: NoteEntity) {
  // The ids are gathered first because the relations filter needs them all: a note with two
  // comments gives a set of three, and likes on the comments go along with marks on the note.
  const gone = new Set([note.id])
  for (const { id, data } of campus.ofKind('comment')) if (data.postId === note.id) gone.add(id)
  for (const id of gone) campus.entities.delete(id)
  campus.relations = campus.relations.filter(({ entityId }) => !gone.has(entityId))
}

export const commands: OperationsModule['commands'] = {
  'post.create': command(
    z.object({ ...content, draftId: z.string().optional() }),
    ({ campus, account, input: { draftId, ...words } }) => {
      checkComplete(words)
      const draft = draftOf(campus, account, draftId)
      // Fields returned by keepMedia come last and replace the raw ones in words. The draft is
      // handed over as a place the pictures may come from.
      const note = { ...words, ...keepMedia(campus, account, words, [draft]) }
      // Checked before create, so a refusal leaves no new post and the draft is still there to
      // return to.
      refuseBlockedWords(campus, account, note)
      const entity = campus.create('post', account.id, { ...note, status: 'pending', views: 0 })
      submitForReview(campus, entity)
      if (draft) campus.entities.delete(draft.id)
      return { id: entity.id }
    },
    { certified: true, speaks: true },
  ),
  'post.update': command(
    z.object({ ...content, id: z.string(), version: z.number(), draftId: z.string().optional() }),
    ({ campus, account, input: { id, version, draftId, ...words } }) => {
      const note = ownOf(campus, account, id, 'post')
      if (note.data.status === 'hidden') fail(409, 'NOTE_HIDDEN', '笔记已下架，可以在个人主页申诉。')
      checkComplete(words, note.data.alumniId)
      const draft = draftOf(campus, account, draftId)
      const next = { ...words, ...keepMedia(campus, account, words, [note, draft]) }
      // An empty change is made just for its version check, so an outdated edit is turned away
      // before refuseBlockedWords runs on it.
      if (version !== note.version) campus.change(note, {}, version)
      refuseBlockedWords(campus, account, { ...next, sourcePostId: id, sourceVersion: version })
      // Read before the change, since afterwards the note holds the new media. submitForReview
      // gets the former media if the post was visible, and undefined otherwise.
      const { status, images, videoId } = note.data
      campus.change(note, { ...next, editedAt: campus.clock.iso() }, version)
      submitForReview(campus, note, status === 'visible' ? { images, videoId } : undefined)
      if (draft) campus.entities.delete(draft.id)
      return { id }
    },
    { certified: true, speaks: true },
  ),
  'post.delete': command(
    z.object({
      id: z.string(),
      expectedVersion: z.number().optional(),
      deletionPurpose: z.enum(['violation', 'maintenance']).optional(),
      reason: z.string().max(1000).optional(),
      ...selection,
    }),
    ({ campus, account, input }) => {
      const { id, expectedVersion, deletionPurpose, reason = '', ...tags } = input
      const note = campus.find(id, 'post')
      const isMaintenance = deletionPurpose === 'maintenance'
      // Authors delete their own notes without having to give a reason, version or tags; the
      // checks below are for reviewers removing someone else's.
      if (note.ownerId !== account.id) {
        if (!isReviewer(account)) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
        checkReason(reason)
        if (expectedVersion !== undefined && expectedVersion !== note.version) {
          campus.change(note, {}, expectedVersion)
        }
        checkUndecided(campus, account, id)
        // Maintenance removals still need a reason, but no violation tags.
        if (!isMaintenance) checkViolation(tags)
      }
      const verdict = { action: 'post.delete', outcome: 'deleted' as const, reason, isMaintenance }
      // Comes before remove, so the verdict is made while the note and its comments still exist.
      decide(campus, note, { ...verdict, reviewerId: account.id, ...tags })
      remove(campus, note)
      return { id }
    },
    certified,
  ),
  'post.view': command(
    z.object({ id: z.string(), openId: z.string() }),
    ({ campus, account, input: { id, openId } }) => {
      const note = campus.findFor(account, id, 'post')
      const opened = campus.own('community views', () => new Set<string>())
      // An openId counts once for the campus, whichever note it came with, and the author's own
      // openings are not counted. Sending the same openId twice therefore raises views from 7 to
      // 8, not 9.
      if (note.ownerId !== account.id && !opened.has(openId)) {
        opened.add(openId)
        campus.changeAside(note, { views: note.data.views + 1 })
      }
      return { id, viewCount: note.data.views }
    },
  ),
  'draft.save': command(
    z.object({
      ...content,
      id: z.string().optional(),
      version: z.number().optional(),
      sourcePostId: z.string().optional(),
      sourceVersion: z.number().optional(),
    }),
    ({ campus, account, input: { id, version, ...words } }) => {
      const draft = id === undefined ? undefined : ownOf(campus, account, id, 'draft')
      const source = campus.entities.get(words.sourcePostId ?? '') as NoteEntity | undefined
      // Media may be taken from the source post only if the drafter owns it; someone else's post
      // is simply not offered as a source.
      const isOwn = source?.kind === 'post' && source.ownerId === account.id
      const next = { ...words, ...keepMedia(campus, account, words, [draft, isOwn ? source : undefined]) }
      // Undefined is how other calls leave the version out, so a missing one is sent as 0 to keep
      // the comparison in force.
      const saved = draft
        ? campus.change(draft, next, version ?? 0)
        : campus.create('draft', account.id, next)
      return { id: saved.id }
    },
    certified,
  ),
  'draft.delete': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      campus.entities.delete(ownOf(campus, account, id, 'draft').id)
      return { id }
    },
    certified,
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/community/feed': route({
    query: z.object({
      board: z.string().optional(),
      q: z.string().optional(),
      sort: z.enum(['recommended', 'newest']).optional(),
      view: z.enum(['', 'mine', 'saved', 'liked', 'following']).optional(),
      author: z.string().optional(),
      alumni: z.string().optional(),
      alumniFollowing: z.enum(['0', '1']).optional(),
      surface: z.enum(['community', 'home']).optional(),
      page,
      limit: z.coerce.number<number>().int().min(1).max(50).optional(),
      feedToken: z.string().optional(),
    }),
    run: ({ campus, account, query }) => readFeed(campus, account, query),
  }),
  'GET /api/community/posts/:id': route({
    query: z.object({ page }),
    run({ campus, account, params, query: { page = 1 } }) {
      const note = campus.find(params.id!, 'post')
      if (!isReadable(campus, account, note)) return fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      const { comments, hasMore } = readComments(campus, account, note, page)
      return {
        post: { ...presentNote(campus, account, note, countReactions(campus)), comments },
        liked: markedBy(campus, account.id, 'like').includes(note.id),
        saved: markedBy(campus, account.id, 'save').includes(note.id),
        commentsHasMore: hasMore,
        commentPage: page,
        features,
      }
    },
  }),
  'GET /api/community/posts/:id/images/:picture': route({
    run: ({ campus, account, params }) => readPicture(campus, account, params.id, params.picture),
  }),
  'POST /api/community/videos': route({
    upload: { types: ['video/mp4', 'video/webm'], limit: 50 * megabyte },
    certified: true,
    async run({ campus, account, body }) {
      // The upload limit bounds the size from above only, so an empty file has to be caught here.
      if (body.size === 0) fail(400, 'EMPTY_VIDEO', '视频不能为空且不能超过50MB。')
      const file = new FileAnswer(new Uint8Array(await body.arrayBuffer()), body.type)
      return { id: keepVideo(campus, account.id, file) }
    },
  }),
  'GET /api/community/videos/:id': route({
    run: ({ campus, account, params }) => readVideo(campus, account, params.id),
  }),
}

export const visible: OperationsModule['visible'] = {
  post: {
    // A post that is not visible, or whose author is apart from the reader, is still delivered
    // when isReviewed accepts the account and scope.
    to: ({ ownerId, data }, { campus, account, scope }) =>
      (data.status === 'visible' && !areApart(campus, account.id, ownerId)) || isReviewed(account, scope),
    view: (note) => {
      const { title, body, board, status } = note.data
      return { title, body, board, images: pictureAddresses(note), status }
    },
    carried: carriedNotes,
  },
  draft: { scopes: [] },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  // A hidden note leads to the appeals panel, where its takedown can be contested; in other states
  // the link opens the note itself.
  post: ({ id, data }) =>
    data.status === 'hidden' ? '/v2/me?panel=appeals' : `/v2/community?item=${encodeURIComponent(id)}`,
}
