import type { Texture } from 'three'

/** Colour, normal and roughness map, in the order in which they are always listed. */
export const MAP_KINDS = ['Diffuse', 'nor_gl', 'Rough'] as const
export type MapKind = (typeof MAP_KINDS)[number]

export interface ScanDefinition {
  /** Metres in one repeat of the texture. */
  scale: number
  /** How strongly the normal map and the colour map show. */
  normal: number
  albedo: number
  /** Linear mean of the colour map. */
  mean: [number, number, number]
}

export const SCAN_DEFINITIONS: Record<string, ScanDefinition> = {
  white_plaster_02: { scale: 1, normal: 0.18, albedo: 0.32, mean: [0.2692, 0.2435, 0.196] },
  asphalt_02: { scale: 3, normal: 0.45, albedo: 0.7, mean: [0.1033, 0.1018, 0.0899] },
  grass_ground: { scale: 2.51, normal: 0.38, albedo: 0.7, mean: [0.1555, 0.1178, 0.048] },
}

export type ScanMaps = Record<MapKind, Texture>
export type ScanSet = ScanDefinition & ScanMaps
export type TextureLibrary = Record<string, ScanSet>

export const mapsOf = (set: ScanMaps) => MAP_KINDS.map((kind) => set[kind])

export const texturesOf = (library: TextureLibrary = {}) => new Set(Object.values(library).flatMap(mapsOf))

export const widthOf = ({ image }: Texture) => (image as { width?: number } | null)?.width ?? 0

export function freeTexture(texture: Texture) {
  texture.dispose()
  ;(texture.image as Partial<ImageBitmap> | null)?.close?.()
}

const toSrgb = (value: number) =>
  Math.round(255 * (value <= 0.0031308 ? 12.92 * value : 1.055 * value ** (1 / 2.4) - 0.055))

type Rgba = [number, number, number, number]

/** One pixel of the mean colour, flat and half rough, until the real maps have come. */
export function placeholderSet(definition: ScanDefinition, solid: (rgba: Rgba) => Texture): ScanSet {
  const [red, green, blue] = definition.mean
  return {
    ...definition,
    Diffuse: solid([toSrgb(red), toSrgb(green), toSrgb(blue), 255]),
    nor_gl: solid([128, 128, 255, 255]),
    Rough: solid([191, 191, 191, 255]),
  }
}
