import { chance } from '../plan/chance.ts'
import { type Tree, type TreeKind, trees } from '../plan/planting.ts'
import { createSculpture, type Sculpture, type Spot } from './faces.ts'
import { linearColor, type ModelNode } from './glb.ts'
import { paints } from './materials.ts'

/** One ball of leaves in a tree one metre high: middle, half width and half height. */
type Ball = [x: number, y: number, z: number, width: number, height: number]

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

/** Leaf colours from shade to light. */
const leaves: Record<TreeKind, [string, string]> = {
  plane: ['#4f8a4c', '#8db765'],
  camphor: ['#3f7a52', '#7dab63'],
  willow: ['#86ad55', '#b7cf75'],
  cherry: ['#f0a9b8', '#fbd9dd'],
  pine: ['#2f6656', '#5c8f6c'],
  shrub: ['#5c8f52', '#93b86a'],
}

/** Parts round a ball: close up, from the middle distance, and from far away. */
const detail = [
  { balls: 4, around: 7, levels: 4, trunk: 5 },
  { balls: 2, around: 5, levels: 3, trunk: 3 },
  { balls: 1, around: 4, levels: 2, trunk: 0 },
]

function leafBall(
  sculpture: Sculpture,
  [x, y, z, width, height]: Ball,
  around: number,
  levels: number,
  random: () => number,
) {
  const spots: [Spot, Spot][] = []
  const shades: Spot[] = []
  const add = (tilt: number, turn: number) => {
    const [out, up] = [Math.sin(tilt), Math.cos(tilt)]
    const swell = 0.86 + random() * 0.28
    const direction: Spot = [out * Math.cos(turn), out * Math.sin(turn), up]
    spots.push([
      [x + direction[0] * width * swell, y + direction[1] * width * swell, z + up * height * swell],
      direction,
    ])
    const light = 0.52 + 0.48 * Math.min(1, Math.max(0, (z + up * height - 0.25) / 0.65))
    shades.push([light, light, light])
  }
  add(0, 0)
  for (let level = 1; level < levels; level++) {
    for (let step = 0; step < around; step++) {
      add((level / levels) * Math.PI * 0.94, ((step + (level % 2) / 2) / around) * Math.PI * 2)
    }
  }
  add(Math.PI, 0)
  const ring = (level: number, step: number) => 1 + (level - 1) * around + (step % around)
  const triangles: number[] = []
  for (let step = 0; step < around; step++) {
    triangles.push(0, ring(1, step), ring(1, step + 1))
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
    triangles.push(spots.length - 1, ring(levels - 1, step + 1), ring(levels - 1, step))
  }
  sculpture.soft(paints.leaves, spots, triangles, shades)
}

function treeShape(kind: TreeKind, lod: number) {
  const sculpture = createSculpture()
  const { balls, around, levels, trunk } = detail[lod]!
  const random = chance(`shape of ${kind}`)
  const chosen = kind === 'pine' ? crowns.pine.slice(0, lod === 2 ? 1 : 3) : crowns[kind].slice(0, balls)
  for (const ball of chosen) {
    const [x, y, z, width, height] = ball
    const whole: Ball =
      lod < 2 ? ball : kind === 'pine' ? [0, 0, 0.55, 0.25, 0.5] : [0, 0, z - 0.06, width * 1.2, height * 1.2]
    leafBall(sculpture, lod < 2 ? [x, y, z, width, height] : whole, around, levels, random)
  }
  for (let side = 0; side < trunk; side++) {
    const corner = (step: number, radius: number, up: number): Spot => {
      const angle = (step / trunk) * Math.PI * 2
      return [Math.cos(angle) * radius, Math.sin(angle) * radius, up]
    }
    sculpture.tint([0.8, 0.8, 0.8])
    sculpture.face(
      paints.trunks,
      corner(side, 0.035, 0),
      corner(side + 1, 0.035, 0),
      corner(side + 1, 0.022, 0.5),
      corner(side, 0.022, 0.5),
    )
    sculpture.tint()
  }
  return sculpture.surfaces
}

const mix = ([from, to]: [string, string], share: number) => {
  const [a, b] = [linearColor(from), linearColor(to)]
  return a.map((value, channel) => Number((value + (b[channel]! - value) * share).toFixed(4)))
}

function standOf({ kind, at, height, turn, light }: Tree) {
  const wide = height * (0.9 + light * 0.25)
  return {
    at: [at[0], 0, -at[1]] as [number, number, number],
    turn,
    scale: [wide, height, wide] as [number, number, number],
    tint: mix(leaves[kind], light),
  }
}

/** Copies of a few trees, in one group per kind and part of the campus, so that what is out of sight costs nothing. */
export function treeNodes(lod: number): ModelNode[] {
  const groups = new Map<string, Tree[]>()
  for (const tree of trees) {
    const part = lod === 2 ? 'all' : `${tree.at[1] < -420 ? 'south' : tree.at[1] < 20 ? 'middle' : 'north'}`
    const key = `${tree.kind} ${part}`
    groups.set(key, [...(groups.get(key) ?? []), tree])
  }
  return [...groups].map(([name, group]) => ({
    name: `Trees ${name}`,
    extras: { kind: 'surface', lod },
    surfaces: treeShape(group[0]!.kind, lod),
    stands: group.map(standOf),
  }))
}
