// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { compressCommunityImage } from './compress-image'

const drawn: [width: number, height: number, quality: number][] = []
const close = vi.fn()
/**
 * The length of each encoded image, which lets a test decide whether a try counts as too heavy.
 */
let length = 0

beforeEach(() => {
  drawn.length = 0
  close.mockClear()
  vi.stubGlobal('createImageBitmap', async () => ({ width: 4000, height: 3000, close }))
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({
    fillRect() {},
    drawImage() {},
  } as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockImplementation(function (
    this: HTMLCanvasElement,
    _,
    quality,
  ) {
    // Rounded, because taking 0.06 away repeatedly leaves floating-point remainders.
    drawn.push([this.width, this.height, Number(quality!.toFixed(2))])
    return 'x'.repeat(length)
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

const photo = new Blob(['x'], { type: 'image/png' })

test('a photo becomes 800 px wide, and smaller only while it is too heavy', async () => {
  // Exactly the limit still passes, so one try is enough.
  length = 240_000
  await compressCommunityImage(photo)
  expect(drawn).toEqual([[800, 600, 0.66]])
  length = 240_001
  // One character more fails all four tries, and the last image is returned although it is still
  // too long.
  expect(await compressCommunityImage(photo)).toHaveLength(length)
  // The bound shrinks by a fifth each time: 512 × 0.8 = 409.6, rounded to 410, which makes the
  // height 307.5, rounded to 308.
  expect(drawn.slice(1)).toEqual([
    [800, 600, 0.66],
    [640, 480, 0.6],
    [512, 384, 0.54],
    [410, 308, 0.48],
  ])
  // Once for each of the two calls, whether or not the image became light enough.
  expect(close).toHaveBeenCalledTimes(2)
})

test('anything else is refused before it is read', async () => {
  await expect(compressCommunityImage(new Blob(['x'], { type: 'application/pdf' }))).rejects.toThrow(
    '只能添加图片文件',
  )
  // The type is checked before a bitmap exists, so there is nothing to close.
  expect(close).not.toHaveBeenCalled()
})
