import { type Building, buildings } from '../plan/campus.ts'
import { campusGround, lakes, type SurfaceKind, surfaces } from '../plan/grounds.ts'
import { createSculpture } from './faces.ts'
import type { ModelNode } from './glb.ts'
import { type Material, paints } from './materials.ts'

const stateOf = ({ phase, look, evidence }: Building) => ({
  phase,
  construction_status: look === 'site' ? 'construction_unverified' : 'mapped_unverified_current',
  height_status: evidence ?? 'estimated',
})

/** Height and material of each kind of ground, in the order in which they lie on each other. */
const grounds: Record<SurfaceKind, [number, Material]> = {
  water: [-0.2, paints.water],
  path: [0.08, paints.paving],
  paving: [0.1, paints.paving],
  road: [0.12, paints.asphalt],
  lawn: [0.1, paints.lawn],
  sport: [0.1, paints.track],
  court: [0.1, paints.court],
  line: [0.13, paints.lines],
  bed: [0.3, paints.beds],
}

function groundNodes(lod: number): ModelNode[] {
  const ground = createSculpture()
  ground.level(paints.lawn, { outer: campusGround, holes: lakes.map(({ shore }) => shore) }, 0.05)
  for (const { kind, area } of surfaces) {
    const [height, material] = grounds[kind]
    ground.level(material, area, height)
  }
  return [{ name: 'Ground', extras: { kind: 'surface', lod }, surfaces: ground.surfaces }]
}

function houseNodes(lod: number): ModelNode[] {
  return buildings.map((house) => {
    const sculpture = createSculpture()
    sculpture.block(paints.stone, paints.flatRoof, house.outline, 0, house.drawnHeight)
    return {
      name: house.title,
      extras: { id: house.id, building_id: house.id, kind: 'building', lod, ...stateOf(house) },
      surfaces: sculpture.surfaces,
    }
  })
}

/** All masses of one state in one mesh; every corner carries its building's place in the list. */
function massNodes(lod: number): ModelNode[] {
  const groups = new Map<string, Building[]>()
  for (const house of buildings) {
    const state = JSON.stringify(stateOf(house))
    groups.set(state, [...(groups.get(state) ?? []), house])
  }
  return [...groups].map(([state, houses]) => {
    const sculpture = createSculpture()
    houses.forEach((house, index) => {
      sculpture.own(index + 1)
      sculpture.block(paints.stone, paints.flatRoof, house.outline, 0, house.drawnHeight)
    })
    return {
      name: `Masses ${groups.size}`,
      extras: {
        kind: 'building_batch',
        lod,
        ...(JSON.parse(state) as object),
        building_index_ids: houses.map(({ id }) => id),
      },
      surfaces: sculpture.surfaces,
    }
  })
}

export const levels = [
  () => [...groundNodes(0), ...houseNodes(0)],
  () => [...groundNodes(1), ...houseNodes(1)],
  () => [...groundNodes(2), ...massNodes(2)],
]
