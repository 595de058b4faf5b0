/*
 * Pins down which building a written place means, what a link to the map carries and which ways
 * back are accepted. Buildings are compared by name, so the tables need no ids.
 */
import { expect, test } from 'vitest'
import {
  buildingFromParams,
  CAMPUS_BUILDINGS,
  campusExploreLink,
  resolveCampusBuilding,
  safeExploreReturnPath,
} from './campus-map-links'

const nameOf = (id: string | null) => CAMPUS_BUILDINGS.find((building) => building.id === id)?.name ?? null

test.each([
  ['T4-105', 'T4 教学楼'],
  ['T29 教学楼', 'T29 教学楼'],
  ['t2 202', 'T2 工训楼'],
  ['T12-101', null],
  ['AT1', null],
  ['行政楼 · 302', '行政楼'],
  ['线上 · T4-105', null],
  ['Zoom（行政楼）', null],
  ['The Library', '学习资源中心（一期）'],
  ['图书馆二期三层', '学习资源中心（二期）'],
  ['KOLU Sports Centre', '体育馆'],
  ['未命名建筑 9052876217', null],
  ['湖边草地', null],
])('%s is %s', (place, building) => {
  expect(nameOf(resolveCampusBuilding(place))).toBe(building)
})

test('a link names the place, the way back and the building', () => {
  // Cutting the place to 200 characters loses the 'T4-105' at its end; the building survives
  // because it travels as a parameter of its own.
  const link = campusExploreLink(`${'远'.repeat(300)} T4-105`, '/v2/activities/a?from=b')
  const parameters = new URL(link, 'https://app.example').searchParams
  expect(parameters.get('place')).toHaveLength(200)
  expect(parameters.get('returnTo')).toBe('/v2/activities/a?from=b')
  expect(nameOf(buildingFromParams(parameters))).toBe('T4 教学楼')
  expect(nameOf(buildingFromParams(new URLSearchParams({ building: 'way/1', place: '体育馆' })))).toBe(
    '体育馆',
  )
})

// Another host, a longer first segment, a line break, a backslash and a missing path all give the
// default.
test.each(['//evil.example', '/v2x', '/v2/a\nb', '/v2\\a', null])('%j is no way back', (path) => {
  expect(safeExploreReturnPath(path)).toBe('/v2/campus')
})
