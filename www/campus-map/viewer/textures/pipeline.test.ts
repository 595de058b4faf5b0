/*
 * Runs the texture pipeline against a faked clock, with made-up textures in place of a network and
 * a graphics device. The start helper builds a pipeline and collects each library that is applied,
 * while the shared set of freed names shows what was disposed. The width of a colour map tells
 * which stage is on show: 1 for a plain placeholder, 512 for small, 1024 for large.
 */
import { Texture, type WebGLRenderer } from 'three'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createTexturePipeline } from './pipeline'
import { SCAN_DEFINITIONS, type TextureLibrary, widthOf } from './scan-materials'

/**
 * Shared by all tests, hence cleared before each one. It holds names, so freeing the same texture
 * twice would not show in its size.
 */
const freed = new Set<string>()
const renderer = {
  initTexture() {},
  capabilities: { getMaxAnisotropy: () => 16 },
  info: { memory: {}, render: {}, programs: [] },
} as unknown as WebGLRenderer

/** Images come from the addresses; JPEG maps are 1024 wide, WebP maps 512. */
function start({ mobile = false, delay = 0, fails = (_: string): boolean => false } = {}) {
  const applied: TextureLibrary[] = []
  const texture = (name: string, width: number) => {
    const made = Object.assign(new Texture({ width, height: width }), { name })
    made.addEventListener('dispose', () => freed.add(name))
    return made
  }
  const pipeline = createTexturePipeline({
    definitions: SCAN_DEFINITIONS,
    mobile,
    basePack: '/base.bin',
    detailPack: '/detail.bin',
    assetUrl: (path) => path,
    async loadTexture(address) {
      await new Promise((resolve) => setTimeout(resolve, delay))
      if (fails(address)) throw new Error(`no ${address}`)
      return texture(address.split('/').pop()!, address.endsWith('.jpg') ? 1024 : 512)
    },
    solidTexture: (rgba) => texture(`plain ${rgba}`, 1),
    stage: { dataset: {} } as HTMLElement,
  })
  const callbacks = {
    renderer,
    // Each call gets the whole library, so the last entry is what is shown.
    apply: async (library: TextureLibrary) => void applied.push(library),
    idle: async () => {},
    invalidate() {},
  }
  const widths = () => Object.values(applied.at(-1) ?? {}).map(({ Diffuse }) => widthOf(Diffuse))
  return { pipeline, prepare: () => pipeline.prepare(callbacks), applied, widths }
}

beforeEach(() => {
  freed.clear()
  vi.useFakeTimers()
  // Frames hang on the faked setTimeout, so moving the clock also lets the pipeline pass its waits
  // for a frame.
  vi.stubGlobal('requestAnimationFrame', (next: () => void) => setTimeout(next, 16))
  vi.stubGlobal('fetch', async () => new Response('', { status: 404 })) // packs only save requests
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * The failure is caught before the clock moves, so it comes back as a value and is not reported as
 * unhandled. Without moving the clock the work would never end.
 */
async function settled<Result>(work: Promise<Result>) {
  const outcome = work.catch((failure: Error) => failure)
  await vi.advanceTimersByTimeAsync(5000)
  return outcome
}

test('a desktop starts with small textures and ends with large ones, freeing what it took off', async () => {
  const { pipeline, prepare, applied, widths } = start()
  expect(await settled(prepare())).toBe(true)
  expect(widths()).toEqual([512, 512, 512])
  await settled(pipeline.complete())
  expect(widths()).toEqual([1024, 1024, 1024])
  // One application for the base and one for each of the three sets.
  expect(applied).toHaveLength(4)
  // Three small sets of three maps each; the names below prove that no large one was among them.
  expect(freed.size).toBe(9)
  expect([...freed].every((name) => name.endsWith('.webp'))).toBe(true)
  expect(pipeline.diagnostics.tier).toBe('complete-1024')
})

test('textures that come late are no reason to wait, and are put on first of all later', async () => {
  const { pipeline, prepare, widths } = start({ delay: 1300 })
  const prepared = prepare()
  // Past the 1200 ms that prepare waits, but before the images arrive at 1300.
  await vi.advanceTimersByTimeAsync(1250)
  expect(await prepared).toBe(false)
  expect(widths()).toEqual([])
  await settled(pipeline.complete())
  expect(widths()).toEqual([1024, 1024, 1024])
})

test('a phone dresses its houses first, then the ground, and keeps to small textures', async () => {
  const { pipeline, prepare, widths } = start({ mobile: true })
  expect(await settled(prepare())).toBe(true)
  // Only the buildings have real maps; the two ground sets are still placeholders.
  expect(widths()).toEqual([512, 1, 1])
  expect(pipeline.diagnostics.tier).toBe('buildings-512')
  await settled(pipeline.complete())
  expect(widths()).toEqual([512, 512, 512])
  expect([...freed].every((name) => name.startsWith('plain'))).toBe(true)
  expect(pipeline.diagnostics.tier).toBe('complete-512')
})

test('without the small textures a phone takes the large ones', async () => {
  const { pipeline, prepare, widths } = start({ mobile: true, fails: (address) => address.endsWith('.webp') })
  expect(await settled(prepare())).toBe(false)
  // With no base, complete loads the large maps for all sets, on a phone too.
  await settled(pipeline.complete())
  expect(widths()).toEqual([1024, 1024, 1024])
  expect(pipeline.diagnostics.tier).toBe('complete-1024')
})

test('a map that is missing leaves what is shown in place', async () => {
  const { pipeline, prepare, applied, widths } = start({
    fails: (address) => /asphalt.*Rough.jpg/.test(address),
  })
  await settled(prepare())
  expect(await settled(pipeline.complete())).toBeInstanceOf(Error)
  // The sets are replaced one by one: the first had succeeded, the second failed, and the third
  // was never tried.
  expect(widths()).toEqual([1024, 512, 512])
  const shown = Object.values(applied.at(-1)!).flatMap(({ Diffuse, nor_gl, Rough }) => [
    Diffuse,
    nor_gl,
    Rough,
  ])
  expect(shown.filter(({ name }) => freed.has(name))).toEqual([])
  // This map did arrive, but its set was incomplete, so it had to be freed.
  expect(freed).toContain('asphalt_02-Diffuse.jpg')
})

test('nothing goes on after the page has left', async () => {
  const { pipeline, prepare } = start()
  await settled(prepare())
  pipeline.dispose()
  expect(freed.size).toBe(9)
  // The base was already installed, so complete goes on to load a large set; its maps are refused
  // on arrival.
  expect(String(await settled(pipeline.complete()))).toContain('Viewer disposed')
})
