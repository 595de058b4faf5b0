/*
 * Gathers loose triangles in one growing list of coordinates and turns them into a geometry on
 * request. Bars are given in wall coordinates, along the tangent, up and out along the normal, and
 * are converted to world corners here. Corners are not shared between triangles, so the computed
 * normals stay flat and edges look sharp.
 */
import { BufferGeometry, Float32BufferAttribute, type Vector3 } from 'three'
import type { FacadePlane } from './facade-planes'

type Frame = Pick<FacadePlane, 'normal' | 'tangent' | 'distance'>

/** Collects the triangles of frames, curbs and other small parts. */
export function createBarBuilder() {
  const positions: number[] = []

  function tri(a: Vector3, b: Vector3, c: Vector3) {
    for (const { x, y, z } of [a, b, c]) positions.push(x, y, z)
  }
  function quad(a: Vector3, b: Vector3, c: Vector3, d: Vector3) {
    tri(a, b, c)
    tri(a, c, d)
  }

  return {
    tri,
    quad,
    /** A box that stands off the wall from `near` to `far`, with a chamfered front. */
    bar(
      { normal, tangent, distance }: Frame,
      left: number,
      right: number,
      bottom: number,
      top: number,
      near: number,
      far: number,
      bevel = 0.008,
    ) {
      if (right <= left || top <= bottom) return
      // The limits keep the chamfer from eating up a thin bar. At 0.05 wide, 1 tall and 0.02 deep
      // it is the least of 0.008, 0.011, 0.22 and 0.006, so 0.006.
      const chamfer = Math.min(bevel, 0.22 * (right - left), 0.22 * (top - bottom), 0.3 * (far - near))
      const rectangle = (offset: number, inset: number) =>
        (
          [
            [left + inset, bottom + inset],
            [right - inset, bottom + inset],
            [right - inset, top - inset],
            [left + inset, top - inset],
          ] as const
        ).map(([along, height]) => {
          const point = tangent.clone().multiplyScalar(along)
          point.y += height
          return point.addScaledVector(normal, distance + offset)
        }) as [Vector3, Vector3, Vector3, Vector3]
      const back = rectangle(near, 0)
      const shoulder = rectangle(far - chamfer, 0)
      const front = rectangle(far, chamfer)
      // Corners run counterclockwise seen from outside, provided that tangent cross up points
      // along the normal. The back is listed in reverse to face the wall.
      quad(...front)
      quad(back[3], back[2], back[1], back[0])
      // Each side has a straight part and a sloping one. With front and back that makes 4 * 4 + 4
      // = 20 triangles a bar.
      for (let side = 0; side < 4; side += 1) {
        const next = (side + 1) % 4
        quad(back[side]!, back[next]!, shoulder[next]!, shoulder[side]!)
        quad(shoulder[side]!, shoulder[next]!, front[next]!, front[side]!)
      }
    },
    get triangles() {
      // Three corners of three numbers each make nine per triangle.
      return positions.length / 9
    },
    geometry() {
      const geometry = new BufferGeometry().setAttribute('position', new Float32BufferAttribute(positions, 3))
      geometry.computeVertexNormals()
      geometry.computeBoundingBox()
      geometry.computeBoundingSphere()
      return geometry
    },
  }
}

export type BarBuilder = ReturnType<typeof createBarBuilder>
