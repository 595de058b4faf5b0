/*
 * Turns the plan's shapes and the place records into GeoJSON features, grouped by the tile layer
 * they belong to. Plan shapes pass through small helpers that convert plane coordinates to
 * degrees, while places from the surroundings are in degrees already and go straight to `feature`.
 * Features that stand for a known place carry its id as `sourceId`, looked up by name or taken
 * from the record. Everything is computed when the module loads, and the basic set shares its
 * arrays with the full one.
 */
import type { Feature, Geometry } from 'geojson'
import { planeToLonLat } from '../../contracts/campus-plane'
import { placeCategory, type Tags } from '../../contracts/place-kinds'
import { settings } from '../../settings'
import { buildings, nameOf } from '../plan/campus'
import { beside, inside, strip } from '../plan/curves'
import {
  bridges,
  campusGround,
  footpaths,
  lakes,
  pier,
  roads,
  type SurfaceKind,
  surfaces,
} from '../plan/grounds'
import { trees } from '../plan/planting'
import { greenery, highways, houses, ponds, river, riverBeyond, roadsBeyond, trails } from '../plan/region'
import type { Point, Polygon, Ring } from '../plan/shapes'
import { campusPlaces, reference } from '../records/places'
import { namedRoads, poiElements } from '../records/surroundings'

type Properties = Record<string, string | number | undefined>

/**
 * Takes plane coordinates only. A point from `around` is already longitude and latitude and would
 * be converted twice if it went through here or through `spot`.
 */
const degrees = (point: Point) => planeToLonLat(...point)

const feature = (type: string, coordinates: unknown, properties: Properties): Feature => ({
  type: 'Feature',
  properties: JSON.parse(JSON.stringify(properties)), // tiles have no word for what is missing
  geometry: { type, coordinates } as Geometry,
})
const spot = (at: Point, properties: Properties) => feature('Point', degrees(at), properties)
const way = (line: Ring, properties: Properties) => feature('LineString', line.map(degrees), properties)
const area = ({ outer, holes }: Polygon, properties: Properties) => {
  // GeoJSON wants each ring to end on its first position, so a shore of four corners becomes five
  // positions. The outer ring must stay first, since the later ones are read as holes.
  const rings = [outer, ...holes].map((ring) => [...ring, ring[0]!].map(degrees))
  return feature('Polygon', rings, properties)
}
const ground = (outer: Ring, properties: Properties) => area({ outer, holes: [] }, properties)

const around = poiElements.map((element) => {
  // Lakes and parks keep their position under `center`, other elements keep it at the top.
  const { lon, lat } = 'center' in element ? element.center : element
  const tags: Tags = element.tags
  return { id: `${element.type}/${element.id}`, name: tags.name!, tags, at: [lon, lat] }
})

/** Under which id the 3D map lists what bears a name, so that one leads to the other. */
const ids = new Map(
  [
    ...namedRoads.map(({ name, source_url }) => ({
      name,
      id: source_url.replace(settings.campusMap.records, ''),
    })),
    ...around,
    ...campusPlaces,
  ].map(({ name, id }) => [name, id]),
)
/**
 * When several records share a name, the last one put into `ids` wins: campus places over
 * surroundings, surroundings over roads. An unknown name gives an undefined id, which `feature`
 * drops.
 */
const named = (name: string) => ({ name, sourceId: ids.get(name) })

/** A way together with what carries it on at either end. */
function carriedOn(line: Ring, beyond: Ring[]) {
  // A continuation is found only if its first point equals the end exactly, so both must come from
  // the same numbers. That shared point is cut off, or it would stand twice in the joined line.
  // Without a match the way simply ends there.
  const startingAt = (end: Point) => beyond.find(([start]) => start!.join() === end.join())?.slice(1) ?? []
  // The piece at the start runs outwards and has to be turned round: with a line A, B and a piece
  // A, Y, Z the result is Z, Y, A, B. `slice` has made a copy, so `reverse` leaves the plan's own
  // array alone.
  return [...startingAt(line[0]!).reverse(), ...line, ...startingAt(line.at(-1)!)]
}
/**
 * Both the drawn streets and their names use these longer lines, so the two stay on the same
 * course.
 */
const streets = highways.map((street) => ({ ...street, line: carriedOn(street.line, roadsBeyond) }))

/** Courts and squares are known by the place that lies on them. */
const openAir = campusPlaces.filter(
  ({ tags, building_id }) => !building_id && (tags.leisure === 'pitch' || tags.tourism),
)
function placeOn({ outer }: Polygon) {
  // The first place whose centre lies within the outer ring wins, and holes are not looked at.
  // Where none does, both fields are undefined and vanish from the feature.
  const place = openAir.find(({ centroid: [x, y] }) => inside([x!, y!], outer))
  return { name: place?.name, sourceId: place?.id }
}

const surfacesOf = (...kinds: SurfaceKind[]) => surfaces.filter(({ kind }) => kinds.includes(kind))
/**
 * Order matters in the plan's list: the first grove is shown as meadow, those after it as wood.
 */
const [belt, ...woods] = greenery.groves

/**
 * A building whose name starts with 未命名 (unnamed) gets no sign. Its outline is still drawn, but
 * without a name, and it gets no label point.
 */
const signed = buildings.map((house) => {
  const name = nameOf(house)
  return { ...house, sign: name.startsWith('未命名') ? undefined : name }
})
const isHouse = new Set(buildings.map(({ id }) => id))
/**
 * Places of these categories get rank 1 if they are campus buildings themselves. Other listed
 * campus places get 2 and those in the surroundings 3, so a dining hall with its own building
 * comes before a shop across the road.
 */
const sights = ['dining', 'culture', 'leisure', 'health']
/**
 * These values go straight into `render_height`, next to the campus buildings' drawn heights, so
 * they are heights and not numbers of floors.
 */
const storeys = { village: 6, town: 10, lane: 7 }

/**
 * Measures the box around the outline along the plane's axes, not the true area. A square with
 * sides of 10 gives 100, but about 200 when turned by 45 degrees.
 */
function sizeOf({ outer }: Polygon) {
  const [width, depth] = [0, 1].map((axis) => {
    const values = outer.map((point) => point[axis]!)
    return Math.max(...values) - Math.min(...values)
  })
  return Math.round(width! * depth!)
}

/** By the names that makers of such tiles agree on; a layer without features is one that the land has nothing for. */
export const layers: Record<string, Feature[]> = {
  water: [
    area(strip(carriedOn(river, riverBeyond), 46), { class: 'river' }),
    ...[...lakes, ...ponds].map(({ name, shore }) => ground(shore, { class: 'lake', ...named(name) })),
  ],
  waterway: [way(carriedOn(river, riverBeyond), { class: 'river' })],
  landcover: [
    ...greenery.fields.map((field) => area(field, { class: 'farmland' })),
    area(belt!, { class: 'grass', subclass: 'meadow' }),
    ...woods.map((wood) => area(wood, { class: 'wood' })),
    ...surfacesOf('lawn').map((one) =>
      area(one.area, { class: 'grass', subclass: 'lawn', ...placeOn(one.area) }),
    ),
    ...surfacesOf('mown', 'bed').map((one) => area(one.area, { class: 'grass', subclass: one.kind })),
    ...trees.flatMap(({ kind, at, height }) =>
      kind === 'shrub' ? [] : spot(at, { class: 'tree', width: Math.round(height / 2) }),
    ),
  ],
  landuse: [
    ground(campusGround, { class: 'university', name: settings.institution.zh }),
    ...surfacesOf('sport').map((one) => area(one.area, { class: 'track', ...placeOn(one.area) })),
    ...surfacesOf('court').map((one) => area(one.area, { class: 'pitch', ...placeOn(one.area) })),
    ...surfacesOf('line').flatMap(({ afar }) => (afar ? area(afar, { class: 'marking' }) : [])),
  ],
  mountain_peak: around
    .filter(({ tags }) => tags.natural === 'peak')
    .map(({ id, name, at }) => feature('Point', at, { name, sourceId: id })),
  park: around
    .filter(({ tags }) => tags.leisure === 'park')
    .map(({ id, name, at }) => feature('Point', at, { name, sourceId: id })),
  boundary: [],
  aeroway: [],
  building: [
    ...houses.map(({ outline, place }) =>
      ground(outline, { class: 'around', render_height: storeys[place] }),
    ),
    ...signed.map(({ outline, sign, id, drawnHeight }) =>
      area(outline, { class: 'campus', name: sign, sourceId: id, render_height: drawnHeight }),
    ),
    // A name stands once, however many tiles its house lies in.
    ...signed.flatMap(({ outline, sign, id, at }) =>
      sign ? spot(at, { name: sign, sourceId: id, size: sizeOf(outline) }) : [],
    ),
  ],
  water_name: [...lakes, ...ponds].map(({ name, shore }) => {
    const [xs, ys] = [shore.map(([x]) => x), shore.map(([, y]) => y)]
    // Halfway between the extremes, so a shore with many points on one side doesn't pull the name
    // over: values 0, 90, 95 and 100 give 50, where their mean would be 71.
    const middle = (values: number[]) => (Math.min(...values) + Math.max(...values)) / 2
    return spot([middle(xs), middle(ys)], { class: 'lake', ...named(name) })
  }),
  transportation_name: [...streets, ...roads].map(({ line, name }) => way(line, named(name))),
  place: [
    spot([60, 60], { class: 'university', name: settings.institution.zh }),
    ...around
      .filter(({ tags }) => tags.place)
      .map(({ id, name, tags, at }) => feature('Point', at, { class: tags.place, name, sourceId: id })),
  ],
  housenumber: houses.map(({ at, number }) => spot(at, { housenumber: String(number) })),
  poi: [
    ...reference.places.map(({ id, name, name_en, category, centroid: [x, y] }) =>
      spot([x!, y!], {
        name,
        'name:latin': name_en || undefined,
        class: category,
        sourceId: id,
        rank: isHouse.has(id) && sights.includes(category) ? 1 : 2,
      }),
    ),
    ...around
      .filter(({ tags }) => !tags.place && !tags.natural && tags.leisure !== 'park')
      .map(({ id, name, tags, at }) =>
        feature('Point', at, { name, class: placeCategory(tags), sourceId: id, rank: 3 }),
      ),
  ],
  aerodrome_label: [],
  transportation: [
    ...surfacesOf('paving').map((one) => area(one.area, { class: 'pedestrian', ...placeOn(one.area) })),
    ...trails.map((line) => way(line, { class: 'track', width: 3 })),
    ...footpaths.map(({ line, width }) => way(line, { class: 'path', width })),
    ...lakes.map(({ shore }) => {
      const round = beside(shore, -9, true)
      // Unlike `area`, `way` doesn't close its line. Without the repeated first point the path
      // would have a gap.
      return way([...round, round[0]!], { class: 'path', width: 4 })
    }),
    ...bridges.map(({ line, width }) => way(line, { class: 'bridge', width })),
    way(pier, { class: 'bridge', width: 3 }),
    ...streets.map(({ line, width, name }) => way(line, { class: 'street', width, ...named(name) })),
    ...roads.map(({ line, width, name }) => way(line, { class: 'campus', width, ...named(name) })),
  ],
}

/** The simpler map does without what only a close look shows. */
export const basicLayers: typeof layers = Object.fromEntries(
  ['water', 'landcover', 'landuse', 'building', 'water_name', 'transportation', 'place', 'poi'].map(
    (name) => [name, layers[name]!],
  ),
)
