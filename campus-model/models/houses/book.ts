/*
 * Builds the library from the ground up: a base, three glazed floors with a slab over each, a flat
 * roof, then the crown and a skylight. The floors are made from one outline, inset less the higher
 * they lie, and the heights are chained so that the last slab ends exactly at house.height. Glass,
 * lamps, bars and books are thin layers at slightly different distances from the wall line. Far
 * views keep the glass, the lamps and the outer ring of sheets but drop bars, shelves, sheet edges
 * and the inner ring.
 */
import type { Building } from '../../plan/campus'
import { outlineOf, type Point, type Ring } from '../../plan/shapes'
import type { Sculpture, Spot, View } from '../faces'
import { type Material, paints } from '../materials'
import { direction, inset } from '../roofs'

const storeys = 3
const slab = 0.7

/** The library: two leaves of glass that meet at a spine, each floor reaching out over the one below, and a crown. */
export function openBookHouse(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const { outer } = outlineOf(house.shape)
  // A height of 21.7 leaves 7 for a storey, so the slabs start at 7, 14 and 21, and the last ends
  // at 21.7.
  const storey = (house.height - slab) / storeys
  sculpture.walls(paints.base, inset(outer, 1.2), 0, 0.5)
  sculpture.level(paints.trim, { outer: inset(outer, 1.2), holes: [] }, 0.5)
  for (let floor = 0; floor < storeys; floor++) {
    // The insets are 3.4, 1.8 and 0.2 from the lowest floor to the highest, which makes the
    // overhang.
    const reach = inset(outer, (storeys - 1 - floor) * 1.6 + 0.2)
    // The ground floor starts on the base at 0.5, the others on top of the slab below them.
    const bottom = floor ? floor * storey + slab : 0.5
    glassWalls(sculpture, inset(reach, 0.9), bottom, (floor + 1) * storey, fine)
    slabOf(sculpture, reach, (floor + 1) * storey, slab, paints.libraryFascia)
  }
  // Raised by 0.03 because the top slab already has a surface at exactly house.height, and two
  // surfaces in one plane would flicker.
  sculpture.level(paints.flatRoof, { outer: inset(outer, 1.2), holes: [] }, house.height + 0.03)
  crown(sculpture, house.height, fine)
  skylight(sculpture, [34, -1], house.height + 0.4)
}

function slabOf(sculpture: Sculpture, ring: Ring, bottom: number, thickness: number, edge: Material) {
  sculpture.walls(edge, ring, bottom, bottom + thickness)
  sculpture.level(paints.trim, { outer: ring, holes: [] }, bottom + thickness)
  // The underside is drawn as well, since the slab juts out past the glass below and can be seen
  // from beneath.
  sculpture.level(paints.trim, { outer: ring, holes: [] }, bottom, true)
}

/** Panes between pale bars; behind some of them a lamp is lit. */
function glassWalls(sculpture: Sculpture, ring: Ring, bottom: number, top: number, fine: boolean) {
  ring.forEach((from, index) => {
    const to = ring[(index + 1) % ring.length]!
    sculpture.wall(paints.libraryGlass, from, to, bottom, top)
    const [x, y] = direction(from, to)
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    // Walks along the wall, then steps to its right, which is outward for a ring that runs
    // counterclockwise.
    const at = (along: number, out: number): Point => [
      from[0] + x * along + y * out,
      from[1] + y * along - x * out,
    ]
    const bars = Math.round(length / 3.4)
    for (let bar = 0; bar <= bars; bar++) {
      // The clamp keeps the first and last bar, 0.18 wide, from poking past the ends of the wall.
      const middle = Math.min(length - 0.1, Math.max(0.1, (length * bar) / bars))
      // A fixed pattern, so that repeated builds light the same bays. On the ground floor bottom
      // rounds to 1, so wall 0 lights bays 3 and 9. The last bar has no bay after it and is left
      // out.
      const lit = (bar * 7 + Math.round(bottom) * 3 + index * 5) % 6 === 0 && bar < bars
      if (lit)
        sculpture.wall(paints.warmPanel, at(middle, 0.05), at(middle + length / bars, 0.05), bottom, top)
      if (!fine) continue
      sculpture.wall(paints.libraryBar, at(middle - 0.09, 0.1), at(middle + 0.09, 0.1), bottom, top)
      if (bar < bars)
        shelves(sculpture, (along) => at(middle + along, 0.02), length / bars, bottom + 0.5, bar + index)
    }
  })
}

/** Rows of books that show through the glass. */
function shelves(
  sculpture: Sculpture,
  at: (along: number) => Point,
  width: number,
  bottom: number,
  start: number,
) {
  const spines = [paints.spineBlue, paints.spineRed, paints.spineCream]
  for (const row of [0, 1]) {
    const height = bottom + row * 0.95
    for (const part of [0, 1]) {
      // Leaves 0.45 free at both sides of the bay and halves the rest. A bay 3.4 wide has books
      // from 0.51 to 1.6 and from 1.76 to 2.85.
      const from = 0.45 + (part * (width - 0.9)) / 2
      const spine = spines[(start * 2 + row + part) % 3]!
      sculpture.wall(spine, at(from + 0.06), at(from + (width - 0.9) / 2 - 0.1), height, height + 0.5)
    }
  }
}

/** Sheets of glass in a ring that open outward like the pages of a book stood on its back. */
function crown(sculpture: Sculpture, roof: number, fine: boolean) {
  const gallery = Array.from({ length: 18 }, (_, step): Point => {
    // The half step matches the one in ring, so the 18 gallery corners lie at the same angles as
    // the feet of the 18 outer sheets.
    const angle = ((step + 0.5) / 18) * Math.PI * 2
    return [Math.cos(angle) * 25.5, Math.sin(angle) * 9.4]
  })
  sculpture.walls(paints.crownGlass, gallery, roof, roof + 2.6)
  sculpture.level(paints.trim, { outer: gallery, holes: [] }, roof + 2.6)
  if (fine) {
    for (const [x, y] of gallery)
      sculpture.box(paints.crownBar, [x - 0.07, y - 0.07, roof], [x + 0.07, y + 0.07, roof + 2.7])
  }
  ring(sculpture, roof, 18, [27, 10.5], [35, 15], 8.6, fine)
  if (fine) ring(sculpture, roof + 2.6, 12, [17, 6], [21, 8.5], 4.4, fine)
}

function ring(
  sculpture: Sculpture,
  roof: number,
  sheets: number,
  foot: Point,
  rim: Point,
  height: number,
  fine: boolean,
) {
  const spot = (step: number, radii: Point, up: number): Spot => {
    const angle = ((step + 0.5) / sheets) * Math.PI * 2
    return [Math.cos(angle) * radii[0], Math.sin(angle) * radii[1], roof + up]
  }
  for (let sheet = 0; sheet < sheets; sheet++) {
    const rise = height * (1.38 + [0.16, -0.14, 0.3, 0, 0.22, -0.06][sheet % 6]!)
    // Rim corners alternate between a low and a high point. Neighbours agree on their shared
    // corner because both take it from the same step number; the count of sheets must be even for
    // the last to meet the first.
    const tall = [height * 0.94, height * 1.06]
    const [a, b] = [spot(sheet, foot, 0), spot(sheet + 1, foot, 0)]
    const [c, d] = [spot(sheet + 1, rim, tall[(sheet + 1) % 2]!), spot(sheet, rim, tall[sheet % 2]!)]
    const tip = spot(sheet + 0.5, [rim[0] * 1.07, rim[1] * 1.09], rise)
    sculpture.face(paints.page, a, b, c, tip, d)
    if (!fine) continue
    // The side from b to c is left out because the next sheet draws it as its own a to d.
    for (const [from, to] of [
      [a, d],
      [d, tip],
      [tip, c],
    ] as const)
      edge(sculpture, from, to)
  }
}

/** A slender white bar, as wide seen from any side. */
function edge(sculpture: Sculpture, from: Spot, to: Spot) {
  const size = 0.09
  // Two flat strips, each 0.18 wide and crossed at right angles, take the place of a solid bar.
  for (const [x, y] of [
    [size, 0],
    [0, size],
  ] as const) {
    sculpture.face(
      paints.pageEdge,
      [from[0] - x, from[1] - y, from[2]],
      [from[0] + x, from[1] + y, from[2]],
      [to[0] + x, to[1] + y, to[2]],
      [to[0] - x, to[1] - y, to[2]],
    )
  }
}

function skylight(sculpture: Sculpture, [x, y]: Point, height: number) {
  const disc = Array.from({ length: 32 }, (_, index): Point => {
    const angle = (index / 32) * Math.PI * 2
    return [x + Math.cos(angle) * 4, y + Math.sin(angle) * 4]
  })
  sculpture.level(paints.skylight, { outer: disc, holes: [] }, height)
}
