/** Everything the client keeps on the device stands under this prefix. */
export const STORAGE_PREFIX = 'kolu.student.web.'

/** The browser's local storage; null where it is missing. A browser may also refuse it by throwing. */
export const browserStorage = (): Storage | null => globalThis.localStorage ?? null

/** One value that lives as long as the tab, also while its page is away. Refused storage keeps nothing. */
export function createTabMemory<Value>(name: string) {
  const key = STORAGE_PREFIX + name
  function attempt<Result>(use: () => Result) {
    try {
      return use()
    } catch {
      return null
    }
  }
  return {
    read: () => attempt((): Value | null => JSON.parse(sessionStorage.getItem(key) ?? 'null')),
    keep: (value: Value) => void attempt(() => sessionStorage.setItem(key, JSON.stringify(value))),
    forget: () => void attempt(() => sessionStorage.removeItem(key)),
  }
}
