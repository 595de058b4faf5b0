// stays Chinese: as timetables write weeks
import { noonOf, shanghaiDateKey, shanghaiWeekday } from './business-time'

export const LAST_WEEK = 53

/** True for "YYYY-MM-DD" when that day exists and is a Monday. */
export function isMondayDate(value: unknown): value is string {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return false
  const noon = noonOf(value)
  return shanghaiDateKey(noon) === value && shanghaiWeekday(noon) === 1
}

/**
 // stays Chinese: as timetables write it
 * Reads the teaching weeks as people write them ("1–16 周", "单周", "1,3,5-7 周").
 * Returns null when the text says nothing certain.
 */
export function readWeekExpression(text: string | null | undefined): ((week: number) => boolean) | null {
  if (!text?.trim()) return null
  const odd = text.includes('单')
  const even = text.includes('双')
  if (odd && even) return null
  const parity = (week: number) => (odd ? week % 2 === 1 : even ? week % 2 === 0 : true)

  const list = text
    .replace(/(\d)[\s第周()（）单双]+(?=\d)/g, '$1,')
    .replace(/[\s第周()（）单双]/g, '')
    .replace(/[–—~～至到]/g, '-')
    .replace(/[、，；;]/g, ',')
  if (!list) return odd || even ? parity : null
  if (!/^\d+(-\d+)?(,\d+(-\d+)?)*$/.test(list)) return null

  const ranges = list.split(',').map((part) => {
    const [first, last = first] = part.split('-').map(Number) as [number, number?]
    return [first, last] as const
  })
  if (ranges.some(([first, last]) => first < 1 || last > LAST_WEEK || last < first)) return null
  return (week) => parity(week) && ranges.some(([first, last]) => first <= week && week <= last)
}

export function matchesWeekExpression(weeks: string | null | undefined, week: number): boolean | null {
  if (!Number.isInteger(week) || week < 1 || week > LAST_WEEK) return false
  return readWeekExpression(weeks)?.(week) ?? null
}
