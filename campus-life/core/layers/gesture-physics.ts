/** How sheets and panels feel under a finger. Lengths in px, velocities in px per ms. */

export const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

/** The further a sheet is pulled, the less it follows. */
export function rubberBand(distance: number) {
  const pull = Math.max(0, distance)
  return pull / (1 + pull / 600)
}

export const shouldDismissSheet = (distance: number, velocity: number, height: number) =>
  distance >= Math.min(160, Math.max(96, 0.22 * height)) || (distance >= 32 && velocity >= 0.65)

/** The height that a thrown panel comes to rest at. */
export function nearestSnapPoint(height: number, velocity: number, snaps: readonly number[]) {
  const aim = height - clamp(velocity, -1.5, 1.5) * 180
  return snaps.reduce((best, snap) => (Math.abs(snap - aim) < Math.abs(best - aim) ? snap : best))
}

export function rubberClamp(value: number, low: number, high: number) {
  if (value < low) return low - (low - value) * 0.16
  return value > high ? high + (value - high) * 0.16 : value
}

/** The velocity a sheet goes on with when the finger leaves it, in px per second. */
export const releaseVelocity = (distance: number, velocity: number) =>
  clamp((velocity * 1000) / (1 + Math.max(0, distance) / 600) ** 2, -2400, 2400)
