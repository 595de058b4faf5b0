/*
 * Picks the builder for a house by its look and runs it in the house's own frame. Builders draw
 * around the origin, so the frame must be set before the call.
 */
import type { Look } from '../../plan/buildings'
import type { Building } from '../../plan/campus'
import type { Sculpture, View } from '../faces'
import { openBookHouse } from './book'
import { bicycleGallery, pavilion } from './garden'
import { buildingSite, gateHouse, greenhouse, roundHouse, sportsHall, terrace } from './halls'
import { stoneHouse } from './stone'
import { teachingHouse } from './teaching'
import { clockTower } from './tower'

/**
 * The Record type makes the compiler demand a builder for every Look.
 */
const builders: Record<Look, (sculpture: Sculpture, house: Building, view: View) => void> = {
  stone: stoneHouse,
  residence: stoneHouse,
  teaching: teachingHouse,
  book: openBookHouse,
  tower: clockTower,
  sports: sportsHall,
  round: roundHouse,
  shelter: bicycleGallery,
  pavilion,
  greenhouse,
  gate: gateHouse,
  terrace,
  site: buildingSite,
}

/** Builds a house where it stands. */
export function buildHouse(sculpture: Sculpture, house: Building, view: View) {
  sculpture.stand(house.at, house.turn)
  builders[house.look](sculpture, house, view)
  // Returns to the origin so that later shapes don't inherit this house's place and turn.
  sculpture.stand([0, 0])
}
