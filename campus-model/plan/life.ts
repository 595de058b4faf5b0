import { chance } from './chance'
import { along, route } from './curves'
import { roads, surfaces } from './grounds'
import type { Point } from './shapes'

/** Round stone tubs with a tree, on the squares by the lake. */
export const treeTubs: Point[] = route(
  '268,-418 286,-418 318,-418 336,-418 142,-414 186,-414 142,-430 186,-430',
)

/** Tables under parasols: by the coffee house, the library and the canteens. */
export const parasols: Point[] = route(`
      206,-443 212,-446 218,-443 224,-446 262,-430 267,-433 272,-430 522,-658 530,-660 538,-658
      62,586 70,584 78,586 -222,556 -208,556
    `)

/** Squares of still water that mirror what stands behind them. */
export const basins: { at: Point; width: number; depth: number }[] = [
  { at: [302, -430], width: 34, depth: 6 },
  { at: [86, 444], width: 26, depth: 5 },
]

/** People on their way along paths and across squares, some of them in pairs. */
export const walkers = (() => {
  const random = chance('walkers')
  const found: { at: Point; turn: number }[] = []
  const walks = surfaces.filter(
    ({ kind, area }) => kind === 'path' && area.outer.length > 8 && !area.holes.length,
  )
  for (const { area } of walks) {
    const half = area.outer.length / 2
    const [right, left] = [area.outer.slice(0, half), area.outer.slice(half).reverse()]
    const middle = right.map(([x, y], index): Point => [(x + left[index]![0]) / 2, (y + left[index]![1]) / 2])
    for (const { at, turn } of along(middle, 46, random() * 40)) {
      if (
        random() < 0.35 ||
        roads.some(({ line }) => line.some(([x, y]) => Math.hypot(x - at[0], y - at[1]) < 9))
      )
        continue
      found.push({ at, turn: turn + (random() < 0.5 ? 180 : 0) })
      if (random() < 0.5) found.push({ at: [at[0] + 0.7, at[1] + 0.3], turn: turn + 4 })
    }
  }
  for (const { area } of surfaces.filter(({ kind }) => kind === 'paving')) {
    const [xs, ys] = [area.outer.map(([x]) => x), area.outer.map(([, y]) => y)]
    const between = (values: number[]) =>
      Math.min(...values) + (0.1 + random() * 0.8) * (Math.max(...values) - Math.min(...values))
    for (let person = 0; person < 9; person++)
      found.push({ at: [between(xs), between(ys)], turn: random() * 360 })
  }
  return found
})()
