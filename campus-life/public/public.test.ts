// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { IMPORTANT_LEGAL_TITLES } from './legal-texts'
import { PRIVACY_POLICY_SECTIONS } from './privacy-policy'
import { translateSettingsText } from './settings-translation'
import { USER_AGREEMENT_SECTIONS } from './user-agreement'

/**
 * Loads the default export of each `english.ts` below the parent folder at once, keyed by file
 * path.
 */
const tables = import.meta.glob<Record<string, string>>('../**/english.ts', {
  eager: true,
  import: 'default',
})
/**
 * Merged into one table; if two files translate the same text, the later one wins.
 */
const uiEnglish: Record<string, string> = Object.assign({}, ...Object.values(tables))
const sections = [...PRIVACY_POLICY_SECTIONS, ...USER_AGREEMENT_SECTIONS]

test('the sections that weigh most are marked in both documents', () => {
  // Gives positions counted from 1, so inserting or moving a section changes the expected numbers.
  const marked = (of: typeof PRIVACY_POLICY_SECTIONS) =>
    of.flatMap(([title], index) => (IMPORTANT_LEGAL_TITLES.has(title) ? index + 1 : []))
  expect(marked(PRIVACY_POLICY_SECTIONS)).toEqual([3, 8, 10, 11, 16])
  expect(marked(USER_AGREEMENT_SECTIONS)).toEqual([3, 6, 7, 8])
})

test('what the legal texts quote stands on the screens under that name, in both languages', () => {
  // A quoted path such as “A → B” counts as two labels, each checked by itself.
  const quoted = sections.flatMap(([title, , chinese, english]) =>
    [...chinese.matchAll(/“(.+?)”/g)]
      .flatMap(([, words]) => words!.split(' → '))
      .map((label) => ({ title, label, english })),
  )
  // A label is lost if it has no English, or if its English is absent from the same section's
  // English text.
  const lost = quoted.filter(
    ({ label, english }) => !uiEnglish[label] || !english.includes(uiEnglish[label].trim()),
  )
  // Without this, a pattern that matched nothing would let the test pass.
  expect(quoted.length).toBeGreaterThan(5)
  expect(lost.map(({ title, label }) => `${title}: ${label}`)).toEqual([])
})

// Lookup is exact, so a leading space finds nothing. `constructor` must not reach what objects
// inherit.
test.each([
  ['设置', 'en', 'Settings'],
  [' 设置', 'en', ' 设置'],
  ['constructor', 'en', 'constructor'],
  ['设置', 'zh', '设置'],
])('the settings say "%s" in %s as "%s"', (text, language, expected) => {
  expect(translateSettingsText(text, language)).toBe(expected)
})
