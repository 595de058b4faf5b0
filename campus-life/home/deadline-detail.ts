/*
 * Describes a deadline as the detail sheet receives it and puts its state and file sizes into
 * words. `deadlineStatus` returns text that the sheet still has to translate, while
 * `attachmentSize` returns finished text in the page's language.
 */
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

export function deadlineStatus(item: DeadlineItem) {
  // Comes first so that an unverified school item never reaches the branches below, even with
  // `schoolCompleted` or `done` set.
  if (isFromSchool(item) && item.schoolSubmissionVerified !== true) {
    return '提交情况暂未核对，请以Tessaly为准'
  }
  if (item.schoolCompleted) return '学校已提交'
  if (item.done) return '本人已标记完成'
  if (item.schoolNotReturned) return '学校当前未再返回，请核对'
  return isFromSchool(item) ? '学校尚未提交' : '待完成'
}

export function attachmentSize({ size, mime }: DeadlineAttachment) {
  // The filter drops a missing type together with its separator: 900 bytes without `mime` give
  // just "900 字节".
  return [size === null || size === undefined ? translate('大小未提供') : bytes(size), mime]
    .filter(Boolean)
    .join(' · ')
}

function bytes(size: number) {
  const format = (value: number) =>
    new Intl.NumberFormat(dateLocale(), { maximumFractionDigits: 1 }).format(value)
  const exact = `${format(size)} ${translate('字节')}`
  // The exact count stays in front of the rounded one; 1024 is the first size to get both.
  return size < 1024 ? exact : `${exact}（${format(size / 1024)} KB）`
}
