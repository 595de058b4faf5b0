/** What the campus viewer and the page that frames it say to each other. Points are metres east and north. */

type Point = [number, number]

export type ViewerMessage =
  /** The first picture is on screen. */
  | { type: 'quelmaris-map-visible' }
  /** Places and search are there too. */
  | { type: 'quelmaris-map-ready'; buildings: { id: string; name: string }[] }
  | { type: 'quelmaris-map-error' }
  | { type: 'quelmaris-map-selected'; id: string }
  | { type: 'quelmaris-map-picked'; point: Point; name: string; id: string }
  | { type: 'quelmaris-map-poi-selected' }
  | { type: 'quelmaris-map-location'; state: string; accuracy?: number }

export type ViewerCommand = { type: 'quelmaris-map-command' } & (
  | { action: 'focus'; id: string }
  /** The panels over the map have changed. */
  | { action: 'layout' }
  /** A way to walk, or null for none. */
  | { action: 'route'; points: Point[] | null }
  | { action: 'dismiss' }
  | { action: 'overview' }
)

export interface ViewerAppearance {
  type: 'quelmaris-map-appearance'
  language: 'zh' | 'en'
  theme: 'light' | 'dark'
  textSize: 'standard' | 'large'
  reducedMotion: boolean
}
