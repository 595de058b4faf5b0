/** Whether a JPEG tells where it was taken: an EXIF block whose first directory points to a GPS directory. */
export function carriesLocation(bytes: Buffer): boolean {
  const start = bytes.subarray(0, 65_536).indexOf('Exif\0\0', 0, 'latin1')
  if (start < 0 || bytes.readUInt16BE(0) !== 0xffd8) return false
  const tiff = bytes.subarray(start + 6)
  const little = tiff.toString('latin1', 0, 2) === 'II'
  const short = (at: number) => (little ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at))
  const long = (at: number) => (little ? tiff.readUInt32LE(at) : tiff.readUInt32BE(at))
  try {
    const directory = long(4)
    const entries = Array.from({ length: short(directory) }, (_, index) => directory + 2 + index * 12)
    const gps = entries.find((at) => short(at) === 0x8825)
    return gps !== undefined && short(long(gps + 8)) > 0
  } catch {
    return false
  }
}
