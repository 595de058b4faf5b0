/*
 * Takes a photo or video draft through reservation, transfer, confirmation, binding to the session
 * and the wait for the server's check, and matches evidence the server already holds to local
 * drafts. The draft is the shared state: it carries the idempotency keys, the finished steps and
 * the last failure, and it is changed in place. The steps must run in this order, as the later
 * ones use the media id, etag or version from the earlier ones. Reservation and the steps up to
 * binding are followed by a checkpoint, which is what lets a later try resume. Upload and
 * reconciliation both apply the server's verdict through the same function.
 */
import type { MediaEvidence } from '../../../../contracts/sports'
import type { ProofDraft } from '../checkin/media/checkin-drafts'
import { correctPhotoMime, prepareJpegEvidence } from '../checkin/media/photo-preparation'
import { validateProofFile } from '../checkin/media/proofs'
import type { ReportProgress } from '../checkin/media/upload-progress'
import { tx } from '../i18n'
import { tell } from './call'
import { isApiError } from './errors'
import {
  accepted,
  confirmUpload,
  getMediaEvidence,
  isOver,
  mediaFailure,
  refusedByWorker,
  reserveUpload,
  sendToStore,
  sha256Hex,
  voidsUpload,
  waitForWorker,
} from './evidence-upload'
import { getRecordEvidenceContext } from './resources'
import { uuid } from './uuid'

interface UploadOptions {
  onProgress?: ReportProgress
  /** Keeps the draft; the upload waits for it, and stops when it fails. */
  onCheckpoint?: (draft: ProofDraft) => unknown
}

/** The server found out something about the bytes that no other try can change. */
const refusedForGood = [
  'MEDIA_VIDEO_DURATION_EXCEEDED',
  'MEDIA_AUDIO_TRACK_REQUIRED',
  'MEDIA_LOCATION_METADATA_NOT_ALLOWED',
]

/**
 * Brings one photo or video to the server. Every finished step is kept on the draft, so a try after a cut line,
 * a reload or a dead phone goes on at the first step that is still to do, with the same keys.
 */
export async function uploadMediaDraft(
  sessionId: string,
  draft: ProofDraft,
  bytes: Blob,
  { onProgress = () => {}, onCheckpoint = () => {} }: UploadOptions = {},
): Promise<{ mediaId: string; media: MediaEvidence }> {
  try {
    draft.uploadFailure = null
    onProgress({ phase: 'READING' })
    // The await is needed: without it a rejected upload would pass by the catch below.
    return await upload(sessionId, draft, bytes, onProgress, async () => void (await onCheckpoint(draft)))
  } catch (error) {
    // A check that is still running is no failure: nothing is recorded on the draft, and the
    // progress stays at PROCESSING although the error is thrown.
    const processing = isApiError(error) && error.code === 'MEDIA_VERIFICATION_INCOMPLETE'
    if (isApiError(error) && error.code.startsWith('MEDIA_') && !processing) {
      draft.uploadFailure = { code: error.code }
      await onCheckpoint(draft)
    }
    onProgress({ phase: processing ? 'PROCESSING' : 'FAILED' })
    throw error
  }
}

async function upload(
  sessionId: string,
  draft: ProofDraft,
  given: Blob,
  onProgress: ReportProgress,
  checkpoint: () => Promise<void>,
) {
  if (draft.mediaId) return { mediaId: draft.mediaId, media: await getMediaEvidence(draft.mediaId) }
  // A refusal recorded earlier is thrown again at once, without sending the bytes a second time.
  if (draft.processingFailure) {
    const { mediaId, code } = draft.processingFailure
    throw refusedByWorker(draft.type, mediaId, code)
  }
  const bytes = await relabelled(draft, given, checkpoint)
  const kind = draft.type === 'video' ? 'video' : 'image'
  const { mimeType, durationSeconds } = accepted(
    validateProofFile(bytes, kind, { durationSeconds: draft.durationSeconds }),
  )
  // The digest is taken after relabelling, so that it describes the bytes that are really sent.
  const digest = await sha256Hex(bytes)
  // Identifies the content of one upload intent. A photo has 'image' in the last place, a video
  // its duration, so a changed type, size, content or duration gives another signature.
  const signature = [mimeType, bytes.size, digest, durationSeconds ?? 'image'].join(':')

  const begun = draft.pendingUpload
  // An expired reservation matters only while the bytes are not yet stored; after that the
  // remaining steps go on with it.
  const ranOut = begun && !begun.objectUploaded && isOver(begun.initiated)
  // The signature of a begun upload comes before the one on the draft. If it differs, the old
  // reservation and key belong to other bytes, so both are replaced.
  if (ranOut || (begun?.signature ?? draft.uploadSignature) !== signature) {
    Object.assign(draft, {
      pendingUpload: null,
      initiateIdempotencyKey: uuid(),
      uploadSignature: signature,
    })
  }

  if (!draft.pendingUpload) {
    draft.initiateIdempotencyKey ||= uuid()
    // The key is saved before the request. If the answer is lost, the next try sends the same key
    // and does not start a second intent.
    await checkpoint()
    const reserve = () =>
      reserveUpload(
        {
          sessionId,
          businessPurpose: 'EXERCISE_RECORD',
          mediaType: kind === 'video' ? 'VIDEO' : 'IMAGE',
          mimeType,
          fileSizeBytes: bytes.size,
          captureSource: draft.captureSource === 'FILE_PICKER' ? 'FILE_PICKER' : 'IN_APP_CAMERA',
          declaredContentSha256: digest,
          durationSeconds,
        },
        draft.initiateIdempotencyKey!,
      )
    const reserveAnew = async () => {
      draft.initiateIdempotencyKey = uuid()
      await checkpoint()
      return reserve()
    }
    let initiated = await reserve().catch((error) => {
      if (!isFull(error)) throw error
      // The count may have been an old one: ask once more, as a new intent.
      return reserveAnew().catch((again) => {
        // Still full: the next try needs a new key to count as a new intent. The caller's catch
        // saves it, since this code starts with 'MEDIA_'.
        if (isFull(again)) draft.initiateIdempotencyKey = uuid()
        throw again
      })
    })
    // A repeated key can bring back an earlier reservation whose time has run out, so a new one is
    // asked for.
    if (isOver(initiated)) initiated = await reserveAnew()
    // The keys for confirming and binding are made now and saved with the reservation, so repeats
    // of those steps use the same ones.
    draft.pendingUpload = {
      signature,
      initiated,
      objectUploaded: false,
      confirmed: null,
      bound: false,
      confirmIdempotencyKey: uuid(),
      bindIdempotencyKey: uuid(),
    }
    await checkpoint()
  }

  const pending = draft.pendingUpload
  const { mediaId } = pending.initiated
  // Drops the reservation and its key. With a failure given, the draft also remembers the refusal
  // and later tries stop there; with null, the next try reserves again.
  const beginAnew = async (failure: ProofDraft['processingFailure']) => {
    if (failure) draft.processingFailure = failure
    draft.pendingUpload = null
    draft.initiateIdempotencyKey = uuid()
    await checkpoint()
  }

  let media: MediaEvidence | null
  try {
    // Each flag is set and saved only after its step has succeeded, so a resumed upload skips what
    // is done. With objectUploaded true and confirmed null, it starts at the confirmation and uses
    // the saved etag.
    if (!pending.objectUploaded) {
      pending.etag = await sendToStore(pending.initiated, bytes, onProgress)
      pending.objectUploaded = true
      await checkpoint()
    }
    if (!pending.confirmed) {
      onProgress({ phase: 'CONFIRMING' })
      pending.confirmed = await confirmUpload(pending.initiated, pending.etag!, pending.confirmIdempotencyKey)
      await checkpoint()
    }
    if (!pending.bound) {
      await tell('POST /media/:id/bind', {
        params: { id: mediaId },
        key: pending.bindIdempotencyKey,
        body: { sessionId, expectedVersion: pending.confirmed.version },
      })
      pending.bound = true
      await checkpoint()
    }
    onProgress({ phase: 'PROCESSING' })
    // Once a reading says AVAILABLE, the draft has its mediaId and no pendingUpload; the local
    // variable pending still holds the old object for the lines below.
    media = await waitForWorker(mediaId, (read) => applyMediaVerificationState(draft, read))
  } catch (error) {
    // Only errors that void the reservation clear it. After others, such as a cut line, the
    // finished steps stay on the draft.
    if (voidsUpload(error, refusedForGood)) {
      const { code } = error as { code: string }
      await beginAnew(refusedForGood.includes(code) ? { mediaId, code } : null)
    }
    throw error
  }

  // No verdict yet. The pending upload is kept, so the next try goes straight back to waiting.
  if (!media) {
    pending.verificationStatus = 'PROCESSING'
    throw mediaFailure('MEDIA_VERIFICATION_INCOMPLETE')
  }
  // Here the worker gave a verdict against the file, so the refusal is stored before it is thrown.
  if (media.uploadStatus === 'FAILED') {
    await beginAnew({ mediaId, code: media.failureCode })
    throw refusedByWorker(draft.type, mediaId, media.failureCode)
  }
  onProgress({ phase: 'SUCCESS' })
  draft.mediaId ||= mediaId
  await checkpoint()
  return { mediaId, media }
}

const isFull = (error: unknown) => isApiError(error) && error.code === 'MEDIA_COUNT_LIMIT_EXCEEDED'

/** A photo whose type was named wrongly gets the right one, and what a JPEG may not tell is taken out. */
async function relabelled(draft: ProofDraft, given: Blob, checkpoint: () => Promise<void>): Promise<Blob> {
  // Once an upload has begun, the bytes must stay as they were declared, or digest and signature
  // would no longer match.
  if (draft.type === 'video' || draft.pendingUpload || draft.mediaId) return given
  const corrected = await correctPhotoMime(given)
  if (corrected === given) return given
  const bytes =
    corrected.type === 'image/jpeg'
      ? await prepareJpegEvidence(corrected).catch(() => {
          throw mediaFailure('MEDIA_INTEGRITY_MISMATCH')
        })
      : corrected
  // The draft takes over the new bytes together with their type and size, and a new key, as the
  // old one may stand for the earlier content.
  Object.assign(draft, {
    blob: bytes,
    mimeType: bytes.type,
    byteCount: bytes.size,
    initiateIdempotencyKey: uuid(),
  })
  await checkpoint()
  return bytes
}

/**
 * Copies the server's verdict onto the draft and returns it; a missing status counts as
 * PROCESSING. AVAILABLE ends the upload: failure and pending state go, and the media id stays. The
 * id is read before pendingUpload is cleared, because that may be its source.
 */
export function applyMediaVerificationState(draft: ProofDraft, media: MediaEvidence): string {
  const status = media.uploadStatus || 'PROCESSING'
  if (status === 'AVAILABLE') {
    draft.processingFailure = null
    draft.mediaId = media.id || draft.pendingUpload?.initiated.mediaId || null
    draft.pendingUpload = null
  } else if (draft.pendingUpload) draft.pendingUpload.verificationStatus = status
  return status
}

// What the server already has

/** Matches the files of a record that is still a draft to the drafts of this device. */
export async function reconcileRecordDraftMedia(recordId: string, sessionId: string, known: ProofDraft[]) {
  const context = await getRecordEvidenceContext(recordId)
  if (context.sessionId !== sessionId) throw mediaFailure('MEDIA_BIND_TARGET_INVALID', {}, 409)

  // Only the list is a copy. The drafts in it are the caller's own objects and are changed below.
  const drafts = [...known]
  // Holds the promise of each digest, so a blob is hashed at most once however many media are
  // compared with it.
  const digests = new Map<ProofDraft, Promise<string>>()
  const digestOf = (draft: ProofDraft) => {
    if (!digests.has(draft)) digests.set(draft, sha256Hex(draft.blob!))
    return digests.get(draft)!
  }
  let restored = 0
  for (const mediaId of context.mediaIds) {
    const media = await getMediaEvidence(mediaId)
    if (
      media.sessionId !== sessionId ||
      media.businessPurpose !== 'EXERCISE_RECORD' ||
      media.uploadStatus !== 'AVAILABLE'
    ) {
      throw mediaFailure('MEDIA_NOT_AVAILABLE', {}, 409)
    }
    // Known ids are tried first; comparing bytes is for drafts that never learned their media id.
    let draft = drafts.find(
      (one) => one.mediaId === mediaId || one.pendingUpload?.initiated.mediaId === mediaId,
    )
    draft ??= await findSameBytes(drafts, media, digestOf)
    if (!draft) {
      draft = serverDraft(media)
      drafts.push(draft)
      restored += 1
    }
    applyMediaVerificationState(draft, media)
  }
  return { drafts, restored }
}

async function findSameBytes(
  drafts: ProofDraft[],
  media: MediaEvidence,
  digestOf: (draft: ProofDraft) => Promise<string>,
) {
  if (!media.declaredContentSha256) return undefined
  const video = media.mediaType === 'VIDEO'
  for (const draft of drafts) {
    // A draft that has a mediaId is taken. Since a match sets that id, two media with equal bytes
    // can't claim the same draft.
    if (draft.mediaId || !draft.blob || (draft.type === 'video') !== video) continue
    // The size is compared first, which saves hashing a blob that can't match.
    if (draft.blob.size !== media.declaredFileSizeBytes) continue
    if ((await digestOf(draft)) === media.declaredContentSha256) return draft
  }
  return undefined
}

/**
 * Stands in for evidence that this device has no bytes for, hence no blob. Verified size and
 * duration are preferred to the declared ones.
 */
const serverDraft = (media: MediaEvidence): ProofDraft => ({
  id: `server-${media.id}`,
  serverOnly: true,
  type: media.mediaType === 'VIDEO' ? 'video' : 'image',
  fileName: tx('已上传凭证', 'Uploaded proof'),
  byteCount: media.verifiedFileSizeBytes ?? media.declaredFileSizeBytes ?? 0,
  durationSeconds: media.verifiedDurationSeconds ?? media.declaredDurationSeconds ?? null,
  url: '',
})
