/*
 * Adds modelled depth to flat facade meshes, which it recognises by the names of their materials.
 * The walk over the model hands each match to a function that either writes pane and room
 * coordinates into the mesh or builds extra geometry, and some do both. New parts are collected in
 * world coordinates by bar builders and go through `Work.add` into one group, which is attached at
 * the end. The `Work` object carries the level, the shared materials and the running counts
 * between these functions.
 */
import {
  Box3,
  BufferAttribute,
  Group,
  type Material,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  Vector3,
} from 'three'
import { campusLandmarks } from '../../../../contracts/campus-landmarks'
import { settings } from '../../../../settings'
import { type Feature, featureOf } from '../shared/features'
import { type BarBuilder, createBarBuilder } from './bar-builder'
import { boundaryEdges, detectFacadePlanes, type FacadePlane, worldTriangles } from './facade-planes'

const VERSION = '20261016-depth2'

/**
 * Compared letter by letter with the material names in the model; a renamed material gets no
 * details and raises no error.
 */
const BAND = 'Photo-observed glazing bands - opaque approximation'
const SKYLIGHT = 'Photo-observed circular skylight - flat coverage estimate'
const SOLAR_FIELD = 'Photo-observed PV coverage - module count unresolved'
const LIBRARY_GLASS = /^Library (crown edge\d|podium) glass/

/** Walls whose flat parts get a depth. */
const RETURNS = [
  {
    name: /^Library (crown edge\d|podium) mullion/,
    depth: 0.075,
    role: 'Library mullion returns',
    levels: [0],
  },
  { name: /^Library podium fascia/, depth: 0.1, role: 'Library fascia returns', levels: [0, 1] },
  {
    name: /^Photo-estimated pale facade edges$/,
    depth: 0.08,
    role: 'Teaching roof coping returns',
    levels: [0, 1],
    isCoping: true,
  },
]
/**
 * Every corner of a coping wall has to be at least this high in world coordinates, which leaves
 * out lower walls of the same material.
 */
const LOWEST_COPING = 20

const newStats = (lod: number) => ({
  version: VERSION,
  lod,
  windowBands: 0,
  mullions: 0,
  extrudedMeshes: 0,
  roofEdges: 0,
  depthGlazing: 0,
  windowReveals: 0,
  roofAssemblies: 0,
  addedTriangles: 0,
  addedMeshes: 0,
})

export type PhotoArchitectureStats = ReturnType<typeof newStats>

/**
 * What one run shares. The functions take `add` out of this object and call it alone, which works
 * because it uses no `this`.
 */
interface Work {
  stats: PhotoArchitectureStats
  lod: number
  metal: Material
  stone: Material
  add(builder: BarBuilder, material: Material, feature: Feature, role: string): void
  /** One copy of a glazing material for all meshes that wear it. */
  flagged(material: Material): Material
}

/** Gives panes, frames and rooms to the facades that photographs have shown; once per model. */
export function addFacadeDetails(root: Object3D, lod: number): PhotoArchitectureStats {
  // The first run decides: a later call with another level gets the first result back and changes
  // nothing.
  if (root.userData.photoArchitecture) return root.userData.photoArchitecture
  const stats = newStats(lod)
  root.userData.photoArchitecture = stats
  // The stats are stored before this return, so the light level counts as done too.
  if (lod === 2) return stats

  // Planes and triangles are read in world coordinates, and the inverse below needs the root's
  // matrix as well.
  root.updateMatrixWorld(true)
  const details = new Group()
  details.name = 'Photo referenced architectural finishes'
  details.matrixAutoUpdate = false
  // The parts are built in world coordinates but hang below the root, so the group undoes the
  // root's matrix: under a root moved by 5 it is moved by -5.
  details.matrix.copy(root.matrixWorld).invert()

  const copies = new Map<Material, Material>()
  const work: Work = {
    stats,
    lod,
    metal: detailMaterial('Photo detail aluminum mullion - section estimate', '#536b72', 0.32, 0.65),
    stone: detailMaterial('Photo detail roof edge stone - section estimate', '#cdd0c5', 0.74, 0),
    add(builder, material, feature, role) {
      // Leaves no empty meshes behind, and lets callers pass a builder that they may not have
      // filled.
      if (builder.triangles === 0) return
      const mesh = new Mesh(builder.geometry(), material)
      mesh.name = role
      mesh.userData = {
        ...feature,
        kind: 'building_detail',
        photo_finish: VERSION,
        detail_status: 'photo_estimated',
        detail_role: role,
        source_pages: [settings.website],
        dimension_status: 'Sections, pitch and finish are visual estimates on existing registered geometry.',
      }
      details.add(mesh)
      stats.addedMeshes += 1
      stats.addedTriangles += builder.triangles
    },
    flagged(material) {
      // Meshes that shared a material go on sharing its copy, so the number of materials does not
      // grow with the number of meshes.
      const copy = copies.get(material) ?? withFlags(material)
      copies.set(material, copy)
      return copy
    },
  }

  root.traverse((node) => {
    if (!(node instanceof Mesh) || Array.isArray(node.material)) return
    const { name } = node.material as Material
    const feature = featureOf(node)
    if (name === BAND || LIBRARY_GLASS.test(name)) glaze(node, feature, work)
    if (name === SKYLIGHT && feature.building_id === campusLandmarks.library)
      openSkylight(node, feature, work)
    if (name === SOLAR_FIELD) frameSolarField(node, feature, work)
    extrude(node, name, feature, work)
  })
  // Attached only after the walk, so that the new parts are not visited themselves.
  root.add(details)
  return stats
}

function detailMaterial(name: string, color: string, roughness: number, metalness: number) {
  const material = new MeshStandardMaterial({ color, roughness, metalness })
  material.name = name
  return material
}

function withFlags(material: Material, more: object = {}) {
  // The flags go on a copy, because the original may also be worn by meshes without the attributes
  // written here. Cloning copies userData too, so the original stays unflagged.
  const copy = material.clone()
  Object.assign(copy.userData, { registeredPaneUv: true, interiorDepthProxy: true }, more)
  return copy
}

/** How a pane of glass is divided, and how large the rooms behind it are. */
function gridOf(name: string, { left, right, bottom, top }: FacadePlane, lod: number) {
  const width = right - left
  // 7.8 wide with a pitch of 0.78 gives 10 columns. A wall narrower than half a pitch would round
  // to 0, hence the minimum of one.
  const columns = (pitch: number) => Math.max(1, Math.round(width / pitch))
  if (name === BAND) return { columns: columns(0.78), rows: top - bottom > 2 ? 2 : 1, room: 4.68 }
  if (name.includes('podium')) return { columns: columns(1.6), rows: 1, room: 10.2 }
  // Crown glass has fixed counts that do not depend on its width; the standard level halves them.
  return { columns: lod === 0 ? 24 : 12, rows: lod === 0 ? 4 : 2, room: 10.2 }
}

/**
 * Writes for every vertex of a plane where it lies in the grid of panes and in the room behind. A
 * mesh without planes keeps its geometry and material.
 */
function glaze(mesh: Mesh, feature: Feature, work: Work) {
  const planes = detectFacadePlanes(mesh)
  if (planes.length === 0) return
  const material = mesh.material as Material
  // Cloned, since other meshes may use the same geometry with planes of another size.
  const geometry = mesh.geometry.clone()
  const { count } = geometry.getAttribute('position')
  // Vertices that belong to no detected plane keep zeros.
  const panes = new BufferAttribute(new Float32Array(count * 2), 2)
  const rooms = new BufferAttribute(new Float32Array(count * 4), 4)
  const frames = createBarBuilder()
  const reveals = createBarBuilder()

  for (const plane of planes) {
    const { left, right, bottom, top, tangent } = plane
    const { columns, rows, room } = gridOf(material.name, plane, work.lod)
    for (const { points, indices } of plane.triangles) {
      indices.forEach((vertex, corner) => {
        const along = points[corner]!.dot(tangent) - left
        const height = points[corner]!.y
        // Counts panes from the lower left corner: 3.9 along a plane 7.8 wide with 10 columns
        // gives 5, and the fraction is the place within the pane.
        panes.setXY(vertex, (along / (right - left)) * columns, ((height - bottom) / (top - bottom)) * rows)
        rooms.setXYZW(vertex, along, height - 0.35, room, 3.8)
      })
    }
    work.stats.depthGlazing += 1
    if (material.name === BAND) addBandParts(plane, columns, rows, frames, reveals, work)
  }

  mesh.geometry = geometry.setAttribute('campusPaneUv', panes).setAttribute('campusInterior', rooms)
  mesh.material = work.flagged(material)
  // Only window bands fill these builders; for other glass they are empty and `add` returns at
  // once.
  work.add(frames, work.metal, feature, 'Window band jambs, headers and narrow mullions')
  work.add(reveals, work.stone, feature, 'Teaching window heads and recessed jamb returns')
}

function addBandParts(
  plane: FacadePlane,
  columns: number,
  rows: number,
  frames: BarBuilder,
  reveals: BarBuilder,
  { lod, stats }: Work,
) {
  const { left, right, bottom, top } = plane
  const [width, height] = [right - left, top - bottom]
  // The standard level has no mullions, and its outer frame is drawn a little thicker.
  const thick = lod === 0 ? 0.042 : 0.055
  frames.bar(plane, left, right, bottom, bottom + thick, 0.005, 0.1)
  frames.bar(plane, left, right, top - thick, top, 0.005, 0.1)
  frames.bar(plane, left, left + thick, bottom, top, 0.005, 0.1)
  frames.bar(plane, right - thick, right, bottom, top, 0.005, 0.1)
  if (lod === 0) {
    // Runs over the inner lines only, because the jambs already cover both ends: 10 columns give 9
    // mullions.
    for (let column = 1; column < columns; column += 1) {
      const line = left + (width * column) / columns
      frames.bar(plane, line - thick / 2, line + thick / 2, bottom, top, 0.008, 0.095)
      stats.mullions += 1
    }
    // For a band 3 high the crossbar lies 1.65 above the lower edge.
    const transom = bottom + 0.55 * height
    if (rows === 2) frames.bar(plane, left, right, transom - 0.02, transom + 0.02, 0.008, 0.095)
  }
  // The frame lies inside the outline of the band, the reveals lie around it; the head reaches
  // 0.08 past each side and so covers the jambs of 0.075.
  reveals.bar(plane, left - 0.08, right + 0.08, top, top + 0.14, -0.015, 0.32, 0.012)
  reveals.bar(plane, left - 0.075, left, bottom, top, -0.015, 0.22, 0.006)
  reveals.bar(plane, right, right + 0.075, bottom, top, -0.015, 0.22, 0.006)
  stats.windowBands += 1
  stats.windowReveals += 1
}

function openSkylight(mesh: Mesh, feature: Feature, { stats, lod, stone, add }: Work) {
  const triangles = worldTriangles(mesh)
  const box = new Box3().setFromPoints(triangles.flatMap(({ points }) => points))
  const centre = box.getCenter(new Vector3())
  // Half the extent in x is enough, as the skylight is taken to be a circle lying flat.
  const radius = (box.max.x - box.min.x) / 2
  const geometry = mesh.geometry.clone()
  const { count } = geometry.getAttribute('position')
  const panes = new BufferAttribute(new Float32Array(count * 2), 2)
  const rooms = new BufferAttribute(new Float32Array(count * 4), 4)
  for (const { points, indices } of triangles) {
    indices.forEach((vertex, corner) => {
      const { x, z } = points[corner]!
      // Shifted by the radius, so that the values start at 0: with a radius of 5, x runs from 0
      // over 5 at the centre to 10. The z axis is reversed.
      rooms.setXYZW(vertex, x - centre.x + radius, centre.z - z + radius, 2 * radius, 2 * radius)
      // Panes are 1.5 wide and counted from the centre, so a point 3 to the side lies at 2.
      panes.setXY(vertex, (x - centre.x) / 1.5, (z - centre.z) / 1.5)
    })
  }
  mesh.geometry = geometry.setAttribute('campusPaneUv', panes).setAttribute('campusInterior', rooms)
  // Has a copy of its own and does not use `flagged`, whose shared copies must not get the
  // skylight flag.
  mesh.material = withFlags(mesh.material as Material, { skylightDepthProxy: true })

  const curb = createBarBuilder()
  // Each segment spans 7.5 degrees at the finest level and 15 at the standard one.
  const segments = lod === 0 ? 48 : 24
  const [inner, outer, top] = [radius, radius + 0.22, centre.y + 0.19]
  // A segment equal to `segments` is a full turn and meets segment 0, so the last piece closes the
  // ring without a special case.
  const point = (away: number, segment: number, height: number) => {
    const angle = (2 * Math.PI * segment) / segments
    return new Vector3(centre.x + away * Math.cos(angle), height, centre.z + away * Math.sin(angle))
  }
  for (let at = 0; at < segments; at += 1) {
    const next = at + 1
    // The corners are ordered so that the top faces up, the inner wall faces the centre and the
    // outer one faces away. The ring has no underside.
    curb.quad(point(inner, at, top), point(inner, next, top), point(outer, next, top), point(outer, at, top))
    curb.quad(
      point(inner, at, centre.y),
      point(inner, next, centre.y),
      point(inner, next, top),
      point(inner, at, top),
    )
    curb.quad(
      point(outer, next, centre.y),
      point(outer, at, centre.y),
      point(outer, at, top),
      point(outer, next, top),
    )
  }
  add(curb, stone, feature, 'Library circular skylight curb')
  stats.roofAssemblies += 1
  stats.depthGlazing += 1
}

function frameSolarField(mesh: Mesh, feature: Feature, { stats, metal, add }: Work) {
  const frame = createBarBuilder()
  for (const { start, end } of boundaryEdges(worldTriangles(mesh))) {
    const tangent = new Vector3().subVectors(end, start).normalize()
    // The tangent turned by a quarter in plan: (1, 0, 0) gives (0, 0, 1). The bar needs this pair
    // and the distance of the edge along the normal.
    const normal = new Vector3(-tangent.z, 0, tangent.x)
    const along = [start.dot(tangent), end.dot(tangent)]
    frame.bar(
      { tangent, normal, distance: start.dot(normal) },
      Math.min(...along),
      Math.max(...along),
      start.y - 0.12,
      start.y + 0.035,
      -0.035,
      0.035,
      0.005,
    )
  }
  add(frame, metal, feature, 'Teaching PV perimeter frame and support edge')
  stats.roofAssemblies += 1
}

function extrude(mesh: Mesh, name: string, feature: Feature, { stats, lod, metal, stone, add }: Work) {
  // The level is part of the match: mullion returns exist only at level 0, while fascia and coping
  // also appear at level 1.
  const found = RETURNS.find((entry) => entry.name.test(name) && entry.levels.includes(lod))
  if (!found) return
  const { depth, role, isCoping } = found
  const isPale = campusLandmarks.paleEdges.includes(feature.id ?? feature.building_id ?? '')
  // The coping material alone is not enough; the building must also be listed among the pale
  // edges.
  if (isCoping && !isPale) return

  // Keeps walls within about 1.1 degrees of the vertical, as the normal's y may be at most 0.02.
  const walls = worldTriangles(mesh).filter(
    ({ normal, points }) =>
      Math.abs(normal.y) <= 0.02 && (!isCoping || points.every(({ y }) => y >= LOWEST_COPING)),
  )
  if (walls.length === 0) return
  const builder = createBarBuilder()
  // Works on a clone, because the unmoved points are needed again for the sides.
  const moved = (point: Vector3, normal: Vector3) => point.clone().addScaledVector(normal, depth)
  for (const { points, normal } of walls) {
    // The front is the wall itself, moved outwards by `depth`; the original mesh stays behind it.
    const [a, b, c] = points.map((point) => moved(point, normal)) as [Vector3, Vector3, Vector3]
    builder.tri(a, b, c)
  }
  // Sides are built only along the outline of the kept walls, closing the gap between the old
  // surface and the new front.
  for (const { start, end, normal } of boundaryEdges(walls)) {
    builder.quad(start, end, moved(end, normal), moved(start, normal))
  }
  stats.extrudedMeshes += 1
  if (isCoping) stats.roofEdges += 1
  // The role's text also picks the material: metal for mullions, stone for fascia and coping.
  add(builder, role.includes('mullion') ? metal : stone, feature, role)
}
