import type { UserActivityReport } from '../../../contracts/usage'

const left = 40
const right = 20
const ground = 208
const height = 170

/** Where everything stands in a drawing of this width: the grid, and the days that were collected. */
export function plotTrend(trend: UserActivityReport['trend'], width: number) {
  const top = 2 * Math.ceil(Math.max(1, ...trend.map(({ users }) => users ?? 0)) / 2)
  const step = (width - left - right) / Math.max(1, trend.length - 1)
  const points = trend.map(({ date, users }, day) =>
    users === null ? null : { date, users, x: left + day * step, y: ground - (users * height) / top },
  )
  return {
    grid: [0, 0.5, 1].map((part) => ({ y: ground - part * height, label: Math.ceil(top * part) })),
    /** A new piece begins after each day without a value. */
    pieces: points.reduce<NonNullable<(typeof points)[number]>[][]>((pieces, point, day) => {
      if (point && !points[day - 1]) pieces.push([])
      if (point) pieces.at(-1)!.push(point)
      return pieces
    }, []),
  }
}
