export const WEATHER_PRESETS = {
  clear: { label: '晴天', cloud: 0, sun: 1, ambient: 1, fog: 0, color: 0xd4e4ed },
  cloudy: { label: '多云', cloud: 0.75, sun: 0.32, ambient: 1.65, fog: 0.00009, color: 0xc4cdd3 },
  rain: { label: '雨天', cloud: 1, sun: 0.12, ambient: 1.5, fog: 0.00022, color: 0xa3b4c0 },
  mist: { label: '薄雾', cloud: 0.5, sun: 0.5, ambient: 1.5, fog: 0.00065, color: 0xd6dfe0 },
}

export type WeatherMode = keyof typeof WEATHER_PRESETS

export const weatherModeOf = (text: string | null): WeatherMode =>
  text !== null && Object.hasOwn(WEATHER_PRESETS, text) ? (text as WeatherMode) : 'clear'

/** How thick the air may be up to the point looked at: a look over the whole campus must reach it. */
const THICKEST = { clear: 0.2, cloudy: 0.2, rain: 0.45, mist: 0.55 }

/** As thick as the settings and the weather say near by, and thinner the further away one looks. */
export function fogDensity(haze: number, weather: WeatherMode, viewingDistance: number) {
  const density = Math.max(haze * 0.001, WEATHER_PRESETS[weather].fog)
  return Math.min(density, THICKEST[weather] / viewingDistance)
}
