import type { WorkspaceSnapshot } from '../../../contracts/workspace'

/** Courses and exercise as the sports platform passes them on. */
export function SportsPanel(_: {
  workspace: WorkspaceSnapshot
  onRefresh?(): Promise<unknown>
  loading?: boolean
  error?: string
  role?: string
  compactUnavailable?: boolean
}) {
  return null
}
