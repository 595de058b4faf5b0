/*
 * Models small things once and places them many times. Each shape function draws one object round
 * its own origin, with its height as third coordinate; `copies` runs it on a fresh sculpture and
 * pairs the surfaces with a list of stands. `streetNodes` gets those places from the plan or picks
 * them along shores and a rack line, and `stand` turns plan coordinates into those of the model.
 * Random turns and sizes come from one shared stream, so the order of the groups matters.
 */
import { chance } from '../plan/chance'
import { along, beside } from '../plan/curves'
import { lakes } from '../plan/grounds'
import { parasols, treeTubs, walkers } from '../plan/life'
import { benches, lamps } from '../plan/planting'
import type { Point, Ring } from '../plan/shapes'
import { createSculpture, type Sculpture, type Spot } from './faces'
import { linearColor, type ModelNode, type Stand } from './glb'
import { type Material, paints } from './materials'

/**
 * Lily pads lie 0.03 above this, at -0.01, in place of the 0.05 that `stand` gives the other
 * objects.
 */
const waterLevel = -0.04
const white = [1, 1, 1]
/**
 * The plan counts east and north, the model has its second axis up and north negative: [150, -520]
 * becomes [150, 0.05, 520]. `turn` is in degrees, and the single size keeps proportions.
 */
const stand = ({ at, turn }: { at: Point; turn: number }, size = 1, tint = white): Stand => ({
  at: [at[0], 0.05, -at[1]],
  turn,
  scale: [size, size, size],
  tint,
})

function copies(name: string, shape: (sculpture: Sculpture) => void, stands: Stand[]): ModelNode {
  // A new sculpture for each name, so that no surfaces leak from one kind of object into the next.
  const sculpture = createSculpture()
  shape(sculpture)
  return { name, extras: { kind: 'surface', lod: 0 }, surfaces: sculpture.surfaces, stands }
}

/** Everything that stands in many copies along paths and shores. */
export function streetNodes(): ModelNode[] {
  // Bicycles, reeds, lilies, people and boats draw from this in turn. One more draw in an early
  // group shifts the numbers that the later ones receive.
  const random = chance('street')
  // The line runs north while a bicycle is modelled along the east axis, so they stand side by
  // side across it, each up to 6 degrees askew.
  const racks = along(
    [
      [-99.6, -528],
      [-99.6, -436],
    ],
    1.15,
  )
  // Repeating the first point closes the shore. The two waves depend on position alone and so form
  // beds with gaps: near (30, 36) they add up to about 2 and reeds grow, near (30, -36) they
  // cancel out and the shore stays bare.
  const reeds = lakes.flatMap(({ shore }) =>
    along(beside([...shore, shore[0]!], 1.2), 1.7).filter(
      ({ at }) => Math.sin(at[0] / 19) + Math.sin(at[1] / 23) > 0.55,
    ),
  )
  // Lilies keep 8 from the shore line, where reeds keep 1.2, and use other waves so that the two
  // do not follow the same pattern.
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
      racks.map(({ at }) => stand({ at, turn: random() * 12 - 6 }, 1)),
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
      'Parasols',
      parasol,
      parasols.map((at, index) =>
        stand({ at, turn: index * 40 }, 1, linearColor(index % 3 ? '#f4e6c6' : '#d98a5e')),
      ),
    ),
    copies(
      'Tubs',
      tub,
      treeTubs.map((at) => stand({ at, turn: 0 })),
    ),
    copies(
      'People',
      person,
      walkers.map((walker) =>
        stand(walker, 0.94 + random() * 0.12, linearColor(coats[Math.floor(random() * coats.length)]!)),
      ),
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

/**
 * The back rest is on the north side of the model, and `streetNodes` adds 180 degrees to the
 * planned turn, so changing one means changing the other.
 */
function bench(sculpture: Sculpture) {
  sculpture.box(paints.timber, [-0.9, -0.25, 0.42], [0.9, 0.22, 0.49], true)
  sculpture.box(paints.timber, [-0.9, 0.22, 0.6], [0.9, 0.27, 0.92])
  for (const x of [-0.7, 0.7]) sculpture.box(paints.rail, [x - 0.04, -0.2, 0], [x + 0.04, 0.26, 0.6])
}

/** Two wheels, a frame, a saddle and a basket, all as thin plates. */
function bicycle(sculpture: Sculpture) {
  // Points are (east, height) in the upright plane of the bicycle, and `half` is half the width of
  // the strip. From (0, 0) to (1, 0) with 0.025 comes a strip 0.05 wide. The ends must differ, or
  // the division by `length` gives NaN.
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
    // A plate has no thickness, so it needs a second face with the corners reversed to be seen
    // from the other side.
    sculpture.face(material, ...spots.toReversed())
  }
  for (const hub of [-0.52, 0.52]) {
    // Despite its name, `spoke` counts the nine pieces of the tyre. Step 9 falls on step 0 again
    // and closes the wheel, which clears the ground by about the width of the strip.
    for (let spoke = 0; spoke < 9; spoke++) {
      const at = (step: number): [number, number] => {
        const angle = (step / 9) * Math.PI * 2
        return [hub + Math.cos(angle) * 0.33, 0.35 + Math.sin(angle) * 0.33]
      }
      plate(paints.rail, at(spoke), at(spoke + 1), 0.025)
    }
  }
  // Tubes as pairs of ends. The front is east: the last pair is the fork, and the basket hangs
  // beyond it at 0.4 to 0.66.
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
  sculpture.box(paints.timber, [0.4, -0.15, 0.72], [0.66, 0.15, 0.95])
}

/**
 * `streetNodes` picks by the floor of a random share of the length, so colours can be added or
 * removed here without touching it.
 */
const coats = ['#e9b64f', '#c8664a', '#2f7c86', '#f0e2c8', '#7fa58c', '#5b7fa6', '#e8a1a8']

/** Dark legs and hair; the coat takes its colour from the one who wears it. */
function person(sculpture: Sculpture) {
  // The tint stays set on the sculpture until the next call, so it has to come before the box.
  const part = (colour: string, from: Spot, to: Spot) => {
    sculpture.tint(linearColor(colour) as Spot)
    sculpture.box(paints.people, from, to)
  }
  part('#4a5a66', [-0.14, -0.16, 0], [0.12, -0.02, 0.8])
  part('#4a5a66', [-0.1, 0.02, 0], [0.16, 0.16, 0.8])
  // White is neutral and leaves the coat to the tint of the stand. With sizes from 0.94 to 1.06,
  // people 1.74 high become about 1.64 to 1.84.
  part('#ffffff', [-0.14, -0.22, 0.78], [0.14, 0.22, 1.42])
  part('#f4c9a6', [-0.1, -0.1, 1.42], [0.12, 0.1, 1.6])
  part('#3b3430', [-0.13, -0.12, 1.55], [0.1, 0.12, 1.74])
  // Clears the last tint, so that hair colour does not carry over to anything drawn later.
  sculpture.tint()
}

/**
 * Pole, table and eight triangles that rise from a rim at 2.25 to a point at 2.8. The cloth colour
 * comes from the stand: indexes 0, 3, 6 and so on get the darker one.
 */
function parasol(sculpture: Sculpture) {
  sculpture.box(paints.trim, [-0.04, -0.04, 0], [0.04, 0.04, 2.5])
  sculpture.box(paints.trim, [-0.5, -0.5, 0.7], [0.5, 0.5, 0.76], true)
  for (let side = 0; side < 8; side++) {
    const rim = (step: number): Spot => {
      const angle = (step / 8) * Math.PI * 2
      return [Math.cos(angle) * 1.7, Math.sin(angle) * 1.7, 2.25]
    }
    sculpture.face(paints.parasol, rim(side), rim(side + 1), [0, 0, 2.8])
  }
}

/**
 * Fourteen corners stand for a circle. The planting lies at 0.46, a little below the rim at 0.5,
 * so the two levels never share a plane; `trees.ts` sets a camphor at the same places.
 */
function tub(sculpture: Sculpture) {
  const ring = (radius: number): Ring =>
    Array.from(
      { length: 14 },
      (_, index): Point => [
        Math.cos((index / 7) * Math.PI) * radius,
        Math.sin((index / 7) * Math.PI) * radius,
      ],
    )
  sculpture.walls(paints.trim, ring(1.9), 0, 0.5)
  sculpture.level(paints.trim, { outer: ring(1.9), holes: [ring(1.5)] }, 0.5)
  sculpture.level(paints.hedge, { outer: ring(1.5), holes: [] }, 0.46)
}

function reed(sculpture: Sculpture) {
  // A stream of its own, so the shape of the tuft does not depend on what `streetNodes` has drawn
  // before.
  const random = chance('reed')
  for (let blade = 0; blade < 7; blade++) {
    const [x, y, angle] = [random() - 0.5, random() - 0.5, random() * Math.PI]
    const [height, lean] = [0.9 + random() * 0.9, (random() - 0.5) * 0.5]
    const [sideX, sideY] = [Math.cos(angle) * 0.05, Math.sin(angle) * 0.05]
    const tip: Spot = [x + lean, y + lean / 2, height]
    // One triangle a blade, rooted at -0.3 so that its foot stays below the water even at the
    // smallest size, 0.8.
    sculpture.face(paints.reeds, [x - sideX, y - sideY, -0.3], [x + sideX, y + sideY, -0.3], tip)
  }
}

function lily(sculpture: Sculpture) {
  const pad = (x: number, y: number, size: number) =>
    sculpture.face(
      paints.hedge,
      ...Array.from({ length: 7 }, (_, index): Spot => {
        // The angles run from 0.25 to 0.25 short of a full turn. Over a whole turn, the seventh
        // corner would land on the first.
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
  // The hull runs counter-clockwise for the outer wall; the inner one is 7% smaller and reversed,
  // so that it faces the people in the boat.
  sculpture.walls(paints.timber, hull(1), -0.3, 0.2)
  sculpture.walls(paints.timber, hull(0.93).toReversed(), -0.1, 0.2)
  // With the 0.05 that `stand` adds, this floor lies at -0.03, just above the water at -0.04. Any
  // lower and the lake would show inside the boat.
  sculpture.level(paints.timber, { outer: hull(1), holes: [] }, -0.08)
  for (const x of [-0.9, 0.5]) sculpture.box(paints.post, [x - 0.15, -0.62, 0.05], [x + 0.15, 0.62, 0.12])
}
