import { USAGE_DAYS } from '../../../contracts/usage'
import { addDays } from '../../core'

/** The first and the last day of a report, as "YYYY-MM-DD". */
export interface UsageRange {
  start: string
  end: string
}

export const lastDays = (today: string, days: number): UsageRange => ({
  start: addDays(today, 1 - days),
  end: today,
})

export const firstKeptDay = (today: string) => addDays(today, 1 - USAGE_DAYS.kept)

/** Whether the backend can report on these days. */
export const isReportable = ({ start, end }: UsageRange, today: string) =>
  start >= firstKeptDay(today) && start <= end && end <= today && end < addDays(start, USAGE_DAYS.reported)
