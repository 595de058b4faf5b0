import type { CampusPlace, Entry, Point } from './records'

export interface PlaceData {
  places: CampusPlace[]
  sourceTimestamp: string
  referenceCounts?: { sourcePointRecords: number; added: number }
}

export type SearchScope = 'buildings' | 'places' | 'nearby'

/** The layers that can be switched off one by one. */
export interface LayerFlags {
  buildings: boolean
  roads: boolean
  water: boolean
  green: boolean
  ground: boolean
  labels: boolean
}

export const DEFAULT_LAYERS: LayerFlags = {
  buildings: true,
  roads: true,
  water: true,
  green: true,
  ground: true,
  labels: true,
}

export interface SearchAndLabels {
  /** Filters results and labels anew. */
  refresh(): void
  /** Lays out labels and scale bar; called right after each frame. */
  update(): void
  setScope(scope: SearchScope): void
  showInside(buildingId: string): void
  readonly scope: SearchScope
}

export interface ToolsState {
  placeCategories: Set<string>
  favorites: Set<string>
  /** Where the user is, once they have asked. */
  location: Point | null
  labels: boolean
}

export interface CampusTools {
  addActions(entry: Entry, showInside?: (buildingId: string) => void): void
  toast(text: string): void
  open(tab?: string): void
  share(entry?: Entry | null): Promise<void>
  restore(options?: { preserveCamera?: boolean; preserveSearch?: boolean }): Promise<void>
  saveView(): void
  clearSelection(): void
  readonly state: ToolsState
  readonly layers: LayerFlags
  readonly current: Entry | null
  readonly entries: Entry[]
}
