import type { Timetable } from '../../../contracts/timetable'
import type { WorkspaceEntity } from '../../../contracts/workspace'
import type { OpenConsoleForm } from '../forms/console-form'
import type { RunConsoleAction } from '../frame/use-console-actions'

/** The student's own timetable, which a photo can fill. */
export function ConsoleTimetablePanel(_: {
  table: WorkspaceEntity<Timetable> | undefined
  /** Whether there is a service that reads photos. */
  configured: boolean
  open: OpenConsoleForm
  run: RunConsoleAction
}) {
  return null
}
