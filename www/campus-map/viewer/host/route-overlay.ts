/*
 * Checks a list of plan points, draws it as a tube with a ball at either end, and moves the camera
 * to show it whole. One route exists at a time: show clears the old one before it looks at the new
 * points, so anything that isn't a route just erases.
 */
import {
  Box3,
  CurvePath,
  Group,
  LineCurve3,
  type Material,
  Mesh,
  MeshBasicMaterial,
  type PerspectiveCamera,
  type Scene,
  SphereGeometry,
  TubeGeometry,
  Vector3,
} from 'three'
import type { CampusOrbitControls } from '../scene/orbit-controls'
import type { Padding } from './view-offset'

const COLORS = { route: '#16896c', end: '#d67a42' }

/**
 * Strings aren't converted, so '12' fails, as do NaN, infinity and a coordinate of exactly 5000.
 */
const isPoint = (point: unknown): point is [number, number] =>
  Array.isArray(point) &&
  point.length === 2 &&
  point.every((value) => Number.isFinite(value) && Math.abs(value) < 5000)

export const isRoute = (points: unknown): points is [number, number][] =>
  Array.isArray(points) && points.length >= 2 && points.length <= 10_000 && points.every(isPoint)

/** A way to walk, drawn over everything. */
export function createRouteOverlay({
  scene,
  camera,
  controls,
  invalidate,
  padding,
}: {
  scene: Scene
  camera: PerspectiveCamera
  controls: CampusOrbitControls
  invalidate(): void
  padding(): Padding
}) {
  let route: Group | undefined

  // Each call makes a new material, so clear can dispose of every mesh's own without harming
  // another.
  const flat = (color: string, opacity = 1) =>
    new MeshBasicMaterial({ color, opacity, transparent: opacity < 1, depthTest: false })

  function ball(at: Vector3, color: string) {
    const mesh = new Mesh(new SphereGeometry(5, 12, 8), flat(color))
    mesh.position.copy(at)
    mesh.renderOrder = 2001
    return mesh
  }

  function draw(points: Vector3[]) {
    const path = new CurvePath<Vector3>()
    // Slicing shifts the indexes by one, so points[index] is the point before: three points give
    // two segments.
    points.slice(1).forEach((point, index) => path.add(new LineCurve3(points[index], point)))
    const line = new Mesh(
      new TubeGeometry(path, Math.max(3 * points.length, 30), 1.6, 5),
      flat(COLORS.route, 0.95),
    )
    line.renderOrder = 2000
    const group = new Group()
    group.name = 'companion-walking-route'
    return group.add(line, ball(points[0]!, COLORS.route), ball(points.at(-1)!, COLORS.end))
  }

  function frame(points: Vector3[]) {
    const box = new Box3().setFromPoints(points)
    const middle = box.getCenter(new Vector3())
    const { left, right, top, bottom } = padding()
    // With 1000 of width and 500 under panels this is 2, so a route 300 across is seen from 1.2 *
    // 300 * 2 = 720 up. The floor of 180 prevents division by zero or less.
    const covered = Math.max(
      innerWidth / Math.max(180, innerWidth - left - right),
      innerHeight / Math.max(180, innerHeight - top - bottom),
    )
    const away = Math.max(180, 1.2 * box.getSize(new Vector3()).length()) * Math.max(1, Math.min(4, covered))
    controls.target.copy(middle)
    camera.position.copy(middle).add(new Vector3(0.3 * away, away, 0.6 * away))
    controls.sync()
  }

  function clear() {
    if (!route) return
    route.removeFromParent()
    // Taking the group out of the scene doesn't free its GPU buffers; they have to be disposed of
    // one by one.
    route.traverse((node) => {
      if (!(node instanceof Mesh)) return
      node.geometry.dispose()
      ;(node.material as Material).dispose()
    })
    route = undefined
    camera.clearViewOffset()
    invalidate()
  }

  return {
    clear,
    show(points: unknown) {
      clear()
      if (!isRoute(points)) return
      const way = points.map(([x, y]) => new Vector3(x, 1.8, -y))
      route = draw(way)
      scene.add(route)
      frame(way)
      invalidate()
    },
  }
}

export type RouteOverlay = ReturnType<typeof createRouteOverlay>
