import type { Vector3 } from 'three'
import { lonLatToPlane, planeToLonLat } from '../../../../contracts/campus-plane'
import type { ReferenceMapFocus, ReferenceMapMessage } from '../reference-map/viewer-link'
import { byId, makeElement } from '../shared/page'
import { viewer } from '../state'

interface Parts {
  controls: { target: Vector3 }
  /** Shows in the scene what was found on the flat map. */
  focus(point: [x: number, y: number], id: string | null): void
}

/** Further from the campus's origin the scene has nothing to show. */
const farthest = 6500

/** The flat map, in a frame that starts afresh each time it is opened. */
export function createReferenceMapDialog({ controls, focus }: Parts) {
  const dialog = makeElement('dialog', 'reference-map-dialog')
  dialog.ariaLabel = '完整地图资源'
  dialog.autofocus = true // Escape works here while the frame is still empty
  document.body.append(dialog)
  let frame: HTMLIFrameElement | null = null

  function tellCentre() {
    const { x, z } = controls.target
    const [lon, lat] = planeToLonLat(x, -z)
    const message: ReferenceMapFocus = { type: 'reference-map-focus', lon, lat }
    frame?.contentWindow?.postMessage(message, location.origin)
  }

  /** Without the page in it the frame offers no way back. */
  function onLoad() {
    if (!frame?.contentDocument?.getElementById('close')) {
      dialog.close()
      return viewer.tools?.toast('源地图暂不可用')
    }
    frame.focus()
    tellCentre()
  }

  const opener = byId('open-reference-map')
  opener.hidden = false
  opener.addEventListener('click', () => {
    frame = makeElement('iframe')
    frame.title = '完整校园矢量地图'
    frame.src = '/campus-map/viewer/reference-map.html'
    frame.addEventListener('load', onLoad)
    dialog.replaceChildren(frame)
    dialog.showModal()
  })
  dialog.addEventListener('close', () => {
    frame = null
    dialog.replaceChildren()
  })

  addEventListener('message', ({ source, origin, data }: MessageEvent<ReferenceMapMessage>) => {
    if (!frame || source !== frame.contentWindow || origin !== location.origin) return
    if (data?.type === 'reference-map-ready') tellCentre()
    if (data?.type === 'reference-map-close') dialog.close()
    if (data?.type !== 'reference-map-locate') return
    const { lon, lat, id } = data
    if (!Number.isFinite(lon) || !Number.isFinite(lat)) return
    const point = lonLatToPlane(lon, lat)
    if (Math.hypot(...point) > farthest) return
    dialog.close()
    focus(point, id)
  })
}
