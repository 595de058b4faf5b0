/*
 * Derives names, notification settings, unread counts and team chats from a workspace snapshot.
 * Both countTeamUnread and teamConversations start from teamMessages, which groups messages by
 * joined room and supplies one unread rule, so the total and the counts per chat agree. Nothing is
 * stored between calls, and a missing workspace gives zero or an empty list.
 */
import type { WorkspaceEntity, WorkspaceNotification, WorkspaceSnapshot } from '../../../contracts/workspace'
import { ownEntity } from '../data/own-entity'

type Workspace = WorkspaceSnapshot | null | undefined

export interface GroupMessage {
  id: string
  createdAt: string
  personId: string
  from: string
  avatar: string
  mine: boolean
  body: string
  time: string
  unread: boolean
}

/** The talk of one partner team. */
export interface GroupConversation {
  id: string
  createdAt: string
  title: string
  messages: GroupMessage[]
  unread: number
}

const text = (value: unknown) => (typeof value === 'string' ? value : '')

// stays Chinese: a name, not a word
export function personDisplay(workspace: Workspace, personId: string | undefined, fallback = '用户') {
  const person = workspace?.people?.find(({ id }) => id === personId)
  return { name: person?.nickname || person?.name || fallback, avatar: person?.avatar ?? '' }
}

/**
 * Both switches are on unless false itself is stored, so an account without saved preferences gets
 * everything counted.
 */
export function notificationPreferences(workspace: Workspace) {
  const own = ownEntity(workspace, 'preferences')?.data
  return { messages: own?.messages !== false, teams: own?.teams !== false }
}

/**
 * Events that begin with "room." follow the teams switch, all others the messages switch. Switched
 * off, a notification counts as read even without readAt.
 */
export function countsAsUnread(workspace: Workspace, notification: WorkspaceNotification): boolean {
  if (notification.readAt) return false
  const { messages, teams } = notificationPreferences(workspace)
  return notification.event.startsWith('room.') ? teams : messages
}

const isJoinedRoom = ({ kind, data }: WorkspaceEntity) =>
  kind === 'room' && data.status === 'open' && data.visibility === 'visible' && data.isMember === true

/** The messages of every team that the account belongs to, each with whether it is still unread. */
function teamMessages(workspace: WorkspaceSnapshot) {
  const { entities = [], relations = [], account } = workspace
  const read = new Set(
    relations.filter(({ kind }) => kind === 'message.read').map(({ entityId }) => entityId),
  )
  // Each joined room gets an entry, even without messages; teamConversations relies on that when
  // it reads the map without a check. Messages of other rooms find no entry and are dropped. The
  // arrays are new on every call, so sorting them in place leaves the workspace alone.
  const rooms = new Map(entities.filter(isJoinedRoom).map((room) => [room.id, [] as WorkspaceEntity[]]))
  for (const entity of entities) {
    if (entity.kind === 'message') rooms.get(text(entity.data.roomId))?.push(entity)
  }
  // Own messages never count as unread, whether or not a read relation exists for them.
  const isUnread = ({ id, ownerId }: WorkspaceEntity) => ownerId !== account.id && !read.has(id)
  return { rooms, isUnread }
}

/**
 * Skips the sorting and the name lookups that teamConversations does. The notification preferences
 * play no part in this number.
 */
export function countTeamUnread(workspace: Workspace): number {
  if (!workspace) return 0
  const { rooms, isUnread } = teamMessages(workspace)
  return [...rooms.values()].flat().filter(isUnread).length
}

export function teamConversations(workspace: Workspace): GroupConversation[] {
  if (!workspace) return []
  const { rooms, isUnread } = teamMessages(workspace)
  return (workspace.entities ?? []).filter(isJoinedRoom).map((room) => {
    const messages = rooms
      .get(room.id)!
      .sort((a, b) => compare(a.createdAt, b.createdAt) || compare(a.id, b.id))
      .map((message): GroupMessage => {
        const { name, avatar } = personDisplay(workspace, message.ownerId)
        return {
          id: message.id,
          createdAt: message.createdAt,
          personId: message.ownerId ?? '',
          from: name,
          avatar,
          mine: message.ownerId === workspace.account.id,
          body: text(message.data.body),
          /** Only said in an open chat: written out for all of them, it would hold the list up. */
          get time() {
            return new Date(message.createdAt).toLocaleString('zh-CN')
          },
          unread: isUnread(message),
        }
      })
    const unread = messages.filter((message) => message.unread).length
    return { id: room.id, createdAt: room.createdAt, title: text(room.data.title), messages, unread }
  })
}

/**
 * Compares strings by code units, which puts timestamps in order of time as long as they share one
 * ISO format and zone. Equal times give 0, and the id then decides, so the order stays the same
 * between calls.
 */
const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)
