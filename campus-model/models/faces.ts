import { ShapeUtils, Vector2 } from 'three'
import type { Point, Polygon, Ring } from '../plan/shapes'
import type { Material } from './materials'

/** Metres east, north and up, the way the plan thinks; files carry scene axes. */
export type Spot = [number, number, number]

/** Red, green, blue and, where a material fades, how much of it is left. */
export type Shade = [red: number, green: number, blue: number, left?: number]

/** How much shows: what a walker sees, a house among others, or a shape in the distance. */
export type View = 'near' | 'middle' | 'far'

export interface Faces {
  positions: number[]
  normals: number[]
  indices: number[]
  uvs: number[]
  colors: number[]
  owners: number[]
}

const millimetres = (value: number) => Math.round(value * 1000) / 1000

const emptyFaces = (): Faces => ({ positions: [], normals: [], indices: [], uvs: [], colors: [], owners: [] })

/** Newell's sum, which also suits faces with a corner on a straight edge. */
function normalOf(spots: Spot[]): Spot {
  const normal: Spot = [0, 0, 0]
  spots.forEach(([x, y, z], index) => {
    const [nextX, nextY, nextZ] = spots[(index + 1) % spots.length]!
    normal[0] += (y - nextY) * (z + nextZ)
    normal[1] += (z - nextZ) * (x + nextX)
    normal[2] += (x - nextX) * (y + nextY)
  })
  const length = Math.hypot(...normal) || 1
  return [normal[0] / length, normal[1] / length, normal[2] / length]
}

/** Half metres along a face and up its slope, so that tiles and plaster run the right way on every side. */
function texturePlace([x, y, z]: Spot, [normalX, normalY, normalZ]: Spot) {
  const level = Math.hypot(normalX, normalY)
  const [alongX, alongY] = level > 0.05 ? [-normalY / level, normalX / level] : [1, 0]
  const up = x * -normalZ * alongY + y * normalZ * alongX + z * (normalX * alongY - normalY * alongX)
  return [(x * alongX + y * alongY) / 2, up / 2]
}

/** Collects the faces of one thing, sorted by what they are made of. Corners run to the left as seen from outside. */
export function createSculpture() {
  const surfaces = new Map<Material, Faces>()
  let owner = 0
  let shade: Shade | undefined
  let [sin, cos, [originX, originY, originZ]] = [0, 1, [0, 0, 0]]

  function facesOf(material: Material) {
    const faces = surfaces.get(material) ?? emptyFaces()
    surfaces.set(material, faces)
    return faces
  }

  function corner(faces: Faces, [x, y, z]: Spot, [normalX, normalY, normalZ]: Spot) {
    const [east, north, up] = [originX! + x * cos - y * sin, originY! + x * sin + y * cos, originZ! + z]
    faces.positions.push(millimetres(east), millimetres(up), millimetres(-north))
    faces.normals.push(normalX * cos - normalY * sin, normalZ, -(normalX * sin + normalY * cos))
    faces.uvs.push(...texturePlace([x, y, z], [normalX, normalY, normalZ]))
    if (shade) faces.colors.push(shade[0], shade[1], shade[2], shade[3] ?? 1)
    if (owner) faces.owners.push(owner)
    return faces.positions.length / 3 - 1
  }

  /** A flat face with three or more corners that bulges outward everywhere. */
  function face(material: Material, ...spots: Spot[]) {
    const faces = facesOf(material)
    const normal = normalOf(spots)
    const [first, ...others] = spots.map((spot) => corner(faces, spot, normal))
    others.slice(1).forEach((next, index) => {
      faces.indices.push(first!, others[index]!, next)
    })
  }

  /** Faces that share softly turned corners, such as leaves: spots with their directions, and a shade for each. */
  function soft(material: Material, spots: [Spot, Spot][], triangles: number[], shades: Shade[]) {
    const faces = facesOf(material)
    const first = faces.positions.length / 3
    spots.forEach(([spot, normal], index) => {
      shade = shades[index]
      corner(faces, spot, normal)
      // Seen from one side, so that the picture has no seam; leaves hide how it stretches on the others.
      faces.uvs.splice(-2, 2, (spot[0] + spot[1] * 0.7) * 3.2, (spot[2] + (spot[0] - spot[1]) * 0.35) * 3.2)
    })
    shade = undefined
    faces.indices.push(...triangles.map((index) => first + index))
  }

  /** A level area of any outline, seen from above or, when `down` is set, from below. */
  function level(material: Material, { outer, holes }: Polygon, height: number, down = false) {
    const rings = [outer, ...holes].map((ring) => ring.map(([x, y]) => new Vector2(x, y)))
    rings.forEach((ring, index) => {
      if (ShapeUtils.isClockWise(ring) !== index > 0) ring.reverse()
    })
    const faces = facesOf(material)
    const numbers = rings.flat().map(({ x, y }) => corner(faces, [x, y, height], [0, 0, down ? -1 : 1]))
    for (const [a, b, c] of ShapeUtils.triangulateShape(rings[0]!, rings.slice(1)) as [
      number,
      number,
      number,
    ][]) {
      faces.indices.push(numbers[a]!, numbers[down ? c : b]!, numbers[down ? b : c]!)
    }
  }

  /** Upright faces along a ring that turns left; a courtyard turns right and so faces inward. */
  function walls(material: Material, ring: Ring, bottom: number, top: number) {
    ring.forEach((from, index) => {
      wall(material, from, ring[(index + 1) % ring.length]!, bottom, top)
    })
  }

  /** An upright face whose outside lies to the right of the way from one point to the next. */
  function wall(material: Material, from: Point, to: Point, bottom: number, top: number) {
    face(material, [...from, bottom], [...to, bottom], [...to, top], [...from, top])
  }

  /** A box by its lowest and highest corner; its underside is left out where it stands on something. */
  function box(material: Material, [x, y, z]: Spot, [toX, toY, toZ]: Spot, underside = false) {
    const ring: Ring = [
      [x, y],
      [toX, y],
      [toX, toY],
      [x, toY],
    ]
    walls(material, ring, z, toZ)
    face(material, ...ring.map((point): Spot => [...point, toZ]))
    if (underside) face(material, ...ring.toReversed().map((point): Spot => [...point, z]))
  }

  /** Walls and top of an outline: the plainest house. */
  function block(wallMaterial: Material, top: Material, area: Polygon, bottom: number, height: number) {
    for (const ring of [area.outer, ...area.holes]) walls(wallMaterial, ring, bottom, height)
    level(top, area, height)
  }

  return {
    surfaces,
    block,
    face,
    soft,
    level,
    walls,
    wall,
    box,
    /** From here on, positions count from this point, turned to the left by degrees. */
    stand([x, y]: Point, degrees = 0, height = 0) {
      const angle = (degrees * Math.PI) / 180
      ;[sin, cos, [originX, originY, originZ]] = [Math.sin(angle), Math.cos(angle), [x, y, height]]
    },
    /** What follows belongs to the thing with this number, counted from 1. */
    own(next: number) {
      owner = next
    },
    /** Shades what follows; a material is shaded everywhere or nowhere. */
    tint(next?: Shade) {
      shade = next
    },
  }
}

export type Sculpture = ReturnType<typeof createSculpture>
