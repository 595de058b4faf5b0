/*
 * Keeps the client's small lasting values in the browser's storage, each as JSON under a common
 * prefix. The methods of localStore go through read and write at the end, which swallow storage
 * failures, so a caller never learns that a value wasn't kept. Writing null removes an entry, and
 * the clear methods rest on that.
 */
import type { HelpArticle } from '../../../contracts/sports'
import { browserStorage, STORAGE_PREFIX } from './browser-storage'
import type { Language } from './i18n'

export const BUILD = { VERSION_NAME: '0.1.0-mvp', PRIVACY_POLICY_VERSION: '2.1' } as const

export type ThemeMode = 'light' | 'dark' | 'system'

export interface SportsSessionMarker {
  kind: 'api' | 'local-preview'
  accountId: string | null
  signedInAt: string | null
}

export interface WorkspaceOverlay {
  healthReminderAck: boolean
}

/** What every reader of a stored exercise relies on; the exercise model keeps more in it. */
interface StoredExercise {
  phase: 'idle' | 'active' | 'paused' | 'finished' | 'submitted'
  enrollmentId?: string | null
}

export const createEmptyOverlay = (): WorkspaceOverlay => ({ healthReminderAck: false })

/** Small durable state as JSON. A failed read gives the fallback, a failed write is dropped. */
export const localStore = {
  getSelectedEnrollment: (ownerId: string) => read<string | null>(`selectedEnrollment:${ownerId}`),
  setSelectedEnrollment: (ownerId: string, enrollmentId: string | null) =>
    write(`selectedEnrollment:${ownerId}`, enrollmentId),

  // A stored 'en-US' reads as 'en', and whatever doesn't begin with en as 'zh'. String keeps a
  // stored number or object from failing at toLowerCase.
  getLanguage: (): Language => (String(read('language', 'zh')).toLowerCase().startsWith('en') ? 'en' : 'zh'),
  setLanguage: (language: string) => write('language', language === 'en' ? 'en' : 'zh'),

  // A student who never chose gets the light page, not the system's setting; so does an unknown
  // stored word.
  getThemeMode(): ThemeMode {
    const mode = read<unknown>('themeMode')
    return mode === 'dark' || mode === 'system' ? mode : 'light'
  },
  setThemeMode: (mode: ThemeMode) => write('themeMode', mode),

  // The version has to be the same: with '2.0' stored and '2.1' asked for, restoreSession wants
  // the consent again.
  hasAgreedPrivacyPolicy: (version: string) => read('privacyAgreedVersion') === version,
  agreePrivacyPolicy(version: string, agreedAt: string) {
    write('privacyAgreedVersion', version)
    write('privacyAgreedAt', agreedAt)
  },

  hasCompletedPreLoginCourseGuide: () => read<unknown>('preLoginGuideCompleted') === true,
  markPreLoginCourseGuideCompleted: () => write('preLoginGuideCompleted', true),
  hasCompletedPostEnrollmentGuide: (accountId: string) =>
    read<unknown>(`postEnrollmentGuide.${accountId}`) === true,
  markPostEnrollmentGuideCompleted: (accountId: string) => write(`postEnrollmentGuide.${accountId}`, true),
  clearPostEnrollmentGuide: (accountId: string) => write(`postEnrollmentGuide.${accountId}`, null),

  getSession: () => read<SportsSessionMarker | null>('session'),
  setSession: (session: SportsSessionMarker) => write('session', session),
  clearSession: () => write('session', null),

  // Nothing but a real true counts, so a stored "yes" reads as false, and other fields are
  // dropped.
  getOverlay(): WorkspaceOverlay {
    const stored = read<Partial<WorkspaceOverlay> | null>('workspaceOverlay')
    return { healthReminderAck: stored?.healthReminderAck === true }
  },
  setOverlay: (overlay: WorkspaceOverlay) =>
    write('workspaceOverlay', { healthReminderAck: overlay?.healthReminderAck === true }),
  clearOverlay: () => write('workspaceOverlay', null),

  // Without a user there is no key to read from or write to: reading gives an empty list and
  // setting does nothing.
  getHelpArticles(locale: string, userId: string | null): HelpArticle[] {
    const stored = userId ? read<HelpArticle[]>(helpKey(locale, userId)) : null
    return Array.isArray(stored) ? stored : []
  },
  setHelpArticles(locale: string, articles: HelpArticle[], userId: string | null) {
    if (userId) write(helpKey(locale, userId), Array.isArray(articles) ? articles : [])
  },

  getExerciseSession: <Exercise extends StoredExercise = StoredExercise>(accountId: string) =>
    read<Exercise | null>(`exerciseSession.${accountId}`),
  setExerciseSession: (accountId: string, session: StoredExercise | null) =>
    write(`exerciseSession.${accountId}`, session),
  clearExerciseSession: (accountId: string) => write(`exerciseSession.${accountId}`, null),

  /** Forgets what belongs to the account alone; false when no account is named. */
  clearAccountData(accountId: string | null | undefined) {
    // An empty id would still build a key, the bare 'exerciseSession.', so it is turned away
    // first.
    if (typeof accountId !== 'string' || !accountId) return false
    write(`exerciseSession.${accountId}`, null)
    write(`postEnrollmentGuide.${accountId}`, null)
    // The overlay's name holds no account, so the next one to sign in would find it if it stayed.
    write('workspaceOverlay', null)
    return true
  },
}

/**
 * All English locales share one entry and all others the Chinese one: 'en-GB' for u1 gives
 * helpArticles.u1.en.
 */
const helpKey = (locale: string, userId: string) =>
  `helpArticles.${userId}.${locale.toLowerCase().startsWith('en') ? 'en' : 'zh-CN'}`

/**
 * The type is the caller's claim; the parsed value isn't checked here. Getters that depend on its
 * shape have to look for themselves, as getThemeMode and getOverlay do.
 */
function read<Value>(name: string, fallback: Value = null as Value): Value {
  const key = STORAGE_PREFIX + name
  let stored: string | null | undefined
  try {
    stored = browserStorage()?.getItem(key)
  } catch {
    return fallback
  }
  if (stored == null) return fallback
  try {
    return JSON.parse(stored)
  } catch {
    // A broken entry is removed, or each later read would fail on it again. Text stored without
    // JSON quotes counts as broken, so entries written plainly must not be read through here.
    write(name, null)
    return fallback
  }
}

function write(name: string, value: unknown) {
  const key = STORAGE_PREFIX + name
  try {
    // Undefined has to be caught along with null: JSON.stringify gives no text for it, and the
    // storage would keep the word undefined, which can't be parsed again.
    if (value == null) browserStorage()?.removeItem(key)
    else browserStorage()?.setItem(key, JSON.stringify(value))
  } catch {
    // Full or refused storage: the page goes on with what it holds.
  }
}
