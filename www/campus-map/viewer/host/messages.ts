import type { ViewerMessage } from '../../../../contracts/viewer-messages'
import type { Point } from '../places/records'
import { surface } from '../shared/page'
import { viewer } from '../state'

/** Tells the page that frames the viewer; alone, it tells itself and nobody listens. */
export const postToHost = (message: ViewerMessage) => window.parent.postMessage(message, location.origin)

/** True for messages of the page around this one. */
export const isFromHost = ({ origin, source }: MessageEvent) =>
  origin === location.origin && source === window.parent

/** Reports a point of the campus while the host lets its user pick one. */
export function companionPickPoint(point: Point, name = '', id = '') {
  const [x, y] = point
  if (surface !== 'partner-picker' || !Number.isFinite(x) || !Number.isFinite(y)) return
  const [minX, minY, maxX, maxY] = viewer.campusData.bounds
  if (x >= minX && x <= maxX && y >= minY && y <= maxY) {
    postToHost({ type: 'quelmaris-map-picked', point, name, id })
  }
}
