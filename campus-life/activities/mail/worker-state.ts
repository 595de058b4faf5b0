// stays Chinese: operators know the worker by these words
import type {
  MailJob,
  MailJobStatus,
  MailWorkerError,
  MailWorkerStatus,
  SchoolMailRecord,
} from '../../../contracts/school-mail'

interface JobWords {
  label: string
  tone?: 'good' | 'warn' | 'bad'
  /** Counts as one that waits for an operator. */
  waits?: boolean
  /** Its mail can be opened. */
  opens?: boolean
}

const JOBS: Record<MailJobStatus, JobWords> = {
  queued: { label: '等待整理' },
  running: { label: '正在整理' },
  retry: { label: '等待重试' },
  failed: { label: '处理失败', tone: 'bad' },
  published: { label: '已整理', tone: 'good', opens: true },
  reviewed: { label: '已人工处理', tone: 'good', opens: true },
  automatic: { label: '已自动整理', tone: 'good', opens: true },
  'time-review': { label: '结束时间待审核', tone: 'warn', waits: true, opens: true },
  'needs-review': { label: '待人工核对', tone: 'warn', waits: true, opens: true },
  ignored: { label: '非活动邮件' },
  rejected: { label: '格式或大小不支持' },
}

const ERRORS: Record<MailWorkerError, string> = {
  'worker-interrupted': '收信服务多次中断，请检查运行状态后重试',
  'analysis-failed': '识别服务未完成，请核对模型配置和服务状态',
  'poster-failed': '海报未能生成，活动尚未发布',
  'publish-failed': '活动保存失败，请核对数据库和操作账号权限',
  'mail-format-or-size': '邮件超出 50 MB 或图片、正文格式不受支持',
}

export const jobWords = (status: MailJobStatus): JobWords =>
  Object.hasOwn(JOBS, status) ? JOBS[status] : { label: '未知状态' }

export const jobError = (code: MailWorkerError) =>
  Object.hasOwn(ERRORS, code) ? ERRORS[code] : '任务未能完成，请检查服务配置。'

/** Whether the worker is alive, in words. */
export function workerHeadline(worker: MailWorkerStatus | undefined, configured: boolean, now: number) {
  if (!worker) return { text: configured ? '等待收信服务连接' : '尚未连接专用邮箱', tone: 'warn' }
  if (worker.connection === 'batch-complete') {
    return { text: '历史邮件整理完成 · 持续收信待启动', tone: 'good' }
  }
  const isFresh = now - Date.parse(worker.heartbeat) < 180_000
  if (!isFresh) return { text: '收信服务长时间未更新', tone: 'bad' }
  if (worker.connection === 'unavailable') return { text: '邮箱连接失败', tone: 'bad' }
  return { text: worker.connection === 'checking' ? '正在检查邮箱' : '自动收信运行中', tone: 'good' }
}

/** What a job is shown as: what became of its mail since counts more than what the worker last said. */
export function shownStatus(job: MailJob, mail: SchoolMailRecord | undefined): MailJobStatus {
  if (mail?.timeReview?.status === 'review') return 'time-review'
  const isSettled = mail && (mail.resolvedAs || mail.record.status !== 'pending')
  if (job.status !== 'needs-review' || !isSettled) return job.status
  return mail.autoManagedAt ? 'automatic' : 'reviewed'
}
