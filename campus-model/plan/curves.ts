import { centimetres, type Point, type Polygon, type Ring } from './shapes'

/** Points written as `x,y x,y`, the way a pencil would walk over the plan. */
export const route = (text: string): Ring =>
  text
    .trim()
    .split(/\s+/)
    .map((pair) => pair.split(',').map(Number) as Point)

/** A soft line through all points (Catmull-Rom), with a point about every `step` metres. */
export function smooth(points: Point[], closed = false, step = 7): Ring {
  const at = (index: number) =>
    closed
      ? points[(index + points.length) % points.length]!
      : points[Math.max(0, Math.min(points.length - 1, index))]!
  const line: Ring = []
  const spans = closed ? points.length : points.length - 1
  for (let span = 0; span < spans; span++) {
    const [a, b, c, d] = [at(span - 1), at(span), at(span + 1), at(span + 2)]
    const pieces = Math.max(1, Math.round(Math.hypot(c[0] - b[0], c[1] - b[1]) / step))
    for (let piece = 0; piece < pieces; piece++) {
      const t = piece / pieces
      const blend = (axis: 0 | 1) =>
        centimetres(
          b[axis] +
            ((c[axis] - a[axis]) * t +
              (2 * a[axis] - 5 * b[axis] + 4 * c[axis] - d[axis]) * t * t +
              (3 * b[axis] - a[axis] - 3 * c[axis] + d[axis]) * t * t * t) /
              2,
        )
      line.push([blend(0), blend(1)])
    }
  }
  if (!closed) line.push(at(points.length - 1))
  return line
}

/** A soft line through points written as text. */
export const curve = (text: string, closed = false, step = 7) => smooth(route(text), closed, step)

/** The line moved to its left by `distance`; negative moves right. */
export function beside(line: Ring, distance: number, closed = false): Ring {
  return line.map((point, index) => {
    const before = line[index - 1] ?? (closed ? line.at(-1)! : point)
    const after = line[index + 1] ?? (closed ? line[0]! : point)
    const [x, y] = [after[0] - before[0], after[1] - before[1]]
    const length = Math.hypot(x, y) || 1
    return [centimetres(point[0] - (y / length) * distance), centimetres(point[1] + (x / length) * distance)]
  })
}

/** A way along a line. */
export const strip = (line: Ring, width: number): Polygon => ({
  outer: [...beside(line, -width / 2), ...beside(line, width / 2).reverse()],
  holes: [],
})

/** A way round a closed line. */
export const band = (line: Ring, from: number, to: number): Polygon => ({
  outer: beside(line, from, true),
  holes: [beside(line, to, true).reverse()],
})

/** Points along a line at equal distances, each with the direction in which the line runs there. */
export function along(line: Ring, step: number, start = step / 2) {
  const stops: { at: Point; turn: number }[] = []
  let next = start
  let walked = 0
  for (let index = 1; index < line.length; index++) {
    const [from, to] = [line[index - 1]!, line[index]!]
    const length = Math.hypot(to[0] - from[0], to[1] - from[1])
    const turn = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI
    for (; next <= walked + length; next += step) {
      const share = (next - walked) / length
      stops.push({ at: [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share], turn })
    }
    walked += length
  }
  return stops
}

export const lengthOf = (line: Ring) =>
  line.reduce((sum, point, index) => {
    const before = line[index - 1]
    return before ? sum + Math.hypot(point[0] - before[0], point[1] - before[1]) : 0
  }, 0)

/** Whether a point lies inside a ring, by the even-odd rule. */
export function inside([x, y]: Point, ring: Ring) {
  let result = false
  for (let index = 0, last = ring.length - 1; index < ring.length; last = index++) {
    const [[fromX, fromY], [toX, toY]] = [ring[last]!, ring[index]!]
    if (toY > y !== fromY > y && x < toX + ((fromX - toX) * (y - toY)) / (fromY - toY)) result = !result
  }
  return result
}

export function distanceTo([x, y]: Point, ring: Ring, closed = true) {
  let nearest = Number.POSITIVE_INFINITY
  for (let index = closed ? 0 : 1; index < ring.length; index++) {
    const [[ax, ay], [bx, by]] = [ring.at(index - 1)!, ring[index]!]
    const [dx, dy] = [bx - ax, by - ay]
    const share = Math.max(0, Math.min(1, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy || 1)))
    nearest = Math.min(nearest, Math.hypot(x - ax - dx * share, y - ay - dy * share))
  }
  return nearest
}
