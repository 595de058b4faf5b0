/*
 * Renders the logo as a picture and manages the moving light laid over it. When a page is redrawn,
 * capture comes before the new markup and restore after it, so that marks of the same key and
 * class keep their node and canvas; sync then compares the page with the known entries, stops what
 * has gone and mounts what is new. A mark shows its progress in data-electric-state, from loading
 * to ready, fallback or static. Without a renderer the picture simply stays.
 */
import { html } from '../markup'

export const METAL_LOGO_SRC = '/student/assets/kolu-sports-electric.svg'

type Size = 'nav' | 'profile' | 'dialog' | 'promo'

/** The mark as a picture; where motion is allowed, light runs over it. */
export const electricBrand = (key: string, size: Size = 'promo') =>
  html`<span class="electric-brand electric-brand--${size}" data-electric-logo="${key}" aria-hidden="true"><img class="electric-brand-image" src="${METAL_LOGO_SRC}" width="174" height="174" alt="" draggable="false"></span>`

export interface ElectricAppearance {
  theme: 'dark' | 'light'
  color: string
  glowColor: string
  intensity: number
  glow: number
  thickness: number
  strands: number
  bend: number
  crackle: number
  arcs: number
  flicker: number
  fill: number
  speed: number
  interactive: boolean
  cursorIntensity: number
  cursorRadius: number
}

const common = {
  bend: 0.1,
  crackle: 0.12,
  flicker: 0.1,
  fill: 0,
  speed: 1.55,
  interactive: true,
  cursorIntensity: 0.55,
  cursorRadius: 30,
}
const promo = { color: '#78baff', glowColor: '#3692ff', intensity: 0.88, glow: 0.48, thickness: 0.19 }
const navigation = { intensity: 1.08, glow: 0.46, thickness: 0.18, strands: 2, arcs: 0.24 }
const ordinary = { intensity: 1.16, glow: 0.68, thickness: 0.22, strands: 3, arcs: 0.42 }
const colours = {
  dark: { color: '#f5fcff', glowColor: '#b3ddff' },
  light: { color: '#1678d5', glowColor: '#166fff' },
}

/**
 * The two promo keys look the same in both themes. For others, a theme that is missing or unknown
 * counts as light, and only navigation-home gets the weaker light.
 */
export function electricBrandAppearance(key: string, theme: string | undefined): ElectricAppearance {
  if (key === 'promo-docked' || key === 'promo-card') {
    return { ...common, ...promo, theme: 'dark', strands: 3, arcs: 0.42 }
  }
  const shade = theme === 'dark' ? 'dark' : 'light'
  const strength = key === 'navigation-home' ? navigation : ordinary
  return { ...common, ...strength, ...colours[shade], theme: shade }
}

const marks = (root: ParentNode) => [...root.querySelectorAll<HTMLElement>('[data-electric-logo]')]

/**
 * Keys should be unique within root: of two marks with the same key, the map keeps the later one.
 */
export const captureElectricBrands = (root: ParentNode) =>
  new Map(marks(root).map((node) => [node.dataset.electricLogo!, node]))

/** A mark that is drawn again goes on living with its canvas. */
export function restoreElectricBrands(root: ParentNode, previous: Map<string, HTMLElement>) {
  for (const node of marks(root)) {
    const living = previous.get(node.dataset.electricLogo!)
    // The class holds the size, so a mark that went from nav to promo stays new. Without an
    // earlier mark the comparison is with undefined and fails as well.
    if (living !== node && living?.className === node.className) node.replaceWith(living)
  }
}

interface ElectricRenderer {
  create(node: HTMLElement, options: ElectricOptions): ElectricDisposer
}
export type ElectricOptions = ElectricAppearance & { src: string; onRender(): void; onError(): void }
/**
 * A renderer may leave out update; its light then keeps the appearance it was created with.
 */
export type ElectricDisposer = (() => void) & { update?(appearance: ElectricAppearance): void }

interface ManagerOptions {
  loadRenderer(): ElectricRenderer | Promise<ElectricRenderer>
  reducedMotion: Pick<MediaQueryList, 'matches' | 'addEventListener' | 'removeEventListener'>
  document: Document
}

interface Entry {
  node: HTMLElement
  /**
   * Goes from false to true and not back: a mark that returns after being stopped gets a new
   * entry.
   */
  cancelled: boolean
  dispose: ElectricDisposer | null
}

/** Gives every mark in the page its light, and takes it back with the mark. */
export function createElectricBrandManager({ loadRenderer, reducedMotion, document }: ManagerOptions) {
  const entries = new Map<HTMLElement, Entry>()
  let disposed = false

  const setState = (node: HTMLElement, state: 'loading' | 'ready' | 'fallback' | 'static') => {
    node.dataset.electricState = state
  }
  const appearance = (node: HTMLElement) =>
    electricBrandAppearance(node.dataset.electricLogo!, document.documentElement.dataset.theme)

  function stop(entry: Entry) {
    // Set before disposing, so that a late onRender or onError of this light no longer changes the
    // state of the mark.
    entry.cancelled = true
    entry.dispose?.()
    entry.dispose = null
    for (const canvas of entry.node.querySelectorAll('canvas')) canvas.remove()
  }

  function fallBack(entry: Entry) {
    // The entry stays in the map after a failure, which keeps the next sync from mounting the mark
    // again.
    if (entry.cancelled) return
    stop(entry)
    setState(entry.node, 'fallback')
  }

  async function mount(entry: Entry) {
    const { node } = entry
    try {
      const renderer = await loadRenderer()
      // While the renderer loaded, the mark may have been stopped, taken out of the page, or
      // motion may have become unwanted.
      if (entry.cancelled || !node.isConnected || reducedMotion.matches) return
      const dispose = renderer.create(node, {
        ...appearance(node),
        src: METAL_LOGO_SRC,
        onRender: () => {
          if (!entry.cancelled) setState(node, 'ready')
        },
        onError: () => fallBack(entry),
      })
      // If onError came while create was still running, stop had no disposer to call yet, so it is
      // called here.
      if (entry.cancelled) dispose()
      else entry.dispose = dispose
    } catch {
      fallBack(entry)
    }
  }

  function sync() {
    if (disposed) return
    const nodes = marks(document)
    // Leftovers go first: marks no longer in the page, or all of them once motion is reduced.
    // Deleting from a Map during its iteration is allowed.
    for (const entry of entries.values()) {
      if (nodes.includes(entry.node) && !reducedMotion.matches) continue
      stop(entry)
      entries.delete(entry.node)
    }
    for (const node of nodes) {
      const known = entries.get(node)
      if (reducedMotion.matches) setState(node, 'static')
      else if (known) known.dispose?.update?.(appearance(node))
      else {
        const entry: Entry = { node, cancelled: false, dispose: null }
        entries.set(node, entry)
        setState(node, 'loading')
        // Creating waits until the current work is done. An entry stopped before then is
        // cancelled, and mount leaves it alone.
        setTimeout(() => mount(entry))
      }
    }
  }

  reducedMotion.addEventListener('change', sync)
  return {
    sync,
    dispose() {
      disposed = true
      reducedMotion.removeEventListener('change', sync)
      for (const entry of entries.values()) stop(entry)
      entries.clear()
    },
  }
}

let manager: ReturnType<typeof createElectricBrandManager> | undefined
/**
 * Outlives the manager: after a return to the page, the module that was loaded is used again.
 */
let renderer: Promise<ElectricRenderer> | undefined
let followsPage = false

export function syncElectricBrands() {
  if (typeof document === 'undefined') return
  manager ??= createElectricBrandManager({
    document,
    reducedMotion: matchMedia('(prefers-reduced-motion: reduce)'),
    loadRenderer() {
      renderer ??= import('./electric-light')
      return renderer
    },
  })
  // The listeners are added once, however often this is called, and remain when the manager is
  // replaced.
  if (!followsPage) {
    followsPage = true
    window.addEventListener('pagehide', () => {
      manager?.dispose()
      manager = undefined
    })
    // A page that comes back from the browser's cache had its lights disposed of on leaving; a
    // fresh manager knows no entries and mounts its marks anew.
    window.addEventListener('pageshow', syncElectricBrands)
  }
  manager.sync()
}
