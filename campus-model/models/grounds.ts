/*
 * Builds the ground of the campus as model nodes for a level of detail, from 0, the finest, to 2.
 * groundNodes lays flat areas, patches of grass, basins, flower beds and banks into one sculpture,
 * and bridges into a second that level 2 goes without. The helpers write into the sculpture they
 * are given and share its tint and origin, so those that change these set them back before they
 * end. Flat areas lie at heights a few centimetres apart, which decides what covers what.
 */
import { campusBounds } from '../plan/campus'
import { chance } from '../plan/chance'
import { inside, smooth } from '../plan/curves'
import { bridges, campusGround, lakes, pier, type SurfaceKind, surfaces } from '../plan/grounds'
import { basins } from '../plan/life'
import type { Point, Polygon, Ring } from '../plan/shapes'
import { createSculpture, type Sculpture, type Shade, type Spot } from './faces'
import { linearColor, type ModelNode } from './glb'
import { type Material, paints } from './materials'
import { asphaltShade, grassShade, openLand, publicRoads } from './open-land'
import { inset } from './roofs'
import { streetNodes } from './street'

/**
 * Below the grass at 0.05, so the lakes need holes in the ground to be seen.
 */
const waterLevel = -0.04

/** Height, material and shade of each kind of ground, in the order in which they lie on each other. */
const grounds: Record<Exclude<SurfaceKind, 'bed'>, [number, Material, Shade?]> = {
  water: [waterLevel, paints.water],
  path: [0.08, paints.gravel],
  paving: [0.1, paints.paving],
  road: [0.12, paints.asphalt, asphaltShade('#b8b5a8')],
  lawn: [0.1, paints.grass, grassShade('#b4d077')],
  sport: [0.1, paints.track],
  court: [0.1, paints.court],
  mown: [0.115, paints.grass, grassShade('#c2dd88')],
  line: [0.13, paints.lines],
}

const blossoms = ['#f3b6c2', '#fbe3a4', '#d9c3ee', '#fdf4e6', '#f6c9a8', '#8fb56b']

export function groundNodes(lod: number): ModelNode[] {
  const ground = createSculpture()
  ground.tint(grassShade('#b4d077'))
  ground.level(paints.grass, { outer: campusGround, holes: lakes.map(({ shore }) => shore) }, 0.05)
  // A tint holds for all that follows, so it is cleared before untinted materials are laid.
  ground.tint()
  meadows(ground, lod)
  for (const { at, width, depth } of basins) basin(ground, at, width, depth)
  // All beds draw from this one source, so their order among the surfaces decides their colours
  // and dots.
  const random = chance('blossoms')
  for (const { kind, area, afar } of surfaces) {
    if (kind === 'bed') {
      if (lod < 2) flowerBed(ground, area.outer, random)
      continue
    }
    if (lod === 2 && (kind === 'line' || (kind === 'path' && area.outer.length === 4))) continue // doorsteps and lines
    // At level 1 a line is drawn by its outline for afar, and left out if it has none.
    const shown = lod === 1 && kind === 'line' ? afar : area
    if (!shown) continue
    const [height, material, shade] = grounds[kind]
    ground.tint(shade)
    // Water keeps all its corners at level 2, because the holes for the lakes are not thinned
    // either; a coarser edge would leave gaps along the shore.
    ground.level(material, lod === 2 && kind !== 'water' ? coarse(shown) : shown, height)
    ground.tint()
  }
  publicRoads(ground)
  if (lod < 2) for (const { shore } of lakes) bank(ground, shore)
  const nodes: ModelNode[] = [
    { name: 'Ground', extras: { kind: 'surface', lod }, surfaces: ground.surfaces },
    openLand(lod),
  ]
  if (lod === 2) return nodes
  const furniture = createSculpture()
  for (const { line, width } of bridges) bridge(furniture, line, width)
  bridge(furniture, pier, 4.2)
  // Its top is level with the deck of the bridges.
  furniture.box(paints.timber, [243, -495, -0.4], [253, -486, 0.55])
  nodes.push({ name: 'Bridges and piers', extras: { kind: 'surface', lod }, surfaces: furniture.surfaces })
  if (lod === 0) nodes.push(...streetNodes())
  return nodes
}

/** Every other corner of long outlines is enough from far away. */
const coarse = ({ outer, holes }: Polygon): Polygon => {
  // A ring of 25 corners keeps 13, while one of 24 stays whole, so small shapes do not collapse.
  const thin = (ring: Ring) => (ring.length > 24 ? ring.filter((_, index) => index % 2 === 0) : ring)
  return { outer: thin(outer), holes: holes.map(thin) }
}

/**
 * Lighter and darker patches of grass, and under the groves the floor of a wood. They lie beside each other: from far
 * away, flat things that are only millimetres apart show through each other.
 */
function meadows(ground: Sculpture, lod: number) {
  const random = chance('meadows')
  const greens = ['#c5dc86', '#a6c76e', '#bad780', '#9bbd6b'].map(grassShade)
  const lain: { at: Point; reach: number }[] = []
  // These are 600 attempts, not 600 patches: a place that does not suit is dropped and not tried
  // again.
  for (let patch = 0; patch < 600; patch++) {
    const at: Point = [campusBounds[0] + random() * 1240, campusBounds[1] + random() * 2300]
    const reach = 18 + random() * 46
    const ring = smooth(
      Array.from({ length: 8 }, (_, corner): Point => {
        const angle = (corner / 8) * Math.PI * 2
        // Corners lie at 0.7 to 1.2 times the reach, and 1.3 times as far east and west, so the
        // patches are uneven and wider than deep.
        const far = reach * (0.7 + random() * 0.5)
        return [at[0] + Math.cos(angle) * far * 1.3, at[1] + Math.sin(angle) * far]
      }),
      true,
      lod ? 24 : 12,
    )
    const outside = ring.some(
      (point) => !inside(point, campusGround) || lakes.some(({ shore }) => inside(point, shore)),
    )
    // The test above finds corners of the patch in a lake. This one finds a lake that lies wholly
    // within the patch, where no corner of the patch would touch water.
    const overLake = lakes.some(({ shore }) => shore.some((point) => inside(point, ring)))
    // Dividing by 1.3 undoes the stretch, so one distance serves all directions. Reaches of 20 and
    // 30 need 55 m between centres north to south, or 71.5 m east to west.
    const meetsOther = lain.some(
      (other) => Math.hypot((other.at[0] - at[0]) / 1.3, other.at[1] - at[1]) < 1.1 * (other.reach + reach),
    )
    if (outside || overLake || meetsOther) continue
    // Noted before level 2 skips four of five numbers, so a skipped patch still keeps its place
    // and no other moves into it.
    lain.push({ at, reach })
    if (lod === 2 && patch % 5) continue
    ground.tint(greens[patch % greens.length])
    // Between the grass at 0.05 and the paths at 0.08, so paths cover the patches.
    ground.level(paints.grass, { outer: ring, holes: [] }, 0.065)
    ground.tint()
  }
}

function basin(ground: Sculpture, at: Point, width: number, depth: number) {
  ground.stand(at)
  // The outline of the water, widened by `half` on every side: a basin 6 m wide reaches from -3 to
  // 3, and its rim with 0.5 from -3.5 to 3.5.
  const ring = (half: number): Ring => [
    [-width / 2 - half, -depth / 2 - half],
    [width / 2 + half, -depth / 2 - half],
    [width / 2 + half, depth / 2 + half],
    [-width / 2 - half, depth / 2 + half],
  ]
  ground.walls(paints.trim, ring(0.5), 0, 0.4)
  // Turned round, so that these walls face the water and not the outside.
  ground.walls(paints.trim, ring(0).toReversed(), 0, 0.4)
  ground.level(paints.trim, { outer: ring(0.5), holes: [ring(0)] }, 0.4)
  // Hardly above the lakes: the map mirrors only water that is level.
  ground.level(paints.water, { outer: ring(0), holes: [] }, 0.14)
  ground.stand([0, 0])
}

/** Clipped green with dots of colour on top. */
function flowerBed(ground: Sculpture, ring: Ring, random: () => number) {
  const green = linearColor('#7ba25d') as Spot
  const colour = linearColor(blossoms[Math.floor(random() * blossoms.length)]!) as Spot
  ground.tint(green)
  ground.walls(paints.flowers, ring, 0, 0.55)
  ground.level(paints.flowers, { outer: ring, holes: [] }, 0.55)
  ground.tint(colour)
  // The bed must have four corners in order. Dots are placed by shares of the sides from a to b
  // and from a to d, which also suits a bed that stands askew.
  const [a, b, , d] = ring as [Point, Point, Point, Point]
  for (let dot = 0; dot < 6; dot++) {
    // The shares end at 0.87 and 0.75. With the size, each dot takes three numbers from the shared
    // source, so another count of dots would change all later beds.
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
  // Both rings must keep the corners of the shore one for one, since the faces join them by index.
  const [upper, lower] = [inset(shore, -0.5), inset(shore, 0.7)]
  shore.forEach((_, index) => {
    const next = (index + 1) % shore.length
    // The stones reach from 0.1, above the grass, to 6 cm under the water, so no gap shows at
    // either edge.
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
    // Every stretch runs 1 m past both ends, so that neighbours overlap where the line bends and
    // the ends rest on land. The box begins at -1, hence only 1 is added here.
    const length = Math.hypot(to[0] - from[0], to[1] - from[1]) + 1
    const turn = (Math.atan2(to[1] - from[1], to[0] - from[0]) * 180) / Math.PI
    // From here x runs along the stretch and y across it, with 0 at its start.
    sculpture.stand(from, turn)
    sculpture.box(paints.timber, [-1, -width / 2, deck - 0.2], [length, width / 2, deck], true)
    for (const side of [-1, 1]) {
      const y = (side * width) / 2
      sculpture.box(paints.post, [-1, y - 0.05, deck + 0.85], [length, y + 0.05, deck + 0.97], true)
      sculpture.box(paints.post, [-1, y - 0.03, deck + 0.42], [length, y + 0.03, deck + 0.5], true)
      // Posts stand every 2.5 m from the start of the stretch and reach from below the water to
      // just above the rail. A stretch of 6.5 m gives a length of 7.5 and posts at 0, 2.5 and 5.
      for (let x = 0; x < length; x += 2.5)
        sculpture.box(paints.post, [x - 0.07, y - 0.07, -0.5], [x + 0.07, y + 0.07, deck + 1.05])
    }
  }
  sculpture.stand([0, 0])
}
