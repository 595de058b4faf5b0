import {
  type CSSProperties,
  memo,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useTransition,
} from 'react'
import { translate, useDevicePreferences } from '../../core'
import { columnCount, type Placed, placeInColumns } from './columns'
import { type Distance, useDistance, useGap } from './distance'
import { canEnter, createEntrance, type Entrance } from './entrance'
import { createSliding } from './sliding'
import './discovery-feed.css'

const step = 6
/** Cards of a column that come and go together: a wall of thousands costs no more than one of a hundred. */
const groupSize = 6
/** How high cards turned out to be: whoever comes back to a wall finds its cards where they were. */
const heights = new Map<string, number>()

interface Props<Item> {
  items: readonly Item[]
  /** Cards are drawn anew when this is another function or the item is another object. */
  renderItem(item: Item): ReactNode
  /** What the things are called in the last line. */
  itemLabel?: string
  hasMore?: boolean
  onLoadMore?(): void
  busy?: boolean
  /** Whose eyes the cards are new to; without it they don't enter. */
  entranceScope?: string
  initialCount?: number
}

/** A wall of cards that is laid out without measuring them, and grows as its end comes near. */
export function DiscoveryFeed<Item extends { id: string }>({
  items,
  renderItem,
  itemLabel = '活动',
  hasMore = false,
  onLoadMore,
  busy = false,
  entranceScope,
  initialCount = step,
}: Props<Item>) {
  const { reducedMotion } = useDevicePreferences()
  const feed = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const width = useWidth(feed)
  const [revealed, setRevealed] = useState(() => Math.min(200, Math.max(step, initialCount)))
  const [isRevealing, startRevealing] = useTransition()
  const shown = useMemo(() => items.slice(0, revealed), [items, revealed])
  const columns = useMemo(() => placeInColumns(shown, width), [shown, width])
  const distance = useDistance()
  const entrance = useEntrance(reducedMotion ? undefined : entranceScope)
  useSliding(feed, shown, width, reducedMotion)
  useKeptHeights(feed)

  const isMore = items.length > revealed || hasMore
  const more = () => {
    if (items.length > revealed) startRevealing(() => setRevealed((count) => count + step))
    else onLoadMore?.()
  }

  // Another board often has as many notes as the one before, so the numbers alone don't name a list.
  const state = [items[0]?.id, items.at(-1)?.id, items.length, revealed].join(':')
  const lastTrigger = useRef('')
  const comeNear = useEffectEvent(() => {
    if (state === lastTrigger.current) return
    lastTrigger.current = state
    more()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: an end that stays near is told again after each change
  useEffect(() => {
    if (!isMore || busy || !end.current || !('IntersectionObserver' in window)) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) comeNear()
      },
      { rootMargin: '800px' },
    )
    observer.observe(end.current)
    return () => observer.disconnect()
  }, [isMore, busy, state])

  return (
    <>
      <div
        ref={feed}
        className="discovery-feed"
        data-staggered={entranceScope ? '' : undefined}
        style={{ '--columns': columnCount(width) } as CSSProperties}
      >
        {columns.map((placed, column) => (
          <div key={column} data-column="">
            {groupsOf(placed).map((group) => (
              <Group key={group[0]!.item.id} {...{ group, renderItem, entrance, distance }} />
            ))}
          </div>
        ))}
      </div>
      <div ref={end} className="feed-end">
        {isMore ? (
          <button
            type="button"
            className="ui-btn"
            disabled={busy || isRevealing}
            aria-busy={isRevealing || undefined}
            onClick={more}
          >
            {translate('加载更多')}
          </button>
        ) : (
          translate('已经看完当前') + translate(itemLabel).toLowerCase()
        )}
      </div>
    </>
  )
}

function groupsOf<Item>(placed: Placed<Item>[]) {
  const groups: Placed<Item>[][] = []
  for (let start = 0; start < placed.length; start += groupSize) {
    groups.push(placed.slice(start, start + groupSize))
  }
  return groups
}

interface GroupProps {
  // biome-ignore lint/suspicious/noExplicitAny: `memo` forgets which item its component is for
  group: Placed<any>[]
  // biome-ignore lint/suspicious/noExplicitAny: as above
  renderItem(item: any): ReactNode
  entrance: Entrance | null
  distance: Distance
}

const Group = memo(
  ({ group, renderItem, entrance, distance }: GroupProps) => {
    const ref = useRef<HTMLDivElement>(null)
    const gap = useGap(ref, distance)
    return (
      <div ref={ref} className="discovery-group" style={{ height: gap }}>
        {gap === undefined &&
          group.map(({ item, height }) => (
            <div
              key={item.id}
              data-layout-id={item.id}
              style={{ containIntrinsicBlockSize: `auto ${heights.get(item.id) ?? height}px` }}
            >
              {entrance ? (
                <Entering id={item.id} entrance={entrance}>
                  {renderItem(item)}
                </Entering>
              ) : (
                renderItem(item)
              )}
            </div>
          ))}
      </div>
    )
  },
  (before, now) =>
    before.renderItem === now.renderItem &&
    before.entrance === now.entrance &&
    before.group.length === now.group.length &&
    before.group.every(
      ({ item, height }, index) => item === now.group[index]!.item && height === now.group[index]!.height,
    ),
)

function Entering({ id, entrance, children }: { id: string; entrance: Entrance; children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => entrance.add(ref.current!), [entrance])
  return (
    <div ref={ref} data-entrance-id={id}>
      {children}
    </div>
  )
}

function useEntrance(scope: string | undefined) {
  const entrance = useMemo(() => (scope && canEnter() ? createEntrance(scope) : null), [scope])
  useEffect(() => () => entrance?.stop(), [entrance])
  return entrance
}

function useWidth(ref: RefObject<HTMLElement | null>) {
  const [width, setWidth] = useState(() => screen.width - 40) // on phones it is that
  useLayoutEffect(() => {
    const element = ref.current!
    // A phone would lay out the page once more, only to say the same.
    if (screen.width > 640) setWidth(element.clientWidth)
    const observer = new ResizeObserver(([entry]) => setWidth(entry!.contentRect.width))
    observer.observe(element)
    return () => observer.disconnect()
  }, [ref])
  return width || 360
}

function useKeptHeights(feed: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const wall = feed.current!
    return () => {
      for (const card of wall.querySelectorAll<HTMLElement>('[data-layout-id]')) {
        heights.set(card.dataset.layoutId!, card.getBoundingClientRect().height)
      }
    }
  }, [feed])
}

function useSliding(
  feed: RefObject<HTMLElement | null>,
  shown: readonly { id: string }[],
  width: number,
  isStill: boolean,
) {
  const [sliding] = useState(createSliding)
  const last = useRef({ shown, width })
  useLayoutEffect(() => {
    const before = last.current
    last.current = { shown, width }
    if (isStill) sliding.forget()
    else if (before.width !== width || !isExtended(before.shown, shown)) sliding.move(feed.current!)
    else sliding.remember(feed.current!)
  }, [feed, sliding, shown, width, isStill])
  useLayoutEffect(() => sliding.stop, [sliding])
}

const isExtended = (before: readonly { id: string }[], now: readonly { id: string }[]) =>
  before.length <= now.length && before.every(({ id }, index) => id === now[index]!.id)
