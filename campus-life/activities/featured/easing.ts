/**
 * Numeric helpers for animation: the easing curves clamp progress to 0–1 first, so overshooting
 * input rests at either end.
 */
export const clamp = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high)
export const clamp01 = (value: number) => clamp(value, 0, 1)
export const easeOutCubic = (value: number) => 1 - (1 - clamp01(value)) ** 3
export const easeOutQuint = (value: number) => 1 - (1 - clamp01(value)) ** 5
export function easeInOutCubic(value: number) {
  const t = clamp01(value)
  // The halves meet at 0.5: 0.25 gives 0.0625 and 0.75 gives 0.9375.
  return t < 0.5 ? 4 * t ** 3 : 1 - (2 - 2 * t) ** 3 / 2
}
