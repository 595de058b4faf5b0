import { settings } from '../../../settings'
import { auditOf } from '../audit'
import type { Campus } from '../campus'

const hour = 3_600_000

/** Freshmen come in August; everybody else came in the office hours of some day. */
function dateAccounts(campus: Campus) {
  const today = Math.floor(campus.clock.now() / 24 / hour) * 24 * hour
  for (const [index, account] of [...campus.accounts.values()].entries()) {
    const year = account.studentNumber?.slice(0, 4)
    const day = year
      ? Date.parse(`${year}-08-29`) + (index % 3) * 24 * hour
      : today - (40 + index * 71) * 24 * hour
    account.createdAt = new Date(day + hour + ((index * 2_345_678) % (9 * hour))).toISOString()
  }
}

/** Two accounts that somebody has had to look at. */
function addTroubled(campus: Campus) {
  const person = { organization: '信息工程学院', roles: ['student' as const] }
  const school = (name: string) => `${name}@${settings.schoolMailDomain}`
  campus.addAccount({
    ...person,
    id: 'zhou-shibei',
    name: '周拾贝',
    email: school('zhou.shibei'),
    studentNumber: '2022131377',
    status: 'banned',
  })
  campus.addAccount({
    ...person,
    id: 'mo-qiushui',
    name: '莫秋水',
    email: school('mo.qiushui'),
    studentNumber: '2023131408',
    status: 'muted',
  })
}

type Deed = [actor: string, action: string, entityId: string, reason?: string]

const deeds: Deed[] = [
  ['song-zhiwei', 'content.review', 'lake-morning', '内容真实，图片清楚。'],
  ['song-zhiwei', 'content.review', 'notes-for-sale', '代写广告，附有联系方式。'],
  ['he-qing', 'mail.correct', 'mail-reading-night', '时间以邮件附件为准。'],
  ['lin-yushi', 'schedule.save', 'plan-lab-report'],
  ['he-qing', 'activity.admin.visibility', 'bird-walk', '报名已满，先收起来。'],
  ['lin-yushi', 'direct.send', 'message-1f08'],
  ['gu-chen', 'console.help.save', 'guide-4'],
  ['he-qing', 'console.support.update', 'ticket-timetable', '已经定位到原因，这周内更新。'],
  ['lu-zhou', 'post.create', 'post-2f90c4'],
  ['song-zhiwei', 'post.delete', 'post-2f7a03', '冒用他人照片，作者已确认。'],
  ['he-qing', 'notification.send', 'notice-19f2', '提醒选课截止时间。'],
  ['zhou-heming', 'coffee.answer', 'booking-7c'],
  ['tang-yinuo', 'room.create', 'room-carpool-east'],
]

/** Three weeks of work; what is older than the request ids has none, and one of those who did it has gone. */
function writeHistory(campus: Campus) {
  const now = campus.clock.now()
  const events = Array.from({ length: 46 }, (_, index) => {
    const [actorId, action, entityId, reason = ''] = deeds[index % deeds.length]!
    const at = now - (index * 11 + 0.6) * hour - index * 97_531
    return {
      id: campus.newId(),
      createdAt: new Date(at).toISOString(),
      action,
      actorId,
      role: campus.accounts.get(actorId)!.roles.join(','),
      entityId,
      requestId: `req-${(0x71c0e5 - index * 1543).toString(16)}`,
      reason,
    }
  })
  const old = new Date(now - 31 * 24 * hour).toISOString()
  const first = { createdAt: old, actorId: 'gu-chen', role: 'superadmin', entityId: 'system' }
  const gone = { createdAt: old, actorId: 'qin-lan', role: 'operator,reviewer', entityId: 'mail-0c41d9' }
  auditOf(campus).push(
    { id: campus.newId(), ...first, action: 'system.mode', reason: '数据库升级完成，恢复访问。' },
    { id: campus.newId(), ...gone, action: 'mail.correct', reason: '' },
    ...events.reverse(),
  )
}

function addFeedback(campus: Campus) {
  const ago = (hours: number) => ({ at: new Date(campus.clock.now() - hours * hour).toISOString() })
  campus.create(
    'feedback',
    'lu-zhou',
    {
      reason: '把东门食堂说成了在西区。',
      status: 'resolved',
      snapshot: { body: '东门食堂在西区宿舍旁边，步行三分钟。' },
      resolution: '地点已经改正，现在会指到东门内侧。',
    },
    { id: 'feedback-canteen', ...ago(140) },
  )
  campus.create(
    'feedback',
    'tang-yinuo',
    {
      reason: '图书馆周末闭馆时间答错了，周日是 22:00。',
      status: 'pending',
      snapshot: { body: '图书馆周六、周日都在 18:00 闭馆，考试周延长到 23:00。' },
    },
    { id: 'feedback-library', ...ago(20) },
  )
}

export function seed(campus: Campus) {
  addTroubled(campus)
  dateAccounts(campus)
  writeHistory(campus)
  addFeedback(campus)
  campus.system.updatedAt = new Date(campus.clock.now() - 31 * 24 * hour).toISOString()
}
