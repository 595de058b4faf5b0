import { chance } from '../plan/chance.ts'
import { along, beside } from '../plan/curves.ts'
import { bridges, campusGround, lakes, pier, type SurfaceKind, surfaces } from '../plan/grounds.ts'
import { benches, lamps } from '../plan/planting.ts'
import type { Point, Ring } from '../plan/shapes.ts'
import { createSculpture, type Sculpture, type Spot } from './faces.ts'
import { linearColor, type ModelNode, type Stand } from './glb.ts'
import { type Material, paints } from './materials.ts'
import { inset } from './roofs.ts'

const waterLevel = -0.2

/** Height and material of each kind of ground, in the order in which they lie on each other. */
const grounds: Record<Exclude<SurfaceKind, 'bed'>, [number, Material]> = {
  water: [waterLevel, paints.water],
  path: [0.08, paints.paving],
  paving: [0.1, paints.paving],
  road: [0.12, paints.asphalt],
  lawn: [0.1, paints.lawn],
  sport: [0.1, paints.track],
  court: [0.1, paints.court],
  line: [0.13, paints.lines],
}

const blossoms = ['#f3b6c2', '#fbe3a4', '#d9c3ee', '#fdf4e6', '#f6c9a8', '#8fb56b']

export function groundNodes(lod: number): ModelNode[] {
  const ground = createSculpture()
  ground.level(paints.lawn, { outer: campusGround, holes: lakes.map(({ shore }) => shore) }, 0.05)
  const random = chance('blossoms')
  for (const { kind, area } of surfaces) {
    if (kind === 'bed') {
      if (lod < 2) flowerBed(ground, area.outer, random)
      continue
    }
    if (lod === 2 && (kind === 'line' || (kind === 'path' && area.outer.length === 4))) continue // doorsteps and lines
    const [height, material] = grounds[kind]
    ground.level(material, area, height)
  }
  if (lod < 2) for (const { shore } of lakes) bank(ground, shore)
  const nodes: ModelNode[] = [{ name: 'Ground', extras: { kind: 'surface', lod }, surfaces: ground.surfaces }]
  if (lod === 2) return nodes
  const furniture = createSculpture()
  for (const { line, width } of bridges) bridge(furniture, line, width)
  bridge(furniture, pier, 4.2)
  furniture.box(paints.wood, [243, -495, -0.4], [253, -486, 0.55])
  nodes.push({ name: 'Bridges and piers', extras: { kind: 'surface', lod }, surfaces: furniture.surfaces })
  if (lod === 0) nodes.push(...streetNodes())
  return nodes
}

/** Clipped green with dots of colour on top. */
function flowerBed(ground: Sculpture, ring: Ring, random: () => number) {
  const green = linearColor('#7ba25d') as Spot
  const colour = linearColor(blossoms[Math.floor(random() * blossoms.length)]!) as Spot
  ground.tint(green)
  ground.walls(paints.flowers, ring, 0, 0.55)
  ground.level(paints.flowers, { outer: ring, holes: [] }, 0.55)
  ground.tint(colour)
  const [a, b, , d] = ring as [Point, Point, Point, Point]
  for (let dot = 0; dot < 6; dot++) {
    const [u, v] = [0.05 + random() * 0.82, 0.05 + random() * 0.7]
    const x = a[0] + (b[0] - a[0]) * u + (d[0] - a[0]) * v
    const y = a[1] + (b[1] - a[1]) * u + (d[1] - a[1]) * v
    const size = 0.2 + random() * 0.24
    ground.face(
      paints.flowers,
      [x - size, y - size, 0.62],
      [x + size, y - size * 0.6, 0.62],
      [x + size * 0.7, y + size, 0.62],
      [x - size * 0.8, y + size * 0.8, 0.62],
    )
  }
  ground.tint()
}

/** Stones that lead from the grass down into the water. */
function bank(ground: Sculpture, shore: Ring) {
  const [upper, lower] = [inset(shore, -0.5), inset(shore, 0.7)]
  shore.forEach((_, index) => {
    const next = (index + 1) % shore.length
    ground.face(
      paints.base,
      [...lower[index]!, waterLevel - 0.06],
      [...upper[index]!, 0.1],
      [...upper[next]!, 0.1],
      [...lower[next]!, waterLevel - 0.06],
    )
  })
}

/** Planks on posts with a rail on both sides. */
function bridge(sculpture: Sculpture, line: Ring, width: number) {
  const deck = 0.55
  for (let index = 1; index < line.length; index++) {
    const [from, to] = [line[index - 1]!, line[index]!]
    const length = Math.hypot(to[0] - from[0], to[1] - from[1]) + 1
    const turn = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI
    sculpture.stand(from, turn)
    sculpture.box(paints.wood, [-1, -width / 2, deck - 0.2], [length, width / 2, deck], true)
    for (const side of [-1, 1]) {
      const y = (side * width) / 2
      sculpture.box(paints.post, [-1, y - 0.05, deck + 0.85], [length, y + 0.05, deck + 0.97], true)
      sculpture.box(paints.post, [-1, y - 0.03, deck + 0.42], [length, y + 0.03, deck + 0.5], true)
      for (let x = 0; x < length; x += 2.5)
        sculpture.box(paints.post, [x - 0.07, y - 0.07, -0.5], [x + 0.07, y + 0.07, deck + 1.05])
    }
  }
  sculpture.stand([0, 0])
}

const white = [1, 1, 1]
const stand = ({ at, turn }: { at: Point; turn: number }, size = 1, tint = white): Stand => ({
  at: [at[0], 0.05, -at[1]],
  turn,
  scale: [size, size, size],
  tint,
})

function copies(name: string, shape: (sculpture: Sculpture) => void, stands: Stand[]): ModelNode {
  const sculpture = createSculpture()
  shape(sculpture)
  return { name, extras: { kind: 'surface', lod: 0 }, surfaces: sculpture.surfaces, stands }
}

function streetNodes(): ModelNode[] {
  const random = chance('street')
  const racks = along(
    [
      [-104.2, -494],
      [-104.2, -402],
    ],
    1.15,
  )
  const reeds = lakes.flatMap(({ shore }) =>
    along(beside([...shore, shore[0]!], 1.2), 1.7).filter(
      ({ at }) => Math.sin(at[0] / 19) + Math.sin(at[1] / 23) > 0.55,
    ),
  )
  const lilies = lakes.flatMap(({ shore }) =>
    along(beside([...shore, shore[0]!], 8), 2.6).filter(
      ({ at }) => Math.sin(at[0] / 31 + 2) + Math.cos(at[1] / 27) > 0.9,
    ),
  )
  const boats = [
    [150, -520],
    [262, -505],
    [330, -600],
    [-130, 470],
  ] as Point[]
  return [
    copies(
      'Lamps',
      lamp,
      lamps.map((place) => stand(place)),
    ),
    copies(
      'Benches',
      bench,
      benches.map(({ at, turn }) => stand({ at, turn: turn + 180 })),
    ),
    copies(
      'Bicycles',
      bicycle,
      racks.map(({ at }) => stand({ at, turn: 84 + random() * 12 }, 1)),
    ),
    copies(
      'Reeds',
      reed,
      reeds.map(({ at }) =>
        stand({ at: [at[0] + random(), at[1] + random()], turn: random() * 360 }, 0.8 + random() * 0.6),
      ),
    ),
    copies(
      'Lilies',
      lily,
      lilies.map(({ at }) => ({
        ...stand(
          { at: [at[0] + random() * 4, at[1] + random() * 4], turn: random() * 360 },
          0.6 + random() * 0.8,
        ),
        at: [at[0] + random() * 4, waterLevel + 0.03, -at[1] + random() * 4] as [number, number, number],
      })),
    ),
    copies(
      'Rowing boats',
      boat,
      boats.map((at) => stand({ at, turn: random() * 360 })),
    ),
  ]
}

function lamp(sculpture: Sculpture) {
  sculpture.box(paints.rail, [-0.16, -0.16, 0], [0.16, 0.16, 0.5])
  sculpture.box(paints.rail, [-0.06, -0.06, 0.5], [0.06, 0.06, 3.6])
  sculpture.box(paints.lampLight, [-0.17, -0.17, 3.62], [0.17, 0.17, 4.1])
  sculpture.box(paints.rail, [-0.25, -0.25, 4.1], [0.25, 0.25, 4.2], true)
}

function bench(sculpture: Sculpture) {
  sculpture.box(paints.wood, [-0.9, -0.25, 0.42], [0.9, 0.22, 0.49], true)
  sculpture.box(paints.wood, [-0.9, 0.22, 0.6], [0.9, 0.27, 0.92])
  for (const x of [-0.7, 0.7]) sculpture.box(paints.rail, [x - 0.04, -0.2, 0], [x + 0.04, 0.26, 0.6])
}

/** Two wheels, a frame, a saddle and a basket, all as thin plates. */
function bicycle(sculpture: Sculpture) {
  const plate = (material: Material, from: [number, number], to: [number, number], half: number) => {
    const [x, z] = [to[0] - from[0], to[1] - from[1]]
    const length = Math.hypot(x, z)
    const [sideX, sideZ] = [(-z / length) * half, (x / length) * half]
    const spots: Spot[] = [
      [from[0] - sideX, 0, from[1] - sideZ],
      [to[0] - sideX, 0, to[1] - sideZ],
      [to[0] + sideX, 0, to[1] + sideZ],
      [from[0] + sideX, 0, from[1] + sideZ],
    ]
    sculpture.face(material, ...spots)
    sculpture.face(material, ...spots.toReversed())
  }
  for (const hub of [-0.52, 0.52]) {
    for (let spoke = 0; spoke < 9; spoke++) {
      const at = (step: number): [number, number] => {
        const angle = (step / 9) * Math.PI * 2
        return [hub + Math.cos(angle) * 0.33, 0.35 + Math.sin(angle) * 0.33]
      }
      plate(paints.rail, at(spoke), at(spoke + 1), 0.025)
    }
  }
  const frame: [[number, number], [number, number]][] = [
    [
      [-0.52, 0.35],
      [-0.12, 0.32],
    ],
    [
      [-0.12, 0.32],
      [-0.22, 0.85],
    ],
    [
      [-0.12, 0.32],
      [0.36, 0.78],
    ],
    [
      [-0.2, 0.74],
      [0.36, 0.8],
    ],
    [
      [0.52, 0.35],
      [0.34, 1],
    ],
  ]
  for (const [from, to] of frame) plate(paints.bicycleFrame, from, to, 0.028)
  sculpture.box(paints.post, [-0.32, -0.07, 0.85], [-0.1, 0.07, 0.9])
  sculpture.box(paints.wood, [0.4, -0.15, 0.72], [0.66, 0.15, 0.95])
}

function reed(sculpture: Sculpture) {
  const random = chance('reed')
  for (let blade = 0; blade < 7; blade++) {
    const [x, y, angle] = [random() - 0.5, random() - 0.5, random() * Math.PI]
    const [height, lean] = [0.9 + random() * 0.9, (random() - 0.5) * 0.5]
    const [sideX, sideY] = [Math.cos(angle) * 0.05, Math.sin(angle) * 0.05]
    const tip: Spot = [x + lean, y + lean / 2, height]
    sculpture.face(paints.reeds, [x - sideX, y - sideY, -0.3], [x + sideX, y + sideY, -0.3], tip)
  }
}

function lily(sculpture: Sculpture) {
  const pad = (x: number, y: number, size: number) =>
    sculpture.face(
      paints.hedge,
      ...Array.from({ length: 7 }, (_, index): Spot => {
        const angle = 0.25 + (index / 6) * (Math.PI * 2 - 0.5)
        return [x + Math.cos(angle) * size, y + Math.sin(angle) * size, 0]
      }),
    )
  pad(0, 0, 0.5)
  pad(0.9, 0.4, 0.36)
  pad(-0.5, 0.9, 0.42)
}

function boat(sculpture: Sculpture) {
  const hull = (scale: number): Ring =>
    (
      [
        [-2, -0.4],
        [0, -0.75],
        [1.6, -0.5],
        [2.4, 0],
        [1.6, 0.5],
        [0, 0.75],
        [-2, 0.4],
      ] as Point[]
    ).map(([x, y]) => [x * scale, y * scale])
  sculpture.walls(paints.wood, hull(1), -0.3, 0.2)
  sculpture.walls(paints.wood, hull(0.93).toReversed(), -0.1, 0.2)
  sculpture.level(paints.wood, { outer: hull(1), holes: [] }, -0.08)
  for (const x of [-0.9, 0.5]) sculpture.box(paints.post, [x - 0.15, -0.62, 0.05], [x + 0.15, 0.62, 0.12])
}
