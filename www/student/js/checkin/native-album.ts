import type { ProofDraft } from './proof-draft'

/** Sends what waits for the phone's album; answers how much still waits. */
export const flushNativeAlbum = async (_owner: string): Promise<{ pending: number; disabled?: true }> => ({
  pending: 0,
})

export const saveSuccessfulEvidence = async (
  _owner: string,
  _recordId: string,
  _drafts: ProofDraft[],
): Promise<{ supported: boolean; pending: number; disabled?: true }> => ({ supported: false, pending: 0 })
