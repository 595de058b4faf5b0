/*
 * Gives the proof queue fixed answers, whatever drafts and state are passed in. A draft counts as
 * waiting with nothing transferred, and row and footer are empty markup. The update reports false,
 * so a caller that heeds it renders the page instead of patching it.
 */
import type { Content } from '../markup'
import { html } from '../markup'
import type { TransferState } from './checkin-experience'
import type { ProofDraft } from './proof-draft'

export interface ProofQueueStatus {
  state: 'verified' | 'failed' | 'uploading' | 'verifying' | 'preparing' | 'waiting'
  label: string
  /** The bytes have reached the server. */
  transferred: boolean
  percent?: number | null
  message?: string
}

export const proofQueueState = (_draft: ProofDraft, _ui: TransferState): ProofQueueStatus => ({
  state: 'waiting',
  label: '',
  transferred: false,
})

export const proofQueueRowHtml = (
  _draft: ProofDraft,
  _ui: TransferState,
  _parts: { media: Content; title: string; metadata: string },
) => html``

/** False when the page has to be drawn anew. */
export const updateProofQueue = (_root: HTMLElement | null | undefined, _ui: TransferState) => false

export const proofQueueFooterHtml = (_ui: TransferState) => html``
