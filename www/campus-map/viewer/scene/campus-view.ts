/*
 * Decides what part of the campus is shown and moves the camera so that it fits beside the panels.
 * Choosing a view updates the shared viewer state first, then derives bounds, distance and
 * navigation region from it, and finally starts the flight and refreshes buttons, visibility and
 * level of detail. The functions that close a selection also live here, because closing a panel
 * changes the free space that framing depends on. Bounds are in map coordinates, where y points
 * north, and become scene coordinates with z = -y.
 */
import { Vector3 } from 'three'
import type { Bounds } from '../data/built-in-campus'
import { applyViewOffset, overlayPadding } from '../host/view-offset'
import { showLoadError } from '../load-error'
import { setIconLabel } from '../shared/icons'
import { byId, isChecked, makeElement, queryElement, surface } from '../shared/page'
import { type CampusView, invalidate, viewer } from '../state'
import { boundsOf, FROM_ABOVE, framingDistance, OBLIQUE, outlinePoints } from './framing'
import { activateLod, chooseLod } from './levels'
import { applyVisibility } from './visibility'

/** How much of the land around the campus is to be seen at once, in metres. */
const SURROUNDINGS_EXTENT = 4200

/**
 * Sets only the state and the button, whose label names the view that a press leads to; moving the
 * camera is left to the caller.
 */
export function showTopView(on: boolean) {
  viewer.topView = on
  const button = setIconLabel(byId('top'), 'top', on ? '透视' : '俯视')
  button.setAttribute('aria-pressed', String(on))
}

const isVerified = ({ construction_status }: { construction_status: string }) =>
  construction_status !== 'construction_unverified'

/** Closes the details of what the other phase holds. */
function closeHidden(view: CampusView) {
  if (view === 'all') return
  // Deselecting also closes the details and clears the selected place, so the next check then
  // finds nothing left to do.
  if (viewer.selectedBuilding && viewer.selectedBuilding.phase !== view) deselectBuilding()
  if (viewer.selectedPlace && viewer.selectedPlace.phase !== view) closeDetails()
}

/** Shows the whole campus or one of its phases, and frames it. */
export function setCampusView(view: CampusView = 'all', top = viewer.topView) {
  const { campusData, camera, stage } = viewer
  viewer.campusView = view
  // Must come before the direction is chosen below, which reads viewer.topView and not the
  // argument.
  showTopView(top || surface === 'partner-picker')
  closeHidden(view) // what closes leaves more room for the view

  const showsUnverified = isChecked('construction')
  const points = outlinePoints(
    campusData.buildings.filter(
      (building) => (view === 'all' || building.phase === view) && (showsUnverified || isVerified(building)),
    ),
  )
  // When the filters leave no building, the bounds of the whole campus are framed.
  const bounds = boundsOf(points) ?? campusData.bounds
  const direction = viewer.topView ? FROM_ABOVE : OBLIQUE
  const { width, height } = stage.getBoundingClientRect()
  const padding = overlayPadding()
  // The free share is what the panels leave: 1000 px with 360 px covered gives 0.64. On a width of
  // 400 px the same panel would leave 0.1, and the lower limit of 0.35 keeps the distance from
  // growing without measure.
  const distance = framingDistance(points, bounds, direction, {
    fov: camera.fov,
    aspect: camera.aspect,
    freeWidth: Math.max(0.35, (width - padding.left - padding.right) / width),
    freeHeight: Math.max(0.4, (height - padding.top - padding.bottom) / height),
  })
  viewer.viewBounds = bounds
  viewer.framingDistance = distance
  // Needs the bounds and the distance stored just above, and has to allow the new position before
  // the camera goes there.
  applyNavigationRegion()
  const centre = centreOf(bounds)
  // Until readyAt is set the camera is placed at once, without a flight.
  viewer.tween.move(centre.clone().addScaledVector(direction, distance), centre, viewer.readyAt > 0)

  for (const button of document.querySelectorAll<HTMLElement>('[data-view]')) {
    const isCurrent = button.dataset.view === view
    button.classList.toggle('active', isCurrent)
    button.setAttribute('aria-pressed', String(isCurrent))
  }
  applyVisibility()
  if (viewer.ready) activateLod(chooseLod()).catch(showLoadError)
}

/**
 * Bounds of [0, 0, 100, 200] have their centre at (50, 0, -100).
 */
const centreOf = ([minX, minY, maxX, maxY]: Bounds) => new Vector3((minX + maxX) / 2, 0, -(minY + maxY) / 2)

/** Lets the camera go as far as there is something to see. */
export function applyNavigationRegion() {
  const { viewBounds, surroundingsData, region, framingDistance: distance } = viewer
  if (!viewBounds) return
  const isWide = isChecked('show-surroundings')
  // Without loaded surroundings the region keeps the bounds of the view, even if the box is
  // ticked.
  region.setRegion(
    (isWide && surroundingsData?.bounds) || viewBounds,
    isWide ? SURROUNDINGS_EXTENT : distance,
  )
}

/** Opens the region around a point; `reach` metres on every side of it. */
export function widenRegionAround([x, y]: [number, number], reach = 150) {
  // Needs either the surroundings or an earlier setCampusView. The region only grows: [0, 0, 100,
  // 100] with the point (300, 50) and a reach of 150 gives [0, -100, 450, 200].
  const [minX, minY, maxX, maxY] = viewer.surroundingsData?.bounds ?? viewer.viewBounds!
  viewer.region.setRegion(
    [
      Math.min(minX, x - reach),
      Math.min(minY, y - reach),
      Math.max(maxX, x + reach),
      Math.max(maxY, y + reach),
    ],
    SURROUNDINGS_EXTENT,
  )
}

export function widenRegionForPlace(place: { centroid: [number, number]; nearby?: boolean } | null) {
  if (place?.nearby) widenRegionAround(place.centroid)
}

export function showSurroundingsOverview() {
  const { surroundingsData, tween } = viewer
  if (!surroundingsData) return
  setCampusView('all', false)
  // Setting `checked` from code fires no change event, so region and visibility are applied by
  // hand, now that the box is ticked.
  byId<HTMLInputElement>('show-surroundings').checked = true
  applyNavigationRegion()
  applyVisibility()
  deselectBuilding()
  const centre = centreOf(surroundingsData.bounds)
  const direction = new Vector3(0.18, 1, 0.65).normalize()
  // Replaces the flight that setCampusView has just started.
  tween.move(centre.clone().addScaledVector(direction, 5700), centre)
  // On the partner-picker surface setCampusView turns the top view on regardless, while this
  // flight ends in a slanted view.
  showTopView(false)
}

/** Back to the summary of the campus. */
export function closeDetails() {
  viewer.selectedPlace = null
  viewer.tools?.clearSelection()
  queryElement('.panel.explore')!.classList.remove('has-selection')
  queryElement('.panel.detail')!.hidden = true
  // Measured after the panel is hidden, so that the view is centred in the space it has freed.
  applyViewOffset()
  byId('detail-title').textContent = '两期校园，同一坐标系'
  const figure = makeElement('div', 'big-stat', String(viewer.campusData.stats.buildings))
  byId('detail-body').replaceChildren(
    makeElement(
      'p',
      '',
      '建筑内院、道路走向与校区关系来自公开地图快照。保留每栋建筑的来源记录，方便持续校准。',
    ),
    figure,
    makeElement('p', '', '已收录建筑与构筑物'),
  )
  byId<HTMLSelectElement>('building').value = ''
}

export function clearSelectionOutline() {
  const outline = viewer.selectionOutline
  if (!outline) return
  outline.removeFromParent()
  // Taking the outline out of the scene does not release its GPU buffers. `flat` covers both a
  // single material and a list.
  outline.geometry.dispose()
  for (const material of [outline.material].flat()) material.dispose()
  viewer.selectionOutline = null
  invalidate()
}

export function deselectBuilding() {
  viewer.selectedBuilding = null
  clearSelectionOutline()
  closeDetails()
}
