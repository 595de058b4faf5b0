/*
 * Builds the land outside the campus: river, streets, trails, woods, fields, ponds and houses, and
 * gathers it by kind into layers of polygons. It all happens once, from top to bottom, while the
 * module loads, and the order counts. The houses need the streets, the river and the ponds, the
 * farmland needs the finished houses to keep away from them, and the layers need everything.
 * Beyond the detailed region, the ground, the farmland and the longer ways run on to the same far
 * limit.
 */
import { chance } from './chance'
import { along, beside, curve, distanceTo, inside, smooth, strip } from './curves'
import { campusGround } from './grounds'
import { area, type Point, type Polygon, place, type Ring } from './shapes'

/** The land around the campus: hills to the north and west, a village behind them, a river and a small town. */
export const regionBounds = [-2500, -2300, 2600, 3000] as const

/**
 * Gives all outlines the same direction by turning those whose area comes out negative. toReversed
 * makes a copy, so a ring that is also used elsewhere keeps its order.
 */
const flat = (outer: Ring): Polygon => ({ outer: area(outer) < 0 ? outer.toReversed() : outer, holes: [] })

/**
 * The middle line of the river, not a bank: layers makes it 46 wide, and cottages measures its
 * distance from here.
 */
export const river = curve(
  `
      -900,3000 -1120,2560 -1060,2100 -1240,1640 -1180,1180 -1000,700 -1060,200 -960,-300
      -1020,-800 -820,-1300 -300,-1560 300,-1500 900,-1640 1500,-1560 2100,-1800 2600,-1760
    `,
  false,
  40,
)

interface Way {
  /**
   * cottages finds a street by this exact name, so a renamed way has to be renamed in its table
   * too.
   */
  name: string
  width: number
  line: Ring
}

/**
 * Some ends are shared and have to move together: 澜汀路, 南门街 and 望山路 start where 环湖路, 南苑路 and 望山大道
 * of the campus end or begin, and ways that leave the region are taken up in the table of what
 * lies beyond.
 */
export const highways: Way[] = [
  {
    name: '澜汀路',
    width: 16,
    line: curve('684,-318 900,-340 1300,-260 1800,-320 2600,-200', false, 40),
  },
  {
    name: '沿河路',
    width: 11,
    line: curve(
      `
      2600,-1500 1900,-1420 1200,-1380 500,-1290 -200,-1330 -700,-1120 -860,-700 -800,-200
      -840,300 -780,800 -960,1300 -1000,1800 -860,2300 -700,3000
    `,
      false,
      40,
    ),
  },
  {
    name: '南门街',
    width: 12,
    line: curve('140,-900 150,-1060 180,-1290', false, 30),
  },
  {
    name: '东环路',
    width: 13,
    line: curve('1100,-1390 1060,-900 1090,-330 1010,300 900,900 780,1500 700,2100 800,3000', false, 40),
  },
  {
    name: '望山路',
    width: 9,
    line: curve('-190,1336 -260,1480 -300,1640 -180,1860 40,1980', false, 30),
  },
  {
    name: '芦岸路',
    width: 9,
    line: curve('-980,1820 -600,1900 -200,1960 40,1980 380,2060 730,1960', false, 30),
  },
  {
    name: '书香里',
    width: 8,
    line: curve('1090,-330 1300,-560 1560,-640 1800,-320', false, 30),
  },
  {
    name: '梧桐巷',
    width: 7,
    line: curve('1300,-260 1340,-20 1560,120 1900,60 1800,-320', false, 30),
  },
  {
    name: '稻香路',
    width: 8,
    line: curve('1030,500 1400,620 1900,700 2600,640', false, 40),
  },
  {
    name: '石桥路',
    width: 8,
    line: curve('-830,60 -1200,20 -1700,120 -2500,60', false, 40),
  },
  {
    name: '渡口路',
    width: 7,
    line: curve('180,-1290 200,-1500 260,-1760 200,-2300', false, 40),
  },
  {
    name: '南巷',
    width: 6,
    line: curve('150,-1060 360,-1080 560,-1060 700,-1150 720,-1310', false, 30),
  },
]

/**
 * The first three start at corners that also shape the edge of the campus ground.
 */
export const trails: Ring[] = [
  curve('-420,1180 -560,1320 -620,1520 -480,1700 -300,1640', false, 20),
  curve('-500,-40 -640,60 -700,300 -640,560 -500,700', false, 20),
  curve('330,880 480,960 560,1160 460,1380 240,1420 -100,1460', false, 20),
  curve('-560,-640 -700,-700 -860,-700', false, 20),
  curve('40,1980 120,2200 -40,2400 -300,2500', false, 20),
]

/** Rounded woods and hills: middle, half width, half depth, turn. */
const woods: [Point, number, number, number][] = [
  [[-480, 1560], 330, 190, 24],
  [[260, 1620], 360, 180, -12],
  [[-40, 1660], 240, 120, 6],
  [[640, 1180], 170, 300, 14],
  [[-620, 420], 150, 420, 8],
  [[-650, -420], 130, 300, -8],
  [[620, 420], 170, 360, 6],
  [[-1700, 900], 420, 560, 20],
  [[-1800, -700], 460, 420, -16],
  [[1600, 1300], 500, 330, 12],
  [[1900, 2200], 480, 420, 30],
  [[-1800, 2300], 480, 440, -20],
  [[-300, 2620], 420, 220, 8],
  [[-900, -1900], 520, 260, 10],
  [[1300, -2000], 560, 210, -8],
  [[-1500, 1700], 300, 260, 40],
  [[-2150, 300], 300, 330, 0],
  [[-1500, -1450], 420, 260, 24],
  [[-560, -1380], 170, 130, 0],
  [[520, -1900], 330, 190, 4],
  [[2120, -1050], 360, 250, -10],
  [[1420, -1130], 250, 160, 12],
  [[2200, 260], 260, 240, 6],
  [[260, 2420], 330, 260, 18],
  [[1180, 2560], 300, 330, -10],
  [[-860, 2360], 120, 330, 10],
  [[880, -1200], 130, 90, 0],
  [[830, 100], 70, 300, 4],
  [[900, 2050], 100, 300, 6],
]

/**
 * Sets 11 corners round an ellipse, each at 0.78 to 1.18 of its full reach, then smooths them. A
 * half width of 330 thus varies between about 257 and 389. Each wood has a generator named after
 * its index, so the draws for one do not use up those of another.
 */
function blob([at, width, depth, turn]: (typeof woods)[number], index: number): Ring {
  const random = chance(`wood ${index}`)
  const corners = Array.from({ length: 11 }, (_, corner): Point => {
    const angle = (corner / 11) * Math.PI * 2
    const reach = 0.78 + random() * 0.4
    return place([Math.cos(angle) * width * reach, Math.sin(angle) * depth * reach], at, turn)
  })
  return smooth(corners, true, 45)
}

/** Meadows and thickets all round the campus: up to the roads, the first houses of the town and the village. */
export const belt = curve(
  `
  -700,-1120 -450,-1270 -200,-1330 -20,-1310 40,-1180 60,-1010 100,-890 190,-890 230,-970 420,-990 590,-965
  690,-1000 800,-1090 900,-1010 935,-820 925,-620 880,-480 740,-440 660,-400 660,-270 760,-220 890,-190
  925,-60 895,160 880,380 830,580 860,780 885,950 845,1200 780,1500 735,1800 560,1880 200,1870 -80,1840
  -330,1810 -640,1800 -990,1760 -960,1300 -850,1040 -780,800 -800,560 -840,300 -800,-200 -860,-700 -820,-920
  `,
  true,
  30,
)

const groves = [belt, ...woods.map(blob)].map(flat)

/** Paddies and vegetable plots: corner, columns, rows and turn of each patchwork. */
const patchworks: [Point, number, number, number][] = [
  [[1160, 660], 6, 4, 6],
  [[-760, 2080], 4, 3, 12],
  [[-2300, -180], 6, 3, -4],
  [[-560, -1260], 3, 2, 6],
  [[1250, -1330], 7, 2, -3],
  [[-200, 2200], 3, 2, 14],
]

const fields = patchworks.flatMap(([corner, columns, rows, turn]) =>
  [...Array(columns * rows)].map((_, index): Polygon => {
    // Plots are 164 by 100 on steps of 176 by 112, which leaves strips of 12 between them. With 6
    // columns, index 7 is column 1 of row 1 and starts at [176, 112].
    const [x, y] = [(index % columns) * 176, Math.floor(index / columns) * 112]
    const plot: Ring = [
      [x, y],
      [x + 164, y],
      [x + 164, y + 100],
      [x, y + 100],
    ]
    // Every plot turns about the corner of the patchwork, not its own, so the rows stay in line.
    return flat(plot.map((point) => place(point, corner, turn)))
  }),
)

/** How far the land reaches in every direction; from the campus's hills one sees no end of it. */
const reach = 8000

/** Where river and roads go on beyond the region. */
const beyond = {
  river: [
    '-900,3000 -760,3600 -1400,4700 -1700,6200 -2600,8000',
    '2600,-1760 3500,-1900 4800,-2700 8000,-3200',
  ],
  roads: [
    '2600,-200 3600,100 5200,-100 8000,700',
    '2600,-1500 3900,-1300 5600,-1900 8000,-2000',
    '-700,3000 -420,3900 -700,5400 -300,8000',
    '800,3000 900,4200 1900,5600 2300,8000',
    '2600,640 3600,900 4700,2000 8000,3100',
    '-2500,60 -3700,-200 -5300,300 -8000,-100',
    '200,-2300 0,-3400 500,-5200 200,-8000',
  ],
}
/**
 * Each line begins on the very point where the river or a highway leaves the region and ends at
 * the far limit, 8000 out; a shifted end there would leave a break here.
 */
const waysBeyond = (lines: string[]) => lines.map((line) => curve(line, false, 300))
export const riverBeyond = waysBeyond(beyond.river)
export const roadsBeyond = waysBeyond(beyond.roads)

/** The ground in many pieces: one huge face loses its depth far away, and what lies below shows through. */
function tiles(): Polygon[] {
  const size = 2000
  // Eight steps from -8000 to 6000 make 64 tiles. Twice the reach has to be a whole multiple of
  // the size, because an array cannot have a fractional length.
  const steps = [...Array((2 * reach) / size)].map((_, index) => -reach + index * size)
  return steps.flatMap((x) =>
    steps.map((y) =>
      flat([
        [x, y],
        [x + size, y],
        [x + size, y + size],
        [x, y + size],
      ]),
    ),
  )
}

/** Farmland between all that: plots of a grid that grew crooked, with lanes between them. */
function farmland(): Polygon[] {
  const [wide, deep, lane] = [620, 460, 9]
  const random = chance('farmland')
  const columns = Math.ceil((2 * reach) / wide)
  const rows = Math.ceil((2 * reach) / deep)
  // One more corner than plots in each direction, 27 by 36 for 26 by 35 plots. Neighbours share
  // their corners, so however crooked the grid gets, no plot overlaps the next.
  const corners = Array.from({ length: (columns + 1) * (rows + 1) }, (_, index): Point => {
    const [column, row] = [index % (columns + 1), Math.floor(index / (columns + 1))]
    // Rows are shifted by 0, 186 and 372 in turn, which keeps the lanes from running straight
    // through.
    const shift = (row % 3) * 0.3 * wide
    // A corner strays by at most a quarter of a step, so two neighbours in a row stay at least 310
    // apart and cannot change places.
    return [
      Math.round(-reach + column * wide + shift + (random() - 0.5) * 0.5 * wide),
      Math.round(-reach + row * deep + (random() - 0.5) * 0.5 * deep),
    ]
  })
  const found: Polygon[] = []
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      const at = (right: number, up: number) => corners[(row + up) * (columns + 1) + column + right]!
      const plot = [at(0, 0), at(1, 0), at(1, 1), at(0, 1)]
      // Halfway along one diagonal, which is near enough for the distance tests and for drawing
      // the corners in.
      const middle: Point = [(plot[0]![0] + plot[2]![0]) / 2, (plot[0]![1] + plot[2]![1]) / 2]
      const isSettled = houses.some(({ at }) => Math.hypot(at[0] - middle[0], at[1] - middle[1]) < 420)
      // The draw comes first, so each plot uses exactly one whether or not it is kept. About one
      // plot in seven is left out even on open land.
      if (random() < 0.14 || isSettled || inside(middle, belt)) continue
      // Moves a coordinate 9 toward the middle: with the middle at 400, 100 becomes 109 and 700
      // becomes 691. Both neighbours draw back, so a lane is about twice that wide.
      const towards = (from: number, to: number) => Math.round(from + Math.sign(to - from) * lane)
      found.push(flat(plot.map(([x, y]): Point => [towards(x, middle[0]), towards(y, middle[1])])))
    }
  }
  return found
}

/**
 * Needed before the houses, which must not stand in a pond, and again for the water layer.
 */
export const ponds: { name: string; shore: Ring }[] = [
  {
    name: '小莲塘',
    shore: curve('1180,180 1240,150 1300,190 1290,250 1210,260', true, 15),
  },
  {
    name: '村口塘',
    shore: curve('-120,2060 -60,2040 0,2070 -20,2120 -100,2120', true, 15),
  },
]

/**
 * The outline is already turned and in place; the point is its middle, from which other houses and
 * the farmland measure their distance.
 */
export interface Cottage {
  outline: Ring
  at: Point
  place: 'village' | 'town' | 'lane'
  /** On its street: odd numbers on one side, even ones on the other. */
  number: number
}

/** Houses line up along the streets of the village, the town and the lane outside the south gate. */
function cottages(): Cottage[] {
  // Place, street, typical house size and spacing along the street. Streets higher up choose
  // first, since a later house gives way to those already found.
  const settled: [Cottage['place'], string, number, number][] = [
    ['village', '芦岸路', 12, 19],
    ['village', '望山路', 11, 20],
    ['town', '澜汀路', 26, 34],
    ['town', '书香里', 22, 28],
    ['town', '梧桐巷', 19, 26],
    ['town', '东环路', 26, 44],
    ['lane', '南巷', 16, 21],
    ['lane', '南门街', 18, 24],
    ['lane', '渡口路', 13, 30],
  ]
  const found: Cottage[] = []
  for (const [where, street, size, step] of settled) {
    const { line, width } = highways.find(({ name }) => name === street)!
    const random = chance(street)
    for (const side of [1, -1]) {
      // Goes up by two only when a house is built, so gaps leave no number out. The back row
      // carries on where the front row of its side stopped.
      let number = side > 0 ? 1 : 2
      for (const row of [0, 1]) {
        // For 澜汀路, 16 wide with size 26, the front row stands 8 + 9 + 13 = 30 from the middle of
        // the street and the back row 8 + 9 + 52 = 69.
        const distance = side * (width / 2 + 9 + size * (0.5 + row * 1.5))
        for (const { at, turn } of along(beside(line, distance), step)) {
          // The back row is thinner. This draw and the two for the size are made before any test,
          // so a rejected spot uses up as many as a built one.
          const keep = random() < (row ? 0.6 : 0.86)
          const [wide, deep] = [size * (0.8 + random() * 0.5), size * (0.5 + random() * 0.35)]
          // Streets run on past the settlement, so each place has its own limit: a box for the
          // village, a circle of 980 for the town and a southern end for the lane.
          const far =
            (where === 'village' && (at[0] < -760 || at[0] > 560 || at[1] < 1700)) ||
            (where === 'town' && Math.hypot(at[0] - 1300, at[1] + 250) > 980) ||
            (where === 'lane' && at[1] < -1420)
          const crowded = found.some(
            (other) => Math.hypot(other.at[0] - at[0], other.at[1] - at[1]) < size * 1.15,
          )
          // Checks all highways and not just its own, because streets cross and a back row can run
          // into the next one.
          const onStreet = highways.some(
            (way) => distanceTo(at, way.line, false) < way.width / 2 + size * 0.6,
          )
          // The river is measured from its middle line, so 50 leaves 27 between its bank and the
          // middle of a house.
          const inWater = distanceTo(at, river, false) < 50 || ponds.some(({ shore }) => inside(at, shore))
          const home = inside(at, campusGround) || distanceTo(at, campusGround) < 30
          if (!keep || far || crowded || onStreet || inWater || home) continue
          // Takes the turn of the street at this spot, so the house stands in line with it.
          const outline = (
            [
              [-1, -1],
              [1, -1],
              [1, 1],
              [-1, 1],
            ] as Point[]
          ).map(([x, y]) => place([(x * wide) / 2, (y * deep) / 2], at, turn))
          found.push({ outline, at, place: where, number })
          number += 2
        }
      }
    }
  }
  return found
}

/**
 * Has to come before greenery: farmland reads this list while it leaves out the plots near houses.
 */
export const houses = cottages()

export const greenery = { groves, fields: [...fields, ...farmland()] }

/**
 * Street widths are applied only here; the ways beyond the region have none of their own and all
 * get 12.
 */
export const layers = {
  land: tiles(),
  green: [...greenery.groves, ...greenery.fields],
  water: [
    strip(river, 46),
    ...riverBeyond.map((line) => strip(line, 46)),
    ...ponds.map(({ shore }) => flat(shore)),
  ],
  roads: [
    ...highways.map(({ line, width }) => strip(line, width)),
    ...roadsBeyond.map((line) => strip(line, 12)),
  ],
  paths: trails.map((line) => strip(line, 3)),
  buildings: houses.map(({ outline }) => flat(outline)),
}
