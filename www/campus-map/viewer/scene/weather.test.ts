// @vitest-environment happy-dom
import { PerspectiveCamera, Scene, Vector3 } from 'three'
import { beforeEach, expect, test, vi } from 'vitest'
import type { CampusOrbitControls } from './orbit-controls'
import { createStreaks, createWeather } from './weather'
import { fogDensity } from './weather-presets'

// Storage and page are rebuilt before each test, since createWeather looks its controls up in the
// page and saves the chosen mode, which would otherwise reach the next test.
beforeEach(() => {
  localStorage.clear()
  const options = ['clear', 'cloudy', 'rain', 'mist'].map((mode) => `<option>${mode}</option>`)
  document.body.innerHTML = `<select id="weather">${options.join('')}</select>
    <input type="checkbox" id="weather-motion" /><p id="weather-note"></p>`
})

/**
 * matchMedia has to be stubbed before createWeather asks it. Setting the select's value from code
 * fires no event, so choose sends the change itself.
 */
function start({ reducedMotion = false } = {}) {
  vi.stubGlobal('matchMedia', () => ({ matches: reducedMotion, addEventListener() {} }))
  const setWeather = vi.fn()
  const invalidate = vi.fn()
  const controls = { target: new Vector3() } as CampusOrbitControls
  const weather = createWeather(new Scene(), new PerspectiveCamera(), controls, { setWeather }, invalidate)
  const choose = (mode: string) => {
    const select = document.querySelector('select')!
    select.value = mode
    select.dispatchEvent(new Event('change'))
  }
  return { weather, choose, setWeather, note: () => document.querySelector('p')!.textContent }
}

test('a word that is no weather is fine weather', () => {
  localStorage.setItem('campus-weather', 'snow')
  const { weather, note, setWeather } = start()
  expect([weather.mode, note()]).toEqual(['clear', '晴天 · 模拟效果'])
  expect(setWeather).toHaveBeenCalledWith('clear')
  expect(localStorage.getItem('campus-weather')).toBe('clear')
  expect(document.querySelector('input')!.disabled).toBe(true)
})

test('frames go on only while rain falls', () => {
  const { weather, choose } = start()
  choose('rain')
  expect(weather.update(0, false)).toBe(true)
  // A busy frame stops the fall but not the weather; the click below then unticks the motion box,
  // which stops it as well.
  expect(weather.update(16, true)).toBe(false)
  document.querySelector('input')!.click()
  expect(weather.update(32, false)).toBe(false)
  choose('mist')
  expect(weather.update(48, false)).toBe(false)
})

test('who wants no motion sees the rain stand still', () => {
  const { weather, choose, note } = start({ reducedMotion: true })
  choose('rain')
  expect(note()).toBe('雨天 · 模拟效果 · 雨丝已暂停')
  expect(weather.update(0, false)).toBe(false)
})

test('drops start again at the top, also after hours', () => {
  const { streaks, place } = createStreaks(() => 0.1)
  const height = () => streaks.geometry.getAttribute('position').getY(0)
  place({ x: 50, z: 0 }, 150, 0)
  expect(height()).toBeCloseTo(4 + 0.1 * 97.5)
  expect(streaks.geometry.getAttribute('position').getX(0)).toBeCloseTo(50 - 60)
  place({ x: 50, z: 0 }, 150, 1)
  expect(height()).toBeCloseTo(4 + 0.8 * 97.5)
  place({ x: 50, z: 0 }, 150, 10_001)
  expect(height()).toBeCloseTo(4 + 0.8 * 97.5, 1)
})

test.each([
  ['near by the mist is as thick as it is', 'mist', 300, 0.00065],
  ['a look over the campus reaches it through mist', 'mist', 3500, 0.000157],
  ['and through the haze of a clear day', 'clear', 4000, 0.00005],
] as const)('%s', (_, weather, distance, density) => {
  expect(fogDensity(0.08, weather, distance)).toBeCloseTo(density, 6)
})
