import { useRef, useState } from 'react'
import type { CampusCommand, CommandInput } from '../../../contracts/campus-commands'
import type { ConsoleRoutes } from '../../../contracts/console'
import { apiRequest, CampusApiError, runCommand } from '../../core'
import { useStaffRead } from '../use-staff-read'
import { consoleErrorText } from './labels'

type Resource = 'overview' | 'accounts' | 'system' | 'help' | 'audit' | 'support'
type Answers = { [Name in Resource]: ConsoleRoutes[`GET /api/admin/console/${Name}`]['answer'] }
type Filters = Record<string, string>

const isConflict = (failure: unknown) => failure instanceof CampusApiError && failure.status === 409

const addressOf = (resource: Resource, filters: Filters) =>
  `/api/admin/console/${resource}?${new URLSearchParams(filters)}`

/**
 * Reads one resource of the console and writes to it. Whoever writes upon something that a colleague has changed
 * meanwhile is refused: then everything is read again, and `onConflict` looks up what the open form is about.
 */
export function useConsoleResource<Name extends Resource>(
  resource: Name,
  filters: Filters = {},
  onConflict?: () => Promise<unknown> | undefined,
) {
  const read = useStaffRead<Answers[Name]>(addressOf(resource, filters))
  const { data, error, isReading: loading, refresh: load } = read
  const [saving, setSaving] = useState(false)
  const [said, setSaid] = useState({ saveError: '', notice: '' })
  const isWriting = useRef(false)

  async function send(action: string, input: object, deletePath?: string) {
    if (!deletePath) return runCommand(action as CampusCommand, input as CommandInput<CampusCommand>)
    const { deleted } = await apiRequest(deletePath, input)
    // stays Chinese: as the console
    if (deleted !== true) throw new Error('删除结果未确认，请保留当前信息并重试。')
  }

  /** Says whether it was done; a second press meanwhile does nothing. */
  async function write<Action extends CampusCommand>(
    action: Action,
    input: CommandInput<Action>,
  ): Promise<boolean>
  async function write(action: string, input: object, deletePath: string): Promise<boolean>
  async function write(action: string, input: object, deletePath?: string) {
    if (isWriting.current) return false
    isWriting.current = true
    setSaving(true)
    setSaid({ saveError: '', notice: '' })
    try {
      await send(action, input, deletePath)
      await load()
      // stays Chinese: as the console
      setSaid({ saveError: '', notice: deletePath ? '账号已删除' : '已保存' })
      return true
    } catch (failure) {
      if (isConflict(failure)) await Promise.all([load(), onConflict?.()])
      setSaid({ saveError: consoleErrorText(failure), notice: '' })
      return false
    } finally {
      isWriting.current = false
      setSaving(false)
    }
  }

  return { data, error, loading, load, ...said, saving, write }
}

export type ConsoleResource = Pick<
  ReturnType<typeof useConsoleResource>,
  'error' | 'loading' | 'saveError' | 'notice' | 'load'
>

/** Why a form could not write. The failure of one that was open before it stays with the screen. */
export function useOwnSaveError({ saving, saveError }: { saving: boolean; saveError: string }) {
  const hasWritten = useRef(false)
  hasWritten.current ||= saving
  return hasWritten.current ? saveError : ''
}

/** Reads once, for a form whose record has changed under it; null if that fails too. */
export const readConsole = <Name extends Resource>(resource: Name, filters: Filters) =>
  apiRequest<Answers[Name]>(addressOf(resource, filters), undefined, { force: true }).catch(() => null)
