/*
 * Sets out trees, shrubs, lamps and benches on the campus. Buildings, surfaces and highways are
 * first turned into obstacles, and hasRoom checks a spot against them and against the edge of the
 * campus. plantTrees works from the strictest pattern to the loosest, rows along roads, then the
 * lake shores, then scattered groves, because whoever comes first keeps the spot. Shrubs ask only
 * hasRoom, so they may stand close to a tree; lamps and benches follow their lines without any
 * check.
 */
import { buildings } from './campus'
import { chance } from './chance'
import { along, beside, distanceTo, inside, strip } from './curves'
import { campusGround, footpaths, lakes, promenade, roads, surfaces } from './grounds'
import { highways } from './region'
import type { Point, Ring } from './shapes'

export type TreeKind = 'plane' | 'camphor' | 'willow' | 'cherry' | 'pine' | 'shrub'

export interface Tree {
  kind: TreeKind
  at: Point
  height: number
  turn: number
  /** 0 to 1: how light the leaves are. */
  light: number
}

/**
 * Least and greatest height; a draw of 0.5 makes a plane 13 tall.
 */
const heights: Record<TreeKind, [number, number]> = {
  plane: [11, 15],
  camphor: [8, 12],
  willow: [8, 11],
  cherry: [4.5, 6.5],
  pine: [9, 14],
  shrub: [1.2, 2.2],
}

/**
 * The margin is the distance to keep from the ring, and the box holds west, south, east and north
 * limits for a quick first test.
 */
interface Obstacle {
  ring: Ring
  holes: Ring[]
  margin: number
  box: [number, number, number, number]
}

const obstacle = (ring: Ring, margin: number, holes: Ring[] = []): Obstacle => {
  const [xs, ys] = [ring.map(([x]) => x), ring.map(([, y]) => y)]
  // Widened by the margin, since a spot just outside the ring but too close to it must still get
  // past the quick test.
  const box: Obstacle['box'] = [
    Math.min(...xs) - margin,
    Math.min(...ys) - margin,
    Math.max(...xs) + margin,
    Math.max(...ys) + margin,
  ]
  return { ring, holes, margin, box }
}

const paved = new Set(['water', 'road', 'path', 'paving', 'sport', 'court', 'line'])
/**
 * Buildings get the widest margin, 4.5. Highways are not among the surfaces and have to be added
 * on their own.
 */
const obstacles = [
  ...buildings.map(({ outline }) => obstacle(outline.outer, 4.5)),
  ...surfaces
    .filter(({ kind }) => paved.has(kind))
    .map(({ kind, area }) => obstacle(area.outer, kind === 'water' ? 2 : 1.2, area.holes)),
  ...surfaces
    .filter(({ kind, area }) => kind === 'lawn' && area.outer.length)
    .map(({ area }) => obstacle(area.outer, 1)),
  ...highways.map(({ line, width }) => obstacle(strip(line, width).outer, 2)),
]

/**
 * A spot in a hole is free only if it also keeps the margin from the hole's edge. The cheap box
 * comparison comes first and spares the costly ring tests for obstacles far away.
 */
const hasRoom = (at: Point) =>
  inside(at, campusGround) &&
  distanceTo(at, campusGround) > 4 &&
  !obstacles.some(
    ({ ring, holes, margin, box }) =>
      at[0] > box[0] &&
      at[1] > box[1] &&
      at[0] < box[2] &&
      at[1] < box[3] &&
      ((inside(at, ring) && !holes.some((hole) => inside(at, hole) && distanceTo(at, hole) > margin)) ||
        distanceTo(at, ring) < margin),
  )

function plantTrees(): Tree[] {
  const trees: Tree[] = []
  const random = chance('trees')
  const cells = new Map<string, Point[]>()
  // Rounds down, also below zero: -5 falls into cell -1 and 5 into cell 0.
  const cell = (value: number) => Math.floor(value / 12)

  // Looks at the cell of the spot and the eight around it. That finds every tree within 12, the
  // size of a cell, so no distance passed in may be larger; the largest used is 9.
  function crowded([x, y]: Point, distance: number) {
    for (let column = cell(x) - 1; column <= cell(x) + 1; column++) {
      for (let row = cell(y) - 1; row <= cell(y) + 1; row++) {
        if (cells.get(`${column},${row}`)?.some((other) => Math.hypot(other[0] - x, other[1] - y) < distance))
          return true
      }
    }
    return false
  }

  // A spot that is taken is dropped without a substitute, so the callers' spacings and attempts
  // set only an upper limit.
  function plant(kind: TreeKind, at: Point, distance: number, scale = 1) {
    if (crowded(at, distance) || !hasRoom(at)) return
    const [least, most] = heights[kind]
    trees.push({
      kind,
      at,
      height: (least + random() * (most - least)) * scale,
      turn: random() * 360,
      light: random(),
    })
    const key = `${cell(at[0])},${cell(at[1])}`
    cells.set(key, [...(cells.get(key) ?? []), at])
  }

  // The size is the full spread: stray(5) gives -2.5 to 2.5.
  const stray = (size: number) => (random() - 0.5) * size

  // Rows along the roads, tall enough to meet over them.
  for (const { line, width } of [promenade, ...roads]) {
    // The row stands 4.6 beyond the road's edge. Pavement and margin take up 2.5 + 1.2 = 3.7 of
    // that, so the small stray of 0.3 each way does not cost a tree its place on a straight
    // stretch.
    for (const side of [1, -1]) {
      for (const { at } of along(
        beside(line, side * (width / 2 + 4.6)),
        line === promenade.line ? 15 : 11.5,
      )) {
        plant('plane', [at[0] + stray(0.6), at[1] + stray(0.6)], 7)
      }
    }
  }
  // Willows lean over the lakes, cherries stand behind the path.
  for (const { shore } of lakes) {
    // Repeats the first point, as the side from the last point back to it would otherwise stay
    // bare.
    const closed = [...shore, shore[0]!]
    // Between the water's margin of 2 and the path's margin at 5.8 there is a narrow strip;
    // willows that stray out of it are dropped by hasRoom.
    for (const { at } of along(beside(closed, -4.6), 16)) {
      if (random() < 0.62) plant('willow', [at[0] + stray(5), at[1] + stray(2)], 9)
    }
    for (const { at } of along(beside(closed, -15), 9)) {
      if (random() < 0.55) plant('cherry', [at[0] + stray(3), at[1] + stray(3)], 6)
    }
  }
  // Gardens and woods: thin between the houses, dense toward the edge of the campus.
  const [xs, ys] = [campusGround.map(([x]) => x), campusGround.map(([, y]) => y)]
  const spread = (values: number[]) =>
    Math.min(...values) + random() * (Math.max(...values) - Math.min(...values))
  // Counts attempts, not trees. Spots are drawn from the box around the campus, so some fall
  // outside and are skipped.
  for (let attempt = 0; attempt < 12500; attempt++) {
    const at: Point = [spread(xs), spread(ys)]
    if (!inside(at, campusGround)) continue
    // Measured to the point each building is placed at, not to its walls.
    const nearHouse = Math.min(...buildings.map(({ at: [x, y] }) => Math.hypot(x - at[0], y - at[1])))
    // Sines within sines give a value from -2 to 2 that changes slowly, so trees gather in
    // irregular patches.
    const grove =
      Math.sin(at[0] / 43 + Math.sin(at[1] / 61) * 2) + Math.sin(at[1] / 37 - Math.cos(at[0] / 71) * 2)
    // With a grove value of 0, a spot 140 from the nearest house is kept and one at 100 is
    // skipped.
    if (grove < (nearHouse > 130 ? -0.9 : 0.25)) continue
    // Farther than 110 from a house, 40 in 100 are pines, about 7 cherries and 53 camphors; nearer
    // there are no pines.
    const kind = nearHouse > 110 && random() < 0.4 ? 'pine' : random() < 0.12 ? 'cherry' : 'camphor'
    plant(kind, at, nearHouse > 110 ? 7.5 : 8.5)
  }
  return trees
}

export const trees = plantTrees()

/** Round bushes in small groups beside the footpaths. */
export const shrubs = (() => {
  const random = chance('shrubs')
  const found: Tree[] = []
  for (const { line, width } of footpaths) {
    for (const side of [1, -1]) {
      for (const { at } of along(beside(line, side * (width / 2 + 2.4)), 26, random() * 26)) {
        // A quarter of the places stay empty; the others get 2 to 4 bushes, each up to 1.5 off the
        // middle in x and y.
        const group = random() < 0.75 ? 2 + Math.floor(random() * 3) : 0
        for (let bush = 0; bush < group; bush++) {
          const spot: Point = [at[0] + (random() - 0.5) * 3, at[1] + (random() - 0.5) * 3]
          const [turn, light] = [random() * 360, random()]
          if (hasRoom(spot))
            found.push({ kind: 'shrub', at: spot, height: 1.1 + random() * 0.9, turn, light })
        }
      }
    }
  }
  return found
})()

/** Lamps stand between the trees of a road and along the lake. */
export const lamps = [
  ...[promenade, ...roads].flatMap(({ line, width }) =>
    [1, -1].flatMap((side) => along(beside(line, side * (width / 2 + 2.9)), 34, side > 0 ? 8 : 25)),
  ),
  ...lakes.flatMap(({ shore }) => along(beside([...shore, shore[0]!], -11.6), 30)),
]

/**
 * The shore path ends 11 from the water, so benches stand 0.9 behind its edge, a little farther
 * back than the lamps.
 */
export const benches = lakes.flatMap(({ shore }) => along(beside([...shore, shore[0]!], -11.9), 46, 15))
