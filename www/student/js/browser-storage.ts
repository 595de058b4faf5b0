/** Everything the client keeps on the device stands under this prefix. */
export const STORAGE_PREFIX = 'kolu.student.web.'

/** The browser's local storage; null where it is missing. A browser may also refuse it by throwing. */
export const browserStorage = (): Storage | null => globalThis.localStorage ?? null
