import { fail } from '../../core/refusal'
import type { Account, Campus } from '../campus'
import type { RoomEntity, StoredRoom } from '../operations/rooms'

type Measure = 'hide' | 'restore' | 'finish'

const measures: Record<Measure, { change: Partial<StoredRoom>; says: string }> = {
  hide: { change: { visibility: 'hidden' }, says: '已被下架' },
  restore: { change: { visibility: 'visible' }, says: '已恢复展示' },
  finish: { change: { status: 'finished' }, says: '已被结束' },
}

interface Why {
  reviewer: Account
  reason: string
}

function tell(campus: Campus, to: string, room: RoomEntity, says: string, { reviewer, reason }: Why) {
  if (to === reviewer.id) return
  campus.notify(to, 'room.moderated', `${says}：${reason}`, { actorId: reviewer.id, entityId: room.id })
}

/** Takes a team off, shows it again or ends it, and tells its people why. */
export function takeMeasure(campus: Campus, room: RoomEntity, measure: Measure, why: Why) {
  const { change, says } = measures[measure]
  const isDone = Object.entries(change).every(
    ([field, value]) => room.data[field as keyof StoredRoom] === value,
  )
  if (isDone) fail(409, 'ALREADY_DONE', '这支队伍已经是这个状态，请刷新后再看。')
  campus.change(room, change)
  for (const member of room.data.members) tell(campus, member, room, `队伍“${room.data.title}”${says}`, why)
}

/** The one who started the team stays: without them nobody could lead it. */
export function removeMember(campus: Campus, room: RoomEntity, memberId: string, why: Why) {
  const { members, title } = room.data
  if (!memberId) fail(400, 'MEMBER_REQUIRED', '请填写要移除的成员的账号标识。')
  if (memberId === room.ownerId) fail(409, 'OWNER', '不能移除队伍的发起人，可以改为结束或下架队伍。')
  if (!members.includes(memberId)) fail(404, 'NOT_A_MEMBER', '队伍里没有这位成员，请核对账号标识。')
  campus.change(room, { members: members.filter((member) => member !== memberId) })
  tell(campus, memberId, room, `你已被移出队伍“${title}”`, why)
}
