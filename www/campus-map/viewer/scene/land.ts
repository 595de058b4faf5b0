import { Mesh, Raycaster, Vector3 } from 'three'
import { viewer } from '../state'

const HIGHEST = 500
const ray = new Raycaster(new Vector3(), new Vector3(0, -1, 0))

const isHill = (node: unknown): node is Mesh =>
  node instanceof Mesh && /\bhills\b/i.test(viewer.loadedMaterials.get(node)?.name ?? '')

/** How high the hills of the shown model rise at a place; 0 where there are none. */
export function landHeight(x: number, z: number) {
  const hills = viewer.modelRoot?.children.find(isHill)
  if (!hills) return 0
  ray.ray.origin.set(x, HIGHEST, z)
  const [top] = ray.intersectObject(hills, false)
  return Math.max(0, top?.point.y ?? 0)
}
