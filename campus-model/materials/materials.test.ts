/*
 * Checks the written files on disk, so the materials must have been made before it runs. One group
 * of tests opens each pack and compares names, order, format and width of its maps; the other
 * measures whether the desktop pictures join up with themselves when laid side by side.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { projectFolder } from '../write'

const folder = join(projectFolder, 'static/campus-map/data/materials')

const walls = ['white_plaster_02-Diffuse', 'white_plaster_02-nor_gl', 'white_plaster_02-Rough']
const ground = ['asphalt_02', 'grass_ground'].flatMap((id) => [
  `${id}-Diffuse`,
  `${id}-nor_gl`,
  `${id}-Rough`,
])

test.each([
  { pack: 'startup-finishes.bin', maps: [...walls, ...ground], relief: 256 },
  { pack: 'mobile-buildings.bin', maps: walls, relief: 512 },
  { pack: 'mobile-terrain.bin', maps: ground, relief: 512 },
  { pack: 'mobile/finishes.bin', maps: [...walls, ...ground], relief: 512 },
])('$pack holds its maps', async ({ pack, maps, relief }) => {
  const bytes = readFileSync(join(folder, pack))
  // The first four bytes give the length of the list; offsets in the list count from where it
  // ends.
  const start = 4 + bytes.readUInt32LE()
  const entries: { name: string; offset: number; length: number }[] = JSON.parse(
    bytes.toString('utf8', 4, start),
  )

  // Compares order as well as names, so the lists above must follow the order in which the maps
  // are made.
  expect(entries.map(({ name }) => name)).toEqual(maps.map((name) => `${name}.webp`))
  for (const { name, offset, length } of entries) {
    const { format, width } = await sharp(bytes.subarray(start + offset, start + offset + length)).metadata()
    expect({ name, format, width }).toEqual({
      name,
      format: 'webp',
      width: /Diffuse/.test(name) ? 512 : relief,
    })
  }
})

test.each([...walls, ...ground])('%s continues over its edges', async (name) => {
  const { data, info } = await sharp(join(folder, `${name}.jpg`))
    .raw()
    .toBuffer({ resolveWithObject: true })
  const { width, channels } = info
  // Reads the first channel only. The remainder brings a place past the edge back to the start:
  // with a width of 1024, column 1024 is column 0.
  const value = (x: number, y: number) => data[((y % width) * width + (x % width)) * channels]!
  /** How much neighbours differ across a line from top to bottom, or from left to right. */
  const step = (line: number) => {
    let sum = 0
    for (let at = 0; at < width; at++) {
      sum += Math.abs(value(line, at) - value(line + 1, at)) + Math.abs(value(at, line) - value(at, line + 1))
    }
    return sum
  }
  // Blocks of a JPEG end at every eighth pixel, as the picture itself does.
  const within = [127, 255, 383, 511, 639, 767, 895].map(step)
  // The last line is compared with the first across the seam. It may differ by up to 1.6 times the
  // roughest of the seven inner lines, since some grain is normal anywhere.
  expect(step(width - 1)).toBeLessThan(Math.max(...within) * 1.6)
})
