import { createContext, useContext } from 'react'
import type { WorkspaceSnapshot } from '../../../contracts/workspace'
import type { OpenConsoleForm } from '../forms/console-form'
import type { Groups } from './groups'
import type { RunConsoleAction } from './use-console-actions'

export interface Console {
  workspace: WorkspaceSnapshot
  groups: Groups
  consolePersonName(id: string | undefined): string
  openConsoleForm: OpenConsoleForm
  runConsoleAction: RunConsoleAction
  loadConsoleWorkspace(force?: boolean): Promise<void>
}

export const ConsoleContext = createContext<Console | null>(null)
/** Apart from the rest, so that a running command draws only the buttons anew. */
export const BusyContext = createContext(false)

/** What every tab works with. */
export const useConsole = () => useContext(ConsoleContext)!
