/*
 * Holds the builders for halls, round houses, the gate, the greenhouse, terraces and the building
 * site. They work in the house's own coordinates and take heights as shares of the house height or
 * as fixed measures. Most follow the plan outline and derive further rings from it with inset,
 * where a positive amount goes inward and a negative one outward. The order of points decides
 * which way a surface faces, hence the reversed copies for far ends, undersides and inner sides.
 * Builders with a view add their small parts after the main shape.
 */
import type { Building } from '../../plan/campus'
import { outlineOf, type Polygon, type Ring } from '../../plan/shapes'
import { ledge } from '../facades'
import type { Sculpture, Spot, View } from '../faces'
import { paints } from '../materials'
import { inset } from '../roofs'
import { frontDoor } from './stone'

/** Sports under one wide, shallow vault with a band of light below it. */
export function sportsHall(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  const eaves = house.height * 0.66
  sculpture.walls(paints.stone, outer, 0, eaves * 0.55)
  sculpture.walls(fine ? paints.band : paints.pane, inset(outer, 0.15), eaves * 0.55, eaves * 0.9)
  sculpture.walls(paints.trim, outer, eaves * 0.9, eaves)
  ledge(sculpture, outer, eaves - 0.3, 0.3, 0.5)
  const xs = outer.map(([x]) => x)
  const ys = outer.map(([, y]) => y)
  // The vault spans the bounding box of the outline plus an overhang of 0.8, so it fits an outline
  // that is a rectangle along the axes.
  const [left, right] = [Math.min(...xs) - 0.8, Math.max(...xs) + 0.8]
  const [front, back] = [Math.min(...ys) - 0.8, Math.max(...ys) + 0.8]
  // Both counts are even, so one point falls at share 0.5 and the vault reaches the full house
  // height.
  const steps = fine ? 16 : 6
  const arc = Array.from({ length: steps + 1 }, (_, step): [y: number, z: number] => {
    const share = step / steps
    // The power 0.8 makes the curve fuller than a plain sine: a quarter of the way across it has
    // about 76 percent of its rise instead of 71.
    return [front + (back - front) * share, eaves + (house.height - eaves) * Math.sin(share * Math.PI) ** 0.8]
  })
  for (let step = 0; step < steps; step++) {
    const [[y, z], [nextY, nextZ]] = [arc[step]!, arc[step + 1]!]
    sculpture.face(paints.metalRoof, [left, y, z], [right, y, z], [right, nextY, nextZ], [left, nextY, nextZ])
  }
  const gable = arc.map(([y, z]): [number, number] => [y, z])
  // Adding 0.8 takes the gable back from the roof's edge to the wall line. The far gable uses the
  // reversed arc so that it faces the other way.
  sculpture.face(paints.trim, ...gable.map(([y, z]): Spot => [left + 0.8, y, z]))
  sculpture.face(paints.trim, ...gable.toReversed().map(([y, z]): Spot => [right - 0.8, y, z]))
  if (!fine) return
  // The ribs reuse the points of the vault, raised by 0.12, so they follow its facets without
  // sinking in.
  for (let rib = left + 4; rib < right - 2; rib += 7.5) {
    for (let step = 0; step < steps; step++) {
      const [[y, z], [nextY, nextZ]] = [arc[step]!, arc[step + 1]!]
      sculpture.face(
        paints.rim,
        [rib, y, z + 0.12],
        [rib + 0.5, y, z + 0.12],
        [rib + 0.5, nextY, nextZ + 0.12],
        [rib, nextY, nextZ + 0.12],
      )
    }
  }
  // The outline needs a wall facing south that is longer than 3, or there is no point to take
  // apart here.
  const [x, y] = frontDoor(outer)
  sculpture.box(paints.trim, [x - 7, y - 4, 3.6], [x + 7, y + 0.2, 4], true)
  sculpture.box(paints.door, [x - 3, y - 0.1, 0], [x + 3, y + 0.1, 2.8])
  for (const side of [-6.5, -3.2, 3.2, 6.5])
    sculpture.box(paints.trim, [x + side - 0.2, y - 3.7, 0], [x + side + 0.2, y - 3.3, 3.6])
}

/** Round houses: the theatre between its fins, and the small dome of the observatory. */
export function roundHouse(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  const theatre = house.key === 'theatre'
  const drum = house.height * (theatre ? 0.72 : 0.55)
  // The theatre's glass stands 1.4 behind its stone drum, while the observatory uses one ring for
  // both.
  const glass = inset(outer, theatre ? 2.6 : 0.2)
  sculpture.walls(paints.base, outer, 0, 0.5)
  sculpture.level(paints.trim, { outer, holes: [] }, 0.5)
  sculpture.walls(fine ? paints.band : paints.pane, glass, 0.5, drum * 0.58)
  sculpture.walls(paints.stone, theatre ? inset(outer, 1.2) : glass, drum * 0.58, drum)
  // Closes the underside where the theatre's drum overhangs the glass.
  if (theatre) sculpture.level(paints.trim, { outer: inset(outer, 1.2), holes: [] }, drum * 0.58, true)
  const corners = outer.length
  if (theatre && fine) {
    outer.forEach(([x, y], index) => {
      if (index % 2) return
      const angle = (Math.atan2(y, x) * 180) / Math.PI
      // Turns the local frame until its x axis points at this corner, so that the fin can be a
      // plain box along that axis. The angle is in degrees, like the turn of the house.
      sculpture.stand(house.at, (house.turn ?? 0) + angle)
      const reach = Math.hypot(x, y)
      sculpture.box(paints.trim, [reach - 1.5, -0.17, 0.5], [reach - 0.1, 0.17, drum + 1.1])
    })
    // Puts the house's own frame back; without it the roof would be built at the angle of the last
    // fin.
    sculpture.stand(house.at, house.turn)
  }
  // Profile of the roof from the edge to the middle, as pairs of inset and height. Two entries
  // with the same inset give an upright band, as in the theatre's first pair, and two with the
  // same height give a flat one.
  const rings: [inset: number, height: number][] = theatre
    ? [
        [0, drum],
        [0, drum + 0.8],
        [1.5, drum + 0.8],
        [6, drum + 2.6],
        [13, drum + 4.3],
        [19, house.height],
      ]
    : [
        [-0.3, drum],
        [0.1, drum + 1.6],
        [1.2, drum + 3.4],
        [3.2, drum + 4.9],
        [5.4, house.height],
      ]
  for (let index = 1; index < rings.length; index++) {
    const [[wide, low], [narrow, high]] = [rings[index - 1]!, rings[index]!]
    const [lower, upper] = [inset(outer, wide), inset(outer, narrow)]
    const material = index === 1 && theatre ? paints.trim : paints.metalRoof
    for (let corner = 0; corner < corners; corner++) {
      const next = (corner + 1) % corners
      // Joins corners by index, which relies on inset keeping the number and order of the corners.
      sculpture.face(
        material,
        [...lower[corner]!, low],
        [...lower[next]!, low],
        [...upper[next]!, high],
        [...upper[corner]!, high],
      )
    }
  }
  // Caps the opening left inside the last ring of the profile.
  sculpture.level(paints.metalRoof, { outer: inset(outer, rings.at(-1)![0]), holes: [] }, house.height)
  if (theatre)
    sculpture.level(
      paints.trim,
      { outer: inset(outer, -0), holes: [inset(outer, 1.3)] } as Polygon,
      drum,
      true,
    )
}

/** Three gateways under one roof, the widest for the road. */
export function gateHouse(sculpture: Sculpture, house: Building) {
  // The depth is a half measure, as the piers run from -3 to 3 in x. The gaps between them are
  // 5.5, 13 and 5.5 wide.
  const [depth, roof] = [3, 7]
  const piers: [from: number, to: number][] = [
    [-22, -17],
    [-11.5, -6.5],
    [6.5, 11.5],
    [17, 22],
  ]
  for (const [from, to] of piers) sculpture.box(paints.stone, [-depth, from, 0], [depth, to, roof - 1.2])
  sculpture.box(paints.trim, [-depth - 0.2, -22.2, roof - 1.2], [depth + 0.2, 22.2, roof], true)
  tiledRidge(sculpture, 3.9, [-23, 23], roof, roof + 1.5)
  // The raised middle part starts at the foot of the lower roof and breaks through it, then
  // carries a shorter roof of its own.
  sculpture.box(paints.stone, [-2.2, -9, roof], [2.2, 9, roof + 1.1])
  tiledRidge(sculpture, 3.4, [-10, 10], roof + 1.1, house.height)
}

function tiledRidge(
  sculpture: Sculpture,
  half: number,
  [from, to]: [number, number],
  low: number,
  high: number,
) {
  // The ridge is shortened by the half width at both ends, so the end slopes are as steep as the
  // sides. With half 3.9 and a run from -23 to 23 it goes from -19.1 to 19.1. The run must be
  // longer than twice half.
  const [start, end] = [from + half, to - half]
  sculpture.face(paints.tiles, [half, from, low], [half, to, low], [0, end, high], [0, start, high])
  sculpture.face(paints.tiles, [-half, to, low], [-half, from, low], [0, start, high], [0, end, high])
  sculpture.face(paints.tiles, [-half, from, low], [half, from, low], [0, start, high])
  sculpture.face(paints.tiles, [half, to, low], [-half, to, low], [0, end, high])
  sculpture.face(paints.eaves, [-half, from, low], [-half, to, low], [half, to, low], [half, from, low])
}

/** Glass between white ribs. */
export function greenhouse(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  const [xs, ys] = [outer.map(([x]) => x), outer.map(([, y]) => y)]
  const [left, right] = [Math.min(...xs), Math.max(...xs)]
  const [front, back] = [Math.min(...ys), Math.max(...ys)]
  const eaves = house.height * 0.55
  // The ridge runs along x above the middle of the bounding box, so the two slopes mirror each
  // other.
  const middle = (front + back) / 2
  sculpture.walls(paints.base, outer, 0, 0.7)
  sculpture.walls(paints.houseGlass, outer, 0.7, eaves)
  sculpture.face(
    paints.houseGlass,
    [left, front, eaves],
    [right, front, eaves],
    [right, middle, house.height],
    [left, middle, house.height],
  )
  sculpture.face(
    paints.houseGlass,
    [right, back, eaves],
    [left, back, eaves],
    [left, middle, house.height],
    [right, middle, house.height],
  )
  sculpture.face(
    paints.houseGlass,
    [right, front, eaves],
    [right, back, eaves],
    [right, middle, house.height],
  )
  sculpture.face(paints.houseGlass, [left, back, eaves], [left, front, eaves], [left, middle, house.height])
  if (!fine) return
  // Twelve equal bays need thirteen ribs. The extra 0.01 absorbs rounding in the repeated
  // addition, which could otherwise lose the last one.
  for (let x = left; x <= right + 0.01; x += (right - left) / 12) {
    sculpture.wall(paints.trim, [x - 0.06, front - 0.05], [x + 0.06, front - 0.05], 0.7, eaves)
    sculpture.wall(paints.trim, [x + 0.06, back + 0.05], [x - 0.06, back + 0.05], 0.7, eaves)
    const lift = 0.06
    sculpture.face(
      paints.trim,
      [x - 0.06, front, eaves + lift],
      [x + 0.06, front, eaves + lift],
      [x + 0.06, middle, house.height + lift],
      [x - 0.06, middle, house.height + lift],
    )
    sculpture.face(
      paints.trim,
      [x + 0.06, back, eaves + lift],
      [x - 0.06, back, eaves + lift],
      [x - 0.06, middle, house.height + lift],
      [x + 0.06, middle, house.height + lift],
    )
  }
  sculpture.box(
    paints.trim,
    [left, middle - 0.12, house.height - 0.05],
    [right, middle + 0.12, house.height + 0.15],
  )
  // Stopping 2 before the right wall keeps the last bed, 1.6 wide, inside the glass. The remainder
  // takes the sign of x, so heights vary between 0.6 and 2.6: x -7.6 gives 1.4.
  for (let x = left + 2; x < right - 2; x += 2.4)
    sculpture.box(paints.hedge, [x, front + 1.5, 0.2], [x + 1.6, back - 1.5, 1.6 + ((x * 7) % 1)])
}

/** A low stone base in a garden: all that is sure about some outlines. */
export function terrace(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  const top = house.drawnHeight
  sculpture.walls(paints.trim, outer, 0, top)
  const edge = inset(outer, 0.5)
  sculpture.level(paints.trim, { outer, holes: [edge] }, top)
  // Half the smallest distance of a corner from the x axis, ignoring corners within 3 of it, which
  // would leave hardly any inset. Corners at y 8, -8 and 2 give 4. At least one corner must lie
  // farther out than 3, since the minimum of an empty list is Infinity.
  const bed: Ring = inset(outer, Math.min(...outer.map(([, y]) => Math.abs(y)).filter((y) => y > 3)) * 0.5)
  // The paving is cut out for the bed just in the near view, where the bed is drawn; otherwise a
  // hole would remain.
  sculpture.level(paints.paving, { outer: edge, holes: fine ? [bed] : [] }, top)
  if (!fine) return
  sculpture.walls(paints.base, bed, top, top + 0.4)
  sculpture.level(paints.hedge, { outer: bed, holes: [] }, top + 0.4)
}

/** A slab with the stumps of columns, and a fence. */
export function buildingSite(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  sculpture.block(paints.concrete, paints.concrete, { outer, holes: [] }, 0, house.height)
  if (!fine) return
  const posts = inset(outer, 1.4)
  posts.forEach((from, index) => {
    const to = posts[(index + 1) % posts.length]!
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    // A side of 20 gets 3 columns, at 0, 6.67 and 13.33. The end corner is left to the next side,
    // so no column is doubled.
    const count = Math.max(1, Math.floor(length / 6))
    for (let step = 0; step < count; step++) {
      const [x, y] = [
        from[0] + ((to[0] - from[0]) * step) / count,
        from[1] + ((to[1] - from[1]) * step) / count,
      ]
      // Tops vary from 2.2 to 3.7 in steps of 0.5, measured from the ground and not from the slab,
      // so the slab must be lower than 2.2.
      const height = 2.2 + ((index * 3 + step * 5) % 4) * 0.5
      sculpture.box(paints.concrete, [x - 0.25, y - 0.25, house.height], [x + 0.25, y + 0.25, height])
    }
  })
  sculpture.walls(paints.hoarding, inset(outer, -5), 0, 2)
  // The inner face of the fence, 0.1 closer to the house and reversed to face it.
  sculpture.walls(paints.hoarding, inset(outer, -4.9).toReversed(), 0, 2)
}
