/*
 * Reads the first page of waiting content and keeps it together with the account that read it, so
 * the page returned is null as soon as the account differs or the right is gone.
 */
import { useEffect, useState } from 'react'
import type { ModerationQueuePage } from '../../../contracts/moderation'
import { apiRequest, pathTo } from '../../core'

const FIRST_PAGE = pathTo('GET /api/admin/community/moderation', { query: { status: 'pending', page: 1 } })

/** The first notes and comments that wait for a reviewer. What another account has read isn't shown. */
export function usePendingContent(accountId: string, mayReview: boolean) {
  const [read, setRead] = useState<{ by: string; page: ModerationQueuePage } | null>(null)
  const [error, setError] = useState('')

  useEffect(() => {
    setError('')
    if (!mayReview) return
    const stop = new AbortController()
    // Once aborted, neither the answer nor the failure changes any state.
    apiRequest(FIRST_PAGE, undefined, stop).then(
      (page) => stop.signal.aborted || setRead({ by: accountId, page }),
      () => stop.signal.aborted || setError('审核待办读取失败，请进入社区内容重试。'),
    )
    return () => stop.abort()
  }, [accountId, mayReview])

  return { page: mayReview && read?.by === accountId ? read.page : null, error }
}
