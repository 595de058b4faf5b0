export const INTERACTION_GROUPS = ['reactions', 'followers', 'comments'] as const
export type InteractionGroup = (typeof INTERACTION_GROUPS)[number]

/** The interaction page on which a notice stands; without one it is an official notice. */
export function classifyInteractionEvent(event: string): InteractionGroup | undefined {
  if (/^community\.(like|save|commentlike)$/.test(event)) return 'reactions'
  if (event === 'community.follow') return 'followers'
  return /^(comment\.|community\.(comment|reply|mention))/.test(event) ? 'comments' : undefined
}

export interface DirectConversation {
  /** The other person's account. */
  id: string
  name: string
  avatar: string
  /** The last message. */
  body: string
  createdAt: string
  unread?: number
  /** The reader wrote the last message. */
  mine?: boolean
}

export interface DirectInbox {
  accountId: string
  conversations: DirectConversation[]
}

export interface DirectMessage {
  id: string
  body: string
  images: string[]
  createdAt: string
  mine: boolean
}

interface Person {
  id: string
  name: string
  avatar: string
}

export interface DirectThread {
  accountId: string
  /** `blocked`: one of the two has blocked the other. */
  profile: Person & { blocked: boolean; self: boolean }
  selfProfile: Person
  /** The newest pages up to the one that was asked for, the oldest message first. */
  messages: DirectMessage[]
  messagesHasMore: boolean
  /** False while the other has to answer first, or the two have to follow each other. */
  canSendDirect?: boolean
  unreadNoticeIds: string[]
}

export type InteractionAction =
  'like' | 'save' | 'commentlike' | 'follow' | 'comment' | 'reply' | 'mention' | 'legacy'

export interface InteractionItem {
  /** The id of its notice. */
  id: string
  action: InteractionAction
  actor: (Person & { profilePath?: string }) | null
  post: { title: string; thumbnail?: string } | null
  /** The comment; where it can't be shown, what is said instead. */
  body: string
  /** The reader's comment that was liked or answered. */
  quote: string
  path: string | null
  status: 'available' | 'legacy' | 'unavailable'
  readAt: string
  createdAt: string
}

export interface InteractionItemPage {
  items: InteractionItem[]
  unread: number
  nextCursor?: string
}

/** Where a notice leads, or why it leads nowhere. */
export interface NotificationTarget {
  status: 'available' | 'unavailable'
  path?: string
  reason?: string
}

export interface NotificationDelivery {
  /** Empty once the account is gone. */
  recipientId: string
  status: 'sent' | 'failed'
  attempts: number
  /** `recipient_ineligible` for somebody who is no current student any more. */
  error?: string
}

/** One notice that operators sent, with what became of it for each student. */
export interface NotificationDeliveryBatch {
  id: string
  version: number
  createdAt: string
  data: { body: string; deliveries: NotificationDelivery[] }
}

/** How many notices a batch produced, and how many of them have been read. */
export interface NotificationBatchSummary {
  id: string
  createdAt: string
  total: number
  read: number
}

/** The deliveries that were tried; `excluded` people were no longer in the audience and got none. */
export interface NotificationSendResult {
  id: string
  version: number
  recipients: number
  excluded: number
  sent: number
  failed: number
  deliveries: NotificationDelivery[]
}

export interface MessageEntities {
  /** What a member said in the chat of a team. */
  message: { roomId: string; body: string }
}

interface Done {
  id: string
}

export interface MessageCommands {
  'direct.send': {
    input: { targetId: string; body: string; images?: string[] }
    answer: Done & { createdAt: string }
  }
  'message.send': { input: { roomId: string; body: string }; answer: Done }
  'message.read': { input: { roomId: string; ids: string[] }; answer: Done }
  'notification.read': { input: { id: string }; answer: Done }
  'notification.readmany': { input: { ids: string[] }; answer: { ids: string[] } }
  'notification.send': { input: { recipients: string[]; body: string }; answer: NotificationSendResult }
  'notification.retry': { input: { id: string; expectedVersion: number }; answer: NotificationSendResult }
}

export interface MessageRoutes {
  'GET /api/community/inbox': { answer: DirectInbox }
  'GET /api/community/direct': { query: { person: string; page?: number }; answer: DirectThread }
  'GET /api/community/direct/:message/images/:picture': { answer: Blob }
  'GET /api/notifications/interactions': {
    query: { group: InteractionGroup; kind?: 'all' | 'like' | 'save'; cursor?: string }
    answer: InteractionItemPage
  }
  'GET /api/notifications/:id/target': { answer: NotificationTarget }
}
