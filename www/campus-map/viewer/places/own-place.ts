import type { Scene } from 'three'
import { lonLatToPlane } from '../../../../contracts/campus-plane'
import { postToHost } from '../host/messages'
import { waitForRelease } from '../scene/hold-viewer'
import { toast } from '../shared/toast'
import type { SavedView } from '../shared/view-link'
import { createLocationMarker } from './location-marker'
import { createLocateControl, type LocateState } from './own-location'
import type { Point } from './records'
import type { PointEntry } from './selection'

/** Metres from the origin of the campus within which one is "here". */
const REACH = 5000

const FAILURES: Partial<Record<LocateState, string>> = {
  denied: '没有定位权限，请在系统或浏览器设置中允许',
  unavailable: '暂时无法确定位置，请稍后再试',
  timeout: '定位超时，请稍后再试',
  imprecise: '定位不够准确，请到开阔处再试',
  outside: '你现在离校园较远，地图上无法显示',
  unsupported: '当前浏览器不支持定位',
  insecure: '当前页面无法使用定位',
}

const PROGRESS: Partial<Record<LocateState, string>> = {
  locating: '正在定位…',
  refining: '正在提高定位精度…',
}

/** Metres from which on users should hear how vague the spot is. */
const VAGUE = 60

/** The page that frames the viewer may have the permission that the frame lacks. */
function hostGeolocation() {
  try {
    return window.parent.navigator.geolocation
  } catch {
    return navigator.geolocation // a page of another origin doesn't share its own
  }
}

/** An answer that comes while something holds the viewer waits for its end: it would move the camera. */
function patient(service: Geolocation | undefined): Pick<Geolocation, 'getCurrentPosition'> | undefined {
  const later =
    <Answer>(answer?: ((given: Answer) => void) | null) =>
    async (given: Answer) => {
      await waitForRelease()
      answer?.(given)
    }
  return (
    service && {
      getCurrentPosition: (found, failed, options) =>
        service.getCurrentPosition(later(found), later(failed), options),
    }
  )
}

/** Shows users where they are, until they press again. */
export function createOwnPlace({
  button,
  scene,
  focusPoint,
  restoreView,
  getView,
  refresh,
  invalidate,
}: {
  button: HTMLButtonElement
  scene: Scene
  focusPoint(entry: PointEntry, distance: number): void
  restoreView(view: SavedView): void
  getView(): SavedView
  refresh(): void
  invalidate(): void
}) {
  let point: Point | null = null
  let heading: number | null = null
  let wasFound = false
  let marker: ReturnType<typeof createLocationMarker> | undefined
  let viewBefore: SavedView | undefined

  function show(fix: GeolocationCoordinates) {
    wasFound = true
    viewBefore = getView()
    const here = lonLatToPlane(fix.longitude, fix.latitude)
    if (Math.hypot(...here) > REACH) return false
    point = here
    if (Number.isFinite(fix.heading)) heading = fix.heading
    if (!marker) {
      marker = createLocationMarker()
      scene.add(marker.marker)
    }
    marker.place(here, fix.accuracy, heading)
    // Far enough away to see how large the circle of a vague fix is.
    focusPoint({ centroid: here, phase: 'all', labelHeight: 0 }, Math.max(500, 3 * fix.accuracy))
    refresh()
    return true
  }

  function forget() {
    point = null
    heading = null
    if (marker) marker.marker.visible = false
    refresh()
    invalidate()
    if (viewBefore) restoreView(viewBefore)
    viewBefore = undefined
  }

  createLocateControl({
    button,
    geolocation: patient(hostGeolocation()),
    secure: isSecureContext,
    lifecycle: window,
    onPosition: show,
    onClear: forget,
    onState(report) {
      postToHost({ type: 'quelmaris-map-location', ...report })
      const { state, accuracy = 0 } = report
      if (accuracy > VAGUE)
        toast(`你在圆圈内，误差约 ${accuracy} 米`, `You are within the circle, ±${accuracy} m`)
      else toast(FAILURES[state] ?? PROGRESS[state] ?? '')
    },
  })

  return {
    get point() {
      return point
    },
    /** From then on views are no longer written down: they would tell where somebody was. */
    get wasFound() {
      return wasFound
    },
  }
}
