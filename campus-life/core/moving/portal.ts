import { settings } from '../../../settings'
import type { PortalRole } from '../shell/portal-role'

export const PORTAL_BASES: Record<PortalRole, string> = {
  student: '/v2',
  teacher: '/v2/teacher',
  admin: '/v2/admin',
}

const roles = Object.keys(PORTAL_BASES) as PortalRole[]
const publicPage = /^\/(login|register|forgot-password|identity|privacy|terms|welcome)(\/|$)/

export const isBelow = (path: string, base: string) => path === base || path.startsWith(`${base}/`)

/** The role of a portal host; other hosts have none. */
export const portalRoleOfHost = (host: string) =>
  roles.find((role) => host.toLowerCase() === `${role}.${settings.productDomain}`)

export const currentPortal = () =>
  typeof location === 'undefined' ? undefined : portalRoleOfHost(location.hostname)

/** The app's path for one read from the address bar of a portal host, where the role's base is left out. */
export function toAppPath(path: string, role: PortalRole | undefined) {
  if (!role || isBelow(path, '/v2') || isBelow(path, '/workspace')) return path
  if (publicPage.test(path)) return `/v2${path}`
  return path === '/' ? PORTAL_BASES[role] : PORTAL_BASES[role] + path
}

type Address = string | { pathname?: string; search?: string; hash?: string }

/** How the address bar of this host shows an address of the app. */
export function portalHref(target: Address, base = typeof location === 'undefined' ? '' : location.origin) {
  const text =
    typeof target === 'string' ? target : `${target.pathname ?? ''}${target.search ?? ''}${target.hash ?? ''}`
  const hostRole = base ? portalRoleOfHost(new URL(base).hostname) : undefined
  if (!hostRole) return text
  if (text.startsWith('//') || text.includes('\\')) return '/login'

  const url = new URL(text, base)
  if (url.origin !== new URL(base).origin || !isBelow(url.pathname, '/v2')) return text
  const stays = publicPage.test(url.pathname.slice(3))
  const role = stays
    ? hostRole
    : ((['admin', 'teacher'] as const).find((one) => isBelow(url.pathname, PORTAL_BASES[one])) ?? 'student')
  const prefix = stays ? '/v2' : PORTAL_BASES[role]
  const short = (url.pathname.slice(prefix.length) || '/') + url.search + url.hash
  return role === hostRole ? short : `https://${role}.${settings.productDomain}${short}`
}
