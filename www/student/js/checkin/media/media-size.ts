/** In decimal units, so that it matches the count that an upload declares. */
export function formatMediaSize(bytes: number | null | undefined) {
  if (!Number.isFinite(bytes) || bytes! < 0) return '—'
  if (bytes! < 1000) return `${Math.round(bytes!)} B`
  return bytes! < 1e6 ? `${(bytes! / 1000).toFixed(1)} KB` : `${(bytes! / 1e6).toFixed(1)} MB`
}
