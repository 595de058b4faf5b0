import { type Plan, plans } from './buildings'
import { recordNumber } from './chance'
import { area, outlineOf, type Point, type Polygon, place } from './shapes'

export interface Building extends Plan {
  id: string
  /** The name in the survey: as on the sign, or the digits of the house's id. */
  title: string
  outline: Polygon
  /** What is drawn, which is flat where the height is unknown. */
  drawnHeight: number
}

/** The modelled campus: west, south, east and north edge in metres. */
export const campusBounds = [-560, -900, 684, 1408] as const

function settle(plan: Plan): Building {
  const local = outlineOf(plan.shape)
  const move = (point: Point) => place(point, plan.at, plan.turn ?? 0)
  const outline = { outer: local.outer.map(move), holes: local.holes.map((hole) => hole.map(move)) }
  const digits = recordNumber(plan.key)
  return {
    ...plan,
    id: `${outline.holes.length ? 'relation' : 'way'}/${digits}`,
    title: plan.name ?? `未命名建筑 ${digits}`,
    outline,
    drawnHeight: plan.shownHeight ?? plan.height,
  }
}

/** The name that people see. */
export const nameOf = ({ called, title }: Building) => called ?? title

/** Phase 1 first, then by id as text: the order of every list. */
export const buildings = plans.map(settle).sort((a, b) => (a.phase + a.id < b.phase + b.id ? -1 : 1))

export function building(key: string) {
  const found = buildings.find((entry) => entry.key === key)
  if (!found) throw new Error(`No building is planned as ${key}`)
  return found
}

export function centreOf(ring: Point[]): Point {
  const size = area(ring)
  const [x, y] = ring.reduce<Point>(
    ([sumX, sumY], [x, y], index) => {
      const [nextX, nextY] = ring[(index + 1) % ring.length]!
      const share = x * nextY - nextX * y
      return [sumX + (x + nextX) * share, sumY + (y + nextY) * share]
    },
    [0, 0],
  )
  return [x / (6 * size), y / (6 * size)]
}
