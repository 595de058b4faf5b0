/*
 * Opens a building or a place: it records the selection in the shared viewer, fills the detail
 * panel, moves the camera and refreshes the list. Both ways clear the old outline first and set
 * one of the two selected fields while emptying the other. The panel is filled before the camera
 * moves to a building, because the view offset and the free part of the stage depend on what
 * covers it. The element that had the focus is remembered so that closing the panel can return to
 * it.
 */
import { BufferGeometry, Float32BufferAttribute, LineBasicMaterial, LineSegments, Vector3 } from 'three'
import { PLACE_CATEGORIES } from '../../../../contracts/place-kinds'
import { EARLIER_BUILD } from '../earlier/build'
import { postToHost } from '../host/messages'
import { companionPickPoint } from '../host/pick-point'
import { applyViewOffset, overlayPadding } from '../host/view-offset'
import { showLoadError } from '../load-error'
import {
  applyNavigationRegion,
  clearSelectionOutline,
  setCampusView,
  showTopView,
  widenRegionForPlace,
} from '../scene/campus-view'
import { activateLod, chooseLod } from '../scene/levels'
import { applyVisibility } from '../scene/visibility'
import { byId, makeElement, queryElement, surface } from '../shared/page'
import { type CampusView, invalidate, viewer } from '../state'
import { buildingSummary, closingNotes, evidenceOf, leadingNotes } from './building-details'
import { directionTo, fittingDistance, targetOf, viewingDistance } from './building-view'
import { badge, foldedSection, outwardLink, renderPlaceRecords } from './place-details'
import type { CampusBuilding, CampusPlace, Point } from './records'

/** On small stages the filters make room for what was opened. */
export function collapseMobileTools() {
  const { clientWidth, clientHeight } = viewer.stage
  // Both sides must be large for the tools to stay open, so a wide but low stage folds them too.
  if (clientWidth > 760 && clientHeight > 500) return
  byId('building-search').blur()
  showMobileTools(false)
}

export function showMobileTools(open: boolean) {
  queryElement('.panel.explore')!.classList.toggle('tools-expanded', open)
  const toggle = byId('mobile-tools-toggle')
  const label = open ? '收起筛选' : '展开筛选'
  toggle.setAttribute('aria-expanded', String(open))
  toggle.setAttribute('aria-label', label)
  toggle.title = label
}

function openPanel(title: string, content: Node[]) {
  collapseMobileTools()
  const panel = queryElement('.panel.explore')!
  panel.classList.add('has-selection')
  panel.classList.remove('finding')
  queryElement('.panel.detail')!.hidden = false
  // Must run before the body is replaced. Replacing it would remove a focused element inside, and
  // the check for that case would then see the wrong one.
  followFocus()
  byId('detail-title').textContent = title
  const body = byId('detail-body')
  body.replaceChildren(...content)
  applyViewOffset()
  return body
}

/** From where the open panel was reached. */
let opener: HTMLElement | undefined
/**
 * An element that is detached or not displayed has no client rectangles.
 */
const isSeen = (element: Element) => element.getClientRects().length > 0

/** Where the pressed row goes away, the panel that it opened takes the focus over. */
function followFocus() {
  const active = document.activeElement as HTMLElement
  // Opening something from within the panel keeps the earlier opener, so closing still leads back
  // outside.
  if (byId('detail-body').contains(active)) return
  opener = active
  // Waits until the current code has finished, since the rest of the opening may still hide the
  // row that was pressed.
  queueMicrotask(() => {
    if (active !== document.body && !isSeen(active)) byId('close-detail').focus({ preventScroll: true })
  })
}

/** The panel is closed: back to the row or the name that opened it, or to the map. */
export function returnFocus() {
  // The opener may be gone by now, for example after a new search; the map's canvas then takes the
  // focus.
  const canGo = opener && opener !== document.body && isSeen(opener)
  const target = canGo ? opener! : viewer.renderer.domElement
  target.focus({ preventScroll: true })
}

/** Runs along the edges of the walls, above everything else. */
function drawOutline(building: CampusBuilding) {
  const { parts = [], uncertainty_display } = evidenceOf(building)
  const positions: number[] = []
  for (const { geometry, height_m } of parts.length ? parts : [building]) {
    // A pitched roof ends the walls at the eaves. With base 1, height 9 and eaves at 7 the line
    // runs at 1 + 7 + 0.7 = 8.7. If the uncertainty is displayed, the display height counts
    // instead: 5 gives 1 + 5 + 0.4 = 6.4.
    const walls = Math.min(height_m, building.eaves_height_m ?? height_m)
    const lifted = uncertainty_display ? (building.display_height_m ?? 0) + 0.4 : walls + 0.7
    const height = building.base_elevation_m + lifted
    for (const ring of geometry.flatMap(({ outer, holes }) => [outer, ...holes])) {
      ring.forEach(([x, y], index) => {
        // The remainder joins the last corner to the first, so a ring need not repeat its start.
        // Each edge adds its own two ends, because LineSegments reads points in pairs; four
        // corners give 24 numbers.
        const [nextX, nextY] = ring[(index + 1) % ring.length]!
        // North on the plan is negative z in the scene.
        positions.push(x, height, -y, nextX, height, -nextY)
      })
    }
  }
  const outline = new LineSegments(
    new BufferGeometry().setAttribute('position', new Float32BufferAttribute(positions, 3)),
    new LineBasicMaterial({ color: '#f3ad37', depthTest: false }),
  )
  outline.renderOrder = 5
  outline.visible = viewer.tools?.layers.buildings ?? true
  viewer.scene.add(outline)
  // The field holds a single outline, so the caller has to clear the previous one before drawing.
  viewer.selectionOutline = outline
}

function flyToBuilding(building: CampusBuilding) {
  const { campusView, camera, stage, tween } = viewer
  if (campusView !== 'all' && campusView !== building.phase) setCampusView(building.phase, false)
  applyViewOffset() // the panel is complete now
  const target = targetOf(building)
  const direction = directionTo(building)
  // The direction is not yet a unit vector here, and its length scales the distance. It is
  // normalized in place further down, so that step must stay after this one.
  let distance = viewingDistance(building, innerWidth) * direction.length()
  const { width, height } = stage.getBoundingClientRect()
  if (width <= 760) {
    const { left, right, top, bottom } = overlayPadding()
    // The share of the stage not covered by overlays. On a stage 800 high with 100 covered above
    // and 500 below, the free height is 200 / 800 = 0.25. The lower limits keep the shares above
    // zero when almost everything is covered.
    const free = {
      fov: camera.fov,
      aspect: camera.aspect,
      freeWidth: Math.max(0.2, (width - left - right) / width),
      freeHeight: Math.max(0.12, (height - top - bottom) / height),
    }
    // Narrow stages can only move the camera further away, never closer.
    distance = Math.max(distance, fittingDistance(building, direction, free))
  }
  tween.move(target.clone().addScaledVector(direction.normalize(), distance), target, viewer.ready)
  showTopView(false)
  if (viewer.ready) activateLod(chooseLod()).catch(showLoadError)
}

/** Opens a building; everybody but the host's messages goes through their wrapper. */
export function selectBuilding(building: CampusBuilding | null | undefined, move = true) {
  if (!building || viewer.exclusiveRun) return
  clearSelectionOutline()
  viewer.selectedBuilding = building
  viewer.selectedPlace = null
  byId<HTMLSelectElement>('building').value = building.id
  const unverified = byId<HTMLInputElement>('construction')
  // Setting checked from code fires no change event, so the visibility has to be applied here as
  // well.
  if (building.construction_status === 'construction_unverified' && !unverified.checked) {
    unverified.checked = true
    applyVisibility()
  }
  drawOutline(building)

  // This replaces the whole body, so records and notes can only be added afterwards. Leading notes
  // end up on top and closing notes below the records.
  const body = openPanel(building.display_name || building.name, buildingSummary(building))
  viewer.tools?.addActions(building, viewer.search?.showInside)
  if (building.publicPlace) {
    const records = foldedSection('校园地点资料', 'part-records')
    renderPlaceRecords(records, building.publicPlace)
    body.append(records)
  }
  const evidence = evidenceOf(building)
  body.prepend(...leadingNotes(evidence))
  body.append(...closingNotes(evidence))

  // Comes after the panel is filled, because the flight measures what the overlays leave free.
  if (move) flyToBuilding(building)
  viewer.search?.refresh()
  invalidate()
}

/** Something that the camera can look at. */
export interface PointEntry {
  centroid: Point
  labelHeight?: number
  phase: CampusView | 'nearby'
  nearby?: boolean
  road?: boolean
}

/** Looks at a point from where one looks now. */
export function focusPoint(entry: PointEntry, distance = 210) {
  const { camera, controls, campusView, tween } = viewer
  // A nearby entry switches the surroundings on instead of changing the campus view. The cast in
  // the other branch relies on entries of phase "nearby" also carrying the nearby flag.
  if (entry.nearby) {
    byId<HTMLInputElement>('show-surroundings').checked = true
    applyNavigationRegion()
    applyVisibility()
  } else if (campusView !== 'all' && campusView !== entry.phase) {
    setCampusView(entry.phase as CampusView, false)
  }
  // Nearby entries ignore the distance passed in: a road is seen from 750, anything else around
  // the campus from 420.
  const away = entry.nearby ? (entry.road ? 750 : 420) : distance
  const [x, y] = entry.centroid
  // The aim is limited to a height of 60, and an entry without a label height is aimed at on level
  // 0.
  const target = new Vector3(x, Math.min(60, entry.labelHeight ?? 0), -y)
  widenRegionForPlace(entry)
  // Points from the current target back to the camera, so the angle of view stays and only the
  // place changes.
  const direction = new Vector3().subVectors(camera.position, controls.target).normalize()
  tween.move(target.clone().addScaledVector(direction, away), target, viewer.ready)
  showTopView(false)
}

function nearbyNote({ centroid: [x, y], road }: CampusPlace) {
  const bounds = viewer.surroundingsData?.bounds
  // The bounds are west, south, east and north, and a point exactly on an edge counts as inside.
  // While no bounds are loaded, the general notes below are used.
  if (bounds && (x < bounds[0] || y < bounds[1] || x > bounds[2] || y > bounds[3])) {
    return '该地点位于已建模区域之外，当前显示来源地图的位置标注。'
  }
  return road ? '道路走向来自公开地图，显示宽度为示意。' : '周边建筑以地图轮廓显示，高度与外墙尚未实测。'
}

function placeSummary(place: CampusPlace) {
  const where = place.nearby ? '学校周边' : place.phase === '1' ? '一期' : '二期'
  const records = document.createDocumentFragment()
  renderPlaceRecords(records, place)
  // The place's own time comes before that of the whole data set. The first ten characters of an
  // ISO time are its date.
  const snapshot = (place.sourceTimestamp ?? viewer.placeData?.sourceTimestamp ?? '').slice(0, 10)
  const taken = makeElement('p')
  taken.append('地点快照：', snapshot, '。营业、楼层和通行情况以现场为准。')
  return [
    badge(where, PLACE_CATEGORIES[place.category] ?? '地点'),
    records,
    outwardLink('查看地图记录 ↗', place.source_url, 'source-link'),
    taken,
    ...(place.nearby ? [makeElement('p', '', nearbyNote(place))] : []),
  ]
}

/** The explorer's own panel steps back once this opening is done. */
function tellExplorer() {
  postToHost({ type: 'quelmaris-map-poi-selected' })
  // Hiding the list at once would not last, because the refresh at the end of selectPlace could
  // show it again. This is also queued before the focus check in followFocus, which therefore
  // already sees the row as hidden.
  queueMicrotask(() => {
    byId('search-results').hidden = true
    document.dispatchEvent(new Event('quelmaris-map-place-details'))
  })
}

/** Opens a place that is no building of the campus. */
export function selectPlace(place: CampusPlace, move = true) {
  // Nothing is changed during an exclusive run, not even the marks for the page around the map.
  if (viewer.exclusiveRun) return
  document.documentElement.dataset.mapSelectionKind = 'poi' // a page around the map may hide the details of buildings
  if (surface === 'explore' && !EARLIER_BUILD) tellExplorer()
  companionPickPoint(place.centroid, place.name, place.id)
  clearSelectionOutline()
  // Exactly one of the two fields is set after a selection. The building select is emptied too, so
  // it does not go on naming the previous building.
  viewer.selectedBuilding = null
  viewer.selectedPlace = place
  byId<HTMLSelectElement>('building').value = ''
  openPanel(place.name, placeSummary(place))
  viewer.tools?.addActions(place)
  if (move) focusPoint(place)
  viewer.search?.refresh()
  invalidate()
}
