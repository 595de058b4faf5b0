// @vitest-environment happy-dom
import { PerspectiveCamera, Vector3 } from 'three'
import { expect, test, vi } from 'vitest'
import { createCameraTween } from './camera-tween'
import { createControlsStepper } from './controls-stepper'
import { createNavigationRegion } from './navigation-region'
import { CampusOrbitControls } from './orbit-controls'

function setUp({ reducedMotion = false, landHeight = (_x: number): number => 0 } = {}) {
  // The camera starts 1000 from the origin, since 600² + 800² = 1000²; the distances expected
  // below build on that.
  const camera = new PerspectiveCamera(42, 1, 1, 12_000)
  camera.position.set(0, 600, 800)
  const controls = new CampusOrbitControls(camera, document.createElement('div'), {
    reducedMotion: () => reducedMotion,
  })
  const region = createNavigationRegion(camera, controls, landHeight)
  // Read through a function, so that a later setRegion also changes how far the controls may zoom
  // out.
  controls.getMaxZoomDistance = () => region.maxDistance
  controls.sync()
  return { camera, controls, region }
}

function settle(controls: CampusOrbitControls) {
  // Steps through almost three seconds at 16 ms each, enough for the damped motion to run out
  // before the distance is read.
  for (let now = 0; now < 3000; now += 16) controls.step(now)
  return controls.getDistance()
}

test('zoom steps in one direction add up, one back starts from the camera', () => {
  const { controls } = setUp()
  for (let times = 0; times < 3; times += 1) controls.zoomBy(0.9)
  // Three steps multiply: 1000 × 0.9³ = 729.
  expect(settle(controls)).toBeCloseTo(729, 0)

  // The step out discards what is pending of the step in. The camera has not moved yet, so the
  // result is 729 × 1.1 and not 729 × 0.5 × 1.1.
  controls.zoomBy(0.5)
  controls.zoomBy(1.1)
  expect(settle(controls)).toBeCloseTo(729 * 1.1, 0)
})

test('zoom stays between the ground and the region', () => {
  const { controls, region } = setUp()
  region.setRegion([0, 0, 100, 100], 100)
  controls.zoomBy(0.001)
  expect(settle(controls)).toBeCloseTo(45)
  controls.zoomBy(1e6)
  expect(settle(controls)).toBeCloseTo(900)
  // A factor that is not a number must leave the distance alone, or the camera position would
  // become NaN for good.
  controls.zoomBy(Number.NaN)
  expect(settle(controls)).toBeCloseTo(900)
})

test('two fingers zoom when they part, and not when they move side by side', () => {
  const { controls } = setUp()
  const canvas = controls.domElement!
  // The events are made by hand and have no real pointer behind them that could be captured.
  canvas.setPointerCapture = () => {}
  controls.enablePan = false
  document.body.append(canvas)
  const touch = (type: string, pointerId: number, pageX: number) => {
    // The event's init has no page coordinates, so they are set on the finished event.
    const event = new PointerEvent(type, { pointerType: 'touch', pointerId, bubbles: true })
    canvas.dispatchEvent(Object.assign(event, { pageX, pageY: 0 }))
  }
  touch('pointerdown', 1, 0)
  touch('pointerdown', 2, 100)
  // The fingers move one after the other, so their gap shrinks from 100 to 90 and returns to 100
  // in each round. These small changes must cancel out.
  for (let way = 10; way <= 100; way += 10) {
    touch('pointermove', 1, way)
    touch('pointermove', 2, way + 100)
    controls.step(way)
  }
  expect(settle(controls)).toBeCloseTo(1000)
  // The gap grows from 100 to 200, and twice the gap means half the distance.
  touch('pointermove', 2, 300)
  expect(settle(controls)).toBeCloseTo(500)
})

test('inertia takes the same time at every frame rate and a stall counts as a short step', () => {
  // Gives the controls a push of 100 and returns how far the target drifts within 128 ms, in steps
  // of the given length.
  const way = (interval: number) => {
    const { controls } = setUp()
    ;(controls as unknown as { _panOffset: Vector3 })._panOffset.set(100, 0, 0)
    controls.step(0)
    for (let now = interval; now <= 128; now += interval) controls.step(now)
    return controls.target.x
  }
  // Sixteen steps of 8 ms and four of 32 ms must cover the same way. A single gap of 128 ms counts
  // as less time than it took, so the target gets less far.
  expect(way(8)).toBeCloseTo(way(32), 5)
  expect(way(128)).toBeLessThan(way(32))
})

test('with reduced motion everything lands at once', () => {
  const { camera, controls } = setUp({ reducedMotion: true })
  controls.zoomBy(0.5)
  // One step has to be enough here, with no settling.
  controls.step(0)
  expect(controls.getDistance()).toBeCloseTo(500)
  const invalidate = vi.fn()
  const tween = createCameraTween({ camera, controls, invalidate, reducedMotion: () => true })
  tween.move(new Vector3(0, 100, 100), new Vector3())
  expect(tween.active).toBe(false)
  expect(camera.position.y).toBeCloseTo(100)
  expect(invalidate).toHaveBeenCalled()
})

test('a flight is halfway at half its time, ends where it should, and gives way to a gesture', () => {
  // Only performance is faked, so the flight starts at 0 and the times given to `update` can be
  // absolute.
  vi.useFakeTimers({ now: 0, toFake: ['performance'] })
  const { camera, controls } = setUp()
  const tween = createCameraTween({ camera, controls, invalidate() {}, reducedMotion: () => false })
  tween.move(new Vector3(0, 1000, 800), new Vector3(10, 0, 0))
  expect(tween.update(310)).toBe(true)
  // Half of the way from 600 to 1000, and below half of the way from 0 to 10.
  expect(camera.position.y).toBeCloseTo(800)
  expect(controls.target.x).toBeCloseTo(5)
  expect(tween.update(620)).toBe(false)
  expect(camera.position.y).toBeCloseTo(1000)

  tween.move(new Vector3(0, 100, 100), new Vector3())
  controls.dispatchEvent({ type: 'start' })
  expect(tween.active).toBe(false)
  vi.useRealTimers()
})

test('the target stays in the region and the camera keeps its view', () => {
  const { camera, controls, region } = setUp()
  region.setRegion([0, 0, 100, 100], 4200)
  // Map y turns into -z, so 0 to 100 becomes -100 to 0; a margin of 120 is then added on each
  // side.
  expect(region.bounds).toEqual({ minX: -120, maxX: 220, minZ: -220, maxZ: 120 })
  expect(region.maxDistance).toBe(6500)
  controls.target.set(1000, 0, 0)
  camera.position.set(1000, 600, 800)
  region.constrain()
  expect(controls.target.toArray()).toEqual([220, 0, 0])
  // Camera and target are shifted by the same 780, which keeps direction and distance.
  expect(camera.position.toArray()).toEqual([220, 600, 800])
})

test('once the camera rests, its pose stays the same to the last bit', () => {
  const { camera, controls, region } = setUp()
  region.setRegion([0, 0, 600, 600], 4200)
  const stepper = createControlsStepper(controls, camera)
  // Two hundred poses with uneven fractions, since rounding differences show up only for some
  // numbers.
  const restless = Array.from({ length: 200 }, (_, index) => {
    const target = new Vector3(index * 2.9, 13.4 + (index % 7), -index * 1.7)
    camera.position.set(60 + index / 3, 90 + index / 7, 70 + index / 11).add(target)
    controls.target.copy(target)
    controls.sync()
    const poses = [0, 16, 33].map((now) => {
      stepper.update(now)
      region.constrain()
      return camera.matrixWorld.clone()
    })
    // The first update may still correct the pose; from the second on it must be equal bit for
    // bit.
    return !poses[1]!.equals(poses[2]!)
  }).filter(Boolean)
  expect(restless).toHaveLength(0)
})

test('the camera rises over a hill, and rests there', () => {
  // The land is a step: 100 high beyond x = 50 and flat before it.
  const { camera, controls, region } = setUp({ landHeight: (x) => (x > 50 ? 100 : 0) })
  region.setRegion([0, 0, 600, 600], 4200)
  camera.position.set(60, 40, 200)
  region.constrain()
  const { y } = camera.position
  expect(y).toBeGreaterThan(105)
  createControlsStepper(controls, camera).update(0)
  region.constrain()
  // Compared exactly, because a rise that repeats by tiny amounts would keep the camera from
  // resting.
  expect(camera.position.y).toBe(y)
  // Over the flat part a height of 40 is already enough and must not be changed.
  camera.position.set(40, 40, 200)
  region.constrain()
  expect(camera.position.y).toBe(40)
})
