// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { preferredFacade } from './building-view'
import { contactLink, detailRows, hoursInWords } from './place-details'
import type { CampusBuilding, CampusPlace } from './records'
import { metaLine } from './result-rows'
import { readCategories, readLayers } from './stored-choices'

// The first row shows the host in lower case. The telephone rows drop blanks and brackets but keep
// the plus and the dash, and two digits are too few. The last row shows that the label decides: an
// address under another label gives no link.
test.each([
  ['网站', 'https://KOLU.example/cafe', 'https://kolu.example/cafe'],
  ['网站', 'kolu.example', undefined],
  ['网站', 'javascript:alert(1)', undefined],
  ['电话', ' +00 (571) 88-12 ', 'tel:+0057188-12'],
  ['电话', '12', undefined],
  ['电话', 'ext 12', undefined],
  ['邮箱', 'a@b.example', 'mailto:a%40b.example'],
  ['邮箱', 'a@b', undefined],
  ['备注', 'https://kolu.example', undefined],
])('%s “%s” leads to %s', (label, value, address) => {
  expect(contactLink(label, value)).toBe(address)
})

/**
 * Fills in only the fields these tests need; the cast hides that the rest are absent.
 */
const place = (more: Partial<CampusPlace>) =>
  ({
    kind: 'poi',
    name: '岸边咖啡',
    category: 'dining',
    phase: '1',
    floor: '',
    tags: {},
    ...more,
  }) as CampusPlace

test('a place tells what is known, and nothing else', () => {
  // The floor field is empty, so the level tag supplies the floor. The blank note must not become
  // a row.
  const tags = { building: 'yes', level: '2', 'addr:street': '湖路', 'addr:door': '3', note: ' ' }
  // The order of the rows counts too, and coordinates are padded to six decimals.
  expect(detailRows(place({ tags, lon: 151.2, lat: 27.36 }))).toEqual([
    ['类型', '其他建筑'],
    ['楼层', '2'],
    ['位置', '湖路 · 3'],
    ['地图坐标', '151.200000, 27.360000'],
  ])
})

test.each([
  ['Mo-Fr 08:00-20:00; Sa 09:00-12:00', '周一至周五 08:00-20:00; 周六 09:00-12:00'],
  ['06:30-22:00', '06:30-22:00'],
  ['24/7', '全天开放'],
])('%s reads %s', (hours, words) => {
  expect(hoursInWords(hours).join('')).toBe(words)
})

test('a result says how far, where and what, in either language', () => {
  // From [0, 0] to [30, 40] is 50 metres. The placeholder name of the building must not show up in
  // the line.
  const cafe = place({ centroid: [30, 40], building_name: '未命名建筑 1', floor: '1' })
  expect(metaLine(cafe, [0, 0])).toBe('50m · 一期 · 餐饮 · 1层')
  expect(metaLine(cafe, null, true)).toBe('Phase 1 · Dining · Floor 1')
  // Has no category of its own; the T with a number makes it a teaching building.
  const house = { name: 'T4', phase: '2' } as CampusBuilding
  expect(metaLine(house, null)).toBe('二期 · 教学')
})

test.each([
  { name: 'nothing stored', stored: null, enabled: 10 },
  { name: 'something else', stored: 'shop', enabled: 10 },
  { name: 'none', stored: [], enabled: 0 },
  { name: 'twice the same, and one unknown', stored: ['shop', 'shop', 'all', 'x'], enabled: 1 },
  {
    name: 'all but transport, as older maps stored it',
    stored: ['dining', 'shop', 'health', 'facility', 'office', 'leisure', 'culture', 'entrance', 'other'],
    enabled: 10,
  },
])('kinds of places: $name', ({ stored, enabled }) => {
  expect(readCategories(stored).size).toBe(enabled)
})

test('a layer is off only when that was stored', () => {
  // Only a real false switches a layer off: the text 'no' leaves labels on, and the unknown clouds
  // is not taken over.
  const layers = readLayers({ water: false, labels: 'no', clouds: false })
  expect(Object.entries(layers).filter(([, on]) => !on)).toEqual([['water', false]])
  expect(Object.keys(layers)).toHaveLength(6)
})

test('the camera prefers the wall that the data name', () => {
  const [south, east, north] = [0, 1, 2].map((n) => [
    [n, 0],
    [n, 1],
  ]) as [[number, number], [number, number]][]
  const anchors = [south!, east!, north!]
  // Edge 7 stands second in edges, so the second anchor is expected.
  expect(preferredFacade({ view_edge: 7, edges: [5, 7, 9], anchors })).toBe(east)
  // Curved bands take the middle anchor: floor(3 / 2) = 1.
  expect(preferredFacade({ components: [{ kind: 'curved_bands', anchors }] })).toBe(east)
  expect(preferredFacade({ kind: 'curtainwall', anchors })).toBe(south)
  // This kind has no wall of its own choice, and no edge or component names one.
  expect(preferredFacade({ kind: 'window_bands', anchors })).toBeUndefined()
})
