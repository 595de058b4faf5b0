import { settings } from '../../../settings'
import type { Sports } from '../sports'

export function seed(sports: Sports) {
  const id = sports.newId()
  sports.users.set(id, {
    id,
    version: 1,
    email: `lin.yushi@${settings.schoolMailDomain}`,
    status: 'ACTIVE',
  })
}
