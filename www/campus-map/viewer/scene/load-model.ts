/*
 * Fetches the model of a level, batches its meshes and gives them their finished materials.
 * `loadLod` is the way in: it hands out a finished model, joins a load that is under way, or
 * starts `prepare`. Both maps live in `viewer`, and a model is entered in `lodModels` only after
 * every step has succeeded.
 */
import { type Group, InstancedMesh, type Material, Mesh } from 'three'
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js'
import { assetUrl } from '../data/asset-url'
import { EARLIER_BUILD } from '../earlier/build'
import { featureOf } from '../shared/features'
import { viewer } from '../state'
import { batchCampusMeshes } from './batch-meshes'
import { addFacadeDetails } from './facade-details'
import { waitForQuiet } from './quiet'

const FOLDER = '/campus-map/exports/'
const CASTS_SHADOW = ['building', 'building_batch', 'building_detail', 'd6_screen', 'building_runtime_batch']

async function prepare(level: number) {
  const answer = await fetch(assetUrl(`${FOLDER}campus-lod${level}.glb`))
  if (!answer.ok) throw new Error('Model load failed')
  const bytes = await answer.arrayBuffer()
  await waitForQuiet()
  const { scene } = await new GLTFLoader().parseAsync(bytes, FOLDER)
  await waitForQuiet()

  const photoArchitecture = addFacadeDetails(scene, level)
  const root = batchCampusMeshes(scene)
  // Batching returns another root, so the result is carried over to it by hand.
  root.userData.photoArchitecture = photoArchitecture
  for (const mesh of root.children) {
    if (mesh instanceof Mesh) dress(mesh)
  }
  if (viewer.ready && !EARLIER_BUILD) await viewer.visuals.compileScene(root)
  viewer.lodModels.set(level, root)
  return root
}

function dress(mesh: Mesh) {
  const source = mesh.material as Material
  const finish = viewer.finishFactory.material(source)
  const { kind = '', lod } = featureOf(mesh)
  // Trees and street furniture stand about in copies; from far away their shadows are not worth the time.
  mesh.castShadow = CASTS_SHADOW.includes(kind) || (mesh instanceof InstancedMesh && lod !== 2)
  mesh.receiveShadow = true
  // The loaded material stays on record because `landHeight` finds the hills by its name, after
  // the mesh has received its finish.
  viewer.loadedMaterials.set(mesh, source)
  viewer.finishMaterials.set(mesh, finish)
  mesh.material = finish
  viewer.finishFactory.prepareMesh(mesh)
}

/** The model of a level, made once; whoever asks meanwhile waits for the same one. */
export async function loadLod(level: number): Promise<Group> {
  const root = viewer.lodModels.get(level)
  if (root) {
    // A model made before the viewer was ready has not been compiled in `prepare`.
    if (viewer.ready && !EARLIER_BUILD) await viewer.visuals.compileScene(root)
    return root
  }
  // The entry goes on success and on failure alike, so a failed level can be fetched again by the
  // next call.
  const pending = viewer.lodLoads.get(level) ?? prepare(level).finally(() => viewer.lodLoads.delete(level))
  viewer.lodLoads.set(level, pending)
  return pending
}
