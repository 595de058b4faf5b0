const limit = (size = 0) => size || Number.POSITIVE_INFINITY

/** Phones, small windows and devices with little memory or data get smaller textures. */
export const isMobileTextureProfile = ({
  width = innerWidth,
  height = innerHeight,
  coarse = matchMedia('(pointer:coarse)').matches,
  memory = (navigator as { deviceMemory?: number }).deviceMemory,
  saveData = (navigator as { connection?: { saveData?: boolean } }).connection?.saveData,
}: {
  width?: number
  height?: number
  coarse?: boolean
  memory?: number
  saveData?: boolean
} = {}) =>
  Math.min(limit(width), limit(height)) <= 600 ||
  width <= 760 ||
  coarse ||
  (memory !== undefined && memory > 0 && memory <= 4) ||
  saveData === true
