/*
 * Finds the upright, rectangular pieces of wall in a mesh. Its triangles are first read out in
 * world space, then joined where they share an edge and face the same way, and a joined group
 * becomes a plane only if it is vertical, flat and fills its own bounding rectangle. All measures
 * are in world units, so `matrixWorld` has to be current before the call. Edges are matched by
 * corner position, not by vertex index, both for joining and for finding outer edges.
 */
import { type BufferGeometry, type Mesh, Vector3 } from 'three'

export interface WorldTriangle {
  points: [Vector3, Vector3, Vector3]
  indices: [number, number, number]
  normal: Vector3
  area: number
}

/** An upright rectangle of wall: `left` and `right` along its tangent, `bottom` and `top` in height. */
export interface FacadePlane {
  normal: Vector3
  tangent: Vector3
  /**
   * Dot product of `normal` with a point of the plane; negative when the wall faces the world
   * origin.
   */
  distance: number
  left: number
  right: number
  bottom: number
  top: number
  triangles: WorldTriangle[]
}

export function worldTriangles({ geometry, matrixWorld }: Mesh): WorldTriangle[] {
  const { index, attributes } = geometry as BufferGeometry
  const position = attributes.position!
  const triangles: WorldTriangle[] = []
  // Without an index the vertices are taken in threes as they stand; one or two left over at the
  // end are ignored.
  for (let first = 0; first + 2 < (index?.count ?? position.count); first += 3) {
    const indices = [first, first + 1, first + 2].map(
      (at) => index?.getX(at) ?? at,
    ) as WorldTriangle['indices']
    const points = indices.map((at) =>
      new Vector3().fromBufferAttribute(position, at).applyMatrix4(matrixWorld),
    ) as WorldTriangle['points']
    const [a, b, c] = points
    const normal = new Vector3().subVectors(b, a).cross(new Vector3().subVectors(c, a))
    const area = normal.length() / 2
    // Slivers have no dependable direction and are dropped. `area` is taken beforehand because
    // `normalize` changes the vector in place.
    if (area >= 1e-8) triangles.push({ points, indices, normal: normal.normalize(), area })
  }
  return triangles
}

/**
 * Vertices that are stored twice still meet after rounding: 1.00004 and 1 both become 10000.
 */
const cornerKey = (point: Vector3) =>
  point
    .toArray()
    .map((value) => Math.round(value * 10_000))
    .join()

function edgesOf({ points }: WorldTriangle) {
  return points.map((start, index) => {
    const end = points[(index + 1) % 3]!
    // Neighbours run along their shared edge in opposite directions; sorting the two ends gives
    // both the same key.
    return { start, end, key: [cornerKey(start), cornerKey(end)].sort().join('|') }
  })
}

/** The edges that belong to one triangle only. */
export function boundaryEdges(triangles: WorldTriangle[]) {
  const edges = new Map<string, { start: Vector3; end: Vector3; normal: Vector3 }>()
  for (const triangle of triangles) {
    for (const { key, start, end } of edgesOf(triangle)) {
      // The second triangle at an edge removes what the first one set: of a quad made of two
      // triangles the four sides remain and the diagonal goes.
      if (!edges.delete(key)) edges.set(key, { start, end, normal: triangle.normal })
    }
  }
  return [...edges.values()]
}

/** Joins neighbouring triangles of one plane. */
function connected(triangles: WorldTriangle[]) {
  // Each entry points towards the leader of its group; at first every triangle leads itself.
  const leaders = triangles.map((_, index) => index)
  const leaderOf = (index: number): number => {
    if (leaders[index] !== index) leaders[index] = leaderOf(leaders[index]!)
    return leaders[index]!
  }
  const firstWith = new Map<string, number>()
  triangles.forEach((triangle, index) => {
    for (const { key } of edgesOf(triangle)) {
      const other = firstWith.get(key)
      // 0.9999 is the cosine of about 0.8 degrees, so a wall is not joined to the next one round a
      // corner.
      if (other === undefined) firstWith.set(key, index)
      else if (triangles[other]!.normal.dot(triangle.normal) > 0.9999)
        leaders[leaderOf(index)] = leaderOf(other)
    }
  })
  const groups = new Map<number, WorldTriangle[]>()
  triangles.forEach((triangle, index) => {
    const leader = leaderOf(index)
    groups.set(leader, [...(groups.get(leader) ?? []), triangle])
  })
  return groups.values()
}

export function detectFacadePlanes(mesh: Mesh): FacadePlane[] {
  return [...connected(worldTriangles(mesh))].flatMap((triangles) => {
    const { normal, points } = triangles[0]!
    if (Math.abs(normal.y) > 0.015) return []
    // Horizontal, and to the right for someone facing the wall from outside: a normal of (0, 0, 1)
    // gives (1, 0, 0).
    const tangent = new Vector3(normal.z, 0, -normal.x).normalize()
    const distance = normal.dot(points[0])
    const corners = triangles.flatMap((triangle) => triangle.points)
    const along = corners.map((corner) => corner.dot(tangent))
    const heights = corners.map(({ y }) => y)
    const [left, right] = [Math.min(...along), Math.max(...along)]
    const [bottom, top] = [Math.min(...heights), Math.max(...heights)]
    const area = triangles.reduce((sum, triangle) => sum + triangle.area, 0)
    // The area test turns away gaps and slanted outlines: a 4 by 3 wall with a 1 by 1 hole has 11
    // instead of 12. The last test is needed because joining compares neighbours only, so a gentle
    // curve could pass from one triangle to the next.
    const isSound =
      right - left >= 0.3 &&
      top - bottom >= 0.2 &&
      Math.abs(area - (right - left) * (top - bottom)) <= 0.001 * area &&
      corners.every((corner) => Math.abs(corner.dot(normal) - distance) <= 0.002)
    return isSound ? [{ normal, tangent, distance, left, right, bottom, top, triangles }] : []
  })
}
