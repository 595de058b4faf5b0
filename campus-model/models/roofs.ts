/*
 * Builds roofs by handing faces, walls and levels to the sculpture that the caller passes in;
 * nothing is returned. `hippedRoof` derives four slopes from a wing and adds boards and ridge
 * tiles when `fine` is set, while `flatRoof` sinks a deck behind a raised rim. `inset` and
 * `direction` do the plane geometry for that rim. Corners run counter-clockwise as seen from above
 * where a face looks up, and are reversed where it looks down.
 */
import { overhang, pitch } from '../plan/eaves'
import type { Point, Polygon, Ring, Wing } from '../plan/shapes'
import type { Sculpture, Spot } from './faces'
import { paints } from './materials'

const thickness = 0.28

/** Four slopes of tiles over a wing. Where wings cross, the slopes simply meet in valleys. */
export function hippedRoof(sculpture: Sculpture, wing: Wing, eaves: number, fine: boolean) {
  const [left, front] = [wing[0] - overhang, wing[1] - overhang]
  const [right, back] = [wing[0] + wing[2] + overhang, wing[1] + wing[3] + overhang]
  // Half the shorter span is where opposite slopes meet, so the four slopes share one pitch. Spans
  // of 32 by 12 give 6 and a ridge 20 long; a square gives a ridge of no length, and the roof
  // becomes a pyramid.
  const inset = Math.min(right - left, back - front) / 2
  const ridge = eaves + inset * pitch
  const along = right - left > back - front
  const [from, to]: Spot[] = along
    ? [
        [left + inset, front + inset, ridge],
        [right - inset, front + inset, ridge],
      ]
    : [
        [left + inset, front + inset, ridge],
        [left + inset, back - inset, ridge],
      ]
  const [a, b, c, d]: Spot[] = [
    [left, front, eaves],
    [right, front, eaves],
    [right, back, eaves],
    [left, back, eaves],
  ]
  if (along) {
    sculpture.face(paints.tiles, a!, b!, to!, from!)
    sculpture.face(paints.tiles, c!, d!, from!, to!)
    sculpture.face(paints.tiles, b!, c!, to!)
    sculpture.face(paints.tiles, d!, a!, from!)
  } else {
    sculpture.face(paints.tiles, b!, c!, to!, from!)
    sculpture.face(paints.tiles, d!, a!, from!, to!)
    sculpture.face(paints.tiles, a!, b!, from!)
    sculpture.face(paints.tiles, c!, d!, to!)
  }
  if (!fine) return
  const edge: Ring = [a!, b!, c!, d!].map(([x, y]): Point => [x, y])
  sculpture.walls(paints.eaves, edge, eaves - thickness, eaves)
  sculpture.face(paints.eaves, ...[d!, c!, b!, a!].map(([x, y]): Spot => [x, y, eaves - thickness]))
  for (const [corner, top] of along
    ? ([
        [a!, from!],
        [b!, to!],
        [c!, to!],
        [d!, from!],
      ] as const)
    : ([
        [a!, from!],
        [b!, from!],
        [c!, to!],
        [d!, to!],
      ] as const)) {
    ridgeCap(sculpture, corner, top)
  }
  ridgeCap(sculpture, from!, to!)
}

/** A row of pale tiles over the line where two slopes meet. */
function ridgeCap(sculpture: Sculpture, from: Spot, to: Spot) {
  const [x, y] = [to[0] - from[0], to[1] - from[1]]
  const length = Math.hypot(x, y)
  // The length is measured in plan, without the rise. Leaving here also keeps the division below
  // from meeting zero over a square wing.
  if (length < 0.5) return
  const [sideX, sideY] = [(-y / length) * 0.17, (x / length) * 0.17]
  const at = ([east, north, up]: Spot, side: number, lift: number): Spot => [
    east + sideX * side,
    north + sideY * side,
    up + lift,
  ]
  sculpture.face(paints.ridge, at(from, -1, 0.02), at(to, -1, 0.02), at(to, 0, 0.2), at(from, 0, 0.2))
  sculpture.face(paints.ridge, at(from, 0, 0.2), at(to, 0, 0.2), at(to, 1, 0.02), at(from, 1, 0.02))
}

/** A level roof that lies a little below the top of its walls. */
export function flatRoof(sculpture: Sculpture, area: Polygon, height: number, rim = 0.9, width = 0.35) {
  // `height` is the top of the rim, so by default the deck lies 0.9 lower. It reaches under the
  // rim as far as the outer ring.
  sculpture.level(paints.flatRoof, area, height - rim)
  for (const ring of [area.outer, ...area.holes]) {
    const inner = inset(ring, width)
    // Reversed, because this wall is seen from the deck and not from outside.
    sculpture.walls(paints.rim, inner.toReversed(), height - rim, height)
    ring.forEach((from, index) => {
      const next = (index + 1) % ring.length
      sculpture.face(
        paints.rim,
        [...from, height],
        [...ring[next]!, height],
        [...inner[next]!, height],
        [...inner[index]!, height],
      )
    })
  }
}

/** A ring moved inward, to its left, with its corners kept sharp. */
export function inset(ring: Ring, distance: number): Ring {
  // The two unit edges at a corner add up to its diagonal, and `share` scales that so both edges
  // move by `distance`. From (0, 0) over (10, 0) to (10, 10), a distance of 1 gives share 1 and
  // the corner (9, 1). Holes must run clockwise to move into the roof, and no edge may fold
  // straight back, where the divisor is 0. Points keep their number and order, on which `flatRoof`
  // relies.
  return ring.map((point, index) => {
    const [before, after] = [ring.at(index - 1)!, ring[(index + 1) % ring.length]!]
    const [ax, ay] = direction(before, point)
    const [bx, by] = direction(point, after)
    const share = distance / (1 + ax * bx + ay * by)
    return [point[0] - (ay + by) * share, point[1] + (ax + bx) * share]
  })
}

export function direction(from: Point, to: Point): Point {
  const [x, y] = [to[0] - from[0], to[1] - from[1]]
  // Two equal points give [0, 0] instead of NaN.
  const length = Math.hypot(x, y) || 1
  return [x / length, y / length]
}
