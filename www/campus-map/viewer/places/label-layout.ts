import { type LabelMode, labelCap, labelMode, zoomBand } from '../shared/label-rules'

export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

export interface LabelCandidate {
  id: string
  rank: number
  nearby?: boolean
  /** Where the label points, in scene metres. */
  anchor: { x: number; y: number; z: number }
  textWidth(): number
}

/** What a frame tells the layout; nothing here reads the page. */
export interface LabelFrame<Label> {
  /** In order of importance; the first that fits stays. */
  labels: readonly Label[]
  width: number
  height: number
  /** Metres that a pixel covers for each metre of depth. */
  scale: number
  /** From the camera to what it turns about. */
  distance: number
  target: { x: number; z: number }
  band?: number
  selected: string | null
  surroundings: boolean
  shown: boolean
  results: ReadonlySet<string>
  defaults: ReadonlySet<string>
  /** A search narrows the results, so each of them shows its name. */
  searching: boolean
  /** Labels on the explore surface, by band; fewer than elsewhere. */
  limits?: readonly number[]
  obstacles: readonly Box[]
  /** While the camera moves, what the last frame showed. Others then wait for more room, so that none flickers. */
  present?: ReadonlySet<Label>
  depthOf(anchor: LabelCandidate['anchor']): number
  /** Normalised device coordinates. */
  project(anchor: LabelCandidate['anchor']): { x: number; y: number; z: number }
}

export interface PlacedLabel<Label> {
  label: Label
  mode: LabelMode
  left: number
  top: number
  width: number
  height: number
}

const edge = 8
/** What a label must find free beyond the rules to appear while the camera moves. */
const patience = { places: 4, pixels: 14 }

const overlaps = (one: Box, other: Box, gap: number) =>
  one.left - gap < other.right &&
  one.right + gap > other.left &&
  one.top - gap < other.bottom &&
  one.bottom + gap > other.top

/** Decides which labels a frame shows, and where. Runs in every drawn frame. */
export function layoutLabels<Label extends LabelCandidate>(frame: LabelFrame<Label>) {
  const { width, height, scale, distance, target, selected, results, defaults } = frame
  const band = zoomBand(distance * scale, frame.band)
  const cap = Math.min(labelCap(band, width, height), frame.limits?.[band] ?? Number.POSITIVE_INFINITY)
  const gap = band < 2 ? 12 : 7
  const reach = Math.max(250, 1.1 * distance)
  const taken = [...frame.obstacles]
  const placed: PlacedLabel<Label>[] = []
  let waiting = false

  function consider(label: Label) {
    const open = label.id === selected
    const found = results.has(label.id)
    const standard = defaults.has(label.id)
    if (label.nearby && !frame.surroundings) return
    if (!open && !found && !standard) return
    const { anchor } = label
    if (standard && !open && Math.hypot(anchor.x - target.x, anchor.z - target.z) > reach) return
    const depth = frame.depthOf(anchor)
    if (depth <= 0) return

    const near = Math.min(band, zoomBand(depth * scale, band))
    const mode = labelMode(label.rank, near, { selected: open, focused: frame.searching && found })
    if (mode === 'hidden' || (!open && placed.length >= cap)) return
    const isNew = !open && frame.present?.has(label) === false
    const { x, y, z } = frame.project(anchor)
    if (z < -1 || z > 1) return

    const size = {
      width: (mode === 'icon' ? 28 : Math.min(202, Math.ceil(label.textWidth()) + 37)) + (open ? 15 : 0),
      height: open ? 34 : 28,
    }
    const middle = ((x + 1) * width) / 2
    const foot = ((1 - y) * height) / 2
    const left = middle - size.width / 2
    const top = foot - size.height - 8
    const fits = left >= edge && top >= edge && left + size.width <= width - edge && foot - 8 <= height - edge
    if (!fits) return
    // The open label's pointer reaches down to its spot.
    const box = { left, top, right: left + size.width, bottom: open ? foot : foot - 8 }
    const distanceKept = open ? 9 : gap
    if (taken.some((other) => overlaps(box, other, distanceKept))) return
    const isTight =
      placed.length >= cap - patience.places ||
      taken.some((other) => overlaps(box, other, distanceKept + patience.pixels))
    if (isNew && isTight) {
      waiting = true
      return
    }
    taken.push(box)
    placed.push({ label, mode, left, top, ...size })
  }

  if (frame.shown) {
    const open = frame.labels.find(({ id }) => id === selected)
    if (open) consider(open)
    for (const label of frame.labels) if (label !== open) consider(label)
  }
  return { band, placed, waiting }
}

/** The longest round distance that fits into 90 pixels. */
export function scaleBar(metresPerPixel: number) {
  const target = 90 * metresPerPixel
  const base = 10 ** Math.floor(Math.log10(target))
  const step = [10, 5, 2, 1].map((factor) => factor * base).find((metres) => metres <= target)!
  return {
    width: step / metresPerPixel,
    distance: step >= 1000 ? `${step / 1000} km` : `${step} m`,
  }
}
