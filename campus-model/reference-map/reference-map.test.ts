/*
 * Checks the generated JSON files against each other and against the styles, so they must have
 * been written before the tests run. The viewer's own code reads the flat map's places, which
 * makes the comparison cover what a visitor would get.
 */
import { expect, test } from 'vitest'
import campusFile from '../../static/campus-map/data/processed/campus-places.json'
import manifest from '../../static/campus-map/data/processed/reference-map/manifest.json'
import poi from '../../static/campus-map/data/processed/reference-map/POI.json'
import referenceFile from '../../static/campus-map/data/processed/reference-places.json'
import campus from '../../static/campus-map/data/processed/viewer-campus.json'
import { type MapElement, placesFromElements } from '../../www/campus-map/viewer/places/assemble'
import type { CampusBuilding } from '../../www/campus-map/viewer/places/records'
import { styles } from './style'

const layersOf = (dataset: string) => manifest.datasets.find(({ id }) => id === dataset)!.availableLayers

test('the flat map lists the same places as the 3D map', () => {
  // Keeps five fields, so differences in others don't matter. The order of the places does, as
  // `toEqual` compares arrays item by item.
  const facts = (places: { id: string; name: string; phase: string; floor: string; centroid: number[] }[]) =>
    places.map(({ id, name, phase, floor, centroid }) => ({ id, name, phase, floor, centroid }))
  const places = placesFromElements(
    poi as unknown as { elements: MapElement[] },
    campus.buildings as unknown as CampusBuilding[],
  )
  expect(facts(places)).toEqual(facts(campusFile.places))
})

test('looks and place records name only layers that the tiles have', () => {
  // Layers that draw no tile data, such as a background, have no `source-layer` and are passed
  // over.
  const drawn = Object.entries(styles).flatMap(([dataset, { layers }]) =>
    layers.flatMap((layer) => ('source-layer' in layer ? [{ dataset, layer: layer['source-layer']! }] : [])),
  )
  const recorded = referenceFile.places.flatMap<{ dataset: string; layer: string }>(
    ({ mapSources }) => mapSources,
  )
  // A layer without features still counts as present, because the manifest lists names. An unknown
  // dataset makes `layersOf` throw, which fails the test too.
  const missing = [...drawn, ...recorded].filter(({ dataset, layer }) => !layersOf(dataset).includes(layer))
  expect(missing).toEqual([])
})
