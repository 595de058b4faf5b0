/*
 * Serves the map from one generated JSON file: its style, a text search over its places, and the
 * names close to a point. The handlers share the parsed file through outsideMap, and onMap adds
 * the coordinate system, which the file leaves out, to what they return.
 */
import { readFileSync } from 'node:fs'
import { z } from 'zod'
import { lonLatToPlane } from '../../../contracts/campus-plane'
import type { MapPlace } from '../../../contracts/places'
import { type OperationsModule, route } from '../operations'

interface OutsideMap {
  style: object
  places: Omit<MapPlace, 'coordinateSystem'>[]
}

let known: OutsideMap | undefined
/** Half a megabyte: read when somebody opens the map. */
function outsideMap() {
  const file = new URL('../places/outside-map.generated.json', import.meta.url)
  // Parsed on the first call and kept for the life of the process, so a changed file shows after a
  // restart.
  known ??= JSON.parse(readFileSync(file, 'utf8')) as OutsideMap
  return known
}

/** The only city that this map shows. */
const city = 'vu'
const mostPlaces = 20
/** Further away than this a point has no name. */
const nearby = 300

const onMap = (place: OutsideMap['places'][number]) => ({ ...place, coordinateSystem: 'WGS84' as const })

export const routes: OperationsModule['routes'] = {
  'GET /api/maps/config': route({
    run: () => ({ configured: true, style: outsideMap().style }),
  }),
  'GET /api/maps/search': route({
    query: z.object({ q: z.string().max(120), city: z.string().max(40) }),
    run({ query }) {
      const words = query.q.trim().toLowerCase()
      // An empty city counts as this one, and so does " VU ", since case and outer spaces are
      // dropped.
      const elsewhere = !['', city].includes(query.city.trim().toLowerCase())
      if (!words || elsewhere) return { places: [] }
      const found = outsideMap().places.filter(({ name, address }) =>
        `${name} ${address}`.toLowerCase().includes(words),
      )
      return { places: found.slice(0, mostPlaces).map(onMap) }
    },
  }),
  'GET /api/maps/reverse': route({
    query: z.object({ lng: z.string().max(40), lat: z.string().max(40) }),
    run({ query }) {
      const [x, y] = lonLatToPlane(Number(query.lng), Number(query.lat))
      // Both points are projected to the plane first, because degrees of longitude and latitude
      // differ in length and can't go into hypot together.
      const distance = ({ coordinates: [lon, lat] }: OutsideMap['places'][number]) => {
        const [placeX, placeY] = lonLatToPlane(lon, lat)
        return Math.hypot(placeX - x, placeY - y)
      }
      // A distance of exactly 300 is already too far. NaN fails the comparison as well, so it
      // yields no places. Sorting comes before the cut to five, which keeps the closest.
      const near = outsideMap()
        .places.map((place) => ({ place, metres: distance(place) }))
        .filter(({ metres }) => metres < nearby)
        .sort((one, other) => one.metres - other.metres)
      return { places: near.slice(0, 5).map(({ place }) => onMap(place)) }
    },
  }),
}
