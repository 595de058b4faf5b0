/*
 * Checks the arithmetic of the picture preview with plain numbers and no document. Shifts count in
 * pixels from the middle of the stage.
 */
import { expect, test } from 'vitest'
import { fitInside, fitted, keepInside, pinch, toggleZoom } from './picture-zoom'

const stage = { width: 400, height: 800 }
const picture = fitInside({ width: 1200, height: 900 }, stage)

test('a picture fits, is never enlarged, and cannot be pushed past its edges', () => {
  expect(picture).toEqual({ width: 400, height: 300 })
  expect(fitInside({ width: 40, height: 30 }, stage)).toEqual({ width: 40, height: 30 })
  // At scale 2 the picture is 800 by 600. It is 400 wider than the stage, so it may shift by 200;
  // it is lower than the stage, so `y` stays at zero.
  expect(keepInside({ scale: 2, x: 900, y: -900 }, picture, stage)).toEqual({ scale: 2, x: 200, y: -0 })
})

test('what lies below the fingers stays there', () => {
  const hold = { middle: { x: 50, y: 20 }, distance: 100, zoom: fitted }
  const zoom = pinch(hold, { middle: { x: 60, y: 20 }, distance: 200 })
  expect(zoom).toEqual({ scale: 2, x: -40, y: -20 }) // the point 50 from the centre now lies 100 from it
  // The distances ask for 90 and 0 times the size; the limits make that 5 and 1.
  expect(pinch(hold, { middle: hold.middle, distance: 9000 }).scale).toBe(5)
  expect(pinch(hold, { middle: hold.middle, distance: 0 }).scale).toBe(1)
  const closer = toggleZoom(fitted, { x: 80, y: 0 })
  expect(80 * closer.scale + closer.x).toBe(80)
  expect(toggleZoom(closer, { x: 80, y: 0 })).toEqual(fitted)
})
