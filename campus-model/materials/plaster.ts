/*
 * Fills every pixel from several noise fields, then scatters small spots that alter what is
 * already there. Because spots multiply the colour and lower the height instead of replacing them,
 * the base must be complete before the first one, and overlapping spots add up. Base and spots
 * draw from the same random sequence.
 */
import { chance } from '../plan/chance'
import { hills, landscape } from './noise'
import { emptySurface, pixelAt, setColour, surfaceSize } from './surface'

/** Pale stone under a thin coat: soft clouds of tone, sandy grain, here and there a pore. One metre across. */
export function plaster() {
  const surface = emptySurface()
  const next = chance('plaster')
  const clouds = landscape('plaster clouds', 9, 4)
  const warmth = landscape('plaster warmth', 11, 3)
  const trowel = landscape('plaster trowel', 5, 3)
  // Far more cells down than across, which stretches the hills into flat, lying strokes.
  const strokes = hills('plaster strokes', 9, 46)
  const grain = landscape('plaster grain', 128, 2)

  for (let y = 0; y < surfaceSize; y++) {
    for (let x = 0; x < surfaceSize; x++) {
      const u = x / surfaceSize
      const v = y / surfaceSize
      const pixel = y * surfaceSize + x
      const drift = trowel(u, v)
      // The slow trowel field shifts the strokes up and down, so they waver instead of running
      // straight.
      const stroke = strokes(u, v + drift * 0.05)
      const sand = grain(u, v)
      // Raises red and lowers blue together, or the reverse, so the tone drifts between warm and
      // cool.
      const warm = warmth(u, v) * 0.02
      const light = 1 + clouds(u, v) * 0.24 + stroke * 0.025 + sand * 0.3 + (next() - 0.5) * 0.14
      setColour(surface, pixel, [1 + warm, 1, 1 - warm * 1.6], light)
      surface.height[pixel] = drift * 7 + stroke * 0.7 + sand * 1.7
      // Swapping the axes gives clouds that do not coincide with those in the colour.
      surface.roughness[pixel] = 0.75 + clouds(v, u) * 0.12 + sand * 0.1
    }
  }

  /** Changes the tone of a small spot and presses it in. */
  function spot(radius: number, tone: number, depth: number) {
    const [x, y] = [next() * surfaceSize, next() * surfaceSize]
    const flat = 0.55 + next() * 0.45
    const reach = Math.ceil(radius)
    for (let dy = -reach; dy <= reach; dy++) {
      for (let dx = -reach; dx <= reach; dx++) {
        // Falls from 1 in the middle to 0 at the rim; dividing by a number below 1 squeezes the
        // spot from top to bottom.
        const inside = 1 - Math.hypot(dx, dy / flat) / radius
        if (inside <= 0) continue
        const pixel = pixelAt(x + dx, y + dy)
        const shade = 1 + tone * Math.min(1, inside * 1.8)
        for (let channel = 0; channel < 3; channel++) surface.colour[pixel * 3 + channel]! *= shade
        surface.height[pixel]! -= inside * depth
      }
    }
  }
  // Flecks lighten or darken, from about -0.39 to 0.31, and leave the height alone.
  for (let fleck = 0; fleck < 15000; fleck++) spot(1 + next() ** 3 * 4.5, (next() - 0.55) * 0.7, 0)
  for (let pore = 0; pore < 900; pore++) {
    const radius = 0.8 + next() ** 3 * 3.4
    // Depth grows with size: a pore of radius 4 is pressed in by 2.2 at its middle.
    spot(radius, -0.4, radius * 0.55)
  }
  return surface
}
