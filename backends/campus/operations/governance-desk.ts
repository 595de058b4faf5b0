/*
 * Serves the desk where staff go through notes and comments, the decisions taken on them and the
 * stored versions of their text, and where reviewers correct the reason behind a decision. Stored
 * contentDecision entities feed most of it: the queue takes histories and deleted notes from them,
 * while the record list and the CSV present one filtered selection. Pictures and videos are
 * addressed through the record or version they belong to. The single command relabels a decision
 * under a revision check, and the lists pick that up because they are worked out afresh for each
 * request. An event stream passes governance events to open desks.
 */
import { Readable } from 'node:stream'
import { z } from 'zod'
import {
  type ContentVersion,
  GOVERNANCE_SCOPES,
  MODERATION_DISPOSITIONS,
  type ModerationQueueItem,
  type ModerationRecord,
  type ModerationRecordQuery,
} from '../../../contracts/moderation'
import { beijingTime } from '../../core/clock'
import { csvOf } from '../../core/csv'
import { fail } from '../../core/refusal'
import type { Campus, Entity, Role } from '../campus'
import { pictureAddresses, videoFile } from '../community/media'
import { shownName } from '../community/people'
import type { CommentEntity, NoteEntity, StoredDecision } from '../community/records'
import { selection } from '../community/selection'
import { rememberShown } from '../governance/decisions'
import { pictureFile } from '../governance/pictures'
import { checkReason, checkViolation, reasonTaxonomy } from '../governance/reasons'
import { forgetGovernance, governance, type StoredVersion, tellDesks } from '../governance/state'
import { finishAnalyses } from '../governance/submissions'
import { versionsOf } from '../governance/versions'
import { command, FileAnswer, type OperationsModule, route } from '../operations'

/**
 * Enough for every read route below, while the command that changes a label asks for the narrower
 * reviewers.
 */
const staff = { roles: ['operator', 'reviewer', 'superadmin'] as Role[] }
const reviewers = { roles: ['reviewer', 'superadmin'] as Role[] }
/**
 * Query values arrive as text, so the page is coerced to a number first. Zero, negatives and
 * fractions are refused, and a missing page stays undefined for each route to default to 1.
 */
const page = z.coerce.number<number>().int().min(1).optional()
const disposition = z.enum(['violation', 'approved', 'restored', 'maintenance', 'author_deleted'])
const rowsOnPage = 20
const recordsOnPage = 50

type Decision = Entity<StoredDecision>

/**
 * Compares the timestamps as text, which gives time order as long as they share one ISO format in
 * UTC. The arguments are swapped in the comparison, so sorting puts the latest first.
 */
const newest = (one: { createdAt: string }, other: { createdAt: string }) =>
  other.createdAt.localeCompare(one.createdAt)

/** What people decided, by what they decided on, the latest first. */
function decisionsByTarget(campus: Campus) {
  const byTarget = new Map<string, Decision[]>()
  for (const decision of campus.ofKind('contentDecision')) {
    const { targetId } = decision.data
    // Each decision goes in front of those already collected for its target. The lists are
    // therefore latest first only if ofKind yields the oldest first, and queue relies on that when
    // it takes the first entry as the last word on a target.
    byTarget.set(targetId, [decision, ...(byTarget.get(targetId) ?? [])])
  }
  return byTarget
}

/**
 * Has to match the record routes below, which serve the images and video behind the addresses
 * queue builds with it.
 */
const recordAddress = (id: string) => `/api/admin/community/moderation-records/${id}`

/** Notes and comments, with the notes that are deleted and stand in a record alone. */
function queue(campus: Campus) {
  // Grouped once for the whole queue, so that histories, deleted notes and the unlabeled test look
  // decisions up by target instead of scanning them all for each item.
  const decisions = decisionsByTarget(campus)
  const nameOf = (id: string) => shownName(campus.accounts.get(id))
  const comments = campus.ofKind('comment')
  // Decisions without a reviewerId are dropped before the cut to ten, so they take no place away
  // from those a reviewer made.
  const historyOf = (targetId: string) =>
    (decisions.get(targetId) ?? [])
      .filter(({ data }) => data.reviewerId)
      .slice(0, 10)
      .map(({ id, createdAt, data }) => ({ id, createdAt, action: data.action, reason: data.reason }))

  // The videoUrl key exists only for a note with a video; the spread adds nothing otherwise. The
  // id is encoded because it becomes part of a path.
  const ofNote = (note: NoteEntity): ModerationQueueItem => ({
    id: note.id,
    kind: 'post',
    title: note.data.title,
    body: note.data.body,
    author: nameOf(note.ownerId),
    status: note.data.status,
    version: note.version,
    createdAt: note.createdAt,
    history: historyOf(note.id),
    images: pictureAddresses(note),
    ...(note.data.videoId && { videoUrl: `/api/community/videos/${encodeURIComponent(note.data.videoId)}` }),
  })
  const ofComment = (comment: CommentEntity): ModerationQueueItem => {
    // The note may be gone while its comment remains, so its title and excerpt can be undefined.
    const note = campus.entities.get(comment.data.postId) as NoteEntity | undefined
    // Other comments under the same note, without the comment itself. With no note there is no id
    // to match and the list stays empty. The item shows the last three in store order: of five
    // others, the third to the fifth.
    const beside = comments.filter(({ id, data }) => data.postId === note?.id && id !== comment.id)
    return {
      id: comment.id,
      kind: 'comment',
      title: comment.data.body.slice(0, 40),
      body: comment.data.body,
      author: nameOf(comment.ownerId),
      status: comment.data.status,
      version: comment.version,
      createdAt: comment.createdAt,
      postTitle: note?.data.title,
      postExcerpt: note?.data.body.slice(0, 120),
      neighborComments: beside.slice(-3).map(({ id, data }) => ({ id, body: data.body })),
      history: historyOf(comment.id),
    }
  }
  // Only the latest decision on a target counts, so an older deletion followed by another outcome
  // is ignored. The target must also be gone from the entities, otherwise a deleted note that is
  // still stored would be listed twice, here and through ofNote.
  const deleted = [...decisions.values()].flatMap(([last]) =>
    last?.data.outcome === 'deleted' && !campus.entities.has(last.data.targetId) ? last : [],
  )
  // Rebuilds the item from what the decision itself kept, since the note no longer exists. Its
  // pictures and video are addressed through the record for the same reason. The creation time is
  // borrowed from the last entry of versionsOf and is undefined when no version is left.
  const ofDeleted = ({ id, ownerId, data }: Decision): ModerationQueueItem => ({
    id: data.targetId,
    kind: 'post',
    title: data.title,
    body: data.body,
    author: nameOf(ownerId),
    status: 'deleted',
    version: data.targetVersion,
    createdAt: versionsOf(campus, data.targetId).at(-1)?.capturedAt,
    history: historyOf(data.targetId),
    images: (data.images ?? []).map((_, index) => `${recordAddress(id)}/images/${index}`),
    ...(data.videoId && { videoUrl: `${recordAddress(id)}/video` }),
  })
  // One decision at revision 0 is enough, even if others on the same target are labeled. A target
  // nobody has decided on does not count as unlabeled.
  const isUnlabeled = ({ id }: ModerationQueueItem) =>
    decisions.get(id)?.some(({ data }) => data.labelRevision === 0) ?? false
  // The test is returned beside the items because it closes over the grouped decisions, which are
  // not part of an item.
  return {
    items: [...campus.ofKind('post').map(ofNote), ...comments.map(ofComment), ...deleted.map(ofDeleted)],
    isUnlabeled,
  }
}

/** What was deleted last comes first, however old its words are. */
const orderOf = ({ status, createdAt = '', history }: ModerationQueueItem) =>
  (status === 'deleted' && history?.[0]?.createdAt) || createdAt

/**
 * A decision starts to count as a record with its first label revision. At revision 0 it stays out
 * of the record list and the CSV, and the queue's unlabeled filter finds it instead.
 */
const isRecord = ({ data }: Decision) => data.labelRevision > 0

/** Days are those of the campus. */
const beginOf = (day: string) => new Date(`${day}T00:00:00+08:00`).toISOString()
/**
 * The end is exclusive: the first moment of the following day. A campus day runs from 16:00 UTC of
 * the day before to 16:00 UTC of its own, and the offset is fixed, so adding 24 hours is exact.
 */
const endOf = (day: string) => new Date(Date.parse(`${day}T00:00:00+08:00`) + 86_400_000).toISOString()

/**
 * Shared by the record list and the CSV, so both select and order alike. Filters that are not
 * given let everything through, and those given must all hold. The day limits are compared as ISO
 * text in UTC, which is why beginOf and endOf convert them first.
 */
function recordsFor(campus: Campus, query: ModerationRecordQuery) {
  const { targetId, reasonTag, q = '', disposition: kind, from, to } = query
  const words = q.trim().toLocaleLowerCase()
  // The filter makes a new array, so the sort that follows does not reorder anything the campus
  // holds.
  return campus
    .ofKind('contentDecision')
    .filter(
      (decision) =>
        isRecord(decision) &&
        (!targetId || decision.data.targetId === targetId) &&
        (!reasonTag || (decision.data.reasonTags ?? []).includes(reasonTag)) &&
        (!kind || decision.data.disposition === kind) &&
        (!from || decision.createdAt >= beginOf(from)) &&
        (!to || decision.createdAt < endOf(to)) &&
        decision.data.reason.toLocaleLowerCase().includes(words),
    )
    .sort(newest)
}

/**
 * The record and its source decision are one entity, so both ids are the same. Label fields that
 * were not filled in get blank defaults. Only the last twenty revisions are given, newest first;
 * slice copies them, so reverse leaves the stored order alone.
 */
const presentRecord = ({ id, createdAt, data }: Decision): ModerationRecord => ({
  id,
  targetId: data.targetId,
  sourceAuditId: id,
  createdAt,
  sourceAction: data.action,
  disposition: data.disposition,
  contentVersion: data.targetVersion,
  labelRevision: data.labelRevision,
  reasonTags: data.reasonTags ?? [],
  primaryReasonTag: data.primaryReasonTag ?? '',
  reasonDetail: data.reasonDetail ?? '',
  reasonTaxonomyVersion: data.reasonTaxonomyVersion ?? '',
  reasonText: data.reason,
  snapshotVerified: data.body !== '',
  snapshot: { title: data.title, body: data.body },
  mediaCount: data.images?.length ?? 0,
  hasVideo: Boolean(data.videoId),
  originalReasonText: data.originalReason,
  revisions: data.revisions.slice(-20).reverse(),
})

/**
 * The order here has to match recordRow cell by cell, because nothing but position ties a value to
 * its heading.
 */
const recordColumns = [
  '记录编号',
  '内容编号',
  '时间（UTC+8）',
  '处理类型',
  '原因标签',
  '处理原因',
  '内容版本',
  '标题',
  '正文',
]
const labelOf = new Map(reasonTaxonomy.entries.map(({ code, label }) => [code, label]))

/**
 * A tag that the present taxonomy does not know is written as its bare code, so older records can
 * still be exported.
 */
const recordRow = (record: ModerationRecord) => [
  record.id,
  record.targetId,
  beijingTime(record.createdAt),
  MODERATION_DISPOSITIONS[record.disposition],
  record.reasonTags.map((tag) => labelOf.get(tag) ?? tag).join('、'),
  record.reasonText,
  record.contentVersion,
  record.snapshot.title,
  record.snapshot.body,
]

const versionAddress = (id: string) => `/api/admin/community/content-versions/${id}`

/**
 * Pictures are replaced by addresses that carry their place in the stored list. The image route
 * looks them up by that same index, so the list must keep its order.
 */
const presentVersion = (version: StoredVersion): ContentVersion => ({
  id: version.id,
  contentRevision: version.revision,
  capturedAt: version.capturedAt,
  source: version.source,
  title: version.title,
  board: version.board,
  body: version.body,
  images: version.images.map((_, index) => ({
    index,
    url: `${versionAddress(version.id)}/images/${index}`,
  })),
  unavailableImageCount: 0,
  ...(version.videoId && { videoUrl: `${versionAddress(version.id)}/video` }),
  unavailableVideo: false,
})

const versionsOnPage = 10
/**
 * Used by the list and the CSV alike. The CSV accepts a page but ignores it and exports all that
 * match.
 */
const recordQuery = z.object({
  targetId: z.string().optional(),
  page,
  reasonTag: z.string().optional(),
  q: z.string().max(100).optional(),
  disposition: z.union([z.literal(''), disposition]).optional(),
  from: z.string().optional(),
  to: z.string().optional(),
})

/**
 * The id defaults to a blank because a route parameter may be undefined by type. An unknown id
 * ends in a 404 before any media is looked up.
 */
const versionOf = (campus: Campus, id = '') =>
  governance(campus).versions.get(id) ?? fail(404, 'NOT_FOUND', '原稿不存在或已过期。')

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/community/moderation': route({
    ...staff,
    query: z.object({
      status: z.enum(['all', 'pending', 'visible', 'hidden', 'deleted']).optional(),
      kind: z.enum(['all', 'post', 'comment']).optional(),
      q: z.string().max(200).optional(),
      author: z.string().max(100).optional(),
      page,
      unlabeled: z.enum(['true', 'false']).optional(),
    }),
    run({ campus, account, query }) {
      // Without a status the desk shows what is pending. Searches are trimmed and lowercased on
      // both sides, and a blank one matches every item.
      const { status = 'pending', kind = 'all', q = '', author = '', page: number = 1, unlabeled } = query
      const words = q.trim().toLocaleLowerCase()
      const name = author.trim().toLocaleLowerCase()
      const { items, isUnlabeled } = queue(campus)
      // Filtering and sorting cover the whole queue before the page is cut, so the total counts
      // all matches. The line break joining title and body keeps a word from matching across the
      // two.
      const found = items
        .filter(
          (item) =>
            (status === 'all' || item.status === status) &&
            (kind === 'all' || item.kind === kind) &&
            `${item.title}\n${item.body}`.toLocaleLowerCase().includes(words) &&
            item.author.toLocaleLowerCase().includes(name) &&
            (unlabeled !== 'true' || isUnlabeled(item)),
        )
        .sort((one, other) => orderOf(other).localeCompare(orderOf(one)))
      // Whoever has waited longest comes first.
      if (status === 'pending') found.reverse()
      // Page 3 starts at index 40 and holds up to index 59, and there is more only from the 61st
      // match on. A page past the end is empty but still reports the total.
      const from = (number - 1) * rowsOnPage
      const rows = found.slice(from, from + rowsOnPage)
      // Only the rows on this page are remembered for the account, not every match.
      for (const { id } of rows) rememberShown(campus, account, id)
      return { items: rows, total: found.length, hasMore: found.length > from + rowsOnPage }
    },
  }),
  'GET /api/admin/community/events': route({
    ...staff,
    run({ campus, header }) {
      header('content-type', 'text/event-stream')
      // Data is pushed when events happen, so there is nothing to do on read. The empty method
      // must stay, because a Readable without one fails as soon as it is read.
      const stream = new Readable({ read() {} })
      // The blank line ends an event in the event-stream format. JSON.stringify escapes line
      // breaks inside strings, so the data fits on one line.
      const say = (event: string, data: object) =>
        stream.push(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`)
      // Sent before subscribing, so the first thing a new connection gets is the full list of
      // scopes, ahead of any change.
      say('reset', { scopes: GOVERNANCE_SCOPES })
      const stop = campus.subscribe((event, data) => event === 'governance' && say('change', data))
      // Without this the subscription would outlive the connection and go on pushing into a closed
      // stream.
      stream.on('close', stop)
      return stream
    },
  }),
  'GET /api/admin/community/moderation-records': route({
    ...staff,
    query: recordQuery,
    run({ campus, query }) {
      const all = recordsFor(campus, query)
      const from = ((query.page ?? 1) - 1) * recordsOnPage
      // Cut first and presented afterwards, so only the rows on the page are built.
      const items = all.slice(from, from + recordsOnPage).map(presentRecord)
      return { items, total: all.length, hasMore: all.length > from + recordsOnPage }
    },
  }),
  'GET /api/admin/community/moderation-records.csv': route({
    ...staff,
    query: recordQuery,
    run({ campus, query }) {
      const rows = recordsFor(campus, query).map((decision) => recordRow(presentRecord(decision)))
      return new FileAnswer(csvOf(recordColumns, rows), 'text/csv; charset=utf-8', '审核记录-待核验.csv')
    },
  }),
  'GET /api/admin/community/moderation-records/:id/images/:index': route({
    ...staff,
    // The picture is found through the decision's own list, so the note need not exist any more.
    run: ({ campus, params }) =>
      pictureFile(campus, campus.find(params.id!, 'contentDecision').data.images?.[Number(params.index)]),
  }),
  'GET /api/admin/community/moderation-records/:id/video': route({
    ...staff,
    run: ({ campus, params }) =>
      videoFile(campus, campus.find(params.id!, 'contentDecision').data.videoId ?? ''),
  }),
  'GET /api/admin/community/content-versions': route({
    ...staff,
    query: z.object({ targetId: z.string(), before: z.string().optional() }),
    run({ campus, query: { targetId, before } }) {
      // Pages by revision instead of page number, so a version stored between two requests does
      // not shift the next page. This needs versionsOf to give the newest first.
      const older = versionsOf(campus, targetId).filter(
        ({ revision }) => !before || revision < Number(before),
      )
      const items = older.slice(0, versionsOnPage).map(presentVersion)
      const hasMore = older.length > versionsOnPage
      // With revisions 12 down to 1, the first page holds 12 to 3 and nextBefore is 3, so the next
      // holds 2 and 1. The last item is sure to exist, because hasMore means the page is full.
      return { items, hasMore, ...(hasMore && { nextBefore: String(items.at(-1)!.contentRevision) }) }
    },
  }),
  'GET /api/admin/community/content-versions/:id/images/:index': route({
    ...staff,
    run: ({ campus, params }) =>
      pictureFile(campus, versionOf(campus, params.id).images[Number(params.index)]),
  }),
  'GET /api/admin/community/content-versions/:id/video': route({
    ...staff,
    run: ({ campus, params }) => videoFile(campus, versionOf(campus, params.id).videoId ?? ''),
  }),
}

export const commands: OperationsModule['commands'] = {
  'content.reason.update': command(
    z.object({
      id: z.string(),
      labelRecordId: z.string().optional(),
      sourceAuditId: z.string(),
      disposition,
      expectedLabelRevision: z.number(),
      reason: z.string().max(2000),
      changeNote: z.string().max(1000),
      ...selection,
    }),
    ({ campus, input }) => {
      const decision = campus.find(input.sourceAuditId, 'contentDecision')
      const { data } = decision
      const { disposition: kind, reason, changeNote, primaryReasonTag, reasonTags, reasonDetail } = input
      // The caller names both the content and the decision, and they must belong together. The
      // checks from here on rely on fail not returning, since nothing else stops the change below.
      if (data.targetId !== input.id) fail(404, 'NOT_FOUND', '记录不存在。')
      if (data.disposition === 'author_deleted') {
        fail(409, 'AUTHOR_DELETED', '作者自己删除的内容没有处理原因。')
      }
      // Guards against overwriting someone else's edit. If two reviewers open revision 2, the
      // first save makes it 3, and the second, still expecting 2, is refused.
      if (data.labelRevision !== input.expectedLabelRevision) {
        fail(409, 'VERSION_CONFLICT', '这条记录刚刚有了新的修订，请核对后再保存。')
      }
      // Every correction needs a note, whereas the reason and its tags are checked only for a
      // violation.
      if (!changeNote.trim()) fail(400, 'REASON_REQUIRED', '请填写修订说明。')
      if (kind === 'violation') {
        checkReason(reason)
        checkViolation(input)
      }
      const tags = kind === 'violation' ? { primaryReasonTag, reasonTags, reasonDetail } : {}
      const labelRevision = data.labelRevision + 1
      const revision = { labelRevision, createdAt: campus.clock.iso(), reasonTags: reasonTags ?? [] }
      // Blank label fields come before the spread, so moving from a violation to another
      // disposition clears the old tags, while a violation puts its own in place. Swapping the two
      // would wipe the new tags. The revision is appended to a copy of the list.
      campus.changeAside(decision, {
        primaryReasonTag: '',
        reasonTags: [],
        reasonDetail: '',
        ...tags,
        reasonTaxonomyVersion: reasonTaxonomy.version,
        disposition: kind,
        reason,
        labelRevision,
        revisions: [...data.revisions, { ...revision, reasonText: reason, changeNote }],
      })
      // Comes after the change, so that a desk reloading on the notice finds the new revision.
      tellDesks(campus, 'review')
      return { id: decision.id }
    },
    reviewers,
  ),
}

export const due = finishAnalyses
export const forget = forgetGovernance
