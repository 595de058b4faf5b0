/*
 * Checks type and size of a file, decodes it and redraws it as a JPEG data URL; the bitmap is
 * released whether or not that succeeds.
 */
import { type CertificationProof, PROOF_LIMITS } from '../../../contracts/certifications'

const TYPES = ['image/jpeg', 'image/png', 'image/webp']
const MOST_BYTES = 5 * 2 ** 20
const MOST_PIXELS = 40_000_000

/** Makes a chosen picture small enough to travel with an application. Its errors carry the text to show. */
export async function shrinkProof(file: File): Promise<CertificationProof> {
  if (!TYPES.includes(file.type) || file.size > MOST_BYTES) {
    throw new Error('请选择不超过5MB的JPG、PNG或WebP证明图片。')
  }
  const bitmap = await createImageBitmap(file).catch(() => {
    throw new Error('证明材料读取失败，请重试。')
  })
  try {
    if (bitmap.width * bitmap.height > MOST_PIXELS) throw new Error('图片像素过大，请裁剪后重新上传。')
    return { name: `${file.name.slice(0, 140).replace(/\.[^.]+$/, '')}.jpg`, data: encode(bitmap) }
  } finally {
    bitmap.close()
  }
}

function encode(bitmap: ImageBitmap) {
  const canvas = document.createElement('canvas')
  const surface = canvas.getContext('2d')
  if (!surface) throw new Error('证明材料读取失败，请重试。')
  // Fits the picture within 2000 by 2400 and never enlarges it: 4000 by 3000 gives min(1, 0.5,
  // 0.8) = 0.5, hence 2000 by 1500.
  const scale = Math.min(1, 2000 / bitmap.width, 2400 / bitmap.height)
  canvas.width = Math.max(1, Math.round(bitmap.width * scale))
  canvas.height = Math.max(1, Math.round(bitmap.height * scale))
  surface.fillStyle = '#fff' // JPEG knows no transparency
  surface.fillRect(0, 0, canvas.width, canvas.height)
  surface.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  // The lower quality is tried only when the better one is too long; if both are, the picture is
  // refused.
  for (const quality of [0.88, 0.7]) {
    const data = canvas.toDataURL('image/jpeg', quality)
    if (data.length <= PROOF_LIMITS.dataLength) return data
  }
  throw new Error('图片处理后仍过大，请裁剪后重新上传。')
}
