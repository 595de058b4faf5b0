/*
 * Checks that merging meshes into batches doesn't lose which building a triangle belongs to. Boxes
 * made by one helper go through batchCampusMeshes, and featureForHit then has to lead from a
 * triangle number back to the feature. The last test skips the batching and hands over a mesh that
 * already holds several buildings. All tests share one lookup cache.
 */
import { BoxGeometry, BufferAttribute, Group, Mesh, MeshStandardMaterial } from 'three'
import { expect, test } from 'vitest'
import type { Feature } from '../shared/features'
import { batchCampusMeshes } from './batch-meshes'
import { featureForHit } from './hit-feature'

const material = new MeshStandardMaterial({ name: 'Wall' })

/**
 * The default material is one shared object, so two boxes differ in look only where a test makes
 * them differ. A box comes with six material groups, one per side, which are cleared so that it
 * counts as one piece.
 */
function building(id: string, feature: Feature = {}, own = material) {
  const mesh = new Mesh(new BoxGeometry(), own)
  mesh.geometry.clearGroups()
  mesh.userData = { kind: 'building', id, phase: '1', height_status: 'mapped', ...feature }
  return mesh
}
const known = new WeakMap()

test('buildings of one look become one mesh, and each triangle still knows its own', () => {
  const root = batchCampusMeshes(new Group().add(building('way/1'), building('way/2'), building('way/3')))
  expect(root.children).toHaveLength(1)
  const [object] = root.children as [Mesh]
  // A box has 12 triangles, so way/1 owns 0 to 11, way/2 owns 12 to 23 and way/3 owns 24 to 35.
  // Triangle 36 lies past the end and belongs to nobody.
  expect(featureForHit({ object, faceIndex: 24 }, known).id).toBe('way/3')
  expect(featureForHit({ object, faceIndex: 23 }, known).id).toBe('way/2')
  expect(featureForHit({ object, faceIndex: 36 }, known)).toEqual({})
  expect(root.userData.runtimeBatching).toMatchObject({ inputMeshes: 3, outputMeshes: 1, featureRanges: 3 })
})

test('what is shown or coloured apart stays apart', () => {
  const glass = new MeshStandardMaterial({ transparent: true })
  const mirrored = building('way/5')
  // A negative scale turns the winding of the triangles round.
  mirrored.scale.x = -1
  const root = batchCampusMeshes(
    new Group().add(
      building('way/1'),
      building('way/2', { phase: '2' }),
      building('way/3', { height_status: 'estimated' }),
      building('way/4', {}, glass),
      mirrored,
      building('', { kind: 'surface' }),
    ),
  )
  expect(root.children).toHaveLength(6)
  const alone = root.children.find(({ userData }) => userData.id === 'way/4')!
  expect(featureForHit({ object: alone, faceIndex: 0 }, known).id).toBe('way/4')
})

test('a batch of the model file names its buildings by numbers at the corners', () => {
  const batch = building('', { kind: 'building_batch', building_index_ids: ['way/7', 'way/8'] })
  // Each side of the box has four corners and two triangles. Corners 0 to 3 carry 1, the first id
  // of the list, and 4 to 7 carry 2, the second; 0 names nobody.
  const numbers = new Float32Array(24).fill(2, 4, 8).fill(1, 0, 4)
  numbers[8] = 1
  batch.geometry.setAttribute('_kolu_id', new BufferAttribute(numbers, 1))
  const hit = (faceIndex: number) => featureForHit({ object: batch, faceIndex }, known)
  expect(hit(0)).toMatchObject({ id: 'way/7', kind: 'building' })
  expect(hit(2).id).toBe('way/8')
  // Two triangles of one building give the very same object, not just an equal one.
  expect(hit(2)).toBe(hit(3))
  // Triangle 4 has corners 8, 10 and 9 with the numbers 1, 0 and 0: they disagree, so there is no
  // answer.
  expect(hit(4)).toEqual({})
  expect(hit(8)).toEqual({})
})
