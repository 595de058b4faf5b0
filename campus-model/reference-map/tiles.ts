import { GeoJSONVT } from '@maplibre/geojson-vt'
import { fromGeojsonVt } from '@maplibre/vt-pbf'
import type { Feature, FeatureCollection } from 'geojson'
import { campusOrigin } from '../../contracts/campus-plane'

/** How far the map can be moved, in degrees: west, south, east, north. */
export const bounds = [
  campusOrigin.lon - 0.028,
  campusOrigin.lat - 0.025,
  campusOrigin.lon + 0.047,
  campusOrigin.lat + 0.037,
] as const

export const zooms = { min: 12, max: 16 }
const extent = 4096

/** What only a close look shows comes with the finest tiles. */
const isFine = ({ tags }: { tags: Feature['properties'] }) => tags?.class === 'tree' || tags?.housenumber

/** The tile in which a position lies, as the web's maps count them. */
function tileAt(lon: number, lat: number, zoom: number) {
  const turned = Math.asinh(Math.tan((lat * Math.PI) / 180)) / Math.PI
  return [(lon + 180) / 360, (1 - turned) / 2].map((share) => Math.floor(share * 2 ** zoom)) as [
    number,
    number,
  ]
}

/** Every tile that the map can show, and how many features each layer has in the finest ones. */
export function cutTiles(layers: Record<string, Feature[]>) {
  const indexes = Object.entries(layers).map(([name, features]) => {
    const data: FeatureCollection = { type: 'FeatureCollection', features }
    // Wide roads reach into tiles that their middle doesn't touch.
    return [name, new GeoJSONVT(data, { maxZoom: zooms.max, extent, buffer: 160 })] as const
  })
  const counts = Object.fromEntries(Object.keys(layers).map((name) => [name, 0]))
  const tiles: { path: string; bytes: Uint8Array }[] = []
  const [west, south, east, north] = bounds
  for (let zoom = zooms.min; zoom <= zooms.max; zoom++) {
    const [left, top] = tileAt(west, north, zoom)
    const [right, bottom] = tileAt(east, south, zoom)
    for (let x = left; x <= right; x++) {
      for (let y = top; y <= bottom; y++) {
        const found = indexes.flatMap(([name, index]) => {
          const all = index.getTile(zoom, x, y)?.features ?? []
          const features = zoom === zooms.max ? all : all.filter((feature) => !isFine(feature))
          if (zoom === zooms.max) counts[name]! += features.length
          return features.length ? [[name, { features }] as const] : []
        })
        const bytes = fromGeojsonVt(Object.fromEntries(found), { version: 2, extent })
        tiles.push({ path: `${zoom}/${x}/${y}.pbf`, bytes })
      }
    }
  }
  return { tiles, counts }
}
