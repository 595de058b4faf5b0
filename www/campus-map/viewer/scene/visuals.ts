/*
 * Turns render settings, weather and quality into the light of the scene and draws its frames
 * through a composer. A change of light goes through configure, which sets lights and uniforms,
 * invalidates the reflections, refits the shadows and asks for a frame; render then prepares the
 * mirrors before the composer runs. A shared generation counter ties slow work to this: outside
 * the earlier build, prepareEnvironment and compileScene note it before they wait and start over
 * when it has moved.
 */
import {
  Color,
  DirectionalLight,
  FogExp2,
  HalfFloatType,
  HemisphereLight,
  MathUtils,
  type Object3D,
  type PerspectiveCamera,
  type Scene,
  Vector3,
  type WebGLRenderer,
  WebGLRenderTarget,
} from 'three'
import { EffectComposer } from 'three/addons/postprocessing/EffectComposer.js'
import { GTAOPass } from 'three/addons/postprocessing/GTAOPass.js'
import { OutputPass } from 'three/addons/postprocessing/OutputPass.js'
import { RenderPass } from 'three/addons/postprocessing/RenderPass.js'
import { EARLIER_BUILD } from '../earlier/build'
import { WETNESS_UNIFORM } from '../finishes/apply-finish-shader'
import type { ReflectionFrame } from '../reflections/capture'
import { createGlassReflection } from '../reflections/glass'
import { createGroundReflection } from '../reflections/ground'
import { createWaterReflection } from '../reflections/water'
import { createEnvironment } from './environment'
import type { CampusOrbitControls } from './orbit-controls'
import {
  LIGHT_PRESETS,
  type LightPreset,
  LOW_SUN,
  normalizeRenderSettings,
  QUALITY_PRESETS,
  type Quality,
  qualityOf,
  RENDER_SETTINGS_DEFAULTS,
  type RenderSettings,
} from './render-settings'
import { createSky } from './sky'
import { fogDensity, WEATHER_PRESETS, type WeatherMode, weatherModeOf } from './weather-presets'

/**
 * Has to fit the shadow camera's range of 1 to 7000: the shadow centre lies 3000 from the sun,
 * which leaves about 3000 in front of it and 4000 behind.
 */
const SUN_DISTANCE = 3000
/** From this distance on only the sky is mirrored. */
const FAR_VIEW = 1500

interface Options {
  renderer: WebGLRenderer
  scene: Scene
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  stage: HTMLElement
  invalidate(): void
  /** Resolves when nobody moves the view. */
  waitForQuiet(): Promise<void>
  /** Changes whenever another model level is shown. */
  modelChanges(): number
  initialQuality: Quality
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))

/** Sky, sun, reflections and what happens to the picture after it is drawn. */
export function createVisuals({
  renderer,
  scene,
  camera,
  controls,
  stage,
  invalidate,
  waitForQuiet,
  modelChanges,
  initialQuality,
}: Options) {
  let quality = initialQuality
  let weather: WeatherMode = 'clear'
  let settings: RenderSettings = { ...RENDER_SETTINGS_DEFAULTS }
  /** Counts changes of the settings, so that slow work notices that it is outdated. */
  let generation = 0
  let hasEnvironment = false
  let preparing = false
  /** The first pictures do without mirrors and the shade of corners, which take as long as all the rest. */
  let isComplete = EARLIER_BUILD
  let size: [number, number] = [1, 1]

  const reflections = {
    ground: createGroundReflection(renderer, scene, camera),
    water: createWaterReflection(scene, camera),
    glass: createGlassReflection(scene, camera),
  }
  const eachReflection = Object.values(reflections)
  const sky = createSky()
  const fill = new HemisphereLight('#d6e6f3', '#717164')
  const sun = new DirectionalLight()
  sun.castShadow = true
  sun.shadow.mapSize.setScalar(QUALITY_PRESETS[quality].shadow)
  Object.assign(sun.shadow, { radius: 3, bias: -0.00008, normalBias: 0.1 })
  Object.assign(sun.shadow.camera, { near: 1, far: 7000 })
  const fog = new FogExp2('#d4e4ed')
  scene.fog = fog
  scene.add(sky, fill, sun, sun.target)
  const environment = createEnvironment(renderer, scene, sky)

  const samples = quality === 'balanced' ? 2 : 4
  const composer = new EffectComposer(renderer, new WebGLRenderTarget(1, 1, { samples, type: HalfFloatType }))
  // resize gets device pixels already; a higher ratio would multiply them a second time.
  composer.setPixelRatio(1)
  const occlusion = new GTAOPass(scene, camera, 1, 1)
  occlusion.updateGtaoMaterial({
    radius: 3.2,
    thickness: 1.4,
    distanceExponent: 1.5,
    scale: 1,
    samples: 12,
  })
  // The order matters: occlusion darkens the picture the first pass drew, and OutputPass comes
  // last because it applies tone mapping and the output colour space.
  composer.addPass(new RenderPass(scene, camera))
  composer.addPass(occlusion)
  composer.addPass(new OutputPass())

  /** Programs depend on what is drawn into; the scene is drawn into the composer. */
  function intoComposer<Result>(work: () => Result) {
    // The old target is put back as soon as work returns, also when it throws. If work returns a
    // promise, just its synchronous part sees the composer's buffer; compileAsync sets up its
    // programs in that part.
    const target = renderer.getRenderTarget()
    renderer.setRenderTarget(composer.readBuffer)
    try {
      return work()
    } finally {
      renderer.setRenderTarget(target)
    }
  }

  const sunDirection = new Vector3()
  const shadowCentre = new Vector3(Number.POSITIVE_INFINITY, 0, 0)
  let shadowSize = 0

  function applyLight() {
    const { elevation, azimuth, sunlight, ambient, reflection, exposure } = settings
    const { cloud, sun: sunShare, ambient: fillShare, color } = WEATHER_PRESETS[weather]
    // The polar angle counts from straight up, hence 90 minus the elevation: a sun 30° high gives
    // 60°, and y = cos 60° = 0.5.
    sunDirection.setFromSphericalCoords(1, MathUtils.degToRad(90 - elevation), MathUtils.degToRad(azimuth))
    const { uniforms } = sky.material
    uniforms.sunPosition!.value.copy(sunDirection)
    // Some cloud stays in fine weather: clear has 0 and gets 0.3, while mist keeps its 0.5.
    uniforms.weatherCloud!.value = Math.max(0.3, cloud)

    const isLow = elevation < LOW_SUN
    sun.color = new Color(isLow ? '#ffdbb6' : '#fff3e8')
    sun.intensity = sunlight * sunShare
    fill.intensity = ambient * fillShare
    fog.color.set(weather === 'clear' ? (isLow ? '#e4daca' : '#d4e4ed') : color)
    scene.environmentIntensity = reflection
    renderer.toneMappingExposure = exposure
    occlusion.blendIntensity = settings.occlusion
    WETNESS_UNIFORM.value = settings.wetness
  }

  const rebuildEnvironment = () => environment.rebuild(settings, weather === 'clear' || weather === 'cloudy')

  // Merges the changes into the current settings, so a partial change keeps the rest. With rebuild
  // false the environment is neither rebuilt nor invalidated, but reflections and shadows are
  // still renewed and generation still rises, which makes a running prepareEnvironment start
  // again.
  function configure(changes: Partial<RenderSettings> = {}, { rebuild = true } = {}) {
    generation += 1
    settings = normalizeRenderSettings({ ...settings, ...changes })
    applyLight()
    // While an environment is being prepared, a rebuild here would put new light on the screen too
    // early; the loop in prepareEnvironment sees the new generation and rebuilds by itself.
    if (rebuild && hasEnvironment && !preparing) rebuildEnvironment()
    if (rebuild) environment.invalidate()
    for (const reflection of eachReflection) reflection.invalidate()
    shadowSize = 0
    updateShadows(true)
    invalidate()
  }

  /** Keeps the shadows around what the camera looks at; true when they are drawn anew. */
  function updateShadows(force = false) {
    // Half the width of the shadowed square: seen from 1000 away it is 650, from 100 it is raised
    // to 100, and from 3000 it is cut from 1950 to 1700.
    const next = MathUtils.clamp(camera.position.distanceTo(controls.target) * 0.65, 100, 1700)
    // Small moves keep the old shadow map. With a size of 650, a next size of 747.5 (distance
    // 1150) differs by less than 130 and passes, while 812.5 (distance 1250) doesn't. The target
    // must also have moved less than 15% of the next size.
    const isClose =
      Math.abs(next - shadowSize) < 0.2 * shadowSize && controls.target.distanceTo(shadowCentre) < 0.15 * next
    if (!force && isClose) return false
    shadowSize = next
    shadowCentre.copy(controls.target)
    sun.target.position.copy(shadowCentre)
    sun.position.copy(shadowCentre).addScaledVector(sunDirection, SUN_DISTANCE)
    Object.assign(sun.shadow.camera, { left: -next, right: next, top: next, bottom: -next })
    sun.shadow.camera.updateProjectionMatrix()
    renderer.shadowMap.needsUpdate = true
    return true
  }

  const lightOnScreen = () => ({
    environment: scene.environment,
    background: scene.background,
    skyIsVisible: sky.visible,
    turn: scene.environmentRotation.y,
  })
  // Puts back what lightOnScreen read. Both have to cover the same values, or part of the prepared
  // light would show while programs still compile.
  function show(light: ReturnType<typeof lightOnScreen>) {
    scene.environment = light.environment
    scene.background = light.background
    sky.visible = light.skyIsVisible
    scene.environmentRotation.y = light.turn
  }

  /** Compiles everything for the new light while the old one stays on the screen. */
  async function prepareEnvironment() {
    // A second call returns at once and doesn't wait for the one that is running.
    if (preparing) return
    if (EARLIER_BUILD) {
      hasEnvironment = true
      return configure()
    }
    preparing = true
    stage.dataset.environmentPreparing = 'true'
    const before = lightOnScreen()
    hasEnvironment = true
    try {
      for (;;) {
        // Noted before the rebuild, so that a change of settings or model during either wait below
        // shows up as a difference.
        const [atGeneration, atModel] = [generation, modelChanges()]
        rebuildEnvironment()
        const prepared = lightOnScreen()
        const compiled = intoComposer(() => renderer.compileAsync(scene, camera))
        // Back to the old light before the first await, because frames may be drawn while the
        // compilation runs.
        show(before)
        await compiled
        await waitForQuiet()
        // Say the weather changes during the wait: generation goes from 4 to 5, the prepared light
        // is dropped and the loop rebuilds from the new settings, with the old light still on the
        // screen.
        if (atGeneration !== generation || atModel !== modelChanges()) continue
        show(prepared)
        stage.dataset.environmentPrepared = environment.isPhotographed ? 'hdr' : 'procedural'
        break
      }
    } finally {
      // Also after a failure, or configure would no longer rebuild and compileScene would wait
      // forever.
      preparing = false
      stage.dataset.environmentPreparing = 'false'
    }
    invalidate()
  }

  // Needs the constants above, so it comes after them. It calls invalidate before createVisuals
  // has returned, so the caller's function must not rely on the result yet.
  configure(LIGHT_PRESETS.day)

  return {
    configure,
    daylight: (name: string = 'day') =>
      configure(LIGHT_PRESETS[Object.hasOwn(LIGHT_PRESETS, name) ? (name as LightPreset) : 'day']),
    setWeather(mode: string) {
      weather = weatherModeOf(mode)
      configure()
    },
    setQuality(key: string) {
      quality = qualityOf(key)
      const { shadow } = QUALITY_PRESETS[quality]
      if (sun.shadow.mapSize.x !== shadow) {
        sun.shadow.mapSize.setScalar(shadow)
        // three.js creates the shadow map when there is none, so the old one has to go before the
        // new size counts.
        sun.shadow.map?.dispose()
        sun.shadow.map = null
      }
      environment.invalidate()
      updateShadows(true)
      invalidate()
    },
    /** In device pixels. */
    resize(width: number, height: number) {
      size = [width, height]
      // The composer also gives its passes the full size, so occlusion is halved afterwards: 1920
      // × 1080 becomes 960 × 540, and never less than 1 × 1.
      composer.setSize(width, height)
      occlusion.setSize(Math.max(1, Math.round(width / 2)), Math.max(1, Math.round(height / 2)))
    },
    render(moving = false) {
      const { reflection: strength, wetness } = settings
      fog.density = fogDensity(settings.haze, weather, camera.position.distanceTo(controls.target))
      const shown = isComplete ? quality : 'balanced'
      const frame: ReflectionFrame = { moving, quality: shown, strength, wetness }
      for (const reflection of eachReflection) reflection.prepare(frame)
      occlusion.enabled = QUALITY_PRESETS[shown].ao && !moving && settings.occlusion > 0
      composer.render()
    },
    updateShadows,
    updateEnvironment() {
      if (preparing || !environment.exists) return
      const distance = camera.position.distanceTo(controls.target)
      environment.follow(controls.target, quality === 'balanced' || distance > FAR_VIEW)
    },
    async loadEnvironment({ mobile = false, beforePrepare = async () => {} } = {}) {
      if (!EARLIER_BUILD) intoComposer(() => environment.compile())
      await environment.load(mobile, beforePrepare)
      await prepareEnvironment()
    },
    prepareEnvironment,
    /** Compiles what an object needs, so that its first frame doesn't wait for it. */
    async compileScene(object: Object3D = scene) {
      // Waits for a running prepareEnvironment, compiles, and goes round again when light or
      // settings changed meanwhile, since the programs may no longer fit.
      for (;;) {
        while (preparing) await nextFrame()
        const [atGeneration, light] = [generation, scene.environment]
        // The third argument lends the object the lights and environment of the scene, also when
        // it hasn't been added yet.
        await intoComposer(() => renderer.compileAsync(object, camera, scene))
        if (EARLIER_BUILD) return
        if (!preparing && light === scene.environment && atGeneration === generation) return
      }
    },
    /** All surfaces are there: from now on they are mirrored too. */
    complete() {
      isComplete = true
      invalidate()
    },
    attachWater(root: Object3D | null) {
      reflections.water.attach(root)
      reflections.glass.attach(root)
    },
    invalidateEnvironment() {
      environment.invalidate()
      for (const reflection of eachReflection) reflection.invalidate()
    },
    get quality() {
      return quality
    },
    get size(): [number, number] {
      return [...size]
    },
    // Mind the names: shadowSize is the resolution of the map, while shadowRadius is the half
    // width that the closure calls shadowSize. Once render has run, ambientOcclusion tells what
    // its last call decided.
    diagnostics: () => ({
      quality,
      weather,
      settings: { ...settings },
      groundReflection: reflections.ground.diagnostics,
      waterReflection: reflections.water.diagnostics,
      glassReflection: reflections.glass.diagnostics,
      ambientOcclusion: occlusion.enabled,
      shadowSize: sun.shadow.mapSize.toArray(),
      shadowRadius: shadowSize,
      indirectLighting: 'PMREM image-based approximation; no traced GI',
      skySource: environment.isPhotographed ? 'invented overcast sky' : 'procedural atmosphere',
      wetness: WETNESS_UNIFORM.value,
      environment: environment.isLocal ? 'cached campus reflection' : 'procedural daylight',
      resolution: [...size],
    }),
  }
}

export type Visuals = ReturnType<typeof createVisuals>
