/*
 * Pins the limits of classifyFeedSwipe on either side; in the last case 60 px aside is less than
 * 1.4 * 50 = 70, so it counts as scrolling.
 */
import { expect, test } from 'vitest'
import { classifyFeedSwipe } from './feed-swipe'

test.each([
  { name: 'short and slow', dx: 30, vx: 300, expected: undefined },
  { name: 'short and quick', dx: 30, vx: 500, expected: 0 },
  { name: 'long and slow, to the left', dx: -40, vx: -50, expected: 1 },
  { name: 'hardly a movement', dx: 17, vx: 900, expected: undefined },
  { name: 'as much down as aside', dx: 60, dy: 50, vx: 500, expected: undefined },
])('$name', ({ dx, dy = 0, vx, expected }) => {
  expect(classifyFeedSwipe(dx, dy, vx)).toBe(expected)
})
