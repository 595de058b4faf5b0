/*
 * Reduces the workspace's sync states to one message and a pending flag for the timetable or the
 * deadlines. A kind's own state decides; the general schoolSync counts only when that state is
 * absent.
 */
import type { WorkspaceCapabilities } from '../../../contracts/workspace'

export interface SchoolSyncStatus {
  pending: boolean
  /** Empty when there is nothing to say. */
  message: string
}

const TIMETABLE_ISSUES: Record<string, string> = {
  'authentication-required': '学校课表连接已失效，请使用学校账号重新登录。',
  'verification-required': '学校课表需要额外验证，已有安排会继续显示。',
  'invalid-data': '学校返回的课表信息不完整，已有安排会继续显示。',
}

export function describeSchoolSync(
  capabilities: WorkspaceCapabilities | null | undefined,
  kind: 'timetable' | 'deadlines',
): SchoolSyncStatus {
  const { schoolSync, schoolTimetable, schoolDeadlines, schoolTimetableIssue } = capabilities ?? {}
  const state = kind === 'timetable' ? schoolTimetable : schoolDeadlines
  const done = (message: string) => ({ pending: false, message })

  if (state === 'pending' || (!state && schoolSync === 'syncing')) {
    return { pending: true, message: '正在同步学校安排…' }
  }
  if (state === 'error' || state === 'partial') {
    // Deadlines have one text for both states, since the issue code describes the timetable only.
    if (kind === 'deadlines') return done('DDL尚未完整核对，当前显示已同步的记录。')
    return done(TIMETABLE_ISSUES[schoolTimetableIssue ?? ''] ?? '学校课表暂时无法更新，已有安排会继续显示。')
  }
  // A kind with its own state stays silent here, even when the general sync is partial.
  return done(!state && schoolSync === 'partial' ? '学校安排同步未完成，请稍后重试。' : '')
}
