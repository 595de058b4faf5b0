/*
 * Translates buttons, keys and drag modes into camera movement. Changes of view are computed here
 * as a new position around the present target and handed to the tween, while zoom steps go
 * straight to the controls. The shared viewer supplies camera, controls and tween, and also holds
 * the flags that say whether the user has moved and whether an exclusive run blocks the camera.
 */
import { MOUSE, TOUCH, Vector3 } from 'three'
import { byId } from '../shared/page'
import { viewer } from '../state'
import { showTopView } from './campus-view'
import { FROM_ABOVE, OBLIQUE } from './framing'
import type { CampusOrbitControls } from './orbit-controls'

export type DragMode = 'pan' | 'rotate'

const MODES = {
  pan: {
    left: MOUSE.PAN,
    right: MOUSE.ROTATE,
    one: TOUCH.PAN,
    two: TOUCH.DOLLY_ROTATE,
    help: '左键 / 单指拖动平移 · 右键旋转',
    touchHelp: '双指缩放与旋转',
  },
  rotate: {
    left: MOUSE.ROTATE,
    right: MOUSE.PAN,
    one: TOUCH.ROTATE,
    two: TOUCH.DOLLY_PAN,
    help: '左键 / 单指拖动旋转 · 右键平移',
    touchHelp: '双指缩放与平移',
  },
}

export function applyDragButtons(controls: CampusOrbitControls, mode: DragMode) {
  const { left, right, one, two } = MODES[mode]
  // Assigning into the existing objects leaves other entries, such as the middle button, as they
  // were.
  Object.assign(controls.mouseButtons, { LEFT: left, RIGHT: right })
  Object.assign(controls.touches, { ONE: one, TWO: two })
}

export function setDragMode(mode: DragMode) {
  applyDragButtons(viewer.controls, mode)
  viewer.stage.dataset.dragMode = mode
  for (const button of document.querySelectorAll<HTMLElement>('button[data-drag-mode]')) {
    button.setAttribute('aria-pressed', String(button.dataset.dragMode === mode))
  }
  byId('drag-help').textContent = MODES[mode].help
  byId('touch-help').textContent = MODES[mode].touchHelp
}

export function toggleTopView() {
  const { camera, controls, tween, topView } = viewer
  const distance = camera.position.distanceTo(controls.target)
  showTopView(!topView)
  // `topView` was read before showTopView flipped the state, so it still tells which view is being
  // left.
  const direction = topView ? OBLIQUE : FROM_ABOVE
  tween.move(controls.target.clone().addScaledVector(direction, distance), controls.target.clone())
}

/** Stands south of the target, looking north. */
export function faceNorth() {
  if (viewer.exclusiveRun) return
  const { camera, controls, tween } = viewer
  const polar = controls.getPolarAngle()
  const distance = camera.position.distanceTo(controls.target)
  // Keeps tilt and distance and drops only the sideways turn; south is +z. With a polar angle of
  // 60° and a distance of 1000 the offset is (0, 500, 866).
  const offset = new Vector3(0, Math.cos(polar) * distance, Math.sin(polar) * distance)
  tween.move(controls.target.clone().add(offset), controls.target.clone())
}

/** Arrows move the picture, with Shift they turn it; plus and minus zoom. */
export function followKeys(canvas: HTMLElement) {
  const { controls } = viewer
  Object.assign(controls, { keyPanSpeed: 60, keyRotateSpeed: 12 })
  controls.listenToKeyEvents(canvas)
  // The factors are reciprocal, so one step in and one out cancel: 1000 becomes 720 and then 1000
  // again.
  const zooms: Record<string, number> = { '+': 0.72, '=': 0.72, '-': 1 / 0.72 }
  canvas.addEventListener('keydown', ({ key, ctrlKey, metaKey }) => {
    viewer.userMoved ||= key.startsWith('Arrow')
    if (zooms[key] && !ctrlKey && !metaKey) zoomStep(zooms[key])
  })
}

export function zoomStep(factor: number) {
  viewer.userMoved = true
  if (viewer.exclusiveRun) return
  // A running flight writes the camera position on each update and would overwrite the zoom.
  viewer.tween.cancel()
  viewer.controls.zoomBy(factor)
}
