import type { BufferGeometry, Object3D } from 'three'
import { EARLIER_BUILD } from '../earlier/build'

export const VIEWER_VERSION = EARLIER_BUILD ? 'S1.213' : 'S1.214'

/** What the model file says about the thing that a mesh belongs to. */
export interface Feature {
  id?: string
  building_id?: string
  kind?: string
  phase?: '1' | '2'
  lod?: number
  construction_status?: string
  height_status?: string
  building_index_ids?: string[]
  [field: string]: unknown
}

/** Kinds whose meshes may be merged into a few large ones. */
export const BATCHABLE_KINDS = ['building', 'building_detail', 'd6_screen']

/** The record of the nearest node, from the node upwards, that stands for something. */
export function featureOf(node: Object3D | null): Feature {
  for (let at = node; at; at = at.parent) {
    if (at.userData.id || at.userData.kind) return at.userData as Feature
  }
  return {}
}

export const triangleCount = ({ index, attributes }: BufferGeometry) =>
  (index?.count ?? attributes.position?.count ?? 0) / 3

export const isShown = (node: Object3D): boolean => node.visible && (!node.parent || isShown(node.parent))
