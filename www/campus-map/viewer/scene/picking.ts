/*
 * Turns presses on the canvas into picks of a building or of a point on the ground. The listeners
 * keep the current press in viewer.pointerDown, which other code may mark as dragged too; on
 * release, a press that never became a drag sends a ray through the model. If no building is hit,
 * the partner picker gets the point where the ray meets the ground.
 */
import type { CampusBuilding, Point } from '../places/records'
import { isShown } from '../shared/features'
import { surface } from '../shared/page'
import { viewer } from '../state'
import { featureForHit } from './hit-feature'

/** A press that wanders further than this is a drag. */
const WANDERING = 5

interface Picks {
  building(building: CampusBuilding): void
  /** A point on the ground, while the host lets its user pick one. */
  ground(point: Point): void
}

const isFar = (event: PointerEvent, { x, y }: { x: number; y: number }) =>
  Math.hypot(event.clientX - x, event.clientY - y) > WANDERING

function handleCanvasClick(event: PointerEvent, canvas: HTMLElement, picks: Picks) {
  const press = viewer.pointerDown
  if (viewer.exclusiveRun || !press || press.dragged || press.id !== event.pointerId) return
  // Measured once more here, since a release may come without a move before it.
  if (event.button !== 0 || event.ctrlKey || event.metaKey || event.shiftKey || isFar(event, press)) return

  const { raycaster, pointerNdc, camera, modelRoot, campusData, batchFeatureCache } = viewer
  const { left, top, width, height } = canvas.getBoundingClientRect()
  // From pixels to -1..1 with y upwards: on a canvas of 800 x 600 at the page's corner, a click at
  // (600, 150) gives (0.5, 0.5).
  pointerNdc.set(((event.clientX - left) / width) * 2 - 1, 1 - ((event.clientY - top) / height) * 2)
  raycaster.setFromCamera(pointerNdc, camera)
  // Hits come nearest first, and the raycaster also reports hidden objects, so these are skipped.
  // A hit without a known building doesn't end the search: the building behind it is still found.
  for (const hit of modelRoot ? raycaster.intersectObject(modelRoot) : []) {
    if (!isShown(hit.object)) continue
    const feature = featureForHit(hit, batchFeatureCache)
    const building = campusData.buildings.find(({ id }) => id === (feature.id || feature.building_id))
    if (building) return picks.building(building)
  }

  const { origin, direction } = raycaster.ray
  if (surface !== 'partner-picker' || direction.y >= -0.0001) return
  // Steps along the ray down to height 0: from 100 up with a direction.y of -0.5 it takes 200.
  // Nearly level rays were turned away above, as they would land absurdly far off.
  const way = -origin.y / direction.y
  // North is minus z in the scene, hence the changed sign.
  if (way > 0) picks.ground([origin.x + way * direction.x, -(origin.z + way * direction.z)])
}

/** Tells clicks from drags, and opens what is clicked. */
export function watchClicks(canvas: HTMLElement, picks: Picks) {
  const down = new Set<number>()
  canvas.addEventListener('pointerdown', (event) => {
    down.add(event.pointerId)
    if (down.size === 1) {
      viewer.pointerDown = { x: event.clientX, y: event.clientY, id: event.pointerId, dragged: false }
    } else if (viewer.pointerDown) {
      // A second finger makes the whole gesture a drag, and it stays one until the last finger is
      // lifted.
      viewer.pointerDown.dragged = true
    }
  })
  canvas.addEventListener('pointermove', (event) => {
    const press = viewer.pointerDown
    if (press?.id === event.pointerId && isFar(event, press)) press.dragged = true
  })
  canvas.addEventListener('pointerup', (event) => {
    // Has to come before the press is cleared below, because it reads it.
    handleCanvasClick(event, canvas, picks)
    down.delete(event.pointerId)
    if (down.size === 0) viewer.pointerDown = null
  })
  canvas.addEventListener('pointercancel', (event) => {
    down.delete(event.pointerId)
    viewer.pointerDown = null
    canvas.classList.remove('dragging')
  })
}
