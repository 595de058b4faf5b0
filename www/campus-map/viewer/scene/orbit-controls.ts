import type { Camera, PerspectiveCamera, Spherical } from 'three'
import { MathUtils, Vector3 } from 'three'
import { OrbitControls } from 'three/addons/controls/OrbitControls.js'

const FRAME = 1000 / 60
const LONGEST_STEP = 64

/** What the base keeps between an input and its update; its typings leave it out. */
interface Pending {
  _sphericalDelta: Spherical
  _panOffset: Vector3
  _scale: number
}

/**
 * Orbit controls that the frame loop moves. Inputs only leave what is to be done and wake the loop, so that any
 * number of them costs one frame, and inertia takes the same time at every frame rate.
 */
export class CampusOrbitControls extends OrbitControls {
  /** Time constants in ms. */
  motionTime = 70
  zoomTime = 85
  getMaxZoomDistance = () => this.maxDistance
  private readonly reducedMotion: () => boolean
  private zoomGoal: number | undefined
  private lastStep: number | undefined
  private readonly offset = new Vector3()

  constructor(camera: Camera, element: HTMLElement, { reducedMotion = (): boolean => false } = {}) {
    super(camera, element)
    this.reducedMotion = reducedMotion
    this.enableDamping = true
  }

  private get pending() {
    return this as unknown as Pending
  }

  /** Called by the base after every input. */
  override update() {
    this.dispatchEvent({ type: 'wake' } as unknown as { type: 'change' })
    return false
  }

  /** Takes over a position and a target that were set from outside. */
  sync() {
    return super.update()
  }

  /** After a pause the next step counts as an ordinary frame. */
  rest() {
    this.lastStep = undefined
  }

  stopMotion() {
    this.pending._sphericalDelta.set(0, 0, 0)
    this.pending._panOffset.set(0, 0, 0)
    this.pending._scale = 1
    this.zoomGoal = undefined
    this.rest()
  }

  /** Takes away the inertia that ran into a wall. */
  clearBlockedPan(delta: Vector3) {
    for (const axis of ['x', 'y', 'z'] as const) {
      if (Math.abs(delta[axis]) > 1e-8) this.pending._panOffset[axis] = 0
    }
  }

  /** Below 1 moves closer. Steps in one direction add up; one the other way starts from where the camera is. */
  zoomBy(factor: number) {
    if (!Number.isFinite(factor) || factor <= 0) return
    const distance = this.getDistance()
    const turnsBack = this.zoomGoal !== undefined && (factor - 1) * (this.zoomGoal - distance) < 0
    const from = turnsBack ? distance : (this.zoomGoal ?? distance)
    this.zoomGoal = this.withinZoom(from * factor)
    this.update()
  }

  /** Moves by one frame; true while something moved. */
  step(now = performance.now()) {
    const since = this.lastStep === undefined ? FRAME : Math.max(0, now - this.lastStep)
    this.lastStep = now
    const interval = Math.min(LONGEST_STEP, since)
    const reduced = this.reducedMotion()
    const share = (time: number) => (reduced ? 1 : 1 - Math.exp(-interval / time))
    this.dampingFactor = share(this.motionTime)
    this.takeZoomInput()
    this.stepZoom(share(this.zoomTime))

    const moved = super.update(interval / 1000)
    const polar = this.getPolarAngle()
    const delta = this.pending._sphericalDelta
    const isAtTop = polar <= this.minPolarAngle + 1e-6 && delta.phi < 0
    const isAtBottom = polar >= this.maxPolarAngle - 1e-6 && delta.phi > 0
    if (isAtTop || isAtBottom) delta.phi = 0
    return moved
  }

  /** Two fingers report one after the other: only what both did until the frame says whether they zoom. */
  private takeZoomInput() {
    const { _scale: factor } = this.pending
    this.pending._scale = 1
    if (Math.abs(factor - 1) > 1e-9) this.zoomBy(factor)
  }

  private stepZoom(share: number) {
    if (this.zoomGoal === undefined) return
    const goal = this.withinZoom(this.zoomGoal)
    let distance = Math.exp(MathUtils.lerp(Math.log(this.getDistance()), Math.log(goal), share))
    this.zoomGoal = goal
    if (Math.abs(distance - goal) < 0.001) {
      distance = goal
      this.zoomGoal = undefined
    }
    const { position } = this.object as PerspectiveCamera
    this.offset.subVectors(position, this.target).setLength(distance)
    position.addVectors(this.target, this.offset)
  }

  private withinZoom(distance: number) {
    return MathUtils.clamp(distance, this.minDistance, this.getMaxZoomDistance())
  }
}
