import { expect, test } from 'vitest'
import { campusBuildings } from '../../contracts/buildings'
import { lonLatToPlane } from '../../contracts/campus-plane'
import campusFile from '../../static/campus-map/data/processed/campus-places.json'
import referenceFile from '../../static/campus-map/data/processed/reference-places.json'
import surroundings from '../../static/campus-map/data/processed/surroundings.json'
import spellings from '../../www/campus-map/viewer/places/spelling.generated.json'
import { spell } from './spelling'

const around = surroundings.poiElements.map((element) => ({
  id: `${element.type}/${element.id}`,
  name: element.tags.name,
}))

test('places have ids of their own and stand where their degrees say', () => {
  const ids = [...campusFile.places, ...around].map(({ id }) => id)
  expect(new Set(ids).size).toBe(ids.length)
  for (const { name, lon, lat, centroid } of campusFile.places) {
    const [x, y] = lonLatToPlane(lon, lat)
    expect(Math.hypot(x - centroid[0]!, y - centroid[1]!), name).toBeLessThan(0.001)
  }
})

test('places name only houses that exist, and the guide adds what it says', () => {
  const houses = new Set<string | null>([null, ...campusBuildings.map(({ id }) => id)])
  expect(campusFile.places.filter(({ building_id }) => !houses.has(building_id))).toEqual([])
  const known = new Set(campusFile.places.map(({ id }) => id))
  expect(referenceFile.places.filter(({ id }) => !known.has(id))).toHaveLength(referenceFile.counts.added)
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
  ['学习资源中心（一期）', 'xuexiziyuanzhongxin（yiqi）', 'xxzyzx（yq）'],
  ['绿道', 'lüdao', 'ld'],
  ['D2', 'D2', 'D2'],
])('%s is spelled %s', (name, full, initials) => {
  expect(spell(name)).toEqual([full, initials])
})
