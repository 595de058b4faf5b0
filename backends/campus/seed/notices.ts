/*
 * Leaves one student three notices, written from the oldest to the newest.
 */
import type { Campus } from '../campus'

const hour = 3_600_000

/**
 * The reminder has no actor, so undefined holds that place and keeps the entity in the fifth. The
 * coffee notice names its actor but no entity.
 */
const notices: [event: string, body: string, hoursAgo: number, actorId?: string, entityId?: string][] = [
  ['activity.reminder', '你参加的“湖畔古琴夜”今晚 19:00 开始。', 8, undefined, 'guqin-evening'],
  ['coffee.accepted', '周鹤鸣老师接受了你的 Coffee Chat 预约。', 5, 'zhou-heming'],
  ['room.message', '裴南星：明早老地方见，风不大。', 1, 'pei-nanxing', 'room-run'],
]

export function seed(campus: Campus) {
  const now = campus.clock.now()
  for (const [event, body, hoursAgo, actorId, entityId] of notices) {
    const at = new Date(now - hoursAgo * hour).toISOString()
    campus.notify('lin-yushi', event, body, { actorId, entityId, at })
  }
}
