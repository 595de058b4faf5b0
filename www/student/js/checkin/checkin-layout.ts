import type { CheckinHost } from './checkin-host'

/** Where everything on the check-in page stood before a render. */
export interface CheckinLayoutSnapshot {
  page: string
}

export const captureCheckinLayout = (_viewport: HTMLElement): CheckinLayoutSnapshot | null => null

export function restoreCheckinLayout(
  _viewport: HTMLElement,
  _previous: CheckinLayoutSnapshot | null,
  _disclosures: Map<string, Record<string, boolean>>,
  _app: CheckinHost,
) {}
