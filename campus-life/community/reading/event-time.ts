import { formatBeijing, isWholeDay, shanghaiDateKey, timeOfDay, translate } from '../../core'

const isDate = (text: string) => !Number.isNaN(Date.parse(text))
const dayOf = (instant: string) => formatBeijing(instant, { month: 'long', day: 'numeric', weekday: 'short' })

function momentOf(text: string) {
  if (!isDate(text)) return text
  return isWholeDay(text) ? dayOf(text) : `${dayOf(text)} ${timeOfDay(text)}`
}

/** From when to when something lasts, as it is said in the reader's language. */
export function formatEventTimeRange(start: string, end = '') {
  const [from, to] = [momentOf(start), momentOf(end)]
  if (isDate(start) && isDate(end) && shanghaiDateKey(start) === shanghaiDateKey(end)) {
    return isWholeDay(end) ? from : `${from}–${timeOfDay(end)}`
  }
  return [from, to].filter(Boolean).join(' – ') || translate('时间未提供')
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
