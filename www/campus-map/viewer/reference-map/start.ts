/*
 * Starts the flat map: reads the manifest, places and style, creates the map and ties the page's
 * buttons, search and messages to it. The listeners of watchMap are attached right after the map
 * is made, so that they hear its first style.load. That event adds the overlays and the layer list
 * and enables the controls, and it does so again after a change of dataset. The variable current
 * names the dataset in use and is what the listeners go by.
 */
import { type MapOptions, NavigationControl, Map as OpenMap, ScaleControl, setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'
import { campusOrigin } from '../../../../contracts/campus-plane'
import { settings } from '../../../../settings'
import type { CampusData } from '../data/built-in-campus'
import { type MapElement, placesFromElements } from '../places/assemble'
import { type CampusPlace, nameOf } from '../places/records'
import { prepareSearchSpelling } from '../places/spelling'
import { byId, makeElement } from '../shared/page'
import { createInspection } from './inspection'
import { applyLayerVisibility, renderReferenceLayerList } from './layer-list'
import { type DatasetId, folder, inventoryOf, type ReferenceMapManifest } from './manifest'
import { addReferenceOverlays, loadReferenceStyle } from './map-style'
import { controls, endWaiting, isSmall, say } from './panel'
import { createPlaceSearch } from './place-search'
import { isFramed, onFocus, postToViewer } from './viewer-link'

type Box = [west: number, south: number, east: number, north: number]

/** Degrees east and north of the campus's origin. */
const fromOrigin = (east: number, north: number): [number, number] => [
  campusOrigin.lon + east,
  campusOrigin.lat + north,
]
/**
 * The south-west corner comes first, in the order that MapLibre takes for bounds.
 */
const box = (west: number, south: number, east: number, north: number): Box => [
  ...fromOrigin(west, south),
  ...fromOrigin(east, north),
]
const phases = {
  phase1: box(-0.003, -0.008, 0.007, -0.0015),
  phase2: box(-0.006, 0.0005, 0.004, 0.013),
}

/**
 * The keys are MapLibre's own; a text that isn't listed here stays as the library has it.
 */
const words = {
  'Map.Title': '拖动平移、滚轮缩放、点击查看要素',
  'AttributionControl.ToggleAttribution': '地图来源',
  'NavigationControl.ZoomIn': '放大',
  'NavigationControl.ZoomOut': '缩小',
  'NavigationControl.ResetBearing': '转回正北',
  'Marker.Title': '所选位置',
  'ScaleControl.Meters': '米',
  'ScaleControl.Kilometers': '公里',
}

async function readJson<Data>(address: string): Promise<Data> {
  const answer = await fetch(address)
  // fetch also succeeds on a status such as 404, so that has to become an error here. The address
  // tells which file it was.
  if (!answer.ok) throw new Error(`${answer.status} ${address}`)
  return answer.json()
}

async function readFiles() {
  // The three files load side by side, and if one fails the start fails as a whole.
  const [manifest, poi, { buildings }] = await Promise.all([
    readJson<ReferenceMapManifest>(`${folder}/manifest.json`),
    readJson<{ elements: MapElement[] }>(`${folder}/POI.json`),
    readJson<CampusData>('/campus-map/data/processed/viewer-campus.json'),
  ])
  return { manifest, places: placesFromElements(poi, buildings) }
}

function createMap(style: MapOptions['style']) {
  // The map's workers start from this address, so it has to be set before the map is made.
  setWorkerUrl(workerUrl)
  const map = new OpenMap({
    container: byId('map'),
    style,
    center: fromOrigin(0.0035, -0.0045),
    zoom: 16.2,
    minZoom: 12,
    maxZoom: 20,
    maxBounds: box(-0.028, -0.025, 0.047, 0.037),
    attributionControl: { compact: true },
    canvasContextAttributes: { preserveDrawingBuffer: true },
    // Otherwise the device decides.
    reduceMotion: document.documentElement.dataset.companionMotion === 'reduce' || undefined,
    locale: words,
  })
  map.addControl(new ScaleControl({ unit: 'metric' }), 'bottom-left')
  map.addControl(new NavigationControl({ visualizePitch: true }), 'bottom-right')
  return map
}

function watchMap(
  map: OpenMap,
  { manifest, places }: { manifest: ReferenceMapManifest; places: CampusPlace[] },
) {
  let current: DatasetId = 'full'
  const dataset = () => manifest.datasets.find(({ id }) => id === current)!

  // A replaced style takes the added sources and layers with it, so they are put on again here.
  // The list comes after the overlays, so that its pass over visibility covers them too.
  map.on('style.load', () => {
    addReferenceOverlays(map, places)
    renderReferenceLayerList(map, dataset())
    say(`本地快照 · ${dataset().styleLayers} 个原始样式图层 · ${places.length} 个完整地点`)
    for (const control of controls()) control.disabled = false
  })
  map.on('error', ({ error }) => {
    console.error(error)
    say(`部分地图资源加载失败：${error.message}`)
  })
  map.on('idle', () => {
    byId('map').dataset.loaded = current
    endWaiting()
  })
  // Extruded buildings have to appear or vanish as the pitch leaves 0 or returns to it.
  map.on('pitch', () => applyLayerVisibility(map))
  const inspection = createInspection(map, () => current)

  const select = byId<HTMLSelectElement>('dataset')
  select.addEventListener('change', async () => {
    // Locked while the style loads, so that a second choice can't overtake the first.
    select.disabled = true
    const chosen = select.value as DatasetId
    try {
      const style = await loadReferenceStyle(chosen)
      // Changed only once the style has arrived, so a failed load keeps the old name, and before
      // setStyle, because the style.load listener reads it.
      current = chosen
      // Without diff: false the map may just patch the old style, and style.load wouldn't fire.
      map.setStyle(style, { diff: false })
      inspection.hide()
    } catch (failure) {
      say((failure as Error).message)
      select.value = current // the map that is still shown
    }
    select.disabled = false
  })
  return { dataset, inspection }
}

/**
 * The bounds come as a function, so that a click uses the dataset of that moment.
 */
function wireButtons(map: OpenMap, bounds: () => Box) {
  const show = (id: string, box: () => Box, padding: number) =>
    byId(id).addEventListener('click', () => map.fitBounds(box(), { padding, duration: 650 }))
  show('phase1', () => phases.phase1, 40)
  show('phase2', () => phases.phase2, 40)
  show('all', bounds, 30)

  let isTilted = false
  byId('pitch').addEventListener('click', ({ currentTarget }) => {
    isTilted = !isTilted
    map.easeTo({ pitch: isTilted ? 52 : 0, duration: 650 })
    ;(currentTarget as HTMLElement).textContent = isTilted ? '俯视地图' : '立体地图'
  })
}

export async function startReferenceMap() {
  const project = makeElement('a', '', '来源项目')
  byId('links').prepend(
    Object.assign(project, { href: settings.campusMap.source, target: '_blank', rel: 'noreferrer' }),
  )
  // On a phone the list of layers would take the map's place.
  byId<HTMLDetailsElement>('layer-section').open = !isSmall()

  const files = await readFiles()
  const { manifest, places } = files
  const style = await loadReferenceStyle('full')
  // spellName throws for a name that is neither in its table nor covered by the converter, so this
  // is awaited before the search is set up.
  await prepareSearchSpelling(places.map(nameOf))
  const map = createMap(style)
  const { dataset, inspection } = watchMap(map, files)
  wireButtons(map, () => dataset().bounds)
  createPlaceSearch(places, (place) => {
    inspection.inspectPlace(place)
    // Measured after inspectPlace has filled the panel. If it is 240 pixels high, the place lands
    // 120 above the middle of the map, in the centre of the part left free.
    const covered = isSmall() ? byId('inspection').offsetHeight : 0
    map.flyTo({ center: [place.lon!, place.lat!], zoom: 18, duration: 700, offset: [0, -covered / 2] })
  })
  byId('inventory').replaceChildren(...inventoryOf(manifest).map((line) => makeElement('p', '', line)))
  onFocus((lon, lat) => map.jumpTo({ center: [lon, lat], zoom: 16.5 }))
  // Sent last, when the map and the focus handler are in place to act on an answer.
  if (isFramed) postToViewer({ type: 'reference-map-ready' })
}
