/*
 * Builds the places of the campus from the plan and writes them as two JSON files. Houses, rooms,
 * fittings, street furniture and open-air spots each yield points that campusPlace turns into
 * records, and campusPlaces joins them in that order. referencePlaces reuses the named ones and
 * adds the guide's markers and some benches. Both lists are built when the module loads, so the
 * constants and arrow functions they need must stand above them; writePlaces only stores the
 * results.
 */
import { type Building, building, buildings, nameOf } from '../plan/campus'
import { chance } from '../plan/chance'
import { along, beside, inside, lengthOf } from '../plan/curves'
import { courts, lakes, roads } from '../plan/grounds'
import { houseKinds, landmarks, outdoors, type PlaceKind, rooms, services } from '../plan/places'
import { type Point, place, type Ring } from '../plan/shapes'
import { write } from '../write'
import { campusPlace } from './elements'

export const noted = '2026-10-08T02:00:00Z'

/** Any spot under a house's roof; the same words give the same spot. */
function spotIn({ key, outline }: Building, what: string): Point {
  const random = chance(`${key} ${what}`)
  const [xs, ys] = [outline.outer.map(([x]) => x), outline.outer.map(([, y]) => y)]
  const between = (values: number[]) =>
    Math.min(...values) + random() * (Math.max(...values) - Math.min(...values))
  // Draws points in the bounding box until one lies inside the outline and outside its courtyards.
  // The generator is made before the loop, so a rejected spot leads to new draws from it. The
  // outline must enclose some area, or the loop would not end.
  for (;;) {
    const spot: Point = [between(xs), between(ys)]
    if (inside(spot, outline.outer) && !outline.holes.some((hole) => inside(spot, hole))) return spot
  }
}

const schoolPages = 'https://www.kolu.example/'

/** When a house or a counter is open and how to reach it, in map tags. */
function serviceTags(of: string): Record<string, string> {
  // A key without an entry gives an empty object, and missing fields spread to nothing, so no
  // empty tags arise.
  const { hours, phone, page } = services[of] ?? {}
  return {
    ...(hours && { opening_hours: hours }),
    ...(phone && { phone }),
    ...(page && { website: schoolPages + page }),
  }
}

const isNamed = (house: Building) => house.name !== undefined || house.called !== undefined

const namedHouses = () =>
  buildings.filter(isNamed).map((house) => {
    const kind = houseKinds[house.key] ?? (house.look === 'residence' ? 'dormitory' : 'teachingHouse')
    const { id, english } = house
    const more = serviceTags(house.key)
    // Passing the house's id gives the place the same id as the building, which is how the two can
    // be matched later.
    return campusPlace({ kind, at: spotIn(house, 'middle'), name: nameOf(house), english, id, more })
  })

const insideHouses = () =>
  rooms.map(([key, floor, name, english, kind]) =>
    campusPlace({ kind, at: spotIn(building(key), name), name, english, floor, more: serviceTags(name) }),
  )

const closedLooks = new Set(['terrace', 'site', 'shelter', 'pavilion', 'gate', 'tower'])
/**
 * Street furniture picks houses from this list by index, so adding or removing a look above also
 * changes which houses get bicycle racks and bins.
 */
const openHouses = buildings.filter(({ look }) => !closedLooks.has(look))

/** Taps, toilets, a defibrillator and doors: what every larger house has. */
const fittings = () =>
  openHouses.flatMap((house) => {
    const things = [campusPlace({ kind: 'entrance', at: doorOf(house) })]
    if (house.look === 'residence') {
      // The offset is in the house's own directions and turns with it: nine metres along the front
      // from the door and two towards the back.
      things.push(campusPlace({ kind: 'parcels', at: place([9, 2], doorOf(house), house.turn ?? 0) }))
    }
    // This asks for name alone, so a house that has only called stops here although it is listed
    // among the named houses.
    if (!house.name) return things
    things.push(campusPlace({ kind: 'defibrillator', at: spotIn(house, 'aid'), floor: '1' }))
    if (house.look === 'residence') return things
    // Floors stop at 4, and a house without levels counts as one floor. Water comes on odd floors
    // only: six levels give toilets on 1 to 4 and water on 1 and 3.
    for (let floor = 1; floor <= Math.min(house.levels ?? 1, 4); floor++) {
      things.push(campusPlace({ kind: 'toilets', at: spotIn(house, `toilets ${floor}`), floor: `${floor}` }))
      if (floor % 2)
        things.push(campusPlace({ kind: 'water', at: spotIn(house, `water ${floor}`), floor: `${floor}` }))
    }
    return things
  })

function doorOf({ outline, at, turn = 0 }: Building): Point {
  // Undoes the move and the turn, in that order, so that the lowest y is the front of the house as
  // it was drawn.
  const fronts = outline.outer.map(([x, y]) => place([x - at[0], y - at[1]], [0, 0], -turn)[1])
  // The door lies on the middle line, 0.4 m behind the frontmost point: a front at -10 gives [0,
  // -9.6], which is then turned and moved with the house.
  return place([0, Math.min(...fronts) + 0.4], at, turn)
}

/**
 * along receives a spacing, not a count: a line of 1200 m and a count of 12 make it 100 m.
 */
const spread = (line: Ring, count: number) => along(line, lengthOf(line) / count).map(({ at }) => at)
/**
 * Repeats the first point at the end, so that the closing side of a shore counts as part of the
 * line.
 */
const round = (ring: Ring) => [...ring, ring[0]!]

/** How far a bus stop may be from what it is named after. */
const stopReach = 150

/** Each stop is named after what stands by it; what everybody knows counts as five times as near. */
function busStops(stops: Point[]) {
  // Houses are measured from their outline corners, sights and gates from their one point. The
  // pattern drops a leading number such as "V18 " from a house's name but keeps it before 教学楼,
  // which would not tell houses apart by itself.
  const neighbours = [
    ...buildings.filter(isNamed).map((house) => ({
      name: house.short ?? nameOf(house).replace(/^[TVD]\d+ (?!教学楼)/, ''),
      points: house.outline.outer,
      weight: landmarks.includes(house.key) ? 0.2 : 1,
    })),
    ...outdoors
      .filter(([, name, , kind]) => name && (kind === 'sight' || kind === 'gate'))
      .map(([at, name]) => ({ name, points: [at], weight: 1 })),
  ]
  const pairs = stops.flatMap((at) =>
    neighbours.map(({ name, points, weight }) => {
      const distance = Math.min(...points.map(([x, y]) => Math.hypot(x - at[0], y - at[1])))
      // distance stays unweighted for the check against stopReach, while order decides who goes
      // first: a landmark 100 m away gets 20 and comes before an ordinary house at 30 m.
      return { at, name, distance, order: distance * weight }
    }),
  )
  // The keys are the point arrays themselves, compared by identity, so the pairs must carry the
  // same arrays as stops.
  const named = new Map<Point, string>()
  for (const { at, name, distance } of pairs.sort((one, other) => one.order - other.order)) {
    // Pairs come in rising order, and each stop takes one name and each name one stop. A stop
    // whose neighbours are too far or already used stays unnamed and is left out of the result.
    if (distance > stopReach || named.has(at) || [...named.values()].includes(name)) continue
    named.set(at, name)
  }
  return [...named].map(([at, name]) => campusPlace({ kind: 'busStop', at, name: `${name}站` }))
}

function streetFurniture() {
  // The two streets with bus stops are taken by their position in roads, so reordering that list
  // moves the stops.
  const ring = roads[0]!.line
  const avenue = roads[1]!.line
  const stops = [...spread(beside(ring, -7), 12), ...spread(beside(avenue, 7), 8)]
  // Road hydrants are spaced by length, about one per 130 m: a road of 520 m asks for 4. Racks go
  // to houses at odd indexes, bins to every fourth house starting with the first.
  const kindsAlong: [PlaceKind, Point[]][] = [
    ['hydrant', roads.flatMap(({ line }) => spread(beside(line, 6), Math.round(lengthOf(line) / 130)))],
    [
      'bicycleParking',
      openHouses
        .filter((_, index) => index % 2)
        .map((house) => place([-12, -3], doorOf(house), house.turn ?? 0)),
    ],
    [
      'waste',
      openHouses
        .filter((_, index) => index % 4 === 0)
        .map((house) => place([16, -4], doorOf(house), house.turn ?? 0)),
    ],
    [
      'bench',
      [...lakes.map(({ shore }) => round(shore)), ...roads.map(({ line }) => line)].flatMap((line) =>
        spread(beside(line, -12), 16),
      ),
    ],
    [
      'parking',
      [
        [610, -280],
        [-150, -770],
        [230, 110],
        [-380, 150],
        [560, -800],
        [330, 700],
      ],
    ],
    [
      'parkingEntrance',
      [
        [620, -300],
        [-132, -770],
        [214, 104],
        [-366, 146],
      ],
    ],
    [
      'charging',
      [
        [614, -276],
        [226, 114],
        [-384, 154],
        [556, -796],
      ],
    ],
    [
      'bollard',
      [
        [164, -352],
        [114, -40],
        [24, -362],
        [416, -346],
        [186, 590],
        [-308, 440],
        [478, -346],
        [60, 110],
      ],
    ],
  ]
  // Banks belong to the counters below by index, so both lists must keep the same length and
  // order.
  const banks = ['汀岸银行', '芦花银行', '汀岸银行', '小舟银行', '芦花银行', '小舟银行']
  const counters: Point[] = [
    'canteen',
    'administration',
    'library',
    'lake-canteen',
    'V18',
    'sports-hall',
  ].map((key) => spotIn(building(key), 'bank'))
  return [
    ...busStops(stops),
    ...kindsAlong.flatMap(([kind, spots]) => spots.map((at) => campusPlace({ kind, at }))),
    ...counters.map((at, index) =>
      campusPlace({ kind: 'atm', at, floor: '1', more: { operator: banks[index]! } }),
    ),
  ]
}

/**
 * Pitch numbers run through all courts together, not per sport: a tennis court followed by a
 * football one gives 网球场 1 and 足球场 2.
 */
const openAir = () => [
  ...outdoors.map(([at, name, english, kind]) => campusPlace({ kind, at, name, english })),
  ...courts.map(({ at, sport }, index) =>
    campusPlace({
      kind: 'pitch',
      at,
      name: `${{ tennis: '网球', basketball: '篮球', football: '足球' }[sport]}场 ${index + 1}`,
      more: { sport },
    }),
  ),
]

export const campusPlaces = [
  ...namedHouses(),
  ...insideHouses(),
  ...fittings(),
  ...streetFurniture(),
  ...openAir(),
]

/** What only the printed guide knows, at the points where it puts its markers. */
const guideOnly: [at: Point, name: string, kind: PlaceKind][] = [
  [[210, -700], '南岸观景点', 'sight'],
  [[-20, -640], '芦苇湾', 'sight'],
  [[450, -500], '东岸草坪', 'garden'],
  [[120, -100], '银杏道', 'garden'],
  [[-100, -520], '长廊北口', 'entrance'],
  [[-100, -400], '长廊南口', 'entrance'],
  [[344, -424], '图书馆南门', 'entrance'],
  [[352, -388], '图书馆东门', 'entrance'],
  [[20, 420], '北湖南岸', 'sight'],
  [[-210, 470], '听荷步道', 'sight'],
  [[60, -150], '会堂草坪', 'garden'],
  [[-420, -380], '西林小径', 'garden'],
]

function referencePlaces() {
  const source = (dataset: 'full' | 'basic', properties: object) => ({ dataset, layer: 'poi', properties })
  // These are entered as benches with an empty name, six metres along the front from the door and
  // six metres out from it.
  const lockers = openHouses
    .filter((house) => house.look === 'stone' && !house.name)
    .map((house): [Point, string, PlaceKind] => [place([6, -6], doorOf(house), house.turn ?? 0), '', 'bench'])
  const added = [...guideOnly, ...lockers].map(([at, name, kind]) => {
    const record = campusPlace({ kind, at, name })
    return {
      ...record,
      mapSources: [source('full', { name: record.name, class: record.category })],
      vectorOnly: true,
    }
  })
  // Only records with a name tag and without an office tag are carried over; the rest stay in the
  // campus file alone.
  const matched = campusPlaces
    .filter(({ tags }) => tags.name && !tags.office)
    .map((record) => ({
      ...record,
      mapSources: [
        source('full', { name: record.name, class: record.category }),
        source('basic', { name: record.name, 'name:latin': record.name_en }),
      ],
    }))
  const records = [...matched, ...added]
  // Carried-over records have two sources and added ones have one, so 10 of the first and 3 of the
  // second give 23.
  const sourcePointRecords = records.reduce((sum, { mapSources }) => sum + mapSources.length, 0)
  return { places: records, counts: { sourcePointRecords, added: added.length } }
}

export const reference = referencePlaces()

export function writePlaces() {
  const folder = 'static/campus-map/data/processed'
  write(`${folder}/campus-places.json`, JSON.stringify({ places: campusPlaces, sourceTimestamp: noted }))
  write(`${folder}/reference-places.json`, JSON.stringify(reference))
  return `${campusPlaces.length} places, ${reference.counts.added} more from the printed guide`
}
