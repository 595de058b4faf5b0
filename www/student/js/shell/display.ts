/*
 * Applies theme and language to the page and, in API mode, saves the language to the account
 * first. setAppLanguage sends one save at a time and keeps its input and key in
 * ui.preferenceIntent until the outcome is known, so a retry repeats the same request.
 * takePreferences brings in preferences read elsewhere and can settle such an open request by its
 * version. After each wait in a save the session epoch is compared, so an answer from an earlier
 * session changes nothing.
 */
import {
  currentApiSessionEpoch,
  getMyPreferences,
  isCurrentApiSessionEpoch,
  toUserFacingError,
  updateMyPreferences,
} from '../api'
import { uuid } from '../api/uuid'
import { setLanguage, tx } from '../i18n'
import { localStore } from '../store'
import type { App, UserFacingError } from './contract'
import { applyTheme, prefersDark, prefersStillness } from './theme'

type Display = Pick<
  App,
  'applyTheme' | 'setThemeMode' | 'applyAppLanguage' | 'setAppLanguage' | 'takePreferences' | 'saveOverlay'
>

/** Refused for good: the next attempt starts from what the server holds. */
const refusals = ['CONFLICT_VERSION_MISMATCH', 'VALIDATION_FAILED']

export function createDisplay(app: App): Display {
  const fail = (error: UserFacingError) => {
    app.state.lastError = error
    app.ui.preferenceError = error
  }

  return {
    applyTheme,
    setThemeMode(mode) {
      localStore.setThemeMode(mode)
      app.applyTheme()
      app.render()
    },

    applyAppLanguage(language) {
      localStore.setLanguage(language)
      setLanguage(language)
      document.documentElement.lang = language === 'en' ? 'en' : 'zh-CN'
    },

    /** The language belongs to the account: the page follows once the server has taken it. */
    async setAppLanguage(language) {
      const { state, ui } = app
      if (!app.isApiMode()) {
        app.applyAppLanguage(language)
        app.render()
        return
      }
      // The flag is set before the first await, so a second press during a save is dropped here.
      if (ui.preferenceSaving) return

      const epoch = currentApiSessionEpoch()
      const locale = language === 'en' ? 'en' : 'zh-CN'
      // An intent still here means an earlier save has no known outcome. With zh-CN pending,
      // choosing en stops before any request; choosing zh-CN again goes on as a retry.
      if (ui.preferenceIntent && ui.preferenceIntent.input.locale !== locale) {
        fail(pendingPreference())
        app.render()
        return
      }

      async function save() {
        const { pushEnabled, emailEnabled, version } = state.preferences ?? (await getMyPreferences())
        if (!isCurrentApiSessionEpoch(epoch)) throw new Error('Signed out')
        // An intent that exists is sent again unchanged, with its old expectedVersion and key;
        // only a first attempt builds one.
        ui.preferenceIntent ??= {
          input: { locale, pushEnabled, emailEnabled, expectedVersion: version },
          key: uuid(),
        }
        return updateMyPreferences(ui.preferenceIntent.input, ui.preferenceIntent.key)
      }
      /** True when the server wants another request than this one. */
      function isRefused(error: unknown) {
        if (!isCurrentApiSessionEpoch(epoch)) return false
        if (!refusals.includes((error as { code?: string }).code ?? '')) return false
        // Both go together: a kept intent would be resent as it is, and kept preferences would
        // supply the refused version again.
        ui.preferenceIntent = null
        state.preferences = null
        return true
      }

      ui.preferenceSaving = true
      app.render()
      try {
        const saved = await save().catch((error) => {
          if (isRefused(error)) return save() // another tab or device has changed them since
          throw error
        })
        if (!isCurrentApiSessionEpoch(epoch)) return
        state.preferences = saved
        ui.preferenceIntent = null
        ui.preferenceError = null
        state.lastError = null
        app.applyAppLanguage(saved.locale === 'en' ? 'en' : 'zh')
      } catch (error) {
        if (!isCurrentApiSessionEpoch(epoch)) return
        // Called for its clearing, after a second refusal. Other errors leave the intent, so the
        // same language can be retried.
        isRefused(error)
        fail(toUserFacingError(error))
      } finally {
        if (isCurrentApiSessionEpoch(epoch)) {
          ui.preferenceSaving = false
          app.render()
        }
      }
    },

    /** What was changed here while they were being read is newer. */
    takePreferences(read) {
      const { state, ui } = app
      if (state.preferences && read.version < state.preferences.version) return
      state.preferences = read
      app.applyAppLanguage(read.locale === 'en' ? 'en' : 'zh')
      // With expectedVersion 5, a read of version 6 shows that the account has moved past this
      // request, whoever changed it. A read of 5 settles nothing, and the intent stays.
      if (ui.preferenceIntent && read.version > ui.preferenceIntent.input.expectedVersion) {
        Object.assign(ui, { preferenceIntent: null, preferenceError: null }) // its outcome is known now
      }
    },

    saveOverlay: () => localStore.setOverlay(app.overlay),
  }
}

export function followSystemDisplay(app: App) {
  for (const preference of [prefersDark(), prefersStillness()]) {
    preference.addEventListener('change', () => app.applyTheme())
  }
}

const pendingPreference = (): UserFacingError => ({
  code: 'PREFERENCE_PENDING',
  category: 'NETWORK',
  retryable: true,
  title: tx('语言设置未完成', 'Language not changed yet'),
  message: tx(
    '上一笔语言设置结果未确认，请重试原语言。',
    'The previous language update is unconfirmed. Retry the original language.',
  ),
  action: tx(
    '确认原请求后再选择其他语言。',
    'Confirm the original request before selecting another language.',
  ),
  requestId: '',
  fieldErrors: [],
})
