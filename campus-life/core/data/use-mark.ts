import { useCallback, useEffect, useSyncExternalStore } from 'react'
import type { RelationMark } from '../../../contracts/relations'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import { onAccountChange } from './app-stores'
import { messageOf } from './errors'
import { createMarks } from './marks'
import { runCommand } from './run-command'

const marks = createMarks()
onAccountChange(marks.reset)

/** An answer that was already on its way may still bring the state from before the press. */
const lateAnswers = 5000

/**
 * A like, a bookmark, a follow: what is pressed shows at once, and a refusal takes it back with its reason.
 * `name` says what is marked and how (`like run-42`), so that every screen showing it agrees; `stored` is what the
 * backend last said; `send` is the command.
 */
export function useMark(name: string, stored: boolean, send: (enabled: boolean) => Promise<unknown>) {
  const subscribe = useCallback((viewer: () => void) => marks.subscribe(name, viewer), [name])
  const mark = useSyncExternalStore(subscribe, () => marks.get(name))
  const on = mark?.wanted ?? stored

  useEffect(() => {
    if (!mark || mark.running || mark.wanted !== stored) return
    const timer = setTimeout(marks.confirm, lateAnswers, name, stored)
    return () => clearTimeout(timer)
  }, [mark, name, stored])

  return {
    on,
    error: mark?.failure ? messageOf(mark.failure, '保存失败') : '',
    set: (enabled: boolean) => void marks.set(name, enabled, on, send),
  }
}

/** A mark that the workspace lists among the account's relations. */
export function useRelation(workspace: WorkspaceSnapshot | null, kind: RelationMark['kind'], id: string) {
  const stored = workspace?.relations?.some((one) => one.kind === kind && one.entityId === id) ?? false
  return useMark(`${kind} ${id}`, stored, (enabled) => runCommand('relation.set', { id, kind, enabled }))
}
