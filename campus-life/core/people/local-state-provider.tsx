/*
 * Holds the browser's local record in React state and hands it to components through a context.
 * Changes made with setState pass through recordRelationshipChanges, and an effect then stores the
 * result. A storage event from another tab replaces everything but the role, which stays with this
 * tab. useLocalState works only beneath the provider and throws elsewhere.
 */
import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import {
  LOCAL_STATE_KEY,
  type LocalState,
  loadLocalState,
  saveLocalState,
  seedLocalState,
} from './local-state'
import { recordRelationshipChanges } from './relationships'

export interface LocalStateAccess {
  state: LocalState
  setState: (next: LocalState | ((current: LocalState) => LocalState)) => void
  /** The last change could not be stored and lives only in this page. */
  persistenceError: boolean
  /** Back to the demo; the portal stays. */
  reset: () => void
}

const V2Provider = createContext<LocalStateAccess | null>(null)

export function LocalStateProvider({ children }: { children: ReactNode }) {
  const [state, setPlainState] = useState(loadLocalState)
  const [persistenceError, setPersistenceError] = useState(false)
  // Remembers the exact object adopted from another tab; the saving effect compares by identity,
  // so any later change here is a new object and is stored.
  const fromOtherTab = useRef<LocalState | null>(null)

  useEffect(() => {
    // writing another tab's record back would make the two tabs answer each other for ever
    if (state !== fromOtherTab.current) setPersistenceError(!saveLocalState(state))
  }, [state])

  useEffect(() => {
    function adopt(event: StorageEvent) {
      if (event.key !== LOCAL_STATE_KEY) return
      const loaded = loadLocalState()
      setPlainState(({ role }) => {
        fromOtherTab.current = { ...loaded, role }
        return fromOtherTab.current
      })
    }
    window.addEventListener('storage', adopt)
    return () => window.removeEventListener('storage', adopt)
  }, [])

  const setState = useCallback<LocalStateAccess['setState']>((next) => {
    setPlainState((current) =>
      recordRelationshipChanges(current, typeof next === 'function' ? next(current) : next),
    )
  }, [])
  // Bypasses recordRelationshipChanges, so the connection history goes too instead of gaining an
  // ending for each connection.
  const reset = useCallback(() => setPlainState(({ role }) => seedLocalState(role)), [])

  const access = useMemo(
    () => ({ state, setState, persistenceError, reset }),
    [state, setState, persistenceError, reset],
  )
  return <V2Provider value={access}>{children}</V2Provider>
}

export function useLocalState(): LocalStateAccess {
  const access = useContext(V2Provider)
  if (!access) throw new Error('V2Provider missing')
  return access
}
