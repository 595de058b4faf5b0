/*
 * Works out how the camera looks at a building: which wall it faces, what point it aims at and how
 * far away it stands. The building's detail profile yields a facade, and the facade yields a
 * direction. fittingDistance then measures along a given direction from the point that targetOf
 * returns. Map points are x and y pairs, and map y becomes -z in the scene.
 */
import { MathUtils, Vector3 } from 'three'
import { shownHeight } from '../scene/framing'
import { type DetailProfile, evidenceOf } from './building-details'
import type { CampusBuilding, Point } from './records'

/** The wall that is worth seeing, as two points. */
export function preferredFacade(profile: DetailProfile | undefined): [Point, Point] | undefined {
  if (!profile) return
  const { components = [] } = profile
  // A profile that names an edge, or is itself a curtain wall, speaks for the building. Otherwise
  // a component marked as preferred wins over one chosen by its kind.
  const source =
    profile.view_edge !== undefined || profile.kind === 'curtainwall'
      ? profile
      : (components.find(({ preferred_view }) => preferred_view) ??
        components.find(({ kind }) => kind === 'residential_grid' || kind === 'curved_bands'))
  if (!source?.anchors) return
  const { anchors, view_edge, edges = [], kind } = source
  // An edge that is not listed gives index -1 and so undefined, and directionTo then uses its
  // fixed direction.
  if (view_edge !== undefined) return anchors[edges.indexOf(view_edge)]
  return anchors[kind === 'curved_bands' ? Math.floor(anchors.length / 2) : 0]
}

/** From the target to the camera; not normalised, since a view from aside stands further away. */
export function directionTo(building: CampusBuilding) {
  const facade = preferredFacade(evidenceOf(building).detail_profile)
  if (!facade) return new Vector3(0.7, 0.8, 1)
  const [[x1, y1], [x2, y2]] = facade
  const length = Math.hypot(x2 - x1, y2 - y1)
  // The wall turned by a right angle: from (0, 0) to (10, 0) it gives (0, 0.8, 1), the side of
  // lower map y. Swapping the two points would put the camera behind the wall.
  return new Vector3((y2 - y1) / length, 0.8, (x2 - x1) / length)
}

export const targetOf = (building: CampusBuilding) =>
  new Vector3(building.centroid[0], shownHeight(building) / 2, -building.centroid[1])

export function viewingDistance({ area_m2 = 0 }: CampusBuilding, windowWidth: number) {
  // An area of 2500 gives 50 * 3.4 = 170, or 255 in a narrow window; small or unknown areas start
  // from 120.
  const distance = Math.max(120, Math.sqrt(area_m2) * 3.4)
  return windowWidth < 760 ? distance * 1.5 : distance
}

/** On a phone the whole building has to fit into what the panels leave free. */
export function fittingDistance(
  building: CampusBuilding,
  direction: Vector3,
  {
    fov,
    aspect,
    freeWidth,
    freeHeight,
  }: { fov: number; aspect: number; freeWidth: number; freeHeight: number },
) {
  const target = targetOf(building)
  const towards = direction.clone().normalize()
  const right = new Vector3(0, 1, 0).cross(towards).normalize()
  const up = towards.clone().cross(right).normalize()
  // The factor keeps corners within 82 percent of the half view, which leaves a margin.
  const half = Math.tan(MathUtils.degToRad(fov) / 2) * 0.82
  const { base_elevation_m: base } = building
  const distances = building.geometry.flatMap(({ outer }) =>
    outer.flatMap(([x, y]) =>
      [base, base + shownHeight(building)].flatMap((height) => {
        const corner = new Vector3(x, height, -y).sub(target)
        const depth = corner.dot(towards)
        // A corner seen from distance d lies d - depth away, so its offset fits once d reaches
        // offset / half + depth. The largest of these values suits all corners.
        return [
          Math.abs(corner.dot(right)) / (half * aspect * freeWidth) + depth,
          Math.abs(corner.dot(up)) / (half * freeHeight) + depth,
        ]
      }),
    ),
  )
  return Math.max(...distances)
}
