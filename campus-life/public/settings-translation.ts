import { useCallback } from 'react'
import { useDevicePreferences } from '../core'
import { settingsEnglish } from './settings-english'

/** Looks a text up as it stands; what the table doesn't hold stays as it is. */
export const translateSettingsText = (text: string, language: string) =>
  language === 'en' && Object.hasOwn(settingsEnglish, text) ? settingsEnglish[text]! : text

/** Translates the settings' own words without the app's large English table. */
export function useSettingsTranslation() {
  const { language } = useDevicePreferences()
  return useCallback((text: string) => translateSettingsText(text, language), [language])
}
