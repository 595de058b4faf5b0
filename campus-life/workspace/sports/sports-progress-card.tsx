import type { WorkspaceSnapshot } from '../../../contracts/workspace'

/** How far a student has come this term; leads to the app's sports page. */
export function SportsProgressCard(_: { sports: WorkspaceSnapshot['sports']; href?: string }) {
  return null
}
