/*
 * Draws one interaction as a list item and offers the actions that fit its state. While `status`
 * is 'available' the row words the action itself and shows the body below it; otherwise the
 * translated body takes the place of the action line. Opening and marking are handed to `list`,
 * and the parent reports their progress back through `busy` and `marking`. The one piece of state
 * kept here is whether a long body is unfolded.
 */
import { memo, useState } from 'react'
import { Link } from 'react-router'
import type { InteractionItem } from '../../../contracts/messages'
import { Avatar, formatBeijing, Icon, icons, translate, useUiLanguage } from '../../core'
import type { createInteractionList } from './interaction-list'

/**
 * Chinese source texts that go through `translate` at render time. The Record type demands an
 * entry for each action, 'legacy' included, so a new action fails to compile until it has a text.
 */
export const INTERACTION_ACTION_TEXTS: Record<InteractionItem['action'], string> = {
  like: '赞了你的笔记',
  save: '收藏了你的笔记',
  commentlike: '赞了你的评论',
  follow: '关注了你',
  comment: '评论了你的笔记',
  reply: '回复了你',
  mention: '在评论中@了你',
  legacy: '历史互动',
}

/**
 * Compared with `body.length`, in UTF-16 units: a body of 180 gets no unfold button, one of 181
 * does.
 */
const longBody = 180

interface Props {
  item: InteractionItem
  /**
   * Governs the dot alone; an unread row keeps its is-unread class without it.
   */
  showBadges: boolean
  /** Something is being opened or marked. */
  busy: boolean
  marking: boolean
  list: Pick<ReturnType<typeof createInteractionList>, 'open' | 'mark'>
}

/**
 * memo skips a render while the props stay the same, so `item` must be replaced, not changed in
 * place, for a new `readAt` to show.
 */
export const InteractionRow = memo(function InteractionRow({ item, showBadges, busy, marking, list }: Props) {
  useUiLanguage()
  const [isWhole, setWhole] = useState(false)
  const { id, action, actor, post, body, quote, path, status, readAt, createdAt } = item
  const isAvailable = status === 'available'
  const open = () => void list.open(item)
  // Built once and placed either inside the profile link or bare, so a missing profile path costs
  // the link but not the picture. Without an actor it shows '·' and is-off.
  const avatar = (
    <Avatar
      name={actor?.name ?? '·'}
      avatar={actor?.avatar}
      personId={actor?.id}
      className={actor ? '' : 'is-off'}
    />
  )
  const nobody = status === 'legacy' ? '历史互动' : '互动暂不可查看'

  return (
    <li className={`interaction${readAt ? '' : ' is-unread'}`}>
      {actor?.profilePath ? (
        <Link to={actor.profilePath} aria-label={actor.name}>
          {avatar}
        </Link>
      ) : (
        avatar
      )}
      <div>
        <p className="interaction-who">
          {actor?.profilePath ? (
            <Link to={actor.profilePath}>{actor.name}</Link>
          ) : (
            <b>{actor?.name || translate(nobody)}</b>
          )}
          {showBadges && !readAt && <i className="ui-dot" role="img" aria-label={translate('未读')} />}
        </p>
        <p className="interaction-act">
          <span>{isAvailable ? translate(INTERACTION_ACTION_TEXTS[action]) : translate(body)}</span>{' '}
          <time dateTime={createdAt}>
            {formatBeijing(createdAt, {
              month: 'numeric',
              day: 'numeric',
              hour: '2-digit',
              minute: '2-digit',
            })}
          </time>
        </p>
        {isAvailable && body && (
          <>
            <p className={`interaction-body${isWhole ? ' is-whole' : ''}`}>{body}</p>
            {body.length > longBody && (
              <button
                type="button"
                className="ui-way interaction-link"
                aria-expanded={isWhole}
                onClick={() => setWhole(!isWhole)}
              >
                {translate(isWhole ? '收起' : '展开评论')}
              </button>
            )}
          </>
        )}
        {quote && (
          <blockquote>
            <span>{translate(action === 'commentlike' ? '你的评论：' : '回复的评论：')}</span>
            {quote}
          </blockquote>
        )}
        {post && (
          <button type="button" className="interaction-post" disabled={busy} onClick={open}>
            <span className="ui-clip">{post.title}</span>
            <Icon of={icons.next} size={14} />
          </button>
        )}
        {action === 'follow' && path && (
          <button type="button" className="interaction-post" disabled={busy} onClick={open}>
            {translate('查看主页')}
            <Icon of={icons.next} size={14} />
          </button>
        )}
        {!isAvailable && !readAt && (
          <button
            type="button"
            className="ui-way interaction-link"
            disabled={marking}
            onClick={() => void list.mark([id])}
          >
            {translate('标为已读')}
          </button>
        )}
      </div>
      {post?.thumbnail && (
        <button
          type="button"
          className="interaction-pic"
          aria-label={`${translate('查看笔记')}：${post.title}`}
          disabled={busy}
          onClick={open}
        >
          <img src={post.thumbnail} alt="" loading="lazy" />
        </button>
      )}
    </li>
  )
})
