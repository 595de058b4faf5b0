/*
 * Checks how packed textures are read and refused, how a preloaded download changes hands, and
 * which devices get small textures. The packs are built byte by byte, so that a case can break one
 * rule at a time.
 */
import { expect, test, vi } from 'vitest'
import { isMobileTextureProfile } from './device'
import { preloadTexturePack, takePack, unpackTexturePack } from './pack'

/**
 * The length in the first four bytes is little-endian, as the reader expects; headerLength lets it
 * disagree with the header that follows.
 */
function pack(header: unknown, payload = [1, 2, 3, 4], headerLength?: number) {
  const text = new TextEncoder().encode(typeof header === 'string' ? header : JSON.stringify(header))
  const bytes = new Uint8Array(4 + text.length + payload.length)
  new DataView(bytes.buffer).setUint32(0, headerLength ?? text.length, true)
  bytes.set(text, 4)
  bytes.set(payload, 4 + text.length)
  return bytes.buffer
}
/**
 * Offsets count from the end of the header: 1 + 3 reaches exactly the end of the four payload
 * bytes, so a length of 4 is already too much.
 */
const entry = { name: 'grass_ground-Rough.webp', offset: 1, length: 3 }

test('images are found by their names, up to the last byte', () => {
  expect([...unpackTexturePack(pack([entry]))[entry.name]!]).toEqual([2, 3, 4])
})

test.each([
  ['too short', new ArrayBuffer(3), 'Truncated texture pack'],
  ['an endless header', pack([], [], 8193), 'Invalid texture pack header'],
  ['a header beyond the file', pack([], [], 100), 'Invalid texture pack header'],
  ['another kind of image', pack([{ ...entry, name: 'grass-Rough.png' }]), 'Invalid texture pack entry'],
  ['a path', pack([{ ...entry, name: '../a-Rough.webp' }]), 'Invalid texture pack entry'],
  ['a name twice', pack([entry, entry]), 'Invalid texture pack entry'],
  ['half a byte', pack([{ ...entry, offset: 1.5 }]), 'Invalid texture pack entry'],
  ['nothing', pack([{ ...entry, length: 0 }]), 'Invalid texture pack entry'],
  ['one byte too many', pack([{ ...entry, length: 4 }]), 'Invalid texture pack entry'],
])('%s is refused', (_, bytes, message) => expect(() => unpackTexturePack(bytes)).toThrow(message))

test('a download that waits is taken over once', async () => {
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('pack'))
  preloadTexturePack('/a.bin')
  preloadTexturePack('/b.bin')
  expect(fetched).toHaveBeenCalledTimes(1)
  expect((await takePack('/a.bin', 'low').bytes).byteLength).toBe(4)
  expect(fetched).toHaveBeenCalledTimes(1)
  // The first take emptied the waiting place, so the same address now costs a second request.
  takePack('/a.bin', 'low')
  expect(fetched).toHaveBeenCalledTimes(2)
})

// The limits are inclusive: a shorter side of 600 or a width of 760 is already small. A height or
// memory of 0 counts as unknown, not as tiny.
test.each([
  [{ width: 1280, height: 800 }, false],
  [{ width: 1280, height: 600 }, true],
  [{ width: 760, height: 1000 }, true],
  [{ width: 1280, height: 0 }, false],
  [{ width: 1280, height: 800, coarse: true }, true],
  [{ width: 1280, height: 800, memory: 4 }, true],
  [{ width: 1280, height: 800, memory: 0 }, false],
  [{ width: 1280, height: 800, saveData: true }, true],
])('small textures for %o: %s', (device, expected) => {
  expect(isMobileTextureProfile({ coarse: false, memory: 8, saveData: false, ...device })).toBe(expected)
})
