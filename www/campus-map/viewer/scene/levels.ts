import { showLoadError } from '../load-error'
import { byId, isChecked } from '../shared/page'
import { viewer } from '../state'
import { loadLod } from './load-model'

type Activated = () => void
let activated: Activated = () => {}

/** What is to be done whenever another level has come into the scene. */
export const onLevelActivated = (listener: Activated) => {
  activated = listener
}

/** Which level suits the distance. Near a limit the shown one stays, so that small steps don't swap it. */
function levelFor(distance: number, shown: number, { evidence = false, light = false } = {}) {
  if (distance < (shown === 0 ? 430 : 340)) return light ? 1 : 0
  return distance < (shown === 2 ? 1400 : 1700) || evidence ? 1 : 2
}

export function chooseLod() {
  const fixed = byId<HTMLSelectElement>('lod').value
  const evidence = isChecked('evidence-colors')
  if (fixed !== 'auto') return evidence ? Math.min(1, Number(fixed)) : Number(fixed)
  const { camera, controls, shownLod, deviceProfile, visuals } = viewer
  const light = deviceProfile.lightweight && visuals.quality === 'balanced'
  return levelFor(camera.position.distanceTo(controls.target), shownLod, { evidence, light })
}

/** Shows a level once it is there; a deferred one is dropped when the view has begun to move. */
export async function activateLod(level: number, deferred = false) {
  viewer.lodRequest += 1
  const request = viewer.lodRequest
  if (viewer.shownLod === level) return
  const root = await loadLod(level)
  const moves = viewer.dragging || viewer.controlsMoving || viewer.tween.active
  if (request !== viewer.lodRequest || (deferred && moves)) return
  viewer.modelRoot?.removeFromParent()
  viewer.modelRoot = root
  viewer.scene.add(root)
  viewer.shownLod = level
  viewer.counters.lodActivated += 1
  activated()
}

let refused: number | undefined

/** What every resting frame asks for. A level that can't be had is asked for again when the view comes back to it. */
export async function followLevel(level: number) {
  if (level !== refused) refused = undefined
  if (level === viewer.shownLod || level === refused) return
  try {
    await activateLod(level, true)
  } catch (failure) {
    refused = level
    showLoadError(failure)
  }
}
