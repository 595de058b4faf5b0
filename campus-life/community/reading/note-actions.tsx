/*
 * Renders the foot of a note: the line about who is being answered, the comment field and the
 * buttons for like, save and comments. What is typed lives in a draft of its own, while the
 * comment being answered lives in a draft that the host owns and hands in as `reply`. Sending
 * joins the two into one command, and both drafts are dropped once it has gone through. Likes and
 * saves are not kept here; they are read from `live` and changed through it.
 */
import { type FormEvent, type MouseEvent, type RefObject, useEffect, useEffectEvent } from 'react'
import type { CommunityPost } from '../../../contracts/community'
import { Icon, icons, translate, translateTemplate, useDraft } from '../../core'
import type { CommunityBackend } from '../use-community-backend'

export interface Answering {
  /** The comment that is answered. */
  id: string
  author: string
  /** The comment that its thread begins with. */
  thread: string
}

/** The last line of a note: say something, like it, keep it. */
export function NoteActions({
  post,
  live,
  input,
  reply,
  onSent,
}: {
  post: CommunityPost
  live: CommunityBackend
  input: RefObject<HTMLInputElement | null>
  /**
   * Owned by the host, because the comment list sets the answered comment and this form consumes
   * it.
   */
  reply: ReturnType<typeof useDraft<{ answering: Answering | null }>>
  onSent(): void
}) {
  const { id } = post
  // The post id is part of the key, so words begun under one note do not turn up under another.
  const { words, write, forget } = useDraft(`comment ${id}`, { text: '' })
  const { text } = words
  const { answering } = reply.words
  // Half a reply waits as one; of a reply that was never begun nothing stays.
  const leave = useEffectEvent(() => text || reply.forget())
  // The inner function is the cleanup, so `leave` runs on unmount and not on mount. As an effect
  // event it sees the text of the latest render, although the effect has no dependencies; a plain
  // closure would still see the first text.
  useEffect(() => () => void leave(), [])
  const isPublic = post.status === 'visible'
  const liked = live.likedPosts.includes(id)
  const saved = live.savedPosts.includes(id)
  const mark = (kind: 'like' | 'save', enabled: boolean) => live.mutate('relation.set', { id, kind, enabled })

  async function send(event: FormEvent) {
    event.preventDefault()
    // Enter can submit the form without the button, so the conditions are checked here as well.
    if (!text.trim() || live.busy) return
    // Without an answered comment the spread adds nothing, and the command carries no `replyToId`
    // at all.
    const comment = { postId: id, body: text, ...(answering && { replyToId: answering.id }) }
    const onArrived = () => {
      forget()
      reply.forget()
    }
    // A falsy result leaves the host uninformed, so no success message appears.
    if (await live.mutate('comment.create', comment, onArrived)) onSent()
  }

  function goToComments({ currentTarget }: MouseEvent<HTMLElement>) {
    // The comments are found through the shared sheet element, since they are rendered outside
    // this component.
    const section = currentTarget.closest('.note-detail')?.querySelector('.note-comments')
    section?.scrollIntoView({ block: 'start', behavior: 'smooth' })
    // Focusing would otherwise scroll by itself and disturb the smooth scroll just begun. For a
    // note that is not visible there is no field, and the ref is null.
    input.current?.focus({ preventScroll: true })
  }

  return (
    <>
      {answering && (
        <p className="note-answering">
          <span className="ui-clip">{translateTemplate`回复 ${answering.author}`}</span>
          <button
            type="button"
            className="ui-icon-btn"
            aria-label={translate('取消回复')}
            onClick={() => {
              reply.forget()
              input.current?.focus()
            }}
          >
            <Icon of={icons.close} size={16} />
          </button>
        </p>
      )}
      {isPublic ? (
        <form onSubmit={send}>
          <input
            ref={input}
            value={text}
            maxLength={300}
            autoComplete="off"
            enterKeyHint="send"
            aria-label={translate('评论内容')}
            placeholder={translate(answering ? '写下你的回复' : '写下你的评论')}
            onChange={({ target }) => write({ text: target.value })}
          />
          <button type="submit" aria-label={translate('提交评论')} disabled={!text.trim() || live.busy}>
            <Icon of={icons.send} />
          </button>
        </form>
      ) : (
        <span className="ui-grow" />
      )}
      <button
        type="button"
        className="note-count"
        aria-pressed={liked}
        aria-label={`${translate(liked ? '取消点赞' : '点赞')}${translate('，当前 ')}${post.likes}${translate(' 个赞')}`}
        disabled={!isPublic || live.busy}
        onClick={() => mark('like', !liked)}
      >
        <Icon of={icons.heart} />
        {post.likes}
      </button>
      <button
        type="button"
        className="note-count"
        aria-pressed={saved}
        aria-label={translate(saved ? '已收藏' : '收藏')}
        disabled={!isPublic || live.busy}
        onClick={() => mark('save', !saved)}
      >
        <Icon of={icons.bookmark} />
        {post.saves || ''}
      </button>
      <button type="button" className="note-count" aria-label={translate('查看评论')} onClick={goToComments}>
        <Icon of={icons.chat} />
        {post.commentCount || ''}
      </button>
    </>
  )
}
