/*
 * Draws a running track in perspective, pixel by pixel, and builds the PNG around it by hand.
 * `trackPicture` fills raw RGB rows and deflates them, and `chunk` frames each part of the file.
 * The picture depends on the arguments alone, so equal seeds look the same.
 */
import { crc32, deflateSync } from 'node:zlib'

function chunk(type: string, content: Buffer) {
  const head = Buffer.alloc(4)
  head.writeUInt32BE(content.length)
  // The checksum covers type and content, while the length in `head` counts the content only.
  const named = Buffer.concat([Buffer.from(type, 'latin1'), content])
  const tail = Buffer.alloc(4)
  tail.writeUInt32BE(crc32(named))
  return Buffer.concat([head, named, tail])
}

/** A small PNG of lanes on a running track, each seed with its own light: evidence for the demo records. */
export function trackPicture(seed: number, width = 240, height = 320): Buffer {
  // Each row starts with a filter byte, which stays 0 for no filter.
  const rows = Buffer.alloc(height * (1 + width * 3))
  const hue = [
    [196, 84, 62],
    [38, 112, 196],
    [64, 148, 120],
    [186, 122, 58],
  ][seed % 4]!
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const at = y * (1 + width * 3) + 1 + x * 3
      const horizon = height * 0.34
      const depth = (y - horizon) / (height - horizon)
      // Lines lie about 4 pixels apart at the horizon and 35 at the bottom. `depth` is negative in
      // the sky, so `Math.max` keeps the divisor positive.
      const lane = (x - width * (0.5 + (seed % 5) * 0.03)) / (0.12 + Math.max(0, depth)) / 31
      const line = Math.abs(lane - Math.round(lane)) < 0.045
      const light = 0.78 + 0.3 * depth
      for (let part = 0; part < 3; part += 1) {
        const sky = [214, 232, 244][part]! - (horizon - y) * 0.22
        rows[at + part] = Math.min(255, y < horizon ? sky : line ? 240 : hue[part]! * light)
      }
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 2, 0, 0, 0], 8)
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}
