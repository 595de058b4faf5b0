import { messageOf } from '../../core'

export const CONSOLE_ROLE_LABELS: Record<string, string | undefined> = {
  student: '学生',
  teacher: '教师',
  operator: '运营',
  reviewer: '审核员',
  superadmin: '总管理员',
}

type Tone = 'good' | 'bad' | undefined

/** What a badge says of a state, and in which tone. */
export const CONSOLE_STATUS_LABELS: Record<string, [label: string, tone?: Tone] | undefined> = {
  pending: ['待处理'],
  processing: ['处理中'],
  resolved: ['已处理', 'good'],
  draft: ['草稿'],
  published: ['已发布', 'good'],
  archived: ['已归档'],
  active: ['启用', 'good'],
  muted: ['禁言'],
  banned: ['停用', 'bad'],
  NORMAL: ['正常运行', 'good'],
  MAINTENANCE: ['维护中', 'bad'],
}

export const rolesInWords = (roles: string[], between: string) =>
  roles.map((role) => CONSOLE_ROLE_LABELS[role] ?? role).join(between)

export const identityOf = ({ roles }: { roles: string[] }) => rolesInWords(roles, ' / ') || '未完成身份验证'

const two = '2-digit'
const day = { year: 'numeric', month: two, day: two } as const
const time = { hour: two, minute: two, second: two, hourCycle: 'h23' } as const
const format = new Intl.DateTimeFormat('zh-CN', { ...day, ...time, timeZone: 'Asia/Shanghai' })

/** Date and time in UTC+8, written as in Chinese whatever the language. */
export function formatConsoleTime(value: unknown) {
  const instant = typeof value === 'string' ? Date.parse(value) : Number.NaN
  return Number.isNaN(instant) ? '—' : format.format(instant)
}

export const consoleErrorText = (failure: unknown) => messageOf(failure, '读取失败，请重试。')

/** What an audited operation is called; any other goes by its name. */
// stays Chinese: staff know operations by these words
export const AUDIT_ACTION_LABELS: Record<string, string | undefined> = {
  'content.review': '内容审核',
  'post.delete': '删除帖子',
  'mail.correct': '核实邮件内容',
  'mail.visibility': '邮件展示设置',
  'activity.admin.visibility': '活动展示设置',
  'notification.send': '发送通知',
  'accounts.password.change': '修改本人密码',
  'system.mode': '切换系统模式',
  'schedule.save': '保存个人日程',
  'schedule.delete': '删除个人日程',
  'direct.send': '发送私信',
  'student.identity.login-grant': '个人账号身份授权',
  'student.identity.email-grant': '学校邮箱身份授权',
  'console.accounts.delete': '删除用户账号',
}
