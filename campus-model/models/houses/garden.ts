/*
 * Models two garden buildings around their own origin. The pavilion is stacked from octagons of
 * different radius: base, posts, lower roof, a short drum and upper roof, with both roofs made by
 * sweptRoof. The gallery is a straight run of fixed length that takes just its height from the
 * house. In both, the large shapes are drawn for any view and the small timber parts for the near
 * one.
 */
import type { Building } from '../../plan/campus'
import type { Point, Ring } from '../../plan/shapes'
import type { Sculpture, Spot, View } from '../faces'
import { paints } from '../materials'

const octagon = (radius: number): Ring =>
  Array.from({ length: 8 }, (_, index): Point => {
    // The half step puts corners at 22.5 degrees, 67.5 degrees and so on, so flat sides face the
    // axes.
    const angle = ((index + 0.5) / 8) * Math.PI * 2
    return [Math.cos(angle) * radius, Math.sin(angle) * radius]
  })

/** Red-brown posts and two roofs whose eaves turn up. */
export function pavilion(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const radius = house.shape && 'radii' in house.shape ? house.shape.radii[0] : 5.5
  // With a height of 10 the posts end at 4 and the upper roof starts at 6.2.
  const [lower, upper] = [house.height * 0.4, house.height * 0.62]
  sculpture.walls(paints.base, octagon(radius), -0.6, 0.55)
  sculpture.level(paints.trim, { outer: octagon(radius), holes: [] }, 0.55)
  for (const [x, y] of octagon(radius - 0.7)) {
    sculpture.box(paints.post, [x - 0.17, y - 0.17, 0.55], [x + 0.17, y + 0.17, lower])
  }
  if (fine) {
    for (const height of [0.95, 1.35]) rail(sculpture, octagon(radius - 0.7), height)
    // The same helper makes a deeper beam under the lower eaves, 0.4 high and ending 0.1 below the
    // post tops.
    rail(sculpture, octagon(radius - 0.7), lower - 0.5, 0.4)
  }
  sweptRoof(sculpture, radius + 1.2, radius * 0.52, lower, upper - 0.9)
  // The drum starts 0.3 below the upper edge of the lower roof, so no gap shows between them.
  sculpture.walls(paints.post, octagon(radius * 0.5), upper - 1.2, upper)
  sweptRoof(sculpture, radius * 0.82, 0.1, upper, house.height)
}

function rail(sculpture: Sculpture, ring: Ring, height: number, size = 0.09) {
  // Walls face one way, so the ring is drawn again in reverse to show the rail from inside the
  // pavilion.
  sculpture.walls(paints.post, ring, height, height + size)
  sculpture.walls(paints.post, ring.toReversed(), height, height + size)
}

/** Steep near the top, nearly flat at the eaves, with the corners lifted. */
function sweptRoof(sculpture: Sculpture, eaves: number, crown: number, low: number, high: number) {
  // The power keeps the outer part low: at share 0.34 the roof has gained about 16 percent of its
  // rise, at 0.68 about 52 percent. The rings have 16 points in the same order, corner then middle
  // of side, so they can be joined index by index.
  const rings = [0, 0.34, 0.68, 1].map((share): Spot[] => {
    const radius = eaves + (crown - eaves) * share
    const height = low + (high - low) * share ** 1.7
    return octagon(radius).flatMap(([x, y], index, all): Spot[] => {
      const [nextX, nextY] = all[(index + 1) % 8]!
      // Just the corners get this lift, 0.45 at the eaves and fading to 0 at the top.
      const lift = (1 - share) ** 2 * 0.45
      return [
        [x, y, height + lift],
        [(x + nextX) / 2, (y + nextY) / 2, height],
      ]
    })
  })
  for (let level = 1; level < rings.length; level++) {
    const [lower, upper] = [rings[level - 1]!, rings[level]!]
    lower.forEach((from, index) => {
      const next = (index + 1) % lower.length
      // A lifted corner takes the four points out of one plane, so the patch is split into two
      // triangles.
      sculpture.face(paints.tiles, from, lower[next]!, upper[next]!)
      sculpture.face(paints.tiles, from, upper[next]!, upper[index]!)
    })
  }
  sculpture.face(paints.eaves, ...rings[0]!.toReversed())
}

/** The bicycle gallery: a long roof on timber posts before a white wall with round-headed windows. */
export function bicycleGallery(sculpture: Sculpture, house: Building, view: View) {
  const fine = view === 'near'
  const half = 48
  const [front, back] = [-2.7, 2.7]
  sculpture.box(paints.plaster, [-half, back - 0.3, 0], [half, back, 3])
  const eaves = house.height - 1.7
  sculpture.face(
    paints.tiles,
    [-half - 0.6, front - 0.9, eaves],
    [half + 0.6, front - 0.9, eaves],
    [half + 0.6, 0.6, house.height],
    [-half - 0.6, 0.6, house.height],
  )
  // The ridge lies at y 0.6 rather than midway, and the back eaves are 0.4 higher than the front
  // ones.
  sculpture.face(
    paints.tiles,
    [half + 0.6, back + 0.8, eaves + 0.4],
    [-half - 0.6, back + 0.8, eaves + 0.4],
    [-half - 0.6, 0.6, house.height],
    [half + 0.6, 0.6, house.height],
  )
  // This lining runs in the opposite order to the tiles so that it faces down, and hangs slightly
  // below them to stay apart.
  sculpture.face(
    paints.eaves,
    [half + 0.6, front - 0.9, eaves - 0.05],
    [-half - 0.6, front - 0.9, eaves - 0.05],
    [-half - 0.6, 0.6, house.height - 0.2],
    [half + 0.6, 0.6, house.height - 0.2],
  )
  sculpture.face(
    paints.eaves,
    [-half - 0.6, back + 0.8, eaves + 0.35],
    [half + 0.6, back + 0.8, eaves + 0.35],
    [half + 0.6, 0.6, house.height - 0.2],
    [-half - 0.6, 0.6, house.height - 0.2],
  )
  sculpture.wall(
    paints.tiles,
    [-half - 0.6, front - 0.92],
    [half + 0.6, front - 0.92],
    eaves - 0.25,
    eaves + 0.02,
  )
  if (!fine) return
  for (let x = -half + 1; x < half; x += 4) {
    // The post tops end between lining and tiles, which lie about 0.28 and 0.36 above the eaves
    // height at this distance.
    sculpture.box(paints.timber, [x - 0.13, front - 0.13, 0], [x + 0.13, front + 0.13, eaves + 0.3])
    sculpture.box(
      paints.timber,
      [x - 0.09, front - 0.8, eaves - 0.06],
      [x + 0.09, back - 0.3, eaves + 0.14],
      true,
    )
  }
  sculpture.box(paints.timber, [-half, front - 0.12, eaves - 0.2], [half, front + 0.12, eaves + 0.02], true)
  // Starting 2 after the first post sets the windows midway between posts.
  for (let x = -half + 3; x < half - 1; x += 4) {
    const arch = Array.from({ length: 9 }, (_, index): Spot => {
      const angle = (index / 8) * Math.PI
      // The arc runs from right to left because it continues the outline after the two sill
      // points, and lies 0.03 before the wall.
      return [x + Math.cos(angle) * 0.8, back - 0.33, 1.75 + Math.sin(angle) * 0.8]
    })
    sculpture.face(paints.hedge, [x - 0.8, back - 0.33, 0.8], [x + 0.8, back - 0.33, 0.8], ...arch)
  }
}
