import { renderFrame } from '../scene/frame-loop'
import { holdViewer } from '../scene/hold-viewer'
import { activateLod } from '../scene/levels'
import { haltonOffset } from '../scene/render-settings'
import { inTime } from '../shared/in-time'
import { byId, makeElement, writeBoth } from '../shared/page'
import { toast } from '../shared/toast'
import { nextPaint, refuseWhenLost } from '../start'
import { viewer } from '../state'
import { showExportPreview } from './preview'

const WIDTH = 3840
const HEIGHT = 2160
const SAMPLES = 16
/** How long the nearest model may take, in ms: nobody can use the map meanwhile, but slow lines need most of it. */
const LONGEST_WAIT = 120_000

/** A hidden page paints nothing, but its still goes on. */
const letPagePaint = () => Promise.race([nextPaint(), new Promise((resolve) => setTimeout(resolve, 100))])

/** Devices draw later than they are told to: without waiting, the count would run ahead of the picture. */
async function untilDrawn() {
  const gl = viewer.renderer.getContext() as WebGL2RenderingContext
  const drawn = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0)
  gl.flush()
  do await letPagePaint()
  while (drawn && gl.getSyncParameter(drawn, gl.SYNC_STATUS) === gl.UNSIGNALED)
  gl.deleteSync(drawn)
}

function say(id: string, chinese: string, english: string) {
  writeBoth(byId(id), chinese, english)
}

/** What is seen now stays on the page while the drawing behind it takes another shape. */
function coverStage() {
  const { domElement } = viewer.renderer
  const cover = makeElement('canvas', 'still-cover')
  cover.width = domElement.width
  cover.height = domElement.height
  renderFrame() // a drawing can be read only right after it was made
  cover.getContext('2d')?.drawImage(domElement, 0, 0)
  viewer.stage.append(cover)
  return cover
}

/** The nearest model and the best light, in the middle of a frame of its own. */
async function prepare() {
  const { renderer, visuals, camera } = viewer
  await viewer.finishing
  const nearest = inTime(activateLod(0), LONGEST_WAIT, 'Model load timed out')
  await nearest.finally(() => viewer.lodLoads.delete(0)) // the next still asks for it anew
  if (viewer.selectionOutline) viewer.selectionOutline.visible = false
  visuals.setQuality('ultra')
  renderer.setDrawingBufferSize(WIDTH, HEIGHT, 1)
  visuals.resize(WIDTH, HEIGHT)
  camera.clearViewOffset()
  camera.aspect = WIDTH / HEIGHT
  camera.updateProjectionMatrix()
  visuals.updateShadows(true)
  visuals.updateEnvironment()
}

/** The mean of many drawings, each a part of a pixel beside the others: that makes edges smooth. */
async function renderSamples() {
  const { renderer, camera } = viewer
  const picture = makeElement('canvas')
  picture.width = WIDTH
  picture.height = HEIGHT
  const context = picture.getContext('2d', { alpha: false })!
  for (let sample = 0; sample < SAMPLES; sample += 1) {
    camera.setViewOffset(WIDTH, HEIGHT, ...haltonOffset(sample), WIDTH, HEIGHT)
    renderFrame()
    context.globalAlpha = 1 / (sample + 1)
    context.drawImage(renderer.domElement, 0, 0)
    const count = `${sample + 1} / ${SAMPLES}`
    say('export-4k', `正在渲染 ${count}…`, `Rendering ${count}…`)
    say('studio-export', `渲染 ${count}`, `Rendering ${count}`)
    await untilDrawn()
    refuseWhenLost()
  }
  return picture.toDataURL('image/png')
}

function fileName() {
  const { selectedBuilding, selectedPlace, campusView } = viewer
  return `KOLU-4K-${(selectedBuilding ?? selectedPlace)?.name ?? campusView}-${Date.now()}.png`
}

/** Remembers what a still changes; the answer puts it back. */
function rememberView() {
  const { shownLod, visuals, selectionOutline } = viewer
  const { quality } = visuals
  const showsOutline = selectionOutline?.visible

  return async () => {
    viewer.appliedSize = [0, 0, 0] // the page's size comes back with the release
    if (selectionOutline) selectionOutline.visible = showsOutline!
    visuals.setQuality(quality)
    await activateLod(shownLod)
  }
}

/** The present view as a large picture, to look at and to keep. */
export async function exportStill() {
  if (viewer.exclusiveRun) return
  const pressed = document.activeElement as HTMLElement
  const release = holdViewer('still')
  const restore = rememberView()
  say('export-4k', '正在生成 4K…', 'Making the 4K image…')
  let cover: HTMLElement | undefined
  try {
    cover = coverStage()
    await prepare()
    const picture = await renderSamples()
    showExportPreview(picture, fileName()).addEventListener('close', () => pressed.focus())
  } catch (failure) {
    const reason = failure instanceof Error ? failure.message : String(failure)
    toast(`导出失败：${reason}`, `The image could not be made: ${reason}`)
  }
  try {
    await restore()
  } finally {
    release()
    say('export-4k', '保存 4K 画面', 'Save 4K image')
    say('studio-export', '渲染 4K 原图', 'Render 4K image')
    if (document.activeElement === document.body) pressed.focus()
    nextPaint().then(() => cover?.remove())
  }
}
