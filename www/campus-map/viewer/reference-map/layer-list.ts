/*
 * Keeps the set of source layers that are switched off and turns it into the visibility of the
 * style's layers. A checkbox changes the set, and applyLayerVisibility then goes through the whole
 * style. That method also depends on the pitch, so it has to run again when the map tilts.
 */
import type { Map as OpenMap } from 'maplibre-gl'
import { byId, makeElement } from '../shared/page'
import type { ReferenceMapManifest } from './manifest'

export const REFERENCE_LAYER_NAMES: Record<string, string> = {
  water: '水域',
  waterway: '河道',
  landcover: '地表覆盖',
  landuse: '土地用途',
  mountain_peak: '山峰',
  park: '公园绿地',
  boundary: '行政边界',
  aeroway: '航空设施',
  building: '建筑',
  water_name: '水域名称',
  transportation_name: '道路名称',
  place: '地名',
  housenumber: '门牌号',
  poi: '兴趣点',
  aerodrome_label: '机场标签',
  transportation: '道路与步道',
}

/** The complete list of places is a source of its own, without layers inside. */
export const PLACES = 'campus-public-poi'
const hidden = new Set<string>()

/** Houses rise only while the map is tilted. */
export function applyLayerVisibility(map: OpenMap) {
  for (const id of map.getLayersOrder()) {
    const { source, sourceLayer, type } = map.getLayer(id)!
    if (!source) continue
    // Layers from a GeoJSON source such as PLACES have no source layer, so the source's id takes
    // its place in the set.
    const isShown = !hidden.has(sourceLayer || source) && (type !== 'fill-extrusion' || map.getPitch() > 0)
    map.setLayoutProperty(id, 'visibility', isShown ? 'visible' : 'none')
  }
}

function setSourceLayerVisibility(map: OpenMap, layer: string, isShown: boolean) {
  if (isShown) hidden.delete(layer)
  else hidden.add(layer)
  applyLayerVisibility(map)
}

function layerChoice(map: OpenMap, layer: string, name: string, note: string) {
  const box = makeElement('input')
  box.type = 'checkbox'
  box.checked = true
  box.ariaLabel = name
  box.addEventListener('change', () => setSourceLayerVisibility(map, layer, box.checked))
  const row = makeElement('label')
  row.append(box, name, makeElement('small', '', note))
  return row
}

/** A new style starts with everything shown. */
export function renderReferenceLayerList(map: OpenMap, dataset: ReferenceMapManifest['datasets'][number]) {
  // The new boxes all start ticked, so a name left in the set would keep a layer hidden behind a
  // ticked box.
  hidden.clear()
  applyLayerVisibility(map)
  byId('layers').replaceChildren(
    ...dataset.availableLayers.map((layer) =>
      layerChoice(
        map,
        layer,
        REFERENCE_LAYER_NAMES[layer] ?? layer,
        dataset.tileFeatureCountsAtMaxZoom[layer] ? '有数据' : '此范围无要素',
      ),
    ),
    layerChoice(map, PLACES, '完整地点列表', ''),
  )
}
