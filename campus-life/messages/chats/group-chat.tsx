/*
 * Shows the chat of one team and the box to write in it. The messages come ready in `conversation`
 * and are drawn as they are; unlike a private talk there is no list of unsent ones, so the words
 * stay in the box until `live.mutate` reports success. Draft, request and box all go by the team's
 * id.
 */
import { memo, type ReactNode, type SubmitEvent } from 'react'
import {
  Avatar,
  EmptyState,
  type GroupConversation,
  Icon,
  icons,
  type LiveWorkspace,
  newId,
  translate,
  translateTemplate,
  useDraft,
  useUiLanguage,
} from '../../core'
import { TalkBox } from './talk-box'
import { TalkLog } from './talk-log'

interface Props {
  conversation: GroupConversation
  live: LiveWorkspace
  online: boolean
  onBack(): void
  backLabel: string
  /** What stands between the words and the box. */
  children: ReactNode
}

export function GroupChatPanel({ conversation, live, online, onBack, backLabel, children }: Props) {
  useUiLanguage()
  // `id` is also the key of `GroupWrite`, so changing teams builds a new box instead of carrying
  // state over.
  const { id, title, messages } = conversation
  // Undefined in an empty chat; the log then gets no last message and the list shows an invitation
  // to begin.
  const last = messages.at(-1)
  return (
    <div className="talk">
      <header>
        <button type="button" className="ui-icon-btn" aria-label={translate(backLabel)} onClick={onBack}>
          <Icon of={icons.back} />
        </button>
        <span className="ui-avatar is-m" data-tone="2" aria-hidden="true">
          <Icon of={icons.users} size={18} />
        </span>
        <b className="ui-clip">{title}</b>
        <span>{translate('群聊')}</span>
      </header>
      <TalkLog
        label={translateTemplate`${title}的消息`}
        first={messages[0]?.id}
        last={last && { key: last.id, mine: last.mine }}
      >
        <li className="talk-caption">{translate('会话记录')}</li>
        {messages.length === 0 && (
          <li className="talk-empty">
            <EmptyState
              icon={icons.users}
              title="开始一段新对话"
              description="向一起参与的同学打个招呼吧。"
            />
          </li>
        )}
        {messages.map(({ id: key, from, avatar, personId, mine, body, time }) => (
          <GroupRow key={key} {...{ from, avatar, personId, mine, body, time }} />
        ))}
      </TalkLog>
      {children}
      <GroupWrite key={id} roomId={id} live={live} online={online} />
    </div>
  )
}

/**
 * Just the fields a row draws. The id is left out, as it serves as the key.
 */
type RowProps = Pick<
  GroupConversation['messages'][number],
  'from' | 'avatar' | 'personId' | 'mine' | 'body' | 'time'
>

/**
 * The fields are passed one by one, so the memo compares their values: a refreshed message object
 * with the same contents doesn't draw the row again.
 */
const GroupRow = memo(function GroupRow({ from, avatar, personId, mine, body, time }: RowProps) {
  useUiLanguage()
  return (
    <li className={`talk-row${mine ? ' is-mine' : ''}`}>
      <Avatar name={from} avatar={avatar} personId={personId} />
      <div>
        <p className="talk-from">
          <b>{mine ? translate('我') : from}</b>
          <time>{time}</time>
        </p>
        <p className={`ui-bubble${mine ? ' is-mine' : ''}`}>{body}</p>
      </div>
    </li>
  )
})

/** The words wait in the box until they have arrived. */
function GroupWrite({ roomId, live, online }: Pick<Props, 'live' | 'online'> & { roomId: string }) {
  // The draft below keeps text and request id together, because each change of the text writes
  // both. The empty first id isn't sent, since without words `submit` stops early.
  useUiLanguage()
  // The same words may be meant again later: each time they are written they have an id of their own.
  const { words, write, forget } = useDraft(`chat ${roomId}`, { text: '', requestId: '' })
  // Trimmed for sending and for the check; the box keeps the spaces as typed.
  const body = words.text.trim()

  async function submit(event: SubmitEvent) {
    event.preventDefault()
    if (!online || !body) return
    // After a failure the draft stays, id included, so sending the unchanged words again repeats
    // the same request id. Editing them, even back to the same text, makes a new one.
    if (await live.mutate('message.send', { roomId, body }, words.requestId)) forget()
  }

  return (
    <form className="talk-write" data-corner="" onSubmit={submit}>
      <TalkBox
        value={words.text}
        placeholder="聊点什么…"
        isReady={body !== ''}
        onChange={(text) => write({ text, requestId: newId() })}
      />
      <button
        type="submit"
        className="talk-send"
        aria-label={translate('发送消息')}
        disabled={live.busy || !online || !body}
      >
        <Icon of={icons.send} size={21} />
      </button>
      <small>{translate('Enter 发送 · Shift + Enter 换行')}</small>
    </form>
  )
}
