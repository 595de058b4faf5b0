/*
 * Checks the words operators see for the worker, its jobs and its errors. Heartbeats are built
 * backwards from a fixed time that is also handed to the headline, so the clock of the machine
 * plays no part.
 */
import { expect, test } from 'vitest'
import type { MailJob, MailWorkerStatus, SchoolMailRecord } from '../../../contracts/school-mail'
import { jobError, jobWords, shownStatus, workerHeadline } from './worker-state'

const now = Date.parse('2027-01-01T10:00:00Z')
const worker = (connection: string, secondsAgo: number) =>
  ({ connection, heartbeat: new Date(now - secondsAgo * 1000).toISOString() }) as MailWorkerStatus

// 179 and 180 seconds lie on either side of the limit. A finished batch is reported before the
// heartbeat is looked at, hence the 9999. An empty heartbeat parses to NaN, which fails the
// comparison and counts as silent.
test.each([
  [undefined, true, '等待收信服务连接'],
  [undefined, false, '尚未连接专用邮箱'],
  [worker('batch-complete', 9999), true, '历史邮件整理完成 · 持续收信待启动'],
  [worker('checking', 180), true, '收信服务长时间未更新'],
  [worker('checking', 179), true, '正在检查邮箱'],
  [worker('unavailable', 1), true, '邮箱连接失败'],
  [worker('collecting', 1), true, '自动收信运行中'],
  [{ ...worker('collecting', 1), heartbeat: '' }, true, '收信服务长时间未更新'],
])('%j says %s %s', (status, configured, text) => {
  expect(workerHeadline(status, configured, now).text).toBe(text)
})

const pending = { record: { status: 'pending' } } as SchoolMailRecord
test.each([
  ['needs-review', undefined, 'needs-review'],
  ['needs-review', pending, 'needs-review'],
  ['needs-review', { ...pending, resolvedAs: 'split' as const }, 'reviewed'],
  ['needs-review', { record: { status: 'hidden' }, autoManagedAt: 'x' }, 'automatic'],
  ['published', { ...pending, timeReview: { status: 'review' as const } }, 'time-review'],
  ['failed', { ...pending, resolvedAs: 'split' as const }, 'failed'],
])('a job that is %s with the mail %j is shown as %s', (status, mail, shown) => {
  expect(shownStatus({ status } as MailJob, mail as SchoolMailRecord)).toBe(shown)
})

// Both names are inherited by plain objects, so a bare lookup would find a function instead of the
// fallback.
test('states and errors of a newer worker are named, too', () => {
  expect(jobWords('toString' as never)).toEqual({ label: '未知状态' })
  expect(jobError('constructor' as never)).toBe('任务未能完成，请检查服务配置。')
})
