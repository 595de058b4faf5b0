export type UiLanguage = 'zh' | 'en'
export type EnglishTable = Readonly<Record<string, string>>

/**
 * Texts are written in Chinese where they are shown; the Chinese text itself is the key to its English.
 * The table is fetched once, and only when English is wanted.
 */
export function createLanguage(fetchTable: () => Promise<EnglishTable>) {
  let current: UiLanguage = 'zh'
  let table: EnglishTable | undefined
  let pending: Promise<void> | undefined

  function loadEnglishTable(): Promise<void> {
    if (table) return Promise.resolve()
    pending ??= fetchTable().then(
      (loaded) => {
        table = loaded
        pending = undefined
      },
      (error) => {
        pending = undefined
        throw error
      },
    )
    return pending
  }

  function translate<Value>(value: Value): Value
  function translate(value: unknown) {
    if (current === 'zh' || typeof value !== 'string') return value
    const key = value.trim()
    const english = englishOf(key)
    if (english === undefined) return value
    const start = value.length - value.trimStart().length
    return value.slice(0, start) + english + value.slice(start + key.length)
  }

  /** Tag of a template literal: `${7} 天` looks up "{0} 天". */
  function translateTemplate(pieces: TemplateStringsArray | readonly string[], ...values: unknown[]): string {
    const pattern = pieces.reduce((text, piece, index) => `${text}{${index - 1}}${piece}`)
    return translate(pattern).replace(/\{(\d+)\}/g, (_, index) => String(values[Number(index)] ?? ''))
  }

  const englishOf = (text: string) => (table && Object.hasOwn(table, text) ? table[text] : undefined)

  return {
    translate,
    translateTemplate,
    loadEnglishTable,
    englishOf,
    dateLocale: () => (current === 'en' ? 'en-GB' : 'zh-CN'),
    currentLanguage: () => current,
    hasEnglish: () => table !== undefined,
    setLanguage(language: UiLanguage) {
      current = language
    },
  }
}

export const language = createLanguage(async () => (await import('./ui-english')).default)

export const { translate, translateTemplate, dateLocale, loadEnglishTable } = language
