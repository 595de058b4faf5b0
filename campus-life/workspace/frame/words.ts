import type { MailRecord } from '../../../contracts/school-mail'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { ownEntity } from '../../core'

/** What a status, a visibility or a role is called on every card. */
export const CONSOLE_STATUS_LABELS: Readonly<Record<string, string>> = {
  pending: '待处理',
  approved: '已通过',
  rejected: '已拒绝',
  visible: '已公开',
  hidden: '已隐藏',
  published: '已发布',
  draft: '未公开',
  unavailable: '时段不可用',
  open: '招募中',
  finished: '已结束',
  confirmed: '已预约',
  cancelled: '已取消',
  resolved: '已处理',
  upheld: '举报成立',
  active: '正常',
  withdrawn: '已撤回',
  muted: '禁言',
  banned: '封禁',
  student: '学生',
  teacher: '教师',
  superadmin: '超级管理员',
  operator: '运营',
  reviewer: '审核员',
  expired: '已过期',
}

export const statusLabel = (value: string | undefined) =>
  value === undefined ? '' : (CONSOLE_STATUS_LABELS[value] ?? value)

export const roleLabels = (roles: readonly string[] | undefined) => (roles ?? []).map(statusLabel).join(' · ')

const clock = new Intl.DateTimeFormat('zh-CN', {
  timeZone: 'Asia/Shanghai',
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
  hourCycle: 'h23',
})

/** "2026/9/1 14:05:00", by the campus's clock. */
export function formatConsoleTime(instant: string | null | undefined) {
  const time = Date.parse(instant ?? '')
  return Number.isNaN(time) ? '未提供' : clock.format(time)
}

/** As others see the account: its nickname, else its name. */
export const ownName = (workspace: WorkspaceSnapshot) =>
  ownEntity(workspace, 'profile')?.data.nickname || workspace.account.name || ''

type Words = Partial<Record<'title' | 'name' | 'organization' | 'body' | 'topic' | 'reason', string>>

/** What a record is called in its row, else what it says there; or who somebody is. */
export function calledOf({ entities = [], people = [], alumni }: WorkspaceSnapshot, id: string | undefined) {
  const has = (one: { id: string }) => one.id === id
  const { title, name, organization, record, body, topic, reason } = (entities.find(has)?.data ??
    people.find(has) ??
    alumni?.profiles.find(has) ??
    {}) as Words & { record?: MailRecord }
  return title || name || organization || record?.source.subject || body || topic || reason || ''
}

/** The names of everybody of whom the workspace knows. */
export function namesOf(workspace: WorkspaceSnapshot) {
  const names = new Map([[workspace.account.id, ownName(workspace)]])
  for (const { id, nickname, name } of workspace.people ?? []) {
    const known = nickname || name
    if (known) names.set(id, known)
  }
  return (id: string | undefined) => names.get(id ?? '') ?? '相关成员'
}
