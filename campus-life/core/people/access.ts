import type { WorkspaceCapabilities } from '../../../contracts/workspace'
import type { HomeAccess } from '../data/home-access'

/** What an account that is not certified yet may look at, by path. */
const BROWSABLE: Record<string, (query: URLSearchParams) => boolean> = {
  '/v2': () => true,
  '/v2/community': () => true,
  '/v2/activities': () => true,
  '/v2/organizations': () => true,
  '/v2/shops': () => true,
  '/v2/campus/explore': () => true,
  '/v2/privacy': () => true,
  '/v2/help': () => true,
  '/v2/campus': (query) => !query.has('service'),
  '/v2/alumni': (query) => query.get('view') === 'manage',
  '/v2/messages': (query) =>
    query.get('view') === 'notifications' ||
    ['reactions', 'followers', 'comments'].includes(query.get('interaction') ?? ''),
  '/v2/me': (query) => ['', 'profile'].includes(query.get('tab') ?? ''),
  '/v2/settings': (query) => ['', 'account', 'help'].includes(query.get('section') ?? ''),
}

export function isBrowseOnlyRoute(pathname: string, search: string): boolean {
  return Object.hasOwn(BROWSABLE, pathname) && BROWSABLE[pathname]!(new URLSearchParams(search))
}

/** Pages that only make sense while studying. The path may carry its own query, as menu entries do. */
export function isStudyOnlyRoute(path: string, search = ''): boolean {
  const [pathname = '', own = ''] = path.split('?')
  const query = new URLSearchParams(search || own)
  if (pathname === '/v2/exams' || pathname === '/v2/learning' || pathname.startsWith('/v2/learning/'))
    return true
  if (pathname === '/v2/me') return ['timetable', 'verification'].includes(query.get('tab') ?? '')
  return pathname === '/v2/campus' && query.get('service') === 'teaching'
}

export const isAlumniAccount = (capabilities?: WorkspaceCapabilities | null): boolean =>
  Boolean(capabilities?.alumniStatus) && capabilities?.alumniStatus !== 'student'

/** The workspace knows best; before it has been read, the session says it. */
export function accessOf(capabilities?: WorkspaceCapabilities | null, pending?: HomeAccess | null) {
  const status = capabilities?.alumniStatus ?? pending?.status
  return {
    restricted: capabilities
      ? capabilities.alumniInteraction === 'certification-required'
      : pending?.restricted === true,
    status,
    /** Has neither verified a school address nor applied as an alumnus. */
    guest: status === 'unsubmitted',
  }
}

/** Pages that can begin before the workspace has been read. */
export function isEarlyRoute(pathname: string, search: string, pending?: HomeAccess | null): boolean {
  const query = new URLSearchParams(search)
  if (pathname === '/v2') return true
  if (pathname === '/v2/campus') return !query.has('service')
  if (pathname === '/v2/activities') {
    return ['community', 'activities'].includes(query.get('section') ?? 'community')
  }
  return pathname === '/v2/messages' && query.get('view') !== 'notifications' && pending?.restricted === false
}
