/*
 * Compares the stored output files with a fresh run of the plan, then pins the totals and the ring
 * shapes in the viewer file. The outputs are read as imports, so a change to the plan fails the
 * first test until they are written again. The ring checks rely on area being signed: positive for
 * a counter-clockwise outer ring, negative for a courtyard.
 */
import { expect, test } from 'vitest'
import { campusBuildings } from '../../contracts/buildings'
import builtIn from '../../contracts/built-in-campus.generated.json'
import viewerCampus from '../../static/campus-map/data/processed/viewer-campus.json'
import { area, type Ring } from '../plan/shapes'
import { campusRecords } from './buildings'

test('the written files are those that the plan gives', () => {
  // The round trip through JSON drops keys whose value is undefined, which the stored file cannot
  // hold either.
  expect(viewerCampus).toEqual(JSON.parse(JSON.stringify(campusRecords())))
  const ids = campusBuildings.map(({ id }) => id)
  expect(viewerCampus.buildings.map(({ id }) => id)).toEqual(ids)
  expect(builtIn.buildings.map(({ id }) => id)).toEqual(ids)
})

test('the plan has the counts that the data promises', () => {
  const { stats, buildings } = viewerCampus
  expect(stats).toEqual({
    buildings: 79,
    by_phase: { 1: 42, 2: 37 },
    height_status: { estimated: 45, unknown: 13, mixed: 7, mapped: 14 },
    construction: 4,
    courtyard_rings: 10,
    surfaces: 449,
    mapped_tree_nodes: 4,
    excluded_underground: 3,
    photo_detailed_buildings: 38,
    photo_detailed_surfaces: 1,
    source_building_parts: 101,
    buildings_with_parts: 18,
    elevated_parts: 12,
    uncertain_volume_markers: 1,
  })
  const names = campusBuildings.map(({ name }) => name)
  const named = (pattern: RegExp) => names.filter((name) => pattern.test(name)).length
  expect([named(/^T\d+ /), named(/^V\d+ /), named(/^D\d\b/), named(/^未命名建筑 \d+$/)]).toEqual([
    9, 15, 6, 16,
  ])
  expect(buildings.reduce((sum, { geometry }) => sum + geometry[0]!.outer.length, 0)).toBe(1174)
})

test('every ring is open, sound and inside the campus', () => {
  const [west, south, east, north] = viewerCampus.bounds as [number, number, number, number]
  for (const { id, geometry } of viewerCampus.buildings) {
    const { outer, holes } = geometry[0] as { outer: Ring; holes: Ring[] }
    expect(outer.length >= 4 && outer.length <= 60, id).toBe(true)
    // Courtyards go with the id: a relation has exactly one, a way has none.
    expect(holes.length, id).toBe(id.startsWith('relation/') ? 1 : 0)
    expect(area(outer) > 10 && holes.every((hole) => area(hole) < 0), id).toBe(true)
    // A ring does not repeat its start, because area already joins the last point to the first.
    expect(outer[0], id).not.toEqual(outer.at(-1))
    expect(
      outer.every(([x, y]) => x > west && x < east && y > south && y < north),
      id,
    ).toBe(true)
  }
})
