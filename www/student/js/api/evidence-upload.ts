import type { MediaEvidence, MediaUploadRequest, MediaUploadReservation } from '../../../../contracts/sports'
import { sha256Hex as digestOf } from '../bytes'
import type { ProofFileVerdict } from '../checkin/media/proofs'
import { type ReportProgress, uploadObject } from '../checkin/media/upload-progress'
import { serverNow } from '../time/server-clock'
import { call } from './call'
import { ApiError, isApiError } from './errors'
import { proxyObjectUrl } from './request'

// The steps that evidence and documents of an application share

const VERIFICATION_READS = 20
const VERIFICATION_PAUSE = 750

export const mediaFailure = (code: string, details = {}, status = 422) =>
  new ApiError(status, { code, details })

/** The worker refused a file for good. */
export const refusedByWorker = (
  resourceType: 'image' | 'video' | 'document',
  mediaId: string,
  failureCode: string | null | undefined,
) => mediaFailure('MEDIA_FAILURE_NOT_RETRYABLE', { mediaId, resourceType, failureCode })

const refusals = {
  duration: 'MEDIA_VIDEO_DURATION_EXCEEDED',
  size: 'MEDIA_SIZE_EXCEEDED',
  format: 'MEDIA_TYPE_NOT_ALLOWED',
  empty: 'MEDIA_TYPE_NOT_ALLOWED',
} as const

/** The file as the rules found it, or the failure in the words of the backend. */
export function accepted(verdict: ProofFileVerdict) {
  if (!verdict.ok) throw mediaFailure(refusals[verdict.error])
  return verdict
}

export async function sha256Hex(file: Blob): Promise<string> {
  if (!globalThis.crypto?.subtle) throw mediaFailure('MEDIA_HASH_UNAVAILABLE', {}, 0)
  return digestOf(file)
}

export const normalizeUploadEtag = (value: unknown) =>
  String(value ?? '')
    .trim()
    .replaceAll('"', '')
    .trim() || null

export const reserveUpload = (body: MediaUploadRequest, key: string) =>
  call('POST /media-uploads', { key, body })

/** Its time to take bytes has run out. A key used on an earlier visit brings such a reservation back. */
export const isOver = ({ expiresAt }: MediaUploadReservation) => Date.parse(expiresAt) <= serverNow()

/** Sends the bytes; gives the mark by which the store names them. */
export async function sendToStore(
  { uploadUrl, uploadMethod, requiredHeaders }: MediaUploadReservation,
  body: Blob,
  onProgress: ReportProgress,
): Promise<string> {
  const answer = await uploadObject(proxyObjectUrl(uploadUrl), {
    method: uploadMethod || 'PUT',
    headers: requiredHeaders,
    body,
    onProgress,
  })
  if (!answer.ok) throw mediaFailure('MEDIA_UPLOAD_FAILED', {}, answer.status)
  const etag = normalizeUploadEtag(answer.headers.get('ETag'))
  if (!etag) throw mediaFailure('MEDIA_ETAG_MISSING', {}, 502)
  return etag
}

export const confirmUpload = ({ uploadSessionId }: MediaUploadReservation, etag: string, key: string) =>
  call('POST /media-uploads/:id/confirm', {
    params: { id: uploadSessionId },
    key,
    body: { etag },
  })

const lostCodes = ['MEDIA_UPLOAD_SESSION_EXPIRED', 'MEDIA_OBJECT_NOT_FOUND', 'MEDIA_INTEGRITY_MISMATCH']

/** The server has nothing to go on with, or refused the bytes: the upload has to begin anew. */
export const voidsUpload = (error: unknown, refusals: readonly string[]) =>
  isApiError(error) &&
  ([...lostCodes, ...refusals].includes(error.code) ||
    (error.code === 'MEDIA_UPLOAD_FAILED' && error.status === 403))

export const getMediaEvidence = (id: string) => call('GET /media/:id', { params: { id } })

/** Reads the file's state until the worker is done with it; null when that takes too long. */
export async function waitForWorker(
  mediaId: string,
  onRead: (media: MediaEvidence) => void = () => {},
): Promise<MediaEvidence | null> {
  for (let read = 0; read < VERIFICATION_READS; read += 1) {
    const media = await getMediaEvidence(mediaId)
    onRead(media)
    if (media.uploadStatus === 'AVAILABLE' || media.uploadStatus === 'FAILED') return media
    await new Promise((resolve) => setTimeout(resolve, VERIFICATION_PAUSE))
  }
  return null
}
