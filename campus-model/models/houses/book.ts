import type { Building } from '../../plan/campus.ts'
import { outlineOf, type Point, type Ring } from '../../plan/shapes.ts'
import type { Sculpture, Spot, View } from '../faces.ts'
import { type Material, paints } from '../materials.ts'
import { direction, inset } from '../roofs.ts'

const storeys = 4
const slab = 0.75

/** The library: two leaves of glass that meet at a spine, pale floors between them, and pages of glass on top. */
export function openBookHouse(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const area = outlineOf(house.shape)
  const storey = (house.height - slab) / storeys
  const glass = inset(area.outer, 1.5)
  for (let floor = 0; floor < storeys; floor++) {
    const bottom = floor * storey
    glassWalls(sculpture, glass, bottom + slab, bottom + storey, fine)
    const edge = floor % 2 ? inset(area.outer, 0.5) : area.outer
    slabOf(sculpture, edge, bottom, bottom + slab, paints.libraryFascia)
  }
  slabOf(sculpture, area.outer, house.height - slab, house.height, paints.libraryFascia)
  sculpture.level(paints.flatRoof, { outer: inset(area.outer, 0.4), holes: [] }, house.height + 0.02)
  crown(sculpture, inset(area.outer, 9), house.height, fine)
  pages(sculpture, house.height)
  skylight(sculpture, [30, -0.5], house.height + 3.74)
}

function slabOf(sculpture: Sculpture, ring: Ring, bottom: number, top: number, edge: Material) {
  sculpture.walls(edge, ring, bottom, top)
  sculpture.level(paints.trim, { outer: ring, holes: [] }, top)
  if (bottom > 0) sculpture.level(paints.trim, { outer: ring, holes: [] }, bottom, true)
}

/** Upright panes as wide as a wall, with thin bars, and here and there a warm wooden panel. */
function glassWalls(sculpture: Sculpture, ring: Ring, bottom: number, top: number, fine: boolean) {
  ring.forEach((from, index) => {
    const to = ring[(index + 1) % ring.length]!
    sculpture.wall(paints.libraryGlass, from, to, bottom, top)
    if (!fine) return
    const [x, y] = direction(from, to)
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    const at = (along: number): Point => [from[0] + x * along + y * 0.06, from[1] + y * along - x * 0.06]
    const bars = Math.round(length / 3.2)
    for (let bar = 0; bar <= bars; bar++) {
      const middle = Math.min(length - 0.08, Math.max(0.08, (length * bar) / bars))
      sculpture.wall(paints.libraryBar, at(middle - 0.07), at(middle + 0.07), bottom, top)
      const panel = (bar * 7 + Math.round(bottom * 3) + index * 5) % 9 === 0 && bar < bars
      if (panel)
        sculpture.wall(paints.warmPanel, at(middle + 0.2), at(middle + length / bars - 0.2), bottom, top)
    }
  })
}

/** The reading gallery on the roof. */
function crown(sculpture: Sculpture, ring: Ring, bottom: number, fine: boolean) {
  const top = bottom + 3.4
  ring.forEach((from, index) => {
    const to = ring[(index + 1) % ring.length]!
    sculpture.wall(paints.crownGlass, from, to, bottom, top)
    if (!fine) return
    const [x, y] = direction(from, to)
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    for (let along = 0.1; along < length; along += 3) {
      const at = (distance: number): Point => [
        from[0] + x * distance + y * 0.05,
        from[1] + y * distance - x * 0.05,
      ]
      sculpture.wall(paints.crownBar, at(along), at(along + 0.1), bottom, top)
    }
  })
  slabOf(sculpture, inset(ring, -0.6), top, top + 0.3, paints.trim)
}

/** Sheets of glass that stand up from the spine like the pages of an opened book. */
function pages(sculpture: Sculpture, roof: number) {
  const sheets = [-6, -5, -4, -3, -2, -1, 0, 1, 2, 3, 4, 5, 6]
  for (const row of [0, 1]) {
    for (const sheet of sheets) {
      const lean = sheet / 6
      const height = 15 - Math.abs(sheet) * 1.15 + ((sheet * sheet + row * 2) % 3) * 0.8
      const [x, y] = [sheet * 3.1 + row * 1.5, row ? 6 : -7.5]
      const outward = row ? 3.2 : -3.2
      const foot = roof + 3.7
      const tip: Spot = [x + lean * 13 + 0.8, y + outward, foot + height]
      const [left, right]: Spot[] = [
        [x - 2.5 + lean * 7, y + outward * 0.5, foot + height * 0.62],
        [x + 2.5 + lean * 8, y + outward * 0.5, foot + height * 0.68],
      ]
      const [footLeft, footRight]: Spot[] = [
        [x - 1.8, y, foot],
        [x + 1.8, y, foot],
      ]
      const page = [footLeft!, footRight!, right!, tip, left!]
      sculpture.face(paints.page, ...page)
      rim(sculpture, [footLeft!, left!, tip, right!, footRight!])
    }
  }
}

/** A pale line along the edges of a page. */
function rim(sculpture: Sculpture, line: Spot[]) {
  for (let index = 1; index < line.length; index++) {
    const [from, to] = [line[index - 1]!, line[index]!]
    const lift = ([x, y, z]: Spot): Spot => [x, y - 0.09, z + 0.06]
    sculpture.face(paints.pageEdge, from, to, lift(to), lift(from))
  }
}

function skylight(sculpture: Sculpture, [x, y]: Point, height: number) {
  const disc = Array.from({ length: 32 }, (_, index): Point => {
    const angle = (index / 32) * Math.PI * 2
    return [x + Math.cos(angle) * 4.2, y + Math.sin(angle) * 4.2]
  })
  sculpture.level(paints.skylight, { outer: disc, holes: [] }, height)
}
