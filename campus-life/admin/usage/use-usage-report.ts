import { useEffect, useState } from 'react'
import type { UserActivityReport } from '../../../contracts/usage'
import { apiRequest, CampusApiError, messageOf, pathTo } from '../../core'
import type { UsageRange } from './usage-range'

/** The report on the days last asked for. The one before stays until it is there, unless nobody may see it any more. */
export function useUsageReport(first: UsageRange) {
  const [asked, ask] = useState(first)
  const [report, setReport] = useState<UserActivityReport | null>(null)
  const [loading, setLoading] = useState(true)
  const [error, setError] = useState('')

  useEffect(() => {
    const stop = new AbortController()
    const { start, end } = asked
    setLoading(true)
    setError('')
    apiRequest(pathTo('GET /api/admin/user-activity', { query: { start, end } }), undefined, stop)
      .then(
        (answer) => {
          if (!stop.signal.aborted) setReport(answer)
        },
        (failure) => {
          if (stop.signal.aborted) return
          if (failure instanceof CampusApiError && [401, 403].includes(failure.status)) setReport(null)
          setError(messageOf(failure, '读取失败，请重试。'))
        },
      )
      .finally(() => {
        if (!stop.signal.aborted) setLoading(false)
      })
    return () => stop.abort()
  }, [asked])

  return {
    report,
    loading,
    error,
    /** Reads these days, or the last ones once more. */
    read: ({ start, end }: UsageRange = asked) => ask({ start, end }),
  }
}
