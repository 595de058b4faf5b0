import { writeFileSync } from 'node:fs'
import { encode } from 'uqr'

const width = 640
const height = 480

/** A film of one picture, a QR code on a wall, as Chromium takes it in place of a camera. */
export function writeQrVideo(file: string, text: string) {
  const { size, data } = encode(text, { border: 0 })
  const module = Math.floor((height * 0.6) / size)
  const [left, top] = [width, height].map((side) => Math.floor((side - size * module) / 2)) as [
    number,
    number,
  ]
  const light = Buffer.alloc(width * height, 235)
  for (let y = 0; y < size * module; y++) {
    for (let x = 0; x < size * module; x++) {
      const dark = data[Math.floor(y / module)]![Math.floor(x / module)]
      if (dark) light[(top + y) * width + left + x] = 16
    }
  }
  const colour = Buffer.alloc((width * height) / 2, 128)
  writeFileSync(
    file,
    Buffer.concat([
      Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\nFRAME\n`),
      light,
      colour,
    ]),
  )
}
