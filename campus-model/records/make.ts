/*
 * Runs the four writers one after another and joins their short summaries with commas.
 */
import { writeBuildings } from './buildings'
import { writePlaces } from './places'
import { writeSpelling } from './spelling'
import { writeSurroundings } from './surroundings'

export async function make() {
  return [writeBuildings(), writePlaces(), writeSurroundings(), writeSpelling()].join(', ')
}
