/*
 * Keeps the records of uploaded evidence files and decides when they may be used. A file starts
 * out reserved, is confirmed, and then stays in processing for a number of reads before it ends as
 * available or failed. That status is not stored but derived by `statusOf`, on which both the
 * answer to the client and `checkEvidence` rely. Lookups for a student go through `ownMedia`,
 * which keeps students to their own files.
 */
import type { MediaEvidence, MediaUploadRequest } from '../../contracts/sports'
import { fail } from '../core/refusal'
import type { Sports, SportsUser } from './sports'

export interface StoredMedia extends MediaUploadRequest {
  id: string
  version: number
  userId: string
  uploadSessionId: string
  uploadEndsAt: number
  state: 'RESERVED' | 'CONFIRMED'
  boundTo: string | null
  /** Reads that still answer "processing". */
  readsLeft: number
  /**
   * Shows once processing is over; until then the status stays `PROCESSING` even if a code is
   * already set.
   */
  failureCode: string | null
  verifiedMimeType: string | null
}

export const mediaOf = (sports: Sports) =>
  sports.own('media', () => ({
    all: new Map<string, StoredMedia>(),
    /** What the worker finds wrong with the next files, set from outside. */
    nextFailures: [] as string[],
    /** How many reads a new file stays in processing. */
    processingReads: 1,
  }))

export const objectKeyOf = ({ id }: { id: string }) => `sports-evidence/${id}`

/**
 * Somebody else's file gets the same 404 as one that doesn't exist, so the answer doesn't reveal
 * that it is there.
 */
export function ownMedia(sports: Sports, user: SportsUser, id: string): StoredMedia {
  const media = mediaOf(sports).all.get(id)
  return media?.userId === user.id ? media : fail(404, 'MEDIA_OBJECT_NOT_FOUND', 'The file is unknown.')
}

/** Each read brings the worker one step on. */
export function processMedia(media: StoredMedia) {
  // A reserved file doesn't count down, so its reads in processing begin with the confirmation.
  if (media.state === 'CONFIRMED' && media.readsLeft > 0) media.readsLeft -= 1
}

/**
 * With `readsLeft` at 1, a confirmed file is `PROCESSING`; one `processMedia` brings it to 0, and
 * the failure code then decides between `FAILED` and `AVAILABLE`.
 */
export function statusOf({ state, readsLeft, failureCode }: StoredMedia) {
  if (state === 'RESERVED' || readsLeft > 0) return 'PROCESSING'
  return failureCode ? 'FAILED' : 'AVAILABLE'
}

/**
 * Doesn't move the processing on itself; that takes a call to `processMedia`. The verified values
 * stay null until the file is available. Size and duration then repeat the declared ones, while
 * the MIME type has a field of its own.
 */
export function mediaAnswer(media: StoredMedia): MediaEvidence {
  const uploadStatus = statusOf(media)
  const verified = uploadStatus === 'AVAILABLE'
  return {
    id: media.id,
    sessionId: media.sessionId ?? null,
    enrollmentId: media.enrollmentId ?? null,
    businessPurpose: media.businessPurpose,
    mediaType: media.mediaType,
    uploadStatus,
    failureCode: uploadStatus === 'FAILED' ? media.failureCode : null,
    declaredContentSha256: media.declaredContentSha256,
    declaredFileSizeBytes: media.fileSizeBytes,
    declaredDurationSeconds: media.durationSeconds,
    verifiedFileSizeBytes: verified ? media.fileSizeBytes : null,
    verifiedDurationSeconds: verified ? media.durationSeconds : null,
    verifiedMimeType: verified ? media.verifiedMimeType : null,
    version: media.version,
  }
}

/** How many files of each kind a record holds. */
export const perRecord = { IMAGE: 6, VIDEO: 1, DOCUMENT: 0 }

export function checkEvidenceCount(sports: Sports, user: SportsUser, ids: string[]) {
  // Unknown or foreign ids are refused here, before anything is counted. An id given twice counts
  // twice.
  const kinds = ids.map((id) => ownMedia(sports, user, id).mediaType)
  for (const [kind, limit] of Object.entries(perRecord)) {
    // Six images and one video pass, a seventh image doesn't. The limit of 0 refuses even a single
    // document.
    if (kinds.filter((one) => one === kind).length > limit) {
      fail(409, 'MEDIA_COUNT_LIMIT_EXCEEDED', 'A record takes six photos and one video.')
    }
  }
}

/** All of them are the student's own, finished, and made for this. */
export function checkEvidence(
  sports: Sports,
  user: SportsUser,
  ids: string[],
  belongs: (media: StoredMedia) => boolean,
) {
  // Stops at the first file that doesn't fit, and an empty list passes. Callers that need at least
  // one file must check that themselves.
  for (const id of ids) {
    const media = ownMedia(sports, user, id)
    if (statusOf(media) !== 'AVAILABLE')
      fail(409, 'MEDIA_NOT_AVAILABLE', 'The file is not ready.', { mediaId: id })
    if (!belongs(media)) fail(409, 'MEDIA_PURPOSE_MISMATCH', 'The file was made for something else.')
  }
}
