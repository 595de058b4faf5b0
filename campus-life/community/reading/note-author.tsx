/*
 * Renders the author's name, board and picture, with a follow button and a menu button where they
 * apply. The post supplies the name at once, while the follow state comes from the separately
 * loaded `author` data. After a follow command that data is refreshed, so the button shows what
 * the profile says and not a local guess.
 */
import type { CommunityPost } from '../../../contracts/community'
import { Avatar, Icon, icons, SharedMediaLink, translate } from '../../core'
import type { CommunityBackend } from '../use-community-backend'
import type { useCommunitySocial } from '../use-community-social'

/** The first line of a note: who wrote it, and what can be done about them. */
export function NoteAuthor({
  post,
  live,
  author,
  isOwn,
  onMenu,
}: {
  post: CommunityPost | undefined
  live: CommunityBackend
  author: ReturnType<typeof useCommunitySocial>
  isOwn: boolean
  /**
   * Undefined hides the menu button; the host passes a function once the note has been read.
   */
  onMenu: (() => void) | undefined
}) {
  // Without even a card to draw on, a plain heading fills the line.
  if (!post) return <b className="note-who">{translate('笔记详情')}</b>
  const { ownerId } = post
  const profile = author.data?.profile
  // Counts as not following until the profile is there; the button is disabled for that time, so
  // the guess cannot be acted on.
  const isFollowing = profile?.isFollowing ?? false

  async function follow() {
    if (!ownerId) return
    // Sends the opposite of the state shown: a followed author gives `enabled: false`.
    await live.mutate('social.follow', { targetId: ownerId, enabled: !isFollowing })
    author.refresh()
  }

  return (
    <>
      <Person post={post} />
      {ownerId && !isOwn && live.account.id && (
        <button
          type="button"
          className="ui-btn is-small"
          aria-pressed={isFollowing}
          disabled={live.busy || !profile || profile.blocked}
          onClick={follow}
        >
          {translate(isFollowing ? '已关注' : '关注')}
        </button>
      )}
      {onMenu && (
        <button type="button" className="ui-icon-btn" aria-label={translate('笔记选项')} onClick={onMenu}>
          <Icon of={icons.more} />
        </button>
      )}
    </>
  )
}

function Person({ post: { ownerId, author, authorAvatar, board, status } }: { post: CommunityPost }) {
  const words = (
    <span className="ui-grow">
      <b className="ui-clip">{author}</b>
      <small>
        {translate(board)}
        {status !== 'visible' && translate(' · 待审核')}
      </small>
    </span>
  )
  // Without an owner id there is no person to link to, so name and board stand as plain text.
  if (!ownerId) return <span className="note-who">{words}</span>
  // The link and the picture must carry the same key, as it pairs them for the shared transition.
  const key = `avatar:${ownerId}`
  return (
    <SharedMediaLink
      className="note-who"
      transitionKey={key}
      to={`/v2/community?person=${encodeURIComponent(ownerId)}`}
    >
      <span data-shared-media={key}>
        <Avatar name={author} avatar={authorAvatar} personId={ownerId} />
      </span>
      {words}
    </SharedMediaLink>
  )
}
