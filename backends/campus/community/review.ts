/*
 * Carries notes and comments from `pending` to a verdict. `submitForReview` enters what brings no
 * new media in a map of running checks, which the campus owns; `finishChecks` walks that map and
 * hands what is due to `decide`, which stores the status, records a `contentDecision` and sends
 * the notices. `refuseBlockedWords` keeps a refused text as a submission, has `decide` record
 * that, and ends in a refusal.
 */
import type { ModerationReasonSelection, NoteContent } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { hasMedia } from './media'
import { tellOfComment } from './notices'
import type { CommentEntity, NoteEntity, Outcome, StoredDraft, SubmissionEntity } from './records'

/** How long the check of plain words takes. */
const checkTime = 4000

interface Verdict extends Partial<ModerationReasonSelection> {
  outcome: Outcome
  reason: string
  reviewerId?: string
}

/** Every decision about content is taken here, whether by a reviewer, after an appeal or by the rules alone. */
export function decide(
  campus: Campus,
  target: NoteEntity | CommentEntity | SubmissionEntity,
  verdict: Verdict,
) {
  // Read before `changeAside`, so that the record names the version and status that were judged.
  const { id: targetId, ownerId, version: targetVersion, data } = target
  const before = data.status
  const title = 'title' in data ? data.title : ''
  // `deleted` is no status an entity can hold; here it is only recorded and told.
  if (verdict.outcome !== 'deleted') {
    campus.changeAside(target as Entity<{ status: string }>, { status: verdict.outcome })
  }
  // An entry left behind would let `finishChecks` publish a target that this decision had set back
  // to `pending`.
  waiting(campus).delete(targetId)
  const words = { targetId, targetVersion, before, title, body: data.body }
  const decision = campus.create('contentDecision', ownerId, { ...words, ...verdict })
  // Only the step from `pending` tells people; a hidden comment that is restored does not.
  if (target.kind === 'comment' && before === 'pending' && verdict.outcome === 'visible') {
    tellOfComment(campus, target as CommentEntity)
  }
  // Verdicts of the rules carry no `reviewerId` and so send the owner no notice.
  if (verdict.reviewerId && verdict.reviewerId !== ownerId) {
    const what = title ? `你的笔记《${title}》` : '你的评论'
    const why = verdict.reason && `：${verdict.reason}`
    campus.notify(ownerId, 'post.reviewed', `${what}${results[verdict.outcome]}${why}`, {
      entityId: targetId,
    })
  }
  return decision
}

const results: Record<Outcome, string> = {
  visible: '已通过审核，现在公开了',
  hidden: '已下架',
  pending: '正在等待审核',
  deleted: '已被删除',
  rejected: '维持拒绝',
  approved: '复核通过，可以重新提交',
}

/** What is still being checked, with the time when that is done. */
const waiting = (campus: Campus) => campus.own('community checks', () => new Map<string, number>())

/** Plain words are public after a short check; what brings new pictures or a video waits for a reviewer. */
export function submitForReview(
  campus: Campus,
  target: NoteEntity | CommentEntity,
  reviewed: Pick<NoteContent, 'images' | 'videoId'> = { images: [], videoId: null },
) {
  campus.changeAside(target as Entity<{ status: string }>, { status: 'pending' })
  const { images = [], videoId = null } = target.data as Partial<NoteContent>
  // With `a` reviewed, a note that now has `a` and `b` keeps `b` as new and waits; one that only
  // lost pictures has nothing new.
  const isNew = {
    images: images.filter((picture) => !reviewed.images.includes(picture)),
    videoId: videoId === reviewed.videoId ? null : videoId,
  }
  // An edit that adds a picture must not be published by the timer of its earlier text.
  waiting(campus).delete(target.id)
  if (!hasMedia(isNew)) waiting(campus).set(target.id, campus.clock.now() + checkTime)
}

export function finishChecks(campus: Campus) {
  for (const [id, at] of waiting(campus)) {
    if (at > campus.clock.now()) continue
    waiting(campus).delete(id)
    const target = campus.entities.get(id) as NoteEntity | CommentEntity | undefined
    // The target may be gone or decided since the check began.
    if (target?.data.status === 'pending') decide(campus, target, { outcome: 'visible', reason: '' })
  }
}

const words = ({ title, body }: Pick<NoteContent, 'title' | 'body'>) =>
  `${title}\n${body}`.toLocaleLowerCase()

/** A note with a blocked word is kept for its author, who can appeal, and is not published. */
export function refuseBlockedWords(campus: Campus, account: Account, note: StoredDraft) {
  const matches = campus
    .ofKind('communityKeyword')
    .filter(({ data: { word, enabled } }) => enabled && words(note).includes(word.trim().toLocaleLowerCase()))
    .map(({ data }) => data.word)
  if (matches.length === 0) return
  // Sending the same refused text again keeps one submission; the order of its pictures counts as
  // a difference.
  const isSame = ({ ownerId, data }: SubmissionEntity) =>
    ownerId === account.id &&
    !['published', 'withdrawn'].includes(data.status) &&
    data.sourcePostId === note.sourcePostId &&
    words(data) === words(note) &&
    data.videoId === note.videoId &&
    data.images.join() === note.images.join()
  if (!campus.ofKind('submission').some(isSame)) {
    const reason = '内容命中社区屏蔽词，尚未公开。'
    const kept = { ...note, status: 'rejected' as const, reviewReason: reason, matches }
    decide(campus, campus.create('submission', account.id, kept), { outcome: 'rejected', reason })
  }
  // Reached for a repeated text too, so the caller is refused either way.
  fail(
    422,
    'BLOCKED_TERM',
    '内容命中社区屏蔽词，没有发布。原稿保存在个人主页“更多选项”的“未发布投稿与申诉”里。',
  )
}
