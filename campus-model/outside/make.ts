/*
 * Turns the plan and the recorded surroundings into one JSON file with a map style and a list of
 * places. `land` gathers the shapes, `places` the names with addresses, and both go through
 * `degrees`, or keep recorded degrees, because the map wants longitude and latitude while the plan
 * counts from its own origin. The `kind` of each shape must match a filter in `styleOf`, or it is
 * not drawn.
 */
import { lonLatToPlane, planeToLonLat } from '../../contracts/campus-plane'
import { buildings, nameOf } from '../plan/campus'
import { distanceTo } from '../plan/curves'
import { campusGround, lakes, roads } from '../plan/grounds'
import { highways, layers } from '../plan/region'
import type { Point, Polygon, Ring } from '../plan/shapes'
import { poiElements } from '../records/surroundings'
import { write } from '../write'
import { styleOf } from './style'

/** Further away lies only what nobody meets at. */
const reach = 5200
/** They lie beyond the land that the 3D map knows. */
const farPlaces: { name: string; at: Point }[] = [
  { name: 'vu站', at: [1980, -420] },
  { name: 'vu机场', at: [4300, 900] },
]

/**
 * Six decimals are about a tenth of a metre on the ground and keep the file small.
 */
const degrees = ([x, y]: Point) => planeToLonLat(x, y).map((value) => Number(value.toFixed(6)))
/**
 * GeoJSON wants the first position again at the end, while the plan's rings leave it out.
 */
const closed = (ring: Ring) => [...ring, ring[0]!].map(degrees)

const feature = (type: string, coordinates: unknown, properties: object) => ({
  type: 'Feature',
  properties,
  geometry: { type, coordinates },
})
const shape = (kind: string, { outer, holes }: Polygon, name?: string) =>
  feature('Polygon', [outer, ...holes].map(closed), { kind, name })
const collection = (features: object[]) => ({ type: 'FeatureCollection', features })

/**
 * One corner within reach keeps the whole area, uncut. An area with its corners all beyond is
 * dropped, even if it surrounds the campus.
 */
const isNear = ({ outer }: Polygon) => outer.some(([x, y]) => Math.hypot(x, y) < reach)

function land() {
  const around = (['green', 'water', 'paths', 'roads', 'buildings'] as const).flatMap((kind) =>
    layers[kind].filter(isNear).map((area) => shape(kind, area)),
  )
  return [
    shape('campus', { outer: campusGround, holes: [] }),
    ...around,
    ...lakes.map(({ shore }) => shape('water', { outer: shore, holes: [] })),
    ...roads.map(({ line }) => feature('LineString', line.map(degrees), { kind: 'campusRoad' })),
    ...buildings.map((house) => {
      const name = nameOf(house)
      // An undefined name disappears in `JSON.stringify`, so the `has` filter of the style writes
      // no label on a house whose name starts with 未命名.
      return shape('campusBuildings', house.outline, name.startsWith('未命名') ? undefined : name)
    }),
  ]
}

/**
 * Sorts a copy and leaves `highways` as it is. There must be at least one highway; of two equally
 * near, the earlier wins.
 */
const streetAt = (point: Point) =>
  highways.toSorted(
    (one, other) => distanceTo(point, one.line, false) - distanceTo(point, other.line, false),
  )[0]!.name

/** Somebody's way to a place that is no house on a street of its own. */
const addressOf = (point: Point) => `vu ${streetAt(point)}`

function places() {
  const known = poiElements.map((element) => {
    // Some elements carry their position in `center`, others directly. The recorded degrees are
    // kept for the map, and the plane is needed just to find the street.
    const { lon, lat } = 'center' in element ? element.center : element
    const [x, y] = lonLatToPlane(lon, lat)
    return { name: element.tags.name!, address: addressOf([x, y]), coordinates: [lon, lat] }
  })
  const far = farPlaces.map(({ name, at }) => ({ name, address: addressOf(at), coordinates: degrees(at) }))
  // The far places must come first: `make` gives rank 0 to as many entries as `farPlaces` has.
  return [...far, ...known]
}

export async function make() {
  const known = places()
  const streets = highways.map(({ name, line }) => feature('LineString', line.map(degrees), { name }))
  const signs = known.map(({ name, coordinates }, index) =>
    feature('Point', coordinates, { name, rank: index < farPlaces.length ? 0 : 1 }),
  )
  const style = styleOf({
    center: degrees([0, 100]),
    land: collection(land()),
    streets: collection(streets),
    places: collection(signs),
  })
  write('backends/campus/places/outside-map.generated.json', JSON.stringify({ style, places: known }))
  return `${known.length} places outside the campus`
}
