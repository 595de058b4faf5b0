import type { Point } from '../places/records'
import { surface } from '../shared/page'
import { viewer } from '../state'
import { postToHost } from './messages'

/** Reports a point of the campus while the host lets its user pick one. */
export function companionPickPoint(point: Point, name = '', id = '') {
  const [x, y] = point
  if (surface !== 'partner-picker' || !Number.isFinite(x) || !Number.isFinite(y)) return
  const [minX, minY, maxX, maxY] = viewer.campusData.bounds
  if (x >= minX && x <= maxX && y >= minY && y <= maxY) {
    postToHost({ type: 'quelmaris-map-picked', point, name, id })
  }
}
