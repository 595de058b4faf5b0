import { useEffect, useSyncExternalStore } from 'react'
import { mainStore } from '../data/app-stores'

const withoutSession = ['/v2/login', '/v2/register', '/v2/forgot-password', '/v2/privacy']

const retry = () =>
  mainStore.session.read({ force: true }).then(
    () => {},
    () => {},
  )

/** Who is signed in, as the root switch decides upon it; undefined while that isn't known. */
export function useSessionGate(path: string, navigationKey: string) {
  const { data, error } = useSyncExternalStore(mainStore.session.subscribe, mainStore.session.getSnapshot)
  const open = withoutSession.includes(path)

  useEffect(() => {
    if (!open) return mainStore.retainSession()
  }, [open])
  useEffect(() => {
    if (open && path !== '/v2/privacy') mainStore.reset()
  }, [open, path])

  if (open || (!data && !error)) return
  const account = data?.account ?? null
  return {
    path,
    navigationKey,
    account,
    homeAccess: data?.homeAccess,
    schoolAccountRequired: data?.schoolAccountRequired ?? false,
    accountNameRequired: data?.accountNameRequired ?? false,
    error: account ? '' : (error?.message ?? ''),
    anonymous: data !== null && account === null,
    retry,
  }
}

export type SessionGate = NonNullable<ReturnType<typeof useSessionGate>>
