/*
 * Brings a photo into a form that may be sent, choosing the way by its type. JPEG and PNG go to
 * their own preparation, and other accepted types are drawn on a canvas and encoded as JPEG.
 */
import { correctPhotoMime, prepareJpegEvidence, preparePngEvidence } from './photo-preparation'
import { canNormalizeCapturedImage, mimeEssence } from './proofs'

const LONGEST_SIDE = 4096

/** What of a photo may leave the device: its picture as a JPEG or PNG, never the place where it was taken. */
export async function normalizeCapturedPhoto(file: Blob): Promise<Blob> {
  // Comes first because the checks below go by the type of the blob.
  const photo = await correctPhotoMime(file)
  if (!canNormalizeCapturedImage(photo)) throw new Error('unsupported-source-image')
  const type = mimeEssence(photo.type)
  if (type === 'image/jpeg') return prepareJpegEvidence(photo)
  if (type === 'image/png') return preparePngEvidence(photo)
  return drawAnew(photo)
}

/** Fresh pixels carry nothing but the picture. */
async function drawAnew(photo: Blob) {
  const image = new Image()
  image.src = URL.createObjectURL(photo)
  try {
    // A failed decode isn't reported here; the missing size below does that.
    await image.decode().catch(() => {})
    const { naturalWidth: width, naturalHeight: height } = image
    if (!width || !height) throw new Error('image-decode-failed')
    // 8192 by 2000 becomes 4096 by 1000, and smaller photos keep their size. Rounding could bring
    // a very narrow side to 0, hence the minimum of 1 below.
    const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * scale))
    canvas.height = Math.max(1, Math.round(height * scale))
    const surface = canvas.getContext('2d', { alpha: false })
    if (!surface) throw new Error('image-encode-unavailable')
    surface.drawImage(image, 0, 0, canvas.width, canvas.height)
    const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
    if (!jpeg) throw new Error('image-encode-failed')
    return new File([jpeg], `proof_photo_${Date.now()}.jpg`, { type: 'image/jpeg' })
  } finally {
    URL.revokeObjectURL(image.src)
  }
}
