import type { AdminAccount } from '../../core'

/** What a member of staff is shown; the backend asks for the same rights itself. */
export function rightsOf({ roles }: Pick<AdminAccount, 'roles'>) {
  const rules = roles.includes('superadmin')
  return {
    rules,
    operates: rules || roles.includes('operator'),
    reviews: rules || roles.includes('reviewer'),
  }
}
