import type { MediaUploadReservation } from '../../../../../contracts/sports'

/** How far the upload of a file has come; every step is kept, so a later visit goes on from here. */
export interface PendingUpload {
  /** Type, size, digest and duration: other bytes need another upload. */
  signature: string
  initiated: MediaUploadReservation
  objectUploaded: boolean
  etag?: string
  confirmed: { version: number } | null
  bound: boolean
  confirmIdempotencyKey: string
  bindIdempotencyKey: string
  verificationStatus?: string
}

/** One photo or video of an exercise, from the moment it was taken until the server has it. */
export interface ProofDraft {
  id: string
  type: 'image' | 'video'
  fileName: string
  byteCount: number
  /** The measured length of a video. */
  durationSeconds: number | null
  mimeType?: string
  /** An address of the bytes in this document; empty for a file that only the server has. */
  url: string
  thumbnailUrl?: string | null
  blob?: Blob
  capturedAfterEnd?: boolean
  captureSource?: 'IN_APP_CAMERA' | 'FILE_PICKER'
  initiateIdempotencyKey?: string
  /** The bytes and length for which that key was made. */
  uploadSignature?: string
  pendingUpload?: PendingUpload | null
  /** The last try failed; another may succeed. */
  uploadFailure?: { code: string } | null
  /** The server refused these bytes for good. */
  processingFailure?: { mediaId: string; code: string | null | undefined } | null
  /** Set once the server has checked the file. */
  mediaId?: string | null
  serverOnly?: boolean
  /** Kept by an earlier version before its processing: it is processed again. */
  normalizationPending?: boolean
  capturedDurationSeconds?: number | null
  nativeCapture?: boolean
}
