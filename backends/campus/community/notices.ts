import type { RelationMark } from '../../../contracts/relations'
import type { Account, Campus } from '../campus'
import { areApart, shownName } from './people'
import type { CommentEntity, NoteEntity } from './records'

interface Interaction {
  to: string
  event: 'like' | 'save' | 'commentlike' | 'follow' | 'comment' | 'reply'
  actorId: string
  entityId: string
  says: string
}

/** Tells somebody what another person did; the same press after a change of mind tells nothing new. */
export function tell(campus: Campus, { to, event, actorId, entityId, says }: Interaction) {
  if (to === actorId || areApart(campus, to, actorId)) return
  const isSame = (one: { accountId: string; event: string; actorId?: string; entityId?: string }) =>
    one.accountId === to &&
    one.event === `community.${event}` &&
    one.actorId === actorId &&
    one.entityId === entityId
  if (campus.notifications.some(isSame)) return
  const name = shownName(campus.accounts.get(actorId))
  campus.notify(to, `community.${event}`, `${name}${says}`, { actorId, entityId })
}

/** A note that is liked or kept tells its author. */
export function tellOfMark(campus: Campus, account: Account, { id, kind, enabled }: RelationMark) {
  const note = campus.entities.get(id)
  if (!enabled || note?.kind !== 'post' || (kind !== 'like' && kind !== 'save')) return
  const says = `${kind === 'like' ? '赞' : '收藏'}了你的笔记《${note.data.title}》`
  tell(campus, { to: note.ownerId, event: kind, actorId: account.id, entityId: id, says })
}

/** A comment that has become public tells whom it answers, and the author of the note. */
export function tellOfComment(campus: Campus, { id, ownerId, data }: CommentEntity) {
  const note = campus.entities.get(data.postId) as NoteEntity | undefined
  const answered = campus.entities.get(data.replyToId ?? '')
  if (!note) return
  const common = { actorId: ownerId, entityId: id }
  if (answered) {
    tell(campus, { ...common, to: answered.ownerId, event: 'reply', says: `回复了你：${data.body}` })
  }
  if (answered?.ownerId !== note.ownerId) {
    const says = `评论了你的笔记《${note.data.title}》：${data.body}`
    tell(campus, { ...common, to: note.ownerId, event: 'comment', says })
  }
}
