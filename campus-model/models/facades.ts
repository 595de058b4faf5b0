/*
 * Turns the outline of a house into walls with windows. windowedWalls takes the edges one by one
 * and chooses for each: a blank wall if no bay fits, real openings with glass set back for the
 * near view, or flat dark panes in front of the wall for the other views. The faces go into the
 * sculpture that is passed in, under its current origin and tint. ledge adds a band around such an
 * outline, and alongWall gives the measures in which the openings are laid out.
 */
import { chance } from '../plan/chance'
import type { Point, Ring } from '../plan/shapes'
import type { Sculpture, Spot, View } from './faces'
import { type Material, paints } from './materials'
import { direction } from './roofs'

export interface Storey {
  /** Height of its floor and, above that, of the foot and the head of its windows. */
  floor: number
  sill: number
  head: number
  arched?: boolean
}

export interface Facade {
  material: Material
  bay: number
  window: number
  storeys: Storey[]
  top: number
  view: View
  /** Windows with one bar instead of a cross. */
  plain?: boolean
  /** Houses with the same name have the same lit rooms. */
  name: string
}

/**
 * How far the glass lies behind the face of the wall, in metres.
 */
const depth = 0.24

/** Storeys of equal height with windows in the same place of each. */
export const storeysOf = (
  count: number,
  top: number,
  sill = 0.9,
  window = 1.7,
  archedGround = false,
): Storey[] =>
  Array.from({ length: count }, (_, index) => {
    // Two storeys under a top of 5 have floors at 0 and 2.5. The lower window would reach 0.9 +
    // 1.7 = 2.6, so its head is held at 2.5 - 0.35 = 2.15, below the next floor.
    const floor = (top / count) * index
    return {
      floor,
      sill: floor + sill,
      head: Math.min(floor + sill + window, floor + top / count - 0.35),
      arched: archedGround && !index,
    }
  })

/** Walls round a ring, with a window in every bay that is wide enough. */
export function windowedWalls(sculpture: Sculpture, ring: Ring, facade: Facade) {
  // One source serves all edges and gives one number per window of the near view, so a change in
  // the order of corners, storeys or bays moves the lit rooms.
  const random = chance(`windows of ${facade.name}`)
  ring.forEach((from, index) => {
    const to = ring[(index + 1) % ring.length]!
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    // At least 0.7 m stays free of bays. An edge of 10 m with bays of 3 m gets floor(9.3 / 3) = 3,
    // which are then spread over the full length, 3.33 m each.
    const bays = Math.floor((length - 0.7) / facade.bay)
    if (bays < 1) sculpture.wall(facade.material, from, to, 0, facade.top)
    else if (facade.view === 'near') windowedWall(sculpture, from, to, bays, facade, random)
    else paintedWall(sculpture, from, to, bays, facade)
  })
}

/** Dark panes on a plain wall; in the distance those of a storey run together. */
function paintedWall(sculpture: Sculpture, from: Point, to: Point, bays: number, facade: Facade) {
  const [x, y] = direction(from, to)
  const length = Math.hypot(to[0] - from[0], to[1] - from[1])
  sculpture.wall(facade.material, from, to, 0, facade.top)
  // Moves points 5 cm to the right of the way, which is outside, so that the panes do not lie in
  // the plane of the wall and flicker.
  const at = (distance: number): Point => [
    from[0] + x * distance + y * 0.05,
    from[1] + y * distance - x * 0.05,
  ]
  for (const { sill, head } of facade.storeys) {
    if (facade.view === 'far') {
      // The strip runs from the left edge of the first window to the right edge of the last: 12 m
      // with 4 bays and windows of 1.6 m give an inset of 0.7.
      const inset = (length / bays - facade.window) / 2
      sculpture.wall(paints.distantPanes, at(inset), at(length - inset), sill + 0.2, head - 0.2)
      continue
    }
    for (let bay = 0; bay < bays; bay++) {
      const middle = (length / bays) * (bay + 0.5)
      sculpture.wall(paints.pane, at(middle - facade.window / 2), at(middle + facade.window / 2), sill, head)
    }
  }
}

/** A wall by its own measures: along it, up, and inward from its face. */
export function alongWall(sculpture: Sculpture, from: Point, to: Point) {
  const [x, y] = direction(from, to)
  const at = (along: number, up: number, inward = 0): Spot => [
    from[0] + x * along - y * inward,
    from[1] + y * along + x * inward,
    up,
  ]
  const pane = (material: Material, left: number, right: number, low: number, high: number, inward = 0) =>
    sculpture.face(
      material,
      at(left, low, inward),
      at(right, low, inward),
      at(right, high, inward),
      at(left, high, inward),
    )
  return { length: Math.hypot(to[0] - from[0], to[1] - from[1]), at, pane }
}

function windowedWall(
  sculpture: Sculpture,
  from: Point,
  to: Point,
  bays: number,
  facade: Facade,
  random: () => number,
) {
  const { length, at, pane } = alongWall(sculpture, from, to)
  const { material, storeys, top, window } = facade

  // The wall is closed from the bottom up: a full band below each row of windows, piers between
  // them, and a last band up to the top. Storeys must therefore come in rising order.
  let wallFrom = 0
  for (const { sill, head, arched } of storeys) {
    pane(material, 0, length, wallFrom, sill)
    let pierFrom = 0
    for (let bay = 0; bay < bays; bay++) {
      const middle = (length / bays) * (bay + 0.5)
      const [left, right] = [middle - window / 2, middle + window / 2]
      pane(material, pierFrom, left, sill, head)
      pierFrom = right
      // An arch is a half circle as wide as the window, so it starts half that width below the
      // head. A window 1.2 wide with its head at 2.6 springs at 2.0.
      const spring = arched ? head - window / 2 : head
      const glass = random() < 0.1 ? paints.litGlass : paints.glass
      const rim = arched
        ? archOver(left, right, spring)
        : ([
            [right, head],
            [left, head],
          ] as Point[])
      // Runs along the sill to the right, up and back to the left, the order that makes the glass
      // face outward.
      const opening: Point[] = [[left, sill], [right, sill], ...rim]
      sculpture.face(glass, ...opening.map(([along, up]) => at(along, up, depth)))
      // Edge 0 is the sill, edge 1 the right side and the last edge the left side; each becomes a
      // strip from the wall face back to the glass.
      opening.forEach((corner, index) => {
        if (index > 1 && index < opening.length - 1) return // the head of an opening shows to nobody
        const next = opening[(index + 1) % opening.length]!
        const trim = index === 0 ? paints.trim : material
        sculpture.face(trim, at(...corner), at(...next), at(...next, depth), at(...corner, depth))
      })
      if (arched) {
        // The rim has 7 points, so point 3 is the crown and belongs to both halves. Each half is
        // turned round and put after its upper corner, because face() spreads its triangles from
        // the first spot, and only from that corner do they fill the hollow shape without crossing
        // the arch.
        const half = rim.length >> 1
        const [rightHalf, leftHalf] = [rim.slice(0, half + 1).toReversed(), rim.slice(half).toReversed()]
        sculpture.face(material, ...[[right, head], ...rightHalf].map(([along, up]) => at(along!, up!)))
        sculpture.face(material, ...[[left, head], ...leftHalf].map(([along, up]) => at(along!, up!)))
      }
      // The bars stand 5 cm in front of the glass.
      pane(paints.trim, middle - 0.04, middle + 0.04, sill, head, depth - 0.05)
      if (!facade.plain) pane(paints.trim, left, right, spring - 0.34, spring - 0.28, depth - 0.05)
    }
    pane(material, pierFrom, length, sill, head)
    wallFrom = head
  }
  pane(material, 0, length, wallFrom, top)
}

/** The round head of an opening, from its right to its left. */
function archOver(left: number, right: number, spring: number): Point[] {
  const [middle, radius] = [(left + right) / 2, (right - left) / 2]
  return Array.from({ length: 7 }, (_, index): Point => {
    const angle = (index / 6) * Math.PI
    return [middle + Math.cos(angle) * radius, spring + Math.sin(angle) * radius]
  })
}

/** A ledge that runs round the walls. */
export function ledge(
  sculpture: Sculpture,
  ring: Ring,
  height: number,
  size = 0.24,
  out = 0.1,
  material = paints.trim,
) {
  const edge = ring.map((point, index): Point => {
    const [ax, ay] = direction(ring.at(index - 1)!, point)
    const [bx, by] = direction(point, ring[(index + 1) % ring.length]!)
    // Keeps the edge at the distance `out` from both walls. At a right angle the divisor is 1 and
    // the corner moves by 0.1 along each normal; on a straight run it is 2, which halves the sum
    // of two equal normals. The ring must not double back on itself, where the divisor is 0.
    const share = out / (1 + ax * bx + ay * by)
    return [point[0] + (ay + by) * share, point[1] - (ax + bx) * share]
  })
  sculpture.walls(material, edge, height, height + size)
  edge.forEach((from, index) => {
    const next = (index + 1) % edge.length
    sculpture.face(
      material,
      [...from, height + size],
      [...edge[next]!, height + size],
      [...ring[next]!, height + size],
      [...ring[index]!, height + size],
    )
  })
}
