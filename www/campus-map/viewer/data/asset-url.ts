import { hashedCopies } from 'virtual:hashed-copies'

/** Where a static file is fetched from: its hashed copy, which browsers may keep for good. */
export function assetUrl(path: string) {
  const address = hashedCopies[path] ?? path
  const probe = new URLSearchParams(location.search).get('startupProbe')
  return probe && /^[a-z0-9-]{1,40}$/.test(probe) ? `${address}?startupProbe=${probe}` : address
}
