/*
 * Replaces plain waiting notices with a spinner and leaves other content untouched. The set of
 * notices starts in Chinese and gains the English ones once that table has loaded.
 */
import type { ReactNode } from 'react'
import { language, translate } from './language'
import { LOADING_NOTICES } from './loading-notices'
import './loading-text.css'

const notices = new Set(LOADING_NOTICES)
let hasEnglishNotices = false

/** True for the notices that mean nothing but "wait", in either language. */
export function isLoadingStatusText(value: unknown): boolean {
  // Checked on each call because the table may arrive late; the flag makes the extension happen
  // once.
  if (!hasEnglishNotices && language.hasEnglish()) {
    hasEnglishNotices = true
    for (const notice of LOADING_NOTICES) notices.add(language.englishOf(notice) ?? notice)
  }
  return typeof value === 'string' && notices.has(value.trim())
}

export function LoadingText({ value }: { value: ReactNode }) {
  if (!isLoadingStatusText(value)) return value
  return (
    <span className="loading-text" role="status" aria-label={translate('加载中')}>
      <span className="loading-ring" aria-hidden="true" />
    </span>
  )
}
