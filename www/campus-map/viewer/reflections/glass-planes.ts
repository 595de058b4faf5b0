/*
 * Walks a model's glass meshes and sorts their near-upright triangles, in world coordinates, into
 * groups with almost the same normal and distance from the origin. Each group gathers area,
 * corners, centre and bounds, and only the large ones are returned. The results are copies, so a
 * model that moves afterwards has to be extracted again.
 */
import { Box3, Mesh, type Object3D, Vector3 } from 'three'
import { finishOf } from './capture'

/** Triangles of one mesh that lie in one vertical plane. */
export interface GlassPlane {
  source: Mesh
  normal: Vector3
  distance: number
  area: number
  /** Three numbers a corner, three corners a triangle, in the world. */
  vertices: number[]
  center: Vector3
  bounds: Box3
}

const SMALLEST_PLANE = 25

export function extractGlassPlanes(root: Object3D | null): GlassPlane[] {
  const planes: GlassPlane[] = []
  root?.updateMatrixWorld(true)
  root?.traverse((node) => {
    if (node instanceof Mesh && finishOf(node) === 'glass') planes.push(...planesOf(node))
  })
  return planes
}

function planesOf(source: Mesh): GlassPlane[] {
  const { index, attributes } = source.geometry
  const position = attributes.position!
  const corners = [new Vector3(), new Vector3(), new Vector3()] as const
  const [a, b, c] = corners
  const normal = new Vector3()
  const groups = new Map<string, GlassPlane>()

  for (let first = 0; first < (index?.count ?? position.count); first += 3) {
    corners.forEach((corner, offset) => {
      const vertex = index ? index.getX(first + offset) : first + offset
      corner.fromBufferAttribute(position, vertex).applyMatrix4(source.matrixWorld)
    })
    normal.subVectors(b, a).cross(new Vector3().subVectors(c, a))
    const area = normal.length() / 2
    normal.normalize()
    // Slivers have no dependable normal. The second limit drops planes leaning more than about 5.7
    // degrees, as the sine of that is 0.1.
    if (area < 0.001 || Math.abs(normal.y) > 0.1) continue

    const distance = normal.dot(a)
    // Rounding lets tiny differences share a group: normals count in steps of 0.001 and distances
    // in steps of 0.05, so 12.34 becomes 247.
    const key = [...normal.toArray().map((value) => 1000 * value), 20 * distance].map(Math.round).join()
    let plane = groups.get(key)
    if (!plane) {
      plane = {
        source,
        normal: normal.clone(),
        distance,
        area: 0,
        vertices: [],
        center: new Vector3(),
        bounds: new Box3(),
      }
      groups.set(key, plane)
    }
    plane.area += area
    for (const corner of corners) {
      plane.vertices.push(...corner.toArray())
      // A third of the area for each corner adds the triangle's centroid weighted by its area. The
      // division by the total area follows below.
      plane.center.addScaledVector(corner, area / 3)
      plane.bounds.expandByPoint(corner)
    }
  }

  const large = [...groups.values()].filter(({ area }) => area >= SMALLEST_PLANE)
  for (const { center, area } of large) center.divideScalar(area)
  return large
}
