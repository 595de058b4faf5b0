import type { PerspectiveCamera } from 'three'
import type { CampusOrbitControls } from '../scene/orbit-controls'
import { makeIcon } from '../shared/icons'
import { byId, makeElement, queryElement, surface } from '../shared/page'
import { PLACE_CATEGORIES, PLACE_TYPE_NAMES } from './classify'
import { BUILDING_CATEGORIES, buildingCategory } from './find'
import { createMapLabels, type LabelSearch, whereOf } from './map-labels'
import {
  type CampusBuilding,
  type CampusPlace,
  distanceTo,
  type Entry,
  isPlace,
  isUnnamed,
  nameOf,
  type Point,
} from './records'
import { defaultLabels, type Filters, findResults, type SearchState } from './result-list'
import type { SearchAndLabels, SearchScope } from './services'

const PAGE = 30
const isExplore = surface === 'explore'

interface Options {
  buildings: CampusBuilding[]
  places: CampusPlace[]
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  stage: HTMLElement
  choose(entry: Entry): void
  invalidate(): void
  getState(): SearchState
  onScopeChange?(scope: SearchScope): void
}

function metaLine(entry: Entry, location: Point | null | undefined) {
  const category = isPlace(entry)
    ? (PLACE_CATEGORIES[entry.category] ?? '地点')
    : BUILDING_CATEGORIES[buildingCategory(entry)]
  const inside =
    isPlace(entry) && entry.building_name && !isUnnamed(entry.building_name) && entry.building_name
  return [
    location && `${Math.round(distanceTo(location)(entry))}m`,
    whereOf(entry),
    category,
    inside,
    isPlace(entry) && entry.floor && `${entry.floor}层`,
  ]
    .filter(Boolean)
    .join(' · ')
}

function resultButton(entry: Entry, location: Point | null | undefined, choose: (entry: Entry) => void) {
  const button = makeElement('button', 'search-result')
  button.type = 'button'
  const symbol = makeElement('span', 'result-symbol')
  symbol.append(makeIcon(isPlace(entry) ? 'pin' : 'building'))
  const copy = makeElement('span', 'result-copy', nameOf(entry))
  copy.append(makeElement('small', '', metaLine(entry, location)))
  button.append(symbol, copy, makeIcon('arrow'))
  button.addEventListener('click', () => choose(entry))
  return button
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
  const list = byId('search-results')
  const chips = byId('building-categories')
  const typeSelect = byId<HTMLSelectElement>('place-type')
  const floorSelect = byId<HTMLSelectElement>('place-floor')
  const data = { buildings, places }
  const labels = createMapLabels({ ...data, ...view, choose, invalidate })

  let scope: SearchScope = 'buildings'
  let category = 'all'
  let placeType = ''
  let within: string | null = null
  let pageSize = PAGE
  let highlight = -1
  let search: LabelSearch = { results: new Set(), defaults: new Set(), searching: false }

  const showsBuildings = () => document.documentElement.dataset.mapBuildingsEnabled !== 'false'

  function refresh() {
    const state = getState()
    const filters: Filters = {
      query: box.value,
      scope,
      category,
      floor: floorSelect.value,
      placeType,
      within,
    }
    const found = findResults(data, filters, state, {
      explore: isExplore,
      buildings: !isExplore || showsBuildings(),
    })
    placeType = found.type
    const { results } = found
    const hasQuery = box.value.trim() !== ''
    const isActive = hasQuery || category !== 'all' || scope !== 'buildings'
    search = {
      results: new Set(results.map(({ id }) => id)),
      defaults: defaultLabels(data, filters, state, isExplore),
      searching: hasQuery || category !== 'all' || !!placeType || !!filters.floor || !!within,
    }

    showTypes(found.types)
    clear.hidden = box.value === ''
    for (const chip of chips.querySelectorAll<HTMLElement>('button')) {
      chip.setAttribute('aria-pressed', String(chip.dataset.category === category))
    }
    byId('search-summary').textContent = isActive
      ? `${results.length} 处结果 · ${state.location ? '按直线距离排序' : '点击定位'}`
      : `${results.length} 栋建筑 · ${countPlaces(state.view)} 处校园地点`
    byId('place-filters').hidden = scope === 'buildings'
    byId('place-type-field').hidden = scope === 'buildings'
    byId('place-floor-field').hidden = scope !== 'places'
    byId('clear-within').hidden = !within
    list.hidden = !isActive
    highlight = -1
    showResults(isActive ? results : [], isActive, state.location)
    labels.remeasure()
  }

  const buildingIds = new Set(buildings.map(({ id }) => id))
  const countPlaces = (phase: string) =>
    places.filter(
      (place) => !place.nearby && !buildingIds.has(place.id) && (phase === 'all' || place.phase === phase),
    ).length

  function showTypes(types: Map<string, number>) {
    const options = [...types].map(
      ([type, count]) => new Option(`${PLACE_TYPE_NAMES[type]} · ${count}`, type),
    )
    typeSelect.replaceChildren(new Option('全部类型', ''), ...options)
    typeSelect.value = placeType
  }

  function showResults(results: Entry[], isActive: boolean, location: Point | null | undefined) {
    list.replaceChildren(...results.slice(0, pageSize).map((entry) => resultButton(entry, location, choose)))
    if (isActive && results.length === 0) {
      const hint = '没有匹配的地点，可尝试楼号、中文、英文或拼音，也可调整类别与楼层。'
      list.append(makeElement('p', '', hint))
    }
    const rest = results.length - pageSize
    if (rest <= 0) return
    const more = makeElement('button', 'wide-action', `再显示 ${Math.min(PAGE, rest)} 处 · 余 ${rest} 处`)
    more.type = 'button'
    more.addEventListener('click', () => {
      const { scrollTop } = list
      pageSize += PAGE
      refresh()
      list.scrollTop = scrollTop
    })
    list.append(more)
  }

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

  function handleSearchKey(event: KeyboardEvent) {
    if (event.isComposing) return // the keys belong to the input method
    if (event.key === 'Escape') {
      box.value = ''
      category = 'all'
      refresh()
      return
    }
    const buttons = [...list.querySelectorAll('button')]
    if (buttons.length === 0 || !['ArrowDown', 'ArrowUp', 'Enter'].includes(event.key)) return
    event.preventDefault()
    if (event.key === 'Enter') {
      buttons[Math.max(0, highlight)]!.click()
      return
    }
    const step = event.key === 'ArrowDown' ? 1 : -1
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
    refresh()
  })
  box.addEventListener('keydown', handleSearchKey)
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
  byId('clear-within').addEventListener('click', () => {
    within = null
    refresh()
  })
  byId('show-labels').addEventListener('change', invalidate)
  for (const button of document.querySelectorAll<HTMLElement>('[data-search-scope]')) {
    button.addEventListener('click', () => setScope(button.dataset.searchScope as SearchScope))
  }
  document.addEventListener('quelmaris-map-filter-change', () => {
    category = 'all'
    restart()
  })
  renderCategoryChips()
  refresh()

  return {
    refresh,
    update: () => labels.update(search, getState()),
    setScope: (next) => setScope(next),
    showInside(buildingId) {
      box.value = ''
      setScope('places', buildingId)
    },
    get scope() {
      return scope
    },
  }
}
