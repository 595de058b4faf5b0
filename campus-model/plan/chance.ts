/** The same text gives the same number everywhere: 32 bits by FNV-1a, stirred once more. */
function numberOf(text: string) {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  }
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d)
  hash = Math.imul(hash ^ (hash >>> 12), 0x297a2d39)
  return (hash ^ (hash >>> 15)) >>> 0
}

/** A stream of numbers from 0 to 1 that a name starts, so one part of the campus never changes another. */
export function chance(name: string) {
  let state = numberOf(name)
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let value = Math.imul(state ^ (state >>> 15), 1 | state)
    value = (value + Math.imul(value ^ (value >>> 7), 61 | value)) ^ value
    return ((value ^ (value >>> 14)) >>> 0) / 4294967296
  }
}

/** Ten digits that no public map has reached. */
export const recordNumber = (key: string) => `9${String(numberOf(key) % 1e9).padStart(9, '0')}`
