import type { WorkspaceSnapshot } from '../../../contracts/workspace'

/** What an account may do here; super administrators do everything that staff do. */
export function groupsOf({ account: { roles } }: WorkspaceSnapshot) {
  const isSuper = roles.includes('superadmin')
  return {
    isStudent: roles.includes('student'),
    isTeacher: roles.includes('teacher'),
    reviews: isSuper || roles.includes('reviewer'),
    operates: isSuper || roles.includes('operator'),
    isSuper,
  }
}

export type Groups = ReturnType<typeof groupsOf>
