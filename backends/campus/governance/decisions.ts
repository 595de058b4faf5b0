import type { ModerationReasonSelection } from '../../../contracts/community'
import type { ModerationDisposition } from '../../../contracts/moderation'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { tellOfComment } from '../community/notices'
import type { CommentEntity, NoteEntity, Outcome, SubmissionEntity } from '../community/records'
import { closeCase } from './cases'
import { cancelJobs } from './jobs'
import { reasonTaxonomy } from './reasons'
import { governance, tellDesks } from './state'
import { versionsOf } from './versions'

type Target = NoteEntity | CommentEntity | SubmissionEntity

interface Verdict extends Partial<ModerationReasonSelection> {
  outcome: Outcome
  /** The command that decided. */
  action: string
  reason: string
  /** Nobody where the rules decided alone. */
  reviewerId?: string
  /** Deleted to tidy up, not because a rule was broken. */
  isMaintenance?: boolean
  /** Now, unless said otherwise. */
  at?: string
}

/**
 * Every decision about content is taken here, at whichever desk: it sets the status, keeps a record of the words and
 * pictures as they were, ends what was open about them and tells the author.
 */
export function decide(
  campus: Campus,
  target: Target,
  { isMaintenance = false, at = campus.clock.iso(), reason: given, ...rest }: Verdict,
) {
  const { id: targetId, ownerId, data } = target
  const reason = given.trim()
  const verdict = { ...rest, reason }
  const { outcome, reviewerId } = verdict
  // What was kept back never changes its words.
  const targetVersion = target.kind === 'submission' ? 1 : target.version
  const before = data.status
  const title = 'title' in data ? data.title : ''
  const media = 'images' in data ? { images: data.images, videoId: data.videoId } : {}
  const disposition = isMaintenance ? 'maintenance' : dispositionOf(before, outcome, reviewerId === ownerId)
  if (outcome !== 'deleted') {
    campus.changeAside(target as Entity<{ status: string }>, { status: outcome })
  }
  const record = {
    targetId,
    targetVersion,
    before,
    title,
    body: data.body,
    ...media,
    disposition,
    labelRevision: 1,
    revisions: [],
    originalReason: reason,
    reasonTaxonomyVersion: reasonTaxonomy.version,
    ...verdict,
  }
  const decision = campus.create('contentDecision', ownerId, record, { at })
  if (outcome === 'visible' || outcome === 'hidden' || outcome === 'deleted') {
    closeCase(campus, targetId, { outcome, reason, reviewerId, at })
    cancelJobs(campus, targetId, 'subject_changed_or_human_resolved')
    settleCounter(campus, targetId, outcome, before)
    settleAppeals(campus, targetId, outcome, reason)
  }
  if (target.kind === 'comment' && before === 'pending' && outcome === 'visible') {
    tellOfComment(campus, target as CommentEntity)
  }
  tellAuthor(campus, target, verdict, { title, at, before })
  tellDesks(campus, 'review')
  return decision
}

function dispositionOf(before: string, outcome: Outcome, byAuthor: boolean): ModerationDisposition {
  if (outcome === 'deleted') return byAuthor ? 'author_deleted' : 'violation'
  if (outcome === 'hidden' || outcome === 'rejected') return 'violation'
  return outcome === 'visible' && before === 'pending' ? 'approved' : 'restored'
}

/** What was public stays counted; what never was is let go, and what a person put right doesn't count. */
function settleCounter(campus: Campus, targetId: string, outcome: Outcome, before: string) {
  const [latest] = versionsOf(campus, targetId)
  for (const counter of governance(campus).counters.values()) {
    if (counter.versionId !== latest?.id) continue
    if (outcome === 'visible') counter.state = before === 'hidden' ? 'exempt' : 'consumed'
    else if (counter.state === 'held') counter.state = 'released'
  }
}

/** An appeal has nothing left to ask for once its content is public again, or gone. */
function settleAppeals(campus: Campus, targetId: string, outcome: Outcome, reason: string) {
  if (outcome === 'hidden') return
  const verdict =
    outcome === 'visible'
      ? { status: 'accepted' as const, reviewReason: reason }
      : { status: 'denied' as const, reviewReason: reason || '内容已删除。' }
  for (const appeal of campus.ofKind('contentAppeal')) {
    const { status, decisionId } = appeal.data
    const isAbout = campus.find(decisionId, 'contentDecision').data.targetId === targetId
    if (status === 'pending' && isAbout) campus.changeAside(appeal, verdict)
  }
}

const results: Record<Outcome, string> = {
  visible: '已通过审核，现在公开了',
  hidden: '已下架',
  pending: '正在等待审核',
  deleted: '已被删除',
  rejected: '维持拒绝',
  approved: '复核通过，可以重新提交',
}

/** Authors hear of what others decided, and of what the rules took down by themselves. */
function tellAuthor(
  campus: Campus,
  { id, ownerId }: Target,
  verdict: Omit<Verdict, 'at'>,
  { title, at, before }: { title: string; at: string; before: string },
) {
  const { outcome, reason, reviewerId } = verdict
  if (reviewerId ? reviewerId === ownerId : outcome !== 'hidden') return
  const what = title ? `你的笔记《${title}》` : '你的评论'
  const result = before === 'hidden' && outcome === 'hidden' ? '复核后维持下架' : results[outcome]
  campus.notify(ownerId, 'post.reviewed', `${what}${result}${reason && `：${reason}`}`, {
    entityId: id,
    at,
  })
}

const latestDecision = (campus: Campus, targetId: string) =>
  campus.ofKind('contentDecision').findLast(({ data }) => data.targetId === targetId)?.id ?? ''

/** Remembers what a reviewer was shown, so that nobody decides again what a colleague has decided meanwhile. */
export function rememberShown(campus: Campus, account: Account, targetId: string) {
  governance(campus).seen.set(`${account.id} ${targetId}`, latestDecision(campus, targetId))
}

/** Asks once: whoever decides again has been told, and may have looked at another desk. */
export function checkUndecided(campus: Campus, account: Account, targetId: string) {
  const seen = governance(campus).seen.get(`${account.id} ${targetId}`)
  if (seen !== undefined && seen !== latestDecision(campus, targetId)) {
    rememberShown(campus, account, targetId)
    fail(409, 'ALREADY_DECIDED', '其他审核员刚刚处理过这条内容，请核对后再决定。')
  }
}
