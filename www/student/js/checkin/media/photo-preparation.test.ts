/*
 * Builds small JPEG and PNG files byte by byte and checks what the preparation keeps, drops and
 * refuses. The helpers produce only the structure of a file, not a picture that could be decoded.
 * Whether a place is left in a photo is decided by carriesLocation from the backend, so the
 * browser's cleaning is measured by the server's own check.
 */
import { expect, test } from 'vitest'
import { carriesLocation } from '../../../../../backends/sports/photo-location'
import { correctPhotoMime, prepareJpegEvidence, preparePngEvidence } from './photo-preparation'

/**
 * The length counts its own two bytes but not the marker: five bytes of content give a length of
 * 7.
 */
const segment = (marker: number, content: number[]) => [
  0xff,
  marker,
  (content.length + 2) >> 8,
  (content.length + 2) & 255,
  ...content,
]
const text = (value: string) => [...value].map((letter) => letter.charCodeAt(0))

/** Big-endian EXIF: make, orientation and, in directories of their own, time of capture, body number and place. */
function exif() {
  // An entry has twelve bytes: two for the tag, two for the type, four for the count and four for
  // the value.
  const entry = (tag: number, type: number, count: number, value: number) => [
    tag >> 8,
    tag & 255,
    0,
    type,
    0,
    0,
    0,
    count,
    0,
    0,
    value >> 8,
    value & 255,
  ]
  const directory = (...entries: number[][]) => [0, entries.length, ...entries.flat(), 0, 0, 0, 0]
  // Offsets count from the letters MM, after the six bytes of the Exif prefix. A directory takes 6
  // bytes besides its entries, so capture is at 62, gps at 92, make at 110 and time at 116.
  const image = 8
  const capture = image + 6 + 4 * 12
  const gps = capture + 6 + 2 * 12
  const make = gps + 6 + 12
  const time = make + 6
  // Written out by hand because a big-endian short stands in the first two bytes of the value
  // field, while entry() fills the last two.
  const orientation = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0]
  return [
    ...text('Exif\0\0MM'),
    ...[0, 42, 0, 0, 0, image],
    ...directory(entry(271, 2, 6, make), orientation, entry(34665, 4, 1, capture), entry(34853, 4, 1, gps)),
    ...directory(entry(36867, 2, 20, time), entry(42033, 2, 4, 0x3939)),
    ...directory(entry(1, 2, 2, 0x4e00)),
    ...text('Solva\0'),
    ...text('2026:11:18 07:10:00\0'),
  ]
}

const start = [0xff, 0xd8]
const end = [0xff, 0xd9]
const jfif = segment(0xe0, text('JFIF\0'))
const colours = segment(0xe2, text('ICC_PROFILE\0'))
/**
 * Holds a stuffed 0xff and a restart marker, neither of which ends the data of a scan.
 */
const scan = [...segment(0xda, [1, 2]), 10, 0xff, 0x00, 20, 0xff, 0xd3, 30]
/** A table between two scans that holds the bytes of an end. */
const table = segment(0xc4, [1, 0xff, 0xd9, 2])

const jpeg = (...parts: number[][]) => new Blob([new Uint8Array(parts.flat())], { type: 'image/jpeg' })
const bytesOf = async (blob: Blob) => [...new Uint8Array(await blob.arrayBuffer())]

test('a photo keeps its picture and its camera, not its place, its edits or what was appended', async () => {
  // A whole second image with a place of its own, behind the end of the first.
  const appended = [...start, ...segment(0xe1, exif()), ...scan, ...end]
  const photo = jpeg(
    start,
    jfif,
    segment(0xe1, exif()),
    segment(0xe1, text('http://ns.adobe.com/xap/1.0/\0GPS')),
    segment(0xe2, text('MPF\0')),
    colours,
    segment(0xed, text('Photoshop 3.0')),
    scan,
    table,
    scan,
    end,
    appended,
  )
  const cleaned = await prepareJpegEvidence(photo)
  const bytes = await bytesOf(cleaned)
  expect(bytes.slice(0, 2 + jfif.length)).toEqual([...start, ...jfif])
  // Read from the back, this shows that the segments around the colours are gone and that nothing
  // follows the first end.
  expect(bytes.slice(-(colours.length + 2 * scan.length + table.length + 2))).toEqual(
    [colours, scan, table, scan, end].flat(),
  )
  const words = Buffer.from(bytes).toString('latin1')
  expect(words).toContain('Solva')
  expect(words).toContain('2026:11:18 07:10:00')
  expect(words).not.toMatch(/adobe|Photoshop|MPF/)
  // Proves that the check finds the place in the original, without which the false below would say
  // little.
  expect(carriesLocation(Buffer.from(await bytesOf(photo)))).toBe(true)
  expect(carriesLocation(Buffer.from(bytes))).toBe(false)
  // Cleaning a cleaned photo must change nothing more.
  expect(await bytesOf(await prepareJpegEvidence(cleaned))).toEqual(bytes)
})

test('a photo without anything to hide stays the same to the byte', async () => {
  const photo = jpeg(start, jfif, colours, scan, end)
  expect(await bytesOf(await prepareJpegEvidence(photo))).toEqual(await bytesOf(photo))
})

// In order: bytes of another format, a byte other than 0xff where a marker has to begin, a segment
// that claims 40 bytes and has fewer, and a length below the two bytes that it takes up itself.
test.each([
  ['invalid-jpeg', [0x89, 0x50, 0x4e, 0x47]],
  ['invalid-jpeg-marker', [...start, 1, 2]],
  ['invalid-jpeg-segment', [...start, 0xff, 0xe0, 0, 40, 1]],
  ['invalid-jpeg-segment', [...start, 0xff, 0xe0, 0, 1]],
])('%s', async (message, bytes) => {
  await expect(prepareJpegEvidence(jpeg(bytes))).rejects.toThrow(message)
})

test('a photo gets the type that its bytes tell', async () => {
  const named = new Blob([new Uint8Array([...start, 0xff])], { type: 'image/png' })
  expect((await correctPhotoMime(named)).type).toBe('image/jpeg')
  const animation = new Blob(['GIF89a'], { type: 'image/gif' })
  // Not just equal but the same object: a type that needs no correction causes no copy.
  expect(await correctPhotoMime(animation)).toBe(animation)
})

test('a PNG leaves its EXIF data and notes behind; one without any stays the same file', async () => {
  const signature = [0x89, ...text('PNG'), 0x0d, 0x0a, 0x1a, 0x0a]
  // The length counts only the content. The last four bytes take the place of the checksum and are
  // expected to come through unchanged.
  const chunk = (type: string, ...content: number[]) => [
    ...[0, 0, 0, content.length, ...text(type), ...content],
    ...[1, 2, 3, 4],
  ]
  const [header, place, note] = [chunk('IHDR', 1, 2), chunk('eXIf', 9, 9), chunk('iTXt', 8)]
  const [picture, ending] = [chunk('IDAT', 5, 6, 7), chunk('IEND')]
  // Used here only to join the bytes; the blobs are labelled image/jpeg although they hold a PNG.
  const clean = jpeg(signature, header, picture, ending)
  const telling = jpeg(signature, header, place, picture, note, ending)
  expect(await preparePngEvidence(clean)).toBe(clean)
  expect(await bytesOf(await preparePngEvidence(telling))).toEqual(await bytesOf(clean))
})
