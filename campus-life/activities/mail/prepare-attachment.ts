/*
 * Checks a picked file, decodes it, scales it down on a canvas and returns it as a JPEG data URL
 * with the original file name.
 */
import type { MailPicture } from '../../../contracts/school-mail'

const LARGEST = 5 * 2 ** 20
const LONGEST_SIDE = 1200
const MOST_CHARACTERS = 1_500_000

/** Makes a mail's picture small enough for a cover. Its errors carry the text to show. */
export async function prepareAttachment(file: File): Promise<MailPicture> {
  if (!/^image\/(jpeg|png|webp)$/.test(file.type) || file.size > LARGEST) {
    throw new Error('请选择不超过 5 MB 的 JPG、PNG 或 WebP 邮件附件。')
  }
  const bitmap = await createImageBitmap(file).catch(() => {
    throw new Error('图片读取失败')
  })
  try {
    const data = encode(bitmap)
    // Counts the characters of the whole data URL, not the bytes of the picture.
    if (data.length > MOST_CHARACTERS) throw new Error('图片处理后仍过大，请选择较小附件。')
    return { name: file.name, data }
  } finally {
    // Frees the decoded pixels even when encoding fails or the result is too long.
    bitmap.close()
  }
}

function encode(bitmap: ImageBitmap) {
  const canvas = document.createElement('canvas')
  // Capped at 1 so that small pictures aren't enlarged: 2400 by 600 gives 0.5 and a canvas of 1200
  // by 300. For very narrow pictures the sides below are kept from rounding to 0.
  const scale = Math.min(1, LONGEST_SIDE / Math.max(bitmap.width, bitmap.height))
  canvas.width = Math.max(1, Math.round(bitmap.width * scale))
  canvas.height = Math.max(1, Math.round(bitmap.height * scale))
  const surface = canvas.getContext('2d')
  if (!surface) throw new Error('图片读取失败')
  surface.fillStyle = '#fff' // JPEG knows no transparency
  surface.fillRect(0, 0, canvas.width, canvas.height)
  surface.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  return canvas.toDataURL('image/jpeg', 0.8)
}
