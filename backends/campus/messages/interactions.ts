/*
 * Works out what a notification shows and where it leads, afresh for the reader at the time of
 * asking. An interaction is resolved from its event to an action, then to the person behind it and
 * the note or comment it is about, with the reader's rights checked on the way. targetOf relies on
 * the same result for its link, so a list entry and its target agree on what is still reachable.
 * Messages and other notices take routes of their own.
 */
import {
  classifyInteractionEvent,
  type InteractionAction,
  type InteractionItem,
  type NotificationTarget,
} from '../../../contracts/messages'
import type { Account, Campus, Notification } from '../campus'
import { pictureAddresses } from '../community/media'
import { isCommentReadable, isReadable } from '../community/notes'
import { areApart, shownName } from '../community/people'
import type { CommentEntity, NoteEntity } from '../community/records'

/**
 * The names are anchored right after the dot, so "commentlike" is not taken for "like". An event
 * that fits none of them counts as a comment.
 */
const actionOf = ({ event }: Notification) =>
  (/^community\.(like|save|commentlike|follow|reply|mention)/.exec(event)?.[1] ??
    'comment') as InteractionAction

const unavailable = '这条互动暂不可查看。'

/** The note and the comment that an interaction is about, as far as its reader may see them. */
function subjectOf(campus: Campus, account: Account, { entityId = '' }: Notification) {
  const entity = campus.entities.get(entityId)
  const comment = entity?.kind === 'comment' ? (entity as unknown as CommentEntity) : undefined
  // A comment leads to the note it belongs to; otherwise the entity itself must be the note. Both
  // have to be readable, so a visible comment under a hidden note gives nothing.
  const note = campus.entities.get(comment?.data.postId ?? entityId)
  if (note?.kind !== 'post' || !isReadable(campus, account, note as unknown as NoteEntity)) return null
  if (comment && !isCommentReadable(campus, account, comment)) return null
  return { note: note as unknown as NoteEntity, comment }
}

export function interactionOf(campus: Campus, account: Account, notice: Notification): InteractionItem {
  const { id, actorId = '', createdAt, readAt } = notice
  const common = { id, createdAt, readAt: readAt ?? '', quote: '', post: null }
  const action = actionOf(notice)
  // Without an actor there is nobody to link to or check, so the stored text is shown as it is.
  if (!actorId) {
    return { ...common, action: 'legacy', actor: null, body: notice.body, path: null, status: 'legacy' }
  }

  const actor = campus.accounts.get(actorId)
  const subject = action === 'follow' ? null : subjectOf(campus, account, notice)
  // A missing actor, two people kept apart and an unreadable subject share one answer, which does
  // not tell the reader which of them it was. A follow has no subject, so its null is no obstacle.
  if (!actor || areApart(campus, account.id, actorId) || (action !== 'follow' && !subject)) {
    return { ...common, action, actor: null, body: unavailable, path: null, status: 'unavailable' }
  }
  const profilePath = `/v2/community?person=${encodeURIComponent(actorId)}`
  const person = { id: actorId, name: shownName(actor), avatar: actor.avatar ?? '', profilePath }
  const shown = { ...common, action, actor: person, body: '', status: 'available' } as const
  // Only a follow gets here without a subject; it leads to the follower's profile.
  if (!subject) return { ...shown, path: profilePath }

  const { note, comment } = subject
  const [thumbnail] = pictureAddresses(note)
  const answered = campus.entities.get(comment?.data.replyToId ?? '') as CommentEntity | undefined
  // A liked comment is quoted and leaves the body empty, while a reply has its own words as the
  // body and quotes the comment it answers. Other actions quote nothing.
  const quoted = action === 'commentlike' ? comment : action === 'reply' ? answered : undefined
  return {
    ...shown,
    body: action === 'commentlike' ? '' : (comment?.data.body ?? ''),
    quote: quoted?.data.body ?? '',
    post: { title: note.data.title, ...(thumbnail && { thumbnail }) },
    path: `/v2/community?item=${encodeURIComponent(note.id)}`,
  }
}

/** Where a notice leads for its reader now; what it is about may be gone, or no longer theirs to see. */
export function targetOf(campus: Campus, account: Account, notice: Notification): NotificationTarget {
  // A message leads to the talk with its sender for as long as that account exists; the text of
  // the message is not looked up.
  if (notice.event === 'community.message' && campus.accounts.has(notice.actorId ?? '')) {
    return { status: 'available', path: `/v2/messages?person=${encodeURIComponent(notice.actorId!)}` }
  }
  if (classifyInteractionEvent(notice.event)) {
    // Unavailable and legacy interactions both have a null path, so here they end in the same
    // reason.
    const { path } = interactionOf(campus, account, notice)
    return path ? { status: 'available', path } : { status: 'unavailable', reason: unavailable }
  }
  if (!notice.entityId) return { status: 'unavailable', reason: '这条通知没有关联内容。' }
  const path = campus.noticePath(notice)
  return path
    ? { status: 'available', path }
    : { status: 'unavailable', reason: '相关内容已删除或不再公开。' }
}
