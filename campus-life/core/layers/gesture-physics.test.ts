/*
 * Pins down when a pulled sheet closes, how its pull and speed weaken, and where a thrown panel
 * rests.
 */
import { expect, test } from 'vitest'
import { nearestSnapPoint, releaseVelocity, rubberBand, shouldDismissSheet } from './gesture-physics'

// The distance needed is 22% of the height, kept between 96 and 160 px: a height of 436 gives
// 95.92, so 96 will do, while 440 asks for 96.8.
test.each([
  ['a slow short pull', 20, 0.1, 600, false],
  ['a quick throw', 32, 0.65, 600, true],
  ['a throw that hardly moved', 31, 3, 600, false],
  ['a long pull of a tall sheet', 160, 0, 2000, true],
  ['96 px of a small sheet', 96, 0, 436, true],
  ['96 px of a larger one', 96, 0, 440, false],
])('%s: %s px at %s', (_, distance, velocity, height, dismisses) => {
  expect(shouldDismissSheet(distance, velocity, height)).toBe(dismisses)
})

test('pulls grow weaker with the distance', () => {
  expect([rubberBand(-5), rubberBand(600)]).toEqual([0, 300])
  expect([releaseVelocity(600, 1), releaseVelocity(0, 9)]).toEqual([250, 2400])
})

// Upward speeds are negative: 300 px at -1.5 aims at 300 + 270 = 570, and 454 is nearest.
test('a panel rests at the height it was thrown to', () => {
  const snaps = [249, 454, 732]
  expect(
    [300, 300, 400].map((height, index) => nearestSnapPoint(height, [0, -1.5, 1.5][index]!, snaps)),
  ).toEqual([249, 454, 249])
})
