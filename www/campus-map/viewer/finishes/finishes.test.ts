import { BoxGeometry, PlaneGeometry } from 'three'
import { expect, test } from 'vitest'
import { classifyFinish } from './classify'
import { addEdgeDistance } from './edge-distance'
import { libraryMaterialFor } from './library'

test.each([
  ['Window frame mullion', 'metal'],
  ['Facade frame', 'stone'],
  ['Roof equipment housing', 'metal'],
  ['Roof edge', 'stone'],
  ['Glass roof', 'glass'],
  ['Parking lines', 'asphalt'],
  ['Roof cladding seams', 'roof'],
  ['Metal cladding seams', 'stone'],
  ['Metal cladding', 'cladding'],
  ['Photo-observed PV coverage - module count unresolved', 'solar'],
  ['Terrace wood finish', 'paving'],
  ['Lake water surface', 'water'],
  ['', 'stone'],
  ['Engineering datum background', 'datum'],
])('%s is %s', (name, finish) => expect(classifyFinish(name)).toBe(finish))

test('painted walls and bare concrete are two things', () => {
  expect(libraryMaterialFor('stone', 'White concrete paint')?.id).toBe('KOLU_01_White_Plaster')
  expect(libraryMaterialFor('stone', 'Wall')?.id).toBe('KOLU_04_Concrete')
  expect(libraryMaterialFor('marker', 'Unknown')).toBeUndefined()
})

const sharpEdges = (geometry: BoxGeometry | PlaneGeometry) => {
  const { array, count } = addEdgeDistance(geometry).getAttribute('campusEdgeDistance')
  let sharp = 0
  for (let triangle = 0; triangle < count / 3; triangle += 1) {
    for (let edge = 0; edge < 3; edge += 1) if (array[triangle * 9 + edge]! < 100_000) sharp += 1
  }
  return sharp
}

test('the folds of a box and the borders of a plane are sharp, diagonals are not', () => {
  expect(sharpEdges(new BoxGeometry(2, 3, 4))).toBe(24)
  expect(sharpEdges(new PlaneGeometry(2, 3))).toBe(4)
})
