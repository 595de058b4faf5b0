/*
 * Shows a post's comments as threads of one level, with replies folded until asked for. The loaded
 * list is grouped anew on each render, and only the choice of open threads is kept as state.
 * Replying, liking and options go straight up to the caller, which hands down the changed post.
 */
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import type { CommunityComment, CommunityPost } from '../../../contracts/community'
import { Avatar, Icon, icons, translate, translateTemplate } from '../../core'
import { formatPostDate } from './event-time'

/** The comments that begin a thread, each with its answers. */
function threadsOf(comments: CommunityComment[]) {
  const ids = new Set(comments.map(({ id }) => id))
  // A reply whose parent isn't among the loaded comments stands as a thread of its own instead of
  // vanishing. With a, b under a, and c under an absent z, the tops are a and c, and b is a reply
  // of a.
  const tops = comments.filter(({ parentId }) => !parentId || !ids.has(parentId))
  return tops.map((top) => ({ top, replies: comments.filter(({ parentId }) => parentId === top.id) }))
}

interface Props {
  post: CommunityPost
  busy: boolean
  hasMore: boolean
  onMore(): void
  /** The comment that was answered last: its thread is open. */
  answered: string
  onReply(comment: CommunityComment): void
  onLike(comment: CommunityComment): void
  onOptions(comment: CommunityComment): void
}

export function Comments({ post, busy, hasMore, onMore, answered, ...actions }: Props) {
  // Holds only threads toggled by hand, by the id of their first comment; a missing entry leaves
  // the decision to answered.
  const [opened, setOpened] = useState<Record<string, boolean>>({})
  const { comments } = post
  const isPublic = post.status === 'visible'
  // The post's own count can exceed what is loaded so far. The fallback counts visible comments
  // only, so one awaiting approval doesn't raise it.
  const count = post.commentCount ?? comments.filter(({ status }) => status === 'visible').length
  // Top comments and replies share this row; actions carries the three callbacks left over from
  // the props.
  const row = (comment: CommunityComment, isReply = false) => (
    <Comment key={comment.id} comment={comment} post={post} busy={busy} isReply={isReply} {...actions} />
  )

  return (
    <section className="note-comments">
      <h3>
        {translateTemplate`评论 ${''}`}
        <span>{count}</span>
      </h3>
      {comments.length === 0 && (
        <p className="ui-soft">{translate(isPublic ? '还没有评论，聊聊你的想法吧。' : '暂无公开评论')}</p>
      )}
      {threadsOf(comments).map(({ top, replies }) => {
        // The fallback must be "??": a stored false means closed by hand, and "||" would open the
        // thread again whenever it holds the answered comment.
        const isOpen = opened[top.id] ?? (top.id === answered || replies.some(({ id }) => id === answered))
        return (
          <Thread
            key={top.id}
            top={row(top)}
            replies={isOpen && replies.map((reply) => row(reply, true))}
            count={replies.length}
            onToggle={() => setOpened({ ...opened, [top.id]: !isOpen })}
          />
        )
      })}
      {hasMore && (
        <button type="button" className="ui-btn is-wide" onClick={onMore}>
          {translate('加载更多评论')}
        </button>
      )}
    </section>
  )
}

/**
 * Puts the first comment and its replies into one list; the toggle appears only if there are
 * replies to unfold.
 */
function Thread({
  top,
  replies,
  count,
  onToggle,
}: {
  top: ReactNode
  /**
   * False while the thread is closed and an array once it is open; the button reads its label and
   * aria-expanded from that.
   */
  replies: ReactNode
  count: number
  onToggle(): void
}) {
  return (
    <>
      <ul>
        {top}
        {replies}
      </ul>
      {count > 0 && (
        <button type="button" className="note-thread" aria-expanded={Boolean(replies)} onClick={onToggle}>
          {replies ? translate('收起回复') : translateTemplate`展开 ${count} 条回复`}
        </button>
      )}
    </>
  )
}

function Comment({
  comment,
  post,
  busy,
  isReply,
  onReply,
  onLike,
  onOptions,
}: Pick<Props, 'post' | 'busy' | 'onReply' | 'onLike' | 'onOptions'> & {
  comment: CommunityComment
  isReply: boolean
}) {
  // Both like fields may be absent. A count of zero is shown as an empty string, so the heart
  // stands alone.
  const { ownerId, author, liked = false, likes = 0 } = comment
  const person = `/v2/community?person=${encodeURIComponent(ownerId)}`
  // The picture's link is hidden from assistive technology and the tab order because the name
  // beside it leads to the same page. The tools need both post and comment to be visible;
  // otherwise the date stands alone.
  return (
    <li className={`note-comment${isReply ? ' is-reply' : ''}`}>
      <Link to={person} tabIndex={-1} aria-hidden="true">
        <Avatar name={author} avatar={comment.authorAvatar} personId={ownerId} className="is-m" />
      </Link>
      <div>
        <div className="who">
          <Link to={person}>{author}</Link>
          {ownerId === post.ownerId && (
            <span className="ui-badge" data-tone="info">
              {translate('作者')}
            </span>
          )}
          {comment.status === 'pending' && (
            <span className="ui-badge" data-tone="warn">
              {translate('待审核')}
            </span>
          )}
        </div>
        <p>
          {comment.replyToAuthor && <span>{translateTemplate`回复 ${comment.replyToAuthor}：`} </span>}
          {comment.body}
        </p>
        <div className="tools">
          <time dateTime={comment.date}>{formatPostDate(comment.date)}</time>
          {post.status === 'visible' && comment.status === 'visible' && (
            <>
              <button type="button" onClick={() => onReply(comment)}>
                {translate('回复')}
              </button>
              <button
                type="button"
                aria-pressed={liked}
                aria-label={`${translate(liked ? '取消点赞' : '点赞')}${translate('评论：')}${author}`}
                disabled={busy}
                onClick={() => onLike(comment)}
              >
                <Icon of={icons.heart} className="is-s" />
                {likes || ''}
              </button>
              <button
                type="button"
                aria-label={translate('评论选项：') + author}
                onClick={() => onOptions(comment)}
              >
                <Icon of={icons.more} className="is-s" />
              </button>
            </>
          )}
        </div>
      </div>
    </li>
  )
}
