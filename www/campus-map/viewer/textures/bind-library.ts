import type { IUniform, Material } from 'three'
import { MAP_KINDS, type ScanSet, type TextureLibrary, widthOf } from './scan-materials'

const FADE = 220

export type Uniforms = Record<string, IUniform>

/** What the finish materials let the textures do to them. */
export interface FinishBinding {
  materials: Iterable<Material>
  /** Of the last compile, if there was one. */
  uniformsOf(material: Material): Uniforms | undefined
  scanFor(material: Material, library: TextureLibrary): ScanSet | undefined
  /** Writes the set into the material; `recompile` builds a new program for it. */
  install(material: Material, scan: ScanSet, recompile: boolean): void
}

const CURRENT = { Diffuse: 'campusAlbedoMap', nor_gl: 'campusScanNormal', Rough: 'campusRoughMap' } as const
const NEXT = { Diffuse: 'campusNextAlbedo', nor_gl: 'campusNextNormal', Rough: 'campusNextRough' } as const

const bind = (uniforms: Uniforms, names: typeof CURRENT | typeof NEXT, scan: ScanSet) => {
  for (const kind of MAP_KINDS) uniforms[names[kind]]!.value = scan[kind]
}

const isBound = (uniforms: Uniforms, scan: ScanSet) =>
  MAP_KINDS.every((kind) => uniforms[CURRENT[kind]]!.value === scan[kind])

/**
 * Dresses the materials in a new library. Those that show textures already fade over to the new ones; `paint`
 * draws a frame and tells whether to go on.
 */
export async function bindLibrary(
  library: TextureLibrary,
  { materials, uniformsOf, scanFor, install }: FinishBinding,
  paint: () => Promise<boolean>,
) {
  const fading: { uniforms: Uniforms; scan: ScanSet }[] = []
  for (const material of materials) {
    const scan = scanFor(material, library)
    if (!scan) continue
    const uniforms = uniformsOf(material)
    if (!uniforms?.campusScanBlend) {
      install(material, scan, true)
    } else if (!isBound(uniforms, scan)) {
      install(material, scan, false)
      bind(uniforms, NEXT, scan)
      fading.push({ uniforms, scan })
    }
  }
  if (fading.length === 0) return

  const start = performance.now()
  const duration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : FADE
  let share = 0
  while (share < 1) {
    share = duration === 0 ? 1 : Math.min(1, (performance.now() - start) / duration)
    for (const { uniforms } of fading) uniforms.campusScanBlend!.value = share
    if (!(await paint())) return
  }
  for (const { uniforms, scan } of fading) {
    bind(uniforms, CURRENT, scan)
    uniforms.campusScanBlend!.value = 0
  }
}

/** The smallest colour map and the smallest surface map that the materials show. */
export function boundWidths({ materials, uniformsOf }: FinishBinding) {
  const colours: number[] = []
  const surfaces: number[] = []
  for (const material of materials) {
    const uniforms = uniformsOf(material)
    if (!uniforms?.campusScanBlend) continue
    colours.push(widthOf(uniforms.campusAlbedoMap!.value))
    surfaces.push(widthOf(uniforms.campusScanNormal!.value), widthOf(uniforms.campusRoughMap!.value))
  }
  return { boundColourMinWidth: Math.min(...colours), boundSurfaceMinWidth: Math.min(...surfaces) }
}
