/*
 * Turns the state and percentage of a queued file into the look of a small SVG ring. One function
 * computes a status word, a flag for unknown progress and a dash pattern. Both the first markup
 * and later updates take their values from it, so an update only changes attributes of the mark
 * that is already there.
 */
import { html } from '../../markup'
import type { ProofQueueStatus } from './checkin-proof-queue'

type Shown = Pick<ProofQueueStatus, 'state' | 'percent'>

/**
 * The 9 has to equal the r of the circles in the markup: dash lengths are measured along that
 * circle.
 */
const CIRCUMFERENCE = 2 * Math.PI * 9

const ringStates = {
  verified: 'done',
  failed: 'failed',
  preparing: 'running',
  uploading: 'running',
  verifying: 'running',
  waiting: 'pending',
} as const

/** The ring beside a file: eight dashes while it waits, an arc while it is on its way, closed at the end. */
export function proofStatusMark({ state: status, percent }: Shown) {
  const state = ringStates[status]
  // A percentage counts only while uploading; a missing one or NaN leaves the ring indeterminate.
  const known = status === 'uploading' && Number.isFinite(percent)
  const indeterminate = state === 'running' && !known
  // Shares of the whole circle become lengths, split over count repeats. The waiting ring gets 0.3
  // × 56.5487 / 8 = 2.1206 drawn and 4.9480 open, eight times around.
  const dashes = (arc: number, gap: number, count = 1) =>
    [arc, gap].map((share) => ((share * CIRCUMFERENCE) / count).toFixed(4)).join(' ')
  if (state === 'pending') return { state, indeterminate, dash: dashes(0.3, 0.7, 8) }

  let arc = 1
  // A fixed arc of 68 %, as no real share is known. Finished and failed files keep the full
  // circle.
  if (indeterminate) arc = 0.68
  else if (known) arc = Math.min(100, Math.max(0, percent!)) / 100
  return { state, indeterminate, dash: dashes(arc, 1 - arc) }
}

export function proofStatusMarkHtml(status: Shown) {
  const { state, indeterminate, dash } = proofStatusMark(status)
  return html`<span class="proof-status-mark" data-status="${state}" data-indeterminate="${String(indeterminate)}" aria-hidden="true"><svg width="20" height="20" viewBox="0 0 24 24"><circle class="track" cx="12" cy="12" r="9"/><g class="rotor"><circle class="ring" cx="12" cy="12" r="9" transform="rotate(-90 12 12)" stroke-dasharray="${dash}"/></g><path class="tick" pathLength="1" d="M7.5 12.25 10.5 15.25 16.75 8.75"/><path class="cross" pathLength="1" d="M8.5 8.5l7 7M15.5 8.5l-7 7"/></svg></span>`
}

export function updateProofStatusMark(mark: HTMLElement | null, status: Shown) {
  if (!mark) return
  const { state, indeterminate, dash } = proofStatusMark(status)
  mark.dataset.status = state
  mark.dataset.indeterminate = String(indeterminate)
  mark.querySelector('.ring')?.setAttribute('stroke-dasharray', dash)
}
