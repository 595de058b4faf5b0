import type { SectionCreditRules } from '../../contracts/sports'

export interface CreditedBefore {
  /** Records already credited on that day and in that week. */
  today: number
  thisWeek: number
}

export type Credit =
  | { outcome: 'tooShort' }
  | { outcome: 'dailyLimit' }
  | { outcome: 'credited'; eligibleMinutes: number; seconds: number; reason: string | null }

/** The longest time that counts; a session ends with it. */
export const longestMinutes = (rules: SectionCreditRules) =>
  rules.maximum_minutes ?? Math.max(60, rules.minimum_minutes)

/** What a finished exercise is worth by the published rules of its class. */
export function creditOf(
  actualSeconds: number,
  rules: SectionCreditRules,
  { today, thisWeek }: CreditedBefore,
): Credit {
  const minutes = Math.floor(actualSeconds / 60)
  if (minutes < rules.minimum_minutes) return { outcome: 'tooShort' }
  if (today >= rules.daily_limit) return { outcome: 'dailyLimit' }
  const eligibleMinutes = Math.min(minutes, longestMinutes(rules))
  const counts = thisWeek < rules.weekly_limit
  return {
    outcome: 'credited',
    eligibleMinutes,
    seconds: counts ? eligibleMinutes * 60 : 0,
    reason: counts ? null : 'WEEKLY_LIMIT_REACHED',
  }
}

/** The Monday of a day's week. */
export function weekOf(day: string): string {
  const date = new Date(`${day}T00:00:00Z`)
  date.setUTCDate(date.getUTCDate() - ((date.getUTCDay() + 6) % 7))
  return date.toISOString().slice(0, 10)
}
