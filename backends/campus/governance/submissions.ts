/*
 * Takes new or changed community content from submission to decision. submitForReview marks the
 * target pending, captures a version and starts a job; finishAnalyses later picks up jobs whose
 * time has come and either applies a decision or keeps the result as advice. The two halves meet
 * through the governance state, where the job's ids lead back to version and target. Blocked words
 * take a separate path: the note is stored as a rejected submission, and the call still ends in a
 * refusal.
 */
import type { NoteContent } from '../../../contracts/community'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { hasMedia } from '../community/media'
import type { CommentEntity, NoteEntity, StoredDraft, SubmissionEntity } from '../community/records'
import { analyse } from './analysis'
import { openCase, openCaseOf, supersedeCase } from './cases'
import { decide } from './decisions'
import { cancelJobs, keepAssessment, moveJob, startJob } from './jobs'
import { governance, type StoredJob, type StoredVersion } from './state'
import { captureVersion, groupOf } from './versions'

/**
 * Begins the way of new words to the public: they are kept, counted and analysed. Those that are plain are public
 * soon; what brings new pictures or a video, or leaves a doubt, waits for a reviewer.
 */
export function submitForReview(
  campus: Campus,
  target: NoteEntity | CommentEntity,
  reviewed: Pick<NoteContent, 'images' | 'videoId'> = { images: [], videoId: null },
  at = campus.clock.now(),
) {
  const time = new Date(at).toISOString()
  // finish looks for this status later; a target that has left it gets its job cancelled instead
  // of decided.
  campus.changeAside(target as Entity<{ status: string }>, { status: 'pending' })
  // Both calls go by the target's id alone, so they come before the new case and job are made.
  cancelJobs(campus, target.id, 'subject_changed_or_human_resolved')
  supersedeCase(campus, target.id)
  const version = captureVersion(campus, target, target.version > 1 ? 'edit' : 'creation', time)
  if (version.kind === 'post') {
    count(campus, version)
    // What the reviewed content already had is subtracted: with picture a reviewed and a, b in the
    // version, b is left. A video that was taken out gives null and so isn't new.
    const isNew = {
      images: version.images.filter((picture) => !reviewed.images.includes(picture)),
      videoId: version.videoId === reviewed.videoId ? null : version.videoId,
    }
    if (hasMedia(isNew)) openCase(campus, version, time)
  }
  return startJob(campus, version, at)
}

export function count(campus: Campus, version: StoredVersion, state: 'held' | 'consumed' = 'held') {
  const id = campus.newId()
  const { id: versionId, targetId, ownerId, capturedAt: submittedAt } = version
  const groupId = groupOf(version)
  const counter = { id, ownerId, targetId, versionId, version: 1, groupId, state, submittedAt }
  governance(campus).counters.set(id, counter)
  return counter
}

/** Takes up the analyses that are done by now. */
export function finishAnalyses(campus: Campus) {
  const now = campus.clock.now()
  const done = [...governance(campus).jobs.values()].filter(({ doneAt }) => doneAt && doneAt <= now)
  for (const job of done) finish(campus, job)
  const { lastScan } = governance(campus)
  // A scan that finishes nothing replaces the record once it is 60 seconds old; at 59 seconds the
  // old one stands.
  if (done.length > 0 || !lastScan || now - Date.parse(lastScan.completedAt) >= 60_000) {
    const completedAt = campus.clock.iso()
    governance(campus).lastScan = { completedAt, processedCount: done.length, batchLimit: 50 }
  }
}

function finish(campus: Campus, job: StoredJob) {
  // The job's own end is used, so case, job and decision bear that time however late the scan
  // comes.
  const at = new Date(job.doneAt!).toISOString()
  const version = governance(campus).versions.get(job.versionId)
  const target = campus.entities.get(job.targetId) as NoteEntity | CommentEntity | undefined
  if (!version || target?.data.status !== 'pending') {
    return moveJob(campus, job, 'cancelled', { reasonCode: 'subject_changed_or_human_resolved' }, at)
  }
  const waiting = openCaseOf(campus, job.targetId)
  const whole = analyse(version)
  // Pictures that were looked at before need no second look, and so no case.
  const isOnlyMedia = whole.evidence.length === 0 && !waiting
  const result = isOnlyMedia ? { ...whole, recommendation: 'approve' as const } : whole
  // While a case is open, the result is kept as advice and the decision is left to that case.
  const applied = !waiting && result.recommendation !== 'escalate'
  keepAssessment(campus, job, version, { result, applied })
  if (!applied) {
    if (!waiting && version.kind === 'post') openCase(campus, version, at)
    return moveJob(campus, job, 'completed', { reasonCode: 'advice_only' }, at)
  }
  const isApproved = result.recommendation === 'approve'
  const reasonCode = isApproved ? 'automatic_approve' : 'automatic_reject'
  moveJob(campus, job, 'completed', { reasonCode }, at)
  // Rule codes a, a, b, c, d give the tags a, b, c, with a as the primary one.
  const tags = [...new Set(result.violations.map(({ ruleCode }) => ruleCode))].slice(0, 3)
  decide(campus, target, {
    action: 'content.ai.review',
    outcome: isApproved ? 'visible' : 'hidden',
    reason: isApproved ? '' : result.violations[0]!.explanation,
    ...(!isApproved && { primaryReasonTag: tags[0], reasonTags: tags }),
    at,
  })
}

/**
 * The line break keeps a blocked word from matching across the end of the title and the start of
 * the body.
 */
const words = ({ title, body }: Pick<NoteContent, 'title' | 'body'>) =>
  `${title}\n${body}`.toLocaleLowerCase()

/** A note with a blocked word is kept for its author, who can appeal, and is not published. */
export function refuseBlockedWords(campus: Campus, account: Account, note: StoredDraft) {
  const matches = campus
    .ofKind('communityKeyword')
    .filter(({ data: { word, enabled } }) => enabled && words(note).includes(word.trim().toLocaleLowerCase()))
    .map(({ data }) => data.word)
  if (matches.length === 0) return
  // Sending the same note again adds no second submission while an earlier one is neither
  // published nor withdrawn. Pictures in another order count as a different note.
  const isSame = ({ ownerId, data }: SubmissionEntity) =>
    ownerId === account.id &&
    !['published', 'withdrawn'].includes(data.status) &&
    data.sourcePostId === note.sourcePostId &&
    words(data) === words(note) &&
    data.videoId === note.videoId &&
    data.images.join() === note.images.join()
  if (!campus.ofKind('submission').some(isSame)) keepBack(campus, account.id, note, matches)
  fail(
    422,
    'BLOCKED_TERM',
    '内容命中社区屏蔽词，没有发布。原稿保存在个人主页“更多选项”的“未发布投稿与申诉”里。',
  )
}

export function keepBack(
  campus: Campus,
  ownerId: string,
  note: StoredDraft,
  matches: string[],
  at = campus.clock.iso(),
) {
  const reason = '内容命中社区屏蔽词，尚未公开。'
  const kept = { ...note, status: 'rejected' as const, reviewReason: reason, matches }
  const submission = campus.create('submission', ownerId, kept, { at })
  decide(campus, submission, { action: 'content.blocked-words', outcome: 'rejected', reason, at })
}
