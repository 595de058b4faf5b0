import { write } from './checkin-experience'
import type { CheckinHost } from './checkin-host'
import type { CheckinLayoutSnapshot } from './checkin-layout'

/** The two halves of the sign: a triangle to go on, two bars to pause. Both have the same points. */
export const controlGlyphPaths = (paused: boolean): [string, string] =>
  paused
    ? ['M7 4L13 8L13 16L7 20Z', 'M13 8L20 12L20 12L13 16Z']
    : ['M6 5L10 5L10 19L6 19Z', 'M14 5L18 5L18 19L14 19Z']

/** Remembers one celebration, for the next submitted page of this student. */
export const queueCheckinSuccess = (_app: CheckinHost, _owner: string, _recordId: string) => {}

export function updateCheckinNumber(element: Element | null | undefined, value: string) {
  if (element) write(element, value)
}

/** Moves what changed between the page before and the page now. */
export const connectCheckinMotion = (
  _viewport: HTMLElement,
  _previous: CheckinLayoutSnapshot | null,
  _app: CheckinHost,
) => {}
