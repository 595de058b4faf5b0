import { BufferAttribute, type BufferGeometry, Vector3 } from 'three'

const SMOOTH = 100_000
/** Cosine of the smallest fold that counts as an edge. */
const FOLD = 0.995

/**
 * Tells every point of a triangle how far the sharp edges are: component k is the distance to the edge that lies
 * opposite corner k, or very much when that edge is smooth.
 */
export function addEdgeDistance(source: BufferGeometry) {
  const geometry = source.index ? source.toNonIndexed() : source.clone()
  const position = geometry.getAttribute('position')
  const corners = [new Vector3(), new Vector3(), new Vector3()] as const
  const triangles: { normal: Vector3; edges: { key: string; height: number }[] }[] = []
  const normals = new Map<string, Vector3[]>()

  for (let first = 0; first < position.count; first += 3) {
    const keys = corners.map((corner, index) => {
      corner.fromBufferAttribute(position, first + index)
      return corner
        .toArray()
        .map((value) => Math.round(value * 10_000))
        .join()
    })
    const [a, b, c] = corners
    const normal = new Vector3().subVectors(b, a).cross(new Vector3().subVectors(c, a))
    const doubledArea = normal.length()
    normal.normalize()
    const edges = [0, 1, 2].map((index) => {
      const [from, to] = [(index + 1) % 3, (index + 2) % 3] as [0 | 1 | 2, 0 | 1 | 2]
      const key = [keys[from], keys[to]].sort().join('|')
      const sharing = normals.get(key)
      if (sharing) sharing.push(normal)
      else normals.set(key, [normal])
      return { key, height: doubledArea / Math.max(1e-8, corners[from].distanceTo(corners[to])) }
    })
    triangles.push({ normal, edges })
  }

  const distances = new Float32Array(position.count * 3)
  triangles.forEach(({ normal, edges }, triangle) => {
    edges.forEach(({ key, height }, edge) => {
      const sharing = normals.get(key)!
      const isSharp = sharing.length === 1 || sharing.some((other) => other.dot(normal) < FOLD)
      for (let corner = 0; corner < 3; corner += 1) {
        distances[(triangle * 3 + corner) * 3 + edge] = isSharp ? (corner === edge ? height : 0) : SMOOTH
      }
    })
  })
  return geometry.setAttribute('campusEdgeDistance', new BufferAttribute(distances, 3))
}
