import { fileURLToPath } from 'node:url'
import sharp, { type OutputInfo } from 'sharp'

export type Format = 'avif' | 'jpg' | 'png' | 'webp'

export const drawingPath = (id: string) => fileURLToPath(new URL(`./drawings/${id}.svg`, import.meta.url))

const pixels = new Map<string, Promise<{ data: Buffer; info: OutputInfo }>>()

/** Lakes take seconds to draw, so each drawing is drawn once, at its full size, and every file comes from that. */
function draw(id: string) {
  const known = pixels.get(id)
  if (known) return known
  const drawn = sharp(drawingPath(id), { unlimited: true }).raw().toBuffer({ resolveWithObject: true })
  pixels.set(id, drawn)
  return drawn
}

/** A width, or width and height where readers state a height that differs by a pixel from the drawing's own. */
export type Size = number | [width: number, height: number]

export async function render(id: string, size: Size, format: Format) {
  const { data, info } = await draw(id)
  const { channels } = info
  const [width, height] =
    typeof size === 'number' ? [size, Math.round((size * info.height) / info.width)] : size
  const picture = sharp(data, { raw: { width: info.width, height: info.height, channels } }).resize(
    width,
    height,
    { fit: 'fill' },
  )
  const encoded = {
    avif: () => picture.removeAlpha().avif({ quality: 60, effort: 4 }),
    jpg: () => picture.removeAlpha().jpeg({ quality: 80, mozjpeg: true }),
    png: () => picture.png({ compressionLevel: 9, palette: true }),
    webp: () => picture.webp({ quality: 82, effort: 5, smartSubsample: true }),
  }[format]()
  return { width, height, bytes: await encoded.toBuffer() }
}
