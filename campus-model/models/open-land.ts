import { distanceTo, inside, strip } from '../plan/curves'
import { campusGround } from '../plan/grounds'
import { landHeight, soften } from '../plan/hills'
import { belt, highways } from '../plan/region'
import type { Point } from '../plan/shapes'
import { createSculpture, type Sculpture, type Shade, type Spot } from './faces'
import { linearColor, type ModelNode } from './glb'
import { paints } from './materials'

/** The map gives all grass and all asphalt one dark colour; what it is multiplied by makes that of the drawings. */
const shadeOn = (colourOfTheMap: string) => (hex: string) =>
  linearColor(hex).map((value, channel) => value / linearColor(colourOfTheMap)[channel]!) as unknown as Shade

export const grassShade = shadeOn('#58654b')
export const asphaltShade = shadeOn('#505b60')

const [west, south, east, north] = [-1100, -1200, 1060, 2000]

/** Rougher grass around the campus and between the hills. It fades into the flat land of the map, which is green there. */
export function openLand(lod: number): ModelNode {
  const step = lod === 2 ? 110 : 50
  const sculpture = createSculpture()
  const wild = grassShade('#93b079')
  const numbers = new Map<string, number>()
  const spots: [Spot, Spot][] = []
  const shades: Shade[] = []
  const triangles: number[] = []

  const awayFrom = (at: Point) => (inside(at, campusGround) ? 0 : distanceTo(at, campusGround))
  const toTown = (at: Point) => (inside(at, belt) ? soften(distanceTo(at, belt), 0, 100) : 0)
  const leftAt = (at: Point) => Math.max(Math.min(1 - soften(awayFrom(at), 60, 240), toTown(at)), byHills(at))

  function corner(at: Point) {
    const key = at.join()
    const known = numbers.get(key)
    if (known !== undefined) return known
    spots.push([
      [...at, inside(at, campusGround) ? -0.2 : 0.035], // below the lawns, or it would shine through far away
      [0, 0, 1],
    ])
    shades.push([...(wild.slice(0, 3) as Spot), leftAt(at)])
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
      if (edges.every((at) => inside(at, campusGround) && distanceTo(at, campusGround) > step)) continue
      if (edges.every((at) => leftAt(at) === 0)) continue
      const [a, b, c, d] = edges.map(corner) as [number, number, number, number]
      triangles.push(a, b, c, a, c, d)
    }
  }
  sculpture.soft(paints.meadow, spots, triangles, shades)
  return { name: 'Open land', extras: { kind: 'surface', lod }, surfaces: sculpture.surfaces }
}

/** How much of the land around a place is hill. */
function byHills([x, y]: Point) {
  const around: Point[] = [0, 1, 2, 3, 4, 5, 6, 7].map((turn) => [
    x + 70 * Math.cos((turn * Math.PI) / 4),
    y + 70 * Math.sin((turn * Math.PI) / 4),
  ])
  return around.filter((at) => landHeight(at) > 0.3).length / around.length
}

/** The roads of the town come up to the gates over that grass. */
export function publicRoads(ground: Sculpture) {
  for (const { line, width } of highways) {
    const [start] = line
    if (!start || (!inside(start, campusGround) && distanceTo(start, campusGround) > 20)) continue
    const near = line.filter((at) => inside(at, campusGround) || distanceTo(at, campusGround) < 260)
    ground.level(paints.gravel, strip(near, width), 0.07)
  }
}
