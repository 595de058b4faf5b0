/*
 * Pins down the limits of distance, time and drift for a pull.
 */
import { expect, test } from 'vitest'
import { drifts, refreshes } from './pull'

const start = { x: 100, y: 100, at: 1000, atTop: true }

// Each failing case changes one value of a pull that just passes. With 45 px aside, 1.6 * 45 is
// 72, and 72 px down must exceed that, not equal it.
test.each([
  { name: 'a straight pull of 72 px', expected: true },
  { name: 'one that is too short', down: 71, expected: false },
  { name: 'one that takes too long', time: 1801, expected: false },
  { name: 'one that goes sideways', aside: 45, expected: false },
  { name: 'one that began further down the page', atTop: false, expected: false },
])('$name: $expected', ({ down = 72, time = 1800, aside = 0, atTop = true, expected }) => {
  const end = { x: start.x + aside, y: start.y + down }
  expect(refreshes({ ...start, atTop }, end, start.at + time)).toBe(expected)
})

test('the longer a pull is, the more it may drift', () => {
  expect(drifts(start, { x: 113, y: 110 })).toBe(true)
  expect(drifts(start, { x: 113, y: 130 })).toBe(false)
})
