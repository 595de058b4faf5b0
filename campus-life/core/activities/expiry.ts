import { readEnd, readInstant } from '../time/business-time'

/** The fields of an activity that decide how long it is shown; stored values, so anything may be in them. */
export interface ActivityTimes {
  contentType?: unknown
  endAt?: unknown
  displayExpiresAt?: unknown
  firstPublishedAt?: unknown
}

export const isNewsOrInformation = ({ contentType }: { contentType?: unknown }) =>
  contentType === 'news' || contentType === 'information'

/** A bare date counts until its midnight on campus; without a readable end an activity has none. */
export function activityEndTime({ endAt }: Pick<ActivityTimes, 'endAt'>): number | null {
  if (typeof endAt !== 'string' || !/^\d{4}-\d{2}-\d{2}($|[T ]\d{2}:\d{2})/.test(endAt)) return null
  return known(readEnd(endAt))
}

export function isActivityExpired(activity: ActivityTimes, now = Date.now()): boolean {
  const ends = [activityEndTime(activity), isNewsOrInformation(activity) ? displayEnd(activity) : null]
  return ends.some((end) => end !== null && end <= now)
}

function displayEnd({ displayExpiresAt, firstPublishedAt }: ActivityTimes) {
  const stored = instantOf(displayExpiresAt)
  if (stored !== null) return stored
  const published = instantOf(firstPublishedAt)
  return published === null ? null : oneMonthAfter(published)
}

/** The same time of day on campus; 31 January leads to the last day of February. */
function oneMonthAfter(instant: number) {
  const offset = 8 * 3_600_000
  const date = new Date(instant + offset)
  const day = date.getUTCDate()
  date.setUTCDate(1)
  date.setUTCMonth(date.getUTCMonth() + 1)
  const lastDay = new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0)).getUTCDate()
  date.setUTCDate(Math.min(day, lastDay))
  return date.getTime() - offset
}

const known = (time: number) => (Number.isNaN(time) ? null : time)

const instantOf = (value: unknown) => (typeof value === 'string' ? known(readInstant(value)) : null)
