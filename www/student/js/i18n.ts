import { STRINGS, type StringKey } from './strings'

export type Language = 'zh' | 'en'

let language: Language = 'zh'

export function setLanguage(word: string) {
  language = word === 'en' ? 'en' : 'zh'
}

export const getLanguage = () => language

/** The locale tag for date and number formats. */
export const currentLocale = () => (language === 'en' ? 'en-US' : 'zh-CN')

type Wording = ReadonlyMap<string, readonly [chinese: string, english: string]>

let wording: Wording | undefined

/** A page that only plays says some things differently, by their Chinese. What students write stays as it is. */
export function setWording(words: Wording) {
  wording = words
}

export function tx(chinese: string, english: string) {
  const [zh, en] = wording?.get(chinese) ?? [chinese, english]
  return language === 'en' ? en : zh
}

/** The text of a key; an argument replaces every placeholder of its position as it is, escaping is the caller's. */
export function t(key: StringKey, ...values: (string | number)[]): string {
  const entry: readonly [string, string] | undefined = Object.hasOwn(STRINGS, key) ? STRINGS[key] : undefined
  return values.reduce<string>(
    (text, value, index) => text.replace(new RegExp(`%${index + 1}\\$[sd]`, 'g'), () => String(value)),
    entry ? tx(...entry) : key,
  )
}
