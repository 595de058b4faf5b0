const MOST_CHARACTERS = 240_000
const TRIES = 4

/** Makes a photo small enough to travel inside a command. Its errors carry the text to show, or leave it to the form. */
export async function compressCommunityImage(file: Blob): Promise<string> {
  if (!file.type.startsWith('image/')) throw new Error('只能添加图片文件')
  const bitmap = await createImageBitmap(file).catch(() => {
    throw new Error() // the browser's own words are English
  })
  try {
    return encode(bitmap)
  } finally {
    bitmap.close()
  }
}

function encode(bitmap: ImageBitmap) {
  const canvas = document.createElement('canvas')
  const surface = canvas.getContext('2d')
  if (!surface) throw new Error('无法处理图片')

  let bound = 800
  let quality = 0.66
  let image = ''
  for (let attempt = 0; attempt < TRIES; attempt += 1) {
    const scale = Math.min(1, bound / Math.max(bitmap.width, bitmap.height))
    canvas.width = Math.max(1, Math.round(bitmap.width * scale))
    canvas.height = Math.max(1, Math.round(bitmap.height * scale))
    surface.fillStyle = '#fff' // JPEG knows no transparency
    surface.fillRect(0, 0, canvas.width, canvas.height)
    surface.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
    image = canvas.toDataURL('image/jpeg', quality)
    if (image.length <= MOST_CHARACTERS) break
    bound = Math.round(bound * 0.8)
    quality = Math.max(0.48, quality - 0.06)
  }
  return image
}
