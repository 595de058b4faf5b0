import { writeBuildings } from './buildings.ts'

export async function make() {
  return writeBuildings()
}
