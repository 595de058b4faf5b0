import type { CheckinActions, CheckinHost } from '../checkin/checkin-host'
import type { ProofDraft } from '../checkin/proof-draft'

/** Adds one file to the evidence; a refusal becomes the capture error. */
export const addDraftFromFile = async (
  _app: CheckinHost,
  _file: File | Blob,
  _type: ProofDraft['type'],
  _capturedSeconds: number | null = null,
  _existingDraftId: string | null = null,
  _nativeCapture = false,
) => {}

/** Evidence that the server knows of stays. */
export const isRetainedEvidenceLocked = ({ mediaId, pendingUpload }: ProofDraft) =>
  Boolean(mediaId || pendingUpload)

export const proofActions: CheckinActions = {}
