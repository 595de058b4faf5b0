/*
 * Reads view counts batch after batch and hands them out only when all batches are in. The ids are
 * folded into a sorted key that drives the effect, so the same ids in another order cause no new
 * read, while refresh raises attempt and forces one. A new key, another attempt or unmounting
 * aborts the running read, and its outcome is ignored.
 */
import { useCallback, useEffect, useState } from 'react'
import { apiRequest, messageOf } from '../../core'

type Counts = Record<string, number>

const batchSize = 100
const none: Counts = {}

async function readCounts(ids: string[], signal: AbortSignal) {
  const counts: Counts = {}
  // 250 ids make three requests, of 100, 100 and 50.
  for (let start = 0; start < ids.length; start += batchSize) {
    const query = new URLSearchParams(ids.slice(start, start + batchSize).map((id) => ['id', id]))
    const answer = await apiRequest(`/api/admin/activity-views?${query}`, undefined, { signal })
    Object.assign(counts, answer.counts)
  }
  return counts
}

/** How often activities were opened. After a failed read there are no counts: old ones would pass for fresh. */
export function useActivityViewCounts(ids: string[]) {
  const key = [...new Set(ids)].sort().join('|')
  const [attempt, setAttempt] = useState(0)
  const [result, setResult] = useState<{ key: string; counts: Counts }>()
  const [error, setError] = useState('')

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt reads the same ids again
  useEffect(() => {
    setError('')
    if (!key) return
    const reading = new AbortController()
    readCounts(key.split('|'), reading.signal).then(
      (counts) => {
        if (!reading.signal.aborted) setResult({ key, counts })
      },
      (failure) => {
        if (reading.signal.aborted) return
        setResult(undefined)
        setError(messageOf(failure, '浏览量读取失败。'))
      },
    )
    return () => reading.abort()
  }, [key, attempt])

  const refresh = useCallback(() => setAttempt((count) => count + 1), [])
  // Until new ids are answered, result still carries the old key, so none is given.
  return { counts: result?.key === key ? result.counts : none, error, refresh }
}
