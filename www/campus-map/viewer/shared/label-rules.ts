/** How near the camera is, in four steps. */
export const ZOOM_BANDS = ['overview', 'campus', 'local', 'detail'] as const

/** Metres that one pixel covers where one band turns into the next. */
const thresholds = [1.8, 0.65, 0.24]

export type LabelMode = 'selected' | 'name' | 'icon' | 'hidden'

/** The band of a scale. Coming from a band it changes only past a margin, so that labels don't flicker. */
export function zoomBand(metresPerPixel: number, previous?: number) {
  let band = previous ?? thresholds.filter((limit) => metresPerPixel < limit).length
  if (previous === undefined) return band
  while (band < 3 && metresPerPixel < 0.9 * thresholds[band]!) band += 1
  while (band > 0 && metresPerPixel > 1.1 * thresholds[band - 1]!) band -= 1
  return band
}

/** Rank 0 is what everybody knows, rank 3 what only somebody close by looks for. */
export function labelMode(rank: number, band: number, { selected = false, focused = false } = {}): LabelMode {
  if (selected) return 'selected'
  if (focused) return 'name'
  if (band === 1 && rank === 2) return 'icon'
  return rank <= band ? 'name' : 'hidden'
}

/** How many labels a picture of this size carries. */
export function labelCap(band: number, width: number, height: number) {
  const roomy = Math.min(1.35, Math.max(0.45, (width * height) / 850_000))
  return Math.round([12, 22, 32, 42][band]! * roomy)
}
