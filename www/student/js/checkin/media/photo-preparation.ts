import { keepCameraFacts } from './camera-facts'

const startOfImage = 0xd8
const endOfImage = 0xd9
const startOfScan = 0xda
const app0 = 0xe0
const app1 = 0xe1
const app2 = 0xe2
const app13 = 0xed

/** The same photo with the type that its first bytes tell; unknown ones stay as they are. */
export async function correctPhotoMime(file: Blob): Promise<Blob> {
  const head = new Uint8Array(await file.slice(0, 12).arrayBuffer())
  const begins = (...bytes: number[]) => bytes.every((byte, index) => head[index] === byte)
  const type = begins(0xff, 0xd8, 0xff) ? 'image/jpeg' : begins(...pngSignature) ? 'image/png' : null
  return type && type !== file.type.toLowerCase() ? new Blob([file], { type }) : file
}

/**
 * A JPEG with the same picture, bit for bit, and only the facts of the camera beside it. Phones append further
 * pictures or a film with metadata of their own: everything after the first picture stays behind.
 */
export async function prepareJpegEvidence(file: Blob): Promise<Blob> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (bytes[0] !== 0xff || bytes[1] !== startOfImage) throw new Error('invalid-jpeg')

  const kept: Uint8Array[] = []
  let facts: Uint8Array | null = null
  let at = 2
  while (at < bytes.length) {
    if (bytes[at] !== 0xff) throw new Error('invalid-jpeg-marker')
    const marker = bytes[at + 1]!
    if (marker === 0xff) {
      at += 1 // markers may be padded
      continue
    }
    if (marker === endOfImage) {
      kept.push(bytes.subarray(at, at + 2))
      break
    }
    const end = at + 2 + ((bytes[at + 2]! << 8) | bytes[at + 3]!)
    if (!(end >= at + 4 && end <= bytes.length)) throw new Error('invalid-jpeg-segment')
    const segment = bytes.subarray(at, end)
    if (marker === app1 && named(segment, 'Exif\0\0')) facts ??= keepCameraFacts(segment.subarray(10))
    if (!isPrivate(marker, segment)) kept.push(segment)
    at = end
    if (marker !== startOfScan) continue
    const scanEnd = endOfScan(bytes, at)
    kept.push(bytes.subarray(at, scanEnd))
    at = scanEnd
  }

  if (facts) {
    const segment = new Uint8Array(facts.length + 10)
    segment.set([0xff, app1, (facts.length + 8) >> 8, (facts.length + 8) & 255])
    segment.set(new TextEncoder().encode('Exif\0\0'), 4)
    segment.set(facts, 10)
    // A JFIF header has to stay first.
    kept.splice(kept[0]?.[1] === app0 ? 1 : 0, 0, segment)
  }
  return new Blob([bytes.subarray(0, 2), ...kept] as BlobPart[], { type: 'image/jpeg' })
}

const pngSignature = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]

/** A PNG without the parts that hold EXIF data, XMP and notes; one that has none is the same file. */
export async function preparePngEvidence(file: Blob): Promise<Blob> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (pngSignature.some((byte, index) => bytes[index] !== byte)) throw new Error('invalid-png')
  const view = new DataView(bytes.buffer)
  const kept: Uint8Array[] = []
  let from = 0
  let at = pngSignature.length
  while (at + 12 <= bytes.length) {
    const type = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    const end = at + 12 + view.getUint32(at)
    if (['eXIf', 'iTXt', 'tEXt', 'zTXt'].includes(type)) {
      kept.push(bytes.subarray(from, at))
      from = end
    }
    at = end
  }
  if (from === 0) return file
  return new Blob([...kept, bytes.subarray(from)] as BlobPart[], { type: file.type })
}

/** EXIF, XMP, editors' blocks, and the list of the appended pictures. */
const isPrivate = (marker: number, segment: Uint8Array) =>
  marker === app1 || marker === app13 || (marker === app2 && named(segment, 'MPF\0'))

const named = (segment: Uint8Array, name: string) =>
  [...name].every((letter, index) => segment[4 + index] === letter.charCodeAt(0))

/** Where the next marker stands after a scan; stuffed bytes and restart marks belong to the scan. */
function endOfScan(bytes: Uint8Array, from: number) {
  let at = bytes.indexOf(0xff, from)
  while (at >= 0 && at + 1 < bytes.length) {
    const next = bytes[at + 1]!
    if (next !== 0 && next !== 0xff && !(next >= 0xd0 && next <= 0xd7)) return at
    at = bytes.indexOf(0xff, at + (next === 0xff ? 1 : 2))
  }
  return bytes.length
}
