/*
 * Draws the scene and tells after each turn whether another is needed. A turn first moves the
 * camera by flight or controls, then settles resolution, shadows, limits and level of detail, and
 * draws last, so the picture shows the position just reached. Frame intervals are kept in two
 * lists, one for the displayed rate and one for the timing of motion. Coming to rest empties only
 * the first.
 */
import { EARLIER_BUILD } from '../earlier/build'
import { applyViewOffset } from '../host/view-offset'
import { byId, writeBoth } from '../shared/page'
import { invalidate, viewer } from '../state'
import { landHeight } from './land'
import { chooseLod, followLevel } from './levels'
import { SETTLING } from './quiet'
import { pixelRatioFor } from './render-settings'

interface Frame {
  at: number
  interval: number
}
let samples: Frame[] = []
/**
 * Undefined before the first turn and after a rest, so that the pause itself is not counted as one
 * very long frame.
 */
let lastFrameAt: number | undefined
let lastMetricsAt = 0
let gestures: number[] = []

/** Near enough to see one's feet, far enough for exact depths. */
export function nearPlaneDistance(distance: number, height: number) {
  // `Math.min` and `Math.max` would pass NaN on into the projection matrix.
  if (!Number.isFinite(distance) || !Number.isFinite(height)) return 1
  // The smallest limit wins, but never below 1: distance 1000 and height 100 give min(256, 40, 25)
  // = 25, while height 2 gives 1.
  return Math.max(1, Math.min(256, 0.04 * distance, Math.max(1, 0.25 * height)))
}

function fitNearPlane() {
  const { camera, controls } = viewer
  const { position } = camera
  const height = position.y - landHeight(position.x, position.z)
  const near = nearPlaneDistance(position.distanceTo(controls.target), height)
  // The projection matrix is rebuilt only for a change that matters; setting `near` alone would
  // have no effect.
  if (Math.abs(near - camera.near) < 1e-5) return
  camera.near = near
  camera.updateProjectionMatrix()
}

export function renderFrame() {
  const { camera, renderer, visuals, tween } = viewer
  if (!EARLIER_BUILD) fitNearPlane()
  camera.updateMatrixWorld() // mirrors are captured before the scene is drawn
  const start = performance.now()
  // Has to be read before drawing, because three.js clears the flag once it has drawn the shadows.
  if (renderer.shadowMap.needsUpdate) viewer.shadowUpdates += 1
  renderer.info.reset()
  const moves = viewer.controlsMoving || tween.active || viewer.dragging
  visuals.render(!viewer.exclusiveRun && moves)
  // A still has another shape than the page: its names stay where they are.
  if (viewer.exclusiveRun !== 'still') viewer.search?.update()
  if (!EARLIER_BUILD) viewer.texturePipeline.didRender()
  viewer.framesDrawn += 1
  // Measures the time the main thread spends on the call; the GPU may still be working afterwards.
  if (viewer.exclusiveRun) viewer.sampledRenderTimes.push(performance.now() - start)
}

/** One turn of the loop; true asks for another. */
export function frameStep(time: number) {
  if (!viewer.ready || viewer.exclusiveRun === 'still') return false
  const { tween, controlsStepper, counters, deviceProfile, region, visuals } = viewer
  const interval = lastFrameAt === undefined ? 0 : time - lastFrameAt
  lastFrameAt = time
  if (interval > 0)
    samples = [...samples, { at: time, interval }].filter(({ at }) => time - at <= 5000).slice(-360)

  // Taken before `update`, which may end the flight. In that last turn `flew` is true and `flies`
  // false, so the controls are not stepped and the view counts as still.
  const flew = tween.active
  const flies = tween.update(time)
  const moving = flew ? flies : controlsStepper.update(time)
  viewer.controlsMoving = moving
  const isActive = moving || viewer.dragging || flies
  if (isActive) {
    viewer.lastMotionAt = time
    // Browsers slow down or stop animation frames in hidden pages, which would spoil the timing.
    if (interval > 0 && !document.hidden) gestures = [...gestures, interval].slice(-600)
  }

  // Lightweight devices keep the motion resolution until `SETTLING` has passed since the last
  // motion, so short pauses don't resize the buffer back and forth.
  const isRecent = isActive || time - viewer.lastMotionAt < SETTLING
  const motionResolution = deviceProfile.lightweight && !viewer.exclusiveRun && isRecent
  if (motionResolution !== viewer.motionResolution) {
    // Set before the call, since `resizeRenderer` reads it from `viewer`. Resizing clears the
    // canvas, so it also has to come before `renderFrame`.
    viewer.motionResolution = motionResolution
    resizeRenderer()
  }
  if (!moving && !viewer.dragging) {
    visuals.updateShadows()
    if (viewer.modelRoot) visuals.updateEnvironment()
  }
  if (flies) region.stayAboveLand()
  else region.constrain()
  if (moving) counters.controlsMoving += 1

  // Not awaited: frames go on with the shown level while another one loads.
  if (!viewer.exclusiveRun && !isActive) void followLevel(chooseLod())
  const rains = viewer.weatherControl?.update(time, !!viewer.exclusiveRun) ?? false
  renderFrame()
  if (time - lastMetricsAt > 600) {
    lastMetricsAt = time
    writeMetrics()
    if (gestures.length) viewer.stage.dataset.gestureTiming = JSON.stringify(gestureTiming(gestures))
  }
  byId('north').style.transform = `rotate(${viewer.controls.getAzimuthalAngle()}rad)`
  viewer.stage.dataset.motionResolution = String(motionResolution)
  viewer.stage.dataset.pixelRatio = String(viewer.renderer.getPixelRatio())
  // While the motion resolution lasts the loop must go on, or no later turn would bring back the
  // full one.
  return moving || rains || motionResolution
}

/** Nothing more is to be drawn for now. */
export function restFrames() {
  viewer.controls.rest()
  samples = []
  lastFrameAt = undefined
  writeMetrics(true)
  if (viewer.readyAt) viewer.tools?.saveView()
}

export function resizeRenderer() {
  // An exclusive run keeps its size; `holdViewer` clears the flag before it calls this on release.
  if (viewer.exclusiveRun) return
  const { counters, stage, renderer, visuals, camera, motionResolution } = viewer
  counters.resize += 1
  const box = stage.getBoundingClientRect()
  // At least 1, so that a collapsed stage can't lead to a division by zero in the aspect.
  const [width, height] = [Math.max(1, Math.floor(box.width)), Math.max(1, Math.floor(box.height))]
  const ratio = pixelRatioFor(visuals.quality, width, height, devicePixelRatio, motionResolution)
  const size = [width, height, ratio]
  if (size.every((value, index) => value === viewer.appliedSize[index])) return
  viewer.appliedSize = size
  counters.resizeApplied += 1
  renderer.setDrawingBufferSize(width, height, ratio)
  visuals.resize(Math.floor(width * ratio), Math.floor(height * ratio))
  camera.aspect = width / height
  camera.updateProjectionMatrix()
  applyViewOffset()
  invalidate()
}

function writeMetrics(still = false) {
  const { render } = viewer.renderer.info
  // Without samples this is 0 / 0; NaN counts as false below, and the text falls back to the
  // drawing state.
  const mean = samples.reduce((sum, { interval }) => sum + interval, 0) / samples.length
  const rate = mean ? `${Math.round(1000 / mean)} FPS` : ''
  const [state, stateEnglish] = still ? ['静止视图', 'At rest'] : [rate || '正在绘制', rate || 'Drawing']
  const triangles = render.triangles.toLocaleString()
  writeBoth(
    byId('metrics'),
    `${state} · ${triangles} 三角面 · ${render.calls} 绘制/帧`,
    `${stateEnglish} · ${triangles} triangles · ${render.calls} draws a frame`,
  )
  const [mode, modeEnglish] = drawingMode(still)
  writeBoth(
    byId('render-state'),
    `${mode} · 累计 ${viewer.framesDrawn} 帧`,
    `${modeEnglish} · ${viewer.framesDrawn} frames so far`,
  )
}

function drawingMode(still: boolean) {
  if (still) return ['已暂停重绘', 'Drawing rests']
  return viewer.exclusiveRun ? ['连续采样', 'Sampling'] : ['按需绘制', 'Drawn as needed']
}

/**
 * Needs at least one interval, which `frameStep` checks. With ten sorted values the median is the
 * one at index 5, and the 95th percentile is at ceil(9.5) - 1 = 9, the largest.
 */
export function gestureTiming(intervals: number[]) {
  const sorted = [...intervals].sort((a, b) => a - b)
  const at = (index: number) => Number(sorted[index]!.toFixed(1))
  const { length } = sorted
  return {
    samples: length,
    medianMs: at(Math.floor(length / 2)),
    p95Ms: at(Math.ceil(0.95 * length) - 1),
    maxMs: at(length - 1),
    scope: 'visible browser animation frames during motion, not physical-device GPU timing',
  }
}
