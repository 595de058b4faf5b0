/*
 * Works out how far the camera must stand back to show a set of buildings whole. Outlines become
 * points with a top height, the points give the bounds, and the middle of the bounds at height 0
 * is the target from which the distance counts. In the plan y points north; in the scene y is
 * height and north is -z.
 */
import { MathUtils, Vector3 } from 'three'
import type { Bounds } from '../data/built-in-campus'
import type { CampusBuilding } from '../places/records'

/** From the target towards the camera. */
export const OBLIQUE = new Vector3(0.55, 0.82, 0.8).normalize()
/**
 * The trace of z keeps the cross product with the vertical in `framingDistance` from being zero,
 * which would leave no right or up.
 */
export const FROM_ABOVE = new Vector3(0, 1, 0.00001).normalize()

/** How much air stays around the outlines. */
const FILLING = 0.86

export const shownHeight = ({ display_height_m, height_m }: CampusBuilding) => display_height_m ?? height_m

export const outlinePoints = (buildings: readonly CampusBuilding[]) =>
  buildings.flatMap((building) => {
    const top = building.base_elevation_m + shownHeight(building)
    return building.geometry.flatMap(({ outer }) => outer.map(([x, y]) => ({ x, y, top })))
  })

type OutlinePoint = ReturnType<typeof outlinePoints>[number]

export function boundsOf(points: readonly OutlinePoint[]): Bounds | undefined {
  // `Math.min` of nothing is Infinity, so no points means no bounds.
  if (points.length === 0) return
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  return [Math.min(...xs), Math.min(...ys), Math.max(...xs), Math.max(...ys)]
}

/** The distance from which all points lie within the free part of the screen. */
export function framingDistance(
  points: readonly OutlinePoint[],
  [minX, minY, maxX, maxY]: Bounds,
  direction: Vector3,
  {
    fov,
    aspect,
    freeWidth,
    freeHeight,
  }: { fov: number; aspect: number; freeWidth: number; freeHeight: number },
) {
  const right = new Vector3(0, 1, 0).cross(direction).normalize()
  const up = direction.clone().cross(right).normalize()
  const half = Math.tan(MathUtils.degToRad(fov) / 2)
  const width = half * aspect * freeWidth * FILLING
  const height = half * freeHeight * FILLING
  const [east, north] = [(minX + maxX) / 2, (minY + maxY) / 2]
  const relative = new Vector3()
  let distance = 100
  for (const { x, y, top } of points) {
    for (const level of [0, top]) {
      relative.set(x - east, level, north - y)
      const towards = relative.dot(direction)
      // A point `r` off the axis fits when r <= width * (distance - towards). With r = 60, width =
      // 0.5 and towards = 10 that takes 60 / 0.5 + 10 = 130.
      distance = Math.max(
        distance,
        Math.abs(relative.dot(right)) / width + towards,
        Math.abs(relative.dot(up)) / height + towards,
      )
    }
  }
  return distance
}
