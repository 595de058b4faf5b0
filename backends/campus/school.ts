import type { SchoolSync } from '../../contracts/learning'
import type { Account, Campus } from './campus'
import { giveCourses } from './seed/schedule'

/** How long the school's data take to arrive, in ms. */
const arrival = 4000

/** When each account was connected to the school's systems. */
const connections = (campus: Campus) => campus.own('school', () => new Map<string, number>())

export function connectSchool(campus: Campus, account: Account) {
  const isNew = account.schoolAccount !== 'connected' && account.roles.includes('student')
  account.schoolAccount = 'connected'
  connections(campus).set(account.id, Date.now())
  if (isNew) setTimeout(giveCourses, arrival / 2, campus, account.id, { source: 'mis', fileName: '' }).unref()
}

export const disconnectSchool = (campus: Campus, { id }: Account) => void connections(campus).delete(id)

export function schoolSync(campus: Campus, account: Account): SchoolSync {
  const since = connections(campus).get(account.id)
  const share = since === undefined ? 1 : (Date.now() - since) / arrival
  const at = (from: number) => (share >= from ? 'success' : 'pending')
  return {
    state: share >= 1 ? 'complete' : 'syncing',
    courses: at(0.3),
    deadlines: at(0.5),
    mis: at(0.8),
    materials: at(1),
  }
}
