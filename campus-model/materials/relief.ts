/** Walks a square of pixels; `u` and `v` run from 0 to 1 from the upper left corner. */
export function paintField(size: number, value: (u: number, v: number) => number) {
  const field = new Float32Array(size * size)
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) field[y * size + x] = value((x + 0.5) / size, (y + 0.5) / size)
  }
  return field
}

/** Which way each point of a relief faces, as RGBA with green pointing up. Heights are in pixels. */
export function normalPixels(height: Float32Array, size: number) {
  const pixels = new Uint8Array(size * size * 4)
  for (let y = 0; y < size; y++) {
    const above = ((y + size - 1) % size) * size
    const below = ((y + 1) % size) * size
    for (let x = 0; x < size; x++) {
      const left = (x + size - 1) % size
      const right = (x + 1) % size
      const across = (height[y * size + left]! - height[y * size + right]!) / 2
      const up = (height[below + x]! - height[above + x]!) / 2
      const length = Math.hypot(across, up, 1)
      const at = (y * size + x) * 4
      pixels[at] = Math.round(127.5 + (127.5 * across) / length)
      pixels[at + 1] = Math.round(127.5 + (127.5 * up) / length)
      pixels[at + 2] = Math.round(127.5 + 127.5 / length)
      pixels[at + 3] = 255
    }
  }
  return pixels
}
