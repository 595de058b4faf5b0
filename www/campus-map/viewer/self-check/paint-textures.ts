/*
 * Checks a loaded model against the record of its painted buildings. auditPaintTextures walks the
 * tree, gathers the distinct normal maps and the ids of the buildings that carry them, hashes the
 * pixels of each map and compares both with the record. The report also lists what was found, so
 * that a failed check can be traced.
 */
import {
  type Material,
  Mesh,
  type MeshStandardMaterial,
  NoColorSpace,
  type Object3D,
  RepeatWrapping,
  type Texture,
} from 'three'
import type { FeatureRange } from '../scene/batch-meshes'
import { featureOf } from '../shared/features'
import { makeElement } from '../shared/page'

/** What the maker of the models wrote down about the paint of the buildings. */
export interface PaintRecord {
  building_ids: string[]
  image: { rgba_sha256: string }
}

const SIZE = 128

export async function sha256(bytes: BufferSource) {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes))
  // A byte below 16 needs its leading zero: 10 becomes 0a.
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')
}

async function describe({ image, colorSpace, wrapS, wrapT }: Texture) {
  const { width, height } = image as ImageBitmap
  const canvas = Object.assign(makeElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  context.drawImage(image as ImageBitmap, 0, 0)
  return {
    width,
    height,
    rgbaSha256: await sha256(context.getImageData(0, 0, width, height).data),
    noColorConversion: colorSpace === NoColorSpace,
    repeat: wrapS === RepeatWrapping && wrapT === RepeatWrapping,
  }
}

/** Whether exactly the recorded buildings carry the recorded paint; the coarsest level has none. */
export async function auditPaintTextures(
  root: Object3D,
  loadedMaterials: WeakMap<Object3D, Material>,
  lod: number,
  record: PaintRecord,
) {
  const textures = new Set<Texture>()
  const ids = new Set<string>()
  root.traverse((node) => {
    // Looks at the loaded materials rather than node.material, so the result doesn't depend on
    // what the mesh wears now.
    const paint = (loadedMaterials.get(node) as MeshStandardMaterial | undefined)?.normalMap
    if (!(node instanceof Mesh) || !paint) return
    textures.add(paint)
    // A mesh may hold several features, listed as ranges; without that list it counts as one.
    const ranges: FeatureRange[] = node.userData.triangleFeatures ?? [{ feature: featureOf(node) }]
    for (const { feature } of ranges) if (feature.id) ids.add(feature.id)
  })
  // Both lists are sorted, so the comparison by join doesn't depend on the order of traversal.
  const texturedBuildingIds = [...ids].sort()
  const images = await Promise.all([...textures].map(describe))
  const expected = lod === 2 ? [] : [...record.building_ids].sort()
  return {
    pass:
      texturedBuildingIds.join() === expected.join() &&
      images.length === (lod === 2 ? 0 : 1) &&
      images.every(
        ({ width, height, rgbaSha256, noColorConversion, repeat }) =>
          width === SIZE &&
          height === SIZE &&
          rgbaSha256 === record.image.rgba_sha256 &&
          noColorConversion &&
          repeat,
      ),
    texturedBuildingIds,
    images,
    physicalMaterialMeasured: false,
  }
}
