import { applyViewOffset, clearViewOffset } from '../host/view-offset'
import { viewer } from '../state'
import { resizeRenderer } from './frame-loop'

const CONTROLS = [
  ':is(.explore, #map-settings-dialog) :is(button, select, input)',
  ':is(.map-tools, .view-dock) button',
  '.render-studio :is(button, input)',
  '#close-detail',
]

let released = Promise.resolve()

/** For what must not happen while something holds the viewer; who came first goes on first. */
export const waitForRelease = () => released

/**
 * Keeps everybody else's hands off the viewer; the answer gives everything back as it was, in the size that the
 * window has by then.
 */
export function holdViewer(run: 'still' | 'check', alsoControls: string[] = []) {
  const { controls, tween, camera } = viewer
  const isOffset = camera.view?.enabled
  tween.cancel()
  controls.stopMotion()
  viewer.controlsMoving = false // no frame of the loop says so during a still, which waits for a view at rest
  controls.enabled = false
  viewer.exclusiveRun = run
  let letGo = () => {}
  released = new Promise((resolve) => {
    letGo = resolve
  })
  const held = [...document.querySelectorAll<HTMLButtonElement>([...CONTROLS, ...alsoControls].join())].map(
    (control) => ({ control, disabled: control.disabled }),
  )
  for (const { control } of held) control.disabled = true

  return () => {
    viewer.exclusiveRun = false
    letGo()
    controls.enabled = true
    for (const { control, disabled } of held) control.disabled = disabled
    resizeRenderer()
    if (isOffset) applyViewOffset()
    else clearViewOffset()
  }
}
