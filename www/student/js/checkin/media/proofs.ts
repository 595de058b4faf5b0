export const PROOF_IMAGE_MAX_BYTES = 10 * 1024 * 1024
export const PROOF_VIDEO_MAX_BYTES = 200 * 1024 * 1024
export const PROOF_VIDEO_MAX_SECONDS = 10

const extensions = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
  'application/pdf': 'pdf',
  'video/mp4': 'mp4',
  'video/quicktime': 'mov',
  'video/3gpp': '3gp',
  'video/webm': 'webm',
} as const
type KnownType = keyof typeof extensions

export const PROOF_IMAGE_MIME_TYPES: readonly KnownType[] = Object.freeze(['image/jpeg', 'image/png'])
export const PROOF_VIDEO_MIME_TYPES: readonly KnownType[] = Object.freeze([
  'video/mp4',
  'video/quicktime',
  'video/3gpp',
  'video/webm',
])
const documentTypes: readonly KnownType[] = ['image/jpeg', 'image/png', 'image/webp', 'application/pdf']

export type ProofFileVerdict =
  | { ok: true; extension: string; mimeType: string; durationSeconds: number | null }
  | { ok: false; error: 'format' | 'empty' | 'size' | 'duration' }

/** What the rules look at; a Blob has both. */
interface FileFacts {
  type?: string | null
  size: number
}

/** `video/mp4` of `Video/MP4; codecs=…`. */
export const mimeEssence = (value: unknown) =>
  String(value ?? '')
    .split(';')[0]!
    .trim()
    .toLowerCase()

/** Whether the browser may decode the picture to make an upload copy of it. */
export function canNormalizeCapturedImage(file: { type?: string | null; name?: string | null }): boolean {
  const type = mimeEssence(file.type)
  if (type) return ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif'].includes(type)
  return /\.(jpe?g|png|webp|hei[cf])$/i.test(String(file.name ?? ''))
}

/** The rule for evidence of an exercise, on the bytes that would be sent. */
export function validateProofFile(
  file: FileFacts,
  kind: 'image' | 'video',
  { durationSeconds = null }: { durationSeconds?: number | null } = {},
): ProofFileVerdict {
  const video = kind === 'video'
  const verdict = checkFile(
    file,
    video ? PROOF_VIDEO_MIME_TYPES : PROOF_IMAGE_MIME_TYPES,
    video ? PROOF_VIDEO_MAX_BYTES : PROOF_IMAGE_MAX_BYTES,
  )
  if (!verdict.ok || !video || durationSeconds === null) return verdict
  const allowed = durationSeconds > 0 && durationSeconds <= PROOF_VIDEO_MAX_SECONDS
  return allowed
    ? { ...verdict, durationSeconds: Math.ceil(durationSeconds) }
    : { ok: false, error: 'duration' }
}

/** The rule for documents of an exemption. */
export const validateApplicationProofFile = (file: FileFacts): ProofFileVerdict =>
  checkFile(file, documentTypes, PROOF_IMAGE_MAX_BYTES)

function checkFile(
  { type, size }: FileFacts,
  allowed: readonly string[],
  maxBytes: number,
): ProofFileVerdict {
  const mimeType = mimeEssence(type)
  if (!allowed.includes(mimeType)) return { ok: false, error: 'format' }
  if (!Number.isSafeInteger(size) || size < 1) return { ok: false, error: 'empty' }
  if (size > maxBytes) return { ok: false, error: 'size' }
  return { ok: true, extension: extensions[mimeType as KnownType], mimeType, durationSeconds: null }
}

/** How many documents an application has: a file that is already on the server counts once. */
export function applicationProofCount(
  existingMediaIds: readonly string[],
  proofs: readonly { mediaId?: string | null }[],
): number {
  const uploaded = proofs.flatMap(({ mediaId }) => mediaId || [])
  const waiting = proofs.filter(({ mediaId }) => !mediaId)
  return new Set([...existingMediaIds, ...uploaded]).size + waiting.length
}
