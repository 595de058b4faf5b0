import { writeBuildings } from './buildings.ts'
import { writePlaces } from './places.ts'
import { writeSpelling } from './spelling.ts'
import { writeSurroundings } from './surroundings.ts'

export async function make() {
  return [writeBuildings(), writePlaces(), writeSurroundings(), writeSpelling()].join(', ')
}
