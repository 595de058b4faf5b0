/*
 * Checks the exported model files as they lie on disk, so they have to be written before the tests
 * can judge a change in the code. Each test loads a level through the same kind of loader that a
 * browser uses, then compares node data, material names and corner owners with the contracts. File
 * sizes are held under a limit for each level.
 */
import { readFileSync } from 'node:fs'
import { Box3, type Material, type Mesh, type Object3D, Texture, Vector3 } from 'three'
import { GLTFLoader } from 'three/examples/jsm/loaders/GLTFLoader.js'
import { expect, test } from 'vitest'
import { campusBuildings } from '../../contracts/buildings'
import { campusLandmarks } from '../../contracts/campus-landmarks'

/** Reads a model the way the map does. Node has no pictures, so their places stay empty. */
async function load(level: number) {
  const path = new URL(`../../static/campus-map/exports/campus-lod${level}.glb`, import.meta.url)
  // Copying into a fresh array makes its buffer hold exactly this file; the buffer behind a Node
  // read may be larger and start elsewhere.
  const { buffer } = new Uint8Array(readFileSync(path))
  const loader = new GLTFLoader()
  loader.register((parser) => {
    parser.loadTexture = async () => new Texture()
    return { name: 'no pictures' }
  })
  const { scene } = await loader.parseAsync(buffer, '')
  const meshes: Mesh[] = []
  scene.traverse((node: Object3D) => {
    if ('isMesh' in node) meshes.push(node as Mesh)
  })
  return { scene, meshes, megabytes: buffer.byteLength / 1e6 }
}

/**
 * Sorted, as are the lists compared with it, because the order of nodes does not matter.
 */
const ids = campusBuildings.map(({ id }) => id as string).sort()

test.each([
  [0, 9],
  [1, 4],
])('level %i holds every building as a node of its own in less than %i MB', async (level, limit) => {
  const { scene, megabytes } = await load(level)
  const houses = scene.children.filter(({ userData }) => userData.kind === 'building')
  // Comparing whole lists catches a house that is missing as well as one that appears twice.
  expect(houses.map(({ userData }) => userData.id).sort()).toEqual(ids)
  expect(megabytes).toBeLessThan(limit)
})

/** What one material covers in a level: its box in scene metres and the houses that wear it. */
function worn(meshes: Mesh[], pattern: RegExp) {
  const box = new Box3()
  const houses = new Set<string>()
  for (const mesh of meshes) {
    if (!pattern.test((mesh.material as Material).name)) continue
    box.expandByObject(mesh)
    // The loader splits a node with several materials into child meshes, and then the id sits on
    // their parent. Surfaces without a house, such as water, add undefined, so just the box is of
    // use for them.
    houses.add((mesh.userData.id ?? mesh.parent?.userData.id) as string)
  }
  return { box, size: box.getSize(new Vector3()), houses: [...houses].sort() }
}

test.each([0, 1])('level %i has the surfaces that the map looks for by name', async (level) => {
  const { meshes } = await load(level)
  const { library, paleEdges } = campusLandmarks

  const water = worn(meshes, /water surface/i)
  // Height is y in the loaded scene, so this bounds how far the water surfaces differ in level.
  expect(water.size.y, 'lakes that can mirror are level').toBeLessThan(0.2)
  expect(water.size.x * water.size.z).toBeGreaterThan(600)

  const edges = worn(meshes, /^Photo-estimated pale facade edges$/)
  expect(edges.houses).toEqual([...paleEdges].sort())
  // Holds because teachingHouse starts the pale edge no lower than 20.05.
  expect(edges.box.min.y).toBeGreaterThanOrEqual(20)

  for (const name of [/^Library podium glass/, /^Library crown edge1 glass/, /circular skylight/]) {
    expect(worn(meshes, name).houses, String(name)).toEqual([library])
  }
  for (const name of [/^Photo-observed glazing bands/, /^Photo-observed PV coverage/]) {
    expect(worn(meshes, name).houses.length, String(name)).toBeGreaterThan(2)
  }
})

test('in the light level every corner says whose it is', async () => {
  const { scene, megabytes } = await load(2)
  const batches = scene.children.filter(({ userData }) => userData.kind === 'building_batch')
  const found = new Set<string>()
  for (const batch of batches) {
    batch.traverse((node) => {
      if (!('geometry' in node)) return
      // The loader turns the names of custom attributes into lower case, so this is the spelling
      // to ask for.
      const owners = (node as Mesh).geometry.getAttribute('_kolu_id')
      for (let corner = 0; corner < owners.count; corner++) {
        // Owners count from 1 and the list from 0. A number outside the list would add undefined
        // and fail the comparison below.
        found.add(batch.userData.building_index_ids[owners.getX(corner) - 1])
      }
    })
  }
  expect([...found].sort()).toEqual(ids)
  expect(megabytes).toBeLessThan(1)
})
