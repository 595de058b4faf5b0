const hour = 3_600_000

/** An instant as mails and activities keep it: the clock on campus, with its zone. */
export const campusTime = (instant: number) =>
  `${new Date(instant + 8 * hour).toISOString().slice(0, 16)}:00+08:00`

const isDay = (day: string) => {
  const read = new Date(`${day}T00:00:00Z`)
  return !Number.isNaN(read.getTime()) && read.toISOString().startsWith(day)
}

/** Takes `2027-01-01 10:00`, the same with a T or whole, and bare dates where they are allowed; else nothing. */
export function readCampusTime(value: string, allowDate = false) {
  const text = value.trim()
  if (/^\d{4}-\d{2}-\d{2}$/.test(text)) return allowDate && isDay(text) ? text : ''
  const [, day, time] =
    /^(\d{4}-\d{2}-\d{2})[ T]((?:[01]\d|2[0-3]):[0-5]\d)(?::00)?(?:\+08:00)?$/.exec(text) ?? []
  return day && time && isDay(day) ? `${day}T${time}:00+08:00` : ''
}

/** A bare date ends with its day; without an end there is none to wait for. */
export function endOf(endAt = '') {
  if (!endAt) return
  return endAt.length > 10 ? Date.parse(endAt) : Date.parse(`${endAt}T00:00:00+08:00`) + 24 * hour
}

/** What ends before it begins would be taken for over. */
export const isInOrder = ({ startAt, endAt }: { startAt: string; endAt: string }) =>
  !startAt || !endAt || endOf(endAt)! > Date.parse(startAt)
