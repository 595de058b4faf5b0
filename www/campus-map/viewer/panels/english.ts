import { PLACES_ENGLISH } from './places-english'
import { VIEWER_ENGLISH } from './viewer-english'

const ENGLISH: Record<string, string> = { ...PLACES_ENGLISH, ...VIEWER_ENGLISH }

/** The English for a word of the page; names of places have none. */
export const englishFor = (chinese: string) =>
  Object.hasOwn(ENGLISH, chinese) ? ENGLISH[chinese] : undefined
