/*
 * Records which accounts used which client on each Beijing day, and counts distinct people from
 * that. `recordUse` fills the nested maps that `usageOf` keeps with the campus, and `reportUsage`
 * reads them for fixed windows and for a chosen range. Days without collection give null, which is
 * not the same as zero users.
 */
import { USAGE_CLIENTS, type UsageClient, type UserActivityReport } from '../../../contracts/usage'
import { beijingDay } from '../../core/clock'
import type { Campus } from '../campus'

/** Who used the app on which day, and with what. */
export const usageOf = (campus: Campus) =>
  campus.own('usage', () => ({
    since: campus.clock.iso(),
    /** Days on which nothing was collected. */
    gaps: new Set<string>(),
    /** By day and account. */
    days: new Map<string, Map<string, Set<UsageClient>>>(),
  }))

/**
 * Sets make this repeatable: the same account, client and day again changes nothing.
 */
export function recordUse(campus: Campus, accountId: string, client: UsageClient, day: string) {
  const { days } = usageOf(campus)
  const people = days.get(day) ?? new Map<string, Set<UsageClient>>()
  days.set(day, people.set(accountId, (people.get(accountId) ?? new Set()).add(client)))
}

/** The app on a phone is a web view, which names itself less fully than the browsers do. */
export function clientOf(userAgent = ''): UsageClient {
  // A browser on these devices names `Safari/`; a web view that leaves it out counts as the app.
  if (/iPhone|iPad|iPod/.test(userAgent)) return userAgent.includes('Safari/') ? 'mobile_web' : 'ios_app'
  if (userAgent.includes('Android')) return userAgent.includes('; wv)') ? 'android_app' : 'mobile_web'
  return /Windows|Macintosh|X11|CrOS/.test(userAgent) ? 'desktop_web' : 'unknown'
}

/** `days` days up to `end`, the oldest first. */
const daysUpTo = (end: string, days: number) =>
  Array.from({ length: days }, (_, index) => beijingDay(Date.parse(end), index + 1 - days))

export function reportUsage(
  campus: Campus,
  { start, end }: { start: string; end: string },
): UserActivityReport {
  const { since, gaps, days } = usageOf(campus)
  const now = campus.clock.now()
  const today = beijingDay(now)

  const isCollected = (day: string) => day >= beijingDay(Date.parse(since)) && !gaps.has(day)
  // One collected day is enough for a number. Someone active on three days of the range counts
  // once.
  function count(range: string[], client?: UsageClient) {
    if (!range.some(isCollected)) return null
    const people = new Set<string>()
    for (const day of range) {
      for (const [id, clients] of days.get(day) ?? []) if (!client || clients.has(client)) people.add(id)
    }
    return people.size
  }

  const windows = {
    today: [today],
    yesterday: [beijingDay(now, -1)],
    wau: daysUpTo(today, 7),
    mau: daysUpTo(today, 30),
  }
  const forWindows = <Value>(answer: (range: string[]) => Value) =>
    Object.fromEntries(Object.entries(windows).map(([name, range]) => [name, answer(range)])) as Record<
      keyof typeof windows,
      Value
    >
  // Stricter than `count`: if collection began at noon, today has a number but isn't whole,
  // because its first hours are missing.
  const isWhole = (range: string[]) =>
    Date.parse(since) <= Date.parse(`${range[0]}T00:00:00+08:00`) && range.every(isCollected)
  // Both ends count: 1 to 3 October is two days apart, plus one, so three days.
  const range = daysUpTo(end, (Date.parse(end) - Date.parse(start)) / 86_400_000 + 1)
  // An unknown window becomes undefined and drops out of the JSON, while the range, trend and
  // clients keep null.
  return {
    metrics: forWindows((window) => count(window) ?? undefined),
    coverage: forWindows(isWhole),
    generatedAt: campus.clock.iso(),
    collectionStartedAt: since,
    start,
    end,
    rangeUsers: count(range),
    trend: range.map((date) => ({ date, users: count([date]) })),
    clients: USAGE_CLIENTS.map((client) => ({ client, users: count(range, client) })).sort(
      (one, other) => (other.users ?? 0) - (one.users ?? 0),
    ),
  }
}
