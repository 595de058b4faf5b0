import { formatBeijing, shanghaiDateKey, timeOfDay, translate } from '../../core'

const isDate = (text: string) => !Number.isNaN(Date.parse(text))
const dayOf = (instant: string) => formatBeijing(instant, { month: 'long', day: 'numeric', weekday: 'short' })

/** From when to when something lasts, as it is said in the reader's language. */
export function formatEventTimeRange(start: string, end = '') {
  if (!isDate(start)) return [start, end].filter(Boolean).join(' – ') || translate('时间未提供')
  const from = `${dayOf(start)} ${timeOfDay(start)}`
  if (!end) return from
  if (!isDate(end)) return `${from} – ${end}`
  if (shanghaiDateKey(start) === shanghaiDateKey(end)) return `${from}–${timeOfDay(end)}`
  return `${from} – ${dayOf(end)} ${timeOfDay(end)}`
}

/** When a note or a comment was written; what is no date stays as it is. */
export const formatPostDate = (text: string) =>
  isDate(text)
    ? formatBeijing(text, {
        year: 'numeric',
        month: 'short',
        day: 'numeric',
        hour: '2-digit',
        minute: '2-digit',
        hourCycle: 'h23',
      })
    : text
