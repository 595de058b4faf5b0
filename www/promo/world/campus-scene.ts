/*
 * Loads the campus model and shows it in a canvas that the visitor can turn. `openCampus` fetches
 * and sizes the model, sets up light, camera and controls, and hands back an object to change the
 * view or tear everything down. There is no endless render loop: camera moves, resizing and a
 * return to view each ask for a draw. The caller's signal cancels loading and also silences later
 * draws, but a finished scene still has to be disposed.
 */
import {
  ACESFilmicToneMapping,
  Box3,
  Color,
  DirectionalLight,
  HemisphereLight,
  type Material,
  type Mesh,
  type Object3D,
  PCFShadowMap,
  PerspectiveCamera,
  Scene,
  Texture,
  Vector3,
  WebGLRenderer,
} from 'three'
import { OrbitControls } from 'three/addons/controls/OrbitControls.js'
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js'
import { PROMO_CAMPUS_MODEL } from '../../../contracts/promo-model'
import { type CampusView, placeFor } from './views'

/**
 * The caller owns this and has to call `dispose`, which gives back the graphics memory, the
 * listeners and the canvas.
 */
export interface CampusScene {
  show(view: CampusView): void
  dispose(): void
}

interface Options {
  container: HTMLElement
  signal: AbortSignal
  /**
   * A function, not a value, so that a preference changed later counts for the next move.
   */
  isQuiet: () => boolean
  onLost: () => void
}

async function loadModel(signal: AbortSignal) {
  const answer = await fetch(PROMO_CAMPUS_MODEL.url, { signal })
  // `fetch` rejects on network failure or abort but resolves for a status such as 404, so that
  // case is turned into an error here.
  if (!answer.ok) throw new Error('model unavailable')
  const { scene } = await new GLTFLoader().parseAsync(await answer.arrayBuffer(), '')
  return scene
}

/** Frees each geometry, material and texture once. */
function disposeSceneGraph(root: Object3D) {
  // A set, because several meshes may share one material; the textures are gathered the same way.
  const materials = new Set<Material>()
  root.traverse((object) => {
    const { geometry, material } = object as Partial<Mesh>
    geometry?.dispose()
    // A mesh may have one material or an array, and a group has none. `flat` brings these to one
    // list, and the test skips undefined.
    for (const one of [material].flat()) if (one) materials.add(one)
  })
  const textures = new Set<Texture>()
  for (const material of materials) {
    for (const value of Object.values(material)) if (value instanceof Texture) textures.add(value)
    material.dispose()
  }
  for (const texture of textures) texture.dispose()
}

function createRenderer() {
  const renderer = new WebGLRenderer({
    antialias: true,
    powerPreference: 'low-power',
    preserveDrawingBuffer: true,
  })
  // Caps the cost on dense screens: at a ratio of 3 it draws at 1.5, a quarter of the pixels.
  renderer.setPixelRatio(Math.min(devicePixelRatio, 1.5))
  renderer.toneMapping = ACESFilmicToneMapping
  renderer.toneMappingExposure = 0.94
  renderer.shadowMap.enabled = true
  renderer.shadowMap.type = PCFShadowMap
  // Sun and model stand still, so the shadows are computed for the first draw and then reused.
  // Anything that moves an object or the light later must set `needsUpdate` again.
  renderer.shadowMap.autoUpdate = false
  renderer.shadowMap.needsUpdate = true
  return renderer
}

function createSun() {
  const sun = new DirectionalLight('#ffedcb', 2.5)
  sun.position.set(-6, 12, 8)
  sun.castShadow = true
  sun.shadow.mapSize.set(1024, 1024)
  // The shadow box is 16 units across, for a model 12 units on its longer side. What lies outside
  // it casts no shadow.
  Object.assign(sun.shadow.camera, { left: -8, right: 8, bottom: -8, top: 8, near: 0.1, far: 40 })
  sun.shadow.normalBias = 0.015
  sun.shadow.bias = -0.0002
  return sun
}

/** Makes the model 12 units wide, with its middle at the origin. */
function bringToSize(model: Object3D) {
  const size = new Box3().setFromObject(model).getSize(new Vector3())
  // The longer ground side decides: a model of 300 by 200 gets the factor 0.04 and becomes 12 by
  // 8.
  model.scale.setScalar(12 / Math.max(size.x, size.z))
  // Measured again after scaling, since the earlier box would give an offset in the old size.
  model.position.sub(new Box3().setFromObject(model).getCenter(new Vector3()))
  model.traverse((object) => {
    object.castShadow = true
    object.receiveShadow = true
  })
}

/** The middle of the teaching and living houses, on the ground. */
function findTarget(model: Object3D) {
  const houses = new Box3()
  // The model was moved after its last measurement, and `expandByObject` does not refresh an
  // object's ancestors, so stale matrices would shift the result.
  model.updateWorldMatrix(true, true)
  model.traverse((object) => {
    // A name counts if it starts with T or V and a digit, or with the given word: `T3-roof`
    // matches, `Tree` does not. With no match the origin is used.
    if (/^([TV]\d|体育馆)/.test(object.name)) houses.expandByObject(object)
  })
  return houses.isEmpty() ? new Vector3() : houses.getCenter(new Vector3()).setY(0)
}

/** Lets something pass in 0.85 seconds; `end` goes to its end at once, `stop` leaves it where it is. */
function pass(step: (share: number) => void) {
  const start = performance.now()
  let running = true
  let frame = requestAnimationFrame(function next(now) {
    // A frame's timestamp can be slightly earlier than `start`, hence the lower bound of 0. At 425
    // ms the time is 0.5.
    const time = Math.min(1, Math.max(0, (now - start) / 850))
    running = time < 1
    // Requested before `step`, so that a `stop` called from within `step` cancels this frame too.
    if (running) frame = requestAnimationFrame(next)
    // Slow at both ends: 0.25 gives 0.0625, 0.5 gives 0.5 and 0.75 gives 0.9375.
    step(time < 0.5 ? 4 * time ** 3 : 1 - (2 - 2 * time) ** 3 / 2)
  })
  function stop() {
    running = false
    cancelAnimationFrame(frame)
  }
  return {
    stop,
    end() {
      // A move that has finished or was stopped is not pushed to its end.
      if (!running) return
      stop()
      step(1)
    },
  }
}

/** Builds the campus in the container; without an answer, the caller has left meanwhile. */
export async function openCampus({
  container,
  signal,
  isQuiet,
  onLost,
}: Options): Promise<CampusScene | undefined> {
  const model = await loadModel(signal)
  // An abort during the download rejects, but parsing cannot be interrupted, so a model may arrive
  // after the caller has left and is freed here.
  if (signal.aborted) {
    disposeSceneGraph(model)
    return
  }
  let renderer: WebGLRenderer
  try {
    // The constructor throws where WebGL is unavailable. The model is freed before the error goes
    // on to the caller.
    renderer = createRenderer()
  } catch (error) {
    disposeSceneGraph(model)
    throw error
  }

  const canvas = renderer.domElement
  const scene = new Scene()
  scene.background = new Color('#c5d1b9')
  bringToSize(model)
  scene.add(model, new HemisphereLight('#fffbea', '#64785b', 1.8), createSun())
  const camera = new PerspectiveCamera(36, 1, 0.01, 150)
  container.append(canvas)

  const controls = new OrbitControls(camera, canvas)
  controls.enablePan = false
  controls.enableZoom = false
  // Dragging is for a mouse or similar pointer; elsewhere the view changes through `show`.
  controls.enabled = matchMedia('(pointer:fine)').matches
  controls.minPolarAngle = 0.12
  // About 83 degrees from straight above, which keeps the camera over the horizon.
  controls.maxPolarAngle = 0.46 * Math.PI
  canvas.style.touchAction = 'pan-y' // the controls would hold the page under a finger
  const target = findTarget(model)
  controls.target.copy(target)

  let visible = true
  let travel: ReturnType<typeof pass> | undefined

  function draw() {
    if (!signal.aborted && visible && !document.hidden) renderer.render(scene, camera)
  }

  const destination = (view: CampusView) =>
    new Vector3(...placeFor(view, target, container.clientWidth, container.clientHeight))

  function standAt(place: Vector3) {
    camera.position.copy(place)
    // `update` returns true after sending `change`, whose listener draws. Drawing here only in the
    // other case gives one draw either way.
    if (!controls.update()) draw() // a change draws by itself
  }

  function show(view: CampusView) {
    // Two moves at once would pull the camera back and forth. The new one starts from wherever the
    // old one left it.
    travel?.stop()
    const to = destination(view)
    if (isQuiet()) return standAt(to)
    const from = camera.position.clone()
    // `lerp` changes the vector it is called on, so each frame works on a copy of `from`.
    travel = pass((share) => standAt(from.clone().lerp(to, share)))
  }

  function resize() {
    const { clientWidth: width, clientHeight: height } = container
    // `false` leaves the canvas's CSS size alone. Resizing clears the buffer, which is why a draw
    // follows in the same call.
    renderer.setSize(width, height, false)
    camera.aspect = width / Math.max(1, height)
    camera.updateProjectionMatrix()
    draw()
  }

  const sizes = new ResizeObserver(resize)
  const views = new IntersectionObserver((reports) => {
    visible = reports.at(-1)!.isIntersecting
    // Out of sight, the camera goes straight to its destination, so the chosen view is there on
    // return.
    if (!visible) travel?.end()
    draw()
  })
  const listeners = new AbortController()
  const stopTravel = () => travel?.stop()
  // Only stops the move and tells the caller; freeing the scene stays with whoever holds it.
  function lose(event: Event) {
    event.preventDefault()
    stopTravel()
    onLost()
  }

  sizes.observe(container)
  views.observe(container)
  document.addEventListener('visibilitychange', draw, { signal: listeners.signal })
  canvas.addEventListener('webglcontextlost', lose, { signal: listeners.signal })
  controls.addEventListener('start', stopTravel)
  controls.addEventListener('change', draw)
  standAt(destination('overview'))
  // Replaces the provisional aspect of 1 with the real one at once, without waiting for the
  // observer.
  resize()

  return {
    show,
    dispose() {
      // The order matters. Moves, observers and listeners end first, so nothing draws with freed
      // resources, and the context loss forced below is not reported through `onLost` as a
      // failure. Forcing it releases the context, of which browsers allow only a limited number.
      stopTravel()
      sizes.disconnect()
      views.disconnect()
      listeners.abort()
      controls.dispose()
      disposeSceneGraph(scene)
      renderer.dispose()
      renderer.forceContextLoss()
      canvas.remove()
    },
  }
}
