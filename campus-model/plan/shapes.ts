export type Point = [number, number]
export type Ring = Point[]
export interface Polygon {
  outer: Ring
  holes: Ring[]
}
/** Left, bottom, width and depth in metres; a building's front looks south, to negative y. */
export type Wing = [number, number, number, number]

export type Shape =
  | { wings: Wing[] }
  | { radii: [number, number]; corners: number }
  /** A front and a back with as many points each, both from left to right. */
  | { front: Ring; back: Ring }

export const bar = (width: number, depth: number): Shape => ({
  wings: [[-width / 2, -depth / 2, width, depth]],
})

/** A long house with a porch in the middle and, when `ends` is set, pavilions that step out at both ends. */
export function house(width: number, depth: number, porch = 12, ends = 0): Shape {
  const [left, bottom] = [-width / 2, -depth / 2]
  const wings: Wing[] = [[left, bottom, width, depth]]
  if (porch) wings.push([-porch / 2, bottom - 3.6, porch, depth + 3.6])
  if (ends) {
    wings.push([left - 1.2, bottom - 2.4, ends, depth + 4.8])
    wings.push([-left + 1.2 - ends, bottom - 2.4, ends, depth + 4.8])
  }
  return { wings }
}

/** Four wings round a courtyard; the front one carries a porch when `porch` is set. */
export function courtyard(width: number, depth: number, thick: number, porch = 0): Shape {
  const [left, bottom] = [-width / 2, -depth / 2]
  const wings: Wing[] = [
    [left, bottom, width, thick],
    [left, -bottom - thick, width, thick],
    [left, bottom, thick, depth],
    [-left - thick, bottom, thick, depth],
  ]
  if (porch) wings.push([-porch / 2, bottom - 3.6, porch, thick + 3.6])
  return { wings }
}

/** A wing along the north with `teeth` that reach south; two of them make a U, one a T. */
export function comb(width: number, depth: number, thick: number, teeth: number): Shape {
  const [left, bottom] = [-width / 2, -depth / 2]
  const wings: Wing[] = [[left, -bottom - thick, width, thick]]
  const step = teeth > 1 ? (width - thick) / (teeth - 1) : 0
  for (let tooth = 0; tooth < teeth; tooth++) {
    const x = teeth > 1 ? left + step * tooth : -thick / 2
    wings.push([x, bottom, thick, depth])
  }
  return { wings }
}

export function corner(width: number, depth: number, thick: number): Shape {
  const [left, bottom] = [-width / 2, -depth / 2]
  return {
    wings: [
      [left, -bottom - thick, width, thick],
      [left, bottom, thick, depth],
    ],
  }
}

export function aitch(width: number, depth: number, thick: number): Shape {
  const [left, bottom] = [-width / 2, -depth / 2]
  return {
    wings: [
      [left, bottom, thick, depth],
      [-left - thick, bottom, thick, depth],
      [left, -thick / 2, width, thick],
    ],
  }
}

export const round = (width: number, depth: number, corners: number): Shape => ({
  radii: [width / 2, depth / 2],
  corners,
})

/** A long house bent along an arc, open to the south. */
export function crescent(radius: number, thick: number, degrees: number, steps: number): Shape {
  const arc = (distance: number) =>
    Array.from({ length: steps + 1 }, (_, step): Point => {
      const angle = ((90 + degrees * (0.5 - step / steps)) * Math.PI) / 180
      return [Math.cos(angle) * distance, Math.sin(angle) * distance - radius]
    })
  return { front: arc(radius - thick / 2), back: arc(radius + thick / 2) }
}

/** Two leaves that meet at a spine, which lies `fold` metres further back than the corners. */
export const openBook = (width: number, depth: number, fold: number): Shape => ({
  front: [
    [-width / 2, -depth / 2 - fold / 2],
    [0, -depth / 2 + fold / 2],
    [width / 2, -depth / 2 - fold / 2],
  ],
  back: [
    [-width / 2, depth / 2 - fold / 2],
    [0, depth / 2 + fold / 2],
    [width / 2, depth / 2 - fold / 2],
  ],
})

/** The outline round wings that touch or overlap, and the courtyards between them. */
export function outlineOf(shape: Shape): Polygon {
  if ('front' in shape) return { outer: [...shape.front, ...shape.back.toReversed()], holes: [] }
  if ('radii' in shape) {
    const [x, y] = shape.radii
    const outer = Array.from({ length: shape.corners }, (_, index): Point => {
      const angle = ((index + 0.5) / shape.corners) * Math.PI * 2
      return [Math.cos(angle) * x, Math.sin(angle) * y]
    })
    return { outer, holes: [] }
  }
  const rings = trace(shape.wings)
  const outer = rings.find((ring) => area(ring) > 0)!
  return { outer, holes: rings.filter((ring) => ring !== outer) }
}

export const area = (ring: Ring) =>
  ring.reduce((sum, [x, y], index) => {
    const [nextX, nextY] = ring[(index + 1) % ring.length]!
    return sum + (x * nextY - nextX * y) / 2
  }, 0)

/** The cells between all wing edges, and whether a wing covers them. */
function cellsOf(wings: Wing[]) {
  const lines = (values: number[]) =>
    [...new Set(values.map((value) => Math.round(value * 1000) / 1000))].sort((a, b) => a - b)
  const xs = lines(wings.flatMap(([x, , width]) => [x, x + width]))
  const ys = lines(wings.flatMap(([, y, , depth]) => [y, y + depth]))
  const covered = (column: number, row: number) => {
    if (column < 0 || row < 0 || column >= xs.length - 1 || row >= ys.length - 1) return false
    const x = (xs[column]! + xs[column + 1]!) / 2
    const y = (ys[row]! + ys[row + 1]!) / 2
    return wings.some(([left, bottom, w, d]) => x > left && x < left + w && y > bottom && y < bottom + d)
  }
  return { xs, ys, covered }
}

/** Walks round the covered cells with the building on the left: outer rings turn left, courtyards right. */
function trace(wings: Wing[]): Ring[] {
  const { xs, ys, covered } = cellsOf(wings)
  const next = new Map<string, Point>()
  const link = (from: Point, to: Point) => next.set(from.join(), to)
  for (let column = 0; column < xs.length - 1; column++) {
    for (let row = 0; row < ys.length - 1; row++) {
      if (!covered(column, row)) continue
      if (!covered(column, row - 1)) link([column, row], [column + 1, row])
      if (!covered(column + 1, row)) link([column + 1, row], [column + 1, row + 1])
      if (!covered(column, row + 1)) link([column + 1, row + 1], [column, row + 1])
      if (!covered(column - 1, row)) link([column, row + 1], [column, row])
    }
  }
  const rings: Ring[] = []
  while (next.size) {
    const ring: Ring = []
    let key = next.keys().next().value!
    while (next.has(key)) {
      const [column, row] = next.get(key)!
      next.delete(key)
      ring.push([xs[column]!, ys[row]!])
      key = [column, row].join()
    }
    rings.push(
      ring.filter((point, index) => isCorner(ring.at(index - 1)!, point, ring[(index + 1) % ring.length]!)),
    )
  }
  return rings
}

const isCorner = (before: Point, point: Point, after: Point) =>
  (point[0] - before[0]) * (after[1] - point[1]) !== (point[1] - before[1]) * (after[0] - point[0])

/** Cuts a house into `count` volumes that cover it without overlap, the way maps record its parts. */
export function partsOf(shape: Shape, count: number): Ring[] {
  if ('radii' in shape) return [outlineOf(shape).outer]
  if ('front' in shape) return slicesOf(shape.front, shape.back, count)
  const pieces = blocksOf(shape.wings)
  while (pieces.length < count) {
    pieces.sort((a, b) => b[2] * b[3] - a[2] * a[3])
    const [x, y, width, depth] = pieces.shift()!
    if (width > depth) pieces.push([x, y, width / 2, depth], [x + width / 2, y, width / 2, depth])
    else pieces.push([x, y, width, depth / 2], [x, y + depth / 2, width, depth / 2])
  }
  return pieces.map(([x, y, width, depth]) => [
    [x, y],
    [x + width, y],
    [x + width, y + depth],
    [x, y + depth],
  ])
}

function slicesOf(front: Ring, back: Ring, count: number): Ring[] {
  const at = (row: Ring, share: number): Point => {
    const position = share * (row.length - 1)
    const index = Math.min(Math.floor(position), row.length - 2)
    const [[fromX, fromY], [toX, toY]] = [row[index]!, row[index + 1]!]
    const rest = position - index
    return [fromX + (toX - fromX) * rest, fromY + (toY - fromY) * rest]
  }
  return Array.from({ length: count }, (_, slice) => {
    const [from, to] = [slice / count, (slice + 1) / count]
    const between = front
      .map((_, index) => index / (front.length - 1))
      .filter((share) => share > from && share < to)
    const shares = [from, ...between, to]
    return [
      ...shares.map((share) => at(front, share)),
      ...shares.toReversed().map((share) => at(back, share)),
    ]
  })
}

/** The fewest upright blocks: covered cells joined along y, then equal neighbours joined along x. */
export function blocksOf(wings: Wing[]): Wing[] {
  const { xs, ys, covered } = cellsOf(wings)
  const blocks: Wing[] = []
  for (let column = 0; column < xs.length - 1; column++) {
    for (let row = 0; row < ys.length - 1; row++) {
      if (!covered(column, row) || covered(column, row - 1)) continue
      let end = row
      while (covered(column, end)) end++
      const [x, width, bottom, depth] = [
        xs[column]!,
        xs[column + 1]! - xs[column]!,
        ys[row]!,
        ys[end]! - ys[row]!,
      ]
      const left = blocks.find(([l, b, w, d]) => l + w === x && b === bottom && d === depth)
      if (left) left[2] += width
      else blocks.push([x, bottom, width, depth])
    }
  }
  return blocks
}

/** Turns by degrees to the left and moves, keeping centimetres. */
export function place([x, y]: Point, [toX, toY]: Point, degrees: number): Point {
  const [sin, cos] = [Math.sin((degrees * Math.PI) / 180), Math.cos((degrees * Math.PI) / 180)]
  return [centimetres(toX + x * cos - y * sin), centimetres(toY + x * sin + y * cos)]
}

export const centimetres = (value: number) => Math.round(value * 100) / 100 + 0
