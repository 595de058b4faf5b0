/*
 * Checks the stored place files against the building list, the surroundings and the spelling
 * table. Most tests compare imported JSON with other imported data, so they judge what was last
 * written; the last one calls spell directly.
 */
import { expect, test } from 'vitest'
import { campusBuildings } from '../../contracts/buildings'
import { lonLatToPlane } from '../../contracts/campus-plane'
import campusFile from '../../static/campus-map/data/processed/campus-places.json'
import referenceFile from '../../static/campus-map/data/processed/reference-places.json'
import surroundings from '../../static/campus-map/data/processed/surroundings.json'
import campus from '../../static/campus-map/data/processed/viewer-campus.json'
import spellings from '../../www/campus-map/viewer/places/spelling.generated.json'
import { spell } from './spelling'

/**
 * Surroundings keep type and id apart; joining them gives the form that campus places use, such as
 * node/12, so that both can share one check for duplicates.
 */
const around = surroundings.poiElements.map((element) => ({
  id: `${element.type}/${element.id}`,
  name: element.tags.name,
}))

test('places have ids of their own and stand where their degrees say', () => {
  const ids = [...campusFile.places, ...around].map(({ id }) => id)
  expect(new Set(ids).size).toBe(ids.length)
  for (const { name, lon, lat, centroid } of campusFile.places) {
    const [x, y] = lonLatToPlane(lon, lat)
    // Centroids are rounded to a tenth of a millimetre, so a limit of one millimetre leaves room
    // for rounding alone.
    expect(Math.hypot(x - centroid[0]!, y - centroid[1]!), name).toBeLessThan(0.001)
  }
})

test('places name only houses that exist, and the guide adds what it says', () => {
  // null is allowed because a place in the open has no house.
  const houses = new Set<string | null>([null, ...campusBuildings.map(({ id }) => id)])
  expect(campusFile.places.filter(({ building_id }) => !houses.has(building_id))).toEqual([])
  const known = new Set(campusFile.places.map(({ id }) => id))
  // A reference place whose id the campus file lacks is one that came from the guide.
  expect(referenceFile.places.filter(({ id }) => !known.has(id))).toHaveLength(referenceFile.counts.added)
})

test('places bear the name of their house that people see', () => {
  const signs = new Map(campusFile.places.map(({ id, name }) => [id, name]))
  // Only a house that is itself listed as a place has an entry in signs, so places in other houses
  // pass unchecked.
  const wrong = campusFile.places.filter(
    ({ building_id, building_name }) => signs.has(building_id!) && signs.get(building_id!) !== building_name,
  )
  expect(wrong).toEqual([])
})

test('a bus stop stands beside what it is named after', () => {
  const corners = new Map(campus.buildings.map(({ id, geometry }) => [id, geometry[0]!.outer]))
  const stops = campusFile.places.filter(({ tags }) => 'highway' in tags)
  expect(stops.length).toBeGreaterThan(15)
  for (const { name, centroid } of stops) {
    // The slice takes off the closing 站. Places with the stop's own name are left out, or the stop
    // would find itself at distance 0.
    const distances = campusFile.places
      .filter((place) => place.name !== name && place.name.includes(name.slice(0, -1)))
      .flatMap(({ id, centroid: middle }) => corners.get(id) ?? [middle])
      .map(([x, y]) => Math.hypot(x! - centroid[0]!, y! - centroid[1]!))
    // Without a match Math.min gives Infinity, so a name that belongs to nothing fails here too.
    expect(Math.min(...distances), name).toBeLessThan(150)
  }
})

test('every name that the map shows has its spelling', () => {
  const names = [
    ...campusBuildings,
    ...campusFile.places,
    ...referenceFile.places,
    ...around,
    ...surroundings.roads,
  ]
  expect(names.filter(({ name }) => !(name! in spellings)).map(({ name }) => name)).toEqual([])
})

test.each([
  ['汀岸银行 ATM', 'tinganyinhang ATM', 'tayh ATM'],
  ['自行车长廊', 'zixingchechanglang', 'zxccl'],
  ['老芦车行', 'laoluchehang', 'llch'],
  ['学习资源中心（一期）', 'xuexiziyuanzhongxin（yiqi）', 'xxzyzx（yq）'],
  ['绿道', 'lüdao', 'ld'],
  ['D2', 'D2', 'D2'],
])('%s is spelled %s', (name, full, initials) => {
  expect(spell(name)).toEqual([full, initials])
})
