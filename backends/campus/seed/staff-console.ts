/*
 * Fills a campus with material for staff work: two restricted accounts, creation dates for every
 * account, an audit trail, support tickets and feedback. The helpers change the campus they are
 * given in place and count ages back from its clock. The accounts have to be complete first,
 * because the dating step walks over whatever the account map holds at that moment, and the
 * history step looks up the roles of its actors there.
 */
import type { SupportCategory } from '../../../contracts/help'
import { settings } from '../../../settings'
import { auditOf } from '../audit'
import type { Campus } from '../campus'

const hour = 3_600_000

/** Freshmen come in August; everybody else came in the office hours of some day. */
function dateAccounts(campus: Campus) {
  // Midnight UTC of the current day. The hour and the remainder below 9 hours added later put each
  // time from 01:00 up to 10:00 UTC, which is 09:00 to 18:00 in Beijing.
  const today = Math.floor(campus.clock.now() / 24 / hour) * 24 * hour
  // The index is the place in the map, so an account inserted earlier shifts the dates of all that
  // follow it.
  for (const [index, account] of [...campus.accounts.values()].entries()) {
    const year = account.studentNumber?.slice(0, 4)
    // A student number gives 29, 30 or 31 August of its first four digits. Without one the account
    // is 40 days old plus 71 for each place: index 2 gives 182 days.
    const day = year
      ? Date.parse(`${year}-08-29`) + (index % 3) * 24 * hour
      : today - (40 + index * 71) * 24 * hour
    // Index 1 adds 2,345,678 ms, about 39 minutes, and so gets 01:39 UTC. The remainder keeps
    // large indexes inside the same nine hours.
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

/**
 * The reason may be left out; the history then stores an empty string, so that the field is
 * present in each entry.
 */
type Deed = [actor: string, action: string, entityId: string, reason?: string]

/**
 * The order counts: the first deed becomes the newest event, and the list is repeated from the top
 * once it is used up. Each actor needs an account, or the role lookup throws.
 */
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
    // The newest event is 36 minutes old, and each further one lies 11 hours and about 98 seconds
    // deeper in the past. Index 45 ends up almost 21 days back, well after the two entries that
    // are 31 days old.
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
  // The role is written out here because it is not looked up in the accounts, as it is for the
  // events above.
  const gone = { createdAt: old, actorId: 'qin-lan', role: 'operator,reviewer', entityId: 'mail-0c41d9' }
  // The events were made newest first, so they are reversed to leave the whole batch running from
  // oldest to newest.
  auditOf(campus).push(
    { id: campus.newId(), ...first, action: 'system.mode', reason: '数据库升级完成，恢复访问。' },
    { id: campus.newId(), ...gone, action: 'mail.correct', reason: '' },
    ...events.reverse(),
  )
}

/**
 * The optional answer decides the state of the ticket: with one it is resolved and carries a
 * reply, without one it is pending.
 */
type Letter = [owner: string, category: SupportCategory, title: string, body: string, answer?: string]

const letters: Letter[] = [
  ['lu-zhou', '账号问题', '换了手机，收不到验证码', '旧邮箱还能用，换成新邮箱以后一直没有收到。'],
  ['tang-yinuo', '功能问题', '湖心亭的导航终点偏到了水里', '跟着走到北岸栈桥就说到达了，亭子还在对面。'],
  [
    'pei-nanxing',
    '功能问题',
    '拼车的出发时间显示成昨天',
    '我选的是今晚 23:30，队友看到的是昨天。',
    '时间已经改正，请刷新后再看。',
  ],
  ['wen-zhixia', '使用建议', '夜里图片太亮', '晚上在宿舍看笔记有点晃眼。', '深色模式下的图片已经调暗。'],
  ['yan-beichuan', '功能问题', '期末考试少了一门', '课表里有数据结构，考试页没有找到它。'],
  [
    'meng-shiyu',
    '使用建议',
    '想按楼层找自习室',
    '图书馆三楼和五楼差别很大。',
    '已经记下，下学期的地图会分楼层。',
  ],
  [
    'ji-yuanqiao',
    '内容举报',
    '有人在评论里发广告',
    '同一段话在三篇笔记下面出现。',
    '相关评论已经删除，谢谢你。',
  ],
  [
    'bai-luzhou',
    '功能问题',
    '上传视频停在 99%',
    '换了两个网络都一样，视频大约四十秒。',
    '是格式的问题，现在会提前说明。',
  ],
  [
    'ning-anhe',
    '账号问题',
    '名字写错了，想改回来',
    '注册时把“禾”写成了“和”。',
    '名字已经改好，重新登录后可见。',
  ],
  ['jiang-xiaoman', '使用建议', '店铺能不能按距离排', '中午只有四十分钟。', '谢谢建议，正在评估。'],
  [
    'qiao-muyan',
    '功能问题',
    '约好的 Coffee Chat 没有提醒',
    '老师改了时间，我是到了才知道。',
    '改期以后现在会立刻通知双方。',
  ],
  [
    'shen-qinghe',
    '其他',
    '观鸟路线可以放进地图吗',
    '社团有一份整理好的点位。',
    '可以，请把点位发到办公邮箱。',
  ],
  ['lu-zhou', '功能问题', '深色模式下看不清日期', '课表顶上的日期几乎是黑的。', '颜色已经改正。'],
  ['tang-yinuo', '使用建议', '希望能导出自己的笔记', '毕业前想留一份。', '已经记下。'],
  [
    'pei-nanxing',
    '账号问题',
    '学校账号反复要求登录',
    '每天早上都要重新连接一次。',
    '学校那边已经延长有效期。',
  ],
  ['wen-zhixia', '功能问题', '社团海报被裁掉了一半', '竖着的海报只剩中间。', '海报现在会完整显示。'],
  ['yan-beichuan', '其他', '找到一把伞', '在临水楼前台，蓝色，有木柄。', '谢谢，失主已经取走。'],
  ['meng-shiyu', '功能问题', '搜索拼音时少一个字母', '打得快的时候会这样。', '已经修正。'],
  ['ji-yuanqiao', '使用建议', '地图上标出饮水机', '夏天很需要。', '已经加上二十三处。'],
]

/** What others have written besides: enough for a second page, most of it answered. */
function addLetters(campus: Campus) {
  const ago = (hours: number) => new Date(campus.clock.now() - hours * hour).toISOString()
  for (const [index, [owner, category, title, body, answer]] of letters.entries()) {
    // The first letter is 45 hours old and each next one 29 hours older. A reply follows its
    // letter by 20 hours: index 2 was written 103 hours ago and answered 83 hours ago. Starting at
    // 45 keeps replies out of the future.
    const age = 45 + index * 29
    const replies = answer ? [{ id: campus.newId(), at: ago(age - 20), body: answer }] : []
    const status = answer ? 'resolved' : 'pending'
    campus.create('supportTicket', owner, { category, title, body, status, replies }, { at: ago(age) })
  }
}

function addFeedback(campus: Campus) {
  // Returns an object, not a bare string, so that it can be spread next to the fixed id.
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
  // These two come before the dating step so that they get a creation date from their student
  // numbers like the others.
  addTroubled(campus)
  dateAccounts(campus)
  writeHistory(campus)
  addLetters(campus)
  addFeedback(campus)
  // The same 31 days as the `system.mode` entry in the history, so that the state and its audit
  // entry agree; change both together.
  campus.system.updatedAt = new Date(campus.clock.now() - 31 * 24 * hour).toISOString()
}
