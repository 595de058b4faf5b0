import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { ROOM_FILTER_DEFAULTS, type RoomFilter, type RoomListing } from '../../../contracts/rooms'
import { apiRequest, isRefused, pathTo, WORKSPACE_UPDATED_EVENT } from '../../core'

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
  const rooms = pages.flatMap(({ items }) => items)
  const selected = rooms.find(({ id }) => id === selectedId)

  /** Reads pages from a cursor on and joins them to those that stay; `force` also right after a failure. */
  const read = useEffectEvent(async (kept: Page[], count: number, force = false) => {
    const generation = ++latest.current
    setLoading(true)
    try {
      const read = [...kept]
      for (let page = 0; page < count; page++) {
        const cursor = read.at(-1)?.nextCursor
        if (read.length && !cursor) break
        const answer = await apiRequest<Page>(pathOf({ ...filter, query }, cursor ?? undefined), undefined, {
          force,
        })
        if (generation !== latest.current) return
        read.push(answer)
      }
      // it may have moved out of these pages, and stays open until it is read by itself
      if (selected) setDetail(selected)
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

  const refresh = (force?: boolean) => read([], Math.max(1, pages.length), force)
  const readAgain = useEffectEvent(refresh)
  useEffect(() => {
    const ending = new AbortController()
    const { signal } = ending
    window.addEventListener(WORKSPACE_UPDATED_EVENT, () => readAgain(), { signal })
    window.addEventListener('online', () => readAgain(true), { signal })
    return () => ending.abort()
  }, [])

  // each new list asks again for a team that isn't in it
  const missing = loading || selected ? null : selectedId
  useEffect(() => {
    if (!missing) return
    let isWanted = true
    apiRequest<RoomListing>(pathTo('GET /api/rooms/:id', { params: { id: missing } })).then(
      (room) => isWanted && setDetail(room),
      (failure) => isWanted && isRefused(failure) && setDetail(undefined),
    )
    return () => {
      isWanted = false
    }
  }, [missing])

  return {
    rooms,
    detail: !selected && detail?.id === selectedId ? detail : undefined,
    loading,
    error,
    hasMore: Boolean(pages.at(-1)?.nextCursor),
    loadMore: () => read(pages, 1),
    retry: () => refresh(true),
  }
}
