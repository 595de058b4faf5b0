import { useCallback, useEffect, useRef, useState } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { recordState, refuseIfChanged } from '../../community'
import { CampusApiError, messageOf, refreshWorkspace, runCommand } from '../../core'

interface Options {
  /** Waits for the command that is running, instead of giving way to it. */
  waits?: boolean
}

/** Runs one command and says what came of it. True once it is done. */
export type RunConsoleAction = <Action extends CampusCommand>(
  action: Action,
  input: CommandInput<Action>,
  options?: Options,
) => Promise<boolean>

/** How the record stands that an input is about. */
export const stateOf = (workspace: WorkspaceSnapshot, input: { id?: string }) =>
  recordState(workspace, input.id)

/**
 * One command at a time, and what came of it. Where staff share their records, a decision waits until it is sure that
 * nobody was quicker than the `workspace` that is drawn.
 */
export function useConsoleActions(
  workspace: WorkspaceSnapshot,
  loadConsoleWorkspace: (force?: boolean) => Promise<void>,
  tab: string,
) {
  const isShared = tab === 'admin'
  const [busy, setBusy] = useState(false)
  const [done, setDone] = useState('')
  const [refusal, setRefusal] = useState('')
  const running = useRef<Promise<unknown>>(null)
  const isShown = useRef(false)

  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: what was said on another tab is over
  useEffect(() => {
    setDone('')
    setRefusal('')
  }, [tab])

  // It lies over the rows at the lower edge.
  useEffect(() => {
    if (!done) return
    const timer = setTimeout(() => setDone(''), 8000)
    return () => clearTimeout(timer)
  }, [done])

  /** Gives the reason of a refusal, or nothing once it is done. `shown` is how its record stood for who decides. */
  const send = useCallback(
    async (action: string, input: object, shown: string, requestId?: string) => {
      while (running.current) await running.current
      if (!isShown.current) return ''
      setBusy(true)
      setDone('')
      setRefusal('')
      async function command() {
        if (isShared && shown) {
          await refuseIfChanged(shown, async () => stateOf(await refreshWorkspace(), input))
        }
        await runCommand(action as CampusCommand, input as CommandInput<CampusCommand>, requestId)
      }
      const sent = command()
      running.current = sent.catch(() => {})
      try {
        await sent
        setDone('已保存到本地服务。')
        return
      } catch (error) {
        // Somebody else was faster, or the session is over: what is shown has to follow.
        if (error instanceof CampusApiError && [401, 409].includes(error.status)) loadConsoleWorkspace(true)
        return messageOf(error, '保存失败。')
      } finally {
        running.current = null
        setBusy(false)
      }
    },
    [isShared, loadConsoleWorkspace],
  )

  const runConsoleAction: RunConsoleAction = useCallback(
    async (action, input, { waits = false } = {}) => {
      if (running.current && !waits) return false
      const reason = await send(action, input, stateOf(workspace, input as object))
      if (reason !== undefined) {
        setRefusal(reason)
        return false
      }
      await loadConsoleWorkspace()
      return true
    },
    [workspace, send, loadConsoleWorkspace],
  )

  return { busy, done, refusal, setRefusal, send, runConsoleAction }
}
