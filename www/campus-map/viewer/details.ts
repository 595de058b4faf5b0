/*
 * Adds everything that follows the first picture: page controls, textures, light, places, search
 * and tools. completeMap starts addDetails, which asks for the four data files at once, wires the
 * page before they arrive and lets finishPicture run beside it. When the data are there,
 * mergePlaces writes them into the shared viewer, and the building list, the place layer and the
 * restored view are built from what it wrote. A failure of the textures is caught on its own and
 * doesn't stop the places; a failure of the places leaves the map in use, with a notice.
 */
import { Vector3 } from 'three'
import { assetUrl } from './data/asset-url'
import type { CampusData } from './data/built-in-campus'
import { EARLIER_BUILD } from './earlier/build'
import { finishEarlierPicture } from './earlier/finish-picture'
import { choose, postReady, selectBuildingForHost } from './host/commands'
import { postToHost } from './host/messages'
import { companionPickPoint } from './host/pick-point'
import { showLoadError } from './load-error'
import { createPlacesNotice } from './panels/places-notice'
import { createReferenceMapDialog } from './panels/reference-map-dialog'
import { createRenderStudio } from './panels/render-studio'
import {
  buildNearbyPlaces,
  mergeBuildingPlaces,
  mergeReferencePlaces,
  type ReferencePlaces,
  type Surroundings,
} from './places/assemble'
import { createCampusTools } from './places/campus-tools'
import { type Entry, nameOf } from './places/records'
import { createSearchAndLabels } from './places/search-and-labels'
import { focusPoint, returnFocus, showMobileTools } from './places/selection'
import type { PlaceData } from './places/services'
import { prepareSearchSpelling } from './places/spelling'
import { createSurroundingMap, type SurroundingsFile } from './places/surrounding-map'
import { type DragMode, faceNorth, setDragMode, toggleTopView } from './scene/camera-buttons'
import {
  applyNavigationRegion,
  deselectBuilding,
  setCampusView,
  showSurroundingsOverview,
  widenRegionForPlace,
} from './scene/campus-view'
import { resizeRenderer } from './scene/frame-loop'
import { activateLod, chooseLod, onLevelActivated } from './scene/levels'
import { passGestures } from './scene/pass-gestures'
import { watchClicks } from './scene/picking'
import { wearFinishes } from './scene/plain-look'
import { waitForQuiet } from './scene/quiet'
import { applyVisibility } from './scene/visibility'
import { createWeather } from './scene/weather'
import { byId, isChecked, queryElement } from './shared/page'
import { toast } from './shared/toast'
import { isLost, mark, nextPaint, prepareTextures, reframe, refuseWhenLost } from './start'
import { type CampusView, invalidate, viewer } from './state'

type Select = HTMLSelectElement

/**
 * The caller names the type and gets the JSON as parsed. The test of ok is needed because fetch
 * rejects only when no answer comes, not for a 404 or a 500.
 */
async function readData<Data>(name: string): Promise<Data> {
  const answer = await fetch(assetUrl(`/campus-map/data/processed/${name}.json`))
  if (!answer.ok) throw new Error(`Dataset load failed: ${name}`)
  return answer.json()
}

/**
 * The steps build on each other: nearby places need the campus buildings and the known places, the
 * reference joins both lists, and the buildings then take from the merged result.
 * viewer.campusData is replaced, not changed in place, so whoever needs the merged buildings must
 * read it after this.
 */
function mergePlaces(
  placeData: PlaceData,
  surroundings: Surroundings & SurroundingsFile,
  reference: ReferencePlaces,
  campus: CampusData,
) {
  const nearby = buildNearbyPlaces(surroundings, campus.buildings, placeData.places)
  const places = mergeReferencePlaces([...placeData.places, ...nearby], reference)
  viewer.surroundingsData = surroundings
  viewer.placeData = { ...placeData, places, referenceCounts: reference.counts }
  viewer.campusData = { ...campus, buildings: mergeBuildingPlaces(campus.buildings, places) }
}

/**
 * Both branches leave the heavy work to a quiet moment. prepareEnvironment is handed over without
 * its object, so it can't rely on `this`; the same goes for visuals.complete in finishPicture.
 */
function prepareLight() {
  const { deviceProfile, visuals } = viewer
  return deviceProfile.loadEnvironment
    ? visuals.loadEnvironment({ mobile: deviceProfile.mobileTextures, beforePrepare: waitForQuiet })
    : waitForQuiet().then(visuals.prepareEnvironment)
}

/** Full textures and light, whenever the view rests. */
async function finishPicture() {
  const { visuals, texturePipeline, renderer } = viewer
  // Started before the textures are awaited, so that both run side by side.
  const light = prepareLight()
  if (EARLIER_BUILD) return finishEarlierPicture(light)
  await prepareTextures()
  await light // otherwise every finish would be built twice
  // Registered before the wait for wearFinishes, so a level activated during that wait gets its
  // visibility and finishes too.
  onLevelActivated(() => {
    applyVisibility()
    wearFinishes()
  })
  await wearFinishes()
  // visuals.complete runs whether or not the textures arrive. A failure still goes on to the catch
  // in addDetails, and the steps below are then skipped.
  await texturePipeline.complete().finally(visuals.complete)
  renderer.shadowMap.needsUpdate = true
  visuals.invalidateEnvironment()
  invalidate()
  await nextPaint()
  mark('fullReadyMs')
}

const onClick = (id: string, action: () => void) => byId(id).addEventListener('click', action)
const onChange = (id: string, action: () => unknown) => byId(id).addEventListener('change', action)

function wireSettings() {
  // constrain works with the region, so the new region has to be in place first.
  onChange('show-surroundings', () => {
    applyNavigationRegion()
    viewer.region.constrain()
    applyVisibility()
  })
  onChange('quality', () => {
    viewer.visuals.setQuality(byId<Select>('quality').value)
    // Forgets the size last applied: no stage in view measures [0, 0, 0], so a comparison can't
    // find the size unchanged after a new quality.
    viewer.appliedSize = [0, 0, 0]
    resizeRenderer()
  })
  onChange('lod', () => {
    const select = byId<Select>('lod')
    // Evidence colours don't go with level 2: the choice falls back to 1 before chooseLod is
    // asked. A value set by script fires no change event, so this listener doesn't call itself.
    if (isChecked('evidence-colors') && select.value === '2') select.value = '1'
    return activateLod(chooseLod())
  })
  onChange('construction', () => {
    // True when the selected building is unverified, whatever the box says. Such a building loses
    // its selection only when the box is off, so that nothing stays selected that is no longer
    // shown.
    const isHidden = viewer.selectedBuilding?.construction_status === 'construction_unverified'
    if (isHidden && !isChecked('construction')) deselectBuilding()
    applyVisibility()
  })
  onChange('evidence-colors', async () => {
    if (isChecked('evidence-colors')) {
      // Setting the value fires no change event, so the level is activated by hand, and awaited so
      // that applyVisibility finds level 1 in place.
      byId<Select>('lod').value = '1'
      await activateLod(1)
    }
    applyVisibility()
  })
}

/**
 * Runs before the places arrive, which is why search and tools are reached with ?. or tested
 * first: until then those parts of a click do nothing.
 */
function wireButtons() {
  onClick('top', toggleTopView)
  onClick('compass', faceNorth)
  onClick('close-detail', () => {
    deselectBuilding()
    viewer.search?.refresh()
    returnFocus()
  })
  onClick('reset', () => {
    deselectBuilding()
    setCampusView(viewer.campusView, false)
  })
  onClick('run-qa', runAcceptance)
  // Goes through the other button, so that both share one listener.
  onClick('quick-reset', () => byId('reset').click())
  onClick('mobile-tools-toggle', () =>
    showMobileTools(!queryElement('.panel.explore')!.classList.contains('tools-expanded')),
  )
  for (const button of document.querySelectorAll<HTMLElement>('button[data-drag-mode]')) {
    button.addEventListener('click', () => setDragMode(button.dataset.dragMode as DragMode))
  }
  setDragMode('pan')
  for (const button of document.querySelectorAll<HTMLElement>('[data-view]')) {
    button.addEventListener('click', () => {
      // The nearby scope belongs to the surroundings overview, so it is left before a campus view
      // is set.
      if (viewer.search?.scope === 'nearby') viewer.search.setScope('buildings')
      setCampusView(button.dataset.view as CampusView)
    })
  }
  // A ResizeObserver also reports once when it begins to observe, so reframe runs at the start
  // without any change of size.
  const resized = new ResizeObserver(reframe)
  for (const panel of document.querySelectorAll('.panel.explore, .panel.detail')) resized.observe(panel)
  passGestures(byId('map-labels'), viewer.renderer.domElement)
  watchClicks(viewer.renderer.domElement, {
    // The outlines of the start lack what a selection needs.
    building: (building) => viewer.tools && selectBuildingForHost(building),
    ground: (point) => companionPickPoint(point),
  })
}

/**
 * Has to run after mergePlaces, because the listener keeps the list of buildings it finds here. A
 * chosen value that matches no id passes undefined on to selectBuildingForHost.
 */
function listBuildings() {
  const { buildings, stats } = viewer.campusData
  const select = byId<Select>('building')
  select.append(
    ...buildings.map((building) => new Option(`${building.phase}期 · ${nameOf(building)}`, building.id)),
  )
  select.addEventListener('change', () =>
    selectBuildingForHost(buildings.find(({ id }) => id === select.value)),
  )
  const count = document.getElementById('building-count')
  if (count) count.textContent = String(stats.buildings)
}

/**
 * A plain copy of the numbers, so a view once taken doesn't move along with the camera's own
 * vector.
 */
const spot = ({ x, y, z }: Vector3): [number, number, number] => [x, y, z]
/**
 * A selected place counts before a selected building; null means that nothing is selected.
 */
const selectedId = () => viewer.selectedPlace?.id ?? viewer.selectedBuilding?.id ?? null

/**
 * Search is made first because the tools take its refresh. Its getState in turn reads viewer.tools
 * at the time of the call: until the tools exist, spreading undefined adds nothing, and afterwards
 * their state overrides fields of the same name.
 */
function createPlaceLayer() {
  const { campusData, placeData, camera, controls, stage, scene } = viewer
  const { buildings } = campusData
  const search = createSearchAndLabels({
    buildings,
    places: placeData!.places,
    camera,
    controls,
    stage,
    choose: (entry: Entry) => choose(entry),
    invalidate,
    onScopeChange: (scope) => scope === 'nearby' && showSurroundingsOverview(),
    getState: () => ({
      view: viewer.campusView,
      surroundingsEnabled: isChecked('show-surroundings'),
      selected: selectedId(),
      construction: isChecked('construction'),
      ...viewer.tools?.state,
    }),
  })
  viewer.search = search
  viewer.tools = createCampusTools({
    buildings,
    placeData: placeData!,
    scene,
    choose,
    focusPoint,
    restoreView(view) {
      // A view that would come back during an exclusive run is dropped whole, so the run keeps its
      // camera.
      if (viewer.exclusiveRun) return
      setCampusView(view.view, false)
      widenRegionForPlace(viewer.selectedPlace)
      // The saved camera comes last, so that neither the general view nor the wider region has the
      // final word on where it stands.
      viewer.tween.move(new Vector3(...view.position), new Vector3(...view.target), viewer.ready)
      activateLod(chooseLod()).catch(showLoadError) // and not the level that suits the whole campus
    },
    getView: () => ({
      view: viewer.campusView,
      target: spot(controls.target),
      position: spot(camera.position),
      place: selectedId(),
    }),
    applyLayers: applyVisibility,
    refresh: search.refresh,
    invalidate,
  })
}

/** Opens what was found on the flat map or, where the 3D map has no record of it, shows the spot. */
function showFound(point: [number, number], id: string | null) {
  const { campusData, placeData } = viewer
  // Buildings stand before places, so a building wins where both carry the id. A null id finds no
  // entry, and the bare spot is shown instead.
  const entry = [...campusData.buildings, ...placeData!.places].find((one) => one.id === id)
  if (entry) return choose(entry)
  deselectBuilding()
  setCampusView('all', false)
  focusPoint({ centroid: point, labelHeight: 2, phase: 'all', nearby: true })
}

/** Says once where the time of the start went. */
function traceLoads() {
  const worth = /campus\.bundle|\.glb|\/materials\/|\/processed\/|\/assets\/|\/search\//
  // Times count in milliseconds from the start of the navigation and are rounded, 1234.6 to 1235.
  // A file from the browser's cache has a transferSize of 0, so 0 bytes doesn't mean a failed
  // load.
  const trace = (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
    .filter(({ name }) => worth.test(name))
    .map(({ name, startTime, responseEnd, transferSize }) => ({
      url: new URL(name).pathname,
      start: Math.round(startTime),
      end: Math.round(responseEnd),
      bytes: transferSize,
    }))
  viewer.stage.dataset.loadTrace = JSON.stringify(trace)
}

/** Few visitors ever want these: their programs come when they are first asked for. */
const exportStill = () =>
  import('./stills/export-still').then(
    ({ exportStill }) => exportStill(),
    () => toast('导出失败：请检查网络', 'The image could not be made: please check the connection'),
  )
/**
 * A repeated import() gives back the module already loaded, so later runs don't fetch it again.
 */
const runAcceptance = async () => (await import('./self-check/run-acceptance')).runAcceptance()

/** What changes the light: none of it needs the places. */
function createLight() {
  const { scene, camera, controls, visuals } = viewer
  createRenderStudio({ visuals, exportImage: exportStill, invalidate: reframe })
  onClick('export-4k', exportStill)
  viewer.weatherControl = createWeather(scene, camera, controls, visuals, invalidate)
}

/** Somebody who already types isn't sent back to the place of the last visit. */
function isSearching() {
  // The focus alone is enough, even in an empty box; without it, text counts unless it is only
  // spaces.
  const box = byId<HTMLInputElement>('building-search')
  return document.activeElement === box || box.value.trim() !== ''
}

async function addDetails(onPlaces: () => void) {
  // The order is that of the parameters of mergePlaces, into which the results are spread; a new
  // file needs its place in both.
  const files = Promise.all([
    readData<PlaceData>('campus-places'),
    readData<Surroundings & SurroundingsFile>('surroundings'),
    readData<ReferencePlaces>('reference-places'),
    readData<CampusData>('viewer-campus'),
  ])
  files.catch(() => {}) // whoever awaits them below hears of it
  wireSettings()
  wireButtons()
  // Not awaited here, so the places needn't wait for the textures. The catch belongs to the
  // promise that is stored, so the await near the end can't turn a texture failure into one of the
  // places.
  viewer.finishing = finishPicture().catch((failure) => {
    if (EARLIER_BUILD) return console.warn('地图已可用，细节加载失败：', failure)
    viewer.stage.dataset.textureError = 'detail'
    console.warn('地图细节加载失败，已保留可用贴图', failure)
  })
  await waitForQuiet()
  createLight()
  const data = await files
  await waitForQuiet()
  // The map may have been lost during the waits above. What is thrown here reaches completeMap,
  // where isLost ends the matter without a notice.
  refuseWhenLost()
  mergePlaces(...data)
  const { campusData, placeData, surroundingsData, scene } = viewer
  // Needs the merged lists, and is awaited before the search is created from the same names.
  await prepareSearchSpelling([...campusData.buildings, ...placeData!.places].map(nameOf))
  viewer.surroundingMap = createSurroundingMap(surroundingsData!)
  scene.add(viewer.surroundingMap.group)

  listBuildings()
  createPlaceLayer()
  createReferenceMapDialog({ controls: viewer.controls, focus: showFound })
  // The notice ends as soon as places can be found, without waiting for the restored view or the
  // textures.
  onPlaces()
  // In moving rain the picture never rests, and so never saves the view.
  document.addEventListener('visibilitychange', () => document.hidden && viewer.tools?.saveView())
  // Worked out again, because the surrounding map has joined the scene since the first picture.
  applyNavigationRegion()
  applyVisibility()
  // A camera that was already restored, or that the visitor has moved meanwhile, stays where it
  // is.
  await viewer.tools!.restore({
    preserveCamera: viewer.viewRestored || viewer.userMoved,
    preserveSearch: isSearching(),
  })
  refuseWhenLost()
  // The click has had its listener since wireButtons; what a run works with is complete only now.
  byId<HTMLButtonElement>('run-qa').disabled = false
  invalidate()
  mark('detailsReadyMs')
  if (!EARLIER_BUILD) postReady()
  // The trace waits for this, so that it also lists textures that arrive after the places.
  await viewer.finishing
  traceLoads()
}

/** After the first picture: places, search, tools. Without their data the map stays as it is. */
export async function completeMap() {
  const notice = createPlacesNotice()
  try {
    await addDetails(notice.done)
  } catch (failure) {
    if (isLost()) return
    if (!EARLIER_BUILD) postToHost({ type: 'quelmaris-map-error' })
    console.warn('地图已可用，地点资料暂未补齐：', failure)
    const message = '地图已打开，地点资料加载失败，可刷新重试'
    delete viewer.statusLine.dataset.english // of what stood there before
    viewer.statusLine.textContent = message
    notice.fail(message)
  }
}
