/*
 * Supplies the scene's environment light from one of three sources and switches between them.
 * `load` fetches the photographed sky in the background, `rebuild` chooses between it and the
 * drawn one, and `follow` decides for each view whether that sky or a capture of the campus is
 * used. A loaded photograph has no effect until the next `rebuild`. The `stale` flag links them:
 * whatever changes the light sets it, and the next close view captures anew.
 */
import {
  CubeCamera,
  EquirectangularReflectionMapping,
  HalfFloatType,
  MathUtils,
  type Object3D,
  PMREMGenerator,
  Scene,
  type Texture,
  Vector3,
  WebGLCubeRenderTarget,
  type WebGLRenderer,
  type WebGLRenderTarget,
} from 'three'
import type { Sky } from 'three/addons/objects/Sky.js'
import { assetUrl } from '../data/asset-url'
import { isReflector } from '../reflections/capture'
import { inTime } from '../shared/in-time'
import { LOW_SUN, type RenderSettings } from './render-settings'

/** How far the view may move before the campus is captured again. */
const CAPTURE_REACH = 120
/** How long a photographed sky may travel, in ms: all surfaces wait for it. */
const LONGEST_WAY = 20_000
const SKIES = {
  small: '/campus-map/data/materials/mobile/overcast_soil_puresky_256.hdr',
  full: '/campus-map/data/materials/overcast_soil_puresky_1k.hdr',
}

/**
 * The light that comes from everywhere: from the drawn sky, from a photographed one, or from the campus itself
 * around the point that the camera looks at.
 */
export function createEnvironment(renderer: WebGLRenderer, scene: Scene, sky: Sky) {
  const generator = new PMREMGenerator(renderer)
  const cube = new WebGLCubeRenderTarget(256, { type: HalfFloatType })
  const cubeCamera = new CubeCamera(1, 12_000, cube)
  const skyOnly = new Scene()
  // An object has only one parent, so the sky is cloned; the clone shares the material and stays
  // visible when the sky in the scene is hidden.
  skyOnly.add(sky.clone())

  let fromSky: WebGLRenderTarget | undefined
  let photographed: { image: Texture; light: WebGLRenderTarget } | undefined
  let usesPhotograph = false
  let turn = 0
  let local: WebGLRenderTarget | undefined
  let stale = true
  // Infinitely far away, so that the first close view counts as out of reach.
  const capturedAt = new Vector3(Number.POSITIVE_INFINITY, 0, 0)

  const global = () => (usesPhotograph ? photographed!.light : fromSky)?.texture ?? null

  function takeGlobal() {
    scene.environment = global()
    // Only the photograph has to be turned to the sun's azimuth.
    scene.environmentRotation.set(0, usesPhotograph ? turn : 0, 0)
  }

  function takeLocal() {
    scene.environment = local!.texture
    scene.environmentRotation.set(0, 0, 0)
  }

  function capture(target: Vector3) {
    // The campus is captured under the sky's light; lit by the previous capture, each one would
    // feed on the last.
    takeGlobal()
    const mirrors: Object3D[] = []
    // Collects only what is visible, so showing all of them again afterwards cannot reveal a
    // mirror that was hidden before.
    scene.traverseVisible((node) => {
      if (isReflector(node)) mirrors.push(node)
    })
    for (const mirror of mirrors) mirror.visible = false
    try {
      // At least 18 high: a target at 0 gives 18, one at 10 gives 22.
      cubeCamera.position.set(target.x, Math.max(18, target.y + 12), target.z)
      cubeCamera.update(renderer, scene)
    } finally {
      for (const mirror of mirrors) mirror.visible = true
    }
    // The old capture is released only once its successor exists. If something fails before that,
    // it stays usable, and `stale` keeps its value.
    const old = local
    local = generator.fromCubemap(cube.texture)
    old?.dispose()
    capturedAt.copy(target)
    stale = false
  }

  return {
    get isPhotographed() {
      return usesPhotograph
    },
    get isLocal() {
      return local !== undefined && scene.environment === local.texture
    },
    get exists() {
      return global() !== null
    },
    compile() {
      generator.compileEquirectangularShader()
      generator.compileCubemapShader()
    },
    invalidate() {
      stale = true
    },
    /** Takes light and background from the sky that suits the settings. */
    rebuild({ elevation, azimuth }: RenderSettings, allowsPhotograph: boolean) {
      // Guarantees that `photographed` is set whenever usesPhotograph is true, which `global`
      // relies on.
      usesPhotograph = photographed !== undefined && elevation >= LOW_SUN && allowsPhotograph
      turn = MathUtils.degToRad(azimuth)
      sky.visible = !usesPhotograph
      scene.background = usesPhotograph ? photographed!.image : null
      scene.backgroundIntensity = 0.78
      scene.backgroundBlurriness = 0.015
      scene.backgroundRotation.set(0, turn, 0)
      if (!usesPhotograph) {
        const old = fromSky
        fromSky = generator.fromScene(skyOnly, 0.025, 0.1, 30_000)
        old?.dispose()
      }
      takeGlobal()
      // The last capture shows the campus in the former light.
      stale = true
    },
    /** Close views mirror the campus around them, far ones only the sky. */
    follow(target: Vector3, isFar: boolean) {
      if (isFar) return takeGlobal()
      if (stale || target.distanceTo(capturedAt) > CAPTURE_REACH) {
        // `capture` switches to the sky's light before it can fail, so both values are restored.
        // The angle around y is enough, since the other two stay 0.
        const before = { map: scene.environment, turn: scene.environmentRotation.y }
        try {
          capture(target)
        } catch (failure) {
          scene.environment = before.map
          scene.environmentRotation.y = before.turn
          throw failure
        }
      }
      takeLocal()
    },
    async load(mobile: boolean, beforePrepare: () => Promise<void>) {
      try {
        const travelling = import('three/addons/loaders/HDRLoader.js').then(({ HDRLoader }) =>
          new HDRLoader().loadAsync(assetUrl(mobile ? SKIES.small : SKIES.full)),
        )
        const image = await inTime(travelling, LONGEST_WAY, 'Sky timeout')
        // Lets the caller put off the costly preparation on the GPU after the download is done.
        await beforePrepare()
        image.mapping = EquirectangularReflectionMapping
        // Assigned last and as a whole, so a failure leaves the drawn sky in use; the promise
        // resolves either way.
        photographed = { image, light: generator.fromEquirectangular(image) }
      } catch (failure) {
        console.warn('HDR environment unavailable; procedural daylight retained', failure)
      }
    },
  }
}
