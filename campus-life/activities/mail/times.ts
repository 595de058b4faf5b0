import { shanghaiDateKey, timeOfDay } from '../../core'

/** "2026/10/17 08:30" by the campus's clock, in either language; a bare date stays one. */
export function fullTime(stored = '') {
  const day = shanghaiDateKey(stored).replaceAll('-', '/')
  return stored.length === 10 || !day ? day : `${day} ${timeOfDay(stored)}`
}

/** The same without the year. */
export const formatActivityShortTime = (stored: string) => fullTime(stored).slice(5)
