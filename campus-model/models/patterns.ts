import { png } from '../materials/png'
import { chance } from '../plan/chance'

const size = 128
const [columns, rows] = [6, 4]

/** Two metres of a tiled roof: round ribs that run down the slope, and a shadow where a row lies on the next. */
export function tilePicture() {
  const random = chance('roof tiles')
  const tones = Array.from({ length: columns * rows }, () => 0.94 + random() * 0.06)
  const pixels = new Uint8Array(size * size * 4)
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const [column, row] = [(x / size) * columns, (y / size) * rows]
      const rib = 0.8 + 0.2 * Math.sin((column % 1) * Math.PI) ** 0.7
      const lap = row % 1 > 0.9 ? 0.82 : 1
      const tone = tones[Math.floor(column) + Math.floor(row) * columns]! * rib * lap
      pixels.set([tone * 255, tone * 255, tone * 255, 255], (y * size + x) * 4)
    }
  }
  return png(pixels, size)
}

/** Leaves on leaves: each a small pointed oval, lit from above, on the shade of those below. */
export function leafPicture() {
  const width = 256
  const random = chance('leaves')
  const tones = new Float32Array(width * width).fill(0.76)
  for (let leaf = 0; leaf < 1500; leaf++) {
    const [x, y, turn] = [random() * width, random() * width, random() * Math.PI]
    const [long, tone] = [9 + random() * 8, 0.78 + (leaf / 1500) * 0.1 + random() * 0.14]
    for (let up = -long; up <= long; up++) {
      for (let across = -long; across <= long; across++) {
        const along = across * Math.cos(turn) + up * Math.sin(turn)
        const aside = up * Math.cos(turn) - across * Math.sin(turn)
        if (Math.abs(aside) > 0.38 * long * (1 - (along / long) ** 2)) continue
        const column = (Math.floor(x + across) + width) % width
        const row = (Math.floor(y + up) + width) % width
        tones[row * width + column] = tone + (aside > 0 ? 0.05 : 0) - (Math.abs(aside) < 0.7 ? 0.04 : 0)
      }
    }
  }
  const pixels = Uint8Array.from({ length: width * width * 4 }, (_, index) =>
    index % 4 === 3 ? 255 : Math.min(255, tones[index >> 2]! * 255),
  )
  return png(pixels, width)
}
