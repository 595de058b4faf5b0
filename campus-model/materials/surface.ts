export const surfaceSize = 1024

export type Colour = readonly [red: number, green: number, blue: number]

/** A square of ground or wall that continues into itself on all sides. */
export interface Surface {
  /** Three linear values per pixel. */
  colour: Float32Array
  /** In pixels. */
  height: Float32Array
  /** 0 is a mirror, 1 is chalk. */
  roughness: Float32Array
}

export function emptySurface(): Surface {
  const pixels = surfaceSize ** 2
  return {
    colour: new Float32Array(pixels * 3),
    height: new Float32Array(pixels),
    roughness: new Float32Array(pixels).fill(0.75),
  }
}

/** The pixel at a place that may lie beyond an edge. */
export function pixelAt(x: number, y: number) {
  const wrap = surfaceSize - 1
  return (Math.floor(y) & wrap) * surfaceSize + (Math.floor(x) & wrap)
}

export function setColour(surface: Surface, pixel: number, [red, green, blue]: Colour, light: number) {
  surface.colour[pixel * 3] = red * light
  surface.colour[pixel * 3 + 1] = green * light
  surface.colour[pixel * 3 + 2] = blue * light
}

/** Brings the mean of every colour channel to what the map's shader divides by. */
export function tuneColour({ colour }: Surface, mean: Colour) {
  // Bright spots are cut off at 1, which lowers the mean again; a few rounds settle it.
  for (let round = 0; round < 4; round++) {
    for (let channel = 0; channel < 3; channel++) {
      let sum = 0
      for (let at = channel; at < colour.length; at += 3) sum += colour[at]!
      const factor = (mean[channel]! * surfaceSize ** 2) / sum
      for (let at = channel; at < colour.length; at += 3) colour[at] = Math.min(1, colour[at]! * factor)
    }
  }
}

/**
 * Takes out what is light or dark over more than a hand's breadth. Such clouds would return at every repeat and
 * draw a pattern over a whole lawn; the map adds larger changes of tone by itself.
 */
export function evenOut({ colour }: Surface) {
  const cells = 10
  const sums = new Float64Array(cells ** 2)
  const counts = new Float64Array(cells ** 2)
  const cellOf = (place: number) => Math.floor((place * cells) / surfaceSize)
  for (let pixel = 0; pixel < surfaceSize ** 2; pixel++) {
    const cell = cellOf(Math.floor(pixel / surfaceSize)) * cells + cellOf(pixel % surfaceSize)
    sums[cell]! += colour[pixel * 3 + 1]!
    counts[cell]! += 1
  }
  const light = sums.map((sum, cell) => sum / counts[cell]!)
  const at = (column: number, row: number) =>
    light[((row + cells) % cells) * cells + ((column + cells) % cells)]!

  for (let pixel = 0; pixel < surfaceSize ** 2; pixel++) {
    const x = ((pixel % surfaceSize) * cells) / surfaceSize - 0.5
    const y = (Math.floor(pixel / surfaceSize) * cells) / surfaceSize - 0.5
    const [column, row] = [Math.floor(x), Math.floor(y)]
    const [right, down] = [x - column, y - row]
    const upper = at(column, row) * (1 - right) + at(column + 1, row) * right
    const lower = at(column, row + 1) * (1 - right) + at(column + 1, row + 1) * right
    const around = upper * (1 - down) + lower * down
    for (let channel = 0; channel < 3; channel++) colour[pixel * 3 + channel]! /= around
  }
}
