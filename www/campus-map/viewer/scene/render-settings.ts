import { MathUtils } from 'three'

/** How light and surfaces are set, in the order of the studio's sliders. */
export const RENDER_SETTINGS_DEFAULTS = {
  elevation: 38,
  azimuth: -35,
  sunlight: 1.85,
  exposure: 1.02,
  reflection: 0.9,
  ambient: 0.26,
  haze: 0.08,
  occlusion: 0.75,
  wetness: 0.62,
}

export type RenderSettings = typeof RENDER_SETTINGS_DEFAULTS
export type RenderSetting = keyof RenderSettings

export const RENDER_SETTING_RANGES: Record<RenderSetting, [low: number, high: number]> = {
  elevation: [12, 85],
  azimuth: [-180, 180],
  sunlight: [0, 5],
  exposure: [0.45, 1.6],
  reflection: [0, 1.8],
  ambient: [0.1, 1.5],
  haze: [0, 0.3],
  occlusion: [0, 1.4],
  wetness: [0, 1],
}

/** Below this elevation the sun gives warm light. */
export const LOW_SUN = 35

export const LIGHT_PRESETS = {
  day: RENDER_SETTINGS_DEFAULTS,
  golden: {
    ...RENDER_SETTINGS_DEFAULTS,
    elevation: 25,
    azimuth: -70,
    sunlight: 3.1,
    exposure: 0.94,
    reflection: 0.85,
    ambient: 0.34,
    haze: 0.07,
  },
  soft: {
    ...RENDER_SETTINGS_DEFAULTS,
    elevation: 65,
    azimuth: 20,
    sunlight: 1.25,
    exposure: 1.04,
    ambient: 0.8,
    haze: 0.035,
  },
} satisfies Record<string, RenderSettings>

export type LightPreset = keyof typeof LIGHT_PRESETS

/** Takes what is sound and fills in the rest, whatever was stored. */
export function normalizeRenderSettings(
  settings: Partial<Record<string, unknown>> | null = {},
): RenderSettings {
  const entries = Object.entries(RENDER_SETTINGS_DEFAULTS).map(([key, usual]) => {
    const value = settings?.[key]
    const range = RENDER_SETTING_RANGES[key as RenderSetting]
    return [key, Number.isFinite(value) ? MathUtils.clamp(value as number, ...range) : usual]
  })
  return Object.fromEntries(entries) as RenderSettings
}

export const QUALITY_PRESETS = {
  balanced: { label: '流畅', pixels: 2560 * 1440, dpr: 1.5, shadow: 2048, ao: false },
  high: { label: '精细', pixels: 3200 * 1800, dpr: 2, shadow: 4096, ao: true },
  ultra: { label: '极致', pixels: 3840 * 2160, dpr: 2.5, shadow: 4096, ao: true },
}

export type Quality = keyof typeof QUALITY_PRESETS

export const qualityOf = (key: string): Quality =>
  Object.hasOwn(QUALITY_PRESETS, key) ? (key as Quality) : 'high'

/** Keeps the drawing within the pixels that the quality allows; width and height in CSS pixels. */
export function pixelRatioFor(
  quality: string,
  width: number,
  height: number,
  deviceRatio: number,
  inMotion = false,
) {
  const { pixels, dpr } = QUALITY_PRESETS[qualityOf(quality)]
  const affordable = Math.sqrt(pixels / Math.max(1, width * height))
  return Math.min(deviceRatio, dpr, affordable, inMotion ? 1 : Number.POSITIVE_INFINITY)
}

/** The digits of a number, mirrored about its point. */
function radicalInverse(number: number, base: number) {
  let result = 0
  for (let [rest, place] = [number, 1 / base]; rest > 0; rest = Math.floor(rest / base), place /= base) {
    result += (rest % base) * place
  }
  return result
}

/** Where within a pixel the nth of several samples lies: spread evenly, however many there are. */
export const haltonOffset = (index: number): [x: number, y: number] => [
  radicalInverse(index + 1, 2) - 0.5,
  radicalInverse(index + 1, 3) - 0.5,
]
