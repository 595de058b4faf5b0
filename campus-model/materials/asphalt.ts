/*
 * Lays a grainy grey base over every pixel, then stamps 46000 stones on top of it. A stamp
 * replaces colour, height and roughness, so where stones overlap the later one wins and the base
 * shows only between them. Places past an edge come back on the other side through pixelAt, which
 * lets the square repeat.
 */
import { chance } from '../plan/chance'
import { landscape } from './noise'
import { type Colour, emptySurface, pixelAt, setColour, surfaceSize } from './surface'

const stones: Colour[] = [
  [0.98, 0.97, 0.94],
  [0.8, 0.82, 0.84],
  [1.05, 0.98, 0.86],
  [0.7, 0.72, 0.72],
  [1.3, 1.27, 1.18],
]

/** Stones of all sizes pressed into dark binder, worn pale where wheels and feet pass. Three metres across. */
export function asphalt() {
  const surface = emptySurface()
  const next = chance('asphalt')
  const wear = landscape('asphalt wear', 3, 5)
  const sand = landscape('asphalt sand', 256, 1)

  for (let y = 0; y < surfaceSize; y++) {
    for (let x = 0; x < surfaceSize; x++) {
      const pixel = y * surfaceSize + x
      const grain = sand(x / surfaceSize, y / surfaceSize)
      setColour(surface, pixel, [0.5, 0.5, 0.5], 1 + grain * 0.3)
      surface.height[pixel] = grain * 0.4
      surface.roughness[pixel] = 0.84
    }
  }

  for (let stone = 0; stone < 46000; stone++) {
    const [x, y] = [next() * surfaceSize, next() * surfaceSize]
    // From 1.3 to 5.5 pixels; the power pulls the draws towards small stones.
    const radius = 1.3 + next() ** 2.4 * 4.2
    const turn = next() * Math.PI
    const long = 0.62 + next() * 0.38
    // The power favours the front of the list: a draw of 0.5 becomes 0.33, times 5 is 1.65, so the
    // second colour is taken.
    const kind = stones[Math.floor(next() ** 1.6 * stones.length)]!
    const light = 0.72 + next() * 0.4 + wear(x / surfaceSize, y / surfaceSize) * 0.32
    const polish = 0.62 + next() * 0.2
    const reach = Math.ceil(radius)
    for (let dy = -reach; dy <= reach; dy++) {
      for (let dx = -reach; dx <= reach; dx++) {
        const along = dx * Math.cos(turn) + dy * Math.sin(turn)
        const across = (dy * Math.cos(turn) - dx * Math.sin(turn)) / long
        // Between a circle and a square: crushed stone has corners.
        const edge = 1 - (Math.abs(along) ** 2.6 + Math.abs(across) ** 2.6) ** (1 / 2.6) / radius
        if (edge <= 0) continue
        const pixel = pixelAt(x + dx, y + dy)
        // Full height is reached at an edge of 0.38, which leaves a sloped rim around a level top.
        const rise = Math.min(1, edge * 2.6)
        setColour(surface, pixel, kind, light * (0.72 + 0.28 * rise))
        // The last term tilts the stone along its own direction, so that neighbours catch light
        // differently.
        surface.height[pixel] = 0.5 + rise * 0.9 + along * 0.08
        surface.roughness[pixel] = polish
      }
    }
  }
  return surface
}
