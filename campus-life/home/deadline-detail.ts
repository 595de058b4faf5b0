import { dateLocale, translate } from '../core'

export interface DeadlineAttachment {
  id: string
  name: string
  /** Bytes. */
  size: number | null
  mime?: string
}

export interface DeadlineItem {
  title: string
  course?: string
  startAt?: string
  source?: string
  schoolCheckedAt?: string
  schoolSubmissionVerified?: boolean
  schoolCompleted?: boolean
  schoolNotReturned?: boolean
  done?: boolean
  description?: string
  instructions?: string
  schoolContentStatus?: string
  attachments?: DeadlineAttachment[]
}

export interface DeadlineDetail {
  item: DeadlineItem
  warnings: string[]
  /** Checked with the school just now. */
  fresh: boolean
  connected: boolean
  sourceUrl?: string
}

export const isFromSchool = ({ source }: DeadlineItem) => source === 'tessaly'

type Answer = { error?: { message?: string } } | null

const refusal = async (answer: Response, otherwise: string) => {
  const body: Answer = await answer.json().catch(() => null)
  return new Error(body?.error?.message || otherwise)
}

export async function readDeadlineDetail(id: string, signal: AbortSignal): Promise<DeadlineDetail> {
  const answer = await fetch('/api/learning/command', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    credentials: 'same-origin',
    body: JSON.stringify({ operation: 'deadline.detail', input: { id } }),
    signal,
  })
  const unreadable = 'DDL详情读取失败，请重试。'
  if (!answer.ok) throw await refusal(answer, unreadable)
  const detail = await answer.json().catch(() => null)
  if (!detail?.item || !Array.isArray(detail.warnings)) {
    throw new Error(detail?.error?.message || unreadable)
  }
  return detail
}

/** Hands the file to the browser's downloads. */
export async function downloadAttachment(deadlineId: string, { id, name }: DeadlineAttachment) {
  const path = `/api/learning/deadlines/${encodeURIComponent(deadlineId)}/files/${encodeURIComponent(id)}`
  const answer = await fetch(path, { credentials: 'same-origin', cache: 'no-store' })
  if (!answer.ok) throw await refusal(answer, '附件读取失败，请重试。')
  const address = URL.createObjectURL(await answer.blob())
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  setTimeout(() => URL.revokeObjectURL(address), 1000)
}

export function deadlineStatus(item: DeadlineItem) {
  if (isFromSchool(item) && item.schoolSubmissionVerified !== true) {
    return '提交情况暂未核对，请以Tessaly为准'
  }
  if (item.schoolCompleted) return '学校已提交'
  if (item.done) return '本人已标记完成'
  if (item.schoolNotReturned) return '学校当前未再返回，请核对'
  return isFromSchool(item) ? '学校尚未提交' : '待完成'
}

export function attachmentSize({ size, mime }: DeadlineAttachment) {
  return [size === null || size === undefined ? translate('大小未提供') : bytes(size), mime]
    .filter(Boolean)
    .join(' · ')
}

function bytes(size: number) {
  const format = (value: number) =>
    new Intl.NumberFormat(dateLocale(), { maximumFractionDigits: 1 }).format(value)
  const exact = `${format(size)} ${translate('字节')}`
  return size < 1024 ? exact : `${exact}（${format(size / 1024)} KB）`
}
