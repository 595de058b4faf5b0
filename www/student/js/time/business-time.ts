/*
 * Turns instants into calendar days and clock times of one fixed zone. Loose input goes through
 * toInstant first, which gives null for missing or unreadable values, and the formatters then
 * answer with an empty text. The sortable forms share one formatter, while businessDisplay makes
 * its own on each call because its options vary.
 */
import { serverNow } from './server-clock'

/** Days and clock times of the university, whatever the zone of the device. */
export const BUSINESS_TIME_ZONE = 'Asia/Shanghai'

type Instant = Date | number | string | null | undefined

let clock: Intl.DateTimeFormat | undefined

/** Made when it is first asked for: time zones are slow to load, and signing in needs none. */
const businessClock = () => {
  clock ??= new Intl.DateTimeFormat('en-CA', {
    timeZone: BUSINESS_TIME_ZONE,
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
  return clock
}

/**
 * An invalid Date makes formatToParts throw, so loose input has to pass toInstant before it comes
 * here.
 */
export function shanghaiParts(instant: Date | number) {
  const part = Object.fromEntries(
    businessClock()
      .formatToParts(instant)
      .map(({ type, value }) => [type, value]),
  )
  const hour = part.hour === '24' ? '00' : part.hour // some engines write midnight so
  return { date: `${part.year}-${part.month}-${part.day}`, time: `${hour}:${part.minute}` }
}

export const businessToday = (now: Date | number = serverNow()) => shanghaiParts(now).date

export function businessDateTime(value: Instant) {
  const instant = toInstant(value)
  if (!instant) return ''
  const { date, time } = shanghaiParts(instant)
  return `${date} ${time}`
}

export const businessDate = (value: Instant) => businessDateTime(value).slice(0, 10)

/**
 * In "2024-05-01 08:30" the clock time starts at index 11, after ten characters of date and a
 * space; an empty text stays empty.
 */
export const businessTime = (value: Instant) => businessDateTime(value).slice(11)

export function businessDisplay(value: Instant, { locale = 'zh', withTime = true } = {}) {
  const instant = toInstant(value)
  if (!instant) return ''
  return new Intl.DateTimeFormat(locale === 'en' ? 'en-US' : 'zh-CN', {
    timeZone: BUSINESS_TIME_ZONE,
    year: 'numeric',
    month: 'short',
    day: 'numeric',
    ...(withTime && { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
  }).format(instant)
}

function toInstant(value: Instant) {
  // Without this test null would turn into 1970; the number 0 still passes as a real instant.
  if (value === null || value === undefined || value === '') return null
  const instant = new Date(value)
  return Number.isNaN(instant.getTime()) ? null : instant
}
