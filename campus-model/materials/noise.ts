/*
 * Makes repeatable noise: random directions sit on the corners of a grid, and each point blends
 * what its four surrounding corners say. Layers of such noise at doubling fineness are then added
 * up into one richer field.
 */
import { chance } from '../plan/chance'

/**
 * Level at 0 and at 1, so that no creases show where cells meet.
 */
const smooth = (t: number) => t * t * t * (t * (t * 6 - 15) + 10)
const mix = (a: number, b: number, t: number) => a + (b - a) * t

/** Soft hills between -1 and 1 over a square of side 1 that continues into itself, `cells` hills across. */
export function hills(name: string, cells: number, cellsDown = cells) {
  const next = chance(name)
  const slopes = Float64Array.from({ length: cells * cellsDown }, () => next() * Math.PI * 2)
  const slope = (x: number, y: number, dx: number, dy: number) => {
    // The remainder gives the last cell the first one's corners, which closes the pattern. Cell
    // counts must therefore be whole.
    const angle = slopes[(y % cellsDown) * cells + (x % cells)]!
    return Math.cos(angle) * dx + Math.sin(angle) * dy
  }
  return (u: number, v: number) => {
    // Only the fraction counts, so places below 0 or above 1 are allowed.
    const x = (u - Math.floor(u)) * cells
    const y = (v - Math.floor(v)) * cellsDown
    const left = Math.floor(x)
    const top = Math.floor(y)
    const dx = x - left
    const dy = y - top
    const upper = mix(slope(left, top, dx, dy), slope(left + 1, top, dx - 1, dy), smooth(dx))
    const lower = mix(slope(left, top + 1, dx, dy - 1), slope(left + 1, top + 1, dx - 1, dy - 1), smooth(dx))
    return mix(upper, lower, smooth(dy)) * 1.5
  }
}

/** Hills upon hills, each layer twice as fine and half as high. */
export function landscape(name: string, cells: number, layers: number) {
  const all = Array.from({ length: layers }, (_, layer) => hills(`${name} ${layer}`, cells * 2 ** layer))
  // The sum of all layer heights, here to bring the result back to the range of one layer: three
  // layers give 1 + 0.5 + 0.25 = 1.75.
  const total = 2 - 2 ** (1 - layers)
  return (u: number, v: number) =>
    all.reduce((sum, layer, index) => sum + layer(u, v) / 2 ** index, 0) / total
}
