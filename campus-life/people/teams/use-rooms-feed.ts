import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { ROOM_FILTER_DEFAULTS, type RoomFilter, type RoomListing } from '../../../contracts/rooms'
import { apiRequest, pathTo, WORKSPACE_UPDATED_EVENT } from '../../core'

interface Page {
  items: RoomListing[]
  nextCursor: string | null
}

/** The words that are searched, once nobody has typed for a moment. */
function useSettled(words: string) {
  const [settled, setSettled] = useState(words)
  useEffect(() => {
    const wait = setTimeout(() => setSettled(words), 220)
    return () => clearTimeout(wait)
  }, [words])
  return settled
}

/** Only what is asked for stands in the address, in the order of the filter's fields. */
function pathOf(filter: RoomFilter, cursor?: string) {
  const asked = Object.keys(ROOM_FILTER_DEFAULTS)
    .map((field) => [field, filter[field as keyof RoomFilter].trim()])
    .filter(([field, value]) => value && !(field === 'type' && value === 'all'))
  return pathTo('GET /api/rooms', { query: { ...Object.fromEntries(asked), ...(cursor && { cursor }) } })
}

/**
 * The teams that recruit, page by page. After a command all pages that were loaded are read again and swapped at
 * once, so that nobody loses the place in the list.
 */
export function useRoomsFeed(filter: RoomFilter, selectedId: string | null) {
  const query = useSettled(filter.query)
  const path = pathOf({ ...filter, query })
  const [pages, setPages] = useState<Page[]>([])
  const [loading, setLoading] = useState(true)
  const [error, setError] = useState('')
  const [detail, setDetail] = useState<RoomListing>()
  const latest = useRef(0)

  /** Reads pages from a cursor on and joins them to those that stay. */
  const read = useEffectEvent(async (kept: Page[], count: number) => {
    const generation = ++latest.current
    setLoading(true)
    try {
      const read = [...kept]
      for (let page = 0; page < count; page++) {
        const cursor = read.at(-1)?.nextCursor
        if (read.length && !cursor) break
        const answer = await apiRequest<Page>(pathOf({ ...filter, query }, cursor ?? undefined))
        if (generation !== latest.current) return
        read.push(answer)
      }
      setPages(read)
      setError('')
    } catch (failure) {
      if (generation !== latest.current) return
      setError((failure as Error).message || '队伍读取失败。')
    }
    setLoading(false)
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another question begins another list
  useEffect(() => {
    setPages([])
    read([], 1)
    return () => {
      latest.current++
    }
  }, [path])

  const refresh = useEffectEvent(() => {
    read([], Math.max(1, pages.length))
    if (detail) readDetail()
  })
  useEffect(() => {
    const listen = () => refresh()
    window.addEventListener(WORKSPACE_UPDATED_EVENT, listen)
    return () => window.removeEventListener(WORKSPACE_UPDATED_EVENT, listen)
  }, [])

  const rooms = pages.flatMap(({ items }) => items)
  const isMissing = selectedId !== null && !loading && !rooms.some(({ id }) => id === selectedId)
  const readDetail = useEffectEvent(async () => {
    if (!selectedId) return
    const wanted = selectedId
    const room = await apiRequest<RoomListing>(
      pathTo('GET /api/rooms/:id', { params: { id: wanted } }),
    ).catch(() => undefined)
    if (room && wanted === selectedId) setDetail(room)
  })
  useEffect(() => {
    if (isMissing) readDetail()
  }, [isMissing])

  const cursor = pages.at(-1)?.nextCursor
  const more = useEffectEvent(() => read(pages, 1))
  const loadMore = useCallback(() => more(), [])
  return {
    rooms,
    detail: detail?.id === selectedId ? detail : undefined,
    loading,
    error,
    hasMore: Boolean(cursor),
    loadMore,
  }
}
