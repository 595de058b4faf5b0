/*
 * Shows one private talk: its loaded messages joined with those still in the send queue, the
 * errors, and the box to write in. `useDirectThread` supplies the loaded part and `directQueue`
 * the unsent part; each time either changes, the loaded messages go back to the queue to be
 * settled. Writing and resending go through the queue, which the panel follows as an outside
 * store. Notices of the talk are marked as read alongside, and their failures share the error line
 * with those of the box.
 */
import {
  type ReactNode,
  useCallback,
  useEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { Link } from 'react-router'
import {
  Avatar,
  ErrorLine,
  Icon,
  icons,
  LoadingText,
  messageOf,
  runCommand,
  translate,
  useUiLanguage,
} from '../../core'
import { useVisible } from '../use-presence'
import { directQueue } from './direct-queue'
import { DirectRow, messageTime } from './direct-row'
import { DirectWrite } from './direct-write'
import { withUnsent } from './send-queue'
import { TalkLog } from './talk-log'
import { useDirectThread } from './use-direct-data'

interface Props {
  /** The other person's account. */
  person: string
  onBack(): void
  backLabel: string
  online: boolean
  /** What stands between the words and the box. */
  children: ReactNode
}

export function DirectChatPanel({ person, onBack, backLabel, online, children }: Props) {
  const language = useUiLanguage()
  const [page, setPage] = useState(1)
  const [ownError, setOwnError] = useState('')
  const thread = useDirectThread(person, page)
  const { data, messages, refresh } = thread
  // React compares snapshots by identity, so `messagesTo` has to return the same array until the
  // queue changes, or the panel would render without end.
  const unsent = useSyncExternalStore(directQueue.subscribe, () => directQueue.messagesTo(person))
  const isSending = useSyncExternalStore(directQueue.subscribe, () => directQueue.isSendingTo(person))
  // Keeps one array while neither part changes, so that the times below aren't worked out again
  // for every other render.
  const shown = useMemo(() => withUnsent(messages, unsent), [messages, unsent])
  // biome-ignore lint/correctness/useExhaustiveDependencies: times are written in the language of the page
  const times = useMemo(() => shown.map(({ createdAt }) => messageTime(createdAt)), [shown, language])
  // A state setter keeps its identity, so handing it over doesn't set off the effect inside again.
  const noticeMarks = useReadNotices(data?.unreadNoticeIds, online, setOwnError)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the unsent ones may settle them too
  useEffect(() => {
    // Until the thread has loaded there is nothing to compare the unsent messages with.
    if (data) directQueue.settle(person, messages)
  }, [person, data, messages, unsent])

  // One function for as long as the person stays the same; a new one at each render would defeat
  // the memo of every `DirectRow`.
  const resend = useCallback((requestId: string) => void directQueue.resend(person, requestId), [person])
  const { profile, selfProfile, accountId = '', canSendDirect, messagesHasMore } = data ?? {}
  const isBlocked = profile?.blocked === true
  // Closed until the profile is known. A missing `canSendDirect` counts as permission; an explicit
  // false takes it away.
  const maySend = !!profile && !isBlocked && !profile.self && canSendDirect !== false
  const last = shown.at(-1)

  // Clears the panel's own error before reloading, since it hides the error of the thread, and
  // lets the same notices be sent once more.
  function tryAgain() {
    noticeMarks.forget()
    setOwnError('')
    void refresh()
  }

  return (
    <div className="talk">
      <header>
        <button type="button" className="ui-icon-btn" aria-label={translate(backLabel)} onClick={onBack}>
          <Icon of={icons.back} />
        </button>
        {profile && (
          <Link to={`/v2/community?person=${encodeURIComponent(person)}`}>
            <Avatar className="is-m" name={profile.name} avatar={profile.avatar} personId={profile.id} />
            <b className="ui-clip">{profile.name}</b>
          </Link>
        )}
        <span>{translate('私信')}</span>
      </header>
      <TalkLog
        label={translate('私信记录')}
        first={shown[0]?.id}
        last={last && { key: directQueue.rowKey(last.id), mine: last.mine }}
        onEarlier={messagesHasMore ? () => setPage(page + 1) : undefined}
      >
        {thread.loading && (
          <li className="talk-caption">
            <LoadingText value={translate('正在读取私信…')} />
          </li>
        )}
        {data && shown.length === 0 && (
          <li className="talk-empty ui-empty">
            <Icon of={icons.chat} size={26} />
            <b>{translate('打个招呼，开始交流')}</b>
            <span>{translate('聊聊校园生活，也请尊重彼此的边界。')}</span>
          </li>
        )}
        {shown.map((message, index) => {
          // Undefined for the first row, which therefore neither continues a person nor repeats a
          // time.
          const above = shown[index - 1]
          return (
            <DirectRow
              key={directQueue.rowKey(message.id)}
              time={times[index]!}
              message={message}
              person={message.mine ? selfProfile : profile}
              isNext={above?.mine === message.mine}
              isTimeKnown={times[index - 1] === times[index]}
              mayResend={online && !isSending}
              onResend={resend}
            />
          )
        })}
      </TalkLog>
      {(ownError || thread.error) && (
        <div className="talk-trouble">
          <ErrorLine text={ownError || thread.error} />
          <button type="button" className="ui-way" onClick={tryAgain}>
            {translate('重试')}
          </button>
        </div>
      )}
      {canSendDirect === false && !isBlocked && (
        <p className="talk-note">{translate('对方回复或互相关注前，只能发送一条私信。')}</p>
      )}
      {children}
      <DirectWrite
        person={person}
        maySend={maySend}
        online={online}
        placeholder={isBlocked ? '当前无法与该用户互动。' : '聊点什么…'}
        onSend={(body, images) => {
          // A standing error is taken as a reason to reload too, not just to clear the line. The
          // `after` below comes from `messages` rather than `shown`, so it names a loaded message
          // and not one still waiting in the queue.
          if (ownError) tryAgain()
          void directQueue.write(person, { accountId, body, images, after: messages.at(-1)?.id })
        }}
        onError={setOwnError}
      />
    </div>
  )
}

/** The notices of this talk are read once its messages are in sight; the same ones are sent once. */
function useReadNotices(ids: string[] | undefined, online: boolean, onError: (text: string) => void) {
  const visible = useVisible()
  // The joined ids of the last request. A ref, because changing it needs no new render.
  const sent = useRef('')
  const [tries, setTries] = useState(0)
  // Joined to a string, the ids are compared by value: a reload that brings a new array with the
  // same ids doesn't run the effect again.
  const wanted = ids?.join() ?? ''

  // biome-ignore lint/correctness/useExhaustiveDependencies: another try sends them again
  useEffect(() => {
    // Going online or coming into view runs the effect again, so ids held back here are sent then.
    if (!wanted || !online || !visible || wanted === sent.current) return
    // Noted before the reply comes, so that a second run meanwhile doesn't send the same ids
    // twice. It stays set after a failure, which is why trying again needs `forget`.
    sent.current = wanted
    runCommand('notification.readmany', { ids: wanted.split(',') }).catch((error) =>
      onError(messageOf(error, '已读状态未同步，请重试。')),
    )
  }, [wanted, online, visible, onError, tries])

  return {
    forget() {
      sent.current = ''
      // Emptying the ref doesn't run the effect by itself; the changed count does.
      setTries((before) => before + 1)
    },
  }
}
