/** How far finding oneself has come, or why it failed. */
export type LocateState =
  | 'idle'
  | 'locating'
  | 'refining'
  | 'located'
  | 'denied'
  | 'unavailable'
  | 'timeout'
  | 'outside'
  | 'unsupported'
  | 'insecure'
  | 'imprecise'

type Fix = GeolocationCoordinates

/** Metres: better fixes are taken at once, worse ones not at all. */
const GOOD = 300
const USABLE = 1000
/**
 * The codes that a GeolocationPositionError carries.
 */
const DENIED = 1
const UNAVAILABLE = 2
const TIMEOUT = 3

/**
 * The first try may use a position up to 30 seconds old. The second asks for a fresh, exact one
 * and gets more time. Request tells the two apart by comparing with this very object, so a copy
 * would not do.
 */
const QUICK: PositionOptions = { enableHighAccuracy: false, timeout: 10_000, maximumAge: 30_000 }
const PRECISE: PositionOptions = { enableHighAccuracy: true, timeout: 25_000, maximumAge: 0 }

/**
 * While one of these states lasts, the next press clears, and the title says so.
 */
const TITLES: Partial<Record<LocateState, string>> = {
  located: '清除位置',
  locating: '取消定位',
  refining: '取消定位',
}

const isSound = ({ latitude, longitude, accuracy }: Fix) =>
  [latitude, longitude, accuracy].every(Number.isFinite) &&
  Math.abs(latitude) <= 90 &&
  Math.abs(longitude) <= 180 &&
  accuracy >= 0

/** Finds the user once per press; the next press forgets the place again. */
export function createLocateControl({
  button,
  geolocation,
  secure,
  lifecycle,
  onPosition,
  onClear,
  onState,
}: {
  button: HTMLButtonElement
  geolocation: Pick<Geolocation, 'getCurrentPosition'> | undefined
  secure: boolean
  lifecycle: EventTarget
  /** Shows a fix; false when it lies outside. */
  onPosition(fix: Fix): boolean
  /**
   * Runs after a failure too, not just when the user presses again.
   */
  onClear(): void
  onState(report: { state: LocateState; accuracy?: number }): void
}) {
  let located = false
  let busy = false
  let disposed = false
  /** Every press and clear counts: answers to an earlier one are dropped. */
  let generation = 0

  function report(state: LocateState, accuracy?: number) {
    button.disabled = false
    button.setAttribute('aria-pressed', String(state === 'located'))
    button.classList.toggle('active', state === 'located')
    button.setAttribute('aria-busy', String(state === 'locating' || state === 'refining'))
    button.title = TITLES[state] ?? '定位我的位置'
    onState(accuracy === undefined ? { state } : { state, accuracy })
  }

  // Clearing comes before the report, so whatever onPosition had begun to show is undone by the
  // time the state is heard.
  function fail(state: LocateState) {
    busy = false
    onClear()
    report(state)
  }

  function accept(fix: Fix) {
    // Checked before onPosition, so a fix that is too coarse is not shown even briefly.
    if (fix.accuracy > USABLE) return fail('imprecise')
    if (!onPosition(fix)) return fail('outside')
    busy = false
    located = true
    report('located', Math.round(fix.accuracy))
  }

  // At most two requests per run. A first fix of 800 metres is held while the second runs: if that
  // brings 900 or an error, the 800 is accepted, and if it brings 12, the 12 is.
  function request(run: number, held?: Fix, options = QUICK) {
    const isCurrent = () => !disposed && run === generation
    const refine = (quick?: Fix) => {
      report('refining')
      request(run, quick, PRECISE)
    }
    const failed = (code: number) => {
      if (!isCurrent()) return
      // A refusal ends the run at once, even with a fix in hand. Other errors of the first try
      // lead to the second.
      if (options === QUICK && code !== DENIED) return refine()
      if (held && code !== DENIED) return accept(held)
      fail(code === DENIED ? 'denied' : code === TIMEOUT ? 'timeout' : 'unavailable')
    }
    const found = ({ coords }: GeolocationPosition) => {
      if (!isCurrent()) return
      if (!isSound(coords)) return failed(UNAVAILABLE)
      if (options === QUICK && coords.accuracy > GOOD) return refine(coords)
      // On equal accuracy the newer fix wins.
      accept(held && held.accuracy < coords.accuracy ? held : coords)
    }
    try {
      geolocation!.getCurrentPosition(found, ({ code }) => failed(code), options)
    } catch {
      // A call that throws counts as an error answer, so the first try still gets its second.
      failed(UNAVAILABLE)
    }
  }

  function clear() {
    // Outstanding requests can't be cancelled, but their run number no longer matches and
    // isCurrent drops them.
    generation += 1
    busy = false
    located = false
    onClear()
    if (!disposed) report('idle')
  }

  function press() {
    if (located || busy) return clear()
    // These two return before busy is set, so the next press checks again instead of clearing.
    if (!secure) return report('insecure')
    if (!geolocation) return report('unsupported')
    generation += 1
    busy = true
    report('locating')
    request(generation)
  }

  button.addEventListener('click', press)
  lifecycle.addEventListener('pagehide', clear)

  return {
    clear,
    dispose() {
      // Set before clear, which then forgets the place without reporting to a page that is done
      // with the control.
      disposed = true
      clear()
      button.removeEventListener('click', press)
      lifecycle.removeEventListener('pagehide', clear)
    },
  }
}
