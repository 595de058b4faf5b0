/*
 * Shows the conversation list and the open chat side by side and decides from the address which
 * chat that is. Team chats come from the live workspace and direct chats from their own inbox;
 * both are merged into one list once the first loading is over. Opening a row first stores the
 * scroll position through `useListPlace`, then the link changes the address, and closing the chat
 * restores that position. The `refresh` function reads both sources again, on request as well as
 * when the window regains focus or the network returns.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Link, useLocation } from 'react-router'
import type { InteractionGroup } from '../../../contracts/messages'
import {
  ErrorLine,
  Icon,
  icons,
  type LiveWorkspace,
  lazyComponent,
  notificationPreferences,
  ReferenceHeader,
  RouteBoundary,
  ShoreDrawing,
  teamConversations,
  translate,
  useBackTarget,
  useUiLanguage,
} from '../../core'
import { UnreadCount } from '../count'
import { INTERACTION_PAGES } from '../interactions/pages'
import { countNotices } from '../notices/classify'
import { useOnline } from '../use-presence'
import { ConversationList, conversationPath } from './conversation-list'
import { mergeConversations } from './conversations'
import { DirectChatPanel } from './direct-chat'
import { GroupChatPanel } from './group-chat'
import { MoreMenu } from './more-menu'
import { useChatViewport } from './use-chat-viewport'
import { useDirectInbox } from './use-direct-data'
import { useReadTeam } from './use-read-team'
import './conversation-inbox.css'

const NewConversationDialog = lazyComponent(
  async () => (await import('./new-conversation')).NewConversationDialog,
)

/** All conversations, and beside them the open one. Which one that is, filter and search stand in the address. */
export function ConversationInbox({ live }: { live: LiveWorkspace }) {
  useUiLanguage()
  const { search } = useLocation()
  const query = new URLSearchParams(search)
  const person = query.get('person') ?? ''
  // `person` wins if the address holds both, so at most one chat panel is drawn.
  const room = person ? '' : (query.get('conversation') ?? '')
  const isOpen = person !== '' || room !== ''
  const online = useOnline()
  const [isNew, setNew] = useState(false)
  const list = useRef<HTMLElement>(null)
  const pane = useRef<HTMLElement>(null)
  const searchField = useRef<HTMLInputElement>(null)
  const { target, back } = useBackTarget('/v2/messages')
  const backLabel = target.startsWith('/v2/messages') ? '返回会话列表' : '返回'

  const inbox = useDirectInbox()
  const { data, error } = live
  const me = translate('我')
  const teams = useMemo(() => teamConversations(data), [data])
  // The workspace counts as loading until it has either data or an error, so a failed read does
  // not leave the list waiting forever.
  const isLoading = (!data && !error) || inbox.loading
  // Rows that come later would push others from under the finger; those that are shown stay.
  const [showsRows, setShowsRows] = useState(!isLoading)
  // Setting state during render makes React render again at once, before the empty list reaches
  // the screen. The condition keeps this from looping, and the flag never goes back to false, so a
  // later refresh does not empty the list.
  if (!isLoading && !showsRows) setShowsRows(true)
  // `me` is a dependency because it is translated: after a change of language the merged rows have
  // to be built anew.
  const conversations = useMemo(
    () => (showsRows ? mergeConversations(teams, inbox.data?.conversations ?? [], me) : []),
    [showsRows, teams, inbox.data, me],
  )
  const unread = useMemo(() => countNotices(data), [data])
  // Undefined while the workspace is still loading as well as when the chat is not among the
  // teams. The reader pane below tells the two apart by whether `data` is there.
  const team = teams.find(({ id }) => id === room)
  const readTeam = useReadTeam(team, online)
  const rememberList = useListPlace(list, searchField, isOpen)
  useChatViewport(pane, isOpen)

  function refresh() {
    void inbox.refresh()
    void live.refresh()
  }
  // The retry button and the menu come through here and also call `forget` on the read state of
  // the team; the refresh on focus or reconnection leaves that alone.
  function refreshAll() {
    readTeam.forget()
    refresh()
  }
  // The chain stops at the first true value: a hidden page or a missing connection skips the
  // refresh. As an effect event it sees the latest `refresh`, although the listeners are attached
  // just once.
  const refreshIfSeen = useEffectEvent(() => document.hidden || !navigator.onLine || refresh())
  useEffect(() => {
    const read = () => void refreshIfSeen()
    window.addEventListener('focus', read)
    window.addEventListener('online', read)
    return () => {
      window.removeEventListener('focus', read)
      window.removeEventListener('online', read)
    }
  }, [])

  const offline = !online && (
    <p className="talk-note" role="status">
      {translate('当前离线，联网后自动更新。')}
    </p>
  )
  const retry = (
    <button type="button" className="ui-way" disabled={!online} onClick={refreshAll}>
      {translate('重试')}
    </button>
  )
  // An empty text is returned as it is, and React draws nothing for it, so callers can pass an
  // error without testing it first.
  const trouble = (text: string) =>
    text && (
      <div className="talk-trouble">
        <ErrorLine text={text} />
        {retry}
      </div>
    )
  // One line serves both sources. If both have failed, the workspace error is the one shown.
  const listError = error || inbox.error

  return (
    <div className="ref-page message-centre" data-chat-open={isOpen || undefined}>
      <ReferenceHeader
        title="消息"
        brand
        actions={
          <>
            <button
              type="button"
              className="ui-icon-btn"
              aria-label={translate('新建会话')}
              onClick={() => setNew(true)}
            >
              <Icon of={icons.plus} />
            </button>
            <MoreMenu onRefresh={refreshAll} />
          </>
        }
      />
      <nav className="message-kinds" aria-label={translate('互动消息')}>
        {Object.entries(INTERACTION_PAGES).map(([group, { title, icon }]) => (
          <Link key={group} to={`/v2/messages?interaction=${group}`}>
            <span>
              <Icon of={icon} size={22} />
              <UnreadCount of={unread[group as InteractionGroup]} />
            </span>
            {translate(title)}
          </Link>
        ))}
      </nav>
      <div className="message-panes">
        <section ref={list} className="message-list" aria-label={translate('会话列表')}>
          <ConversationList
            conversations={conversations}
            current={person ? `direct:${person}` : `group:${room}`}
            officialUnread={unread.other}
            showsUnread={notificationPreferences(data).messages}
            loading={isLoading}
            hasFailed={listError !== ''}
            trouble={
              <>
                {offline}
                {trouble(listError)}
              </>
            }
            search={searchField}
            onOpen={rememberList}
            onNew={() => setNew(true)}
          />
        </section>
        <section ref={pane} className="message-reader" aria-label={translate('聊天区域')}>
          {person && (
            <DirectChatPanel key={person} person={person} onBack={back} backLabel={backLabel} online={online}>
              {offline}
            </DirectChatPanel>
          )}
          {team && (
            <GroupChatPanel
              key={team.id}
              conversation={team}
              live={live}
              online={online}
              onBack={back}
              backLabel={backLabel}
            >
              {trouble(error || readTeam.error)}
              {offline}
            </GroupChatPanel>
          )}
          {room && !team && (
            <div className="ui-empty message-choose" data-corner="">
              <p role={error || data ? 'alert' : 'status'}>
                {translate(error || (data ? '此群聊已结束或当前无法访问。' : '正在读取会话…'))}
              </p>
              <button type="button" className="ui-btn" onClick={back}>
                {translate('返回会话列表')}
              </button>
              {retry}
              {offline}
            </div>
          )}
          {!isOpen && (
            <div className="ui-empty message-choose">
              <ShoreDrawing />
              <b>{translate('选择一个会话')}</b>
              <span>{translate('在这里延续校园里的交流。')}</span>
            </div>
          )}
        </section>
      </div>
      {isNew && (
        <RouteBoundary fallback={null}>
          <NewConversationDialog
            onClose={() => setNew(false)}
            destination={(id) => conversationPath(search, 'direct', id)}
          />
        </RouteBoundary>
      )}
    </div>
  )
}

/** The list stands where it was left when the chat closes, and the row that was opened has the focus again. */
function useListPlace(
  list: React.RefObject<HTMLElement | null>,
  search: React.RefObject<HTMLInputElement | null>,
  isOpen: boolean,
) {
  // Holds the row, the scroll position of the list and that of the window. It stays null when a
  // chat was opened directly by its address, and then closing it restores nothing.
  const place = useRef<{ key: string; top: number; offset: number } | null>(null)

  useLayoutEffect(() => {
    // A layout effect, so the list is back in place before the browser paints it.
    if (isOpen || !place.current || !list.current) return
    const { key, top, offset } = place.current
    // Cleared before use, so one stored place is restored just once.
    place.current = null
    list.current.scrollTop = top
    // The row may be gone by now, filtered out or no longer in the data; the focus then goes to
    // the search field. `preventScroll` keeps focusing from undoing the position just set.
    const row = list.current.querySelector<HTMLElement>(`[data-row="${CSS.escape(key)}"]`)
    ;(row ?? search.current)?.focus({ preventScroll: true })
    // The window follows one frame later than the list. If a chat opens again before that frame,
    // the cleanup cancels the jump.
    const frame = requestAnimationFrame(() => window.scrollTo({ top: offset, behavior: 'instant' }))
    return () => cancelAnimationFrame(frame)
  }, [isOpen, list, search])

  return (key: string) => {
    // Only the step from no chat to a chat stores positions. Going from chat A to chat B with the
    // list at 300 keeps the place from before A and changes just the key, so B's row gets the
    // focus on closing.
    if (!isOpen) place.current = { key, top: list.current?.scrollTop ?? 0, offset: window.scrollY }
    else if (place.current) place.current.key = key
  }
}
