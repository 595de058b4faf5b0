import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { createPath, useLocation } from 'react-router'
import type { CommunityPost } from '../../../contracts/community'
import { startSharedTransition } from '../../core'
import { DiscoveryFeed } from './discovery-feed'
import { PostCard } from './post-card'

interface Props {
  posts: CommunityPost[]
  liked: string[]
  onOpen(id: string): void
  /** For hosts that show a note once it has been read; without it the host shows something at once. */
  onPrepare?(id: string): Promise<boolean>
  onLike(id: string): void
  /** Which photograph of a note its card shows. */
  photoIndices?: Readonly<Record<string, number>>
  hasMore?: boolean
  onLoadMore?(): void
  busy?: boolean
  viewerId: string
  initialCount?: number
}

/** Notes as cards. A note opens out of its cover. */
export function CommunityPostGrid(props: Props) {
  const { posts, liked, photoIndices = {}, hasMore, onLoadMore, busy = false, viewerId, initialCount } = props
  const returnTo = useAddressWithoutItem()
  const { opening, open } = useOpening(props)
  const [likedLast, setLikedLast] = useState('')
  const cards = useCards(posts, {
    liked,
    photoIndices,
    opening,
    busyId: busy ? likedLast : '',
  })

  const like = useLatest((id: string) => {
    if (busy) return
    setLikedLast(id)
    props.onLike(id)
  })
  const renderItem = useCallback(
    (card: Card) => <PostCard {...card} onOpen={open} onLike={like} returnTo={returnTo} />,
    [open, like, returnTo],
  )

  return (
    <DiscoveryFeed
      items={cards}
      renderItem={renderItem}
      itemLabel="帖子"
      hasMore={hasMore}
      onLoadMore={onLoadMore}
      busy={busy}
      entranceScope={viewerId && `posts:${viewerId}`}
      initialCount={initialCount}
    />
  )
}

interface Card {
  id: string
  post: CommunityPost
  liked: boolean
  photoIndex: number
  busy: boolean
  opening: boolean
}

/** What each card shows. A card that shows the same stays the same object, so the wall needn't look at it again. */
function useCards(
  posts: CommunityPost[],
  {
    liked,
    photoIndices,
    opening,
    busyId,
  }: { liked: string[]; photoIndices: Readonly<Record<string, number>>; opening: string; busyId: string },
) {
  const before = useRef(new Map<string, Card>())
  const cards = useMemo(() => {
    const likedIds = new Set(liked)
    return posts.map((post) => {
      const { id } = post
      const card = {
        id,
        post,
        liked: likedIds.has(id),
        photoIndex: photoIndices[id] ?? 0,
        busy: busyId === id,
        opening: opening === id,
      }
      const known = before.current.get(id)
      return known && isSame(known, card) ? known : card
    })
  }, [posts, liked, photoIndices, opening, busyId])
  useLayoutEffect(() => {
    before.current = new Map(cards.map((card) => [card.id, card]))
  }, [cards])
  return cards
}

const isSame = (one: Card, other: Card) =>
  one.post === other.post &&
  one.liked === other.liked &&
  one.photoIndex === other.photoIndex &&
  one.busy === other.busy &&
  one.opening === other.opening

/** One note opens at a time; it is over when another page is there, or when the host has been told. */
function useOpening({ onOpen, onPrepare }: Props) {
  const { key } = useLocation()
  const [opening, setOpening] = useState('')
  const latest = useRef('')
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page ends what was opening on this one
  useEffect(() => {
    latest.current = ''
    setOpening('')
  }, [key])

  const open = useLatest(async (id: string, cover: HTMLElement) => {
    if (latest.current === id) return
    latest.current = id
    if (onPrepare) {
      setOpening(id)
      const isReady = await onPrepare(id)
      if (latest.current !== id) return
      setOpening('')
      if (!isReady) {
        latest.current = ''
        return
      }
    }
    startSharedTransition(`post:${id}`, () => onOpen(id), { source: cover })
    latest.current = ''
  })
  return { opening, open }
}

/** A function that stays the same and does what the latest one would. */
function useLatest<Args extends unknown[]>(callback: (...args: Args) => void) {
  const latest = useRef(callback)
  useLayoutEffect(() => {
    latest.current = callback
  })
  return useCallback((...args: Args) => latest.current(...args), [])
}

function useAddressWithoutItem() {
  const { pathname, search } = useLocation()
  const query = new URLSearchParams(search)
  query.delete('item')
  return createPath({ pathname, search: query.toString() })
}
