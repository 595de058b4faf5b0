/*
 * Turns team chats and private talks into rows of one shape, sorts and filters them, and words
 * their times. Merging comes first and fixes the order; filtering keeps that order. The time is
 * worded separately from a row's instant and a given `now`, counting days by a clock eight hours
 * ahead of UTC.
 */
import type { DirectConversation } from '../../../contracts/messages'
import type { GroupConversation } from '../../core'

/** A row of the list: a private talk, or the chat of a team. */
export interface Conversation {
  /**
   * The kind stands before the id, so a team and a person with the same id stay apart.
   */
  key: string
  id: string
  kind: 'group' | 'direct'
  name: string
  avatar?: string
  /** The last message. */
  body: string
  /**
   * For a team without messages this is when the team was created.
   */
  createdAt: string
  unread: number
  mine: boolean
}

export const CONVERSATION_FILTERS = { all: '全部', unread: '未读', direct: '私信', group: '群聊' } as const
export type ConversationFilter = keyof typeof CONVERSATION_FILTERS

/**
 * An unreadable time counts as 0 and sinks to the end; NaN would make the comparison useless.
 */
const timeOf = ({ createdAt }: Conversation) => Date.parse(createdAt) || 0

/** All conversations, the latest first; `me` is how the reader's own words are introduced. */
export function mergeConversations(
  teams: GroupConversation[],
  people: DirectConversation[],
  me = '我',
): Conversation[] {
  const groups = teams.map(({ id, title, createdAt, messages, unread }): Conversation => {
    const last = messages.at(-1)
    return {
      key: `group:${id}`,
      id,
      kind: 'group',
      name: title,
      body: last ? `${last.mine ? me : last.from}：${last.body}` : '',
      createdAt: last?.createdAt ?? createdAt,
      unread,
      mine: last?.mine ?? false,
    }
  })
  // `person` is spread first so that the fields after it win; a missing count becomes 0.
  const direct = people.map(
    ({ unread = 0, mine, ...person }): Conversation => ({
      ...person,
      key: `direct:${person.id}`,
      kind: 'direct',
      unread: Math.max(0, unread),
      mine: mine === true,
    }),
  )
  // At equal times the smaller key goes first, and `direct:` sorts before `group:`.
  return [...groups, ...direct].sort(
    (one, other) => timeOf(other) - timeOf(one) || (one.key < other.key ? -1 : 1),
  )
}

export function filterConversations(
  conversations: Conversation[],
  filter: ConversationFilter,
  query: string,
) {
  // An empty query is part of every text, so it filters nothing out.
  const words = query.trim().toLocaleLowerCase()
  return conversations.filter(
    ({ kind, unread, name, body }) =>
      (filter === 'all' || filter === kind || (filter === 'unread' && unread > 0)) &&
      `${name} ${body}`.toLocaleLowerCase().includes(words),
  )
}

const minute = 60_000
const hour = 60 * minute
/**
 * Shifted by eight hours, so that the UTC getters read the campus clock; it is no longer the true
 * instant.
 */
const campusClock = (time: number) => new Date(time + 8 * hour)
const campusDay = (time: number) => Math.floor((time + 8 * hour) / (24 * hour))

/** How long ago, or when, by the campus's clock. */
export function formatConversationTime(time: string, now: number, language: 'zh' | 'en' = 'zh') {
  const then = Date.parse(time)
  if (Number.isNaN(then)) return ''
  const isEnglish = language === 'en'
  const ago = Math.max(0, now - then)
  const minutes = Math.floor(ago / minute)
  // stays Chinese: the English stands beside it
  if (ago < minute) return isEnglish ? 'Now' : '刚刚'
  // stays Chinese: as above
  if (ago < hour) return isEnglish ? `${minutes}m` : `${minutes}分钟前`

  // Counts midnights passed, not spans of 24 hours: 23:50 is yesterday at 10:00, though barely ten
  // hours ago.
  const days = campusDay(now) - campusDay(then)
  const date = campusClock(then)
  if (days === 0) return date.toISOString().slice(11, 16)
  // stays Chinese: as above
  if (days === 1) return isEnglish ? 'Yesterday' : '昨天'
  const year = date.getUTCFullYear()
  const parts = [date.getUTCMonth() + 1, date.getUTCDate()]
  if (year !== campusClock(now).getUTCFullYear()) parts.unshift(year)
  if (!isEnglish) return parts.join('/')
  // Reversed, the day leads: [5, 3] becomes 03/05, and a year in front moves to the end.
  const inEnglish = parts.reverse().map((part) => `${part}`.padStart(2, '0'))
  return inEnglish.join('/')
}
