/*
 * Builds a flat-roofed house from its outline. Each edge of the outer ring and of every courtyard
 * gets one band of windows per storey, stacked from the ground, with a plain strip and a coloured
 * edge closing the wall above. The roof, plant rooms and canopy follow once the walls stand. The
 * view decides how much is drawn: far walls carry one flat strip of panes, while near ones get
 * recessed glass, reveals, a canopy and dark inner walls. All faces go into the one sculpture that
 * is passed down, so nothing is returned.
 */
import { campusLandmarks } from '../../../contracts/campus-landmarks'
import type { Building } from '../../plan/campus'
import { blocksOf, outlineOf, type Point } from '../../plan/shapes'
import { alongWall } from '../facades'
import type { Sculpture, View } from '../faces'
import { type Material, paints } from '../materials'
import { flatRoof, inset } from '../roofs'
import { frontDoor } from './stone'

const pier = 0.55
const recess = 0.35

/** Bands of windows between pale floors, under a flat roof with plant rooms and, on some houses, solar panels. */
export function teachingHouse(sculpture: Sculpture, house: Building, view: View) {
  const area = outlineOf(house.shape)
  const count = house.levels ?? 2
  // The top 1.3 is kept free of windows. A height of 16.3 with three levels gives storeys of 5,
  // and the bands end at 15.
  const storey = (house.height - 1.3) / count
  // The cast widens the element type, so that includes accepts the id of any house.
  const high = (campusLandmarks.paleEdges as string[]).includes(house.id)
  const wall = high && view !== 'far' ? paints.paintedWall : house.key === 'T2' ? paints.ochre : paints.stone
  const glass = high ? paints.observedBand : paints.band // the two look different, so a house has one of them

  for (const ring of [area.outer, ...area.holes]) {
    ring.forEach((from, index) => {
      // The remainder joins the last corner to the first, which closes the ring.
      const to = ring[(index + 1) % ring.length]!
      for (let floor = 0; floor < count; floor++) {
        bandOfWindows(sculpture, { from, to, floor: floor * storey, storey, wall, glass, view })
      }
      const crown = count * storey
      // The pale edge must not start below 20, which the model test checks. With a height of 21
      // the bands end at 19.7, plain wall fills up to 20.05 and the pale edge takes the rest.
      // Other houses start their trim right at the crown.
      const edge = high ? Math.max(20.05, crown) : crown
      sculpture.wall(wall, from, to, crown, edge)
      sculpture.wall(high ? paints.paleEdge : paints.trim, from, to, edge, house.height)
    })
    if (view === 'near') sculpture.walls(paints.interior, inset(ring, 1.6), 0, house.height - 1.4)
  }
  flatRoof(sculpture, area, house.height)
  roofPlant(sculpture, house, view === 'near')
  if (view === 'near') canopy(sculpture, frontDoor(area.outer))
}

interface Band {
  from: Point
  to: Point
  floor: number
  storey: number
  wall: Material
  glass: Material
  view: View
}

/** One storey of one wall: windows side by side between piers, as long as the wall. */
function bandOfWindows(sculpture: Sculpture, { from, to, floor, storey, wall, glass, view }: Band) {
  const { length, at, pane } = alongWall(sculpture, from, to)
  // Glass fills the storey from 30 to 86 percent of its height: in a storey of 5 above ground,
  // from 1.5 to 4.3.
  const [sill, head] = [floor + storey * 0.3, floor + storey * 0.86]

  // A wall shorter than 3.4 stays blank in every view. A longer one seen from afar gets this same
  // full pane first, and then a row of windows.
  if (length < 3.4 || view === 'far') pane(wall, 0, length, floor, floor + storey)
  if (length < 3.4) return
  // The negative depth is opposite in sign to the recess, so the strip stands just before the wall
  // and does not share its plane.
  if (view === 'far') return pane(paints.distantPanes, 0.9, length - 0.9, sill, head, -0.05)

  // Fields are stretched to fill the wall exactly. For a length of 31.2, 30 / 7.4 rounds to 4
  // fields of 7.5 each. The lower bound of 1 avoids a division by zero on short walls.
  const fields = Math.max(1, Math.round((length - 1.2) / 7.4))
  const field = (length - 1.2) / fields
  pane(wall, 0, length, floor, sill)
  pane(wall, 0, length, head, floor + storey)
  pane(wall, 0, 0.6 + pier / 2, sill, head)
  pane(wall, length - 0.6 - pier / 2, length, sill, head)
  for (let index = 0; index < fields; index++) {
    const [left, right] = [0.6 + field * index + pier / 2, 0.6 + field * (index + 1) - pier / 2]
    // The first field needs no pier here, because the end pier above already reaches its left
    // side, at 0.6 + 0.275 = 0.875.
    if (index) pane(wall, left - pier, left, sill, head)
    pane(glass, left, right, sill, head, view === 'near' ? recess : 0)
    if (view !== 'near') continue
    sculpture.face(
      paints.trim,
      at(left, sill),
      at(right, sill),
      at(right, sill, recess),
      at(left, sill, recess),
    )
    sculpture.face(wall, at(right, sill), at(right, head), at(right, head, recess), at(right, sill, recess))
    sculpture.face(wall, at(left, head), at(left, sill), at(left, sill, recess), at(left, head, recess))
    if (glass === paints.observedBand) continue // the map adds the bars of these by itself
    // The count is of panes, so one bar fewer is drawn. Glass 6.95 wide gives 5 panes and 4 bars,
    // set 0.06 before the recessed glass.
    const bars = Math.max(1, Math.round((right - left) / 1.5))
    for (let bar = 1; bar < bars; bar++) {
      const middle = left + ((right - left) * bar) / bars
      pane(paints.bar, middle - 0.04, middle + 0.04, sill, head, recess - 0.06)
    }
  }
}

/** Plant rooms and, where the sun is best, panels; only on blocks wide enough to stand on. */
function roofPlant(sculpture: Sculpture, house: Building, fine: boolean) {
  // A shape without wings yields no blocks, and so gets nothing on its roof.
  const blocks = 'wings' in house.shape ? blocksOf(house.shape.wings) : []
  const roof = house.height - 0.9
  const solar = ['T4', 'T7', 'T2', 'library-north'].includes(house.key)
  blocks.forEach(([x, y, width, depth], index) => {
    if (Math.min(width, depth) < 9) return
    const [middleX, middleY] = [x + width / 2, y + depth / 2]
    // The place in the full list counts, including blocks too narrow to use: 0, 3 and 6 get a
    // plant room, and the others may get panels.
    if (index % 3 === 0) {
      sculpture.box(
        paints.stone,
        [middleX - 3, middleY - 2.4, roof],
        [middleX + 3, middleY + 2.4, roof + 2.7],
      )
      if (fine) {
        sculpture.box(
          paints.equipment,
          [middleX + 4, middleY - 1, roof],
          [middleX + 5.6, middleY + 1, roof + 1.3],
        )
        sculpture.box(
          paints.equipment,
          [middleX - 5.8, middleY - 1, roof],
          [middleX - 4.2, middleY + 1, roof + 1.3],
        )
      }
    } else if (solar && Math.max(width, depth) > 12) {
      const top = roof + 0.5
      const [left, right, front, back] = [x + 1.6, x + width - 1.6, y + 1.6, y + depth - 1.6]
      sculpture.face(
        paints.solar,
        [left, front, top],
        [right, front, top],
        [right, back, top],
        [left, back, top],
      )
    }
  })
}

/**
 * The door lies on a wall that faces lower y, so the roof reaches 3.4 out from it and 0.2 back
 * into the wall.
 */
function canopy(sculpture: Sculpture, [x, y]: Point) {
  sculpture.box(paints.trim, [x - 4, y - 3.4, 3], [x + 4, y + 0.2, 3.3], true)
  for (const side of [-3.6, 3.6])
    sculpture.box(paints.bar, [x + side - 0.1, y - 3.2, 0], [x + side + 0.1, y - 3, 3])
  sculpture.box(paints.door, [x - 1.8, y - 0.08, 0.1], [x + 1.8, y + 0.1, 2.7])
  sculpture.box(paints.base, [x - 4, y - 3.4, 0], [x + 4, y, 0.14])
}
