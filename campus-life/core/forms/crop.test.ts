/*
 * Checks the arithmetic of cropping, from the part that is cut out to how far a drag shifts it,
 * and which picture a stored cover leads to.
 */
import { expect, test } from 'vitest'
import { resolveCoverImage } from './cover-presets'
import { cropRect, movedBy } from './crop-rect'

test.each([
  ['a wide picture fills the height', [4000, 1000, 3.2, 1, 0.5, 0.5], [400, 0, 3200, 1000]],
  ['a tall one the width', [1000, 4000, 1, 1, 0.5, 0], [0, 0, 1000, 1000]],
  ['zoom shrinks the part', [1000, 1000, 1, 2, 1, 1], [500, 500, 500, 500]],
])('%s', (_, [width, height, aspect, zoom, x, y], [sx, sy, sw, sh]) => {
  expect(cropRect(width!, height!, aspect!, zoom!, x!, y!)).toEqual({ sx, sy, sw, sh })
})

test('the picture follows the pointer until its edge, and stays where it can’t move', () => {
  // The picture is shown 600 px wide in a box of 300, so it has 300 px to move, and 30 of them are
  // 0.1.
  expect(movedBy(0.5, 30, 300, 1000, 500)).toBeCloseTo(0.4)
  expect(movedBy(0.5, 900, 300, 1000, 500)).toBe(0)
  expect(movedBy(0.2, 30, 300, 1000, 1000)).toBe(0.5)
})

test('covers are presets or pictures of a known kind', () => {
  expect(resolveCoverImage('data:image/webp;base64,AA')).toBe('data:image/webp;base64,AA')
  expect(resolveCoverImage('', 'evening')).toContain('evening-campus')
  // None of these is an accepted image or a preset's key, so the default cover is used.
  for (const odd of ['data:image/gif;base64,AA', 'nothing', '']) {
    expect(resolveCoverImage(odd)).toContain('lakeside-pavilion')
  }
})
