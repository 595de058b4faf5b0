/*
 * Pins down what the parser makes of missing, broken and partly valid text, and when the system's
 * settings count. Each row of the table names just the fields that differ from the defaults.
 */
import { expect, test } from 'vitest'
import {
  DEFAULT_DEVICE_PREFERENCES,
  desiredLanguage,
  parseDevicePreferences,
  resolveTheme,
} from './device-preferences'

// `"EN"`, `"Dark"`, `"true"` and `0` are near misses: matching is exact, so each falls back. The
// unknown `more` must vanish, because `toEqual` would report it.
test.each([
  [null, {}],
  ['', {}],
  ['null', {}],
  ['[]', {}],
  ['42', {}],
  ['{oops', {}],
  ['{"language":"EN","theme":"Dark","reduceMotion":"true","photoAutoplay":0}', {}],
  [
    '{"language":"en","textSize":"large","timetableShortcut":false,"more":1}',
    { language: 'en', textSize: 'large', timetableShortcut: false },
  ],
])('stored %s', (text, differs) => {
  expect(parseDevicePreferences(text)).toEqual({ ...DEFAULT_DEVICE_PREFERENCES, ...differs })
})

// The chosen values oppose the system's in both fields, so a resolver that ignored the choice
// would fail here.
test('"system" follows the system, a choice does not', () => {
  const system = { systemDark: true, systemReduced: false, systemEnglish: true }
  const chosen = { ...DEFAULT_DEVICE_PREFERENCES, language: 'zh', theme: 'light' } as const
  expect([
    desiredLanguage(DEFAULT_DEVICE_PREFERENCES, system),
    resolveTheme(DEFAULT_DEVICE_PREFERENCES, system),
  ]).toEqual(['en', 'dark'])
  expect([desiredLanguage(chosen, system), resolveTheme(chosen, system)]).toEqual(['zh', 'light'])
})
