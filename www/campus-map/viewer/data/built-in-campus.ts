import campus from '../../../../contracts/built-in-campus.generated.json'
import type { CampusBuilding } from '../places/records'

export type Bounds = [minX: number, minY: number, maxX: number, maxY: number]

export interface CampusData {
  bounds: Bounds
  stats: { buildings: number }
  buildings: CampusBuilding[]
}

/** Outlines enough to frame the first picture, until the whole data have arrived. */
export const BUILT_IN_CAMPUS = campus as unknown as CampusData
