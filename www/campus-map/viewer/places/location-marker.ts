import {
  CircleGeometry,
  ConeGeometry,
  DoubleSide,
  Group,
  Mesh,
  MeshBasicMaterial,
  type PerspectiveCamera,
  RingGeometry,
  SphereGeometry,
  Vector2,
  Vector3,
} from 'three'
import type { Point } from './records'

/** Pixels that one metre of the marker covers at least, so that it can be found from afar. */
const PIXELS = 4.5

const flat = (color: string, more: object = {}) => new MeshBasicMaterial({ color, depthTest: false, ...more })
const glassy = (opacity: number) => flat('#3987f6', { opacity, transparent: true, side: DoubleSide })

const size = new Vector2()
const spot = new Vector3()

/** From near by as large as it is built, from afar as large as a finger's tip. */
function keepVisible(part: Mesh) {
  part.onBeforeRender = (renderer, _scene, camera) => {
    const { fov } = camera as PerspectiveCamera
    const distance = spot.setFromMatrixPosition(part.matrixWorld).distanceTo(camera.position)
    const metresPerPixel = (2 * distance * Math.tan((fov * Math.PI) / 360)) / renderer.getSize(size).height
    part.scale.setScalar(Math.max(1, PIXELS * metresPerPixel))
    part.updateMatrixWorld()
  }
  return part
}

/** Where the user stands: a ball, how exact that is, and which way they look. */
export function createLocationMarker() {
  const marker = new Group()
  marker.name = 'Local GPS accuracy marker'
  const ring = new Mesh(new RingGeometry(0.97, 1, 64), glassy(0.55))
  ring.name = 'accuracy'
  ring.rotation.x = -Math.PI / 2
  ring.add(new Mesh(new CircleGeometry(0.97, 64), glassy(0.13)))
  const pointer = keepVisible(new Mesh(new ConeGeometry(2, 5, 3).translate(0, 5, 0), flat('#267bed')))
  pointer.name = 'heading'
  pointer.rotation.x = -Math.PI / 2
  const rim = keepVisible(new Mesh(new SphereGeometry(2.7, 16, 8), flat('#ffffff')))
  const ball = keepVisible(new Mesh(new SphereGeometry(2, 16, 8), flat('#267bed')))
  marker.add(ring, pointer, rim, ball)
  marker.traverse((part) => {
    part.renderOrder = 10 + Math.max(0, marker.children.indexOf(part))
  })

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
