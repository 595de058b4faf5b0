/*
 * Builds the stone and plastered houses, and offers slats and frontDoor to other builders. Walls
 * are made for the outer ring and for the rings of the courtyards, then the roof follows from the
 * kind of shape: a hipped roof for each wing, or two slopes along a bent plan. The eaves height is
 * worked out once and shared by walls, ledges and roofs, which keeps them joined.
 */
import type { Building } from '../../plan/campus'
import { bentRise, eavesOf } from '../../plan/eaves'
import { outlineOf, type Point, type Ring } from '../../plan/shapes'
import { ledge, storeysOf, windowedWalls } from '../facades'
import type { Sculpture, Spot, View } from '../faces'
import { paints } from '../materials'
import { hippedRoof, inset } from '../roofs'

/** Pale stone, arched windows below, and crossing roofs of blue-grey tiles. */
export function stoneHouse(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const wings = 'wings' in house.shape ? house.shape.wings : []
  const eaves = eavesOf(house)
  const { outer, holes } = outlineOf(house.shape)
  const residence = house.look === 'residence'
  const count = house.levels ?? 1
  for (const ring of [outer, ...holes]) {
    windowedWalls(sculpture, ring, {
      material: residence ? paints.plaster : paints.stone,
      bay: 3.8,
      window: residence ? 1.35 : 1.45,
      storeys: storeysOf(
        count,
        eaves - 0.2,
        residence ? 0.85 : 0.9,
        residence ? 1.5 : 2,
        !residence && count > 1,
      ),
      top: eaves,
      view,
      plain: residence,
      name: house.key,
    })
    if (!fine) continue
    // A second wall 0.9 behind the facade gives the near view something to show inside the
    // windows.
    sculpture.walls(paints.interior, inset(ring, 0.9), 0, eaves)
    ledge(sculpture, ring, 0, 0.5, 0.12, paints.base)
    if (count > 1) ledge(sculpture, ring, (eaves - 0.2) / count - 0.12)
    ledge(sculpture, ring, eaves - 0.62, 0.34, 0.2)
  }
  for (const wing of wings) hippedRoof(sculpture, wing, eaves, fine)
  // Bent houses get no porch, so their outline needs no straight wall to the south.
  if ('front' in house.shape) bentRoof(sculpture, house.shape, eaves)
  else if (fine) porch(sculpture, frontDoor(outer), residence)
}

/** Two slopes that follow a bent house. */
function bentRoof(sculpture: Sculpture, { front, back }: { front: Ring; back: Ring }, eaves: number) {
  // Share 0 is the front line and 1 the back; values outside that range overhang. With a depth of
  // 12, -0.05 reaches 0.6 beyond the front. Both lines need the same number of points, paired by
  // index.
  const at = (index: number, share: number, height: number): Spot => {
    const [[fromX, fromY], [toX, toY]] = [front[index]!, back[index]!]
    return [fromX + (toX - fromX) * share, fromY + (toY - fromY) * share, height]
  }
  const ridge = eaves + bentRise
  for (let index = 1; index < front.length; index++) {
    const last = index - 1
    sculpture.face(
      paints.tiles,
      at(last, -0.05, eaves),
      at(index, -0.05, eaves),
      at(index, 0.5, ridge),
      at(last, 0.5, ridge),
    )
    sculpture.face(
      paints.tiles,
      at(index, 1.05, eaves),
      at(last, 1.05, eaves),
      at(last, 0.5, ridge),
      at(index, 0.5, ridge),
    )
  }
  const end = front.length - 1
  // The two gables list their points in opposite order so that both face away from the house.
  sculpture.face(paints.trim, at(0, 0, eaves), at(0, 0.5, ridge), at(0, 1, eaves))
  sculpture.face(paints.trim, at(end, 1, eaves), at(end, 0.5, ridge), at(end, 0, eaves))
}

/** Upright slats that stand before the hollow side of a bent house. */
export function slats(sculpture: Sculpture, { front }: { front: Ring }, top: number) {
  for (let index = 1; index < front.length; index++) {
    const [from, to] = [front[index - 1]!, front[index]!]
    for (let slat = 0; slat < 6; slat++) {
      const [x, y] = [from[0] + ((to[0] - from[0]) * slat) / 6, from[1] + ((to[1] - from[1]) * slat) / 6]
      // The slat moves 1.6 from the wall toward the point 0, -64. A wall point at the origin has
      // length 64 and reach 0.025, and so lands at y -1.6.
      const length = Math.hypot(x, y + 64)
      const reach = 1.6 / length
      const [outX, outY] = [x - x * reach, y - (y + 64) * reach]
      sculpture.box(paints.timber, [outX - 0.12, outY - 0.12, 0], [outX + 0.12, outY + 0.12, top])
    }
  }
}

/** The middle of the foremost wall that faces south. */
export function frontDoor(ring: Ring): Point {
  const walls = ring
    .map((from, index) => [from, ring[(index + 1) % ring.length]!] as const)
    .filter(([from, to]) => Math.abs(from[1] - to[1]) < 0.01 && to[0] - from[0] > 3)
  const middles = walls.map(([from, to]): Point => [(from[0] + to[0]) / 2, from[1]])
  // The lowest y wins, but distance from the middle counts against a wall at 0.3 per unit: a
  // middle at 0, -8 scores -8 and beats 20, -10, which scores -4. The ring must have at least one
  // fitting wall, or the result is undefined.
  return middles.sort((a, b) => a[1] + Math.abs(a[0]) * 0.3 - b[1] - Math.abs(b[0]) * 0.3)[0]!
}

function porch(sculpture: Sculpture, [x, y]: Point, plain: boolean) {
  const half = plain ? 1.5 : 2.1
  sculpture.box(paints.door, [x - 0.95, y - 0.06, 0.3], [x + 0.95, y + 0.1, 2.75])
  sculpture.box(paints.trim, [x - 1.2, y - 0.12, 2.75], [x + 1.2, y, 3])
  for (const step of [0, 1, 2]) {
    // The steps are nested boxes from the ground up, reaching 2.6, 2.2 and 1.8 outward with tops
    // at 0.12, 0.24 and 0.36.
    const reach = 2.6 - step * 0.4
    sculpture.box(
      paints.base,
      [x - half - 0.5 + step * 0.15, y - reach, 0],
      [x + half + 0.5 - step * 0.15, y, 0.12 * (step + 1)],
    )
  }
  for (const side of [-1, 1]) {
    const post = x + side * half
    // The posts start inside the top step, below its surface, so no gap shows at their feet.
    sculpture.box(paints.trim, [post - 0.16, y - 1.75, 0.24], [post + 0.16, y - 1.43, 3.1])
  }
  sculpture.box(paints.trim, [x - half - 0.35, y - 1.95, 3.1], [x + half + 0.35, y, 3.34], true)
  // Three tiled slopes lean against the house; the wall itself closes the back.
  sculpture.face(
    paints.tiles,
    [x - half - 0.6, y - 2.2, 3.34],
    [x + half + 0.6, y - 2.2, 3.34],
    [x + half - 0.2, y, 4.2],
    [x - half + 0.2, y, 4.2],
  )
  sculpture.face(
    paints.tiles,
    [x + half + 0.6, y - 2.2, 3.34],
    [x + half + 0.6, y, 3.34],
    [x + half - 0.2, y, 4.2],
  )
  sculpture.face(
    paints.tiles,
    [x - half - 0.6, y, 3.34],
    [x - half - 0.6, y - 2.2, 3.34],
    [x - half + 0.2, y, 4.2],
  )
}
