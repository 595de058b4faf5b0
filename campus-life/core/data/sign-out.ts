import { portalHref } from '../moving/portal'
import { resetSession } from './app-stores'
import { isSessionOver } from './errors'
import { apiRequest } from './request'

/** Ends the session here and in all other tabs, then leaves for the sign-in page. */
export async function signOut() {
  await apiRequest('/api/auth/logout', {}).catch((error) => {
    if (!isSessionOver(error)) throw new Error('退出失败，请重试。')
  })
  resetSession(true)
  location.assign(portalHref('/v2/login'))
}
