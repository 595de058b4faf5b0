/*
 * Checks `poseAt` with two moves of the same properties and a pause between them, for an element
 * whose rest is turned by -7 degrees.
 */
import { expect, test } from 'vitest'
import { linear, type Move, type Pose, poseAt } from './pose'

const rest: Required<Pose> = {
  x: 0,
  y: 0,
  xShare: 0,
  yShare: 0,
  turn: -7,
  scale: 1,
  opacity: 1,
  cut: [0, 0, 0, 0],
  drawn: 1,
}
const arrives: Move = { start: 0.2, length: 0.4, from: { x: -100, turn: -17 }, curve: linear }
/**
 * Without `from`, it starts where `arrives` ended, at x 0 and turn -7, so halfway, at 0.9, it
 * stands at 30 and -5.
 */
const leans: Move = { start: 0.8, length: 0.2, to: { x: 60, turn: -3 }, curve: linear }

test.each([
  { when: 'it waits where it comes from', time: 0, x: -100, turn: -17 },
  { when: 'it is halfway', time: 0.4, x: -50, turn: -12 },
  { when: 'it rests', time: 0.7, x: 0, turn: -7 },
  { when: 'it begins to lean from its rest', time: 0.9, x: 30, turn: -5 },
  { when: 'all is over', time: 1, x: 60, turn: -3 },
])('$when', ({ time, x, turn }) => {
  const pose = poseAt([arrives, leans], rest, time)
  // Shares such as (0.9 - 0.8) / 0.2 are not exact in floating point.
  expect(pose.x).toBeCloseTo(x)
  expect(pose.turn).toBeCloseTo(turn)
})
