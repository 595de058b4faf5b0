import {
  Color,
  Group,
  type Material,
  type Mesh,
  type MeshStandardMaterial,
  MeshToonMaterial,
  type Object3D,
} from 'three'
import { invalidate, viewer } from '../state'
import { waitForQuiet } from './quiet'

/** Stands in for the light that the sky will give, so that no colour changes when it comes. */
const SKYLIGHT = new Color(0.985, 1.135, 1.31)

/** Until the land around the campus has come, one green stands for all of it. */
const LAND = '#7f9170'

/** Who still waits for a finish, and what they wear meanwhile. */
const plain = new Map<Mesh, { look: Material; finish: Material }>()

export const plainLookOf = (mesh: Mesh) => plain.get(mesh)?.look

function lookFor(finish: MeshStandardMaterial) {
  const { color, emissive, vertexColors, transparent } = finish
  // Takes no light from the sky, so nothing is built twice; seen from one side only, which saves a program.
  const look = new MeshToonMaterial({ color, emissive, vertexColors })
  if (finish.userData.visualFinish === 'datum') look.color.set(LAND)
  look.color.multiply(SKYLIGHT)
  look.visible = !(transparent && vertexColors) // what fades out at its edge would need a program of its own
  look.name = `Plain ${finish.name}`
  look.userData = finish.userData // mirrors look there for water and glass
  return look
}

/**
 * Colours without surfaces, for the first picture: each finish is a program of its own, and building
 * them all takes longer than everything before.
 */
export function wearPlainLook(meshes: Mesh[]) {
  const looks = new Map<Material, Material>()
  for (const mesh of meshes) {
    const finish = mesh.material as MeshStandardMaterial
    const look = looks.get(finish) ?? lookFor(finish)
    looks.set(finish, look)
    plain.set(mesh, { look, finish })
    mesh.material = look
    mesh.receiveShadow = false
  }
  viewer.renderer.shadowMap.needsUpdate = false
}

const isInScene = (node: Object3D): boolean => (node.parent ? isInScene(node.parent) : node === viewer.scene)

/** How many finishes a device builds in one go. */
const AT_ONCE = { light: 2, strong: 5 }

/** Not every finish is worth a picture of its own, in ms. */
const BETWEEN_PICTURES = 500

let dressing = false
let drawnAt = 0

/**
 * Puts on the finishes, a few at a time while the view rests, so that no gesture waits for a program. What isn't in
 * the scene waits until it comes back.
 */
export async function wearFinishes() {
  if (dressing) return
  dressing = true
  const count = AT_ONCE[viewer.deviceProfile.lightweight ? 'light' : 'strong']
  try {
    for (;;) {
      const waiting = [...plain].filter(([mesh]) => isInScene(mesh))
      if (waiting.length === 0) return invalidate()
      await waitForQuiet()
      await wear(new Set([...new Set(waiting.map(([, { finish }]) => finish))].slice(0, count)))
    }
  } finally {
    dressing = false
  }
}

async function wear(finishes: Set<Material>) {
  const samples = new Group()
  const next = [...plain].filter(([, { finish }]) => finishes.has(finish))
  for (const [mesh, { finish }] of next) {
    const sample = mesh.clone(false)
    sample.material = finish
    sample.receiveShadow = true
    samples.add(sample)
  }
  await viewer.visuals.compileScene(samples)
  for (const [mesh, { look, finish }] of next) {
    plain.delete(mesh)
    mesh.receiveShadow = true
    if (mesh.material === look) mesh.material = finish
    look.dispose()
  }
  if (performance.now() - drawnAt < BETWEEN_PICTURES) return
  invalidate()
  await new Promise((resolve) => requestAnimationFrame(resolve))
  drawnAt = performance.now()
}
