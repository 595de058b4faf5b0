const LONGEST_HEADER = 8192
const ENTRY_NAME = /^[a-z0-9_]+-(Diffuse|nor_gl|Rough)\.webp$/

export type TexturePack = Record<string, Uint8Array<ArrayBuffer>>

interface PackEntry {
  name: string
  offset: number
  length: number
}

/** Many images in one file: the length of a header, the header as JSON, then the images. */
export function unpackTexturePack(bytes: ArrayBuffer): TexturePack {
  if (bytes.byteLength < 4) throw new Error('Truncated texture pack')
  const headerLength = new DataView(bytes).getUint32(0, true)
  const start = headerLength + 4
  if (headerLength > LONGEST_HEADER || start > bytes.byteLength) {
    throw new Error('Invalid texture pack header')
  }
  const entries: PackEntry[] = JSON.parse(new TextDecoder().decode(new Uint8Array(bytes, 4, headerLength)))
  const images = new Map<string, Uint8Array<ArrayBuffer>>()
  for (const { name, offset, length } of entries) {
    const isSound =
      ENTRY_NAME.test(name) &&
      !images.has(name) &&
      Number.isInteger(offset) &&
      Number.isInteger(length) &&
      offset >= 0 &&
      length >= 1 &&
      start + offset + length <= bytes.byteLength
    if (!isSound) throw new Error('Invalid texture pack entry')
    images.set(name, new Uint8Array(bytes, start + offset, length))
  }
  return Object.fromEntries(images)
}

const TIME_LIMIT = 20_000

/** The whole file, or a failure; nothing takes longer than the limit. */
function fetchPack(address: string, priority: RequestPriority, handle = new AbortController()) {
  const timer = setTimeout(() => handle.abort(), TIME_LIMIT)
  const bytes = fetch(address, { priority, signal: handle.signal })
    .then((answer) => {
      if (!answer.ok) throw new Error(`Texture HTTP ${answer.status}`)
      return answer.arrayBuffer()
    })
    .finally(() => clearTimeout(timer))
  bytes.catch(() => {}) // nobody may be waiting for it
  return { bytes, handle }
}

type PackFetch = ReturnType<typeof fetchPack>

const waiting = new Map<string, PackFetch>()

/** Starts a download that the pipeline takes over later. One waits at a time. */
export function preloadTexturePack(address: string) {
  if (waiting.size === 0) waiting.set(address, fetchPack(address, 'high'))
}

export function takePack(address: string, priority: RequestPriority) {
  const found = waiting.get(address) ?? fetchPack(address, priority)
  waiting.delete(address)
  return found
}
