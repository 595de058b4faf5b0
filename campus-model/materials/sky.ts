/*
 * Computes the light of a whole sky, row by row from straight up to straight down, as linear
 * values that may go far above 1. Each pixel becomes a direction; for that direction clouds are
 * laid over clear sky, the sun's glow is added, and two ridges of hills are drawn in front. The
 * noise repeats, so the ridges meet where the left and right edges join.
 */
import { hills, landscape } from './noise'
import type { Colour } from './surface'

const blend = (a: Colour, b: Colour, t: number): Colour => [
  a[0] + (b[0] - a[0]) * t,
  a[1] + (b[1] - a[1]) * t,
  a[2] + (b[2] - a[2]) * t,
]
/**
 * A soft step from 0 to 1 that stays at its ends outside the range; halfway it gives 0.5.
 */
const between = (from: number, to: number, value: number) => {
  const t = Math.min(1, Math.max(0, (value - from) / (to - from)))
  return t * t * (3 - 2 * t)
}
const degrees = Math.PI / 180

/** The map turns the sky until this place stands where its sun is. */
const sunHeight = 40 * degrees

const blue: Colour = [0.2, 0.46, 0.78]
const haze: Colour = [1.3, 1.42, 1.42]
const cloudShade: Colour = [0.95, 1.0, 1.06]
const cloudLight: Colour = [1.75, 1.73, 1.68]
const sunlight: Colour = [1, 0.9, 0.74]
const farHills: Colour = [0.56, 0.78, 0.88]
const nearHills: Colour = [0.27, 0.4, 0.37]
const meadow: Colour = [0.2, 0.25, 0.17]
/** What lies past the end of the land that the map draws. */
const distance: Colour = [0.44, 0.48, 0.52]

/** High soft clouds with some blue between them, a veiled sun, and hills around the horizon. */
export function sky(width: number) {
  const height = width / 2
  const colour = new Float32Array(width * height * 3)
  const drift = landscape('cloud drift', 7, 2)
  const clouds = landscape('clouds', 16, 6)
  const farRidge = landscape('far ridge', 9, 4)
  const nearRidge = landscape('near ridge', 6, 4)
  const veil = hills('veil', 5)

  function above(x: number, y: number, z: number): Colour {
    // Dividing by height spreads the clouds like a flat ceiling, crowded towards the horizon. The
    // added 0.2 keeps the divisor at 2.2 or more, so nothing runs off to infinity there.
    const plane = 11 * (y + 0.2)
    const [u, v] = [x / plane + 0.5, z / plane + 0.5]
    const bend = drift(u, v) * 0.05
    const density = clouds(u + bend, v - bend)
    // A second look at the clouds slightly towards the sun, which lies along z. Where they are
    // thinner on that side, light gets in and this spot is drawn brighter.
    const towardSun = clouds(u + bend, v - bend + 0.012)
    // The second factor fades the clouds out near the horizon.
    const cover = between(0.02, 0.32, density + veil(u, v) * 0.16) * between(0, 0.16, y + 0.03)
    const lit = between(-0.14, 0.2, density - towardSun + 0.05)
    const clear = blend(haze, blue, between(-0.06, 0.2, y))
    const cloud = blend(cloudShade, cloudLight, 0.25 + 0.75 * lit * (1 - 0.35 * between(0.1, 0.5, density)))
    const covered = blend(clear, cloud, cover * 0.9)

    // Degrees between this direction and the sun. Rounding can push the sum just over 1, where
    // acos would give no number, hence the limit.
    const angle = Math.acos(Math.min(1, y * Math.sin(sunHeight) + z * Math.cos(sunHeight))) / degrees
    const glow =
      11 * Math.exp(-((angle / 3.2) ** 2)) + 1.1 * Math.exp(-angle / 9) + 0.25 * Math.exp(-angle / 30)
    // The glow is a factor here and may pass 1: at the sun's centre it is 11 + 1.1 + 0.25 = 12.35
    // times the sunlight, added to the sky behind.
    return blend(
      covered,
      [covered[0] + sunlight[0], covered[1] + sunlight[1], covered[2] + sunlight[2]],
      glow,
    )
  }

  for (let row = 0; row < height; row++) {
    const up = (0.5 - (row + 0.5) / height) * Math.PI
    for (let column = 0; column < width; column++) {
      const around = (column + 0.5) / width
      const angle = (around - 0.5) * 2 * Math.PI
      // Directions below the horizon are held at height 0, so the cloud ceiling is never looked up
      // from beneath.
      const light = above(
        Math.cos(angle) * Math.cos(up),
        Math.max(0, Math.sin(up)),
        Math.sin(angle) * Math.cos(up),
      )
      // The height of one row in degrees, 0.35 for a sky 512 rows high. It softens the ridge lines
      // over about two rows at either size.
      const pixel = 180 / height
      // Ridge heights in degrees above the horizon, read along one fixed line of the noise.
      const far = 1.1 + farRidge(around, 0.31) * 2
      const near = 0.3 + nearRidge(around, 0.67) * 1.2
      const elevation = up / degrees
      let seen = blend(light, farHills, between(-pixel, pixel, far - elevation) * 0.8)
      // Drawn after the far hills so that it covers them; the share below 1 lets some haze
      // through.
      seen = blend(seen, nearHills, between(-pixel, pixel, near - elevation) * 0.75)
      // Below the horizon every row is of one colour: nobody sees it, and it packs into nothing.
      colour.set(
        elevation < 0 ? blend(distance, meadow, between(40, 70, -elevation)) : seen,
        (row * width + column) * 3,
      )
    }
  }
  return colour
}
