/*
 * Keeps the device's display choices and the system's flags in one snapshot, and the language
 * layer in step with them. A saved choice, a storage event or a new system setting goes through
 * `change`, which replaces the state, syncs the language and then tells the listeners. If English
 * still lacks its table, `applyLanguage` finishes later and notifies again.
 */
import { language } from '../words/language'
import {
  DEVICE_PREFERENCES_KEY,
  type DevicePreferences,
  desiredLanguage,
  isMotionReduced,
  parseDevicePreferences,
  type ResolvedAppearance,
  resolveTheme,
  type SystemAppearance,
} from './device-preferences'
import { readSystemAppearance, watchSystemAppearance } from './system-appearance'

export interface DevicePreferenceState extends SystemAppearance {
  preferences: DevicePreferences
  /** The last save could not be written. */
  error: boolean
  /** English is wanted, but its table could not be loaded. */
  languageError: boolean
}

export function createPreferenceStore(layer: typeof language) {
  const listeners = new Set<() => void>()
  let stopWatching = () => {}
  let state: DevicePreferenceState = {
    preferences: readStoredDevicePreferences(),
    ...readSystemAppearance(),
    error: false,
    languageError: false,
  }

  // Worked out anew at each call, so code that resumes after an await sees the newest choice.
  const wanted = () => desiredLanguage(state.preferences, state)

  function notify() {
    // Goes over a copy, so listeners may come or leave during the round.
    for (const listener of [...listeners]) listener()
  }

  function install(change: Partial<DevicePreferenceState>) {
    // Always a new object: `useSyncExternalStore` compares snapshots by identity and would miss a
    // change made in place.
    state = { ...state, ...change }
  }

  function change(next: Partial<DevicePreferenceState>) {
    install(next)
    syncLanguage()
    notify()
  }

  /** Makes the wanted language current where that needs no waiting; else it follows when the table is there. */
  function syncLanguage() {
    if (wanted() === 'en' && !layer.hasEnglish()) {
      applyLanguage().catch(() => {}) // languageError tells
      return
    }
    layer.setLanguage(wanted())
    install({ languageError: false })
  }

  async function applyLanguage() {
    if (wanted() === 'en' && !layer.hasEnglish()) {
      try {
        await layer.loadEnglishTable()
      } catch (error) {
        // After a switch back to Chinese during the load, the failure no longer concerns the
        // reader.
        if (wanted() === 'en') {
          install({ languageError: true })
          notify()
        }
        throw error
      }
    }
    // Asks again instead of setting 'en', since the choice may have changed while the table
    // loaded.
    layer.setLanguage(wanted())
    install({ languageError: false })
    notify()
  }

  function saveDevicePreferences(patch: Partial<DevicePreferences>) {
    const text = JSON.stringify(parseDevicePreferences(JSON.stringify({ ...state.preferences, ...patch })))
    try {
      // Written before the state changes: if this throws, the old choices stay in force and only
      // `error` is set.
      localStorage.setItem(DEVICE_PREFERENCES_KEY, text)
    } catch {
      install({ error: true })
      notify()
      return false
    }
    change({ preferences: parseDevicePreferences(text), error: false })
    return true
  }

  function readAgain(event: StorageEvent) {
    // A null key means that the whole storage was cleared.
    if (event.key !== null && event.key !== DEVICE_PREFERENCES_KEY) return
    change({ preferences: readStoredDevicePreferences(), error: false })
  }

  function watch() {
    const stopSystem = watchSystemAppearance(() => change(readSystemAppearance()))
    window.addEventListener('storage', readAgain)
    return () => {
      stopSystem()
      window.removeEventListener('storage', readAgain)
    }
  }

  function subscribeDevicePreferences(listener: () => void) {
    // The system and storage listeners exist only while somebody subscribes: the first to come
    // starts them, the last to leave ends them.
    if (listeners.size === 0) stopWatching = watch()
    listeners.add(listener)
    return () => {
      if (listeners.delete(listener) && listeners.size === 0) stopWatching()
    }
  }

  return {
    getSnapshot: () => state,
    subscribeDevicePreferences,
    saveDevicePreferences,
    applyLanguage,
    // `language` is what the layer shows now, which differs from the wanted one while the English
    // table loads.
    currentAppearance: (): ResolvedAppearance => ({
      language: layer.currentLanguage(),
      theme: resolveTheme(state.preferences, state),
      textSize: state.preferences.textSize,
      reducedMotion: isMotionReduced(state.preferences, state),
    }),
  }
}

/**
 * Storage that throws counts like storage without an entry.
 */
function readStoredDevicePreferences() {
  try {
    return parseDevicePreferences(localStorage.getItem(DEVICE_PREFERENCES_KEY))
  } catch {
    return parseDevicePreferences(null)
  }
}

export const devicePreferences = createPreferenceStore(language)

export const { subscribeDevicePreferences, saveDevicePreferences, applyLanguage, currentAppearance } =
  devicePreferences
