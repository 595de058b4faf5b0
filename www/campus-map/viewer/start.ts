/*
 * Builds the viewer from an empty page up to its first picture. showFirstFrame creates the parts
 * in order of need and puts them on the shared viewer object, where the other functions here and
 * the scene modules find them. From then on, control changes ask for frames through invalidate,
 * and the scheduler calls frameStep. A lost WebGL context is remembered for good and makes
 * refuseWhenLost throw, so that no later step reports success.
 */
import {
  ACESFilmicToneMapping,
  DataTexture,
  Mesh,
  MeshStandardMaterial,
  PCFShadowMap,
  PerspectiveCamera,
  PlaneGeometry,
  Scene,
  SRGBColorSpace,
  TextureLoader,
  Vector3,
  WebGLRenderer,
} from 'three'
import { assetUrl } from './data/asset-url'
import { EARLIER_BUILD, setBack } from './earlier/build'
import { createFinishMaterials } from './finishes/finish-materials'
import { postToHost } from './host/messages'
import { applyViewOffset } from './host/view-offset'
import { showLoadError } from './load-error'
import { createMapSettingsDialog } from './panels/map-settings-dialog'
import { storedView } from './places/campus-tools'
import { applyDragButtons, followKeys, zoomStep } from './scene/camera-buttons'
import { createCameraTween, prefersReducedMotion } from './scene/camera-tween'
import { setCampusView, widenRegionAround } from './scene/campus-view'
import { createControlsStepper } from './scene/controls-stepper'
import { frameStep, renderFrame, resizeRenderer, restFrames } from './scene/frame-loop'
import { landHeight } from './scene/land'
import { activateLod, onLevelActivated } from './scene/levels'
import { createNavigationRegion } from './scene/navigation-region'
import { CampusOrbitControls } from './scene/orbit-controls'
import { wearPlainLook } from './scene/plain-look'
import { waitForQuiet } from './scene/quiet'
import { createRenderScheduler } from './scene/render-scheduler'
import { applyVisibility } from './scene/visibility'
import { createVisuals } from './scene/visuals'
import { byId } from './shared/page'
import { parseViewLink } from './shared/view-link'
import { invalidate, viewer } from './state'
import { packAddresses } from './textures/packs'
import { createTexturePipeline } from './textures/pipeline'
import { SCAN_DEFINITIONS } from './textures/scan-materials'

const LOST = 'WebGL context lost; reload to recover'

/** Writes down how far the page has come, for whoever measures it. */
export const mark = (name: string) => {
  viewer.stage.dataset[name] = String(Math.round(performance.now()))
}

/**
 * A frame callback runs before its own frame is painted. Only the second one can tell that the
 * first has had its turn.
 */
export const nextPaint = () =>
  new Promise<void>((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => resolve())))

/** For everything that changes what the panels cover. */
export function reframe() {
  applyViewOffset()
  invalidate()
}

function createTextures() {
  // The earlier build gets no pipeline, so createFinishMaterials has to cope without one.
  if (EARLIER_BUILD) return
  const { mobileTextures: mobile } = viewer.deviceProfile
  const loader = new TextureLoader()
  viewer.texturePipeline = createTexturePipeline({
    definitions: SCAN_DEFINITIONS,
    mobile,
    ...packAddresses(mobile),
    assetUrl,
    loadTexture: (address) => loader.loadAsync(address),
    solidTexture(rgba) {
      // A single pixel of one colour. Without needsUpdate three.js would never upload it.
      const texture = new DataTexture(new Uint8Array(rgba), 1, 1)
      texture.needsUpdate = true
      return texture
    },
    stage: viewer.stage,
  })
}

function createRenderer() {
  const renderer = new WebGLRenderer({ antialias: true, alpha: false, powerPreference: 'high-performance' })
  // Capped because the work grows with the square of the ratio: 3 instead of 1.75 would mean
  // almost three times the pixels.
  renderer.setPixelRatio(Math.min(devicePixelRatio, 1.75))
  renderer.setClearColor('#e6ece7')
  renderer.outputColorSpace = SRGBColorSpace
  renderer.toneMapping = ACESFilmicToneMapping
  renderer.shadowMap.enabled = true
  renderer.shadowMap.type = PCFShadowMap
  // Shadows are redrawn only on request, so whatever moves a shadow has to ask for it, as
  // showFirstFrame does after loading the model.
  renderer.shadowMap.autoUpdate = false
  // The counts of calls and triangles add up over several render passes until someone resets them,
  // so they can cover a whole frame and not just its last pass.
  renderer.info.autoReset = false
  const canvas = renderer.domElement
  canvas.ariaLabel = '拖动平移、滚轮缩放、点击建筑；可切换旋转模式'
  canvas.role = 'application'
  canvas.tabIndex = 0
  canvas.addEventListener('webglcontextlost', (event) => {
    event.preventDefault()
    // The canvas exists before createControls makes the scheduler, so a loss in between finds
    // none.
    viewer.scheduler?.dispose()
    // Set before the message goes up, so that isLost already answers true while the error is being
    // shown.
    lost = true
    showLoadError(new Error(LOST))
  })
  viewer.stage.append(canvas)
  return renderer
}

/** A lost picture ends start-up too: nothing may hide its message or call the map ready. */
let lost = false
/**
 * Meant for the point after an await, where the context may have gone in the meantime. It throws
 * the same error that the handler showed.
 */
export function refuseWhenLost() {
  if (lost) throw new Error(LOST)
}

/** Whoever hears of a failure after the loss has nothing to add. */
export const isLost = () => lost

/**
 * Needs viewer.camera and fills in controls, region, scheduler, stepper and tween, in that order,
 * since later ones are built from earlier ones. The listeners look them up on the viewer only when
 * an event comes.
 */
function createControls(canvas: HTMLCanvasElement) {
  const controls = new CampusOrbitControls(viewer.camera, canvas, { reducedMotion: prefersReducedMotion })
  Object.assign(controls, { panSpeed: 0.8, rotateSpeed: 0.65, zoomSpeed: 0.8 })
  viewer.controls = controls
  viewer.region = createNavigationRegion(viewer.camera, controls, landHeight)
  // Asks the region each time, so a limit that changes later counts at once.
  controls.getMaxZoomDistance = () => viewer.region.maxDistance
  viewer.scheduler = createRenderScheduler({ render: frameStep, onIdle: restFrames, onError: showLoadError })
  viewer.controlsStepper = createControlsStepper(controls, viewer.camera)
  viewer.tween = createCameraTween({ camera: viewer.camera, controls, invalidate })

  controls.addEventListener('wake' as 'change', invalidate)
  controls.addEventListener('change', () => {
    // A running camera flight isn't held to the region; only other movements are.
    if (!viewer.tween.active) viewer.region.constrain()
    viewer.counters.controlChange += 1
    // While the stepper itself moves the camera, its changes request no further frame from here.
    if (!viewer.controlsStepper.updating) invalidate()
  })
  controls.addEventListener('start', () => {
    viewer.dragging = true
    // Unlike `dragging`, this isn't cleared when the drag ends.
    viewer.userMoved = true
    viewer.lastMotionAt = performance.now()
    canvas.classList.add('dragging')
  })
  controls.addEventListener('end', () => {
    viewer.dragging = false
    canvas.classList.remove('dragging')
    invalidate()
  })
  followKeys(canvas)
  applyDragButtons(controls, 'pan')
  viewer.stage.dataset.dragMode = 'pan'
}

function createGround() {
  const material = new MeshStandardMaterial({ color: '#c2cabb', roughness: 1 })
  material.name = 'Engineering datum background'
  const plane = new Mesh(new PlaneGeometry(16_000, 16_000, 32, 32), viewer.finishFactory.material(material))
  // A plane stands upright when made; a quarter turn lays it flat with its face up. It lies
  // slightly below height 0, so that surfaces at 0 don't flicker against it.
  plane.rotation.x = -Math.PI / 2
  plane.position.y = -0.3
  // The negative order draws the ground ahead of the other opaque things, whose order is 0 unless
  // set.
  if (EARLIER_BUILD) Object.assign(plane.material, setBack(7))
  else plane.renderOrder = -200
  plane.receiveShadow = true
  viewer.datumPlane = plane
  viewer.scene.add(plane)
}

/** A link or the last visit may say from where to look. */
function restoreStartView() {
  const { buildings } = viewer.campusData
  const view = parseViewLink(location.hash, buildings) ?? storedView(buildings)
  // A link that names only a place has no target, so the default view stays. The stored view isn't
  // tried either, because the link did give a result.
  if (!view || !('target' in view)) return
  setCampusView(view.view, false)
  const [x, , z] = view.target
  // The scene's z runs against the plane's y, hence the minus.
  widenRegionAround([x, -z]) // how far the land around the campus reaches is only known later
  viewer.tween.move(new Vector3(...view.position), new Vector3(...view.target), false)
  viewer.viewRestored = true
}

/** The first textures, if they come in time. */
export const prepareTextures = () =>
  viewer.texturePipeline.prepare({
    renderer: viewer.renderer,
    apply: (library) => viewer.finishFactory.setTextureLibrary(library),
    idle: waitForQuiet,
    invalidate,
  })

/** From an empty page to the first picture, with nothing that it doesn't need. */
export async function showFirstFrame() {
  // The order matters: the finishes take the texture pipeline, the controls take the camera and
  // canvas, and the ground takes the finishes.
  mark('dataReadyMs')
  createTextures()
  viewer.finishFactory = createFinishMaterials(viewer.texturePipeline)
  const renderer = createRenderer()
  viewer.renderer = renderer
  viewer.scene = new Scene()
  viewer.camera = new PerspectiveCamera(42, innerWidth / innerHeight, 1, 12_000)
  createControls(renderer.domElement)
  // Read only now, because camera, scene and controls didn't exist on the viewer before.
  const { deviceProfile, stage, scene, camera, controls } = viewer
  viewer.visuals = createVisuals({
    renderer,
    scene,
    camera,
    controls,
    stage,
    invalidate,
    waitForQuiet,
    // A function and not a number, so that the visuals see each later change of level.
    modelChanges: () => viewer.counters.lodActivated,
    initialQuality: deviceProfile.quality,
  })
  byId<HTMLSelectElement>('quality').value = deviceProfile.quality
  stage.dataset.deviceProfile = deviceProfile.lightweight ? 'mobile' : 'desktop'
  createGround()
  createMapSettingsDialog({ invalidate: reframe })
  // The two factors are inverse, so one press of each multiplies to 1.
  byId('zoom-in').addEventListener('click', () => zoomStep(0.72))
  byId('zoom-out').addEventListener('click', () => zoomStep(1 / 0.72))
  addEventListener('resize', resizeRenderer)
  viewer.motionResolution = deviceProfile.lightweight // the second picture is the sharp one
  resizeRenderer()
  // Registered before the first level is activated, or that level would miss it.
  onLevelActivated(applyVisibility)
  // The default comes first, and a link or stored view may then replace it.
  setCampusView('all')
  restoreStartView()

  await activateLod(2)
  mark('assetsReadyMs')
  viewer.visuals.updateShadows(true)
  if (!EARLIER_BUILD) {
    wearPlainLook([viewer.datumPlane, ...viewer.modelRoot!.children.filter((node) => node instanceof Mesh)])
  }
  // Shaders are compiled before the first frame, so that drawing it doesn't have to wait for them.
  await viewer.visuals.compileScene()
  mark('shadersReadyMs')
  // Loading and compiling both take a while. If the context went meanwhile, this throws before
  // `ready` is set and before the loading screen is hidden.
  refuseWhenLost()

  renderFrame()
  viewer.ready = true
  // Also opens the way for runAcceptance, which does nothing while this is empty.
  viewer.readyAt = performance.now()
  stage.dataset.finishesReady = 'false'
  byId('loading').hidden = true
  mark('readyMs')
  if (!EARLIER_BUILD) requestAnimationFrame(() => postToHost({ type: 'quelmaris-map-visible' }))
  invalidate()
  // Whoever awaits this function goes on only after the browser has had a chance to paint the
  // picture.
  await nextPaint()
}
