/*
 * Rebuilds a scene as a flat group in which small meshes are joined into larger ones and each
 * joined triangle can be traced to its feature. One walk over the scene sorts the batchable meshes
 * into buckets by a key of what must match, and each bucket then becomes one mesh with the world
 * positions baked in. Other meshes are cloned and carry their world matrix instead. The input
 * scene keeps its own meshes, since only copies go into the result.
 */
import {
  type BufferAttribute,
  Group,
  type InstancedMesh,
  type Material,
  Mesh,
  type Object3D,
  type SkinnedMesh,
} from 'three'
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js'
import { BATCHABLE_KINDS, type Feature, featureOf, triangleCount, VIEWER_VERSION } from '../shared/features'

/** Which thing the triangles of a merged mesh belong to, in order. */
export interface FeatureRange {
  firstTriangle: number
  triangleCount: number
  feature: Feature
}

interface Member {
  mesh: Mesh
  feature: Feature
}

/**
 * A merged mesh is one plain list of triangles with one material, so skinning, instances, morphs,
 * groups or a partial draw range rule a mesh out. A determinant below zero means a mirrored mesh,
 * whose triangles would face backwards once baked. The triangle count must be whole because the
 * feature ranges count in triangles.
 */
export function isBatchable(mesh: Mesh, feature: Feature) {
  const { geometry, material } = mesh
  const { start, count } = geometry.drawRange
  return (
    BATCHABLE_KINDS.includes(feature.kind ?? '') &&
    !!(feature.id || feature.building_id) &&
    !(mesh as Partial<SkinnedMesh>).isSkinnedMesh &&
    !(mesh as Partial<InstancedMesh>).isInstancedMesh &&
    !Array.isArray(material) &&
    !material.transparent &&
    Object.keys(geometry.morphAttributes).length === 0 &&
    start === 0 &&
    count === Number.POSITIVE_INFINITY &&
    geometry.groups.length === 0 &&
    mesh.matrixWorld.determinant() > 0 &&
    Number.isInteger(triangleCount(geometry))
  )
}

/** Merged meshes keep apart what is shown, hidden or coloured apart. */
function batchKey({ mesh, feature }: Member) {
  const { geometry, material, renderOrder, layers } = mesh
  // Sorted by name, so that meshes whose attributes were added in another order still get the same
  // key.
  const attributes = Object.entries(geometry.attributes)
    .map(([name, attribute]) => {
      const { itemSize, normalized, array } = attribute as BufferAttribute
      return [name, itemSize, normalized, array.constructor.name]
    })
    .sort(([a], [b]) => (String(a) < String(b) ? -1 : 1))
  return JSON.stringify([
    feature.phase,
    feature.construction_status,
    feature.height_status,
    (material as Material).uuid,
    geometry.index !== null,
    attributes,
    renderOrder,
    layers.mask,
  ])
}

function merge(members: Member[]) {
  const [{ mesh: first, feature }] = members as [Member]
  // The matrix is baked into clones, because a geometry may be shared and the source mesh still
  // needs its local positions.
  const copies = members.map(({ mesh }) => mesh.geometry.clone().applyMatrix4(mesh.matrixWorld))
  const geometry = mergeGeometries(copies, false)
  for (const copy of copies) copy.dispose()
  if (!geometry) throw new Error('Campus batch has incompatible vertex attributes')
  geometry.computeBoundingBox()
  geometry.computeBoundingSphere()

  let firstTriangle = 0
  // The ranges follow the order in which the geometries were joined: members of 10, 4 and 6
  // triangles start at 0, 10 and 14.
  const triangleFeatures = members.map(({ mesh, feature: own }): FeatureRange => {
    const range = { firstTriangle, triangleCount: triangleCount(mesh.geometry), feature: own }
    firstTriangle += range.triangleCount
    return range
  })
  const { phase, height_status, construction_status } = feature
  const batch = new Mesh(geometry, first.material)
  batch.name = `Campus runtime ${phase} ${height_status} ${(first.material as Material).name}`
  batch.renderOrder = first.renderOrder
  batch.layers.mask = first.layers.mask
  batch.userData = {
    kind: 'building_runtime_batch',
    phase,
    height_status,
    construction_status,
    triangleFeatures,
  }
  return batch
}

/** A flat model of few large meshes, in which each triangle still knows its building. */
export function batchCampusMeshes(scene: Object3D) {
  // The determinant test, the baking and the copied matrices all read matrixWorld, so it must be
  // current before the walk.
  scene.updateMatrixWorld(true)
  const root = new Group()
  root.name = scene.name
  const buckets = new Map<string, Member[]>()
  const counts = { inputMeshes: 0, inputTriangles: 0, batchInputMeshes: 0, batchedTriangles: 0 }

  scene.traverse((node) => {
    if (!(node instanceof Mesh)) return
    const feature = featureOf(node)
    counts.inputMeshes += 1
    counts.inputTriangles += triangleCount(node.geometry)
    if (isBatchable(node, feature)) {
      const member = { mesh: node, feature }
      const key = batchKey(member)
      buckets.set(key, [...(buckets.get(key) ?? []), member])
      counts.batchInputMeshes += 1
      counts.batchedTriangles += triangleCount(node.geometry)
      return
    }
    const copy = node.clone(false)
    // Otherwise the matrix would be rebuilt from position, rotation and scale, which still hold
    // the node's local values.
    copy.matrixAutoUpdate = false
    copy.matrix.copy(node.matrixWorld)
    copy.userData = { ...feature, ...node.userData }
    root.add(copy)
  })

  const batches = [...buckets.values()].map(merge)
  if (batches.length) root.add(...batches)
  root.userData.runtimeBatching = {
    version: VIEWER_VERSION,
    ...counts,
    outputMeshes: root.children.length,
    batchOutputMeshes: batches.length,
    featureRanges: batches.reduce((sum, { userData }) => sum + userData.triangleFeatures.length, 0),
  }
  return root
}
