import { portalHref } from '../moving/portal'
import { resetSession } from './app-stores'
import { isSessionOver } from './errors'
import { apiRequest } from './request'

let leaving = false
/** Whoever signs out has finished here; somebody whose session ran out comes back to the same page. */
export const isSigningOut = () => leaving

/** Ends the session here and in all other tabs, then leaves for the sign-in page. */
export async function signOut() {
  leaving = true
  await apiRequest('/api/auth/logout', {}).catch((error) => {
    if (isSessionOver(error)) return
    leaving = false
    throw new Error('退出失败，请重试。')
  })
  resetSession(true)
  // Without a step in the history: Back after the next sign-in would come here again.
  location.replace(portalHref('/v2/login'))
}
