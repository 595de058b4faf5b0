import type { SportsDashboard } from '../../../contracts/movement'
import type { Account, Campus } from '../campus'
import { isKnownToSports } from './newcomers'

const hour = 3600

/** What the sports platform counts for a student this term: 15.5 of 25 hours. */
const term = { courseSeconds: 9 * hour, generalSeconds: 6.5 * hour, totalTargetSeconds: 25 * hour }

/** Nothing for those whom the platform doesn't know. */
export const termOf = (campus: Campus, account: Account) =>
  isKnownToSports(campus, account) ? term : undefined

export function sportsDashboard(campus: Campus, account: Account): SportsDashboard {
  const progress = termOf(campus, account)
  return { courses: progress ? [{ current: true, progress }] : [] }
}
