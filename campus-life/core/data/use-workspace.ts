import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { appWorkspaceStore } from './app-stores'
import { messageOf, orReadAgain } from './errors'
import { runCommand } from './run-command'
import type { SessionWorkspaceStore } from './session-workspace-store'

/** Batches that are given up on after half a minute, so that the list can be read again. */
const hasTimeLimit = (action: string) =>
  action === 'activity.admin.visibility' || action === 'mail.candidate.visibility'

/** Gives the same pair until data or error change, so that loading alone draws nothing. */
function selectDataAndError({ workspace }: SessionWorkspaceStore) {
  let pair: { data: WorkspaceSnapshot | null; error: Error | null } = { data: null, error: null }
  return () => {
    const { data, error } = workspace.getSnapshot()
    if (data !== pair.data || error !== pair.error) pair = { data, error }
    return pair
  }
}

/** The workspace, kept fresh while the screen is shown, and one command at a time upon it. */
export function useWorkspace(period = 0, store = appWorkspaceStore, enabled = true) {
  const select = useMemo(() => selectDataAndError(store), [store])
  const { data, error: storeError } = useSyncExternalStore(store.workspace.subscribe, select)
  const [busy, setBusy] = useState(false)
  const [ownError, setOwnError] = useState('')
  const running = useRef(false)
  const retaining = useRef(false)

  useEffect(() => {
    if (!enabled) return
    retaining.current = true
    const release = store.retainWorkspace(period)
    return () => {
      retaining.current = false
      release()
    }
  }, [enabled, period, store])

  const mutate = useCallback(
    /** A form gives the id of what is meant (`useRequestId`), so that it counts once however often it is sent. */
    async <Action extends CampusCommand>(action: Action, input: CommandInput<Action>, requestId?: string) => {
      if (running.current) return false
      running.current = true
      setBusy(true)
      setOwnError('')
      let sent = false
      try {
        const limit = hasTimeLimit(action) ? AbortSignal.timeout(30_000) : undefined
        await orReadAgain(() => runCommand(action, input, requestId, limit), store.refresh)
        sent = true
        await store.refresh()
        return true
      } catch (error) {
        if (retaining.current) {
          const message = messageOf(error, '保存失败')
          setOwnError(sent ? '操作已提交，但结果未读回，请刷新核对。' : message)
        }
        return false
      } finally {
        running.current = false
        setBusy(false)
      }
    },
    [store],
  )

  const refresh = useCallback(() => {
    setOwnError('')
    return store.refresh().then(
      () => {},
      () => {},
    )
  }, [store])

  return { data, error: ownError || storeError?.message || '', busy, mutate, refresh }
}

export type LiveWorkspace = ReturnType<typeof useWorkspace>
