/*
 * Uploads one document for an exemption application and records each finished step in the form's
 * entry, so a later try resumes there. The order is fixed: hash the file, reserve, send to the
 * store, confirm, then wait for the worker. The checkpoint callback keeps the entry between steps,
 * and the progress callback hears of each phase.
 */
import type { MediaEvidence } from '../../../../contracts/sports'
import type { PendingUpload } from '../checkin/media/checkin-drafts'
import { validateApplicationProofFile } from '../checkin/media/proofs'
import type { ReportProgress } from '../checkin/media/upload-progress'
import { isApiError } from './errors'
import {
  accepted,
  confirmUpload,
  isOver,
  mediaFailure,
  refusedByWorker,
  reserveUpload,
  sendToStore,
  sha256Hex,
  voidsUpload,
  waitForWorker,
} from './evidence-upload'
import { uuid } from './uuid'

/** One document in the application's form, and how far its upload has come. */
export interface ApplicationProof {
  mediaId?: string | null
  captureSource?: string
  /**
   * Enrollment, type, size and hash in one string; it tells whether a pending upload belongs to
   * the chosen file.
   */
  uploadSignature?: string
  initiateIdempotencyKey?: string
  pendingUpload?: Omit<PendingUpload, 'bound' | 'bindIdempotencyKey'> | null
}

export async function uploadExemptionApplicationMediaDraft(
  enrollmentId: string,
  entry: ApplicationProof,
  file: Blob,
  {
    onProgress = () => {},
    onCheckpoint = async () => {},
  }: {
    onProgress?: ReportProgress
    /** Keeps the form; the upload waits for it. */
    onCheckpoint?: () => Promise<void>
  } = {},
): Promise<{ mediaId: string; media: MediaEvidence }> {
  try {
    return await uploadDocument(enrollmentId, entry, file, onProgress, onCheckpoint)
  } catch (error) {
    // Unfinished processing isn't a failure: the file has arrived and a later try can go on
    // waiting.
    const processing = isApiError(error) && error.code === 'MEDIA_VERIFICATION_INCOMPLETE'
    onProgress({ phase: processing ? 'PROCESSING' : 'FAILED' })
    throw error
  }
}

async function uploadDocument(
  enrollmentId: string,
  entry: ApplicationProof,
  file: Blob,
  onProgress: ReportProgress,
  checkpoint: () => Promise<void>,
) {
  onProgress({ phase: 'READING' })
  const { mimeType } = accepted(validateApplicationProofFile(file))
  const digest = await sha256Hex(file)
  const signature = [enrollmentId, mimeType, file.size, digest].join(':')
  // Another file or enrollment can't continue the old upload, so its reservation and key are
  // dropped.
  if (entry.uploadSignature !== signature) {
    Object.assign(entry, {
      uploadSignature: signature,
      pendingUpload: null,
      initiateIdempotencyKey: undefined,
    })
  }

  const begun = entry.pendingUpload
  // An expired reservation matters only before the file is stored. Afterwards the upload goes on
  // with confirming.
  if (begun && !begun.objectUploaded && isOver(begun.initiated)) {
    Object.assign(entry, { pendingUpload: null, initiateIdempotencyKey: uuid() })
  }

  if (!entry.pendingUpload) {
    entry.initiateIdempotencyKey ||= uuid()
    // The key is kept before the request goes out, so a try after a reload can repeat the same
    // reservation.
    await checkpoint()
    const reserve = () =>
      reserveUpload(
        {
          enrollmentId,
          businessPurpose: 'EXEMPTION_APPLICATION',
          mediaType: mimeType === 'application/pdf' ? 'DOCUMENT' : 'IMAGE',
          mimeType,
          fileSizeBytes: file.size,
          captureSource: entry.captureSource === 'IN_APP_CAMERA' ? 'IN_APP_CAMERA' : 'FILE_PICKER',
          declaredContentSha256: digest,
          durationSeconds: null,
        },
        entry.initiateIdempotencyKey!,
      )
    let initiated = await reserve()
    // A repeated key can bring back the old reservation, already over by now. One new key asks for
    // a fresh one.
    if (isOver(initiated)) {
      entry.initiateIdempotencyKey = uuid()
      await checkpoint()
      initiated = await reserve()
    }
    entry.pendingUpload = {
      signature,
      initiated,
      objectUploaded: false,
      confirmed: null,
      confirmIdempotencyKey: uuid(),
    }
  }

  const pending = entry.pendingUpload
  const { mediaId } = pending.initiated
  let media: MediaEvidence | null
  try {
    if (!pending.objectUploaded) {
      pending.etag = await sendToStore(pending.initiated, file, onProgress)
      pending.objectUploaded = true
      // Kept at once, so a later try doesn't send the whole file again.
      await checkpoint()
    }
    if (!pending.confirmed) {
      onProgress({ phase: 'CONFIRMING' })
      pending.confirmed = await confirmUpload(pending.initiated, pending.etag!, pending.confirmIdempotencyKey)
    }
    onProgress({ phase: 'PROCESSING' })
    media = await waitForWorker(mediaId)
  } catch (error) {
    // These errors make the reserved upload useless, so the next try starts with a new key. After
    // others the pending steps stay and are resumed.
    if (voidsUpload(error, ['MEDIA_LOCATION_METADATA_NOT_ALLOWED'])) {
      entry.pendingUpload = null
      entry.initiateIdempotencyKey = uuid()
      await checkpoint()
    }
    throw error
  }

  // No result yet: pendingUpload stays, and the next try skips straight to waiting.
  if (!media) throw mediaFailure('MEDIA_VERIFICATION_INCOMPLETE')
  if (media.uploadStatus === 'FAILED') {
    throw refusedByWorker('document', mediaId, media.failureCode)
  }
  onProgress({ phase: 'SUCCESS' })
  entry.mediaId = mediaId
  entry.pendingUpload = null
  await checkpoint()
  return { mediaId, media }
}
