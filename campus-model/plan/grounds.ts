/*
 * Turns tables of lines, widths and middles into one flat list of ground areas: water, roads,
 * paths, squares, sports grounds and planted beds. surfaceList runs once while the module loads
 * and hands the same add function to its helpers, so everything lands in one list in a set order.
 * Beds come last, because a bed goes only where earlier areas and the buildings leave room, and
 * only until the list is full. The x axis points east and y points north. Planting and walkers
 * read both the tables and the finished list.
 */
import { buildings, campusBounds } from './campus'
import { chance } from './chance'
import { band, curve, inside, route, smooth, strip } from './curves'
import { names } from './names'
import { type Point, type Polygon, place, type Ring } from './shapes'

/**
 * Planting treats every kind but mown and bed as an obstacle, and mown stripes lie on a lawn that
 * is one itself.
 */
export type SurfaceKind =
  'lawn' | 'water' | 'road' | 'path' | 'paving' | 'sport' | 'court' | 'line' | 'mown' | 'bed'

export interface Surface {
  kind: SurfaceKind
  /**
   * An outer ring with holes; a hole cut in this module runs against the direction of its outer
   * ring.
   */
  area: Polygon
  phase: '1' | '2'
  /** What stands for a painted line where the line itself would be finer than a pixel. */
  afar?: Polygon
}

/**
 * The order is west, south, east, north; campusGround below hangs part of its outline on these
 * values.
 */
const [west, south, east, north] = campusBounds

/**
 * The first shore is listed clockwise and then reversed, the second is counter-clockwise as it
 * stands. Both have to run the same way, because the shore path, willows, cherries, lamps and
 * benches are all set off by a negative distance, which would otherwise fall on land at one lake
 * and in the water at the other.
 */
export const lakes = [
  {
    name: names.lakes[0],
    shore: curve(
      `
      -28,-548 4,-486 70,-458 140,-453 196,-462 262,-446 350,-440 428,-470 462,-532 448,-606
      392,-664 300,-690 222,-668 150,-652 84,-690 10,-676 -30,-620
    `,
      true,
    ).reverse(),
  },
  {
    name: names.lakes[1],
    shore: curve('-196,486 -170,438 -110,424 -52,444 -26,492 -58,540 -112,548 -168,536', true),
  },
]

/** Asphalt that cars may use; planes and camphor trees line it. */
export const roads: { name: string; line: Ring; width: number }[] = [
  {
    name: '环湖路',
    width: 7,
    line: curve(`
      684,-318 600,-332 520,-347 440,-351 360,-350 250,-354 164,-360 60,-366 -40,-368 -108,-376
      -129,-410 -130,-500 -130,-600 -128,-690 -70,-738 20,-738 110,-742 200,-748 290,-742 380,-738
      440,-722 530,-694 610,-690 664,-640 676,-540 674,-420 662,-326
    `),
  },
  {
    name: '望山大道',
    width: 8,
    line: curve(`
      96,-362 96,-280 98,-180 106,-90 114,20 118,110 128,190 160,270 188,350 196,470 186,590
      158,690 136,790 70,866 30,930 36,1040 24,1190 -70,1290 -190,1336
    `),
  },
  {
    name: '听雨路',
    width: 6.5,
    line: curve(`
      118,104 20,108 -90,110 -210,122 -290,140 -306,250 -304,380 -312,480 -322,560 -300,668
      -214,700 -186,800 -110,868 -20,890 58,878
    `),
  },
  {
    name: '南苑路',
    width: 6.5,
    line: curve('140,-900 138,-820 144,-745'),
  },
  {
    name: '东苑路',
    width: 6,
    line: curve('190,372 250,374 344,372 350,460 336,560 320,690 262,706 160,690'),
  },
]

/** The straight walk along the north shore; trees meet over it and the clock tower stands at its end. */
export const promenade: { line: Ring; width: number } = {
  line: route('-120,-425 136,-425'),
  width: 7,
}

/** Footpaths, pale and narrower. */
export const footpaths: { line: Ring; width: number }[] = [
  promenade,
  { width: 6, line: curve('-110,-425 -110,-534 -126,-550') },
  { width: 9, line: curve('164,-346 164,-400') },
  { width: 5, line: curve('164,-288 164,-238') },
  { width: 4, line: curve('164,-196 150,-150 108,-100') },
  { width: 4, line: curve('356,-350 356,-300 350,-266 318,-228 250,-190 180,-120 114,-40') },
  { width: 4, line: curve('416,-348 416,-260') },
  { width: 4, line: curve('490,-350 490,-300 486,-250 470,-184 380,-150 240,-130 110,-80') },
  { width: 4, line: curve('24,-366 24,-344') },
  { width: 4, line: curve('-30,-366 -34,-280 -36,-190 30,-120 104,-90') },
  { width: 4, line: curve('-130,-420 -176,-366 -194,-306 -190,-236 -160,-186 -110,-160 -30,-190') },
  { width: 4, line: curve('-128,-690 -200,-680 -262,-650 -262,-450 -200,-440 -132,-448') },
  { width: 4, line: curve('-262,-560 -300,-560 -410,-540 -430,-400 -330,-300 -222,-300 -195,-302') },
  { width: 4, line: curve('462,-536 500,-500 580,-492 674,-500') },
  { width: 4, line: curve('470,-600 500,-612 580,-596 674,-570') },
  { width: 4, line: curve('-38,-738 -38,-790 -20,-812 52,-816 138,-820') },
  {
    width: 4,
    line: curve('138,-820 240,-824 330,-816 420,-806 500,-800 590,-788 640,-770 650,-726 634,-682'),
  },
  { width: 4, line: curve('60,108 60,122') },
  { width: 4, line: curve('128,190 40,214 -90,220 -200,236 -304,260') },
  { width: 4, line: curve('186,590 120,570 30,560 -20,600 -90,690 -98,706') },
  { width: 4, line: curve('196,430 120,430 20,420 -16,440') },
  { width: 4, line: curve('-308,440 -230,430 -196,450') },
  { width: 4, line: curve('-306,290 -410,290 -424,250') },
  { width: 4, line: curve('-312,480 -400,486 -420,510') },
  { width: 4, line: curve('-20,890 -60,960 -60,990 30,990') },
  { width: 4, line: curve('136,790 170,790 210,782') },
]

/**
 * Scales a unit square by half the width and depth, then turns and moves it. With no turn, 66 by
 * 30 at [164, -422] reaches from [131, -437] to [197, -407].
 */
const rectangle = (at: Point, width: number, depth: number, turn = 0): Polygon => ({
  outer: (
    [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ] as Point[]
  ).map(([x, y]) => place([(x * width) / 2, (y * depth) / 2], at, turn)),
  holes: [],
})

/**
 * Corners run counter-clockwise from due east, and the first is not repeated at the end.
 */
const circle = (at: Point, radius: number, corners = 24): Ring =>
  Array.from({ length: corners }, (_, index) =>
    place(
      [
        radius * Math.cos((index / corners) * Math.PI * 2),
        radius * Math.sin((index / corners) * Math.PI * 2),
      ],
      at,
      0,
    ),
  )

/** A running track: two straights joined by half circles. */
function stadium(at: Point, straight: number, radius: number): Ring {
  // Side 1 is the northern half circle, from 0 to 180 degrees, and side -1 the southern one, from
  // 180 to 360. Each has 17 points, so both of its ends are included.
  const bend = (side: 1 | -1) =>
    Array.from({ length: 17 }, (_, index): Point => {
      const angle = ((side > 0 ? 0 : 180) + (index / 16) * 180) * (Math.PI / 180)
      return place([Math.cos(angle) * radius, (side * straight) / 2 + Math.sin(angle) * radius], at, 0)
    })
  // The straights have no points of their own: they are the edges from the end of one bend to the
  // start of the other.
  return [...bend(1), ...bend(-1)]
}

/**
 * The straights run north to south. With these numbers the track is 86 wide and 84 + 2 * 43 = 170
 * long.
 */
const track = { at: [-202, -545] as Point, straight: 84, radius: 43 }

/**
 * Width and depth are those of the marked field; addSports lays 3.5 more ground around it on each
 * side.
 */
export const courts: {
  at: Point
  width: number
  depth: number
  sport: 'tennis' | 'basketball' | 'football'
}[] = [
  { at: [-330, -600], width: 15, depth: 28, sport: 'basketball' },
  { at: [-352, -600], width: 15, depth: 28, sport: 'basketball' },
  { at: [-374, -600], width: 15, depth: 28, sport: 'basketball' },
  { at: [-330, -500], width: 11, depth: 24, sport: 'tennis' },
  { at: [-350, -500], width: 11, depth: 24, sport: 'tennis' },
  { at: [-370, -500], width: 11, depth: 24, sport: 'tennis' },
  { at: [-390, -500], width: 11, depth: 24, sport: 'tennis' },
  { at: [-110, 312], width: 100, depth: 64, sport: 'football' },
  { at: [30, 310], width: 28, depth: 15, sport: 'basketball' },
  { at: [30, 332], width: 28, depth: 15, sport: 'basketball' },
  { at: [76, 310], width: 24, depth: 11, sport: 'tennis' },
  { at: [76, 330], width: 24, depth: 11, sport: 'tennis' },
]

const plazas: Polygon[] = [
  rectangle([164, -422], 66, 30),
  rectangle([302, -424], 92, 26),
  rectangle([164, -256], 84, 18),
  { outer: circle([532, -532], 40, 40), holes: [] },
  rectangle([-206, -768], 60, 18),
  rectangle([648, -318], 40, 46),
  rectangle([86, 448], 66, 24),
  rectangle([-98, 698], 44, 12),
  rectangle([262, 122], 80, 12),
  { outer: circle([118, 40], 22, 32), holes: [] },
]

/**
 * The first corner alone decides: south of y = 0 is phase 1, the rest phase 2. A long area is not
 * split, so 望山大道, which starts at y -362, is phase 1 as a whole although it runs on to 1336.
 */
const phaseOf = ({ outer }: Polygon): '1' | '2' => (outer[0]![1] < 0 ? '1' : '2')

function surfaceList(): Surface[] {
  const list: Surface[] = []
  // The phase is worked out here, so callers give only kind and shape.
  const add: Add = (kind, area, afar) => {
    list.push({ kind, area, phase: phaseOf(area), afar })
  }

  for (const { shore } of lakes) {
    add('water', { outer: shore, holes: [] })
    // The shore path is 4 wide and leaves a strip of 7 between itself and the water, where the
    // willows go.
    add('path', band(shore, -11, -7))
  }
  for (const { line, width } of roads) {
    // The path is 5 wider than the road laid after it, which leaves a pavement of 2.5 on either
    // side.
    add('path', strip(line, width + 5))
    add('road', strip(line, width))
  }
  for (const { line, width } of footpaths) add('path', strip(line, width))
  for (const plaza of plazas) add('paving', plaza)
  addSports(add)
  // Needs the list as it stands by now: beds avoid what is in it, and its length decides how many
  // are added.
  addGardens(add, list)
  return list
}

type Add = (kind: SurfaceKind, area: Polygon, afar?: Polygon) => void

function addSports(add: Add) {
  const { at, straight, radius } = track
  // An inset shrinks only the radius, so the straights keep their length and all lanes stay
  // parallel.
  const lane = (inset: number) => stadium(at, straight, radius - inset)
  add('sport', { outer: lane(0), holes: [lane(9.8).reverse()] })
  // Seven lines at steps of 1.22 part the 9.8 wide ring into eight lanes; the last line begins
  // 8.54 from the outer edge.
  for (let line = 1; line <= 7; line++) {
    const painted = (width: number) => ({
      outer: lane(line * 1.22),
      holes: [lane(line * 1.22 + width).reverse()],
    })
    add('line', painted(0.14), line % 3 === 1 ? painted(0.4) : undefined)
  }
  // The same inset as the hole in the track, so lawn and track meet without a gap.
  add('lawn', { outer: lane(9.8), holes: [] })
  // Stripes 10 deep at steps of 20 leave equal stripes of plain lawn between them.
  for (const y of [-30, -10, 10, 30]) add('mown', rectangle([at[0], at[1] + y], 60, 10))
  for (const { at, width, depth, sport } of courts) {
    const field = sport === 'football'
    add(field ? 'lawn' : 'court', rectangle(at, width + 7, depth + 7))
    if (field) for (const x of [-40, -20, 0, 20, 40]) add('mown', rectangle([at[0] + x, at[1]], 10, depth))
    // The line lies inside the edge of the field: the hole is smaller by one line width on each
    // side.
    const frame = (line: number) => ({
      outer: rectangle(at, width, depth).outer,
      holes: [rectangle(at, width - 2 * line, depth - 2 * line).outer.reverse()],
    })
    // The halfway line crosses the shorter side, so it parts the longer one. On the 100 by 64
    // football field it runs from south to north.
    const middle = (line: number) => (width > depth ? rectangle(at, line, depth) : rectangle(at, width, line))
    add('line', frame(0.15), frame(0.4))
    add('line', middle(0.15), field ? middle(0.4) : undefined)
  }
}

/** A doorstep for every house, and planted beds along the fronts until the gardens are full. */
function addGardens(add: Add, list: Surface[]) {
  // This is the length of the whole list, not a number of beds. Each road, square or doorstep
  // added before takes the place of one bed.
  const gardens = 449
  const doors = buildings.filter(({ look }) => !['terrace', 'site', 'pavilion'].includes(look))
  for (const house of doors) {
    const [, front] = extentOf(house.outline.outer, house.at, house.turn ?? 0)
    // Its middle lies 5 before the front wall and it is 10 deep, so it begins right at the wall.
    add('path', rectangle(place([0, front - 5], house.at, house.turn ?? 0), 4, 10, house.turn))
  }
  const random = chance('planted beds')
  // Tests the corners of an area against buildings and listed surfaces; a corner in a surface's
  // hole counts as free. Other beds are passed over, so beds may overlap each other.
  const free = (area: Polygon) =>
    area.outer.every(
      (point) =>
        !buildings.some(({ outline }) => inside(point, outline.outer)) &&
        !list.some(
          ({ kind, area }) =>
            kind !== 'bed' && inside(point, area.outer) && !area.holes.some((hole) => inside(point, hole)),
        ),
    )
  // Goes round the houses again and again, one try for each house per round. Failed tries do not
  // count toward the goal, so the loop relies on there being at least one door and room enough for
  // the beds.
  for (let round = 0; list.length < gardens; round++) {
    const house = doors[round % doors.length]!
    const [left, front, right] = extentOf(house.outline.outer, house.at, house.turn ?? 0)
    const width = 4 + random() * 9
    // Keeps the bed within the ends of a front that is wider than the bed. For a front from -20 to
    // 20, a width of 10 and a draw of 0.5, x is -20 + 5 + 0.5 * 30 = 0.
    const x = left + width / 2 + random() * (right - left - width)
    // The middle is 1.8 to 2.4 before the wall and the bed 2.2 deep, which leaves a gap of 0.7 to
    // 1.3 at the wall.
    const bed = rectangle(
      place([x, front - 1.8 - random() * 0.6], house.at, house.turn ?? 0),
      width,
      2.2,
      house.turn,
    )
    if (free(bed)) add('bed', bed)
  }
}

/** Left, front and right edge of an outline as seen by someone who stands before the house. */
function extentOf(ring: Ring, at: Point, turn: number): [number, number, number] {
  // Moves the house to the origin and turns it back, so that its front faces south and is the
  // least y. The results are relative to the house; callers bring them back with place and the
  // same turn.
  const local = ring.map(([x, y]) => place([x - at[0], y - at[1]], [0, 0], -turn))
  const xs = local.map(([x]) => x)
  return [Math.min(...xs), Math.min(...local.map(([, y]) => y)), Math.max(...xs)]
}

/**
 * Has to stay below the tables, since surfaceList reads them as soon as it is called here.
 */
export const surfaces = surfaceList()

/** The soft edge of the campus's own ground. */
export const campusGround: Ring = smooth(
  [
    [west + 60, south + 30],
    [-200, south + 6],
    [140, south + 4],
    [460, south + 10],
    [east - 16, south + 60],
    [east - 3, -500],
    [east - 3, -318],
    [east - 6, -180],
    [520, -120],
    [440, 60],
    [420, 320],
    [410, 620],
    [330, 880],
    [230, 1180],
    [120, 1330],
    [-120, north - 8],
    [-330, north - 6],
    [-420, 1180],
    [-400, 900],
    [-480, 700],
    [west + 8, 480],
    [west + 6, 200],
    [-500, -40],
    [west + 10, -300],
    [west + 6, -640],
  ],
  true,
  14,
)

/**
 * Bridges are not among the surfaces, so nothing that reads that list knows of them. This one
 * starts on land beside the shore point 84,-690 and bends twice on its way over the water.
 */
export const bridges: { line: Ring; width: number }[] = [
  {
    width: 2.6,
    line: route('84,-694 84,-664 98,-640 90,-604'),
  },
]
/**
 * A line, not an outline: it starts on the north shore and reaches 48 to the south, out over the
 * lake.
 */
export const pier: Ring = route('248,-440 248,-488')
