/*
 * Moves camera and target together along straight lines within a fixed time, or places them at
 * once when motion is unwanted. `move` records the flight and asks for a frame; the caller then
 * has to call `update` per frame until it returns false. The single `flight` variable is the whole
 * state, so a new move replaces the old one and starts from wherever the camera is.
 */
import { MathUtils, type PerspectiveCamera, type Vector3 } from 'three'
import type { CampusOrbitControls } from './orbit-controls'

const DURATION = 620

interface Flight {
  from: Vector3
  to: Vector3
  fromTarget: Vector3
  toTarget: Vector3
  start: number
}

export const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Short flights of the camera; any gesture takes over at once. */
export function createCameraTween({
  camera,
  controls,
  invalidate,
  reducedMotion = prefersReducedMotion,
}: {
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  invalidate(): void
  reducedMotion?(): boolean
}) {
  let flight: Flight | undefined
  const cancel = () => {
    flight = undefined
  }
  controls.addEventListener('start', cancel)

  return {
    get active() {
      return flight !== undefined
    },
    cancel,
    move(position: Vector3, target: Vector3, animate = true) {
      controls.stopMotion()
      if (animate && !reducedMotion()) {
        flight = {
          from: camera.position.clone(),
          to: position.clone(),
          fromTarget: controls.target.clone(),
          toTarget: target.clone(),
          start: performance.now(),
        }
      } else {
        cancel()
        camera.position.copy(position)
        controls.target.copy(target)
        controls.sync()
      }
      invalidate()
    },
    /** True while it still flies. */
    update(now: number) {
      if (!flight) return false
      const { from, to, fromTarget, toTarget, start } = flight
      // `now` must come from the same clock as performance.now(). The curve is clamped and eased:
      // 155 ms in, a quarter of the time, gives about 0.16 of the way, and 310 ms gives half.
      const way = MathUtils.smoothstep(now, start, start + DURATION)
      camera.position.lerpVectors(from, to, way)
      controls.target.lerpVectors(fromTarget, toTarget, way)
      // The end pose has been written by now, so the last update still moves the camera although
      // it returns false.
      if (now >= start + DURATION) cancel()
      controls.sync()
      return flight !== undefined
    },
  }
}

export type CameraTween = ReturnType<typeof createCameraTween>
