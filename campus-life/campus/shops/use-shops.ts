import { useEffect, useRef, useState } from 'react'
import type { ShopListPage, ShopMetrics } from '../../../contracts/shops'
import { apiRequest, newId, pathTo, useResource } from '../../core'
import type { ShopFilters } from './rules'

interface Question extends ShopFilters {
  admin: boolean
  /** One shop with its reviews, in place of the list. */
  id: string
  page: number
}

/**
 * A page of shops, or one shop. Until another answer is there the last one stays, and a card's shop already stands
 * on its own page; beside a failure nothing stays that answered another question.
 */
export function useShops({ admin, id, page, q, scope, category }: Question) {
  const asked = id ? { id } : { q, scope, category }
  const query = { ...(admin && { admin: '1' as const }), ...asked, page }
  const { data, error, loading, refresh, ...live } = useResource(pathTo('GET /api/shops', { query }))
  const known = useRef<{ list?: ShopListPage | null; detail?: ShopListPage | null }>({})
  if (data || error) known.current[id ? 'detail' : 'list'] = data

  const { list, detail } = known.current
  const isOf = (answer: ShopListPage) => answer.shops.some((shop) => shop.id === id)
  let answer = data
  if (!data && !error && !id) answer = list ?? null
  else if (!data && !error && detail && isOf(detail)) answer = detail
  else if (!data && !error && list && isOf(list)) {
    answer = { ...list, reviews: [], page: 1, hasMore: false }
  }
  return { answer, isRead: data !== null, busy: live.busy || loading, error, refresh }
}

/** Counts one stay on the page of a shop, once; what is read again meanwhile counts nothing. */
export function useViewCount(id: string, counts: boolean) {
  const [openId] = useState(newId)
  const [attempt, setAttempt] = useState(0)
  const [metrics, setMetrics] = useState<ShopMetrics>()
  const [hasFailed, setFailed] = useState(false)
  const isDone = useRef(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt tells the same opening again
  useEffect(() => {
    if (!counts || isDone.current) return
    const leaving = new AbortController()
    const { signal } = leaving
    apiRequest(pathTo('POST /api/shops/:id/view', { params: { id } }), { openId }, { signal }).then(
      (answer) => {
        if (signal.aborted) return
        isDone.current = true
        setMetrics(answer.metrics)
        setFailed(false)
      },
      () => signal.aborted || setFailed(true),
    )
    return () => leaving.abort()
  }, [id, openId, counts, attempt])

  return { metrics, hasFailed, retry: () => setAttempt(attempt + 1) }
}
