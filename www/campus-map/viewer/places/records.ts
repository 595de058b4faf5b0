import type { Tags } from '../../../../contracts/place-kinds'

/** [east, north] of the campus origin in metres. */
export type Point = [number, number]

export interface Polygon {
  outer: Point[]
  holes: Point[][]
}

/** A marker of the printed guide that stands for the same thing. */
export interface MapSource {
  dataset: 'full' | 'basic'
  layer: string
  properties: Record<string, unknown>
}

export interface CampusPlace {
  id: string
  kind: 'poi'
  name: string
  display_name?: string
  name_en: string
  aliases?: string
  tags: Tags
  category: string
  centroid: Point
  lon?: number
  lat?: number
  phase: '1' | '2' | 'nearby'
  floor: string
  building_id?: string | null
  building_name?: string
  /** Where the label stands and the camera aims. */
  labelHeight: number
  source_url: string
  sourceTimestamp?: string
  mapSources?: MapSource[]
  vectorOnly?: true
  nearby?: true
  road?: true
}

export interface CampusBuilding {
  id: string
  kind?: undefined
  name: string
  display_name?: string
  name_en?: string
  aliases?: string
  tags?: Tags
  phase: '1' | '2'
  construction_status: string
  height_status: string
  geometry: Polygon[]
  base_elevation_m: number
  height_m: number
  /** Where the walls end under a pitched roof. */
  eaves_height_m?: number
  display_height_m?: number
  levels?: number
  area_m2?: number
  centroid: Point
  source_url?: string
  /** The place that describes this building, once both lists are joined. */
  publicPlace?: CampusPlace
  mapSources?: MapSource[]
  [field: string]: unknown
}

export type Entry = CampusBuilding | CampusPlace

export const isPlace = (entry: Entry): entry is CampusPlace => entry.kind === 'poi'

export const nameOf = (entry: Pick<Entry, 'display_name' | 'name'>) => entry.display_name || entry.name || ''

/** Things that the map shows without a name; they get no label. */
export const isUnnamed = (name: string) => name.startsWith('未命名')

export const whereOf = (entry: Entry) =>
  isPlace(entry) && entry.nearby ? '周边' : entry.phase === '1' ? '一期' : '二期'

export const distanceTo =
  ([x, y]: Point) =>
  ({ centroid }: { centroid: Point }) =>
    Math.hypot(centroid[0] - x, centroid[1] - y)
