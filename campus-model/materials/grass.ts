/*
 * Covers the square with soil, then draws 74000 blades over it from the lowest to the highest.
 * Each blade is a short walk from root to tip that overwrites what it crosses, so the order of the
 * loop is also the order in which blades lie. Three noise fields steer it: one for soil, one for
 * how well grass grows at a place, one for the direction in which it leans.
 */
import { chance } from '../plan/chance'
import { landscape } from './noise'
import { type Colour, emptySurface, pixelAt, setColour, surfaceSize } from './surface'

const blades: Colour[] = [
  [0.62, 0.92, 0.4],
  [0.74, 1, 0.46],
  [0.52, 0.84, 0.42],
  [0.86, 1.02, 0.52],
  [1.12, 1.04, 0.62],
]

/** A lawn seen from above: blades lie over each other, thin where people cross. Two and a half metres across. */
export function grass() {
  const surface = emptySurface()
  const next = chance('grass')
  const growth = landscape('grass growth', 7, 3)
  const lean = landscape('grass lean', 4, 2)
  const soil = landscape('grass soil', 40, 4)

  for (let y = 0; y < surfaceSize; y++) {
    for (let x = 0; x < surfaceSize; x++) {
      const pixel = y * surfaceSize + x
      const crumb = soil(x / surfaceSize, y / surfaceSize)
      setColour(surface, pixel, [0.52, 0.44, 0.3], 0.62 + crumb * 0.4)
      surface.height[pixel] = crumb * 2
      surface.roughness[pixel] = 0.86
    }
  }

  const count = 74000
  for (let blade = 0; blade < count; blade++) {
    let [x, y] = [next() * surfaceSize, next() * surfaceSize]
    const place = growth(x / surfaceSize, y / surfaceSize)
    // Runs from 0 to almost 1 and makes later blades lighter, higher and easier to leave out. At a
    // growth of -0.5 the limit below nears 0.75 for the last ones; above a third it is negative
    // and none is skipped.
    const layer = blade / count
    // Where the lawn is thin, late blades stay away and the soil shows.
    if (next() < layer * (0.3 - place * 0.9)) continue
    const length = 9 + next() * 20 + place * 9
    const width = 0.9 + next() * 1.1
    let heading = lean(x / surfaceSize, y / surfaceSize) * 5 + (next() - 0.5) * 4.6
    const bend = (next() - 0.5) * 0.09
    // Good growth raises the power and with it the share of the first colours; thin places get
    // more of the last ones.
    const kind = blades[Math.floor(next() ** (1.5 + place) * blades.length)]!
    const light = 0.5 + layer * 0.62 + (next() - 0.5) * 0.22
    for (let step = 0; step < length; step++) {
      const along = step / length
      // Stays wide for long and closes at the tip: halfway along, 0.875 of the width is left.
      const half = width * (1 - along ** 3)
      // Steps shorter than a pixel, so that a slanting blade gets no holes.
      for (let side = -half; side <= half; side += 0.7) {
        const pixel = pixelAt(x - Math.sin(heading) * side, y + Math.cos(heading) * side)
        setColour(surface, pixel, kind, light * (0.7 + 0.42 * along) * (side > 0 ? 1.06 : 0.94))
        surface.height[pixel] = layer * 3.2 + along * 1.6 - Math.abs(side) * 0.5
        surface.roughness[pixel] = 0.7 + 0.08 * along
      }
      // One pixel forward per step, which makes the length above a count of pixels; the changing
      // heading curves the blade.
      x += Math.cos(heading)
      y += Math.sin(heading)
      heading += bend
    }
  }
  return surface
}
