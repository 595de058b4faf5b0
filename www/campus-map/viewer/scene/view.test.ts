// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { isRoute } from '../host/route-overlay'
import { framingDistance, OBLIQUE } from './framing'

const camera = { fov: 42, aspect: 1, freeWidth: 1, freeHeight: 1 }

test('a wider campus is seen from further away, and panels push the camera back', () => {
  // Two opposite corners of a square, each 10 high.
  const points = (size: number) => [
    { x: 0, y: 0, top: 10 },
    { x: size, y: size, top: 10 },
  ]
  const far = framingDistance(points(1000), [0, 0, 1000, 1000], OBLIQUE, camera)
  expect(far).toBeGreaterThan(framingDistance(points(500), [0, 0, 500, 500], OBLIQUE, camera))
  expect(far).toBeLessThan(
    framingDistance(points(1000), [0, 0, 1000, 1000], OBLIQUE, { ...camera, freeWidth: 0.5 }),
  )
  // With no points there is nothing to frame, and a fixed distance comes back.
  expect(framingDistance([], [0, 0, 1, 1], OBLIQUE, camera)).toBe(100)
})

// Two sound points pass. A single point, a coordinate of 5000, a text in place of a number, 10,001
// points and null are each turned down, the last without throwing.
test.each([
  [
    [
      [0, 0],
      [1, 1],
    ],
    true,
  ],
  [[[0, 0]], false],
  [
    [
      [0, 0],
      [5000, 1],
    ],
    false,
  ],
  [
    [
      [0, 0],
      [1, '1'],
    ],
    false,
  ],
  [Array.from({ length: 10_001 }, () => [0, 0]), false],
  [null, false],
])('a route has between two and ten thousand sound points', (points, expected) => {
  expect(isRoute(points)).toBe(expected)
})
