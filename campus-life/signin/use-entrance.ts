import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { mainStore, postLoginDestination } from '../core'
import { AuthServiceError, goToDestination } from './auth-service'

/**
 * Signs in and goes on to the page that was wanted; false when the account may not enter. When the account is in
 * and only the session couldn't be read, the next try only reads it: a code works once.
 */
export function useEntrance(admits = (_roles: readonly string[]) => true) {
  const navigate = useNavigate()
  const { state } = useLocation()
  const signedInAs = useRef('')
  const isShown = useRef(true)

  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  return async (name: string, signIn: () => Promise<unknown>) => {
    if (signedInAs.current !== name) {
      await signIn()
      signedInAs.current = name
    }
    const { account } = await mainStore.session.read({ force: true }).catch((failure) => {
      if (failure?.status === 401) signedInAs.current = ''
      throw failure
    })
    signedInAs.current = ''
    if (!account) throw new AuthServiceError('账号服务未返回有效确认，请稍后重试。')
    if (!admits(account.roles)) return false
    const returnTo = (state as { returnTo?: unknown } | null)?.returnTo
    // Whoever has left the page meanwhile, for instance to read the terms, stays there.
    if (isShown.current) goToDestination(postLoginDestination(returnTo, account.roles), navigate)
    return true
  }
}
