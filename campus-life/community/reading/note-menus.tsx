/*
 * Holds the two lists of things that can be done: one for a note, one for a comment. Both split by
 * ownership, offering deletion to the owner and a report to others. Deleting takes two clicks on
 * the same button, the first of which merely changes its words. Commands go through `live`, and a
 * failed one leaves the menu open with the error in it.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import type { CommunityComment, CommunityPost } from '../../../contracts/community'
import { ErrorLine, TrappedModal, translate } from '../../core'
import type { CommunityBackend } from '../use-community-backend'
import { AnchoredMenu } from './anchored-menu'

/**
 * Copying and reporting are left to the host. Deleting, dismissing and blocking are sent from
 * here, and each takes the reader away from the note when it succeeds.
 */
export function NoteMenu({
  post,
  isOwn,
  live,
  onCopy,
  onReport,
  onClose,
  onGone,
}: {
  post: CommunityPost
  isOwn: boolean
  live: CommunityBackend
  onCopy(): void
  onReport(): void
  onClose(): void
  /** The note is no longer there for this reader. */
  onGone(): void
}) {
  // Set by the first click on delete. It is not reset here; closing the menu unmounts it, and the
  // next opening asks afresh.
  const [isAsking, setAsking] = useState(false)
  const { id, ownerId } = post

  // Takes a command that is already under way, not a function that starts one. `onClose` shuts the
  // menu, then `onGone` shuts the note behind it.
  async function leaveAfter(command: Promise<string | null>) {
    // A null result means that nothing was done, so menu and note both stay.
    if (!(await command)) return
    onClose()
    onGone()
  }

  return (
    <AnchoredMenu label={translate('笔记选项')} onClose={onClose}>
      <button type="button" onClick={onCopy}>
        {translate('复制链接')}
      </button>
      {isOwn ? (
        <>
          <Link to={`/v2/community?edit=${encodeURIComponent(id)}`} onClick={onClose}>
            {translate('编辑笔记')}
          </Link>
          <button
            type="button"
            disabled={live.busy}
            onClick={() => (isAsking ? leaveAfter(live.mutate('post.delete', { id })) : setAsking(true))}
          >
            {translate(isAsking ? '确认删除帖子' : '删除帖子')}
          </button>
          {isAsking && <p role="status">{translate('再次点击“确认删除帖子”，帖子及评论将从社区隐藏。')}</p>}
        </>
      ) : (
        <>
          <button type="button" data-leads-on="" onClick={onReport}>
            {translate('举报笔记')}
          </button>
          <button
            type="button"
            disabled={live.busy}
            onClick={() => leaveAfter(live.mutate('social.dismiss', { id }))}
          >
            {translate('不感兴趣')}
          </button>
          {ownerId && (
            <button
              type="button"
              disabled={live.busy}
              onClick={() => leaveAfter(live.mutate('social.block', { targetId: ownerId, enabled: true }))}
            >
              {translate('屏蔽该用户')}
            </button>
          )}
        </>
      )}
      <ErrorLine text={live.error} />
    </AnchoredMenu>
  )
}

/**
 * The dialog repeats the comment's text, so that the reader can see which one is about to be
 * deleted or reported.
 */
export function CommentOptions({
  comment,
  isOwn,
  live,
  onReport,
  onClose,
}: {
  comment: CommunityComment
  isOwn: boolean
  live: CommunityBackend
  onReport(): void
  onClose(): void
}) {
  const [isAsking, setAsking] = useState(false)

  // The first click arms the button, the second sends the command. After a failure `isAsking` is
  // still true, so one more click tries again.
  async function remove() {
    if (!isAsking) setAsking(true)
    else if (await live.mutate('comment.delete', { id: comment.id })) onClose()
  }

  return (
    <TrappedModal title="评论选项" onClose={onClose}>
      <div className="ui-sheet-body ui-stack">
        <p className="ui-soft">{comment.body}</p>
        <ErrorLine text={live.error} />
        {isOwn ? (
          <button
            type="button"
            className={`ui-btn is-wide${isAsking ? ' is-danger' : ''}`}
            disabled={live.busy}
            onClick={remove}
          >
            {translate(isAsking ? '确认删除评论' : '删除评论')}
          </button>
        ) : (
          <button type="button" className="ui-btn is-wide" onClick={onReport}>
            {translate('举报评论')}
          </button>
        )}
      </div>
    </TrappedModal>
  )
}
