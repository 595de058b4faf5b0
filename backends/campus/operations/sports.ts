/*
 * Adds the sports part to the workspace snapshot: the role, the enrolment status, the dashboard
 * and the first-login flag. The scope decides how much is worked out, and undefined leaves a part
 * empty.
 */
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { roleInSports, sportsDashboardFor, sportsPlatform, sportsProgressOf } from '../movement/classes'
import type { Look, OperationsModule } from '../operations'

const isStudent = ({ account }: Look) => account.roles.includes('student')

function sports(look: Look): WorkspaceSnapshot['sports'] {
  const { campus, account, scope } = look
  // A role from the sports classes comes first; a student who has none there still counts as a
  // student and gets progress.
  const role = roleInSports(campus, account) ?? (isStudent(look) ? 'student' : undefined)
  if (!role || (scope !== 'all' && scope !== 'app')) return
  return role === 'student' ? { role, progress: sportsProgressOf(campus, account) } : { role }
}

/** People who belong to the platform but to no class there, and those for whom it isn't connected. */
function sportsStatus(look: Look): WorkspaceSnapshot['sportsStatus'] {
  const { campus, account, scope } = look
  if (scope !== 'all' && scope !== 'app') return
  if (roleInSports(campus, account)) return 'available'
  return isStudent(look) || account.roles.includes('teacher') ? 'not-enrolled' : 'unavailable'
}

export const snapshot: OperationsModule['snapshot'] = {
  sports,
  sportsStatus,
  sportsDashboard({ campus, account, scope }) {
    // There is no fallback to student here: without a role in the classes there is no dashboard,
    // and the 'app' scope gets none either.
    const role = roleInSports(campus, account)
    return role && scope === 'all' ? sportsDashboardFor(campus, account, role) : undefined
  },
  firstLoginOnly: ({ campus, account, scope }) =>
    scope === 'all' ? sportsPlatform(campus).newcomers.has(account.id) : undefined,
}
