/*
 * Works out where a sign-in leads. The wanted path is first reduced to an address inside the app,
 * then tried against the roles, and only after that does a home page of one of the roles take its
 * place.
 */
import { currentPortal, isBelow } from '../moving/portal'

const NO_RETURN_PATH = '/workspace'
const entrances = ['/v2/login', '/v2/register', '/v2/forgot-password']
const mismatch = '/v2/login?roleMismatch=1'
const placeholder = 'https://inside.invalid'

export const isStaff = (roles: readonly string[]) =>
  roles.some((role) => ['superadmin', 'operator', 'reviewer'].includes(role))

/** A return path leads only inside the app; `NO_RETURN_PATH` means that there is none. */
export function sanitizeReturnPath(value: unknown) {
  if (typeof value !== 'string' || !value.startsWith('/')) return NO_RETURN_PATH
  let url: URL
  try {
    // A leading slash is not proof of an inner path: //elsewhere.invalid/v2 resolves to another
    // origin, which the comparison with the placeholder below reveals.
    url = new URL(value, placeholder)
  } catch {
    return NO_RETURN_PATH
  }
  const { origin, pathname, search, hash } = url
  if (origin !== placeholder || !isBelow(pathname, '/v2')) return NO_RETURN_PATH
  return entrances.some((one) => isBelow(pathname, one)) ? NO_RETURN_PATH : pathname + search + hash
}

function fits(path: string, roles: readonly string[]) {
  if (path.startsWith('/v2/admin')) return isStaff(roles)
  return roles.includes(path.startsWith('/v2/teacher') ? 'teacher' : 'student')
}

/** Where somebody lands after signing in. */
export function postLoginDestination(returnTo: unknown, roles: readonly string[], portal = currentPortal()) {
  const path = sanitizeReturnPath(returnTo)
  if (path !== NO_RETURN_PATH && fits(path, roles)) return path
  if (roles.length === 0) return '/v2/identity'

  const homes = {
    student: roles.includes('student') && '/v2',
    teacher: roles.includes('teacher') && '/v2/teacher/coffee',
    admin: isStaff(roles) && '/v2/admin',
  }
  // A fixed portal does not fall back to another role's home: a teacher on the student portal gets
  // the mismatch notice.
  if (portal) return homes[portal] || mismatch
  return homes.student || homes.teacher || homes.admin || '/v2/identity'
}
