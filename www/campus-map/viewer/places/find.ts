/*
 * Narrows buildings and places down by a typed query and by chosen filters. The query is split
 * into normalised words, and an entry stays only if its search text contains each of them, in
 * whatever order. Buildings get their category from their name, while places carry one. Filtering
 * keeps the given order unless a position asks for the nearest first.
 */
import { type CampusBuilding, type CampusPlace, distanceTo, nameOf, type Point } from './records'
import { normalizeSearchText, placeSearchKey } from './spelling'

export const BUILDING_CATEGORIES: Record<string, string> = {
  all: '全部',
  learning: '教学',
  residence: '住宿',
  culture: '文化',
  sport: '运动',
  service: '其他',
}

/**
 * The first pattern that matches wins, so T3 体育 counts as learning, not sport. The word boundary
 * lets T4 match but not T4a.
 */
const kinds: [RegExp, string][] = [
  [/^[VD]\d+\b/, 'residence'],
  [/^T\d+\b|学习资源|研究院/, 'learning'],
  [/体育|运动/, 'sport'],
  [/会堂|演艺|文化/, 'culture'],
]

export const buildingCategory = (building: Pick<CampusBuilding, 'name' | 'display_name'>) =>
  kinds.find(([pattern]) => pattern.test(nameOf(building)))?.[1] ?? 'service'

/**
 * Split before normalising, so that the blanks still separate words. An empty query gives no words
 * and so excludes nothing.
 */
const wordsOf = (query: string) => query.trim().split(/\s+/).map(normalizeSearchText).filter(Boolean)

/** What a building answers to besides its own key; these words never change while the page lives. */
const buildingTexts = new WeakMap<CampusBuilding, string>()
/**
 * Joins the name key with the category, the phase and, for one building name, words for library,
 * so that a query for any of these finds it. Kept per building, because the search asks once for
 * each word.
 */
function buildingText(building: CampusBuilding) {
  const known = buildingTexts.get(building)
  if (known) return known
  const library = building.name.includes('学习资源中心') ? '图书馆 library tushuguan tsg' : ''
  const phase = building.phase === '1' ? '一期' : '二期'
  const parts = [placeSearchKey(building), BUILDING_CATEGORIES[buildingCategory(building)], library, phase]
  const text = normalizeSearchText(parts.join(' '))
  buildingTexts.set(building, text)
  return text
}

export function searchBuildings(
  buildings: CampusBuilding[],
  { query = '', category = 'all', phase = 'all', construction = true } = {},
) {
  const words = wordsOf(query)
  return buildings.filter((building) => {
    if (phase !== 'all' && building.phase !== phase) return false
    // Applies only when construction is false; by default unverified sites stay in.
    if (!construction && building.construction_status === 'construction_unverified') return false
    if (category !== 'all' && buildingCategory(building) !== category) return false
    return words.length === 0 || words.every((word) => buildingText(building).includes(word))
  })
}

interface PlaceFilter {
  query?: string
  category?: string
  phase?: string
  floor?: string
  favorites?: Set<string> | null
  /** Sorts the nearest first. */
  position?: Point | null
}

export function filterPlaces(
  places: CampusPlace[],
  { query = '', category = 'all', phase = 'all', floor = '', favorites, position }: PlaceFilter = {},
) {
  const words = wordsOf(query)
  const found = places.filter(
    (place) =>
      (category === 'all' || place.category === category) &&
      (phase === 'all' || place.phase === phase) &&
      (!floor || place.floor === floor) &&
      (!favorites || favorites.has(place.id)) &&
      words.every((word) => placeSearchKey(place).includes(word)),
  )
  return position ? nearestFirst(found, position) : found
}

export function nearestFirst<Entry extends { centroid: Point }>(entries: Entry[], position: Point) {
  const distance = distanceTo(position)
  // Sorts a copy, because sort would otherwise reorder the caller's list.
  return [...entries].sort((one, other) => distance(one) - distance(other))
}
