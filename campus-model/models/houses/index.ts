import type { Look } from '../../plan/buildings.ts'
import type { Building } from '../../plan/campus.ts'
import type { Sculpture, View } from '../faces.ts'
import { openBookHouse } from './book.ts'
import { bicycleGallery, pavilion } from './garden.ts'
import { buildingSite, gateHouse, greenhouse, roundHouse, sportsHall, terrace } from './halls.ts'
import { stoneHouse } from './stone.ts'
import { teachingHouse } from './teaching.ts'
import { clockTower } from './tower.ts'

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
  sculpture.stand([0, 0])
}
