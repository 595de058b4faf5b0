/*
 * Turns raw map elements into place records on the campus plane and joins them with what other
 * sources say. placesFromElements does the conversion and finds the building around each point;
 * buildNearbyPlaces reuses it for the surroundings and adds roads. The two merge functions match
 * records by id, for places and for buildings, and defaultLabelSet picks the ids that may be
 * labelled. No state is kept between calls, but records without a match are handed on as the same
 * objects, so input and result can share them.
 */
import { lonLatToPlane } from '../../../../contracts/campus-plane'
import { placeCategory, placeDisplayName, type Tags } from '../../../../contracts/place-kinds'
import { settings } from '../../../../settings'
import { type CampusBuilding, type CampusPlace, isUnnamed, type Point } from './records'

/** One thing as the source map notes it. */
export interface MapElement {
  type: string
  id: string | number
  lon?: number
  lat?: number
  center?: { lon: number; lat: number }
  tags?: Tags
}

export interface Surroundings {
  poiElements: MapElement[]
  roads: { name: string; source_url: string; point: Point }[]
  sourceTimestamp: string
}

export interface ReferencePlaces {
  places?: CampusPlace[]
  counts?: { sourcePointRecords: number; added: number }
}

/**
 * Metres from the origin of the plane. A point at (3000, 4000) is exactly 5000 away and stays;
 * anything beyond is dropped.
 */
const farthest = 5000
const round = (metres: number) => Number(metres.toFixed(4))

/** Even-odd rule; the edge from the last corner to the first closes the ring. */
export function pointInPolygon([x, y]: Point, ring: Point[]) {
  let inside = false
  ring.forEach(([xi, yi], index) => {
    const [xj, yj] = ring.at(index - 1)!
    // Counts the edges crossed to the right of the point. In the square (0,0), (4,0), (4,4),
    // (0,4), the point (1,2) crosses only the edge at x = 4, so it is inside. The first comparison
    // also rules out horizontal edges, which would divide by zero.
    if (yi > y !== yj > y && x < xi + ((xj - xi) * (y - yi)) / (yj - yi)) inside = !inside
  })
  return inside
}

/**
 * Inside the outer ring of at least one polygon and in none of that polygon's holes, so a
 * courtyard does not count as the building.
 */
const contains = (building: CampusBuilding, point: Point) =>
  building.geometry.some(
    ({ outer, holes }) => pointInPolygon(point, outer) && !holes.some((hole) => pointInPolygon(point, hole)),
  )

export function placesFromElements(
  { elements }: { elements: MapElement[] },
  buildings: CampusBuilding[],
): CampusPlace[] {
  const met = new Set<string>()
  return elements.flatMap((element) => {
    // An element's own coordinates come first, then its centre. A coordinate of 0 is kept, as ??
    // passes over null and undefined only.
    const lon = element.lon ?? element.center?.lon
    const lat = element.lat ?? element.center?.lat
    const id = `${element.type}/${element.id}`
    // An id is noted only once it has come with usable coordinates, so an entry without them
    // doesn't block a later one of the same id.
    if (!Number.isFinite(lon) || !Number.isFinite(lat) || met.has(id)) return []
    met.add(id)
    const point = lonLatToPlane(lon!, lat!)
    if (Math.hypot(...point) > farthest) return []

    const { tags = {} } = element
    const building = buildings.find((one) => contains(one, point))
    // Top of the building above the plane: with no display height, 12 m of height on a base of 3 m
    // gives 15, and the label stands at 17. Outside any building it stands at 2.
    const height = building ? (building.display_height_m ?? building.height_m) + building.base_elevation_m : 0
    return {
      id,
      kind: 'poi',
      name: placeDisplayName(tags),
      name_en: tags['name:en'] ?? '',
      tags,
      category: placeCategory(tags),
      centroid: [round(point[0]), round(point[1])],
      lon,
      lat,
      phase: building?.phase ?? (point[1] < 0 ? '1' : '2'),
      floor: String(tags['level:ref'] ?? tags.level ?? ''),
      building_id: building?.id ?? null,
      building_name: building?.display_name || building?.name || '',
      labelHeight: height + 2,
      source_url: settings.campusMap.records + id,
    } satisfies CampusPlace
  })
}

/** Places and named roads around the campus that aren't known yet. */
export function buildNearbyPlaces(
  { poiElements, roads, sourceTimestamp }: Surroundings,
  buildings: CampusBuilding[],
  existing: CampusPlace[] = [],
): CampusPlace[] {
  const known = new Set(existing.map(({ id }) => id))
  // Set.add returns the set, which is truthy, so the test also records the id. Things and streets
  // share the set: a street whose id a thing already took is left out.
  const isNew = ({ id }: { id: string }) => !known.has(id) && known.add(id)
  const nearby = { phase: 'nearby', nearby: true, sourceTimestamp } as const

  // The later spread wins: phase becomes 'nearby' whatever the point's position gave, and the
  // label height is 2 even inside a building.
  const things = placesFromElements({ elements: poiElements }, buildings)
    .filter(isNew)
    .map((place) => ({ ...place, ...nearby, labelHeight: 2 }))
  const streets = roads
    .map(({ name, source_url, point }) => ({
      id: source_url.replace(settings.campusMap.records, ''),
      kind: 'poi' as const,
      name,
      name_en: '',
      ...nearby,
      road: true as const,
      category: 'transport',
      centroid: point,
      labelHeight: 1,
      floor: '',
      tags: { name, highway: 'road' },
      source_url,
    }))
    .filter(isNew)
  return [...things, ...streets]
}

/** Known places learn what the printed guide says of them; what only the guide knows comes at the end. */
export function mergeReferencePlaces(places: CampusPlace[], reference?: ReferencePlaces) {
  // A Map keeps the position of a key that is set again, so known places hold their order and new
  // ones follow. A known place takes over only mapSources.
  const byId = new Map(places.map((place) => [place.id, place]))
  for (const place of reference?.places ?? []) {
    const known = byId.get(place.id)
    byId.set(place.id, known ? { ...known, mapSources: place.mapSources } : place)
  }
  return [...byId.values()]
}

/** A place with the id of a building describes that building. */
export function mergeBuildingPlaces(buildings: CampusBuilding[], places: CampusPlace[]): CampusBuilding[] {
  const byId = new Map(places.map((place) => [place.id, place]))
  return buildings.map((building) => {
    const place = byId.get(building.id)
    if (!place) return building
    // The place lends its name only when the building has none and the place does; an existing
    // display_name still goes first. For tags it is the other way round: those of the place win.
    const placeNames = isUnnamed(building.name) && !isUnnamed(place.name)
    return {
      ...building,
      publicPlace: place,
      mapSources: place.mapSources,
      name_en: building.name_en || place.name_en,
      tags: { ...building.tags, ...place.tags },
      display_name: building.display_name || (placeNames ? place.name : building.name),
      aliases: [building.aliases, place.name, place.name_en, place.tags.short_name]
        .map((part) => part ?? '')
        .join(' '),
    }
  })
}

interface LabelState {
  view: string
  placeCategories?: Set<string>
}

/** What may carry a label while nothing is searched. */
export function defaultLabelSet(
  places: CampusPlace[],
  { view, placeCategories }: LabelState,
  { query = '', scope = 'buildings', category = 'all' } = {},
) {
  // A query of nothing but spaces doesn't count as a search. With any other search or filter the
  // set is empty.
  if (query.trim() || scope !== 'buildings' || category !== 'all') return new Set<string>()
  // Nearby places pass in every view but still have to match the chosen categories; without a
  // category set, all categories pass.
  const candidates = places.filter(
    (place) =>
      (view === 'all' || place.nearby || place.phase === view) &&
      (placeCategories?.has(place.category) ?? true),
  )
  return new Set(candidates.map(({ id }) => id))
}
