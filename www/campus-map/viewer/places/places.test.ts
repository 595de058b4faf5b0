/*
 * Follows places from raw tags to search results. The first tests use small hand-made elements
 * around one square house to fix how things are named, assigned to a building, joined by id and
 * labelled. The last test runs the same steps over the processed JSON files: nearby places are
 * built, joined with the reference places and then with the buildings, the spelling is prepared,
 * and only then does it search.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { lonLatToPlane, planeToLonLat } from '../../../../contracts/campus-plane'
import {
  placeCategory,
  placeDisplayName,
  placeType,
  placeTypeName,
  type Tags,
} from '../../../../contracts/place-kinds'
import {
  buildNearbyPlaces,
  defaultLabelSet,
  type MapElement,
  mergeBuildingPlaces,
  mergeReferencePlaces,
  placesFromElements,
} from './assemble'
import { filterPlaces, searchBuildings } from './find'
import { type CampusBuilding, type CampusPlace, nameOf } from './records'
import { placeSearchKey, prepareSearchSpelling } from './spelling'
import { createSurroundingMap } from './surrounding-map'

/**
 * The path is resolved from this module and not from the working directory, so the tests can be
 * started anywhere. The parsed value is untyped; callers state the type they expect.
 */
const read = (name: string) =>
  JSON.parse(
    readFileSync(
      new URL(`../../../../static/campus-map/data/processed/${name}.json`, import.meta.url),
      'utf8',
    ),
  )

// Several rows settle which tag wins when two could decide: highway before shop, amenity before
// building. The value "constructor" is a name that every plain JavaScript object inherits, so a
// careless table lookup would find something there; the row expects the general amenity instead.
test.each<{ tags: Tags; type: string; category: string; name: string }>([
  { tags: {}, type: 'other', category: 'other', name: '其他地点' },
  { tags: { highway: 'bus_stop', shop: 'kiosk' }, type: 'bus_stop', category: 'transport', name: '公交站' },
  {
    tags: { emergency: 'defibrillator' },
    type: 'defibrillator',
    category: 'health',
    name: 'AED 自动体外除颤器',
  },
  { tags: { emergency: 'phone' }, type: 'amenity', category: 'health', name: '其他设施' },
  { tags: { building: 'yes', amenity: 'restaurant' }, type: 'restaurant', category: 'dining', name: '餐厅' },
  { tags: { barrier: 'bollard' }, type: 'bollard', category: 'other', name: '隔离柱' },
  { tags: { barrier: 'gate' }, type: 'gate', category: 'entrance', name: '出入口' },
  { tags: { office: 'lost_property' }, type: 'lost_property_office', category: 'office', name: '失物招领处' },
  { tags: { amenity: 'constructor' }, type: 'amenity', category: 'facility', name: '其他设施' },
  { tags: { amenity: 'atm', brand: '舟行' }, type: 'atm', category: 'facility', name: '舟行 ATM' },
  { tags: { leisure: 'water', name: '澜湖' }, type: 'water', category: 'leisure', name: '澜湖' },
])('$tags is a $type', ({ tags, type, category, name }) => {
  expect([placeType(tags), placeCategory(tags), placeDisplayName(tags)]).toEqual([type, category, name])
  expect(placeTypeName(tags)).toBeTruthy()
})

/**
 * The size is half a side, so square(50) is 100 m wide. The ring is left open: its first corner is
 * not repeated at the end.
 */
const square = (size: number): [number, number][] => [
  [-size, -size],
  [size, -size],
  [size, size],
  [-size, size],
]
/**
 * The walls enclose 100 by 100 m with a courtyard of 20 by 20 m in the middle, and the top lies at
 * 1 + 9 = 10 m. The cast is needed because required fields such as height_status are left out.
 */
const house = {
  id: 'way/1',
  name: '未命名建筑 1',
  phase: '2',
  construction_status: 'built',
  geometry: [{ outer: square(50), holes: [square(10)] }],
  base_elevation_m: 1,
  height_m: 9,
  centroid: [0, 0],
} as unknown as CampusBuilding

/**
 * Takes plane metres and stores degrees, as map elements do. The id comes from the coordinates,
 * and whatever is in more is spread last and so overrides it.
 */
const at = (x: number, y: number, more: Partial<MapElement> = {}): MapElement => {
  const [lon, lat] = planeToLonLat(x, y)
  return { type: 'node', id: `${x},${y}`, lon, lat, ...more }
}

test('a thing belongs to the building around it, unless it stands in the courtyard or too far away', () => {
  // Two elements carry id 7, and neither is expected in the result: one lies 5001 m out, the other
  // repeats its id close to the origin.
  const far = { ...at(0, 5001), id: 7 }
  const made = placesFromElements({ elements: [at(20, 0), at(5, -5), far, { ...at(1, 1), id: 7 }] }, [house])
  // The point (20, 0) lies between the courtyard's edge at 10 and the outer wall at 50, so it
  // takes the house's phase, and its label height of 12 is the roof at 10 plus 2. The point (5,
  // -5) is in the courtyard: no building, phase 1, height 2.
  expect(made.map(({ building_id, phase, labelHeight }) => [building_id, phase, labelHeight])).toEqual([
    ['way/1', '2', 12],
    [null, '1', 2],
  ])
  expect(lonLatToPlane(made[0]!.lon!, made[0]!.lat!)[0]).toBeCloseTo(20, 6)
})

test('known places keep what they are and learn what the guide says; a building takes its place’s name', () => {
  // Type way and id 1 give the id "way/1", which is also the id of the house. That shared id is
  // what later lets the building take this place's name.
  const [canteen] = placesFromElements(
    { elements: [at(20, 0, { type: 'way', id: 1, tags: { name: '湖畔食堂', short_name: '湖食' } })] },
    [house],
  )
  // The copy keeps the canteen's id, so under that id its other name must not replace the known
  // one. Under "node/9" the same record is unknown and is added as a place of its own.
  const guide = {
    ...canteen!,
    name: '别名',
    mapSources: [{ dataset: 'full' as const, layer: 'x', properties: {} }],
  }
  const merged = mergeReferencePlaces([canteen!], { places: [guide, { ...guide, id: 'node/9' }] })
  expect(merged.map(({ id, name }) => [id, name])).toEqual([
    ['way/1', '湖畔食堂'],
    ['node/9', '别名'],
  ])
  const [building] = mergeBuildingPlaces([house], merged)
  // The sources were only on the guide's record, so finding them here shows that they passed
  // through the merged place to the building.
  expect(building).toMatchObject({ display_name: '湖畔食堂', mapSources: guide.mapSources })
  expect(building!.aliases).toContain('湖食')
})

test('a road around the campus is a place once, also when it comes twice', () => {
  const road = {
    name: '澜汀路',
    source_url: 'https://maps.quelmaris.example/way/3',
    point: [9, 9] as [number, number],
  }
  const nearby = buildNearbyPlaces(
    { poiElements: [at(0, 900)], roads: [road, road], sourceTimestamp: '2026' },
    [],
    [],
  )
  expect(nearby.map(({ id, phase, labelHeight }) => [id.split('/')[0], phase, labelHeight])).toEqual([
    ['node', 'nearby', 2],
    ['way', 'nearby', 1],
  ])
  // A query of blanks counts as no query, so both nearby entries may carry a label. In the scope
  // "places" neither may.
  expect(defaultLabelSet(nearby, { view: '1' }, { query: ' ' }).size).toBe(2)
  expect(defaultLabelSet(nearby, { view: '1' }, { scope: 'places' }).size).toBe(0)
})

test('the shipped campus is found by words, pinyin and initials, and its names need no converter', async () => {
  const surroundings = read('surroundings')
  const campus: CampusBuilding[] = read('viewer-campus').buildings
  const own: CampusPlace[] = read('campus-places').places
  const near = buildNearbyPlaces(surroundings, campus, own)
  const places = mergeReferencePlaces([...own, ...near], read('reference-places'))
  const buildings = mergeBuildingPlaces(campus, places)
  await prepareSearchSpelling([...buildings, ...places].map(nameOf))

  // Compares names and not records, which keeps the expectations below readable.
  const named = (query: string, phase = 'all') => searchBuildings(buildings, { query, phase }).map(nameOf)
  expect(named('tsg').some((name) => name.includes('学习资源中心'))).toBe(true)
  // Full-width letters must find the same buildings in the same order as plain ones.
  expect(named('ＴＳＧ')).toEqual(named('tsg'))
  // A phase written into the query works like the phase filter: pinyin plus "一期" over all phases
  // equals the Chinese word with phase 1.
  expect(named('tushuguan 一期')).toEqual(named('图书馆', '1'))
  expect(named('没有这座楼')).toEqual([])
  expect(named('4号楼')).toEqual(['T4 教学楼'])
  expect(named('吃饭')).toContain('临水食堂')
  for (const query of ['kafei', '厕所', '超市', '取款', '吃饭']) {
    expect(filterPlaces(places, { query }).length, query).toBeGreaterThan(0)
  }

  const position: [number, number] = [0, 0]
  // The position is the origin, so the length of a centroid is its distance. The expected order is
  // sorted from a copy, because sort changes the array it is called on.
  const nearest = filterPlaces(places, { category: 'dining', position }).map(({ centroid }) =>
    Math.hypot(...centroid),
  )
  expect(nearest).toEqual([...nearest].sort((one, other) => one - other))
  expect(placeSearchKey(buildings[0]!)).not.toMatch(/\s/)

  const map = createSurroundingMap(surroundings)
  // Switching off the roads must hide the paths along with them, and nothing else in the group.
  map.update(true, { roads: false })
  const hidden = map.group.children.filter(({ visible }) => !visible).map(({ name }) => name)
  expect(hidden).toEqual(['Surrounding roads', 'Surrounding paths'])
})
