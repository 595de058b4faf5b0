/*
 * Covers what surrounds a moderation verdict: reviewers judge content and submissions, and authors
 * appeal, publish or withdraw. A rejected submission can be appealed, and a reviewer's answer
 * makes it approved or rejected; an approved one becomes a post or an edit when its author
 * publishes it. Hidden content follows a second route, where canAppeal picks the decisions open to
 * appeal and content.appeal.resolve answers them. Verdicts go through decide, and expected
 * versions turn away requests based on outdated content.
 */
import { z } from 'zod'
import type { ContentAppeal, RejectedSubmission } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity, Role } from '../campus'
import { hasMedia, pictureAddresses } from '../community/media'
import { isReviewer } from '../community/people'
import type {
  CommentEntity,
  NoteEntity,
  StoredAppeal,
  StoredDecision,
  SubmissionEntity,
} from '../community/records'
import { selection } from '../community/selection'
import { supersedeCase } from '../governance/cases'
import { checkUndecided, decide } from '../governance/decisions'
import { cancelJobs } from '../governance/jobs'
import { checkReason, checkViolation, reasonTaxonomy } from '../governance/reasons'
import { count } from '../governance/submissions'
import { captureVersion } from '../governance/versions'
import { command, type OperationsModule, route } from '../operations'

const certified = { certified: true }
const reviewers = { roles: ['reviewer', 'superadmin'] as Role[] }
const page = z.coerce.number<number>().int().min(1).optional()
const pageSize = 20

const decision = { id: z.string(), expectedVersion: z.number(), reason: z.string().max(2000) }
const outcome = z.enum(['upheld', 'overturned'])

function pageOf<Value>(all: Value[], number = 1) {
  // Page 2 starts at index 20 and ends before 40; hasMore asks whether anything lies beyond that,
  // so exactly 40 rows give false.
  const from = (number - 1) * pageSize
  return { rows: all.slice(from, from + pageSize), hasMore: all.length > from + pageSize }
}

const newest = (one: Entity<object>, other: Entity<object>) => other.createdAt.localeCompare(one.createdAt)

function ownSubmission(campus: Campus, account: Account, id: string) {
  const submission = campus.find(id, 'submission')
  return submission.ownerId === account.id ? submission : fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
}

type Status = SubmissionEntity['data']['status']
const refuseStatus = () => fail(409, 'STATUS_CHANGED', '处理状态已经变化，请刷新后再试。')

function checkStatus(submission: SubmissionEntity, ...allowed: Status[]) {
  if (!allowed.includes(submission.data.status)) refuseStatus()
}

/**
 * The blocked words that matched are added only for reviewers; authors get the reason code without
 * them. videoUrl is left out altogether if there is no video.
 */
function presentSubmission(submission: SubmissionEntity, review: boolean): RejectedSubmission {
  const { id, version, data } = submission
  return {
    id,
    version,
    title: data.title,
    body: data.body,
    images: pictureAddresses(submission),
    ...(data.videoId && { videoUrl: `/api/community/videos/${encodeURIComponent(data.videoId)}` }),
    status: data.status,
    sourcePostId: data.sourcePostId,
    reviewReason: data.reviewReason,
    appealReason: data.appealReason,
    reasonCode: 'BLOCKED_TERM_MATCH',
    ...(review && { matches: data.matches.map((word) => ({ word })) }),
    hasMedia: hasMedia(data),
  }
}

function presentAppeal(campus: Campus, { id, version, data }: Entity<StoredAppeal>): ContentAppeal {
  // Title and body come from the decision, not from the content as it stands now, so the appeal
  // shows the text that was judged.
  const { title, body, reason, targetVersion } = campus.find(data.decisionId, 'contentDecision').data
  const { status, reviewReason } = data
  return {
    id,
    version,
    title,
    status,
    reason: data.reason,
    reviewReason,
    originalReason: reason,
    snapshot: { title, body },
    targetVersion,
  }
}

/** Content that was taken down and is still down. An appeal can be made once: its answer is final. */
function canAppeal(campus: Campus, { id, data }: Entity<StoredDecision>) {
  const isDown = campus.entities.get(data.targetId)?.data.status === 'hidden'
  const decisions = campus.ofKind('contentDecision').filter((one) => one.data.targetId === data.targetId)
  const isAppealed = campus.ofKind('contentAppeal').some((one) => one.data.decisionId === id)
  const isAnswer = data.action === 'content.appeal.resolve'
  // Only the latest decision on the target counts. If it was hidden, restored and hidden again,
  // the third decision can be appealed and the first cannot. This relies on ofKind returning
  // decisions in the order they were made.
  return data.outcome === 'hidden' && !isAnswer && isDown && decisions.at(-1)?.id === id && !isAppealed
}

const ownDecisions = (campus: Campus, account: Account) =>
  campus.ofKind('contentDecision').filter((one) => one.ownerId === account.id && canAppeal(campus, one))

export const commands: OperationsModule['commands'] = {
  'content.review': command(
    z.object({ ...decision, status: z.enum(['visible', 'hidden']), ...selection }),
    ({ campus, account, input: { id, expectedVersion, status, reason, ...tags } }) => {
      const target = campus.entities.get(id) as NoteEntity | CommentEntity | undefined
      // The cast proves nothing, since the id could belong to any entity; the kind is checked
      // before the data is used.
      if (!target || !['post', 'comment'].includes(target.kind)) {
        return fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      }
      if (target.version !== expectedVersion) campus.change<object>(target, {}, expectedVersion)
      if (target.data.status === status) refuseStatus()
      checkUndecided(campus, account, id)
      // Hiding or restoring needs a reason, while letting a pending post or comment through does
      // not.
      if (status === 'hidden' || target.data.status === 'hidden') checkReason(reason)
      if (status === 'hidden') checkViolation(tags)
      const verdict = { action: 'content.review', outcome: status, reason, reviewerId: account.id }
      decide(campus, target, { ...verdict, ...tags })
      return { id }
    },
    reviewers,
  ),
  'submission.review': command(
    z.object({ ...decision, outcome, mediaReviewed: z.boolean(), ...selection }),
    ({ campus, account, input }) => {
      const { id, expectedVersion, outcome: result, mediaReviewed, reason, ...tags } = input
      const submission = campus.find(id, 'submission')
      checkStatus(submission, 'rejected', 'appealed')
      checkReason(reason)
      // The reviewer has to confirm having looked at the pictures and video before either outcome
      // is accepted.
      if (hasMedia(submission.data) && !mediaReviewed) {
        fail(400, 'MEDIA_NOT_REVIEWED', '请先查看全部投稿媒体。')
      }
      // Upheld means the rejection stands, so tags are needed and the outcome is rejected;
      // overturned gives approved, after which the author can publish.
      if (result === 'upheld') checkViolation(tags)
      // Stores the reason and checks the version ahead of decide, so an outdated request records
      // no verdict.
      campus.change(submission, { reviewReason: reason }, expectedVersion)
      const outcome = result === 'upheld' ? 'rejected' : 'approved'
      const verdict = { action: 'submission.review', outcome, reason, reviewerId: account.id } as const
      decide(campus, submission, { ...verdict, ...tags })
      return { id }
    },
    reviewers,
  ),
  'submission.appeal': command(
    z.object(decision),
    ({ campus, account, input: { id, expectedVersion, reason } }) => {
      const submission = ownSubmission(campus, account, id)
      // An appealed submission fails this check, so a second appeal cannot be sent while the first
      // is waiting.
      checkStatus(submission, 'rejected')
      checkReason(reason)
      campus.change(submission, { status: 'appealed', appealReason: reason }, expectedVersion)
      return { id }
    },
    certified,
  ),
  'submission.publish': command(
    z.object(decision),
    ({ campus, account, input: { id, expectedVersion } }) => {
      const submission = ownSubmission(campus, account, id)
      checkStatus(submission, 'approved')
      publish(campus, submission, expectedVersion)
      return { id }
    },
    { certified: true, speaks: true },
  ),
  'submission.withdraw': command(
    z.object(decision),
    ({ campus, account, input: { id, expectedVersion } }) => {
      const submission = ownSubmission(campus, account, id)
      // Published and withdrawn submissions are not in this list, so withdrawing cannot undo a
      // publication.
      checkStatus(submission, 'rejected', 'appealed', 'approved')
      campus.change(submission, { status: 'withdrawn' }, expectedVersion)
      return { id }
    },
    certified,
  ),
  'content.appeal': command(
    z.object({ decisionId: z.string(), reason: z.string().max(2000) }),
    ({ campus, account, input: { decisionId, reason } }) => {
      // Looking in the caller's own list covers several cases at once: another author's decision,
      // one already appealed and one replaced by a later decision all get the same conflict
      // answer.
      if (!ownDecisions(campus, account).some(({ id }) => id === decisionId)) refuseStatus()
      checkReason(reason)
      return { id: campus.create('contentAppeal', account.id, { decisionId, reason, status: 'pending' }).id }
    },
    certified,
  ),
  'content.appeal.resolve': command(
    z.object({ ...decision, expectedTargetVersion: z.number(), outcome, ...selection }),
    ({ campus, account, input }) => {
      const { id, expectedVersion, expectedTargetVersion, outcome: result, reason, ...tags } = input
      const appeal = campus.find(id, 'contentAppeal')
      if (appeal.data.status !== 'pending') refuseStatus()
      checkReason(reason)
      const { targetId } = campus.find(appeal.data.decisionId, 'contentDecision').data
      const target = campus.find(targetId) as NoteEntity | CommentEntity
      // Content edited since the reviewer opened the appeal is refused before anything is written.
      if (target.version !== expectedTargetVersion) campus.change<object>(target, {}, expectedTargetVersion)
      if (result === 'upheld') checkViolation(tags)
      // Here upheld refers to the takedown: the appeal is denied and the target stays hidden,
      // whereas overturned accepts the appeal and makes it visible.
      const status = result === 'upheld' ? 'denied' : 'accepted'
      campus.change(appeal, { status, reviewReason: reason }, expectedVersion)
      const outcome = result === 'upheld' ? 'hidden' : 'visible'
      const verdict = { action: 'content.appeal.resolve', outcome, reason, reviewerId: account.id } as const
      decide(campus, target, { ...verdict, ...tags })
      return { id }
    },
    reviewers,
  ),
}

/** The text goes out as it was reviewed; an edit never overwrites words that are newer than it. */
function publish(campus: Campus, submission: SubmissionEntity, expectedVersion: number) {
  const { title, body, board, images, videoId, sourcePostId, sourceVersion } = submission.data
  const words = { title, body, board, images, videoId }
  // Without this early check, an outdated submission would be noticed only at the last line, after
  // the post had been written.
  if (expectedVersion !== submission.version) campus.change(submission, {}, expectedVersion)
  if (sourcePostId) {
    const note = campus.find(sourcePostId, 'post')
    // A post taken down in the meantime cannot be brought back by publishing an earlier edit of
    // it.
    if (note.data.status === 'hidden') refuseStatus()
    // sourceVersion is the post version the edit was based on; if the post has moved from 3 to 4
    // since, the change is refused.
    campus.change(note, { ...words, editedAt: campus.clock.iso() }, sourceVersion)
    campus.changeAside(note, { status: 'visible' })
    // The approved text settles the post, so its case and jobs are ended before the new version is
    // captured.
    supersedeCase(campus, note.id)
    cancelJobs(campus, note.id, 'subject_changed_or_human_resolved')
    keepPublished(campus, note, 'edit')
  } else {
    // Created as visible and not passed to submitForReview, because a reviewer has approved this
    // text already.
    const note = campus.create('post', submission.ownerId, { ...words, status: 'visible', views: 0 })
    keepPublished(campus, note, 'creation')
  }
  campus.change(submission, { status: 'published' }, expectedVersion)
}

const keepPublished = (campus: Campus, note: NoteEntity, source: 'creation' | 'edit') =>
  count(campus, captureVersion(campus, note, source), 'consumed')

export const routes: OperationsModule['routes'] = {
  'GET /api/community/submissions': route({
    query: z.object({ review: z.enum(['0', '1']).optional(), page, id: z.string().optional() }),
    run({ campus, account, query }) {
      const review = query.review === '1'
      // Asking with review=1 widens the list to everyone's submissions, so it is refused outright
      // for others; without it even a reviewer gets just their own.
      if (review && !isReviewer(account)) fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
      const all = campus
        .ofKind('submission')
        .filter(({ id, ownerId }) => (review || ownerId === account.id) && (!query.id || query.id === id))
        .sort(newest)
      const { rows, hasMore } = pageOf(all, query.page)
      return { items: rows.map((one) => presentSubmission(one, review)), hasMore }
    },
  }),
  'GET /api/community/appeals': route({
    query: z.object({ page }),
    run({ campus, account, query }) {
      // Reviewers get all appeals without asking, but the decisions sent along remain limited to
      // the caller's own that can still be appealed.
      const all = campus
        .ofKind('contentAppeal')
        .filter(({ ownerId }) => isReviewer(account) || ownerId === account.id)
        .sort(newest)
      const { rows, hasMore } = pageOf(all, query.page)
      return {
        items: rows.map((appeal) => presentAppeal(campus, appeal)),
        hasMore,
        decisions: ownDecisions(campus, account)
          .sort(newest)
          .map(({ id, createdAt, data }) => ({ id, createdAt, reason: data.reason })),
      }
    },
  }),
  'GET /api/admin/community/reason-taxonomy': route({
    roles: ['operator', 'reviewer', 'superadmin'],
    run: () => reasonTaxonomy,
  }),
}

export const visible: OperationsModule['visible'] = {
  submission: { scopes: [] },
  contentDecision: { scopes: [] },
  contentAppeal: { scopes: [] },
}

/** Where its author may publish it after all. */
export const noticePaths: OperationsModule['noticePaths'] = {
  submission: () => '/v2/me?panel=submissions',
}
