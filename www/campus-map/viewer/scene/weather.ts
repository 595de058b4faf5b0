/*
 * Keeps the chosen weather in step between the page's controls, local storage and the visuals, and
 * moves the rain. A change of mode or motion ends in apply, which passes the mode on and asks for
 * a frame. update advances the phase while rain falls and has the streaks placed around the
 * target; its answer tells the caller whether the rain needs further frames.
 */
import {
  BufferAttribute,
  BufferGeometry,
  DynamicDrawUsage,
  LineBasicMaterial,
  LineSegments,
  MathUtils,
  type PerspectiveCamera,
  type Scene,
} from 'three'
import { byId } from '../shared/page'
import type { CampusOrbitControls } from './orbit-controls'
import { WEATHER_PRESETS, type WeatherMode, weatherModeOf } from './weather-presets'

const KEY = 'campus-weather'
const STREAKS = 1800

function readMode() {
  // Storage may be blocked and throw; fine weather is shown then.
  try {
    return weatherModeOf(localStorage.getItem(KEY))
  } catch {
    return 'clear'
  }
}

/** Lines that fall around the point looked at. */
export function createStreaks(random = Math.random) {
  // Three numbers per streak, for x, height and z, drawn once so that a streak keeps its place in
  // the square; positions holds six, for its two ends.
  const seeds = Float32Array.from({ length: STREAKS * 3 }, random)
  const positions = new BufferAttribute(new Float32Array(STREAKS * 6), 3).setUsage(DynamicDrawUsage)
  const streaks = new LineSegments(
    new BufferGeometry().setAttribute('position', positions),
    new LineBasicMaterial({ color: 0xc6e2f2, transparent: true, opacity: 0.46, depthWrite: false }),
  )
  streaks.name = 'Simulated rainfall'
  // The positions change without a new bounding sphere, so culling by it could hide rain that is
  // in view.
  streaks.frustumCulled = false
  streaks.raycast = () => {}
  streaks.visible = false

  return {
    streaks,
    /** `phase` in seconds of rain; the streaks fill a square of this size. */
    place(target: { x: number; z: number }, size: number, phase: number) {
      const { array } = positions
      for (let streak = 0; streak < STREAKS; streak += 1) {
        const seed = streak * 3
        // A drop falls 0.3 of the height per second and is back where it began after about 3.3 s.
        // The Euclidean modulo keeps negative values between 0 and 1: −0.2 becomes 0.8.
        const fall = MathUtils.euclideanModulo(seeds[seed + 1]! - 0.3 * phase, 1)
        const x = target.x + (seeds[seed]! - 0.5) * size
        const y = 4 + fall * 0.65 * size
        const z = target.z + (seeds[seed + 2]! - 0.5) * size
        const at = streak * 6
        array[at] = x
        array[at + 1] = y
        array[at + 2] = z
        array[at + 3] = x - 0.0018 * size
        array[at + 4] = y + 0.009 * size
        array[at + 5] = z
      }
      positions.needsUpdate = true
    },
  }
}

/** The weather that is chosen in the map settings, and its rain. */
export function createWeather(
  scene: Scene,
  camera: PerspectiveCamera,
  controls: CampusOrbitControls,
  visuals: { setWeather(mode: WeatherMode): void },
  invalidate: () => void,
) {
  const select = byId<HTMLSelectElement>('weather')
  const motion = byId<HTMLInputElement>('weather-motion')
  const note = byId('weather-note')
  const reducedMotion = matchMedia('(prefers-reduced-motion: reduce)')
  const { streaks, place } = createStreaks()
  scene.add(streaks)
  let mode = readMode()
  let phase = 0
  let last: number | undefined

  function apply() {
    const isRain = mode === 'rain'
    select.value = mode
    streaks.visible = isRain
    motion.disabled = !isRain
    const paused = isRain && !motion.checked ? ' · 雨丝已暂停' : ''
    note.textContent = `${WEATHER_PRESETS[mode].label} · 模拟效果${paused}`
    visuals.setWeather(mode)
    // The next update starts afresh, so time spent paused or in other weather doesn't move the
    // rain.
    last = undefined
    try {
      localStorage.setItem(KEY, mode)
    } catch {
      // the choice lasts for this page only
    }
    invalidate()
  }

  motion.checked = !reducedMotion.matches
  select.addEventListener('change', () => {
    mode = weatherModeOf(select.value)
    apply()
  })
  motion.addEventListener('change', apply)
  reducedMotion.addEventListener('change', () => {
    motion.checked = !reducedMotion.matches
    apply()
  })
  document.addEventListener('visibilitychange', () => {
    last = undefined
    invalidate()
  })
  apply()

  return {
    get mode() {
      return mode
    },
    /** Moves the rain; true while it falls. */
    update(time: number, busy: boolean) {
      const falls = mode === 'rain' && motion.checked && !document.hidden && !busy
      // A gap of 200 ms counts as 50, so a slow frame doesn't make the rain jump.
      if (falls && last !== undefined) phase += MathUtils.clamp((time - last) / 1000, 0, 0.05)
      last = falls ? time : undefined
      // Paused rain is still placed below, so that it follows the camera.
      if (mode !== 'rain') return false
      const size = MathUtils.clamp(1.4 * camera.position.distanceTo(controls.target), 150, 6500)
      place(controls.target, size, phase)
      return falls
    },
  }
}

export type Weather = ReturnType<typeof createWeather>
