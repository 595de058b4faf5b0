/*
 * Gives a standard three.js material the look of a finish by patching its shader when three.js
 * compiles it. surfaceDefines supplies the switches that the caller puts on the material, while
 * applyFinishShader sets the hooks that add uniforms and shader code. Outside the earlier build,
 * each compile leaves its uniforms in compiledUniforms, where they can be reached afterwards.
 */
import { type Material, type MeshStandardMaterial, Vector2, Vector3 } from 'three'
import { EARLIER_BUILD } from '../earlier/build'
import { groundReflectionUniforms } from '../reflections/ground-uniforms'
import type { Uniforms } from '../textures/bind-library'
import type { ScanSet } from '../textures/scan-materials'
import { FINISHES, type Finish } from './classify'
import { patchFragmentShader, patchVertexShader } from './surface-shader'

/** How wet the ground is; one value for all materials. */
export const WETNESS_UNIFORM = { value: 0.62 }

/** How much of the sky's diffuse light each finish takes. */
const DIFFUSE_LIGHT: Record<Finish, number> = {
  stone: 0.42,
  glass: 0.2,
  metal: 0.45,
  asphalt: 0.4,
  paving: 0.45,
  grass: 0.4,
  water: 0.2,
  datum: 0.4,
  roof: 0.4,
  marker: 0.5,
  cladding: 0.42,
  solar: 0.3,
  sport: 0.3,
  ceramic: 0.42,
}

const BUMPED: Finish[] = [
  'stone',
  'glass',
  'asphalt',
  'paving',
  'water',
  'datum',
  'roof',
  'cladding',
  'ceramic',
]
const GROUND: Finish[] = ['asphalt', 'paving', 'datum']
const VARIANTS = ['CAMPUS_BEVEL', 'CAMPUS_PANE_UV', 'CAMPUS_INTERIOR', 'CAMPUS_SKYLIGHT']

/** The uniforms of each material's last compile. */
export const compiledUniforms = new WeakMap<Material, Uniforms>()

/**
 * Spreading false adds nothing, so absent switches stay undefined. For 'asphalt', at index 3, the
 * result is CAMPUS_SURFACE 3, CAMPUS_BUMP 1 and CAMPUS_GROUND 1.
 */
export const surfaceDefines = (finish: Finish): Record<string, number> => ({
  CAMPUS_SURFACE: FINISHES.indexOf(finish),
  ...(BUMPED.includes(finish) && { CAMPUS_BUMP: 1 }),
  ...(GROUND.includes(finish) && { CAMPUS_GROUND: 1 }),
})

/**
 * The next maps begin as the current ones with a blend of 0, so they change nothing until somebody
 * replaces them.
 */
const scanUniforms = ({ Diffuse, Rough, nor_gl, scale, albedo, normal, mean }: ScanSet): Uniforms => ({
  campusAlbedoMap: { value: Diffuse },
  campusRoughMap: { value: Rough },
  campusScanNormal: { value: nor_gl },
  ...(!EARLIER_BUILD && {
    campusNextAlbedo: { value: Diffuse },
    campusNextRough: { value: Rough },
    campusNextNormal: { value: nor_gl },
    campusScanBlend: { value: 0 },
  }),
  campusScanScale: { value: scale },
  campusScanStrength: { value: new Vector2(albedo, normal) },
  campusScanMean: { value: new Vector3(...mean) },
})

/** Adds the surface of a finish to the library's physically based shader. */
export function applyFinishShader(material: MeshStandardMaterial, finish: Finish, scan?: ScanSet) {
  // Runs at compile time, so envMapIntensity is read then and not now. WETNESS_UNIFORM is passed
  // as the object itself: a new value in it reaches all materials.
  material.onBeforeCompile = (shader) => {
    Object.assign(shader.uniforms, groundReflectionUniforms, scan && scanUniforms(scan), {
      campusWetness: WETNESS_UNIFORM,
      campusDiffuseIBL: { value: DIFFUSE_LIGHT[finish] },
      campusSpecularIBL: { value: material.envMapIntensity },
    })
    shader.vertexShader = patchVertexShader(shader.vertexShader)
    shader.fragmentShader = patchFragmentShader(shader.fragmentShader)
    if (!EARLIER_BUILD) compiledUniforms.set(material, shader.uniforms)
  }
  // Three.js shares programs between materials with equal keys. Its default key is the text of
  // onBeforeCompile, which is the same for every finish here, so the key names what sets them
  // apart.
  material.customProgramCacheKey = () =>
    [
      'campus-finish-v5',
      finish,
      ...VARIANTS.map((name) => name in (material.defines ?? {})),
      scan !== undefined,
    ].join('-')
}
