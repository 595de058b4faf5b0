// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createLanguage } from '../words/language'
import { DEVICE_PREFERENCES_KEY } from './device-preferences'
import { createPreferenceStore } from './preference-store'

beforeEach(() => localStorage.clear())
afterEach(() => vi.unstubAllGlobals())

/**
 * Builds a store on a language layer of its own, starting from stored Chinese and light. Each
 * notification adds the wanted language and the word as translated at that moment, so 'en 确认'
 * shows the choice running ahead of its table.
 */
function setUp(fetchTable: () => Promise<Record<string, string>> = async () => ({ 确认: 'Confirm' })) {
  localStorage.setItem(DEVICE_PREFERENCES_KEY, JSON.stringify({ language: 'zh', theme: 'light' }))
  const language = createLanguage(fetchTable)
  const store = createPreferenceStore(language)
  const seen: string[] = []
  store.subscribeDevicePreferences(() => {
    seen.push(`${store.getSnapshot().preferences.language} ${language.translate('确认')}`)
  })
  return { ...store, language, seen }
}

test('English shows once its table is there; a switch back during the load wins', async () => {
  const { saveDevicePreferences, seen, language } = setUp()
  saveDevicePreferences({ language: 'en' })
  expect(language.dateLocale()).toBe('zh-CN')
  // The first notification tells of the choice, the second of the loaded table.
  await vi.waitFor(() => expect(seen).toEqual(['en 确认', 'en Confirm']))

  const second = setUp()
  second.saveDevicePreferences({ language: 'en' })
  second.saveDevicePreferences({ language: 'zh' })
  // The timer runs after the pending promise steps, so the load begun by 'en' has ended by now.
  await new Promise((done) => setTimeout(done))
  expect(second.seen.at(-1)).toBe('zh 确认')
})

test('a table that fails is reported and fetched again at the next change', async () => {
  const fetchTable = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ 确认: 'Confirm' })
  const { saveDevicePreferences, getSnapshot, seen } = setUp(fetchTable)
  saveDevicePreferences({ language: 'en' })
  await vi.waitFor(() => expect(getSnapshot().languageError).toBe(true))
  // Any saved change syncs the language, so even a new text size tries the missing table again.
  saveDevicePreferences({ textSize: 'large' })
  await vi.waitFor(() => expect(seen.at(-1)).toBe('en Confirm'))
  expect(getSnapshot().languageError).toBe(false)
})

test('a choice that cannot be stored is not applied', () => {
  const { saveDevicePreferences, getSnapshot, currentAppearance } = setUp()
  // Stubbed only after `setUp`, which needs working storage for the starting choices.
  vi.stubGlobal('localStorage', {
    setItem() {
      throw new Error('full')
    },
  })
  expect(saveDevicePreferences({ theme: 'dark' })).toBe(false)
  expect(getSnapshot().error).toBe(true)
  expect(currentAppearance().theme).toBe('light')
})

test('follows another tab and the phone shell', () => {
  const { currentAppearance } = setUp()
  localStorage.setItem(DEVICE_PREFERENCES_KEY, JSON.stringify({ theme: 'system' }))
  // Another key is ignored, so the theme stored just above is not read yet.
  window.dispatchEvent(new StorageEvent('storage', { key: 'something-else' }))
  expect(currentAppearance().theme).toBe('light')
  window.__androidSystemDark = true
  window.dispatchEvent(new StorageEvent('storage', { key: null }))
  // The storage event renews only the preferences; the shell's flag enters the state with this
  // one.
  window.dispatchEvent(new Event('android-appearance'))
  expect(currentAppearance().theme).toBe('dark')
  window.__androidSystemDark = undefined
})
