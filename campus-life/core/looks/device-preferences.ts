/*
 * Turns stored text into a complete set of preferences and settles every `system` choice against
 * what the system reports. Parsing comes first and fills each field; the resolvers then take the
 * result together with a `SystemAppearance`. Nothing here reads storage or the browser's settings:
 * callers pass both in.
 */
import type { UiLanguage } from '../words/language'

export interface DevicePreferences {
  language: 'zh' | 'en' | 'system'
  theme: 'light' | 'dark' | 'system'
  textSize: 'standard' | 'large'
  reduceMotion: boolean
  photoAutoplay: boolean
  timetableShortcut: boolean
}

export interface SystemAppearance {
  systemDark: boolean
  systemReduced: boolean
  systemEnglish: boolean
}

/** What the chosen and the system's settings come to. */
export interface ResolvedAppearance {
  language: UiLanguage
  theme: 'light' | 'dark'
  textSize: 'standard' | 'large'
  reducedMotion: boolean
}

export const DEVICE_PREFERENCES_KEY = 'quelmaris.device-preferences.v1'

export const DEFAULT_DEVICE_PREFERENCES: Readonly<DevicePreferences> = {
  language: 'system',
  theme: 'system',
  textSize: 'standard',
  reduceMotion: false,
  photoAutoplay: true,
  timetableShortcut: true,
}

/**
 * Judges each field by itself, so a bad one costs only itself: `{"language":"en","theme":"Dark"}`
 * gives `en` and `system`. Unknown keys are not carried over.
 */
export function parseDevicePreferences(text: string | null | undefined): DevicePreferences {
  let stored: Partial<Record<keyof DevicePreferences, unknown>> | null
  try {
    stored = JSON.parse(text || '{}')
  } catch {
    return { ...DEFAULT_DEVICE_PREFERENCES }
  }
  // `42` and `null` are valid JSON and end here. `[]` passes, but has none of the fields and so
  // comes out as the defaults too.
  if (typeof stored !== 'object' || stored === null) return { ...DEFAULT_DEVICE_PREFERENCES }
  // Switches that start off need an exact `true`, those that start on an exact `false`; a missing
  // or mistyped value therefore lands on its default.
  return {
    language: stored.language === 'zh' || stored.language === 'en' ? stored.language : 'system',
    theme: stored.theme === 'light' || stored.theme === 'dark' ? stored.theme : 'system',
    textSize: stored.textSize === 'large' ? 'large' : 'standard',
    reduceMotion: stored.reduceMotion === true,
    photoAutoplay: stored.photoAutoplay !== false,
    timetableShortcut: stored.timetableShortcut !== false,
  }
}

export function desiredLanguage(preferences: DevicePreferences, system: SystemAppearance): UiLanguage {
  if (preferences.language !== 'system') return preferences.language
  return system.systemEnglish ? 'en' : 'zh'
}

export function resolveTheme(preferences: DevicePreferences, system: SystemAppearance): 'light' | 'dark' {
  if (preferences.theme !== 'system') return preferences.theme
  return system.systemDark ? 'dark' : 'light'
}

/**
 * Unlike theme and language, a stored `false` does not override the system: either side alone is
 * enough to reduce motion.
 */
export const isMotionReduced = (preferences: DevicePreferences, system: SystemAppearance) =>
  preferences.reduceMotion || system.systemReduced
