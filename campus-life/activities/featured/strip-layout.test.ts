/*
 * Checks the strip's arithmetic on three cards small enough to work out by hand, and the spring by
 * running it frame by frame for three seconds. Positions have no bounds: the same card comes again
 * every lap, below 0 as well.
 */
import { expect, test } from 'vitest'
import {
  carryOver,
  followSpring,
  layOutStrip,
  nearestIndex,
  snapToCard,
  stepFrom,
  toCard,
} from './strip-layout'

/** Three cards of 100, 50 and 150 px with 10 px between them; a lap is 330 px. */
const strip = layOutStrip([1, 0.5, 1.5], 100, 10)

test('a step moves to the neighbour, around the end of the strip too', () => {
  expect(strip).toMatchObject({ centers: [50, 135, 245], loop: 330 })
  expect(stepFrom(strip, 50, 1)).toBe(135)
  // From the last card on to the first it is 75 + 10 + 50 = 135 px, and 380 is 50 plus a lap.
  expect(stepFrom(strip, 245, 1)).toBe(380)
  expect(stepFrom(strip, 50, -1)).toBe(-85)
  expect(nearestIndex(strip, -85)).toBe(2)
})

test('a card is reached the short way', () => {
  expect(toCard(strip, 50, 2)).toBe(-85)
  expect(snapToCard(strip, 330 + 60)).toBe(380)
})

test('when pictures give the cards their widths, the same card stays in the middle, laps away too', () => {
  const after = layOutStrip([2, 1, 1], 100, 10)
  for (const laps of [0, 3, -2]) {
    const carried = carryOver(strip, after, 135 + laps * strip.loop)
    expect(carried).toBe(after.centers[1]! + laps * after.loop)
  }
})

test('the spring ends where it should at any frame rate, without swinging past', () => {
  for (const rate of [20, 60, 144]) {
    let moving = { position: 0, velocity: 0 }
    let furthest = 0
    for (let frame = 0; frame < rate * 3; frame++) {
      moving = followSpring(moving, 300, 55, 1 / rate)
      furthest = Math.max(furthest, moving.position)
    }
    // Exact equality holds because followSpring jumps to the target once it is near and slow
    // enough.
    expect(moving).toEqual({ position: 300, velocity: 0 })
    expect(furthest).toBeLessThanOrEqual(300)
  }
})
