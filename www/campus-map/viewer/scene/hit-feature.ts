/*
 * Tells which feature a ray has hit. Objects with a table of triangle ranges are answered from it
 * alone; others answer with their own feature, except building batches, where the number stored at
 * the corners of the face picks the building. Records made for batches are kept in the caller's
 * `known`, so hitting a building again returns the same object.
 */
import type { BufferGeometry, Intersection, Object3D } from 'three'
import { type Feature, featureOf } from '../shared/features'
import type { FeatureRange } from './batch-meshes'

const isFace = (index: number | null | undefined): index is number => Number.isInteger(index) && index! >= 0

/**
 * Halving works only if the ranges are sorted by `firstTriangle` and don't overlap. A range with
 * first 10 and count 5 covers faces 10 to 14; a face in a gap gives undefined.
 */
function findRange(ranges: FeatureRange[], face: number) {
  let [low, high] = [0, ranges.length - 1]
  while (low <= high) {
    const middle = Math.floor((low + high) / 2)
    const { firstTriangle, triangleCount, feature } = ranges[middle]!
    if (face < firstTriangle) high = middle - 1
    else if (face >= firstTriangle + triangleCount) low = middle + 1
    else return feature
  }
  return undefined
}

/** The number that all three corners of a face carry, if they agree. */
function cornerNumber({ index, attributes }: BufferGeometry, face: number) {
  const numbers = attributes._kolu_id
  if (!numbers || face * 3 + 2 >= (index?.count ?? numbers.count)) return undefined
  const [a, b, c] = [0, 1, 2].map((corner) => {
    const vertex = face * 3 + corner
    return numbers.getX(index?.getX(vertex) ?? vertex)
  })
  return a === b && b === c ? a : undefined
}

/** What was hit; an empty record when nothing says so. */
export function featureForHit(
  { object, faceIndex }: Pick<Intersection, 'object' | 'faceIndex'>,
  known: WeakMap<Object3D, Map<number, Feature>>,
): Feature {
  const ranges = object.userData.triangleFeatures as FeatureRange[] | undefined
  if (ranges) return (isFace(faceIndex) && findRange(ranges, faceIndex)) || {}

  const feature = featureOf(object)
  if (feature.kind !== 'building_batch') return feature
  const { geometry } = object as Object3D & { geometry: BufferGeometry }
  const ids = feature.building_index_ids
  const number = isFace(faceIndex) ? cornerNumber(geometry, faceIndex) : undefined
  // The stored numbers count from 1: number 1 reads ids[0], and 0 reads ids[-1], which is
  // undefined and leads to the empty record.
  const id = Array.isArray(ids) && Number.isInteger(number) ? ids[number! - 1] : undefined
  if (!id) return {}

  const records = known.get(object) ?? new Map<number, Feature>()
  known.set(object, records)
  const record = records.get(number!) ?? {
    kind: 'building',
    id,
    phase: feature.phase,
    lod: feature.lod,
    construction_status: feature.construction_status,
    building_id_source: '_KOLU_ID',
  }
  records.set(number!, record)
  return record
}
