/*
 * Sorts a picked file by its leading bytes and hands back a new File whose type and extension
 * agree with its content. JPEGs go through prepareJpegEvidence; PNG, WebP and PDF keep their
 * bytes; what isn't recognised is drawn on a canvas and encoded as JPEG. Failures come out as
 * errors with a Chinese message, which callers may show as it is.
 */
import { prepareJpegEvidence } from '../checkin/media/photo-preparation'

const MAX_BYTES = 10 * 1024 * 1024
const LONGEST_SIDE = 4096
const JPEG_QUALITY = 0.92

const extensions = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'application/pdf': 'pdf',
  'image/webp': 'webp',
} as const
type MaterialType = keyof typeof extensions

export const isMaterialType = (type: string): type is MaterialType => Object.hasOwn(extensions, type)

/** What a file is by its own first bytes: pickers of phones often call it something else, or nothing. */
export async function materialTypeOf(file: Blob): Promise<MaterialType | null> {
  // The furthest check reads up to byte 12: WEBP begins at 8, behind RIFF and four bytes of size.
  // A shorter file matches less and may end as null.
  const head = new Uint8Array(await file.slice(0, 16).arrayBuffer())
  const letters = String.fromCharCode(...head)
  if (head[0] === 0xff && head[1] === 0xd8) return 'image/jpeg'
  if (head[0] === 0x89 && letters.startsWith('PNG', 1)) return 'image/png'
  if (letters.startsWith('%PDF-')) return 'application/pdf'
  return letters.startsWith('RIFF') && letters.startsWith('WEBP', 8) ? 'image/webp' : null
}

/** The file in a form that the backend takes. A refusal is an error whose message is for the student. */
export async function prepareApplicationFile(file: File): Promise<File> {
  if (file.size < 1 || file.size > MAX_BYTES) throw new Error('材料必须为 10 MB 以内的文件。')
  const type = await materialTypeOf(file)
  // Null means that no signature matched, not that the file is useless: it may be a HEIC photo
  // that this device can decode. What comes back from there is a JPEG, hence the fallback below.
  const content = type === 'image/jpeg' ? await cleaned(file) : type ? file : await converted(file)
  const finalType = type ?? 'image/jpeg'
  // Only the last extension goes: scan.v2.heic becomes scan.v2.jpg, and a bare .heic becomes
  // proof.jpg.
  const name = file.name.replace(/\.[^.]*$/, '') || 'proof'
  return new File([content], `${name}.${extensions[finalType]}`, {
    type: finalType,
    lastModified: file.lastModified,
  })
}

const failed = () => new Error('图片转换失败，请重新选择。')

const cleaned = (file: File) =>
  prepareJpegEvidence(file).catch(() => {
    throw failed()
  })

async function converted(file: File): Promise<Blob> {
  if (!file.type.startsWith('image/') && !/\.(hei[cf]|avif|gif|bmp|tiff?)$/i.test(file.name)) {
    throw new Error('请选择照片或 PDF 材料。')
  }
  const address = URL.createObjectURL(file)
  try {
    const picture = new Image()
    picture.src = address
    await picture.decode().catch(() => {
      throw new Error('此图片格式无法在当前设备转换，请导出为 JPEG、PNG 或 PDF。')
    })
    const { naturalWidth, naturalHeight } = picture
    // Pictures are only made smaller: 8192 × 6144 gets scale 0.5 and becomes 4096 × 3072, while
    // 800 × 600 stays at 1.
    const scale = Math.min(1, LONGEST_SIDE / Math.max(naturalWidth, naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(naturalWidth * scale)
    canvas.height = Math.round(naturalHeight * scale)
    const surface = canvas.getContext('2d')
    if (!surface) throw failed()
    surface.fillStyle = 'white' // a JPEG would show what is transparent as black, words and all
    surface.fillRect(0, 0, canvas.width, canvas.height)
    surface.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const encoded = await new Promise<Blob | null>((resolve) =>
      canvas.toBlob(resolve, 'image/jpeg', JPEG_QUALITY),
    )
    if (!encoded) throw failed()
    return encoded
  } finally {
    URL.revokeObjectURL(address)
  }
}
