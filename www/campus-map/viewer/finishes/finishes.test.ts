/*
 * Pins down which finish a material name leads to, which library entry that finish gets, and how
 * surfaces are prepared for bevelled edges. The factory tests pass an applyLibrary that does
 * nothing and hand empty textures in directly, so no image has to load. Two of them compare whole
 * program cache keys, so a change to the key's format shows up here.
 */
import { BoxGeometry, Mesh, MeshPhysicalMaterial, MeshStandardMaterial, PlaneGeometry, Texture } from 'three'
import { expect, test } from 'vitest'
import { SCAN_DEFINITIONS } from '../textures/scan-materials'
import { classifyFinish } from './classify'
import { addEdgeDistance } from './edge-distance'
import { createFinishMaterials } from './finish-materials'
import { libraryMaterialFor } from './library'

// Some names hold words of two finishes, and these rows settle which one wins: 'Metal cladding' is
// cladding, but with 'seams' added it is stone. An empty name falls back to stone.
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
  // Nine numbers belong to a triangle, three for each of its own vertices, and the first vertex
  // alone is read. A value of 100,000 or more stands for an edge that isn't sharp.
  const { array, count } = addEdgeDistance(geometry).getAttribute('campusEdgeDistance')
  let sharp = 0
  for (let triangle = 0; triangle < count / 3; triangle += 1) {
    for (let edge = 0; edge < 3; edge += 1) if (array[triangle * 9 + edge]! < 100_000) sharp += 1
  }
  return sharp
}

test('the folds of a box and the borders of a plane are sharp, diagonals are not', () => {
  // Twelve triangles have 36 edges; each of the six faces counts its diagonal twice, so 12 drop
  // out and 24 remain. For the plane it is 6 - 2 = 4.
  expect(sharpEdges(new BoxGeometry(2, 3, 4))).toBe(24)
  expect(sharpEdges(new PlaneGeometry(2, 3))).toBe(4)
})

const source = (name: string, more: object = {}) =>
  Object.assign(new MeshStandardMaterial({ color: '#ffffff' }), { name, ...more })
const plaster = {
  ...SCAN_DEFINITIONS.white_plaster_02!,
  Diffuse: new Texture(),
  nor_gl: new Texture(),
  Rough: new Texture(),
}

test('every surface of one material wears the same finish, bevelled where houses have edges', () => {
  const finishes = createFinishMaterials({ applyLibrary: async () => {} })
  finishes.setTextureLibrary({ white_plaster_02: plaster })
  const wall = source('White concrete paint')
  const finish = finishes.material(wall)
  expect(finishes.material(wall)).toBe(finish)
  expect(finish.customProgramCacheKey()).toBe('campus-finish-v5-stone-true-false-false-false-true')
  expect(finishes.counts).toEqual({ stone: 1 })

  const geometry = new BoxGeometry()
  const [one, other] = [new Mesh(geometry, finish), new Mesh(geometry, finish)]
  // The meshes start with one geometry and must still share one afterwards, so preparing the
  // second may not make another copy.
  for (const mesh of [one, other]) finishes.prepareMesh(mesh)
  expect(one.geometry).toBe(other.geometry)
  expect(one.geometry.getAttribute('campusEdgeDistance')).toBeDefined()
})

test('a surface with a texture of its own keeps it', () => {
  const finishes = createFinishMaterials({ applyLibrary: async () => {} })
  finishes.setTextureLibrary({ white_plaster_02: plaster })
  const map = new Texture()
  // By its name this would qualify for the plaster scan, since 'pale' counts as painted; its own
  // map is what keeps the scan away.
  const finish = finishes.material(source('Pale stone', { map }))
  expect(finish.map).toBe(map)
  expect(finish.customProgramCacheKey()).toBe('campus-finish-v5-stone-false-false-false-false-false')
})

test('one looks through glass, except where a room is drawn behind it', () => {
  const { material } = createFinishMaterials({ applyLibrary: async () => {} })
  const pane = material(source('Window glass'))
  expect(pane).toBeInstanceOf(MeshPhysicalMaterial)
  expect(pane).toMatchObject({ transparent: true, opacity: 0.84, roughness: 0.16, metalness: 0 })
  const userData = { registeredPaneUv: true, interiorDepthProxy: true }
  expect(material(source('Window glass', { userData }))).toMatchObject({ transparent: false, opacity: 1 })
})
