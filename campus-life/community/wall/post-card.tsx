/*
 * Draws one post of the wall as a card with a large area that opens it, a link to its author and a
 * like button. It holds no state: what is liked, busy or opening comes in through props, and
 * presses go out through `onOpen` and `onLike` with the post's id. Mouse and keyboard share one
 * path, because `pressByKey` turns a key press into a click on the opening area.
 */
import { type KeyboardEvent, memo } from 'react'
import type { CommunityPost } from '../../../contracts/community'
import { Avatar, Icon, icons, SharedMediaLink, translate, useUiLanguage } from '../../core'
import { PostCover } from './post-cover'
import './post-card.css'

export interface PostCardProps {
  post: CommunityPost
  liked: boolean
  /**
   * May exceed the number of pictures: `PostCover` limits it to the last one, so 4 with three
   * pictures shows index 2.
   */
  photoIndex: number
  /** A press on its heart is on its way. */
  busy: boolean
  /** It is being read. */
  opening: boolean
  /**
   * `cover` is the `.post-cover` element inside the pressed card, so `PostCover` has to keep that
   * class.
   */
  onOpen(id: string, cover: HTMLElement): void
  /**
   * Can't be called from a card that is busy or whose status isn't `visible`, since the button is
   * disabled then.
   */
  onLike(id: string): void
  /** Where the author's page leads back to. */
  returnTo: string
}

/**
 * `memo` compares props by identity, so a parent that passes new `onOpen` or `onLike` functions on
 * each render makes every card draw again.
 */
export const PostCard = memo(function PostCard({
  post,
  liked,
  photoIndex,
  busy,
  opening,
  onOpen,
  onLike,
  returnTo,
}: PostCardProps) {
  useUiLanguage()
  const { id, title, status } = post
  return (
    <article className="post-card ui-card" data-post-id={id}>
      {/* No `button`: the page can't be pulled down by one, and the wall is full of cards. */}
      <div
        role="button"
        tabIndex={0}
        className="post-open"
        aria-busy={opening || undefined}
        aria-label={translate('查看帖子：') + title}
        onClick={({ currentTarget }) => onOpen(id, currentTarget.querySelector<HTMLElement>('.post-cover')!)}
        onKeyDown={pressByKey}
      >
        <PostCover post={post} photoIndex={photoIndex} />
        <b className="post-title">{title}</b>
        {opening && (
          <span className="sr-only" role="status">
            {translate('正在读取帖子…')}
          </span>
        )}
      </div>
      <footer>
        <Author post={post} returnTo={returnTo} />
        {status === 'pending' && (
          <span className="ui-badge" data-tone="warn">
            {translate('待审核')}
          </span>
        )}
        <button
          type="button"
          className="post-like"
          aria-pressed={liked}
          aria-label={`${translate(liked ? '取消点赞' : '点赞')}：${title}`}
          disabled={busy || status !== 'visible'}
          onClick={() => onLike(id)}
        >
          <Icon of={icons.heart} className="is-s" />
          <span>{post.likes}</span>
        </button>
      </footer>
    </article>
  )
})

function pressByKey(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Enter' && event.key !== ' ') return
  // Comes before the repeat check, so that a held space bar doesn't scroll either.
  event.preventDefault() // the space bar would scroll
  // A held key fires repeatedly but opens the post only once.
  if (!event.repeat) event.currentTarget.click()
}

function Author({ post, returnTo }: { post: CommunityPost; returnTo: string }) {
  const { ownerId, author, authorAvatar } = post
  // Without an owner there is no page to lead to, so the name is plain text.
  if (!ownerId) return <span className="post-author ui-clip">{author}</span>
  // The link and the avatar's `data-shared-media` must carry the same key, or the two no longer
  // name the same picture.
  const key = `avatar:${ownerId}`
  return (
    <SharedMediaLink
      className="post-author"
      transitionKey={key}
      resetScroll
      to={`/v2/community?person=${encodeURIComponent(ownerId)}`}
      state={{ profileReturnTo: returnTo }}
    >
      <span data-shared-media={key}>
        <Avatar name={author} avatar={authorAvatar} personId={ownerId} className="is-s" />
      </span>
      <span className="ui-clip">{author}</span>
    </SharedMediaLink>
  )
}
