/*
 * Makes a recognisable surface from each plain material it is given. material sorts the source by
 * its name, copies it, sets look, switches and shader, and remembers the result. prepareMesh must
 * come after the mesh wears that result, since it reads the bevel mark from there. Materials open
 * to scans are registered, so setTextureLibrary can still dress them through the binding, while
 * those made afterwards take their scans from the stored library at once.
 */
import {
  type BufferGeometry,
  Color,
  type Material,
  type Mesh,
  MeshPhysicalMaterial,
  MeshStandardMaterial,
} from 'three'
import { EARLIER_BUILD } from '../earlier/build'
import type { FinishBinding } from '../textures/bind-library'
import type { TexturePipeline } from '../textures/pipeline'
import { type TextureLibrary, widthOf } from '../textures/scan-materials'
import { applyFinishShader, compiledUniforms, surfaceDefines } from './apply-finish-shader'
import { classifyFinish, type Finish } from './classify'
import { addEdgeDistance } from './edge-distance'
import { libraryMaterialFor, scanTexturesFor } from './library'

const STATUS = 'Procedural estimate of the appearance; geometry and source metadata are unchanged.'
/**
 * Clearcoat and ior exist only on MeshPhysicalMaterial, so a finish with a `physical` part in
 * LOOKS has to be listed here.
 */
const PHYSICAL: Finish[] = ['glass', 'metal', 'water', 'solar']
/**
 * Tested against the name as the model has it, so capitals count here, unlike in classifyFinish.
 */
const BEVELLED = /^(Approximate |Neutral roof|White concrete paint)/

interface Look {
  color?: string
  /** Darkens the colour that the model came with. */
  shade?: number
  roughness?: number
  metalness?: number
  envMapIntensity?: number
  physical?: Partial<MeshPhysicalMaterial>
}

/** What the library doesn't say, or says differently for this scene. */
const LOOKS: Partial<Record<Finish, Look>> = {
  glass: {
    roughness: 0.16,
    envMapIntensity: 1.15,
    physical: { clearcoat: 0, clearcoatRoughness: 0.18, ior: 1.52, specularIntensity: 1 },
  },
  solar: { color: '#13212d', envMapIntensity: 0.6, physical: { clearcoat: 0.3, clearcoatRoughness: 0.13 } },
  metal: { roughness: 0.36, envMapIntensity: 1.05, physical: { clearcoat: 0 } },
  water: {
    color: '#365d50',
    roughness: 0.22,
    envMapIntensity: 0.75,
    physical: { clearcoat: 0, clearcoatRoughness: 0.18, ior: 1.333 },
  },
  ceramic: { color: '#baa27a', envMapIntensity: 0.32 },
  stone: { shade: 0.86, roughness: 0.78, metalness: 0, envMapIntensity: 0.32 },
  cladding: { shade: 0.86, roughness: 0.65, metalness: 0, envMapIntensity: 0.32 },
  roof: { shade: 0.73, envMapIntensity: 0.4 },
  sport: { envMapIntensity: 0.4 },
  asphalt: { color: '#505b60' },
  paving: { color: '#aaa79d' },
  grass: { color: '#58654b' },
  datum: { color: '#999b91', roughness: 0.96, envMapIntensity: 0.4 },
}

/**
 * dress relies on libraryMaterialFor finding an entry for each of these; a finish without one must
 * stay out.
 */
const FROM_LIBRARY: Finish[] = [
  'glass',
  'metal',
  'water',
  'solar',
  'ceramic',
  'roof',
  'sport',
  'asphalt',
  'paving',
  'grass',
]

/** A physical material that looks like the standard one it is made from. */
function physicalFrom(source: MeshStandardMaterial) {
  const material = new MeshPhysicalMaterial()
  // The physical class's own copy would read fields that a standard material doesn't have. The
  // standard copy also resets the defines, so PHYSICAL has to be put back after it.
  MeshStandardMaterial.prototype.copy.call(material, source)
  material.defines = { STANDARD: '', PHYSICAL: '' }
  return material
}

/**
 * Later steps win: first the colour, then the library's numbers, then those of LOOKS. Glass thus
 * ends with a roughness of 0.16 whatever the library says, while solar, which names none, keeps
 * the library's.
 */
function dress(material: MeshStandardMaterial, finish: Finish) {
  const { color, shade, physical, ...numbers } = LOOKS[finish] ?? {}
  if (color) material.color.set(color)
  // Multiplies each channel: with a stone shade of 0.86, 0.5 becomes 0.43.
  if (shade) material.color.multiplyScalar(shade)
  if (FROM_LIBRARY.includes(finish)) {
    const { roughness, metalness } = libraryMaterialFor(finish, material.name)!
    Object.assign(material, { roughness, metalness })
  }
  Object.assign(material, numbers, physical)
  if (finish !== 'glass') return
  // Halfway between the model's colour and a grey blue, so differently tinted panes still differ.
  material.color.lerp(new Color('#8ca6ad'), 0.5)
  // Needs the userData that make sets before. Without depthWrite a pane doesn't hide what is drawn
  // behind it later; panes with an interior proxy keep the source's settings.
  if (!material.userData.interiorDepthProxy) {
    Object.assign(material, { transparent: true, opacity: 0.84, depthWrite: false })
  }
}

/**
 * Being async, it returns a promise as callers of setTextureLibrary expect. Materials for which
 * the library has no scan stay as drawn.
 */
async function wearAtOnce(textures: TextureLibrary, { materials, scanFor, install }: FinishBinding) {
  for (const material of materials) {
    const scan = scanFor(material, textures)
    if (scan) install(material, scan, true)
  }
}

/** Turns the plain materials of the model into surfaces one can recognise. */
export function createFinishMaterials(pipeline: Pick<TexturePipeline, 'applyLibrary'>) {
  // The weak maps let go of sources nobody uses any more. `registered` is a plain Map because it
  // has to be walked through, and so it keeps its materials alive.
  const made = new WeakMap<Material, MeshStandardMaterial>()
  const bevelled = new WeakMap<BufferGeometry, BufferGeometry>()
  const registered = new Map<Material, { finish: Finish; name: string }>()
  const counts: Partial<Record<Finish, number>> = {}
  let library: TextureLibrary = {}

  function make(source: MeshStandardMaterial) {
    const finish = classifyFinish(source.name)
    const material = PHYSICAL.includes(finish) ? physicalFrom(source) : source.clone()
    const { registeredPaneUv, interiorDepthProxy, skylightDepthProxy } = source.userData
    const isBevelled = (finish === 'stone' || finish === 'roof') && BEVELLED.test(source.name)
    // A source with a colour or normal map of its own keeps it: it gets no scan now and, not being
    // registered, none later.
    const takesScans = !source.map && !source.normalMap
    const scan = takesScans ? scanTexturesFor(finish, source.name, library) : undefined
    material.name = source.name
    material.userData = {
      ...source.userData,
      visualFinish: finish,
      finishVersion: 4,
      finishStatus: STATUS,
      libraryId: libraryMaterialFor(finish, source.name)?.id ?? null,
      ...(isBevelled && { visualBevelMetres: 0.08 }),
    }
    // Spreading undefined or false adds nothing, so an unused switch is absent rather than 0.
    material.defines = {
      ...material.defines,
      ...surfaceDefines(finish),
      ...(registeredPaneUv && { CAMPUS_PANE_UV: 1 }),
      ...(interiorDepthProxy && { CAMPUS_INTERIOR: 1 }),
      ...(skylightDepthProxy && { CAMPUS_SKYLIGHT: 1 }),
      ...(isBevelled && { CAMPUS_BEVEL: 1 }),
      ...(scan && { CAMPUS_SCAN: 1 }),
    }
    material.dithering = true
    dress(material, finish)

    if (takesScans) registered.set(material, { finish, name: source.name })
    applyFinishShader(material, finish, scan)
    counts[finish] = (counts[finish] ?? 0) + 1
    return material
  }

  // materials is a getter because an iterator of keys can be walked only once; each reading gives
  // a fresh one, with the materials made since.
  const binding: FinishBinding = {
    get materials() {
      return registered.keys()
    },
    uniformsOf: (material) => compiledUniforms.get(material),
    scanFor(material, textures) {
      const { finish, name } = registered.get(material)!
      return scanTexturesFor(finish, name, textures)
    },
    // Replaces the hooks with ones that know the scan. Without `recompile` the new defines and
    // hooks wait for the material's next compile.
    install(material, scan, recompile) {
      const standard = material as MeshStandardMaterial
      standard.defines = { ...standard.defines, CAMPUS_SCAN: 1 }
      applyFinishShader(standard, registered.get(material)!.finish, scan)
      if (recompile) material.needsUpdate = true
    },
  }

  return {
    /** The same surface for every mesh of one source material. */
    material(source: Material) {
      // Meshes that share a source share the result, so counts tells materials, not meshes.
      const known = made.get(source)
      if (known) return known
      const material = make(source as MeshStandardMaterial)
      made.set(source, material)
      return material
    },
    /** Soft edges need to know where the edges are. */
    prepareMesh(mesh: Mesh) {
      if (!(mesh.material as Material).userData.visualBevelMetres) return
      const source = mesh.geometry
      // Meshes with a common geometry go on sharing one after the change, and the distances are
      // worked out once.
      const geometry = bevelled.get(source) ?? addEdgeDistance(source)
      bevelled.set(source, geometry)
      mesh.geometry = geometry
    },
    setTextureLibrary(textures: TextureLibrary) {
      // Stored before anything is dressed, so a material made while the library is being applied
      // already finds it.
      library = textures
      if (EARLIER_BUILD) return wearAtOnce(textures, binding)
      return pipeline.applyLibrary(textures, binding)
    },
    get counts() {
      return { ...counts }
    },
    get textureLibrary() {
      const loadedAssets = Object.keys(library)
      // Only the first surface is measured, and its width stands for all; an empty library gives
      // 0.
      const [first] = Object.values(library)
      return {
        loadedAssets,
        maps: loadedAssets.length * 3,
        resolution: first ? widthOf(first.Diffuse) : 0,
        localFiles: true,
        sourceTexturesPreserved: true,
      }
    },
  }
}

export type FinishMaterials = ReturnType<typeof createFinishMaterials>
