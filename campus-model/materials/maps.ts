/*
 * Converts a surface of decimal values into three pictures of bytes, and encodes such a picture at
 * a wanted size. All three have three channels per pixel, because the encoder is told to expect
 * that.
 */
import sharp from 'sharp'
import { normalPixels } from './relief'
import { type Surface, surfaceSize } from './surface'

export const mapKinds = ['Diffuse', 'nor_gl', 'Rough'] as const
export type MapKind = (typeof mapKinds)[number]
export type Maps = Record<MapKind, Buffer>

/**
 * Linear light to sRGB bytes: 0.5 becomes 188. Values above 1 would wrap around in the byte array
 * and turn dark, so colours must be capped beforehand, as tuneColour does.
 */
const screenValue = (linear: number) =>
  Math.round(255 * (linear <= 0.0031308 ? 12.92 * linear : 1.055 * linear ** (1 / 2.4) - 0.055))

/** The three pictures by which a surface is drawn, as RGB pixels. */
export function mapsOf(surface: Surface): Maps {
  // These come with four bytes per pixel; the filter below drops every fourth.
  const normals = normalPixels(surface.height, surfaceSize)
  return {
    Diffuse: Buffer.from(Uint8Array.from(surface.colour, screenValue)),
    nor_gl: Buffer.from(normals.filter((_, at) => at % 4 !== 3)),
    Rough: Buffer.from(
      Uint8Array.from({ length: surface.colour.length }, (_, at) => {
        // Dividing by 3 repeats one roughness in red, green and blue.
        return Math.round(255 * Math.min(1, Math.max(0, surface.roughness[Math.floor(at / 3)]!)))
      }),
    ),
  }
}

/** Encodes a map for phones (WebP) or desktops (JPEG). */
export function encodeMap(pixels: Buffer, kind: MapKind, size: number, format: 'jpg' | 'webp') {
  const picture = sharp(pixels, { raw: { width: surfaceSize, height: surfaceSize, channels: 3 } }).resize(
    size,
  )
  if (format === 'webp') return picture.webp({ quality: kind === 'Rough' ? 72 : 86, effort: 6 }).toBuffer()
  return picture.jpeg({ quality: kind === 'Rough' ? 76 : 86, mozjpeg: true }).toBuffer()
}
