import { useCallback, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { useNavigate } from 'react-router'
import { type CampusApiError, mainStore, messageOf, readWorkspace, refreshWorkspace } from '../../core'

const { session, workspace: store } = mainStore
const workspaceNow = () => store.getSnapshot().data
const accountNow = () => session.getSnapshot().data?.account?.id

/**
 * What the console shows. The store is asked every 5 seconds, and itself asks the backend when its copy is half a
 * minute old or something was changed. Of the session it hears at once, also from other tabs.
 */
export function useConsoleWorkspace() {
  const workspace = useSyncExternalStore(store.subscribe, workspaceNow)
  const account = useSyncExternalStore(session.subscribe, accountNow)
  const [error, setError] = useState('')
  const navigate = useRef(useNavigate())
  const isShown = useRef(false)

  const loadConsoleWorkspace = useCallback(async (force = false): Promise<void> => {
    try {
      await (force ? refreshWorkspace() : readWorkspace())
      setError('')
    } catch (failure) {
      if (!isShown.current) return
      const { name, status, code } = failure as CampusApiError
      if (name === 'AbortError') return loadConsoleWorkspace() // it was meant for another account
      if (code === 'ACCOUNT_NAME_REQUIRED') navigate.current('/v2', { replace: true })
      else if (status === 401) navigate.current('/v2/login', { replace: true })
      else setError(messageOf(failure, '加载失败。'))
    }
  }, [])

  useEffect(() => {
    isShown.current = true
    const release = mainStore.retainSession()
    return () => {
      isShown.current = false
      release()
    }
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: another account is read at once
  useEffect(() => {
    const load = () => void loadConsoleWorkspace()
    load()
    const timer = setInterval(() => document.hidden || load(), 5000)
    window.addEventListener('focus', load)
    return () => {
      clearInterval(timer)
      window.removeEventListener('focus', load)
    }
  }, [account, loadConsoleWorkspace])

  return { workspace, error, loadConsoleWorkspace }
}
