/*
 * Builds the land around the campus from lists of polygons, as one flat coloured mesh for each
 * layer that has any. The polygons of a layer become triangulated shapes, which are merged, turned
 * into the ground plane and lifted to the layer's height. The place in the layer table also
 * decides what lies on top, through the render order or through setBack. The returned update then
 * shows or hides the whole group and its single meshes.
 */
import {
  type BufferGeometry,
  Group,
  Mesh,
  MeshBasicMaterial,
  Path,
  Shape,
  ShapeGeometry,
  Vector2,
} from 'three'
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js'
import { EARLIER_BUILD, setBack } from '../earlier/build'
import type { Point, Polygon } from './records'

type LayerFlag = 'ground' | 'green' | 'water' | 'roads' | 'buildings'

/** In drawing order: later layers paint over earlier ones, whatever their height. */
const layers = [
  { key: 'land', color: '#b8b9a6', height: -0.05, flag: 'ground' },
  { key: 'green', color: '#78936c', height: -0.035, flag: 'green' },
  { key: 'water', color: '#638a8c', height: -0.02, flag: 'water' },
  { key: 'roads', color: '#d6d3bf', height: -0.005, flag: 'roads' },
  { key: 'paths', color: '#bcbba7', height: 0.008, flag: 'roads' },
  { key: 'buildings', color: '#84928b', height: 0.025, flag: 'buildings' },
] as const satisfies { key: string; color: string; height: number; flag: LayerFlag }[]

type LayerKey = (typeof layers)[number]['key']

export interface SurroundingsFile {
  bounds: [number, number, number, number]
  layers: Record<LayerKey, Polygon[]>
  counts: Record<string, number>
  source: unknown
  sourceTimestamp: string
}

/** Flat layers don't fight over depth, nor with the ground just below them: their order alone decides. */
export function orderSurroundingLayer(mesh: Mesh, name: string) {
  const index = layers.findIndex(({ key }) => key === name)
  if (index < 0) return
  for (const material of [mesh.material].flat())
    Object.assign(material, { depthWrite: false, depthTest: false })
  // Land gets -100 and buildings -95, so all six come before opaque objects with the default order
  // of 0, which can then paint over them.
  mesh.renderOrder = index - 100
}

const points = (ring: Point[]) => ring.map(([x, y]) => new Vector2(x, y))

function flatShape({ outer, holes }: Polygon) {
  const shape = new Shape(points(outer))
  shape.holes = holes.map((hole) => new Path(points(hole)))
  return new ShapeGeometry(shape)
}

/** The land around the campus as flat colours, one mesh a layer. */
export function createSurroundingMap(file: SurroundingsFile) {
  const group = new Group()
  group.name = 'OSM surrounding map in campus ENU'
  let triangles = 0

  for (const [index, { key, color, height, flag }] of layers.entries()) {
    const shapes: BufferGeometry[] = file.layers[key].map(flatShape)
    if (shapes.length === 0) continue
    const geometry = mergeGeometries(shapes)
    for (const shape of shapes) shape.dispose()
    // Shapes are drawn in x and y. This turn makes y the height and sends north to negative z: the
    // point (3, 5) ends up at x 3, z -5.
    geometry.rotateX(-Math.PI / 2)
    geometry.translate(0, height, 0)
    geometry.computeBoundingBox()
    geometry.computeBoundingSphere()

    const mesh = new Mesh(geometry, new MeshBasicMaterial({ color, toneMapped: false }))
    mesh.name = `Surrounding ${key}`
    mesh.userData = {
      contextLayer: flag,
      source: file.source,
      geometryStatus: 'OSM footprint; cartographic road widths',
    }
    mesh.receiveShadow = true
    // The step shrinks towards the top layer: land passes 6, buildings 1.
    if (EARLIER_BUILD) Object.assign(mesh.material, setBack(layers.length - index))
    else orderSurroundingLayer(mesh, key)
    group.add(mesh)
    triangles += geometry.index!.count / 3
  }

  return {
    group,
    update(visible: boolean, flags: Partial<Record<string, boolean>>) {
      group.visible = visible
      // A flag that is absent counts as on; just an explicit false hides a mesh. Roads and paths
      // share one flag.
      for (const mesh of group.children) mesh.visible = flags[mesh.userData.contextLayer] !== false
    },
    diagnostics: {
      sourceTimestamp: file.sourceTimestamp,
      counts: file.counts,
      triangles,
      drawBatches: group.children.length,
      bounds: file.bounds,
      externalRequestsDuringNavigation: 0,
    },
  }
}

export type SurroundingMap = ReturnType<typeof createSurroundingMap>
