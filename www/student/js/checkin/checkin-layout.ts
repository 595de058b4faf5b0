import type { App, SportsAppState } from '../shell/contract'
import type { ExerciseSessionMirror } from './session'

/** The exercise has the whole screen while it runs, rests or waits for its submission. */
export const isFocusedCheckin = (
  { tab, subScreen }: Pick<SportsAppState, 'tab' | 'subScreen'>,
  session: ExerciseSessionMirror | null,
) => tab === 'checkin' && !subScreen && ['active', 'paused', 'finished'].includes(session?.phase ?? '')

/** Where everything on the check-in page stood before a render. */
export type CheckinLayoutSnapshot = Record<string, unknown>

export const captureCheckinLayout = (_viewport: HTMLElement): CheckinLayoutSnapshot | null => null

export function restoreCheckinLayout(
  _viewport: HTMLElement,
  _previous: CheckinLayoutSnapshot | null,
  _disclosures: Map<string, unknown>,
  _app: App,
) {}
