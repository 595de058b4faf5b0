import { type PerspectiveCamera, Quaternion, Vector3 } from 'three'
import type { CampusOrbitControls } from './orbit-controls'

/**
 * Steps the controls once per frame and tells whether the camera moved. A step computes the pose anew even at rest,
 * and its last bits may come out differently; the pose is put back then, since whoever compares it would never rest.
 */
export function createControlsStepper(controls: CampusOrbitControls, camera: PerspectiveCamera) {
  const position = new Vector3()
  const target = new Vector3()
  const turn = new Quaternion()
  let updating = false

  return {
    get updating() {
      return updating
    },
    update(now: number) {
      position.copy(camera.position)
      target.copy(controls.target)
      turn.copy(camera.quaternion)
      const { zoom } = camera
      updating = true
      try {
        controls.step(now)
      } finally {
        updating = false
      }
      const moved =
        position.distanceToSquared(camera.position) > 1e-12 ||
        target.distanceToSquared(controls.target) > 1e-12 ||
        turn.angleTo(camera.quaternion) > 1e-6 ||
        Math.abs(zoom - camera.zoom) > 1e-9
      if (!moved) {
        camera.position.copy(position)
        camera.quaternion.copy(turn)
        controls.target.copy(target)
      }
      return moved
    },
  }
}

export type ControlsStepper = ReturnType<typeof createControlsStepper>
