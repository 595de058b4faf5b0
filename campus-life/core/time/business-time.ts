/** Days and times of the campus are those of UTC+8, whatever the zone of the device. */

const HOUR = 3_600_000
export const DAY = 24 * HOUR

/** The campus's clock as if it were UTC. */
export const campusClock = (instant: Date | number | string) =>
  new Date((typeof instant === 'string' ? readInstant(instant) : Number(instant)) + 8 * HOUR)

/** "YYYY-MM-DD" of an instant; empty when the instant can't be read. */
export function shanghaiDateKey(instant: Date | number | string = Date.now()): string {
  const date = campusClock(instant)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10)
}

/** 1 is Monday, 7 is Sunday. */
export const shanghaiWeekday = (instant: Date | number = Date.now()) => campusClock(instant).getUTCDay() || 7

/** The day some days later. */
export const addDays = (day: string, days: number) => shanghaiDateKey(noonOf(day) + days * DAY)

/** Day arithmetic goes from noon to noon, away from both edges of the day. */
export const noonOf = (day: string) => Date.parse(`${day}T12:00:00+08:00`)

export const startOfDay = (day: string) => Date.parse(`${day}T00:00:00+08:00`)

export const isTimeOfDay = (value: unknown): value is string =>
  typeof value === 'string' && /^([01]\d|2[0-3]):[0-5]\d$/.test(value)

/** A stored day without a time means all of it. */
export const isWholeDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text)

const OFFSET = /(?:z|([+-]\d{2}):?(\d{2}))$/i

/** Reads a stored time as an instant in ms: without an offset it is one of UTC+8. NaN when it can't be read. */
export function readInstant(text: string): number {
  if (isWholeDay(text)) return startOfDay(text)
  if (!/^\d{4}-\d{2}-\d{2}[T ]\d{2}:\d{2}/.test(text)) return Date.parse(text)
  const time = text.replace(' ', 'T')
  return Date.parse(OFFSET.test(time.slice(10)) ? time.replace(OFFSET, withColon) : `${time}+08:00`)
}

/** As `readInstant`, but a bare date lasts until its midnight. */
export const readEnd = (text: string) => readInstant(text) + (isWholeDay(text) ? DAY : 0)

const withColon = (offset: string, hours?: string, minutes?: string) =>
  hours ? `${hours}:${minutes}` : offset.toUpperCase()
