import type { Account, Campus } from '../campus'

/** Students of the school whom the sports platform hasn't met yet. */
export const sportsNewcomers = (campus: Campus) => campus.own('sports newcomers', () => new Set<string>())

export const isKnownToSports = (campus: Campus, { id, studentNumber }: Account) =>
  Boolean(studentNumber) && !sportsNewcomers(campus).has(id)
