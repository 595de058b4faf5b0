import type { SportsWorkspace } from '../api'
import { tx } from '../i18n'

/** How far the semester's target is, in hours; null is what nobody knows yet. */
export function progressOf({ progress, hourRule }: Pick<SportsWorkspace, 'progress' | 'hourRule'>) {
  const { totalValidHours: hours, qualificationStatus } = progress
  const done = Number.isFinite(hours) ? Math.max(0, hours) : null
  const target = Number.isFinite(hourRule.total) && hourRule.total! > 0 ? hourRule.total : null
  const known = done !== null && target !== null
  return {
    done,
    target,
    remaining: known ? Math.max(0, target - done) : null,
    ratio: known ? Math.min(1, done / target) : 0,
    isQualified: qualificationStatus === 'QUALIFIED',
  }
}

export const wholeMinutes = (hours: unknown) => Math.round((Number(hours) || 0) * 60)

export const hoursAsMinutes = (hours: unknown) => {
  const minutes = wholeMinutes(hours)
  return tx(`${minutes} 分钟`, `${minutes} min`)
}

/** Hours come as fractions: 29 percent of them may be 28.999…. */
export const wholePercent = (ratio: number) => Math.floor(ratio * 100 + 1e-9)
