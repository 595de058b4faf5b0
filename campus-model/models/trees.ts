/*
 * Makes the tree nodes for one level of detail. `woodsOf` sorts planted, tub and wild trees into
 * groups, and `treeNodes` splits each group by kind, so that one shape from `treeShape` serves
 * many stands. Shapes are one metre high and built from leaf balls and a trunk; `standOf` then
 * gives each tree its height, width, turn and tint. Level 0 is the closest and level 2 the
 * furthest, and other values have no entry in `detail`.
 */
import { chance } from '../plan/chance'
import { wildTrees } from '../plan/hills'
import { treeTubs } from '../plan/life'
import { shrubs, type Tree, type TreeKind, trees } from '../plan/planting'
import { createSculpture, type Sculpture, type Spot } from './faces'
import { linearColor, type ModelNode } from './glb'
import { paints } from './materials'

/** One ball of leaves in a tree one metre high: middle, half width and half height. */
type Ball = [x: number, y: number, z: number, width: number, height: number]

/**
 * Sizes are shares of the tree's height: the first plane ball sits at 6.8 in a tree of 10 and
 * reaches 9.8. The order matters, since coarser levels keep the first balls, and `wholeCrown`
 * grows the very first into the whole crown.
 */
const crowns: Record<TreeKind, Ball[]> = {
  plane: [
    [0, 0, 0.68, 0.34, 0.3],
    [0.19, 0.08, 0.55, 0.23, 0.2],
    [-0.15, -0.16, 0.57, 0.24, 0.2],
    [-0.05, 0.2, 0.52, 0.2, 0.17],
  ],
  camphor: [
    [0, 0, 0.62, 0.42, 0.34],
    [0.24, -0.06, 0.47, 0.25, 0.22],
    [-0.2, 0.17, 0.5, 0.27, 0.23],
  ],
  willow: [
    [0, 0, 0.7, 0.36, 0.26],
    [0.25, 0.04, 0.46, 0.17, 0.36],
    [-0.22, 0.14, 0.46, 0.18, 0.37],
    [-0.03, -0.27, 0.45, 0.18, 0.35],
  ],
  cherry: [
    [0, 0, 0.66, 0.42, 0.28],
    [0.28, 0.1, 0.58, 0.26, 0.2],
    [-0.26, -0.1, 0.57, 0.28, 0.21],
  ],
  pine: [
    [0, 0, 0.4, 0.27, 0.24],
    [0, 0, 0.6, 0.21, 0.24],
    [0, 0, 0.8, 0.13, 0.22],
  ],
  shrub: [[0, 0, 0.4, 0.7, 0.6]],
}

const leaves: Record<TreeKind, string> = {
  plane: '#8db765',
  camphor: '#75a85f',
  willow: '#b4cd72',
  cherry: '#fbd0d6',
  pine: '#568a68',
  shrub: '#93b86a',
}

/** Parts round a ball: close up, from the middle distance, and from far away. */
const detail = [
  { balls: 4, around: 7, levels: 4, trunk: 5 },
  { balls: 3, around: 5, levels: 3, trunk: 3 },
  { balls: 1, around: 4, levels: 2, trunk: 0 },
]

/** What is left of red, green and blue low in the tree. */
const shade = [0.38, 0.56, 0.6]

function leafBall(
  sculpture: Sculpture,
  [x, y, z, width, height]: Ball,
  colour: number[],
  { around, levels, trunk }: (typeof detail)[number],
  random: () => number,
) {
  // `spots` and `shades` run in parallel, and the triangles below refer to both by index. Anything
  // added to one must be added to the other.
  const spots: [Spot, Spot][] = []
  const shades: Spot[] = []
  const add = (tilt: number, turn: number) => {
    const [out, up] = [Math.sin(tilt), Math.cos(tilt)]
    // Moves a point in or out by up to 14%, so that crowns look uneven. The normal and the shade
    // ignore it, which keeps the light on the leaves smooth.
    const swell = 0.86 + random() * 0.28
    const direction: Spot = [out * Math.cos(turn), out * Math.sin(turn), up]
    spots.push([
      [x + direction[0] * width * swell, y + direction[1] * width * swell, z + up * height * swell],
      direction,
    ])
    // From 0 at a quarter of the tree's height to 1 at 0.87. At 0.56 it is 0.5, which leaves 0.38
    // + 0.62 * 0.5 = 0.69 of the red.
    const light = Math.min(1, Math.max(0, (z + up * height - 0.25) / 0.62))
    shades.push(
      colour.map((value, channel) => value * (shade[channel]! + (1 - shade[channel]!) * light)) as Spot,
    )
  }
  // The top has to be spot 0, the rings follow from the top down, and the bottom comes last:
  // `ring` and the triangles count on this order.
  add(0, 0)
  for (let level = 1; level < levels; level++) {
    for (let step = 0; step < around; step++) {
      // Odd rings are turned by half a step, so that corners do not line up in columns. The factor
      // 0.94 draws the rings up a little: with four levels they lie about 42, 85 and 127 degrees
      // from the top.
      add((level / levels) * Math.PI * 0.94, ((step + (level % 2) / 2) / around) * Math.PI * 2)
    }
  }
  add(Math.PI, 0)
  // The remainder leads the step after the last back to the first: with seven around, ring(2, 7)
  // is 8, the same as ring(2, 0).
  const ring = (level: number, step: number) => 1 + (level - 1) * around + (step % around)
  const triangles: number[] = []
  for (let step = 0; step < around; step++) {
    triangles.push(0, ring(1, step), ring(1, step + 1))
    // Fills the bands between rings. With two levels there is one ring and no band, so top and
    // bottom meet in a ball of eight triangles.
    for (let level = 1; level < levels - 1; level++) {
      const [a, b, c, d] = [
        ring(level, step),
        ring(level, step + 1),
        ring(level + 1, step),
        ring(level + 1, step + 1),
      ]
      if (level % 2) triangles.push(a, c, b, b, c, d)
      else triangles.push(a, c, d, a, d, b)
    }
    // Seen from below the ring runs the other way, hence the swapped steps.
    triangles.push(spots.length - 1, ring(levels - 1, step + 1), ring(levels - 1, step))
  }
  sculpture.soft(trunk ? paints.leaves : paints.distantLeaves, spots, triangles, shades)
}

/** The crown as one ball, for the distance. */
function wholeCrown(kind: TreeKind): Ball[] {
  // A pine is three balls above each other, and the first is just the lowest, so it gets a tall
  // ball of its own.
  if (kind === 'pine') return [[0, 0, 0.55, 0.25, 0.5]]
  const [x, y, z, width, height] = crowns[kind][0]!
  // Larger and a bit lower, to stand in for the side balls that are left out. A plane goes from
  // 0.38–0.98 of its height to 0.26–0.98.
  return [[x, y, z - 0.06, width * 1.2, height * 1.2]]
}

function treeShape(kind: TreeKind, lod: number) {
  const sculpture = createSculpture()
  const parts = detail[lod]!
  // Begins anew for each shape, so a kind's form does not depend on which others were built before
  // it.
  const random = chance(`shape of ${kind}`)
  const balls = lod === 2 ? wholeCrown(kind) : crowns[kind].slice(0, parts.balls)
  for (const ball of balls) leafBall(sculpture, ball, linearColor(leaves[kind]), parts, random)
  // Tapers up to half the height, where the crown hides its open end. At the far level the count
  // is 0 and no trunk is made.
  for (let side = 0; side < parts.trunk; side++) {
    const at = (step: number, radius: number, up: number): Spot => {
      const angle = (step / parts.trunk) * Math.PI * 2
      return [Math.cos(angle) * radius, Math.sin(angle) * radius, up]
    }
    sculpture.face(
      paints.trunks,
      at(side, 0.03, 0),
      at(side + 1, 0.03, 0),
      at(side + 1, 0.02, 0.5),
      at(side, 0.02, 0.5),
    )
  }
  return sculpture.surfaces
}

/** From a deeper, cooler green to the full colour; bark hardly changes with it. */
const tintOf = (light: number) =>
  [0.62, 0.74, 0.7].map((shade) => Number((shade + (1 - shade) * light).toFixed(3)))

/**
 * Light makes a tree broader as well as brighter: at 0.4 a tree of 10 is 10 wide in scale, at 1 it
 * is 11.5. Trees without `up` stand at height 0.
 */
function standOf({ at, height, turn, light, up = 0 }: Tree & { up?: number }) {
  const wide = height * (0.9 + light * 0.25)
  return {
    at: [at[0], up, -at[1]] as [number, number, number],
    turn,
    scale: [wide, height, wide] as [number, number, number],
    tint: tintOf(light),
  }
}

interface Wood {
  name: string
  trees: (Tree & { up?: number })[]
  /** Which shape its trees have, from a walker's to a distant one. */
  detail: number
}

/**
 * Kept apart from `trees`, which is why tub trees are missing from the furthest level.
 */
const inTubs = treeTubs.map(
  (at, index): Tree => ({ kind: 'camphor', at, height: 7.5, turn: index * 50, light: 0.6 }),
)
const inTheWild = wildTrees.map(({ at, up, height, light }, index) => {
  const kind: TreeKind = index % 3 ? 'camphor' : 'pine'
  return { kind, at, up, height, turn: index * 77, light: light * 0.7 }
})

/** Trees in a few groups, so that what is out of sight costs nothing. */
function woodsOf(lod: number): Wood[] {
  // The same test on the index made these trees pines, so the two rules together decide what
  // stands on the distant hills.
  const sparse = inTheWild.filter((_, index) => index % 3 === 0)
  if (lod === 2) return [{ name: 'everywhere', trees: [...trees, ...sparse], detail: 2 }]
  const planted = [...trees, ...inTubs]
  // The south limit counts and the north one does not, so a tree at exactly -420 belongs to the
  // gardens and to no second group. Planted trees outside -1000 to 1500 fall into none.
  const between = (south: number, north: number) =>
    planted.filter(({ at }) => at[1] >= south && at[1] < north)
  // `detail` can differ from `lod`: wild trees and shrubs use the middle shape even close up, and
  // shrubs are left out at level 1.
  return [
    { name: 'round the lake', trees: between(-1000, -420), detail: lod },
    { name: 'in the gardens', trees: between(-420, 20), detail: lod },
    { name: 'in the north', trees: between(20, 1500), detail: lod },
    { name: 'outside', trees: inTheWild, detail: 1 },
    { name: 'along the paths', trees: lod ? [] : shrubs, detail: 1 },
  ]
}

export function treeNodes(lod: number): ModelNode[] {
  return woodsOf(lod).flatMap(({ name, trees, detail }) =>
    (Object.keys(crowns) as TreeKind[]).flatMap((kind) => {
      const stands = trees.filter((tree) => tree.kind === kind).map(standOf)
      const node = {
        name: `Trees ${name}: ${kind}`,
        extras: { kind: 'surface', lod },
        surfaces: treeShape(kind, detail),
        stands,
      }
      // A kind that the group lacks yields no node.
      return stands.length ? [node] : []
    }),
  )
}
