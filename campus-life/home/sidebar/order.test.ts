/*
 * Checks that a moved entry takes its target's place in both directions, and that scrolling speeds
 * up towards the edges.
 */
import { expect, test } from 'vitest'
import { edgeScroll, reorderSidebarIds } from './order'

test.each([
  ['d', 'b', 'adbce'],
  ['b', 'd', 'acdbe'],
  ['a', 'b', 'bacde'],
  ['a', 'x', 'abcde'],
])('%s moved onto %s gives %s', (moved, target, expected) => {
  expect(reorderSidebarIds([...'abcde'], moved, target).join('')).toBe(expected)
})

// The edge zone is 58 deep: y = 28 gives (58 - 28) / 3 = 10 upwards, while -2 gives 20, capped at
// 15.
test('a list scrolls faster the nearer the edge', () => {
  const box = { top: 0, bottom: 600 }
  expect([28, -2, 300, 572, 640].map((y) => edgeScroll(y, box))).toEqual([-10, -15, 0, 10, 15])
})
