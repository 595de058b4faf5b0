/*
 * Puts the viewer page in a frame and connects it with the app. Commands and the current
 * appearance go out as messages; other controls are worked by clicking the viewer's own buttons
 * through the viewer document. What comes in is checked by `receive` and handed to the receiver of
 * its type, which calls the owner's callbacks. The first ready message brings the buildings in
 * which later selections are looked up. The owner ends it all with `dispose`.
 */
import { currentAppearance, subscribeDevicePreferences } from '../looks/preference-store'
import { translate } from '../words/language'
import { type CampusBuildingEntry, campusPointToLonLat } from './campus-map-links'
import { createViewerDocument } from './viewer-document'

export type CampusSceneSelection = CampusBuildingEntry & {
  /** Only for a picked point: [longitude, latitude]. */
  coordinates?: [number, number]
}

/**
 * A location message with any other state is dropped. The type of `state` is drawn from this list,
 * so the two can't drift apart.
 */
const LOCATION_STATES = [
  'idle',
  'locating',
  'refining',
  'located',
  'denied',
  'unavailable',
  'timeout',
  'outside',
  'unsupported',
  'insecure',
  'imprecise',
] as const

export interface CampusLocationReport {
  state: (typeof LOCATION_STATES)[number]
  /** Metres, once located. */
  accuracy?: number
}

export interface CampusSceneOptions {
  /** Picking a place from straight above. */
  topDown?: boolean
  /** The explorer that fills the screen. */
  immersive?: boolean
  /** The frame serves to pick a place. */
  picker?: boolean
  /** The first picture is on screen. */
  onVisible?: () => void
  onLocation?: (report: CampusLocationReport) => void
  /** The viewer opened a place of its own: the selected building is no longer what is shown. */
  onDeselect?: () => void
}

export type CampusSceneController = ReturnType<typeof createCampusScene>

const PAGE = '/campus-map/viewer/index.html'
const READY_TIMEOUT = 60_000

/**
 * `typeof` alone would let NaN and Infinity through.
 */
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** Shows the 3D campus in a frame inside `container` and speaks with it. */
export function createCampusScene(
  container: HTMLElement,
  focusBuilding: string | null,
  onReady: (buildings: CampusBuildingEntry[]) => void,
  onSelect: (selection: CampusSceneSelection) => void,
  onError: () => void,
  options: CampusSceneOptions = {},
) {
  const { topDown, immersive, picker } = options
  let disposed = false
  let ready = false
  let visible = false
  let buildings: CampusBuildingEntry[] = []

  const frame = document.createElement('iframe')
  // `topDown` wins where `immersive` is set as well.
  frame.src =
    PAGE + (topDown ? '?surface=partner-picker&picker=20261031-2' : immersive ? '?surface=explore' : '')
  frame.title = translate('KOLU 三维校园地图')
  frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
  frame.allow = "fullscreen; geolocation 'self'"
  const viewer = createViewerDocument(frame, container, options)

  function post(message: object) {
    // The target origin keeps the message from a page of another origin. While the frame has no
    // window, nothing is sent.
    frame.contentWindow?.postMessage(message, window.location.origin)
  }
  function command(action: string, fields: { id?: string; points?: [number, number][] | null } = {}) {
    post({ type: 'quelmaris-map-command', action, ...fields })
  }
  const sendAppearance = () => post({ type: 'quelmaris-map-appearance', ...currentAppearance() })

  // Runs at each load of the frame, since a freshly loaded page has neither the appearance nor the
  // added styles.
  function prepareFrame() {
    sendAppearance()
    viewer.prepare()
  }

  const receivers: Record<string, (message: Record<string, unknown>) => void> = {
    'quelmaris-map-visible'() {
      // Tells the owner once, however often the viewer repeats it.
      if (!visible) options.onVisible?.()
      visible = true
    },
    'quelmaris-map-location'({ state, accuracy }) {
      const known = LOCATION_STATES.find((one) => one === state)
      if (known === 'located') {
        // Without a finite accuracy of 0 or more, the whole report is dropped rather than passed
        // on without its number.
        if (isNumber(accuracy) && accuracy >= 0) options.onLocation?.({ state: known, accuracy })
      } else if (known) options.onLocation?.({ state: known })
    },
    'quelmaris-map-ready'(message) {
      // Only the first message with a list counts; another would replace the buildings and send
      // the focus again.
      if (ready || !Array.isArray(message.buildings)) return
      buildings = message.buildings.filter(
        (entry) => typeof entry?.id === 'string' && typeof entry.name === 'string',
      )
      ready = true
      clearTimeout(readyTimer)
      onReady(buildings)
      // `onReady` may have called `dispose`, and then there is no frame left to command.
      if (disposed) return
      if (focusBuilding) command('focus', { id: focusBuilding })
      if (topDown) lookFromAbove()
    },
    'quelmaris-map-picked'({ point, name }) {
      if (!picker || !Array.isArray(point) || point.length !== 2 || !point.every(isNumber)) return
      const [x, y] = point as [number, number]
      // The edges of the plane in metres, both ends included; a pick outside is dropped silently.
      if (x >= -564 && x <= 686 && y >= -904 && y <= 1412) onSelect(pickedPoint(x, y, name))
    },
    'quelmaris-map-selected'({ id }) {
      const building = buildings.find((entry) => entry.id === id)
      // Covers unknown ids, and also selections that come before the list does.
      if (!building) return
      // 'building' hides the viewer's own detail panel. A frame that is neither explorer nor
      // picker does so just for the building it was opened on; any other one is marked 'other' and
      // keeps its panel.
      viewer.markSelected(immersive || picker || id === focusBuilding ? 'building' : 'other')
      onSelect(building)
    },
    'quelmaris-map-poi-selected'() {
      if (immersive) options.onDeselect?.()
    },
    'quelmaris-map-error'() {
      // Ends the wait, so that the timeout doesn't report the same failure again.
      clearTimeout(readyTimer)
      onError()
    },
  }

  function receive({ origin, source, data }: MessageEvent) {
    // Any window may post here, so both the origin and the sending window must fit.
    if (disposed || origin !== window.location.origin || source !== frame.contentWindow) return
    // Only own keys count, as inherited ones such as 'constructor' would otherwise pass for
    // receivers.
    if (typeof data !== 'object' || data === null || !Object.hasOwn(receivers, data.type)) return
    receivers[data.type]!(data)
  }

  function lookFromAbove() {
    viewer.press('.campus-switch button[data-view="1"]')
    viewer.press('[data-drag-mode="pan"]')
    // The view from above is pressed one animation frame after the two clicks; `dispose` may come
    // in between, hence the check.
    requestAnimationFrame(() => {
      if (!disposed) viewer.pressTop()
    })
  }

  frame.addEventListener('load', prepareFrame)
  const stopAppearance = subscribeDevicePreferences(sendAppearance)
  // The receivers use this timer, though it is declared after them: none can run before the
  // message listener is added below.
  const readyTimer = setTimeout(() => {
    if (!ready && !disposed) onError()
  }, READY_TIMEOUT)
  window.addEventListener('message', receive)
  // Comes last, because the page loads only once the frame is in the document, and by now both
  // listeners are in place.
  container.append(frame)

  return {
    /** Call it when panels over the map change their size. */
    layout() {
      if (ready) command('layout')
    },
    dismissDetails: () => command('dismiss'),
    /** Draws a way over the plane; null clears it. */
    route(points: [number, number][] | null) {
      if (ready) command('route', { points })
    },
    locate() {
      if (ready) viewer.press('#locate-user')
    },
    focus: (id: string) => command('focus', { id }),
    /** Presses the viewer's control of that id. */
    tool(id: string) {
      if (!ready) return
      // A plain press would switch the view from above off again if it is already on.
      if (topDown && id === 'top') viewer.pressTop()
      else viewer.press(`#${CSS.escape(id)}`)
    },
    dragMode(mode: 'pan' | 'rotate') {
      if (ready) viewer.press(`[data-drag-mode="${mode}"]`)
    },
    overview: () => command('overview'),
    dispose() {
      // Set first, so that whatever still fires afterwards finds the scene closed.
      disposed = true
      clearTimeout(readyTimer)
      stopAppearance()
      viewer.dispose()
      frame.removeEventListener('load', prepareFrame)
      window.removeEventListener('message', receive)
      frame.remove()
    },
  }
}

/**
 * Makes a selection from a point of the plane. A given name is trimmed and cut to 80 characters;
 * without one the label shows longitude, then latitude, so (0, 0) becomes '校内地图选点 (151.24000,
 * 27.36000)'. The id keeps two decimals: picks that round to the same centimetre share it.
 */
function pickedPoint(x: number, y: number, name: unknown): CampusSceneSelection {
  const coordinates = campusPointToLonLat(x, y)
  const given = typeof name === 'string' ? name.trim().slice(0, 80) : ''
  const place = coordinates.map((degrees) => degrees.toFixed(5)).join(', ')
  return {
    id: `point/${x.toFixed(2)}/${y.toFixed(2)}`,
    name: given || `${translate('校内地图选点')} (${place})`,
    coordinates,
  }
}
