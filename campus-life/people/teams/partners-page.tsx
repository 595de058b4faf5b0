/*
 * Lists the teams that haven't started yet and lets one search, filter, open, save and create
 * them. The filter is held here and goes into useRoomsFeed; what comes back is sifted by the
 * current time and drawn as cards. Which team is open stands in the address as item, so opening
 * and closing go through turnTo and not through state. The workspace adds what the feed is not
 * asked for: who one is, which applications are pending and which teams are saved.
 */
import { useEffect, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import {
  isRoomStarted,
  ROOM_FILTER_DEFAULTS,
  type RoomFilter,
  type RoomListing,
  startOfRoom,
} from '../../../contracts/rooms'
import {
  Banner,
  EmptyState,
  ErrorLine,
  entitiesOf,
  Icon,
  icons,
  type LiveWorkspace,
  LoadingText,
  lazyComponent,
  PageHeader,
  RouteBoundary,
  SearchBox,
  startSharedTransition,
  translate,
  translateTemplate,
  useRelation,
  useUiLanguage,
  useWorkspace,
} from '../../core'
import { useAddress } from '../use-address'
import { KindPills } from './kind-pills'
import { RoomFeedCard } from './room-feed-card'
import { filterCount, RoomFilterSheet } from './room-filter-sheet'
import { RoomSheet } from './room-sheet'
import { useRoomsFeed } from './use-rooms-feed'
import './rooms.css'

/**
 * The form is a chunk of its own, which is fetched when somebody first wants to start a team.
 */
const RoomCreationForm = lazyComponent(
  async () => (await import('../new-team/room-creation-form')).RoomCreationForm,
)

/** Small groups that still miss somebody. */
export function PartnersPage() {
  useUiLanguage()
  const live = useWorkspace()
  const [query] = useSearchParams()
  const selectedId = query.get('item')
  const [filter, setFilter] = useState(ROOM_FILTER_DEFAULTS)
  const [isFiltering, setFiltering] = useState(false)
  // 'never' keeps the form out of the tree until it is first wanted. Afterwards 'closed' leaves it
  // mounted with open set to false, so closing it doesn't throw away the component and its state.
  const [creation, setCreation] = useState<'never' | 'open' | 'closed'>('never')
  const feed = useRoomsFeed(filter, selectedId)
  const turnTo = useAddress()

  // The clock looks at the unsifted rooms of the feed; each new value of now draws the page again
  // and drops the teams that have started since.
  const now = useNextStart(feed.rooms)
  const rooms = feed.rooms.filter(({ details }) => !isRoomStarted(details, now))
  // A selected team may be absent from the list, because it has started or doesn't fit the filter;
  // then the feed's detail is shown in its place.
  const open = rooms.find(({ id }) => id === selectedId) ?? feed.detail
  // Room ids with a pending application of one's own. Returning an empty array from flatMap drops
  // the others, so a withdrawn or answered application no longer marks its card.
  const applied = new Set(
    entitiesOf(live.data, 'roomApplication').flatMap(({ ownerId, data }) =>
      ownerId === live.data?.account.id && data.status === 'pending' ? data.roomId : [],
    ),
  )
  // Works on the current state and not on the filter of this drawing, so two changes in a row
  // don't undo each other.
  const change = (part: Partial<RoomFilter>) => setFilter((current) => ({ ...current, ...part }))
  // The key has to match data-shared-media on the card and transitionKey on the sheet, both of
  // which are built as partner: and the id.
  const openTeam = (id: string) => startSharedTransition(`partner:${id}`, () => turnTo({ item: id }))
  const reset = () => setFilter(ROOM_FILTER_DEFAULTS)
  // This count leaves out the search text and the kind, which have controls of their own;
  // isFiltered adds them, since they too can be the reason for an empty list. A query of mere
  // spaces doesn't count.
  const count = filterCount(filter)
  const isFiltered = Boolean(filter.query.trim()) || filter.type !== 'all' || count > 0

  // Choosing another kind keeps the search text but resets the other fields. Otherwise a gpaMin
  // set under study would go on filtering under sport, where the sheet doesn't show that field.
  return (
    <section className="ui-page is-wide people-page">
      <PageHeader title="找搭子" />
      <ErrorLine text={live.error} />
      {!live.data && !live.error && (
        <p role="status">
          <LoadingText value={translate('正在读取队伍…')} />
        </p>
      )}
      <div className="people-intro">
        <p className="ui-title ui-hint">{translate('找到同频的人，一起出发')}</p>
        <Link className="ui-way" to="/v2/partners/teams">
          {translate('我的组队')}
          <Icon of={icons.next} size={16} />
        </Link>
      </div>
      <div className="room-tools">
        <SearchBox
          text={filter.query}
          value={filter.query}
          aria-label={translate('搜索队伍、地点或关键词')}
          placeholder={translate('搜索队伍、地点或关键词')}
          clearLabel={translate('清除搜索')}
          onChange={(event) => change({ query: event.target.value })}
          onClear={() => change({ query: '' })}
        />
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate('筛选条件')}
          onClick={() => setFiltering(true)}
        >
          <Icon of={icons.filter} />
          {count > 0 && <span className="ui-count">{count}</span>}
        </button>
        <KindPills
          chosen={filter.type}
          onChoose={(type) => setFilter({ ...ROOM_FILTER_DEFAULTS, query: filter.query, type })}
        />
      </div>
      <div className="ui-section-head room-head">
        <h2 className="ui-head">{translate('正在招募')}</h2>
        <span className="ui-small ui-soft">
          {feed.hasMore
            ? translateTemplate`已加载 ${rooms.length} 支队伍 · 最新发布`
            : translateTemplate`${rooms.length} 支队伍 · 最新发布`}
        </span>
      </div>
      <div className="room-list">
        {rooms.map((room) => (
          <Card key={room.id} room={room} live={live} pending={applied.has(room.id)} onOpen={openTeam} />
        ))}
      </div>
      <Banner text={feed.error} tone="bad">
        <button type="button" onClick={feed.retry}>
          {translate('重试')}
        </button>
      </Banner>
      {!rooms.length && feed.loading && <p className="room-note">{translate('正在筛选队伍…')}</p>}
      {feed.hasMore && (
        <button type="button" className="ui-btn room-next" disabled={feed.loading} onClick={feed.loadMore}>
          {translate('加载更多队伍')}
        </button>
      )}
      {!rooms.length && !feed.loading && !feed.error && (
        <div className="room-none">
          <EmptyState
            icon={icons.group}
            title={isFiltered ? '没有匹配的队伍' : '暂无招募中的队伍'}
            description={isFiltered ? '试试其他关键词或分类。' : '你可以发起自己的组队。'}
          />
          {isFiltered && (
            <button type="button" className="ui-btn" onClick={reset}>
              {translate('清除筛选')}
            </button>
          )}
        </div>
      )}
      <button type="button" className="ui-btn is-primary is-float" onClick={() => setCreation('open')}>
        <Icon of={icons.plus} size={20} />
        {translate('发起组队')}
      </button>
      {open && (
        <RoomSheet
          room={open}
          live={live}
          now={now}
          pending={applied.has(open.id)}
          onRefused={feed.retry}
          onClose={() => turnTo({ item: '' })}
        />
      )}
      {isFiltering && (
        <RoomFilterSheet
          filter={filter}
          onChange={change}
          onReset={reset}
          onClose={() => setFiltering(false)}
        />
      )}
      {creation !== 'never' && (
        <RouteBoundary>
          <RoomCreationForm live={live} open={creation === 'open'} onClose={() => setCreation('closed')} />
        </RouteBoundary>
      )}
    </section>
  )
}

/** The time, told anew when a team starts: nothing is drawn in between. */
function useNextStart(rooms: RoomListing[]) {
  // Date.now is handed over uncalled: React calls it once for the first value.
  const [now, setNow] = useState(Date.now)
  const starts = rooms.flatMap(({ details }) => startOfRoom(details.startsAt) ?? [])
  // The earliest start still ahead. At 10:00, with starts at 9:30, 11:00 and 12:00, it is 11:00;
  // once that has passed, it becomes 12:00 and the effect sets a new timer. With no start ahead,
  // Math.min gives Infinity and no timer is set.
  const next = Math.min(...starts.filter((start) => start > now))
  useEffect(() => {
    // Coming back to the window also tells the time, as browsers may hold back timers of a page in
    // the background.
    const tell = () => setNow(Date.now())
    window.addEventListener('focus', tell)
    // a timer can't wait longer than 24 days
    const wait = Number.isFinite(next)
      ? setTimeout(tell, Math.min(next - Date.now(), 2 ** 31 - 1))
      : undefined
    // Runs before the next timer is set and on leaving the page, so there is one timer and one
    // listener at a time; clearTimeout accepts undefined.
    return () => {
      window.removeEventListener('focus', tell)
      clearTimeout(wait)
    }
  }, [next])
  return now
}

interface CardProps {
  room: RoomListing
  live: LiveWorkspace
  pending: boolean
  onOpen(id: string): void
}

/**
 * A component of its own because useRelation is a hook: it must be called once per team and can't
 * stand in the loop of a list whose length changes.
 */
function Card({ room, live, pending, onOpen }: CardProps) {
  const save = useRelation(live.data, 'save', room.id)
  return (
    <RoomFeedCard
      room={room}
      workspace={live.data}
      actorId={live.data?.account.id ?? ''}
      saved={save.on}
      failure={save.error}
      pending={pending}
      onOpen={() => onOpen(room.id)}
      onSave={() => save.set(!save.on)}
    />
  )
}
