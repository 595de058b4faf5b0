/*
 * Shows the campus activities as a grid that can be searched and filtered. A choice goes through
 * the address: useFilter writes it with navigate, reads the new query back as four values, and the
 * list is narrowed by them and by the search words. Ranking works on relations held still by
 * useSteadyOrder, while the cards get the live workspace, so a save shows on its card without
 * moving it. Until data or an error arrives, the loading state stands in for the grid.
 */
import { useDeferredValue, useId, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { MaterialLoadingSwap, useDiscoveryRefresh } from '../../community'
import {
  type ActivityRecord,
  Icon,
  icons,
  LiveFeedback,
  type LiveWorkspace,
  LoadingText,
  ReferenceEmpty,
  readLiveActivities,
  SearchBox,
  ShoreDrawing,
  translate,
  useAddressText,
  useUiLanguage,
  useWantedLocation,
  useWorkspace,
} from '../../core'
import { ActivityDiscoveryGrid } from '../cards/activity-grid'
import { filterActivities, rankActivities } from '../ranking'
import { DiscoveryChoice } from './discovery-choice'

/**
 * The usual value of each filter, under the name of its address parameter. useFilter reads exactly
 * these keys, so one added here is read as well.
 */
const everything = {
  category: '全部',
  period: '全部时间',
  location: '全部地点',
  sort: '推荐顺序',
}
type Filter = typeof everything

const PERIODS = ['全部时间', '今天', '本周', '下周']
/**
 * The usual order stands second, so Filters has to pass it as usual; DiscoveryChoice would
 * otherwise take options[0], 时间最近.
 */
const SORTS = ['时间最近', '推荐顺序']
const SEARCH = '搜索活动、地点或主办方'

const published = (records: ActivityRecord[]) => records.filter(({ local }) => local.status === 'published')

/** What goes on at the campus. Search and filters stand in the address. */
export function ActivityDiscoverySection() {
  useUiLanguage()
  const live = useSteadyWorkspace()
  const { data, error } = live
  const { filter, text, isFiltered, words, field, change, clear, clearWords } = useFilter()
  // The filters go in as text because equal text compares equal, which two objects with the same
  // values don't.
  const order = useSteadyOrder(live, JSON.stringify(filter))
  const records = useMemo(() => readLiveActivities(data), [data])
  // Not within what follows: a letter of the search only sorts out, it doesn't rank anew.
  const ranked = useMemo(() => rankActivities(records, order), [records, order])
  const shown = useMemo(() => {
    const { location, ...rest } = filter
    // A new array, so that sorting in place further on could not disturb the memoized records or
    // ranked.
    const source = [...(filter.sort === '推荐顺序' ? ranked : records)]
    const found = filterActivities(
      source,
      { ...rest, query: words, host: '全部主办方', status: '全部状态' },
      data?.account.id ?? '',
    )
    return location === everything.location ? found : found.filter((one) => one.location === location)
  }, [records, ranked, filter, words, data])

  return (
    <section className="discovery-activities" aria-label={translate('活动')}>
      <SearchBox
        className="is-sunk discovery-search"
        text={text}
        clearLabel={translate('清除搜索词')}
        aria-label={translate(SEARCH)}
        placeholder={translate(SEARCH)}
        onClear={clearWords}
        {...field}
      />
      <Filters records={records} filter={filter} onChange={change} />
      {isFiltered && (
        <button
          type="button"
          className={`discovery-clear ui-btn ${shown.length > 0 ? 'is-plain' : 'is-primary'}`}
          onClick={clear}
        >
          {translate('清除筛选')}
        </button>
      )}
      <LiveFeedback live={live} />
      <MaterialLoadingSwap loading={!data && !error}>
        {shown.length > 0 ? (
          <ActivityDiscoveryGrid items={shown} basePath="/v2/activities" live={live} />
        ) : (
          <div className="discovery-nothing">
            <ShoreDrawing />
            <ReferenceEmpty>
              {!data ? (
                <LoadingText value={translate('正在读取活动…')} />
              ) : isFiltered ? (
                '没有符合条件的活动，试试其他筛选。'
              ) : (
                '暂时没有公开活动。新的校园消息会在这里出现。'
              )}
            </ReferenceEmpty>
          </div>
        )}
      </MaterialLoadingSwap>
    </section>
  )
}

/** The same object until something in it changes, so that typing draws no card anew. */
function useSteadyWorkspace(): LiveWorkspace {
  // These five fields are both the content and the dependencies. One added to the object alone
  // could change without the cards hearing of it.
  const { data, error, busy, mutate, refresh } = useWorkspace()
  return useMemo(() => ({ data, error, busy, mutate, refresh }), [data, error, busy, mutate, refresh])
}

/**
 * The workspace by which activities are ranked. Its marks are those from when the list was opened, refreshed or
 * filtered: a card that was just saved stays under the finger.
 */
function useSteadyOrder({ data, refresh }: LiveWorkspace, asked: string) {
  const [refreshed, setRefreshed] = useState(0)
  // For account 7 after one refresh it reads "7 1 {…}". A save changes the relations but none of
  // these three parts, so the snapshot stays.
  const key = `${data?.account.id} ${refreshed} ${asked}`
  const [kept, setKept] = useState({ key: '', relations: data?.relations })
  // Setting state while rendering makes React render again at once, before the children. The key
  // test ends this after one round; without it the component would loop.
  if (data && kept.key !== key) setKept({ key, relations: data.relations })
  useDiscoveryRefresh(async () => {
    await refresh()
    // Counted up after the wait, so that no new snapshot is taken while the refresh is still under
    // way.
    setRefreshed((count) => count + 1)
  })
  return useMemo(() => data && { ...data, relations: kept.relations ?? data.relations }, [data, kept])
}

function useFilter() {
  const navigate = useNavigate()
  const wanted = useWantedLocation()
  const { text, words, set, field } = useAddressText()
  const { search, state } = wanted
  // With ?category=讲座 the category is 讲座 and the other three have their usual values. The object
  // stays the same as long as the query does, on which the memo of the shown list relies.
  const filter = useMemo(() => {
    const query = new URLSearchParams(search)
    const parts = Object.entries(everything).map(([key, usual]) => [key, query.get(key) ?? usual])
    return Object.fromEntries(parts) as Filter
  }, [search])
  const { category, period, location } = filter

  // The text drives the box and the clear button at once. The words are deferred, so React can
  // show a typed letter before it works through the list.
  return {
    filter,
    text,
    field,
    words: useDeferredValue(words),
    isFiltered:
      text !== '' ||
      category !== everything.category ||
      period !== everything.period ||
      location !== everything.location,
    change(key: keyof Filter, value: string) {
      const query = new URLSearchParams(search)
      // DiscoveryHub chooses its panel by this parameter and would fall back to the community
      // without it.
      query.set('section', 'activities')
      query.set(key, value)
      // Replacing adds no history entry, so Back doesn't step through former filters. The state is
      // handed on because a navigation without it would drop it.
      navigate({ search: query.toString() }, { replace: true, state })
    },
    clearWords: () => set(''),
    // The whole query is replaced, so the sort becomes the usual one too, although a changed sort
    // alone doesn't count as filtered.
    clear() {
      set('')
      navigate({ search: 'section=activities' }, { replace: true, state })
    },
  }
}

function Filters({
  records,
  filter,
  onChange,
}: {
  records: ActivityRecord[]
  filter: Filter
  onChange(key: keyof Filter, value: string): void
}) {
  const id = useId()
  const [open, setOpen] = useState(false)
  // The choices come from all published records, not from the narrowed list, so choosing one place
  // doesn't take the others away.
  const { categories, locations } = useMemo(() => {
    const shown = published(records)
    const kinds = new Set(shown.map(({ category }) => category))
    kinds.delete('校园成员活动')
    const places = new Set(shown.map(({ location }) => location).filter(Boolean))
    return {
      categories: [everything.category, ...kinds],
      locations: [everything.location, ...places],
    }
  }, [records])

  return (
    <div className="discovery-filter">
      <nav className="discovery-categories" aria-label={translate('活动类别')}>
        {categories.map((category) => (
          <button
            key={category}
            type="button"
            className="ui-chip"
            aria-pressed={category === filter.category}
            onClick={() => onChange('category', category)}
          >
            {translate(category)}
          </button>
        ))}
      </nav>
      <button
        type="button"
        className="discovery-filter-toggle"
        aria-expanded={open}
        aria-controls={id}
        onClick={() => setOpen(!open)}
      >
        <Icon of={icons.settings} size={18} />
        {translate('筛选')}
      </button>
      {open && (
        <div className="campus-discovery-filter-fields" id={id}>
          <DiscoveryChoice
            label="时间"
            value={filter.period}
            options={PERIODS}
            usual={everything.period}
            onChange={(option) => onChange('period', option)}
          />
          <DiscoveryChoice
            label="地点"
            value={filter.location}
            options={locations}
            usual={everything.location}
            onChange={(option) => onChange('location', option)}
          />
          <DiscoveryChoice
            label="排序"
            value={filter.sort}
            options={SORTS}
            usual={everything.sort}
            onChange={(option) => onChange('sort', option)}
          />
        </div>
      )}
    </div>
  )
}
