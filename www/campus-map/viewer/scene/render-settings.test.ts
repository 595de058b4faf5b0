/*
 * Checks the plain arithmetic of the render settings: clamping, pixel ratio and sample offsets.
 */
import { expect, test } from 'vitest'
import { haltonOffset, LIGHT_PRESETS, normalizeRenderSettings, pixelRatioFor } from './render-settings'

test('stored settings are clamped, and what is no number takes its usual value', () => {
  const settings = normalizeRenderSettings({ elevation: 200, azimuth: 'south', wetness: 0.2, extra: 1 })
  expect(settings).toEqual({ ...LIGHT_PRESETS.day, elevation: 85, wetness: 0.2 })
  expect(normalizeRenderSettings(null)).toEqual(LIGHT_PRESETS.day)
})

// The smallest limit wins. High at 1920 x 1080 affords the root of 5,760,000 / 2,073,600, or
// 1.667; on the small screen the preset's 1.5 decides, and motion lowers it to 1. An inherited
// name such as toString counts as high.
test.each([
  ['high', 1920, 1080, 2, false, 1.667],
  ['balanced', 390, 844, 3, false, 1.5],
  ['balanced', 390, 844, 3, true, 1],
  ['ultra', 1920, 1080, 3, false, 2],
  ['toString', 1920, 1080, 2, false, 1.667],
] as const)('%s at %s x %s', (quality, width, height, ratio, moving, expected) => {
  expect(pixelRatioFor(quality, width, height, ratio, moving)).toBeCloseTo(expected, 3)
})

test('samples spread over the pixel', () => {
  const [first, second, third, fourth] = [0, 1, 2, 3].map((index) => haltonOffset(index))
  expect(first![1]).toBeCloseTo(-0.1667, 4)
  expect(second![0]).toBe(-0.25)
  // Index 2 is counted as 3, which is 10 in base 3; mirrored that is 1/9, less 0.5.
  expect(third![1]).toBeCloseTo(-0.3889, 4)
  expect(fourth![0]).toBe(-0.375)
})
