/*
 * Pins down the label rules and the view links with worked values, mostly right at their limits.
 * The link tests go both ways, from a view to its text and back, and try what the parser has to
 * refuse.
 */
import { expect, test } from 'vitest'
import { campusOrigin } from '../../../../contracts/campus-plane'
import { labelCap, labelMode, zoomBand } from './label-rules'
import { formatViewLink, parseViewLink } from './view-link'

// The first limit is 1.8. Without a previous band 1.7 lies below it and gives band 1, but coming
// from band 0 it must fall below 0.9 × 1.8 = 1.62, so 1.7 stays and 1.6 changes. Back from band 1
// it takes more than 1.98.
test.each([
  { scale: 1.7, band: 1 },
  { scale: 1.7, previous: 0, band: 0 },
  { scale: 1.6, previous: 0, band: 1 },
  { scale: 2, previous: 1, band: 0 },
  { scale: 0.1, previous: 0, band: 3 },
])('$scale metres a pixel, coming from band $previous, is band $band', ({ scale, previous, band }) => {
  expect(zoomBand(scale, previous)).toBe(band)
})

test('labels speak up as the camera comes near, and a small picture carries fewer', () => {
  expect([0, 1, 2, 3].map((band) => labelMode(2, band))).toEqual(['hidden', 'icon', 'name', 'name'])
  // The large picture is held at the factor 1.35, and 42 × 1.35 = 56.7 rounds to 57. The small one
  // is held at 0.45, and 18.9 rounds to 19.
  expect([labelCap(3, 1920, 1080), labelCap(3, 390, 844)]).toEqual([57, 19])
})

const house = { id: 'way/42' }
const link = (target: string, camera: string, more = '') =>
  parseViewLink(`#campus=all&target=${target}&camera=${camera}${more}`, [house])

test('a view survives its link, rounded to millimetres', () => {
  const view = {
    view: '1' as const,
    target: [1.23456, 0, -0.0004] as [number, number, number],
    position: [10, 20.5, 30] as [number, number, number],
    place: house.id,
  }
  const text = formatViewLink(view)
  // -0.0004 rounds to minus zero, which has to be written as a plain 0.
  expect(text).toBe('#campus=1&target=1.235%2C0%2C0&camera=10%2C20.5%2C30&place=way%2F42')
  expect(parseViewLink(text, [house])).toEqual({ ...view, target: [1.235, 0, 0] })
})

test.each([
  { name: 'as far as the camera goes', target: '0,0,0', camera: '0,6501,0', valid: true },
  { name: 'farther', target: '0,0,0', camera: '0,6501.01,0', valid: false },
  { name: 'level with its target', target: '0,5,0', camera: '50,5,0', valid: false },
  { name: 'above the roofs', target: '0,80.001,0', camera: '0,200,0', valid: false },
  { name: 'of empty numbers', target: ',,', camera: '0,9,0', valid: true },
  { name: 'of no numbers', target: 'a,b,c', camera: '0,9,0', valid: false },
])('a camera $name: $valid', ({ target, camera, valid }) => {
  expect(!!link(target, camera)).toBe(valid)
})

test('a link may name only a place, by number too, or a spot on another map', () => {
  expect(parseViewLink('#poi=42', [house])).toEqual({ place: house.id })
  expect(parseViewLink('#place=way%2F7', [house])).toBeUndefined()
  const { lat, lon } = campusOrigin
  // Zoom 17 puts the distance at 800, hence 0.4 × 800 = 320 and 0.7 × 800 = 560.
  expect(parseViewLink(`#map=17/${lat}/${lon}`, [])).toMatchObject({ position: [320, 560, 560], place: null })
})
