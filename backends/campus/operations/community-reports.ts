/*
 * Takes reports on posts, comments and rooms and lets reviewers decide them. A report starts as
 * pending and keeps the target's id with a short title, so it stays readable if the content goes.
 * Deciding it checks the report's version first, hides the target if the report is upheld, then
 * closes the report and notifies the reporter. Posts and comments are hidden through decide, rooms
 * through takeMeasure.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import type { Account, Campus, Entity } from '../campus'
import { isReviewer } from '../community/people'
import type { CommentEntity, NoteEntity } from '../community/records'
import { selection } from '../community/selection'
import { decide } from '../governance/decisions'
import { checkReason, checkViolation } from '../governance/reasons'
import { command, type OperationsModule } from '../operations'
import { takeMeasure } from '../rooms/measures'
import type { RoomEntity } from './rooms'

type Reported = NoteEntity | CommentEntity | RoomEntity

const isRoom = (target: Reported): target is RoomEntity => target.kind === 'room'

/** What was reported; nothing once it is gone. */
const targetOf = (campus: Campus, id: string) => campus.entities.get(id) as Reported | undefined

export const commands: OperationsModule['commands'] = {
  'report.create': command(
    z.object({ id: z.string(), reason: z.string().max(600) }),
    ({ campus, account, input: { id: targetId, reason } }) => {
      const target = campus.findFor(account, targetId) as Entity<object>
      // findFor was called without a kind, so the allowed kinds are enforced here.
      if (!['post', 'comment', 'room'].includes(target.kind)) fail(404, 'NOT_FOUND', '内容不存在或已经删除。')
      if (target.ownerId === account.id) fail(400, 'OWN_CONTENT', '不能举报自己的内容。')
      if (!reason.trim()) fail(400, 'REASON_REQUIRED', '请选择举报原因。')
      const targetVersion = target.kind === 'room' ? undefined : target.version
      const earlier = campus
        .ofKind('report')
        .find(
          ({ ownerId, data }) =>
            ownerId === account.id && data.targetId === targetId && data.status === 'pending',
        )
      // A second report while the first is pending updates it with the new reason and version
      // instead of adding another; its stored title stays.
      if (earlier) return { id: campus.change(earlier, { reason, targetVersion }).id }
      const { title = '', body = '' } = target.data as { title?: string; body?: string }
      // Comments have no title, so a 120-character comment is listed under its first 40
      // characters.
      const report = { targetId, targetVersion, title: title || body.slice(0, 40), reason }
      return { id: campus.create('report', account.id, { ...report, status: 'pending', resolution: '' }).id }
    },
    { certified: true },
  ),
  'report.decide': command(
    z.object({
      id: z.string(),
      upheld: z.boolean(),
      expectedVersion: z.number(),
      expectedTargetVersion: z.number().optional(),
      reason: z.string().max(2000),
      ...selection,
    }),
    ({ campus, account, input }) => {
      const { id, upheld, expectedVersion, expectedTargetVersion, reason, ...tags } = input
      const report = campus.find(id, 'report')
      if (report.data.status !== 'pending') fail(409, 'DECIDED', '这份举报已经处理过，请刷新后再看。')
      checkReason(reason)
      // An outdated report version must be refused before hide runs, otherwise the content would
      // be hidden and the report left pending.
      if (report.version !== expectedVersion) campus.change(report, {}, expectedVersion)
      const target = targetOf(campus, report.data.targetId)
      // If the target is already gone, the report can still be upheld; there is just nothing to
      // hide.
      if (upheld && target) hide(campus, account, target, { expectedTargetVersion, reason, tags })
      campus.change(report, { status: upheld ? 'upheld' : 'rejected', resolution: reason.trim() })
      const outcome = upheld ? '举报成立，内容已处理' : '举报未成立'
      campus.notify(
        report.ownerId,
        'report.decided',
        `你对“${report.data.title}”的${outcome}：${reason.trim()}`,
        { actorId: account.id, entityId: id },
      )
      return { id }
    },
    { roles: ['reviewer', 'superadmin'] },
  ),
}

/** Does what a reviewer does who finds it without a report; what is hidden already stays as it is. */
function hide(
  campus: Campus,
  reviewer: Account,
  target: Reported,
  {
    expectedTargetVersion,
    reason,
    tags,
  }: { expectedTargetVersion?: number; reason: string; tags: Parameters<typeof checkViolation>[0] },
) {
  // Rooms need neither a version nor violation tags, matching report.create, which stores no
  // version for them.
  if (isRoom(target)) {
    if (target.data.visibility === 'visible') takeMeasure(campus, target, 'hide', { reviewer, reason })
    return
  }
  // The field is optional in the schema, but leaving it out for a post or comment ends here, as
  // undefined never equals a version.
  if (target.version !== expectedTargetVersion) {
    fail(409, 'VERSION_CONFLICT', '被举报的内容已经修改，请刷新核对后再处理。')
  }
  // Returns before the tags are checked, so upholding a report on hidden content needs none.
  if (target.data.status === 'hidden') return
  checkViolation(tags)
  decide(campus, target, {
    action: 'report.decide',
    outcome: 'hidden',
    reason,
    reviewerId: reviewer.id,
    ...tags,
  })
}

/** Reporters have a list of their own. */
export const visible: OperationsModule['visible'] = {
  report: { to: (_, { account, scope }) => scope === 'all' && isReviewer(account), scopes: ['all'] },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  report: () => '/v2/me?panel=reports',
}
