/*
 * Turns the land height function into one smooth, coloured mesh for a chosen level of detail, from
 * 0 to 2. A square grid is walked cell by cell; cells with no corner above 0.3 are dropped, and
 * the rest ask corner for the numbers of their vertices. Such a number indexes both spots and
 * shades, so the two lists must grow together.
 */
import { landHeight } from '../plan/hills'
import type { Point } from '../plan/shapes'
import { createSculpture, type Spot } from './faces'
import { linearColor, type ModelNode } from './glb'
import { paints } from './materials'

const [west, south, east, north] = [-1012, -704, 968, 1936]
const colours = ['#8fb066', '#78a065', '#6c9a76'].map((hex) => linearColor(hex) as Spot)

/** Soft slopes round the north of the campus, bluer toward their tops. */
export function hillNodes(lod: number): ModelNode[] {
  const step = [26, 34, 80][lod]!
  const sculpture = createSculpture()
  const numbers = new Map<string, number>()
  const spots: [Spot, Spot][] = []
  const shades: Spot[] = []
  const triangles: number[] = []

  // Neighbouring cells share corners, so a position is sampled once and its number reused.
  function corner(x: number, y: number) {
    const key = `${x},${y}`
    const known = numbers.get(key)
    if (known !== undefined) return known
    const height = (dx: number, dy: number) => landHeight([x + dx, y + dy] as Point)
    const up = height(0, 0)
    // Height differences over 16 units in x and y, with 16 as the upward part, form the normal;
    // level ground gives 0, 0, 1.
    const slope: Spot = [height(-8, 0) - height(8, 0), height(0, -8) - height(0, 8), 16]
    const length = Math.hypot(...slope)
    const normal = slope.map((value) => value / length) as Spot
    // A height of 55 gives share 1, the middle colour, and 82.5 gives 1.5, halfway to the last.
    // The cap at 1.99 keeps the upper index within the three colours.
    const share = Math.min(1.99, (up / 110) * 2)
    const [from, to] = [colours[Math.floor(share)]!, colours[Math.floor(share) + 1]!]
    const patch = 0.94 + 0.09 * Math.sin(x / 31) * Math.sin(y / 37 + x / 90)
    spots.push([[x, y, up > 0 ? up - 0.2 : -2.5], normal])
    shades.push(
      from.map((value, channel) =>
        Math.min(1, (value + (to[channel]! - value) * (share % 1)) * patch),
      ) as Spot,
    )
    numbers.set(key, spots.length - 1)
    return spots.length - 1
  }

  for (let x = west; x < east; x += step) {
    for (let y = south; y < north; y += step) {
      const edges: Point[] = [
        [x, y],
        [x + step, y],
        [x + step, y + step],
        [x, y + step],
      ]
      if (!edges.some((at) => landHeight(at) > 0.3)) continue
      const [a, b, c, d] = edges.map(([cornerX, cornerY]) => corner(cornerX, cornerY)) as [
        number,
        number,
        number,
        number,
      ]
      triangles.push(a, b, c, a, c, d)
    }
  }
  sculpture.soft(paints.hills, spots, triangles, shades)
  return [{ name: 'Hills', extras: { kind: 'surface', lod }, surfaces: sculpture.surfaces }]
}
