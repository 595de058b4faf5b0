/*
 * Turns the filters of the list and the state of the page into the entries to show. Buildings and
 * places are searched separately, places are narrowed by category, house and type, and the two
 * lists are then joined according to surface and scope. A known location finally orders the joined
 * list by distance. The same filters also decide which ids may carry a label while nothing is
 * searched.
 */
import { placeType } from '../../../../contracts/place-kinds'
import { defaultLabelSet } from './assemble'
import { filterPlaces, nearestFirst, searchBuildings } from './find'
import type { CampusBuilding, CampusPlace, Entry } from './records'
import type { SearchScope, ToolsState } from './services'

/** What the rest of the page says at each search; the tools' part comes once they exist. */
export interface SearchState extends Partial<ToolsState> {
  view: string
  surroundingsEnabled: boolean
  selected: string | null
  construction: boolean
}

export interface Filters {
  query: string
  scope: SearchScope
  category: string
  floor: string
  placeType: string
  /** The building whose places are listed. */
  within: string | null
}

interface Surface {
  /**
   * In the explorer the matching places follow the buildings in every scope.
   */
  explore: boolean
  /** Whether the explorer shows buildings. */
  buildings: boolean
}

/** The house's own record stands for the house, not for something in it. */
export const isInside = ({ id, building_id, nearby }: CampusPlace, house: string) =>
  building_id === house && id !== house && !nearby

/** Everything that matches, in the order of the list. */
export function findResults(
  data: { buildings: CampusBuilding[]; places: CampusPlace[] },
  { query, scope, category, floor, placeType: type, within }: Filters,
  { view, construction, placeCategories, location }: SearchState,
  surface: Surface,
) {
  const hasQuery = query.trim() !== ''
  const inBuildings = scope === 'buildings'
  // Inside a house only its contents are listed, so no building is searched.
  const buildings =
    surface.buildings && !within
      ? searchBuildings(data.buildings, {
          query,
          category: inBuildings ? category : 'all',
          phase: view,
          construction,
        })
      : []
  // A typed query in the buildings scope with all phases in view also reaches the surroundings.
  // Otherwise nearby places appear only in their own scope, and there without a phase filter.
  const isWide = inBuildings && hasQuery && view === 'all'
  const found = filterPlaces(
    data.places.filter(({ nearby }) => isWide || !!nearby === (scope === 'nearby')),
    {
      query,
      category: inBuildings ? 'all' : category,
      phase: scope === 'nearby' || isWide ? 'all' : view,
      floor,
      position: location,
    },
  ).filter((place) => (placeCategories?.has(place.category) ?? true) && (!within || isInside(place, within)))

  const types = new Map<string, number>()
  // Types are counted before one of them is applied, so the choice keeps offering the others with
  // their full numbers. The buildings scope counts none.
  for (const { tags } of inBuildings ? [] : found) {
    const one = placeType(tags)
    types.set(one, (types.get(one) ?? 0) + 1)
  }
  // A type that no longer occurs is dropped instead of emptying the list. The caller gets the type
  // really used and must store it.
  const chosenType = types.has(type) ? type : ''
  const places = chosenType ? found.filter(({ tags }) => placeType(tags) === chosenType) : found

  // A building and the place that describes it can share an id; the building then stands for both.
  const without = (known: CampusBuilding[]) => {
    const ids = new Set(known.map(({ id }) => id))
    return places.filter(({ id }) => !ids.has(id))
  }
  let results: Entry[] = buildings
  // The explorer leaves out the places of all buildings, even of those that did not match. The
  // last branch leaves out only those already listed, so a building missed by the search can still
  // turn up through its place.
  if (surface.explore) results = [...buildings, ...without(data.buildings)]
  else if (!inBuildings) results = places
  else if (hasQuery && category === 'all') results = [...buildings, ...without(buildings)]
  return { results: location ? nearestFirst(results, location) : results, types, type: chosenType }
}

/** What may carry a label while nothing is searched. */
export function defaultLabels(
  { buildings, places }: { buildings: CampusBuilding[]; places: CampusPlace[] },
  filters: Filters,
  state: SearchState,
  explore: boolean,
) {
  const ids = defaultLabelSet(places, state, filters)
  // In the explorer a place that shares its id with a building gets no default label.
  if (explore) for (const { id } of buildings) ids.delete(id)
  return ids
}
