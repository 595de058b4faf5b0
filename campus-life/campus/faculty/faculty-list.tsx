/*
 * Lists the staff with search, filters, saved people and a comparison. Filters stand in the
 * address: a control writes a parameter, the page reads it back, and the index is filtered in
 * memory into the people that Cards draws. Search words and cards use deferred values so that
 * typing is not held up by a long list. Only the open state of the filter panel and the dialog is
 * kept locally. The saved ids come from the parent, and their order decides who is compared.
 */
import { memo, type ReactNode, useDeferredValue, useMemo, useState } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import {
  Icon,
  icons,
  LoadingText,
  SearchBox,
  Select,
  translate,
  translateTemplate,
  useAddressText,
  useUiLanguage,
  useWantedLocation,
} from '../../core'
import { CompareDialog } from './compare-dialog'
import { FacultyPortrait, FacultyTags } from './faculty-portrait'
import {
  FACULTY_RESEARCH_AREAS,
  facultyRoleClass,
  matchesFacultyFilters,
  ROLE_LABELS,
  roleLabel,
  shownCount,
  snapshotDate,
  titleLine,
} from './rules'
import {
  type FacultyPortraits,
  type FacultySearchIndex,
  type FacultySummary,
  prefetchFacultyProfile,
} from './snapshot'

/** Filters stand in the address, which may be ahead of the page. Another one starts the list anew. */
function useFilters() {
  const { search, state } = useWantedLocation()
  const navigate = useNavigate()
  const query = new URLSearchParams(search)
  // Replacing the entry keeps the back button from stepping through each filter choice, and
  // handing on the state keeps what the entry carried.
  const go = (next: URLSearchParams) => navigate({ search: next.toString() }, { replace: true, state })
  return {
    query,
    // An empty value removes the parameter instead of leaving a bare key behind, so the defaults
    // read by the list apply again.
    set(key: string, value: string) {
      const next = new URLSearchParams(search)
      if (value) next.set(key, value)
      else next.delete(key)
      // n is how many cards are shown. It belongs to one result, so any other change drops it,
      // while the button for more sets n itself and must keep it.
      if (key !== 'n') next.delete('n')
      go(next)
    },
    // Clears the whole query, so the search words and the saved filter go along with unit, area
    // and role.
    reset: () => go(new URLSearchParams()),
  }
}
type Filters = ReturnType<typeof useFilters>

export function FacultyList({
  index,
  portraits,
  saved,
  problem,
}: {
  index: FacultySearchIndex | undefined
  portraits: FacultyPortraits
  saved: string[]
  problem: ReactNode
}) {
  useUiLanguage()
  const filters = useFilters()
  const { query, set, reset } = filters
  const search = useAddressText('q', ['n'])
  // The words used for filtering may trail those in the field. While they differ, the status line
  // is marked busy.
  const words = useDeferredValue(search.words)
  const [isFiltering, setFiltering] = useState(false)
  const [isComparing, setComparing] = useState(false)

  const unit = query.get('unit') ?? ''
  const area = query.get('area') ?? ''
  const role = query.get('role') ?? 'academic'
  const onlySaved = query.get('saved') === '1'
  // Stays undefined until the index is there, which tells loading apart from an empty result. The
  // memo hands Cards the same array when, say, the dialog opens.
  const found = useMemo(
    () =>
      index?.profiles.filter(
        (person) =>
          (!onlySaved || saved.includes(person.id)) && matchesFacultyFilters(person, words, unit, area, role),
      ),
    [index, words, unit, area, role, onlySaved, saved],
  )
  // Walks the saved ids rather than the index, so the order of saving is kept and ids without a
  // profile fall out. The button needs two people, and the dialog gets the last three: of a, b, c,
  // d it shows b, c, d.
  const compared = saved.flatMap((id) => index?.profiles.find((person) => person.id === id) ?? [])
  // The button for more adds 24 to this count and writes it to the address: from 24 it sets n=48.
  // It disappears once the count reaches the number found.
  const count = shownCount(query.get('n'))

  return (
    <div className="campus-page faculty-list">
      <div className="faculty-intro">
        <p>{translate('从研究兴趣出发，发现校园里的学术同行者。')}</p>
        <button
          type="button"
          className="ui-icon-btn"
          aria-label={translate('筛选导师')}
          aria-expanded={isFiltering}
          onClick={() => setFiltering(!isFiltering)}
        >
          <Icon of={icons.filter} />
        </button>
      </div>
      <SearchField {...search} />
      <Areas chosen={area} onChoose={(name) => set('area', name)} />
      {isFiltering && <FilterPanel index={index} filters={filters} unit={unit} role={role} />}
      <div className="faculty-tools">
        <p role="status" aria-busy={words !== search.words}>
          {found ? (
            translateTemplate`${found.length} 条匹配资料`
          ) : (
            <LoadingText value={translate('正在读取师资目录…')} />
          )}
        </p>
        <button
          type="button"
          className="ui-chip"
          aria-pressed={onlySaved}
          onClick={() => set('saved', onlySaved ? '' : '1')}
        >
          {translate('本次收藏')} ({saved.length})
        </button>
        <button
          type="button"
          className="ui-chip"
          disabled={compared.length < 2}
          onClick={() => setComparing(true)}
        >
          {translate('对比')}
        </button>
      </div>
      {problem}
      {!index && !problem && <Skeleton />}
      {found?.length === 0 && (
        <div className="ui-empty">
          <Icon of={icons.search} size={26} />
          <b>{translate('没有找到符合条件的导师')}</b>
          <p>{translate('试试其他关键词，或调整学院与人员身份。')}</p>
          <button type="button" className="ui-btn is-quiet" onClick={reset}>
            {translate('重置筛选')}
          </button>
        </div>
      )}
      {found && found.length > 0 && <Cards people={found} count={count} portraits={portraits} />}
      {found && found.length > count && (
        <button
          type="button"
          className="ui-btn is-quiet faculty-more"
          onClick={() => set('n', `${count + 24}`)}
        >
          {translate('查看更多')}
        </button>
      )}
      {index && (
        <p className="campus-foot">
          {translate('资料来自学校公开页面，以官方最新信息为准。')} {translate('采集于')}{' '}
          {snapshotDate(index.retrievedAt)} · {translate(roleLabel(role))}
        </p>
      )}
      {isComparing && (
        <CompareDialog
          people={compared.slice(-3)}
          portraits={portraits}
          onClose={() => setComparing(false)}
        />
      )}
    </div>
  )
}

const SearchField = ({ text, set, field }: ReturnType<typeof useAddressText>) => (
  <SearchBox
    text={text}
    onClear={() => set('')}
    clearLabel={translate('清空搜索')}
    aria-label={translate('搜索教师信息')}
    placeholder={translate('搜索教师、研究领域、关键词…')}
    {...field}
  />
)

/**
 * The empty string comes first and stands for all areas. Choosing it removes the parameter, which
 * reads back as empty and so marks that button as pressed.
 */
const Areas = ({ chosen, onChoose }: { chosen: string; onChoose(area: string): void }) => (
  <div className="ui-tabs faculty-areas" role="group" aria-label={translate('研究领域')}>
    {['', ...Object.keys(FACULTY_RESEARCH_AREAS)].map((area) => (
      <button key={area} type="button" aria-pressed={area === chosen} onClick={() => onChoose(area)}>
        {translate(area || '全部领域')}
      </button>
    ))}
  </div>
)

function FilterPanel({
  index,
  filters: { set, reset },
  unit,
  role,
}: {
  index: FacultySearchIndex | undefined
  filters: Filters
  unit: string
  role: string
}) {
  // People share units, so the set leaves one option for each name. Before the index arrives the
  // set is empty and only the option for all units is offered.
  const units = useMemo(() => [...new Set(index?.profiles.flatMap(({ units }) => units))].sort(), [index])
  return (
    <div className="faculty-filters">
      <Select label="学院与单位" value={unit} onChange={({ target }) => set('unit', target.value)}>
        <option value="">{translate('全部学院与单位')}</option>
        {units.map((name) => (
          <option key={name}>{name}</option>
        ))}
      </Select>
      <Select label="人员身份" value={role} onChange={({ target }) => set('role', target.value)}>
        {Object.entries(ROLE_LABELS).map(([name, label]) => (
          <option key={name} value={name}>
            {translate(label)}
          </option>
        ))}
      </Select>
      <button type="button" className="ui-btn is-quiet" onClick={reset}>
        {translate('重置筛选')}
      </button>
    </div>
  )
}

const Skeleton = () => (
  <div className="faculty-cards" role="status" aria-label={translate('正在读取师资目录…')}>
    {[0, 1, 2].map((card) => (
      <div key={card} className="faculty-card">
        <i className="ui-skel faculty-portrait" />
        <div>
          <i className="ui-skel" style={{ width: '40%' }} />
          <i className="ui-skel" style={{ width: '70%' }} />
          <i className="ui-skel" />
        </div>
      </div>
    ))}
  </div>
)

/**
 * Upper limit for the first, quick drawing of a changed result.
 */
const oneScreen = 8

/** Typing changes the field at once; what a screen can hold follows, and then the rest. */
const Cards = memo(function Cards({
  people,
  count,
  portraits,
}: {
  people: FacultySummary[]
  count: number
  portraits: FacultyPortraits
}) {
  // When an urgent render brings a new array, the deferred value is still the old one, so at most
  // 8 cards are drawn. A later render in the background finds both equal and draws the full count:
  // with 48 to show, first 8, then 48. On mounting they are equal from the start. Asking for more
  // leaves the array as it is, so the added cards come without the short step.
  const isFirst = useDeferredValue(people) !== people
  return (
    <div className="faculty-cards">
      {people.slice(0, isFirst ? Math.min(count, oneScreen) : count).map((person, index) => (
        <Card key={person.id} person={person} portraits={portraits} priority={index < 2} />
      ))}
    </div>
  )
})

const Card = memo(function Card({
  person,
  portraits,
  priority,
}: {
  person: FacultySummary
  portraits: FacultyPortraits
  priority: boolean
}) {
  useUiLanguage()
  // The link keeps the current query and adds the id, so the profile page can lead back to the
  // same filters by taking the id out again.
  const { search } = useLocation()
  const { id, name, research } = person
  const profile = new URLSearchParams(search)
  profile.set('id', id)
  // Pointing at a card or reaching it by keyboard asks for the profile before the click, which can
  // shorten the wait on the next page.
  const prefetch = () => prefetchFacultyProfile(id)
  return (
    <Link className="faculty-card" to={`?${profile}`} onPointerEnter={prefetch} onFocus={prefetch}>
      <FacultyPortrait person={person} portraits={portraits} priority={priority} />
      <div>
        <h2>{name}</h2>
        <p>{titleLine(person).join(' · ') || translate(ROLE_LABELS[facultyRoleClass(person)])}</p>
        <FacultyTags person={person} />
        {research && (
          <p className="research">
            {translate('研究方向：')}
            {research}
          </p>
        )}
      </div>
    </Link>
  )
})
