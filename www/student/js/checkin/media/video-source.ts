import { PROOF_VIDEO_MAX_BYTES } from './proofs'

/** What a video is, by its first bytes; what the browser calls it doesn't count. */
function videoType(head: Uint8Array) {
  const letters = String.fromCharCode(...head.subarray(4, 12))
  if (letters.startsWith('ftyp')) {
    const brand = letters.slice(4)
    if (brand === 'qt  ') return 'video/quicktime'
    return brand.startsWith('3g') ? 'video/3gpp' : 'video/mp4'
  }
  const isMatroska = [0x1a, 0x45, 0xdf, 0xa3].every((byte, index) => head[index] === byte)
  return isMatroska ? 'video/webm' : null
}

/** The same video under its true type. Fails with `size` or `format`; nothing is decoded. */
export async function prepareVideoSource(file: Blob & { name?: string; lastModified?: number }) {
  if (file.size === 0 || file.size > PROOF_VIDEO_MAX_BYTES) throw new Error('size')
  const type = videoType(new Uint8Array(await file.slice(0, 16).arrayBuffer()))
  if (!type) throw new Error('format')
  return new File([file], file.name || 'recording', { type, lastModified: file.lastModified })
}
