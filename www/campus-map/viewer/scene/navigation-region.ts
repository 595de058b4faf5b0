import { MathUtils, type PerspectiveCamera, Vector3 } from 'three'
import type { Bounds } from '../data/built-in-campus'
import type { CampusOrbitControls } from './orbit-controls'

const MARGIN = 120
const FARTHEST = 6500
/** How far the camera stays above the land, in metres. */
const CLEARANCE = 14

/** Keeps the camera over the campus, and above its hills. */
export function createNavigationRegion(
  camera: PerspectiveCamera,
  controls: CampusOrbitControls,
  landHeight: (x: number, z: number) => number = () => 0,
) {
  controls.minDistance = 45
  controls.maxDistance = FARTHEST
  controls.minPolarAngle = 0
  controls.maxPolarAngle = MathUtils.degToRad(78)
  controls.screenSpacePanning = false

  let box: { minX: number; maxX: number; minZ: number; maxZ: number } | undefined
  let maxDistance = FARTHEST
  const correction = new Vector3()
  const offset = new Vector3()

  /** Also during flights, whose straight way may lead through a hill. */
  function stayAboveLand() {
    const { position } = camera
    const lowest = landHeight(position.x, position.z) + CLEARANCE
    if (lowest === CLEARANCE || position.y > lowest - 0.01) return // on flat land the angle's limit is enough
    position.y = lowest
    camera.lookAt(controls.target)
    camera.updateMatrixWorld()
  }

  return {
    stayAboveLand,
    get maxDistance() {
      return maxDistance
    },
    get bounds() {
      return box ? { ...box } : null
    },
    /** In metres east and north; `extent` is how much of it is to be seen at once. */
    setRegion([minX, minY, maxX, maxY]: Bounds, extent: number) {
      box = { minX: minX - MARGIN, maxX: maxX + MARGIN, minZ: -maxY - MARGIN, maxZ: -minY + MARGIN }
      maxDistance = Math.min(FARTHEST, Math.max(900, 1.6 * extent))
    },
    constrain() {
      if (!box) return
      const { target } = controls
      correction
        .set(
          MathUtils.clamp(target.x, box.minX, box.maxX),
          MathUtils.clamp(target.y, 0, 80),
          MathUtils.clamp(target.z, box.minZ, box.maxZ),
        )
        .sub(target)
      target.add(correction)
      camera.position.add(correction)
      controls.clearBlockedPan(correction)

      const distance = offset.subVectors(camera.position, target).length()
      const allowed = MathUtils.clamp(distance, controls.minDistance, maxDistance)
      if (distance > 0 && Math.abs(allowed - distance) > 1e-8) {
        camera.position.copy(target).add(offset.setLength(allowed))
      }
      stayAboveLand()
      camera.updateMatrixWorld()
    },
  }
}

export type NavigationRegion = ReturnType<typeof createNavigationRegion>
