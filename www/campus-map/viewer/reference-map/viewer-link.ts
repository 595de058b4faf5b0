import { byId } from '../shared/page'

/** What the flat map and the 3D map around it say to each other. */
export type ReferenceMapMessage =
  | { type: 'reference-map-ready' }
  | { type: 'reference-map-close' }
  | { type: 'reference-map-locate'; lon: number; lat: number; id: string | null }
export interface ReferenceMapFocus {
  type: 'reference-map-focus'
  lon: number
  lat: number
}

export const isFramed = parent !== window

/** Alone, the page goes where the 3D map would have been. */
export function postToViewer(message: ReferenceMapMessage) {
  if (isFramed) return parent.postMessage(message, location.origin)
  if (message.type !== 'reference-map-locate') return location.assign('/')
  const { lon, lat, id } = message
  location.assign(`/#map=18/${lat}/${lon}${id ? `&place=${encodeURIComponent(id)}` : ''}`)
}

/** There is a way back from the first moment on. A frame keeps Escape to itself, so it has to be passed on. */
export function offerWayBack() {
  const leave = () => postToViewer({ type: 'reference-map-close' })
  byId('close').addEventListener('click', leave)
  if (!isFramed) return
  addEventListener('keydown', ({ key, target }) => {
    const empties = target instanceof HTMLInputElement && target.type === 'search' && target.value
    if (key === 'Escape' && !empties) leave()
  })
}

export function onFocus(look: (lon: number, lat: number) => void) {
  addEventListener('message', ({ source, origin, data }: MessageEvent<ReferenceMapFocus>) => {
    if (!isFramed || source !== parent || origin !== location.origin) return
    if (data?.type !== 'reference-map-focus') return
    if (Number.isFinite(data.lon) && Number.isFinite(data.lat)) look(data.lon, data.lat)
  })
}
