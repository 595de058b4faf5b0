/*
 * Logs sixty days of use for students and teachers who are not restricted, with two days recorded
 * as gaps and left without use.
 */
import type { UsageClient } from '../../../contracts/usage'
import { beijing, beijingDay } from '../../core/clock'
import type { Campus } from '../campus'
import { isRestricted } from '../snapshot'
import { recordUse, usageOf } from '../usage/log'

const clients: UsageClient[] = ['mobile_web', 'ios_app', 'android_app', 'desktop_web', 'mobile_web']
const gap = [-18, -17]

/** Sixty days: most people come on most days, fewer at the weekend, and some with a second device. */
export function seed(campus: Campus) {
  const now = campus.clock.now()
  const log = usageOf(campus)
  log.since = beijing(now, -59, '09:20')
  const people = [...campus.accounts.values()].filter(
    (account) =>
      !isRestricted(account) && account.roles.some((role) => role === 'student' || role === 'teacher'),
  )
  for (let ago = -59; ago <= 0; ago += 1) {
    const day = beijingDay(now, ago)
    if (gap.includes(ago)) {
      log.gaps.add(day)
      continue
    }
    const isWeekend = [0, 6].includes(new Date(day).getUTCDay())
    const habit = ago === 0 ? 0.35 : isWeekend ? 0.45 : 0.75
    for (const [index, { id }] of people.entries()) {
      // The fraction of a scaled sine gives each person and day a number from 0 up to 1 that is
      // the same on every run.
      const mood = Math.abs(Math.sin((index + 3) * 12.9898 + ago * 78.233) * 43758.5453) % 1
      if (mood >= habit) continue
      recordUse(campus, id, clients[index % clients.length]!, day)
      // Every fourth person may add a desktop. The limit of 0.2 lies below every habit, so it
      // picks among days already counted.
      if (index % 4 === 0 && mood < 0.2) recordUse(campus, id, 'desktop_web', day)
    }
  }
}
