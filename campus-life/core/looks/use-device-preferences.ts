import { useSyncExternalStore } from 'react'
import { currentAppearance, devicePreferences, subscribeDevicePreferences } from './preference-store'

/** The stored choices, the system's flags, and what they come to: `language`, `theme`, `reducedMotion`. */
export function useDevicePreferences() {
  const state = useSyncExternalStore(subscribeDevicePreferences, devicePreferences.getSnapshot)
  const { language, theme, reducedMotion } = currentAppearance()
  return { ...state, language, theme, reducedMotion }
}

/** Every component that shows translated texts calls this, so that it draws again when the language changes. */
export const useUiLanguage = () => useDevicePreferences().language
