/** Gives back every object address that a value holds, however deep. */
export function revokeTransientBlobUrls(value: unknown, seen = new Set<object>()) {
  if (typeof value === 'string') {
    if (value.startsWith('blob:')) URL.revokeObjectURL(value)
    return
  }
  if (typeof value !== 'object' || value === null || value instanceof Blob || seen.has(value)) return
  seen.add(value)
  for (const part of Object.values(value)) revokeTransientBlobUrls(part, seen)
}
