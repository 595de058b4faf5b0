/*
 * Builds a ZIP archive in memory. Each file is deflated and written behind a local header, while
 * its directory record is collected; the directory and the end record follow after the last file.
 * `offset` ties them together, since it tells where each entry, and finally the directory, begins.
 */
import { crc32, deflateRawSync } from 'node:zlib'

const utf8 = 0x0800
const deflated = 8

/** Minutes and days as ZIP archives count them, in UTC+8. */
function dosTime(at: number) {
  const time = new Date(at + 8 * 3_600_000)
  // Seconds are halved to fit five bits: 16:30:10 becomes 32768 + 960 + 5 = 33733.
  const minutes = (time.getUTCHours() << 11) | (time.getUTCMinutes() << 5) | (time.getUTCSeconds() >> 1)
  const day = ((time.getUTCFullYear() - 1980) << 9) | ((time.getUTCMonth() + 1) << 5) | time.getUTCDate()
  return [minutes, day]
}

function numbers(...values: [value: number, bytes: 2 | 4][]) {
  const bytes = Buffer.alloc(values.reduce((sum, [, size]) => sum + size, 0))
  let at = 0
  for (const [value, size] of values) at = bytes.writeUIntLE(value, at, size)
  return bytes
}

/** An archive of files by their names. */
export function zip(files: Record<string, Buffer>, at: number) {
  const [minutes = 0, day = 0] = dosTime(at)
  const entries: Buffer[] = []
  const directory: Buffer[] = []
  let offset = 0

  for (const [path, bytes] of Object.entries(files)) {
    const name = Buffer.from(path)
    const packed = deflateRawSync(bytes)
    // The local header and the directory record share these fields, so they cannot disagree. The
    // checksum is of the unpacked bytes.
    const about = numbers(
      [20, 2],
      [utf8, 2],
      [deflated, 2],
      [minutes, 2],
      [day, 2],
      [crc32(bytes), 4],
      [packed.length, 4],
      [bytes.length, 4],
      [name.length, 2],
      [0, 2],
    )
    const entry = Buffer.concat([numbers([0x04034b50, 4]), about, name, packed])
    const place = numbers([0, 2], [0, 2], [0, 2], [0, 4], [offset, 4])
    entries.push(entry)
    directory.push(numbers([0x02014b50, 4], [20, 2]), about, place, name)
    // Raised only after `place` has used it, because a record points to its entry's start.
    offset += entry.length
  }

  const list = Buffer.concat(directory)
  const count = entries.length
  const end = numbers(
    [0x06054b50, 4],
    [0, 2],
    [0, 2],
    [count, 2],
    [count, 2],
    [list.length, 4],
    [offset, 4],
    [0, 2],
  )
  return Buffer.concat([...entries, list, end])
}
