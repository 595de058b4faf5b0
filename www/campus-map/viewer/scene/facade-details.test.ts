/*
 * Checks on single upright planes which facade parts are added at each level and which walls are
 * refused. The material's name selects the treatment, so `wall` takes it as a parameter.
 */
import { Group, Mesh, MeshStandardMaterial, PlaneGeometry } from 'three'
import { expect, test } from 'vitest'
import { addFacadeDetails } from './facade-details'
import { detectFacadePlanes } from './facade-planes'

function wall(width: number, height: number, name = 'Photo-observed glazing bands - opaque approximation') {
  const mesh = new Mesh(new PlaneGeometry(width, height), new MeshStandardMaterial())
  mesh.material.name = name
  mesh.userData = { kind: 'building', id: 'way/1' }
  return mesh
}
const model = (...meshes: Mesh[]) => new Group().add(...meshes)

test('a band of windows gets its panes, frames and reveals, once', () => {
  const band = wall(7.8, 3)
  const root = model(band)
  const stats = addFacadeDetails(root, 0)
  // 7.8 / 0.78 gives 10 columns and so 9 mullions between them; the two added meshes are the
  // frames and the reveals.
  expect(stats).toMatchObject({
    windowBands: 1,
    mullions: 9,
    windowReveals: 1,
    depthGlazing: 1,
    addedMeshes: 2,
  })
  const panes = band.geometry.getAttribute('campusPaneUv')
  // Pane coordinates count panes, so the right edge lies at 10.
  expect(Math.max(...panes.array)).toBeCloseTo(10)
  expect(band.material.userData).toMatchObject({ registeredPaneUv: true, interiorDepthProxy: true })
  // The second call returns the very same object and adds nothing.
  expect(addFacadeDetails(root, 0)).toBe(stats)
  expect(root.children).toHaveLength(2)
})

test('the standard level has fewer parts, the light one none', () => {
  expect(addFacadeDetails(model(wall(7.8, 3)), 1)).toMatchObject({ windowBands: 1, mullions: 0 })
  const root = model(wall(7.8, 3))
  expect(addFacadeDetails(root, 2).addedMeshes).toBe(0)
  expect(root.children).toHaveLength(1)
})

test('narrow, tilted and low walls are no planes', () => {
  expect(detectFacadePlanes(wall(0.25, 3))).toEqual([])
  const tilted = wall(3, 3)
  // About 1.1 degrees off the vertical.
  tilted.rotation.x = 0.02
  tilted.updateMatrixWorld()
  expect(detectFacadePlanes(tilted)).toEqual([])
})

test('the skylight of another building stays flat', () => {
  // The mesh carries the id way/1 and no building_id of the library.
  const skylight = wall(10, 10, 'Photo-observed circular skylight - flat coverage estimate')
  expect(addFacadeDetails(model(skylight), 0).roofAssemblies).toBe(0)
})
