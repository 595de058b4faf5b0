/*
 * Connects the search box, the filters and the result list with the labels on the map. Events
 * change a few local variables or form fields and then call refresh, which asks for the page's
 * state, finds the results, redraws the list and stores which ids the labels may use. The returned
 * update passes that stored search on to the labels without searching again. Calls from outside
 * may refresh a list that was put away but do not reopen it, while entering the box does.
 */
import type { PerspectiveCamera } from 'three'
import { PLACE_CATEGORIES, PLACE_TYPE_NAMES } from '../../../../contracts/place-kinds'
import { EARLIER_BUILD } from '../earlier/build'
import type { CampusOrbitControls } from '../scene/orbit-controls'
import { byId, makeElement, queryElement, surface, writeBoth } from '../shared/page'
import { BUILDING_CATEGORIES } from './find'
import { createMapLabels, type LabelSearch } from './map-labels'
import { type CampusBuilding, type CampusPlace, type Entry, nameOf } from './records'
import { defaultLabels, type Filters, findResults, type SearchState } from './result-list'
import { createResultRows } from './result-rows'
import type { SearchAndLabels, SearchScope } from './services'
import { placeSearchKey } from './spelling'

const PAGE = 30
const isExplore = !EARLIER_BUILD && surface === 'explore'

interface Options {
  buildings: CampusBuilding[]
  places: CampusPlace[]
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  stage: HTMLElement
  choose(entry: Entry): void
  invalidate(): void
  /**
   * Asked anew at each refresh and update; nothing here keeps a copy of the selection, the view or
   * the location.
   */
  getState(): SearchState
  onScopeChange?(scope: SearchScope): void
}

/** One box that finds everything, the list under it, and the names on the map. */
export function createSearchAndLabels({
  buildings,
  places,
  getState,
  choose,
  invalidate,
  onScopeChange = () => {},
  ...view
}: Options): SearchAndLabels {
  const panel = queryElement('.panel.explore')!
  const box = byId<HTMLInputElement>('building-search')
  const clear = byId('clear-search')
  const leave = byId('clear-within')
  const list = byId('search-results')
  const chips = byId('building-categories')
  const typeSelect = byId<HTMLSelectElement>('place-type')
  const floorSelect = byId<HTMLSelectElement>('place-floor')
  const data = { buildings, places }
  const labels = createMapLabels({ ...data, ...view, choose, invalidate })
  const rows = createResultRows(list, choose)
  const noMatch = makeElement('p')
  writeBoth(
    noMatch,
    '没有匹配的地点，可尝试楼号、中文、英文或拼音，也可调整类别与楼层。',
    'Nothing found. Try a building number, Chinese, English or pinyin, or another category or floor.',
  )
  const more = Object.assign(makeElement('button', 'wide-action'), { type: 'button' })

  // These hold the part of the filters that is not read from a form field; the query and the floor
  // are read from their elements.
  let scope: SearchScope = 'buildings'
  let category = 'all'
  let placeType = ''
  let within: string | null = null
  /** What was listed before the places inside a house. */
  let before: Filters | undefined
  let pageSize = PAGE
  // Index among the buttons in the list, with -1 for none.
  let highlight = -1
  // Minus infinity keeps the first key press from counting as the end of a composition.
  let composedAt = Number.NEGATIVE_INFINITY
  let summary = ''
  /** Asking the list itself would lay out the page at each key press. */
  let isScrolled = false
  // Written by refresh and read by update, so the labels always follow the last finished search.
  let search: LabelSearch = { results: new Set(), defaults: new Set(), searching: false }

  // A missing attribute counts as shown; only the text "false" hides the buildings.
  const showsBuildings = () => document.documentElement.dataset.mapBuildingsEnabled !== 'false'

  const currentFilters = (): Filters => ({
    query: box.value,
    scope,
    category,
    floor: floorSelect.value,
    placeType,
    within,
  })

  // Everything visible is derived here from the current filters, so a handler only has to set its
  // value and call this. It does not reset the page size; handlers that start a new list do that
  // first.
  function refresh() {
    const state = getState()
    const filters = currentFilters()
    const found = findResults(data, filters, state, {
      explore: isExplore,
      buildings: !isExplore || showsBuildings(),
    })
    // The search drops a type that no longer occurs, and taking its answer back keeps the select
    // and the next search in step.
    placeType = found.type
    const { results } = found
    const hasQuery = box.value.trim() !== ''
    // This opens the list, while searching below tells the labels that something was narrowed.
    // Choosing the places scope alone opens a list but leaves searching false.
    const isActive = hasQuery || category !== 'all' || scope !== 'buildings'
    search = {
      results: new Set(results.map(({ id }) => id)),
      defaults: defaultLabels(data, filters, state, isExplore),
      searching: hasQuery || category !== 'all' || !!placeType || !!filters.floor || !!within,
    }

    if (scope !== 'buildings') showTypes(found.types)
    clear.hidden = box.value === ''
    for (const chip of chips.querySelectorAll<HTMLElement>('button')) {
      chip.setAttribute('aria-pressed', String(chip.dataset.category === category))
    }
    // The numbers stand apart, so that the words between them can be read in another language.
    const count = String(results.length)
    summarise(
      isActive
        ? [count, ' 处结果 · ', state.location ? '按直线距离排序' : '点击定位']
        : [count, ' 栋建筑 · ', String(countPlaces(state.view)), ' 处校园地点'],
    )
    byId('place-filters').hidden = scope === 'buildings'
    byId('place-type-field').hidden = scope === 'buildings'
    byId('place-floor-field').hidden = scope !== 'places'
    leave.hidden = !within
    list.hidden = !isActive
    // The rows may have changed, so an old index could point to another entry.
    highlight = -1
    // With 75 results the first page shows 30, leaves 45 and offers 30 more; the second shows 60,
    // leaves 15 and offers 15.
    const page = isActive ? results.slice(0, pageSize) : []
    const rest = isActive ? results.length - page.length : 0
    const next = Math.min(PAGE, rest)
    writeBoth(more, `再显示 ${next} 处 · 余 ${rest} 处`, `Show ${next} more of ${rest}`)
    const end = isActive && results.length === 0 ? [noMatch] : rest > 0 ? [more] : []
    rows.show(page, state.location, state.selected, end)
    labels.remeasure()
  }

  // A place with the id of a building is already counted as that building. Both constants must be
  // set before the first refresh further down, which counts the places.
  const buildingIds = new Set(buildings.map(({ id }) => id))
  const countPlaces = (phase: string) =>
    places.filter(
      (place) => !place.nearby && !buildingIds.has(place.id) && (phase === 'all' || place.phase === phase),
    ).length

  function summarise(parts: string[]) {
    if (summary === parts.join('')) return
    summary = parts.join('')
    byId('search-summary').replaceChildren(...parts)
  }

  function showTypes(types: Map<string, number>) {
    const options = [...types].map(([type, count]) => {
      // Name and number are added as separate texts, for the same reason as in the summary.
      const option = new Option('', type)
      option.append(PLACE_TYPE_NAMES[type]!, ` · ${count}`)
      return option
    })
    typeSelect.replaceChildren(new Option('全部类型', ''), ...options)
    // The options were just replaced, which loses the selection, so the value is set again
    // afterwards.
    typeSelect.value = placeType
  }

  function showMore() {
    const { scrollTop } = list
    // The old page size is also the index of the first new row: after 30 rows, children[30]. That
    // row takes the focus if the button had it, and the scroll position from before the refresh is
    // put back.
    const shown = pageSize
    pageSize += PAGE
    const hadFocus = document.activeElement === more
    refresh()
    list.scrollTop = scrollTop
    if (hadFocus) (list.children[shown] as HTMLElement).focus({ preventScroll: true })
  }

  // The chips differ between buildings and places, so they are rebuilt with the scope. Which one
  // is pressed is not set here but by the refresh that follows.
  function renderCategoryChips() {
    const categories = scope === 'buildings' ? BUILDING_CATEGORIES : PLACE_CATEGORIES
    chips.replaceChildren(
      ...Object.entries(categories).map(([key, label]) => {
        const chip = makeElement('button', '', label)
        chip.type = 'button'
        chip.dataset.category = key
        chip.addEventListener('click', () => {
          category = key
          restart()
        })
        return chip
      }),
    )
  }

  /** The list begins anew, with every type of place. */
  function restart() {
    placeType = ''
    pageSize = PAGE
    refresh()
  }

  /** Something else changed on the map: a list that was put away stays away. */
  function keepAway(change: () => void) {
    // A refresh decides from the filters whether the list is shown, so its earlier state has to be
    // read first. This can only hide the list again, never open it.
    const isAway = list.hidden
    change()
    if (isAway) list.hidden = true
  }

  // Resets every filter except the query. Without a second argument it also leaves the house, so a
  // plain change of scope always ends the listing of its contents.
  function setScope(next: SearchScope, inside: string | null = null) {
    scope = next
    category = 'all'
    floorSelect.value = ''
    within = inside
    panel.classList.remove('has-selection')
    for (const button of document.querySelectorAll<HTMLElement>('[data-search-scope]')) {
      button.setAttribute('aria-pressed', String(button.dataset.searchScope === scope))
    }
    onScopeChange(scope)
    renderCategoryChips()
    restart()
  }

  /** The list stays in view while somebody is at it, wherever the focus goes with a press or the Tab key. */
  function showList() {
    // Skips the search when the list is already in use. If something else has hidden the list, the
    // refresh brings it back.
    if (panel.classList.contains('finding') && !list.hidden) return
    panel.classList.add('finding')
    refresh()
  }

  function showInside(buildingId: string) {
    // Saved only when coming from outside a house. Going on from one house to another keeps the
    // first list as the one to return to.
    if (!within) before = currentFilters()
    box.value = ''
    // The id must belong to a building in the list; there is no fallback.
    const house = buildings.find(({ id }) => id === buildingId)!
    leave.querySelector('b')!.textContent = nameOf(house)
    setScope('places', buildingId)
    leave.focus({ preventScroll: true })
  }

  /** Back to the house, and to what was listed before. */
  function leaveHouse() {
    // Needs a house to be open. It is looked up first because setScope clears the variable that
    // names it.
    const house = buildings.find(({ id }) => id === within)!
    const { query, category: chip, floor, placeType: type, scope: earlier } = before!
    box.value = query
    // This resets category, floor and type and removes the selection class, so all of them are
    // restored after it and a last refresh applies them.
    setScope(earlier)
    category = chip
    floorSelect.value = floor
    placeType = type
    // Choosing is needed only if something else was opened from the list meanwhile.
    if (getState().selected !== house.id) choose(house)
    panel.classList.remove('finding')
    panel.classList.add('has-selection')
    refresh()
    queryElement('.inside-places')?.focus({ preventScroll: true })
  }

  function handleSearchKey(event: KeyboardEvent) {
    // The keys belong to the input method; some end their text with a key that only has this number,
    // others first end the text and then send the key.
    if (event.isComposing || event.keyCode === 229 || event.timeStamp - composedAt < 50) {
      if (event.key === 'Escape') event.preventDefault() // or the browser empties the box
      return
    }
    if (event.key.startsWith('Arrow')) showList()
    if (event.key === 'Escape') {
      box.value = ''
      category = 'all'
      // Query and category are cleared, but the scope stays: in the buildings scope the list
      // closes, in the others it remains.
      refresh()
      return
    }
    // The button for more results is among these, so the arrow keys reach it and Enter can press
    // it.
    const buttons = [...list.querySelectorAll('button')]
    if (buttons.length === 0 || !['ArrowDown', 'ArrowUp', 'Enter'].includes(event.key)) return
    event.preventDefault()
    if (event.key === 'Enter') {
      // Without a highlight Enter takes the first row.
      buttons[Math.max(0, highlight)]!.click()
      return
    }
    const step = event.key === 'ArrowDown' ? 1 : -1
    // The highlight wraps around. With 5 buttons, down from 4 gives 5 and then 0, up from 0 gives
    // -1 and then 4. Up without a highlight starts at the last one, and down at the first.
    highlight = highlight < 0 && step < 0 ? buttons.length - 1 : highlight + step
    highlight = (highlight + buttons.length) % buttons.length
    buttons.forEach((button, index) => {
      button.classList.toggle('keyboard-active', index === highlight)
    })
    buttons[highlight]!.scrollIntoView({ block: 'nearest' })
  }

  box.addEventListener('input', () => {
    pageSize = PAGE
    panel.classList.remove('has-selection')
    if (isScrolled) list.scrollTop = 0
    refresh()
  })
  list.addEventListener('scroll', () => {
    isScrolled = list.scrollTop > 0
  })
  more.addEventListener('click', showMore)
  for (const event of ['focus', 'click', 'input']) box.addEventListener(event, showList)
  // A press or a focus outside the panel ends the finding state; one inside it, such as on a row,
  // does not.
  for (const event of ['pointerdown', 'focusin']) {
    document.addEventListener(event, ({ target }) => {
      if (!panel.contains(target as Node)) panel.classList.remove('finding')
    })
  }
  box.addEventListener('keydown', handleSearchKey)
  box.addEventListener('compositionend', ({ timeStamp }) => {
    // Event time stamps share one clock, so the key handler can compare its own with this one.
    composedAt = timeStamp
  })
  clear.addEventListener('click', () => {
    panel.classList.remove('has-selection')
    box.value = ''
    refresh()
    box.focus()
  })
  floorSelect.addEventListener('change', refresh)
  typeSelect.addEventListener('change', () => {
    placeType = typeSelect.value
    pageSize = PAGE
    refresh()
  })
  leave.addEventListener('click', leaveHouse)
  byId('show-labels').addEventListener('change', invalidate)
  for (const button of document.querySelectorAll<HTMLElement>('[data-search-scope]')) {
    button.addEventListener('click', () => setScope(button.dataset.searchScope as SearchScope))
  }
  if (!EARLIER_BUILD) {
    document.addEventListener('quelmaris-map-filter-change', () => {
      // Query and scope stay as they are; category, type and page size start over.
      category = 'all'
      keepAway(restart)
    })
  }
  renderCategoryChips()
  refresh()
  // Runs after the first refresh and in small portions, so the page appears without waiting for
  // the search keys.
  whenIdle([...buildings, ...places], placeSearchKey)

  return {
    refresh: () => keepAway(refresh),
    update: () => labels.update(search, getState()),
    // Wrapped so that callers cannot pass the second parameter; a house is opened through
    // showInside.
    setScope: (next) => setScope(next),
    showInside,
    // A getter, because the scope changes later and a plain property would keep its first value.
    get scope() {
      return scope
    },
  }
}

/** Does for each what the first search would have to do for all, a little at a time. */
function whenIdle<Item>(items: Item[], work: (item: Item) => void) {
  // Browsers without idle callbacks use a short timer instead.
  const later = window.requestIdleCallback ?? ((run: () => void) => setTimeout(run, 50))
  const next = (from: number) =>
    later(() => {
      // With 100 items the runs cover 0 to 39, 40 to 79 and 80 to 99, and then no further run is
      // requested. An empty list costs one run that does nothing.
      for (const item of items.slice(from, from + 40)) work(item)
      if (from + 40 < items.length) next(from + 40)
    })
  next(0)
}
