/*
 * Assembles the nodes of the campus at three levels of detail, 0 being the finest. The two finer
 * levels give each house a node of its own, while the coarsest merges houses of equal state into
 * shared meshes. Every building node carries the same state fields, so that grouping and labels
 * agree.
 */
import { type Building, buildings } from '../plan/campus'
import { createSculpture } from './faces'
import type { ModelNode } from './glb'
import { groundNodes } from './grounds'
import { hillNodes } from './hills'
import { buildHouse } from './houses/index'
import { slats } from './houses/stone'
import { paints } from './materials'
import { treeNodes } from './trees'

const stateOf = ({ phase, look, evidence }: Building) => ({
  phase,
  construction_status: look === 'site' ? 'construction_unverified' : 'mapped_unverified_current',
  height_status: evidence ?? 'estimated',
})

/** The slats before the bent house, which the map can tell from the house itself. */
function slatNode(house: Building, lod: number): ModelNode[] {
  // Slats are a separate node at the finest level alone; elsewhere the empty list vanishes when it
  // is spread.
  if (house.key !== 'D6' || !('front' in house.shape) || lod > 0) return []
  const sculpture = createSculpture()
  sculpture.stand(house.at, house.turn)
  slats(sculpture, house.shape, house.height * 0.7)
  const extras = { building_id: house.id, id: house.id, kind: 'd6_screen', lod, ...stateOf(house) }
  return [{ name: 'Slats', extras, surfaces: sculpture.surfaces }]
}

function houseNodes(lod: number): ModelNode[] {
  return buildings.flatMap((house) => {
    const sculpture = createSculpture()
    // Level 0 is falsy and gives the near view; level 1 gives the middle one.
    buildHouse(sculpture, house, lod ? 'middle' : 'near')
    const extras = { id: house.id, building_id: house.id, kind: 'building', lod, ...stateOf(house) }
    return [{ name: house.title, extras, surfaces: sculpture.surfaces }, ...slatNode(house, lod)]
  })
}

/** From far away a tiled roof is one colour. */
const withoutTiles = (surfaces: ModelNode['surfaces']): ModelNode['surfaces'] =>
  new Map(
    [...surfaces].map(([material, faces]) => [
      material === paints.tiles ? paints.distantTiles : material,
      faces,
    ]),
  )

/** All houses of one state in one mesh; every corner carries its house's place in the list. */
function batchNodes(lod: number): ModelNode[] {
  const groups = new Map<string, Building[]>()
  for (const house of buildings) {
    // The text serves as a key because stateOf writes its fields in one fixed order, so equal
    // states give equal strings.
    const state = JSON.stringify(stateOf(house))
    groups.set(state, [...(groups.get(state) ?? []), house])
  }
  return [...groups].map(([state, houses]) => {
    const sculpture = createSculpture()
    houses.forEach((house, index) => {
      // Must come before the house is built, as it marks the corners that follow. Numbers start at
      // 1, so owner 3 is entry 2 of building_index_ids, which has to keep this same order.
      sculpture.own(index + 1)
      buildHouse(sculpture, house, 'far')
    })
    // A group is created together with its first house, so it is never empty, and any member can
    // speak for its state.
    const { phase, height_status } = stateOf(houses[0]!)
    return {
      name: `Houses of phase ${phase}, height ${height_status}`,
      extras: {
        kind: 'building_batch',
        lod,
        ...JSON.parse(state),
        building_index_ids: houses.map(({ id }) => id),
      },
      surfaces: withoutTiles(sculpture.surfaces),
    }
  })
}

/**
 * Returns a function, so that no geometry is built until a caller asks for that level.
 */
const level = (lod: number) => () => [
  ...groundNodes(lod),
  ...hillNodes(lod),
  ...(lod < 2 ? houseNodes(lod) : batchNodes(lod)),
  ...treeNodes(lod),
]

export const levels = [0, 1, 2].map(level)
