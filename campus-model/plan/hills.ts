import { chance } from './chance'
import { distanceTo, inside } from './curves'
import { campusGround } from './grounds'
import { belt, highways, river } from './region'
import type { Point } from './shapes'

/** Rounded tops: middle, reach from east to west and from south to north, and height. */
const tops: [at: Point, wide: number, deep: number, height: number][] = [
  [[-560, 1600], 250, 150, 118],
  [[-420, 1500], 150, 90, 62],
  [[150, 1600], 190, 120, 84],
  [[420, 1660], 220, 140, 108],
  [[-30, 1700], 120, 90, 58],
  [[620, 1240], 120, 200, 70],
  [[650, 860], 110, 170, 48],
  [[640, 420], 110, 190, 54],
  [[-620, 900], 110, 190, 64],
  [[-650, 480], 90, 190, 46],
  [[-680, -330], 80, 190, 40],
]

/** From 0 to 1 between two values, without a kink. */
export const soften = (value: number, from: number, to: number) => {
  const share = Math.max(0, Math.min(1, (value - from) / (to - from)))
  return share * share * (3 - 2 * share)
}

/** How high the land lies: flat on the campus, along roads and by the river. */
export function landHeight(at: Point) {
  const [x, y] = at
  const sum = tops.reduce((height, [[middleX, middleY], wide, deep, top]) => {
    const distance = ((x - middleX) / wide) ** 2 + ((y - middleY) / deep) ** 2
    return height + top * Math.exp(-distance * 1.6)
  }, 0)
  if (sum < 3 || inside(at, campusGround)) return 0
  const ridges = 1 + 0.16 * Math.sin(x / 47 + Math.sin(y / 83)) * Math.sin(y / 59 + 1)
  const roads = Math.min(...highways.map(({ line, width }) => distanceTo(at, line, false) - width / 2))
  const kept =
    soften(distanceTo(at, campusGround), 12, 150) *
    soften(roads, 12, 90) *
    soften(distanceTo(at, river, false), 40, 160)
  return Math.max(0, (sum - 3) * ridges * kept)
}

const isWild = (at: Point) => {
  const thicket = Math.sin(at[0] / 57 + 1) + Math.sin(at[1] / 49 + at[0] / 130)
  const open = inside(at, belt) && !inside(at, campusGround) && distanceTo(at, campusGround) > 8
  return thicket > 0.5 && open && highways.every(({ line, width }) => distanceTo(at, line, false) > width)
}

/** Trees on the slopes and in the thickets between them and the campus. */
export const wildTrees = (() => {
  const random = chance('wild trees')
  const found: { at: Point; up: number; height: number; light: number }[] = []
  for (let attempt = 0; attempt < 7000 && found.length < 1700; attempt++) {
    const at: Point = [-1000 + random() * 1900, -1000 + random() * 2900]
    const up = landHeight(at)
    if (up > 2.5 || isWild(at)) found.push({ at, up, height: 9 + random() * 8, light: random() })
  }
  return found
})()
