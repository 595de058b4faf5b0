/*
 * Names the three portals, their home pages and the rule that assigns an address to one of them.
 * The role is also kept in session storage, where an unknown value counts as none.
 */
import { isBelow } from '../moving/portal'

export type PortalRole = 'student' | 'teacher' | 'admin'

const KEY = 'kolu-campus-v2:portal-role'

const isPortalRole = (value: unknown): value is PortalRole =>
  value === 'student' || value === 'teacher' || value === 'admin'

export function resolvePortalRole(stored: unknown, fallback?: unknown): PortalRole {
  if (isPortalRole(stored)) return stored
  return isPortalRole(fallback) ? fallback : 'student'
}

/** The portal that this tab was last drawn for. */
export function readPortalRole(fallback?: unknown): PortalRole {
  try {
    const role = resolvePortalRole(sessionStorage.getItem(KEY), fallback)
    // Reading also writes, so the first fallback sticks: after a call with teacher, a later one
    // with admin still gives teacher.
    sessionStorage.setItem(KEY, role)
    return role
  } catch {
    // Storage can throw when the browser denies it; the role then rests on the fallback alone.
    return resolvePortalRole(null, fallback)
  }
}

export const ROLE_HOMES: Record<PortalRole, string> = {
  student: '/v2',
  teacher: '/v2/teacher/coffee',
  admin: '/v2/admin',
}

/** The portal whose layout an address is drawn in. */
export const roleOfPath = (path: string): PortalRole =>
  (['admin', 'teacher'] as const).find((role) => isBelow(path, `/v2/${role}`)) ?? 'student'
