import { ConeGeometry, DoubleSide, Group, Mesh, MeshBasicMaterial, RingGeometry, SphereGeometry } from 'three'
import type { Point } from './records'

const flat = (color: string, more: object = {}) => new MeshBasicMaterial({ color, depthTest: false, ...more })

/** Where the user stands: a ball, how exact that is, and which way they look. */
export function createLocationMarker() {
  const marker = new Group()
  marker.name = 'Local GPS accuracy marker'
  const ring = new Mesh(
    new RingGeometry(0.97, 1, 64),
    flat('#3987f6', { opacity: 0.55, transparent: true, side: DoubleSide }),
  )
  ring.name = 'accuracy'
  ring.rotation.x = -Math.PI / 2
  const pointer = new Mesh(new ConeGeometry(2, 5, 3), flat('#267bed'))
  pointer.name = 'heading'
  pointer.rotation.x = -Math.PI / 2
  pointer.position.z = -5
  marker.add(new Mesh(new SphereGeometry(2, 16, 8), flat('#267bed')), ring, pointer)
  for (const part of marker.children) part.renderOrder = 10

  return {
    marker,
    place([x, y]: Point, accuracy: number, heading: number | null) {
      marker.position.set(x, 1, -y)
      marker.rotation.y = (-(heading ?? 0) * Math.PI) / 180
      ring.scale.setScalar(Math.max(3, accuracy))
      pointer.visible = heading !== null
      marker.visible = true
    },
  }
}
