/*
 * Shows all properties of one map feature in the inspection panel and marks its position. A click
 * on the map and inspectPlace both end in inspectReferenceFeature, which also keeps the position
 * in point. The locate button later sends that point to the viewer.
 */
import { type LngLatLike, type MapMouseEvent, Marker, type Map as OpenMap } from 'maplibre-gl'
import type { CampusPlace } from '../places/records'
import { byId, makeElement } from '../shared/page'
import { PLACES, REFERENCE_LAYER_NAMES } from './layer-list'
import type { DatasetId } from './manifest'
import { isSmall } from './panel'
import { postToViewer } from './viewer-link'

interface Inspected {
  properties: Record<string, unknown>
  at: [lon: number, lat: number]
  source: string
  layer?: string
}

/** The panel with everything that the map knows of one thing, and the way from there into the 3D map. */
export function createInspection(map: OpenMap, dataset: () => DatasetId) {
  const panel = byId('inspection')
  let point: { lon: number; lat: number; id: string | null } | undefined
  let marker: Marker | undefined

  function inspectReferenceFeature({ properties, at, source, layer = '' }: Inspected) {
    const [lon, lat] = at
    // A feature without a sourceId is sent with id null, so its position alone has to do.
    point = { lon, lat, id: (properties.sourceId as string | undefined) ?? null }
    panel.hidden = false
    panel.scrollTop = 0
    byId('feature-title').textContent = String(
      properties.name || properties['name:zh'] || REFERENCE_LAYER_NAMES[layer] || '地图要素',
    )
    const maker = dataset() === 'full' ? 'OpenMapTiles' : 'Tilemaker'
    byId('feature-source').textContent =
      source === PLACES ? '原站完整地点记录' : `原始矢量层：${layer} · ${maker}`
    byId('properties').replaceChildren(
      ...Object.entries(properties).flatMap(([name, value]) => [
        makeElement('dt', '', name),
        makeElement('dd', '', String(value)),
      ]),
    )
    marker?.remove()
    marker = new Marker({ color: '#c77e42' }).setLngLat(at as LngLatLike).addTo(map)
  }

  map.on('click', ({ point, lngLat }: MapMouseEvent) => {
    const found = map
      .queryRenderedFeatures(point)
      .filter(({ properties }) => Object.keys(properties).length > 0)
    // A campus place wins over whatever else lies under the pointer, then the first feature with a
    // name, then the first with any property.
    const feature =
      found.find(({ source }) => source === PLACES) ??
      found.find(({ properties }) => properties.name) ??
      found[0]
    if (!feature) return
    const { properties, source, sourceLayer: layer } = feature
    inspectReferenceFeature({ properties, at: [lngLat.lng, lngLat.lat], source, layer })
    // The panel's height counts only now that it is shown and filled. With a map 600 pixels high
    // and a panel of 260, free is 300; a click at 420 moves the map up by 120, so the point stays
    // in view.
    const free = map.getContainer().clientHeight - panel.offsetHeight - 40
    if (isSmall() && point.y > free) map.panBy([0, point.y - free])
  })
  byId('dismiss').addEventListener('click', () => {
    panel.hidden = true
  })
  byId('locate').addEventListener('click', () => {
    if (point) postToViewer({ type: 'reference-map-locate', ...point })
  })

  return {
    inspectPlace: ({ id, name, tags, lon, lat }: CampusPlace) =>
      inspectReferenceFeature({
        properties: { ...tags, name, sourceId: id },
        at: [lon!, lat!],
        source: PLACES,
      }),
    hide() {
      panel.hidden = true
    },
  }
}
