/*
 * Checks which surfaces get mirrors and when captures are made. Water and glass are tested without
 * a renderer, through the mirrors added to the scene and the diagnostics; the ground gets a stub
 * that records its render calls. Sizes and angles sit close to the thresholds, so changing a limit
 * in the code shows up here.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  Group,
  LineSegments,
  Mesh,
  MeshStandardMaterial,
  PerspectiveCamera,
  PlaneGeometry,
  Scene,
  type WebGLRenderer,
} from 'three'
import { expect, test } from 'vitest'
import { createGlassReflection } from './glass'
import { extractGlassPlanes } from './glass-planes'
import { createGroundReflection } from './ground'
import { groundReflectionUniforms } from './ground-uniforms'
import { createWaterReflection } from './water'

/**
 * A resting frame with reflections on; the tests override single fields of it.
 */
const still = { moving: false, quality: 'high', strength: 0.9, wetness: 0.6 } as const

function thing(visualFinish: string, geometry: BufferGeometry) {
  const mesh = new Mesh(geometry, new MeshStandardMaterial())
  mesh.material.userData.visualFinish = visualFinish
  return mesh
}
const lying = (width: number, depth: number) => new PlaneGeometry(width, depth).rotateX(-Math.PI / 2)
const model = (...meshes: Mesh[]) => new Group().add(...meshes)

function createScene() {
  const scene = new Scene()
  const camera = new PerspectiveCamera(42, 1.5, 1, 12_000)
  camera.position.set(0, 10, 60)
  camera.updateMatrixWorld()
  return { scene, camera, mirrors: () => scene.children.filter((node) => 'isReflector' in node) }
}

test('only large and level water mirrors', () => {
  const { scene, camera, mirrors } = createScene()
  const water = createWaterReflection(scene, camera)
  // Only the first passes: 30 * 20 is exactly the minimum of 600. The second covers 500, the box
  // is 0.25 tall where 0.2 is allowed, and the last has another finish.
  const lake = model(
    thing('water', lying(30, 20)),
    thing('water', lying(20, 25)),
    thing('water', new BoxGeometry(40, 0.25, 40)),
    thing('asphalt', lying(90, 90)),
  )
  water.attach(lake)
  const [mirror] = mirrors()
  expect(mirrors()).toHaveLength(1)
  // Attaching the same root again must keep the mirror, not build a new one.
  water.attach(lake)
  expect(mirrors()).toEqual([mirror])
  water.prepare({ ...still, quality: 'balanced' })
  expect(mirror!.visible).toBe(false)
  water.attach(new Group())
  expect(mirrors()).toEqual([])
})

test('glass counts in upright planes of 25 square metres', () => {
  // An area of 10 * 2.5 just reaches the limit, while 10 * 2.4 misses it. The leaning plane is
  // large enough, but the sine of 0.11 is about 0.1098, above the 0.1 allowed.
  const wall = thing('glass', new PlaneGeometry(10, 2.5))
  const leaning = thing('glass', new PlaneGeometry(10, 10).rotateX(-0.11))
  const [plane, ...others] = extractGlassPlanes(
    model(wall, leaning, thing('glass', new PlaneGeometry(10, 2.4))),
  )
  expect(others).toEqual([])
  expect(plane).toMatchObject({ source: wall, area: 25 })
  expect(plane!.normal.z).toBe(1)
})

test('the mirror goes to the wall that matters most, and to none seen from behind', () => {
  const { scene, camera, mirrors } = createScene()
  const glass = createGlassReflection(scene, camera)
  const near = thing('glass', new PlaneGeometry(10, 10))
  near.material.name = 'near'
  // As large as the near wall but about 102 away instead of 61, so it scores roughly a third as
  // much.
  const far = thing('glass', new PlaneGeometry(10, 10).translate(15, 0, -40))
  // By far the largest, but it faces away from the camera, so its score is 0.
  const behind = thing('glass', new PlaneGeometry(90, 90).rotateY(Math.PI))
  glass.attach(model(far, behind, near))
  glass.prepare(still)
  expect(glass.diagnostics).toMatchObject({ availablePlanes: 3, activePlanes: 1, activeMaterial: 'near' })
  glass.prepare({ ...still, moving: true })
  expect(mirrors()[0]!.visible).toBe(false) // it has nothing to show yet
  // Beyond the reach of 260 for all three walls, so the mirror is removed. Glass updates the
  // camera's matrix itself.
  camera.position.z = 330
  glass.prepare(still)
  expect(mirrors()).toEqual([])
})

test('the wet ground is captured when the view rests and has changed, without lines', () => {
  const { scene, camera } = createScene()
  const rain = new LineSegments()
  scene.add(rain)
  const seen: boolean[] = []
  let fails = false
  // Just enough of a renderer for the reflector's hook and for saving and restoring its state.
  const renderer = {
    xr: {},
    shadowMap: {},
    state: { buffers: { depth: { setMask() {} } } },
    getRenderTarget: () => null,
    setRenderTarget() {},
    render() {
      // Noted during the render, since the rain is visible again as soon as the capture ends.
      seen.push(rain.visible)
      if (fails) throw new Error('lost')
    },
  } as unknown as WebGLRenderer
  const ground = createGroundReflection(renderer, scene, camera)
  const weight = () => groundReflectionUniforms.campusGroundAvailable.value

  // Nothing has been captured yet, so motion gives neither a render nor any weight.
  ground.prepare({ ...still, moving: true })
  expect([seen.length, weight()]).toEqual([0, 0])
  ground.prepare(still)
  // The second call finds the same view and no change, and must not render again.
  ground.prepare(still)
  expect([seen, weight()]).toEqual([[false], 0.9])
  expect(rain.visible).toBe(true)

  camera.position.x = 5
  // The ground compares the camera's world matrix and does not update it, so the test has to.
  camera.updateMatrixWorld()
  // The old capture stays in use during motion, and strength 1.8 is cut to a weight of 1.
  ground.prepare({ ...still, moving: true, strength: 1.8 })
  expect([seen.length, weight()]).toEqual([1, 1])
  ground.prepare({ ...still, wetness: 0 })
  expect([seen.length, weight()]).toEqual([1, 0])
  ground.prepare(still)
  expect(seen).toHaveLength(2)

  // Even when rendering throws, the rain must reappear and the shared texture must be put back.
  fails = true
  ground.invalidate()
  expect(() => ground.prepare(still)).toThrow('lost')
  expect(rain.visible).toBe(true)
  expect(groundReflectionUniforms.campusGroundMap.value).not.toBeNull()
})
