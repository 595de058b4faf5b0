import { useEffect, useSyncExternalStore } from 'react'
import { mainStore } from '../data/app-stores'

const withoutSession = ['/v2/login', '/v2/register', '/v2/forgot-password', '/v2/privacy']

const retry = () =>
  mainStore.session.read({ force: true }).then(
    () => {},
    () => {},
  )

/** A session that is read again unchanged draws nothing; of failures only those without an account matter. */
const selectOutcome = (() => {
  let outcome: Pick<ReturnType<typeof mainStore.session.getSnapshot>, 'data' | 'error'> = {
    data: null,
    error: null,
  }
  return () => {
    const { data, error: failure } = mainStore.session.getSnapshot()
    const error = data?.account ? null : failure
    if (data !== outcome.data || error !== outcome.error) outcome = { data, error }
    return outcome
  }
})()

/** Who is signed in, as the root switch decides upon it; undefined while that isn't known. */
export function useSessionGate(path: string, navigationKey: string) {
  const { data, error } = useSyncExternalStore(mainStore.session.subscribe, selectOutcome)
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
    error: error?.message ?? '',
    anonymous: data !== null && account === null,
    retry,
  }
}

export type SessionGate = NonNullable<ReturnType<typeof useSessionGate>>
