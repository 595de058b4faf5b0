/** Bytes per value of each EXIF type, from 1 on. */
const typeSizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8]
const exifPointer = 34665
const long = 4

/** Size, camera, orientation, resolution and time of the picture. */
const imageTags = [256, 257, 271, 272, 274, 282, 283, 296, 306]
/** Exposure, aperture, sensitivity, time of capture, focal length, size. */
const captureTags = [33434, 33437, 34855, 36867, 36868, 37386, 40962, 40963]

interface Entry {
  tag: number
  type: number
  count: number
  value: Uint8Array
}

/**
 * The EXIF data that may leave the device: how a photo was taken, never where, by whom or with what edits.
 * Values are copied as they are. Null when nothing is left; damaged data throws.
 */
export function keepCameraFacts(tiff: Uint8Array): Uint8Array | null {
  // TIFF data begins with II for little-endian numbers. The output keeps this order, since values
  // are copied without swapping their bytes.
  const little = tiff[0] === 0x49
  const view = new DataView(tiff.buffer, tiff.byteOffset, tiff.byteLength)

  const readDirectory = (at: number): Entry[] =>
    Array.from({ length: view.getUint16(at, little) }, (_, index) => {
      const start = at + 2 + index * 12
      const type = view.getUint16(start + 2, little)
      const count = view.getUint32(start + 4, little)
      // An unknown type gets size 0 and so an empty value; keep() drops it later.
      const size = (typeSizes[type] ?? 0) * count
      // Up to four bytes sit in the entry itself; for longer values it holds their offset from the
      // start of the TIFF data.
      const from = size > 4 ? view.getUint32(start + 8, little) : start + 8
      return { tag: view.getUint16(start, little), type, count, value: tiff.subarray(from, from + size) }
    })

  const image = readDirectory(view.getUint32(4, little))
  const pointer = image.find(({ tag }) => tag === exifPointer)
  // The pointer's value is a view into the whole file. Without slice(), its buffer would be read
  // from the file's start.
  const capture = pointer
    ? readDirectory(new DataView(pointer.value.slice().buffer).getUint32(0, little))
    : []
  const keep = (entries: Entry[], tags: number[]) =>
    entries.filter(({ tag, type, count, value }) => {
      if (!tags.includes(tag) || !typeSizes[type]) return false
      // subarray() cuts off silently at the end of the data, so a short value reveals an offset or
      // count that points outside.
      if (value.length !== typeSizes[type]! * count) throw new Error('invalid-exif')
      return true
    })
  return writeTiff(keep(image, imageTags), keep(capture, captureTags), little)
}

function writeTiff(image: Entry[], capture: Entry[], little: boolean): Uint8Array | null {
  if (image.length + capture.length === 0) return null
  // A count, twelve bytes per entry, and four closing bytes that stay zero: no further directory
  // follows.
  const directorySize = (entries: number) => 2 + entries * 12 + 4
  // With two image entries and one capture entry: 8 + (2 + 3 × 12 + 4) = 50, and values start at
  // 50 + 18 = 68.
  const captureAt = 8 + directorySize(image.length + (capture.length ? 1 : 0))
  const valuesAt = captureAt + (capture.length ? directorySize(capture.length) : 0)
  const outside = [...image, ...capture].filter(({ value }) => value.length > 4)
  // Odd lengths are padded to even ones, exactly as free advances below; otherwise values would
  // overrun the array.
  const total = outside.reduce((end, { value }) => end + value.length + (value.length % 2), valuesAt)

  const tiff = new Uint8Array(total)
  const view = new DataView(tiff.buffer)
  tiff.set(little ? [0x49, 0x49] : [0x4d, 0x4d])
  view.setUint16(2, 42, little)
  view.setUint32(4, 8, little)
  let free = valuesAt

  const writeDirectory = (at: number, entries: Entry[]) => {
    view.setUint16(at, entries.length, little)
    for (const [index, { tag, type, count, value }] of entries.entries()) {
      const start = at + 2 + index * 12
      view.setUint16(start, tag, little)
      view.setUint16(start + 2, type, little)
      view.setUint32(start + 4, count, little)
      if (value.length <= 4) {
        tiff.set(value, start + 8)
        continue
      }
      view.setUint32(start + 8, free, little)
      tiff.set(value, free)
      free += value.length + (value.length % 2)
    }
  }

  if (capture.length === 0) writeDirectory(8, image)
  else {
    const pointer = new Uint8Array(4)
    new DataView(pointer.buffer).setUint32(0, captureAt, little)
    // The pointer goes last because TIFF wants ascending tags, and 34665 is above all of
    // imageTags.
    writeDirectory(8, [...image, { tag: exifPointer, type: long, count: 1, value: pointer }])
    writeDirectory(captureAt, capture)
  }
  return tiff
}
