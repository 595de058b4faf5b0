import { ShapeUtils, Vector2 } from 'three'
import type { Polygon, Ring } from '../plan/shapes.ts'
import type { Material } from './materials.ts'

/** Metres east, north and up, the way the plan thinks; files carry scene axes. */
export type Spot = [number, number, number]

export interface Faces {
  positions: number[]
  normals: number[]
  indices: number[]
  uvs: number[]
  colors: number[]
  owners: number[]
}

const emptyFaces = (): Faces => ({ positions: [], normals: [], indices: [], uvs: [], colors: [], owners: [] })

function normalOf([a, b, c]: Spot[]): Spot {
  const [ux, uy, uz] = [b![0] - a![0], b![1] - a![1], b![2] - a![2]]
  const [vx, vy, vz] = [c![0] - a![0], c![1] - a![1], c![2] - a![2]]
  const normal: Spot = [uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx]
  const length = Math.hypot(...normal) || 1
  return [normal[0] / length, normal[1] / length, normal[2] / length]
}

/** Collects the faces of one thing, sorted by what they are made of. Corners run to the left as seen from outside. */
export function createSculpture() {
  const surfaces = new Map<Material, Faces>()
  let owner = 0

  function facesOf(material: Material) {
    const faces = surfaces.get(material) ?? emptyFaces()
    surfaces.set(material, faces)
    return faces
  }

  function corners(faces: Faces, spots: Spot[], normal: Spot) {
    const first = faces.positions.length / 3
    const flat = Math.abs(normal[2]) > 0.7
    const [x, y] = flat ? [1, 0] : [-normal[1], normal[0]]
    for (const [east, north, up] of spots) {
      faces.positions.push(east, up, -north)
      faces.normals.push(normal[0], normal[2], -normal[1])
      faces.uvs.push((east * x + north * y) / 2, (flat ? north : up) / 2)
      if (owner) faces.owners.push(owner)
    }
    return first
  }

  /** A flat face with three or more corners that bulges outward everywhere. */
  function face(material: Material, ...spots: Spot[]) {
    const faces = facesOf(material)
    const first = corners(faces, spots, normalOf(spots))
    for (let index = 2; index < spots.length; index++)
      faces.indices.push(first, first + index - 1, first + index)
  }

  /** A level area of any outline, seen from above or, when `down` is set, from below. */
  function level(material: Material, { outer, holes }: Polygon, height: number, down = false) {
    const rings = [outer, ...holes].map((ring) => ring.map(([x, y]) => new Vector2(x, y)))
    rings.forEach((ring, index) => {
      if (ShapeUtils.isClockWise(ring) !== index > 0) ring.reverse()
    })
    const faces = facesOf(material)
    const spots = rings.flat().map(({ x, y }): Spot => [x, y, height])
    const first = corners(faces, spots, [0, 0, down ? -1 : 1])
    for (const [a, b, c] of ShapeUtils.triangulateShape(rings[0]!, rings.slice(1)) as [
      number,
      number,
      number,
    ][]) {
      faces.indices.push(first + a, first + (down ? c : b), first + (down ? b : c))
    }
  }

  /** Upright faces along a ring that turns left; a courtyard turns right and so faces inward. */
  function walls(material: Material, ring: Ring, bottom: number, top: number) {
    ring.forEach(([x, y], index) => {
      const [nextX, nextY] = ring[(index + 1) % ring.length]!
      face(material, [x, y, bottom], [nextX, nextY, bottom], [nextX, nextY, top], [x, y, top])
    })
  }

  /** Walls and top of an outline: the plainest house. */
  function block(wall: Material, top: Material, area: Polygon, bottom: number, height: number) {
    for (const ring of [area.outer, ...area.holes]) walls(wall, ring, bottom, height)
    level(top, area, height)
  }

  return {
    surfaces,
    facesOf,
    face,
    level,
    walls,
    block,
    /** What follows belongs to the thing with this number, counted from 1. */
    own(next: number) {
      owner = next
    },
  }
}

export type Sculpture = ReturnType<typeof createSculpture>
