/*
 * Builds the panel for light and surface settings and passes each change on to the renderer. One
 * settings object holds the truth: sliders, presets and the time-of-day list replace it through
 * take, and apply then writes it to the controls, the visuals and storage. Comparing only alters
 * what the visuals receive, so neither the sliders nor the stored values lose anything.
 */
import {
  LIGHT_PRESETS,
  type LightPreset,
  LOW_SUN,
  normalizeRenderSettings,
  RENDER_SETTING_RANGES,
  type RenderSetting,
  type RenderSettings,
} from '../scene/render-settings'
import { setIconLabel } from '../shared/icons'
import { byId, makeElement, readStored, writeStored } from '../shared/page'

const KEY = 'campus-render-settings'

const degrees = (value: number) => `${value}°`
const exact = (value: number) => value.toFixed(2)

/**
 * The order matters: markup creates one range input for each entry, and apply pairs inputs with
 * entries by index.
 */
const SLIDERS: { setting: RenderSetting; name: string; step: number; show(value: number): string }[] = [
  { setting: 'elevation', name: '太阳高度', step: 1, show: degrees },
  { setting: 'azimuth', name: '光照方向', step: 1, show: degrees },
  { setting: 'sunlight', name: '阳光强度', step: 0.01, show: exact },
  { setting: 'exposure', name: '画面曝光', step: 0.01, show: exact },
  { setting: 'reflection', name: '环境反光', step: 0.01, show: exact },
  { setting: 'ambient', name: '暗部补光', step: 0.01, show: exact },
  { setting: 'haze', name: '空气透视', step: 0.01, show: exact },
  { setting: 'occlusion', name: '接触阴影', step: 0.01, show: exact },
  { setting: 'wetness', name: '地表湿润度', step: 0.01, show: exact },
]

const PRESET_NAMES: Record<LightPreset, string> = { day: '晴日', golden: '暖阳', soft: '柔光' }

const markup = () => `
<header class="studio-heading">
  <div><small>LIGHT &amp; SURFACE</small><h2>光影工作台</h2></div>
  <button type="button" class="icon-button" id="close-render-studio" aria-label="关闭光影工作台"></button>
</header>
<div class="studio-body">
  <p>调整光线与反光，预览当前建筑。</p>
  <div class="light-presets">${Object.entries(PRESET_NAMES)
    .map(([key, name]) => `<button type="button" data-light-preset="${key}">${name}</button>`)
    .join('')}</div>
  <div class="render-sliders">${SLIDERS.map(({ setting, name, step }) => {
    const [low, high] = RENDER_SETTING_RANGES[setting]
    return `<label class="render-slider"><span>${name}</span><output></output><input type="range" data-render-setting="${setting}" aria-label="${name}" min="${low}" max="${high}" step="${step}" /></label>`
  }).join('')}</div>
  <label class="check"><input type="checkbox" id="studio-compare" /><span>对比基础光照</span></label>
  <div class="studio-actions">
    <button type="button" id="reset-light">恢复光影</button>
    <button type="button" id="studio-export">渲染 4K 原图</button>
  </div>
  <small>4K · 16 次边缘采样 · PNG<br />静帧渲染期间会暂时锁定视角。</small>
</div>`

/** Sliders for light and surfaces, kept for the next visit. */
export function createRenderStudio({
  visuals,
  exportImage,
  invalidate,
}: {
  visuals: { configure(settings: RenderSettings, options: { rebuild: boolean }): void }
  exportImage(): void
  invalidate(): void
}) {
  const panel = makeElement('section', 'render-studio panel')
  panel.hidden = true
  panel.setAttribute('aria-label', '光影渲染设置')
  // The panel has to be in the document before its buttons are looked up by id further down.
  panel.innerHTML = markup()
  document.body.append(panel)
  setIconLabel(byId('close-render-studio'), 'close', '')

  const compare = byId<HTMLInputElement>('studio-compare')
  const daylight = byId<HTMLSelectElement>('daylight')
  const opener = byId('open-render-studio')
  const inputs = [...panel.querySelectorAll<HTMLInputElement>('[data-render-setting]')]
  // Stored values pass through normalizeRenderSettings before anything uses them; with nothing
  // stored it starts from an empty object.
  let settings = normalizeRenderSettings(readStored(KEY, {}))

  function apply(rebuild: boolean) {
    inputs.forEach((input, index) => {
      const { setting, show } = SLIDERS[index]!
      const [low, high] = RENDER_SETTING_RANGES[setting]
      const value = settings[setting]
      input.value = String(value)
      // Position of the value within its range, for the style sheet: with a range from 0 to 2, a
      // value of 0.5 gives 25%.
      input.style.setProperty('--at', `${((value - low) / (high - low)) * 100}%`)
      input.previousElementSibling!.textContent = show(value)
    })
    // Else the time of day shown would be the one that can't be chosen any more.
    daylight.value = settings.elevation < LOW_SUN ? 'golden' : 'day'
    // Comparison turns off reflection and occlusion in a copy; the next line still stores the full
    // settings.
    visuals.configure(compare.checked ? { ...settings, reflection: 0, occlusion: 0 } : settings, { rebuild })
    writeStored(KEY, settings)
    invalidate()
  }

  // Copies the given settings, so that a preset object is never held as the current state. The
  // comparison is cleared before apply reads it, so a new choice shows in full at once.
  function take(next: RenderSettings, rebuild = true) {
    settings = { ...next }
    compare.checked = false
    apply(rebuild)
  }

  // Leaves the focus alone; the button handlers below move it, so a caller using the returned
  // setOpen has to care for focus itself.
  function setOpen(open: boolean) {
    panel.hidden = !open
    opener.setAttribute('aria-expanded', String(open))
    invalidate()
  }

  for (const input of inputs) {
    const key = input.dataset.renderSetting as RenderSetting
    // While a slider is dragged each step applies without a rebuild; the change event on release
    // applies the same settings again with one.
    input.addEventListener('input', () => take({ ...settings, [key]: Number(input.value) }, false))
    input.addEventListener('change', () => apply(true))
  }
  for (const button of panel.querySelectorAll<HTMLElement>('[data-light-preset]')) {
    const preset = button.dataset.lightPreset as LightPreset
    button.addEventListener('click', () => take(LIGHT_PRESETS[preset]))
  }
  // Setting daylight.value in apply fires no change event, so this does not call itself in a loop.
  daylight.addEventListener('change', () => take(LIGHT_PRESETS[daylight.value as LightPreset]))
  compare.addEventListener('change', () => apply(false))
  byId('reset-light').addEventListener('click', () => take(LIGHT_PRESETS.day))
  byId('studio-export').addEventListener('click', exportImage)
  const close = byId('close-render-studio')
  function leave() {
    setOpen(false)
    opener.focus()
  }
  // The same button opens and closes. On opening, the focus moves into the panel, where its
  // keydown listener can hear Escape.
  opener.addEventListener('click', () => {
    setOpen(!!panel.hidden)
    if (!panel.hidden) close.focus()
  })
  close.addEventListener('click', leave)
  panel.addEventListener('keydown', ({ key }) => {
    if (key === 'Escape') leave()
  })
  // Brings controls and visuals in line with the stored settings before anybody touches a slider.
  apply(true)

  return {
    panel,
    // A copy, so that callers can't change the settings past apply.
    get settings() {
      return { ...settings }
    },
    setOpen,
  }
}
