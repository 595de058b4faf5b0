/**
 * Turns counts, server times and days into the text of the sports pages, with Chinese number
 * formats and Shanghai time whatever the device is set to.
 */
const numbers = new Intl.NumberFormat('zh-CN')

/** A missing value is told from zero. */
export const figure = (value: number | null | undefined) => (value == null ? '—' : numbers.format(value))

/**
 * With `h23` midnight reads 00, not 24.
 */
const clock = new Intl.DateTimeFormat('zh-CN', {
  timeZone: 'Asia/Shanghai',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
})

/** "10/14 09:41", by the campus's clock. */
export function readTimeOf(serverNow: string | undefined) {
  // A missing time is parsed as empty text and gives NaN, just as an unreadable one does. NaN has
  // to be caught here because `format` throws a RangeError on it.
  const time = Date.parse(serverNow ?? '')
  return Number.isNaN(time) ? '尚未读取' : clock.format(time)
}

/** "10-14" of "2026-10-14". */
export const monthAndDay = (day: string) => day.slice(5)
