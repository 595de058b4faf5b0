import { currentPortal } from '../moving/portal'

const lists = [
  '/api/community/feed',
  '/api/community/social',
  '/api/community/inbox',
  '/api/community/direct',
  '/api/shops',
  '/api/rooms',
]

/** Paths whose answers are kept as lists for a few seconds. */
export function isListPath(path: string) {
  const [name = '', query] = path.split('?')
  const parameters = new URLSearchParams(query)
  if (!lists.includes(name) || parameters.has('id')) return false
  const talks = ['chat', 'inbox'].includes(parameters.get('list') ?? '')
  return name !== '/api/community/social' || !(parameters.has('draft') || talks)
}

export const isCommentPage = (path: string) => /^\/api\/community\/posts\/[^/?]+\?page=\d+$/.test(path)

export const isAdminRequest = (path: string) =>
  path.startsWith('/api/admin/') || currentPortal() === 'admin' || location.pathname.startsWith('/v2/admin')

const starting = /^\/api\/auth\/(sign-in|admin-login|login|email-login|school-login)$/
const ending = /^\/api\/(auth\/logout|account\/deletion\/confirm)$/

/** What a successful write does to the session. */
export function sessionEffect(path: string) {
  if (starting.test(path)) return 'starts'
  return ending.test(path) ? 'ends' : 'none'
}

/** Writes that only say that somebody looked: they change nothing that a screen shows. */
export const isViewCount = (path: string, body: unknown) =>
  path === '/api/usage/active' ||
  /^\/api\/activity\/[^/]+\/view$/.test(path) ||
  (path === '/api/commands' && (body as { action?: string }).action === 'post.view')
