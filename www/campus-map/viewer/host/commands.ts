/*
 * Carries out what the surrounding page asks for and reports selections and readiness back to it.
 * Commands pass an origin check and two state checks before they reach selection, route or camera.
 * A selection made by a focus command is reported like any other, so the host also hears back
 * about its own requests.
 */
import { Vector3 } from 'three'
import { campusBuildings } from '../../../../contracts/buildings'
import type { ViewerCommand } from '../../../../contracts/viewer-messages'
import { EARLIER_BUILD } from '../earlier/build'
import type { CampusBuilding, Entry } from '../places/records'
import { selectBuilding, selectPlace } from '../places/selection'
import {
  clearSelectionOutline,
  closeDetails,
  deselectBuilding,
  setCampusView,
  showTopView,
} from '../scene/campus-view'
import { shownHeight } from '../scene/framing'
import { byId, surface } from '../shared/page'
import { invalidate, viewer } from '../state'
import { isFromHost, postToHost } from './messages'
import { createRouteOverlay } from './route-overlay'
import { applyViewOffset, clearViewOffset, overlayPadding } from './view-offset'

/** Straight above a building, so that the host can put a pin on it. */
function lookDownOn(building: CampusBuilding) {
  const { campusView, tween } = viewer
  if (campusView !== 'all' && campusView !== building.phase) setCampusView(building.phase, true)
  const [x, y] = building.centroid
  // Plan coordinates become scene coordinates: y points along -z. The fallback to 0 catches a
  // height that isn't a number.
  const target = new Vector3(x, shownHeight(building) / 2 || 0, -y)
  // An area of 10,000 m2 gives 340, and 510 on a narrow window; 2,500 m2 would give 170 and is
  // raised to 220, as is an unknown area.
  const near = Math.max(220, 3.4 * Math.sqrt(building.area_m2 ?? 0))
  const height = innerWidth < 760 ? near * 1.5 : near
  viewer.camera.clearViewOffset()
  // Exactly overhead, the view would run parallel to the camera's up axis and leave its rotation
  // undefined; the tiny shift in z prevents that.
  tween.move(new Vector3(target.x, target.y + height, target.z + 0.001), target, false)
  showTopView(true)
}

/** Opens a building and tells the host. Everything that selects buildings comes through here. */
export function selectBuildingForHost(building: CampusBuilding | null | undefined, moveCamera = true) {
  const isPicker = surface === 'partner-picker'
  selectBuilding(building, moveCamera && !isPicker)
  // An empty selection still reaches selectBuilding above, but is not reported.
  if (!building || viewer.exclusiveRun) return
  if (isPicker) lookDownOn(building)
  if (surface === 'explore') byId('search-results').hidden = true
  postToHost({ type: 'quelmaris-map-selected', id: building.id })
}

/** Opens whatever a search result, a label or a link stands for. */
export function choose(entry: Entry, moveCamera = true) {
  const building = viewer.campusData.buildings.find(({ id }) => id === entry.id)
  if (building) selectBuildingForHost(building, moveCamera)
  else selectPlace(entry as Exclude<Entry, CampusBuilding>, moveCamera)
}

function showRoute(points: unknown) {
  const { scene, camera, controls } = viewer
  viewer.routeOverlay ??= createRouteOverlay({ scene, camera, controls, invalidate, padding: overlayPadding })
  viewer.routeOverlay.show(points)
  // Has to follow show, which drops the offset when it clears an earlier route.
  applyViewOffset()
}

export function handleHostCommand(event: MessageEvent<ViewerCommand>) {
  if (!isFromHost(event) || event.data?.type !== 'quelmaris-map-command') return
  // Commands that come too early or during an exclusive run are dropped, not queued.
  if (!viewer.ready || viewer.exclusiveRun) return
  const command = event.data
  if (command.action === 'focus') {
    // The outlines of the start lack what a selection needs.
    if (viewer.tools) selectBuildingForHost(viewer.campusData.buildings.find(({ id }) => id === command.id))
  } else if (command.action === 'layout') {
    applyViewOffset()
  } else if (command.action === 'route') {
    showRoute(command.points)
  } else if (command.action === 'dismiss') {
    deselectBuilding()
    clearViewOffset()
  } else if (command.action === 'overview') {
    viewer.selectedBuilding = null
    clearSelectionOutline()
    closeDetails()
    clearViewOffset()
    setCampusView('all', false)
  }
}

/** Says once that everything is there: not after the data have failed. */
export function postReady() {
  if (!viewer.ready || viewer.readyPosted) return
  // Dataset values are strings, so even a time of "0" counts as present.
  if (!EARLIER_BUILD && !viewer.stage.dataset.detailsReadyMs) return
  viewer.readyPosted = true
  postToHost({
    type: 'quelmaris-map-ready',
    buildings: campusBuildings.map(({ id, name }) => ({ id, name })),
  })
}
