/*
 * Draws the search box, the filter chips and the rows of conversations, with filter and search
 * words kept in the address so that they survive opening a chat. The address gives `filter` and
 * `words`, these narrow the conversations, and each row becomes a link made by `conversationPath`.
 * Rows are memoized, so what they receive is kept to plain values and one stable ref. Skeleton,
 * error and empty state are chosen from `loading`, `trouble` and `hasFailed`.
 */
import { type MouseEvent, memo, type ReactNode, type RefObject, useMemo, useRef } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import {
  Avatar,
  Icon,
  icons,
  opensElsewhere,
  SearchBox,
  translate,
  useAddressText,
  useNow,
  useUiLanguage,
} from '../../core'
import { UnreadCount } from '../count'
import {
  CONVERSATION_FILTERS,
  type Conversation,
  type ConversationFilter,
  filterConversations,
  formatConversationTime,
} from './conversations'
import './conversation-list.css'

const filters = Object.keys(CONVERSATION_FILTERS) as ConversationFilter[]

/** The address that opens a conversation beside the list as it is. */
export function conversationPath(search: string, kind: Conversation['kind'], id: string) {
  const query = new URLSearchParams(search)
  // Both chat keys are removed before one is set, as an old `person` would win over a new
  // `conversation`. Filter and search stay: `filter=unread&person=7` becomes
  // `filter=unread&conversation=9` for group 9.
  for (const key of ['view', 'person', 'conversation']) query.delete(key)
  query.set(kind === 'direct' ? 'person' : 'conversation', id)
  return `/v2/messages?${query}`
}

interface Props {
  conversations: Conversation[]
  /** The key of the open one. */
  current: string
  officialUnread: number
  /**
   * Governs the numbers on the conversation rows alone; the official row shows its count
   * regardless, and unread rows keep their `is-unread` class.
   */
  showsUnread: boolean
  loading: boolean
  /** What went wrong, and what the list should know of the line. */
  trouble: ReactNode
  /**
   * Holds back the empty state, so that a failed read is not presented as having no conversations.
   */
  hasFailed: boolean
  search: RefObject<HTMLInputElement | null>
  onOpen(key: string): void
  onNew(): void
}

export function ConversationList(props: Props) {
  const { conversations, current, officialUnread, showsUnread, loading, trouble, hasFailed, onNew } = props
  const language = useUiLanguage()
  const now = useNow(10_000)
  const location = useLocation()
  const navigate = useNavigate()
  const { text, words, set, field } = useAddressText()
  const query = new URLSearchParams(location.search)
  // A missing or unknown value in the address falls back to `all`.
  const filter = filters.find((one) => one === query.get('filter')) ?? 'all'
  const rows = useMemo(
    () => filterConversations(conversations, filter, words),
    [conversations, filter, words],
  )
  // The parent passes a new function on each render. Rows get this ref instead, which stays the
  // same object, so they need not draw again and still call the latest function on a click.
  const onOpen = useRef(props.onOpen)
  onOpen.current = props.onOpen

  function choose(next: ConversationFilter) {
    // `all` is the default and is left out of the address.
    query.delete('filter')
    if (next !== 'all') query.set('filter', next)
    // The words may be on their way into the address.
    query.delete('q')
    // Taken from the field and not from the address, so a word typed just before the click is not
    // lost. Blank text removes the search altogether.
    if (text.trim()) query.set('q', text.trim())
    // Replaces the history entry, so going back does not step through every filter tried. The
    // location state is handed on, as navigating without it would drop it.
    navigate({ search: `${query}` }, { replace: true, state: location.state, preventScrollReset: true })
  }

  return (
    <>
      <SearchBox
        ref={props.search}
        text={text}
        onClear={() => set('')}
        clearLabel={translate('清空搜索')}
        aria-label={translate('搜索会话和最近消息')}
        placeholder={translate('搜索会话和最近消息')}
        {...field}
      />
      <div className="message-filters" role="group" aria-label={translate('会话筛选')}>
        {filters.map((one) => (
          <button
            key={one}
            type="button"
            className="ui-chip"
            aria-pressed={one === filter}
            onClick={() => choose(one)}
          >
            {translate(CONVERSATION_FILTERS[one])}
          </button>
        ))}
      </div>
      {trouble}
      <div className="message-rows ui-list" aria-busy={loading}>
        <div>
          <Link className="message-row ui-row" to="/v2/messages?view=notifications&presentation=page">
            <span className="message-official" aria-hidden="true">
              <Icon of={icons.bell} size={21} />
            </span>
            <span className="ui-grow">
              <b>{translate('官方消息')}</b>
            </span>
            <span className="message-when">
              <UnreadCount of={officialUnread} />
            </span>
          </Link>
        </div>
        {rows.map(({ key, id, kind, name, avatar, body, createdAt, unread }) => (
          <ConversationRow
            key={key}
            name={name}
            avatar={avatar}
            person={kind === 'direct' ? id : undefined}
            preview={body.replace(/\s+/g, ' ').trim()}
            createdAt={createdAt}
            time={formatConversationTime(createdAt, now, language)}
            unread={unread}
            showsUnread={showsUnread}
            isCurrent={key === current}
            to={conversationPath(location.search, kind, id)}
            rowKey={key}
            onOpen={onOpen}
          />
        ))}
        {loading && <Skeleton rows={rows.length ? 1 : 4} />}
        {!loading && !hasFailed && rows.length === 0 && (
          <NothingFound isSearch={words.trim() !== ''} filter={filter} onNew={onNew} />
        )}
      </div>
    </>
  )
}

/**
 * Strings, numbers and booleans apart from the ref, so the shallow comparison of `memo` works. The
 * time arrives as finished text: when the clock moves on, a row draws again only if its wording
 * has changed.
 */
interface RowProps {
  rowKey: string
  to: string
  name: string
  avatar?: string
  /** Nobody, for the chat of a team. */
  person?: string
  preview: string
  createdAt: string
  time: string
  unread: number
  showsUnread: boolean
  isCurrent: boolean
  onOpen: RefObject<(key: string) => void>
}

/**
 * A click that opens the link elsewhere, such as in a new tab, does not report to `onOpen`, since
 * the list stays where it is. Without a `person` the row shows the group icon in place of an
 * avatar.
 */
const ConversationRow = memo(function ConversationRow(props: RowProps) {
  useUiLanguage()
  const { rowKey, to, name, avatar, person, preview, createdAt, time, unread, showsUnread, isCurrent } = props
  return (
    <div>
      <Link
        className={`message-row ui-row${unread > 0 ? ' is-unread' : ''}`}
        to={to}
        preventScrollReset
        data-row={rowKey}
        aria-current={isCurrent || undefined}
        onClick={(event: MouseEvent<HTMLAnchorElement>) =>
          !opensElsewhere(event) && props.onOpen.current?.(rowKey)
        }
      >
        {person ? (
          <Avatar name={name} avatar={avatar} personId={person} />
        ) : (
          <span className="ui-avatar" data-tone="2" aria-hidden="true">
            <Icon of={icons.users} size={21} />
          </span>
        )}
        <span className="ui-grow">
          <b className="ui-clip">{name}</b>
          <span className="ui-clip">
            {preview === '[图片]' ? translate('[图片]') : preview || translate('开始一段新对话')}
          </span>
        </span>
        <span className="message-when">
          <time dateTime={createdAt} title={createdAt}>
            {time}
          </time>
          {showsUnread && <UnreadCount of={unread} />}
        </span>
      </Link>
    </div>
  )
})

/**
 * The shapes are hidden from screen readers, which get the status text instead. The list asks for
 * four of them when it is empty and for one below rows already shown.
 */
function Skeleton({ rows }: { rows: number }) {
  return (
    <>
      {Array.from({ length: rows }, (_, index) => (
        <div key={index} className="message-shape" aria-hidden="true">
          <i />
          <span>
            <i />
            <i />
          </span>
        </div>
      ))}
      <p className="sr-only" role="status">
        {translate('正在读取会话…')}
      </p>
    </>
  )
}

function NothingFound({
  isSearch,
  filter,
  onNew,
}: {
  isSearch: boolean
  filter: ConversationFilter
  onNew(): void
}) {
  // The search is tested first: with words typed under the unread filter, the text speaks of no
  // match and not of having no unread chats. The button for a new conversation appears in the last
  // case alone, where starting one would fill the list.
  const [title, description] = isSearch
    ? ['没有匹配的会话', '试试会话名称或最近消息中的关键词。']
    : filter === 'unread'
      ? ['暂无未读会话', '新的未读消息会出现在这里。']
      : ['还没有会话', '从同学的主页发起私信，或在参与的队伍里交流。']
  return (
    <div className="ui-empty">
      <b>{translate(title)}</b>
      <span>{translate(description)}</span>
      {!isSearch && filter !== 'unread' && (
        <button type="button" className="ui-btn" onClick={onNew}>
          {translate('新建会话')}
        </button>
      )}
    </div>
  )
}
