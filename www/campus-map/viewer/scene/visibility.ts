/*
 * Brings the loaded model in line with the chosen phase, the switches on the page and the layers.
 * One walk over the model sets each node's visibility and each mesh's material anew, so it can be
 * repeated after any change; the status line, water, search, shadows and environment follow, and a
 * new picture is asked for last.
 */
import { type Material, Mesh, MeshStandardMaterial } from 'three'
import { DEFAULT_LAYERS, type LayerFlags } from '../places/services'
import { type Feature, featureOf } from '../shared/features'
import { byId, isChecked, queryElement, writeBoth } from '../shared/page'
import { invalidate, viewer } from '../state'
import { plainLookOf } from './plain-look'

/**
 * Made once per status and shared by all meshes that show it.
 */
const evidence = (color: string) => new MeshStandardMaterial({ color, roughness: 0.8 })

/** Colours that tell where the height of a building comes from. */
const evidenceMaterials: Record<string, Material> = {
  mapped: evidence('#739d7e'),
  estimated: evidence('#c6a364'),
  mixed: evidence('#9380b5'),
  unknown: evidence('#4e96a8'),
  surveyed: evidence('#346d58'),
}
const SHOWS_EVIDENCE = ['building', 'building_detail', 'd6_screen', 'building_runtime_batch']
const VIEW_NAMES = {
  all: ['全校', 'All campus'],
  '1': ['一期', 'Phase 1'],
  '2': ['二期', 'Phase 2'],
} as const

/**
 * Tried in this order, and the first match wins: a name with both parking and sport in it belongs
 * to the roads. The patterns expect lower case.
 */
const groundLayers: [RegExp, keyof LayerFlags][] = [
  [/asphalt|paving|parking/, 'roads'],
  [/water surface/, 'water'],
  [/vegetat|sport|track/, 'green'],
]

/**
 * The kind decides for buildings, the material's name for the rest. What gets no layer isn't
 * touched by the layer switches.
 */
function layerOf(feature: Feature, materialName: string): keyof LayerFlags | undefined {
  const { kind = '' } = feature
  if (kind.startsWith('building') || kind === 'd6_screen') return 'buildings'
  const name = materialName.toLowerCase()
  return (
    groundLayers.find(([pattern]) => pattern.test(name))?.[1] ?? (kind === 'surface' ? 'ground' : undefined)
  )
}

/** Shows what the present view, the switches and the layers ask for, each thing in its right material. */
export function applyVisibility() {
  // Until a model is there, nothing is changed, not even the legend.
  const { modelRoot, campusView, visuals } = viewer
  if (!modelRoot) return
  const layers = viewer.tools?.layers ?? DEFAULT_LAYERS
  viewer.datumPlane.visible = layers.ground
  viewer.surroundingMap?.update(isChecked('show-surroundings'), { ...layers })
  if (viewer.selectionOutline) viewer.selectionOutline.visible = layers.buildings

  const showsEvidence = isChecked('evidence-colors')
  const showsUnverified = isChecked('construction')
  queryElement('.legend')!.hidden = !showsEvidence

  modelRoot.traverse((node) => {
    const { phase, construction_status } = node.userData as Feature
    // Nodes without a phase show in every view. The value is set afresh each time, which also
    // brings back what an earlier run hid.
    node.visible =
      (!phase || campusView === 'all' || phase === campusView) &&
      (construction_status !== 'construction_unverified' || showsUnverified)
    if (!(node instanceof Mesh)) return
    const feature = featureOf(node)
    // Asks for the material the mesh was loaded with, since the one it wears now may be an
    // evidence colour or a plain look.
    const layer = layerOf(feature, viewer.loadedMaterials.get(node)?.name ?? '')
    if (layer && !layers[layer]) node.visible = false
    const byEvidence = showsEvidence && SHOWS_EVIDENCE.includes(feature.kind ?? '')
    // Evidence colours come first, with unknown for a missing or strange status; then the plain
    // look while a finish is still awaited, then the finish. When a finish becomes ready it
    // replaces only the plain look, so evidence colours stay on.
    node.material = byEvidence
      ? (evidenceMaterials[feature.height_status ?? ''] ?? evidenceMaterials.unknown)
      : (plainLookOf(node) ?? viewer.finishMaterials.get(node))
  })

  const [view, viewEnglish] = VIEW_NAMES[campusView]
  const level = `LOD ${viewer.shownLod}`
  writeBoth(byId('status'), `${view}空间基线 · ${level}`, `${viewEnglish} · ${level}`)
  visuals.attachWater(modelRoot)
  viewer.search?.refresh()
  // Hidden or returning buildings change the shadows, so these are drawn anew with the next
  // picture.
  viewer.renderer.shadowMap.needsUpdate = true
  visuals.invalidateEnvironment()
  invalidate()
}
