/**
 * Several files in one, so that a phone asks once: the length of a JSON list of names and places, the list, and
 * then the files one after another.
 */
export function packFiles(files: Record<string, Uint8Array>) {
  let offset = 0
  const entries = Object.entries(files).map(([name, { length }]) => {
    const entry = { name, offset, length }
    offset += length
    return entry
  })
  const list = Buffer.from(JSON.stringify(entries))
  const head = Buffer.alloc(4)
  head.writeUInt32LE(list.length)
  return Buffer.concat([head, list, ...Object.values(files)])
}
