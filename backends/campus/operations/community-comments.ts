/*
 * Handles writing, liking and deleting comments under community notes. A new comment is stored as
 * pending and then handed to submitForReview; ordinary readers get it through the visible rule
 * once its status is visible. Likes are relations between an account and a comment, and switching
 * one on notifies the comment's owner. The visibility rule looks up the note again, so a comment
 * drops out for ordinary accounts when its note does.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { carriedComments, isReviewed } from '../community/carried'
import { isCommentReadable, isReadable } from '../community/notes'
import { tell } from '../community/notices'
import { areApart } from '../community/people'
import { submitForReview } from '../governance/submissions'
import { command, type OperationsModule } from '../operations'

const certified = { certified: true }
const gone = () => fail(404, 'NOT_FOUND', '内容不存在或已经删除。')

export const commands: OperationsModule['commands'] = {
  'comment.create': command(
    z.object({ postId: z.string(), body: z.string().max(300), replyToId: z.string().optional() }),
    ({ campus, account, input: { postId, body, replyToId } }) => {
      const note = campus.find(postId, 'post')
      if (!isReadable(campus, account, note)) gone()
      // A reader may be allowed to read a note that is not visible yet, so passing isReadable is
      // not enough to comment.
      if (note.data.status !== 'visible') fail(409, 'NOTE_PENDING', '内容审核通过后可点赞、收藏和评论。')
      if (!body.trim()) fail(400, 'EMPTY_COMMENT', '请先写下评论。')
      const answered = replyToId === undefined ? undefined : campus.findFor(account, replyToId, 'comment')
      if (answered && answered.data.postId !== postId) gone()
      // Threads stay two levels deep: if B answers A and C answers B, C stores replyToId B but
      // parentId A, because B's own parentId is reused.
      const thread = answered && { replyToId, parentId: answered.data.parentId ?? answered.id }
      const data = { postId, body, ...thread, status: 'pending' as const }
      const comment = campus.create('comment', account.id, data)
      submitForReview(campus, comment)
      return { id: comment.id }
    },
    { certified: true, speaks: true },
  ),
  'comment.like': command(
    z.object({ id: z.string(), enabled: z.boolean() }),
    ({ campus, account, input: { id, enabled } }) => {
      const comment = campus.find(id, 'comment')
      // Only switching a like on asks for readability; it can still be withdrawn after the comment
      // has stopped being readable.
      if (enabled && !isCommentReadable(campus, account, comment)) gone()
      campus.setRelation({ accountId: account.id, kind: 'like', entityId: id }, enabled)
      if (enabled) {
        const says = `赞了你的评论：${comment.data.body}`
        tell(campus, {
          to: comment.ownerId,
          event: 'commentlike',
          actorId: account.id,
          entityId: id,
          says,
        })
      }
      return { id }
    },
    certified,
  ),
  'comment.delete': command(
    z.object({ id: z.string() }),
    ({ campus, account, input: { id } }) => {
      if (campus.find(id, 'comment').ownerId !== account.id) gone()
      campus.entities.delete(id)
      // Likes point at the comment by id and would be left behind if this list were not filtered
      // too.
      campus.relations = campus.relations.filter(({ entityId }) => entityId !== id)
      return { id }
    },
    certified,
  ),
}

export const visible: OperationsModule['visible'] = {
  comment: {
    to({ ownerId, data }, { campus, account, scope }) {
      const note = campus.entities.get(data.postId)
      const isPublic = data.status === 'visible' && !areApart(campus, account.id, ownerId)
      return (isPublic && note !== undefined && campus.sees(account, note)) || isReviewed(account, scope)
    },
    scopes: ['all'],
    view: ({ data: { postId, body, status } }) => ({ postId, body, status }),
    carried: carriedComments,
  },
}

export const noticePaths: OperationsModule['noticePaths'] = {
  comment: ({ data }) =>
    data.status === 'hidden'
      ? '/v2/me?panel=appeals'
      : `/v2/community?item=${encodeURIComponent(data.postId)}`,
}
