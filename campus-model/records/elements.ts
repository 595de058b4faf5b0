/*
 * Builds tagged map elements for single things and widens them into the records that the place
 * lists hold. element turns a plane point into degrees and merges the tags; campusPlace calls it,
 * takes the rounded degrees back to the plane and looks for the house around that point.
 */
import { lonLatToPlane, planeToLonLat } from '../../contracts/campus-plane'
import { placeCategory, placeDisplayName } from '../../contracts/place-kinds'
import { buildings, nameOf } from '../plan/campus'
import { recordNumber } from '../plan/chance'
import { inside } from '../plan/curves'
import { kinds, type PlaceKind } from '../plan/places'
import type { Point } from '../plan/shapes'
import { recordAddress } from './buildings'

/** One thing as a source map notes it. */
export interface MapElement {
  type: 'node' | 'way' | 'relation'
  id: string
  lon: number
  lat: number
  tags: Record<string, string>
}

interface Thing {
  kind: PlaceKind
  at: Point
  name?: string
  english?: string
  floor?: string
  more?: Record<string, string>
  /** Set for things that the source map draws as an outline, such as a house. */
  id?: string
}

export function element({ kind, at, name, english, floor, more, id }: Thing): MapElement {
  const [lon, lat] = planeToLonLat(...at).map((degrees) => Number(degrees.toFixed(7))) as Point
  // Without an id the thing becomes a node, numbered from its kind, name, position and floor, so
  // those words are what its identity rests on.
  const [type, digits] = id?.split('/') ?? [
    'node',
    recordNumber(`${kind} ${name ?? ''} ${at.join()} ${floor ?? ''}`),
  ]
  const [kindTags, words] = kinds[kind] as readonly [Record<string, string>, string?]
  // Later spreads win: more can replace a tag of the kind, and a floor sets level last. Missing
  // values spread to nothing.
  const tags = {
    ...(name && { name }),
    ...(english && { 'name:en': english }),
    ...(words && { alt_name: words.replaceAll(' ', ';') }),
    ...kindTags,
    ...more,
    ...(floor && { level: floor }),
  }
  return { type: type as MapElement['type'], id: digits!, lon, lat, tags }
}

/** A place of the campus, the way the map lists it. */
export function campusPlace(thing: Thing) {
  const { type, id, lon, lat, tags } = element(thing)
  // The centroid comes from the rounded degrees, not from the given point, so that both positions
  // in the record agree.
  const [x, y] = lonLatToPlane(lon, lat)
  // A point in a courtyard does not count as inside the house.
  const house = buildings.find(
    ({ outline }) => inside([x, y], outline.outer) && !outline.holes.some((hole) => inside([x, y], hole)),
  )
  return {
    id: `${type}/${id}`,
    kind: 'poi',
    name: placeDisplayName(tags),
    name_en: thing.english ?? '',
    tags,
    category: placeCategory(tags),
    centroid: [x, y].map((metres) => Number(metres.toFixed(4))),
    lon,
    lat,
    phase: house?.phase ?? (y < 0 ? '1' : '2'),
    floor: thing.floor ?? '',
    building_id: house?.id ?? null,
    building_name: house ? nameOf(house) : '',
    labelHeight: house ? house.drawnHeight + 2 : 2,
    source_url: recordAddress(`${type}/${id}`),
  }
}
