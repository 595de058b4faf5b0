/*
 * Turns a view into a URL fragment and reads one back. Reading goes from text to numbers to
 * limits, and whatever breaks a limit counts as not given, so callers get a usable view, a bare
 * place or undefined. A camera in the page's own form comes before one in the zoom, latitude and
 * longitude form.
 */
import { lonLatToPlane } from '../../../../contracts/campus-plane'

type Spot = [x: number, y: number, z: number]

export interface SavedView {
  view: 'all' | '1' | '2'
  target: Spot
  position: Spot
  place: string | null
}

/** A link may name a whole view, or only a place. */
export type ParsedView = SavedView | { place: string }

const farthest = 6501
/**
 * Height over distance for a camera 78 degrees from the vertical, about 0.208. The small margin
 * leaves room for rounded coordinates.
 */
const lowest = Math.cos((78 * Math.PI) / 180) - 0.0001

/**
 * `|| 0` turns minus zero into 0.
 */
const spotText = (spot: Spot) => spot.map((metres) => Number(metres.toFixed(3)) || 0).join(',')

/** The view as a fragment, for sharing and for the next visit. */
export function formatViewLink({ view, target, position, place }: SavedView) {
  const query = new URLSearchParams({ campus: view, target: spotText(target), camera: spotText(position) })
  if (place) query.set('place', place)
  return `#${query}`
}

function readSpot(value: string | null): Spot | undefined {
  // Empty parts count as 0, while other text becomes NaN and fails the comparison below.
  const spot = value?.split(',').map(Number)
  const sound = spot?.length === 3 && spot.every((metres) => Math.abs(metres) < 20_000)
  return sound ? (spot as Spot) : undefined
}

/** The camera may not be too far, too low, or look at something above the roofs. */
function readCamera(query: URLSearchParams) {
  const view = query.get('campus')
  const target = readSpot(query.get('target'))
  const position = readSpot(query.get('camera'))
  if ((view !== 'all' && view !== '1' && view !== '2') || !target || !position) return
  const away = position.map((metres, axis) => metres - target[axis]!) as Spot
  const distance = Math.hypot(...away)
  if (distance < 1 || distance > farthest || target[1] < 0 || target[1] > 80) return
  return away[1] / distance >= lowest ? { view, target, position } : undefined
}

/** Other maps name a zoom, a latitude and a longitude. */
function readMap(value: string | null) {
  const parts = value?.split('/').map(Number) ?? []
  if (parts.length !== 3 || !parts.every(Number.isFinite)) return
  const [zoom, latitude, longitude] = parts as Spot
  const [x, y] = lonLatToPlane(longitude, latitude)
  if (Math.hypot(x, y) >= 5000) return
  // Each zoom step halves the distance: 800 at zoom 17, 1600 at 16, and 3000 instead of 3200 at
  // 15.
  const away = Math.min(3000, Math.max(100, 800 * 2 ** (17 - zoom)))
  return {
    view: 'all' as const,
    target: [x, 0, -y] as Spot,
    position: [x + 0.4 * away, 0.7 * away, -y + 0.7 * away] as Spot,
  }
}

export function parseViewLink(fragment: string, entries: readonly { id: string }[]): ParsedView | undefined {
  const query = new URLSearchParams(fragment.replace(/^#/, ''))
  const key = query.get('place') || query.get('poi')
  // Matches the full id or what follows its first slash, so both `way/42` and `42` find the same
  // entry.
  const named = entries.find(({ id }) => id === key || id.slice(id.indexOf('/') + 1) === key)
  const place = named?.id ?? null
  const camera = readCamera(query) ?? readMap(query.get('map'))
  if (camera) return { ...camera, place }
  return place ? { place } : undefined
}
