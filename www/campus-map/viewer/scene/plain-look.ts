import { type Material, type Mesh, type MeshStandardMaterial, MeshToonMaterial, type Object3D } from 'three'
import { invalidate, viewer } from '../state'
import { waitForQuiet } from './quiet'

/** Stands in for the light that the sky will give. */
const BRIGHTER = 1.35

/** Who still waits for a finish, and what they wear meanwhile. */
const plain = new Map<Mesh, { look: Material; finish: Material }>()

export const plainLookOf = (mesh: Mesh) => plain.get(mesh)?.look

function lookFor(finish: MeshStandardMaterial) {
  const { color, vertexColors, side } = finish
  const look = new MeshToonMaterial({ color, vertexColors, side }) // takes no light from the sky, so nothing is built twice
  look.color.multiplyScalar(BRIGHTER)
  look.name = `Plain ${finish.name}`
  look.userData = finish.userData // mirrors look there for water and glass
  return look
}

/**
 * Colours without surfaces, for the first picture on a phone: each finish is a program of its own, and building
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

let dressing = false

/**
 * Puts on one finish after the other while the view rests, so that no gesture waits for a program. What isn't in
 * the scene waits until it comes back.
 */
export async function wearFinishes() {
  if (dressing) return
  dressing = true
  try {
    for (;;) {
      const next = [...plain].find(([mesh]) => isInScene(mesh))
      if (!next) return
      await waitForQuiet()
      await wearFinish(...next)
    }
  } finally {
    dressing = false
  }
}

async function wearFinish(first: Mesh, { look, finish }: { look: Material; finish: Material }) {
  const sample = first.clone(false)
  sample.material = finish
  sample.receiveShadow = true
  await viewer.visuals.compileScene(sample)
  for (const [mesh, worn] of plain) {
    if (worn.finish !== finish) continue
    plain.delete(mesh)
    mesh.receiveShadow = true
    if (mesh.material === look) mesh.material = finish
  }
  look.dispose()
  invalidate()
  await new Promise((resolve) => requestAnimationFrame(resolve))
}
