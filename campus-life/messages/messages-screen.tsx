/*
 * Picks one of three views from the query string: a known interaction group first, then
 * view=notifications, and the chats for everything else.
 */
import { useLocation } from 'react-router'
import { INTERACTION_GROUPS } from '../../contracts/messages'
import { notificationPreferences, useWorkspace } from '../core'
import { ConversationInbox } from './chats/conversation-inbox'
import { InteractionPanel, kindOf } from './interactions/interaction-panel'
import { NoticesView } from './notices/notices-view'
import './messages.css'

/** The message centre: conversations, interactions and notices, whichever the address names. */
export function V2Messages() {
  const live = useWorkspace(10_000)
  const { search } = useLocation()
  const query = new URLSearchParams(search)
  const wanted = query.get('interaction') || query.get('group')
  // A value outside INTERACTION_GROUPS finds nothing and falls through to the checks below.
  const group = INTERACTION_GROUPS.find((one) => one === wanted)
  if (group) {
    const { messages } = notificationPreferences(live.data)
    // The key changes with group and kind, so React mounts a fresh panel instead of carrying state
    // over.
    return <InteractionPanel key={`${group} ${kindOf(group, search)}`} group={group} showBadges={messages} />
  }
  return query.get('view') === 'notifications' ? (
    <NoticesView live={live} />
  ) : (
    <ConversationInbox live={live} />
  )
}
