/*
 * Sorts notifications by their dotted event names, in two independent ways, and words the link
 * that a notice offers. placeOf decides where a notice stands, and countNotices tallies the unread
 * ones by that place; noticeCategory serves filters and headings instead. noticeLinkLabel looks
 * beyond the event to the workspace's entities, because the same event can have a label or none
 * depending on them.
 */
import { classifyInteractionEvent, type InteractionGroup } from '../../../contracts/messages'
import type { WorkspaceNotification, WorkspaceSnapshot } from '../../../contracts/workspace'
import { countsAsUnread } from '../../core'

/** Where a notice stands: on an interaction page, in its chat, or among the official ones. Who may only browse has no chats. */
export function placeOf(
  { event }: Pick<WorkspaceNotification, 'event'>,
  workspace: WorkspaceSnapshot | null,
): InteractionGroup | 'chat' | 'other' {
  const mayTalk = workspace?.capabilities?.alumniInteraction !== 'certification-required'
  // Without the right to talk this falls to the classifier, which knows no group for
  // community.message, so the notice lands in 'other'.
  if (event === 'community.message' && mayTalk) return 'chat'
  return classifyInteractionEvent(event) ?? 'other'
}

/** The unread notices of each place. */
export function countNotices(workspace: WorkspaceSnapshot | null) {
  const counts = { reactions: 0, followers: 0, comments: 0, chat: 0, other: 0 }
  for (const notice of workspace?.notifications ?? []) {
    if (workspace && countsAsUnread(workspace, notice)) counts[placeOf(notice, workspace)] += 1
  }
  return counts
}

export const NOTICE_CATEGORIES = ['全部', '活动', '交流', '社区', '系统'] as const
export type NoticeCategory = Exclude<(typeof NOTICE_CATEGORIES)[number], '全部'>

export const NOTICE_KINDS: Record<NoticeCategory, string> = {
  活动: '活动通知',
  交流: '交流通知',
  社区: '社区通知',
  系统: '系统通知',
}

export function noticeCategory(event: string): NoticeCategory {
  if (event.startsWith('activity.')) return '活动'
  // The trailing dot keeps to whole segments: alumni.booking.confirmed matches, while
  // alumni.certified falls through to 系统.
  if (/^(coffee|alumni\.booking|alumni\.slot|room)\./.test(event)) return '交流'
  return /^(post|comment|community)\./.test(event) ? '社区' : '系统'
}

/**
 * The name must end here or go on with a dot, so community.post matches and community.posted
 * doesn't.
 */
const aboutNote = /^(post\.|community\.(post|like|save|comment|reply|commentlike)(\.|$))/
const takenDown = /hidden|delete|removed|rejected/

/** Where a notice leads, in a few words; nothing where that can't be told before it is opened. */
export function noticeLinkLabel(
  { event, entityId }: Pick<WorkspaceNotification, 'event' | 'entityId'>,
  workspace: WorkspaceSnapshot | null,
) {
  if (!workspace) return
  // Stands before the entityId check because a follow needs no entity to have a label.
  if (event === 'community.follow') return '查看粉丝'
  if (!entityId) return
  const find = (id: unknown) => workspace.entities?.find((entity) => entity.id === id)
  const isOwnRoom = (id: unknown) => {
    const room = find(id)
    return room?.kind === 'room' && room.data.isMember === true
  }
  // An entity that isn't found leaves `kind` undefined and `data` empty, so the checks by kind
  // fail quietly and the one by event still works.
  const { kind, data = {} } = find(entityId) ?? {}
  if (kind === 'activity' && data.status === 'published') return '查看活动'
  if (kind === 'coffeeBooking') return '查看预约'
  if (isOwnRoom(entityId)) return '查看队伍'
  if (kind === 'roomApplication' && isOwnRoom(data.roomId)) return '查看队伍申请'
  if (aboutNote.test(event) && !takenDown.test(event)) return '查看帖子'
  if (kind === 'comment' && typeof data.postId === 'string') return '查看评论所在帖子'
}
