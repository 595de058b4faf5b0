import { customPinyin, pinyin } from 'pinyin-pro'
import { buildings } from '../plan/campus'
import { write } from '../write'
import { campusPlaces, reference } from './places'
import { namedRoads, poiElements } from './surroundings'

const chinese = /\p{Script=Han}/u

/** Words that the converter reads otherwise than people do. */
customPinyin({ 车行: 'chē háng', 借还: 'jiè huán', 湖泊: 'hú pō' })

/** A name in pinyin without tones, and its first letters; what isn't Chinese stays as it is. */
export function spell(name: string): [full: string, initials: string] {
  if (!chinese.test(name)) return [name, name]
  const characters = [...name]
  const syllables = pinyin(name, { toneType: 'none', type: 'array', nonZh: 'spaced', v: false })
  const aligned = syllables.length === characters.length
  if (!aligned)
    throw new Error(`${name} has ${characters.length} characters but ${syllables.length} readings`)
  const parts = characters.map((character, index) =>
    chinese.test(character) ? syllables[index]! : character,
  )
  return [
    parts.join(''),
    parts.map((part, index) => (chinese.test(characters[index]!) ? [...part][0] : part)).join(''),
  ]
}

/** Every name that the map shows, so that its search converts nothing. */
export function writeSpelling() {
  const names = [
    '',
    ...buildings.map(({ title }) => title),
    ...campusPlaces.map(({ name }) => name),
    ...reference.places.map(({ name }) => name),
    ...poiElements.map(({ tags }) => tags.name ?? ''),
    ...namedRoads.map(({ name }) => name),
  ]
  const table = Object.fromEntries([...new Set(names)].map((name) => [name, spell(name)]))
  write('www/campus-map/viewer/places/spelling.generated.json', JSON.stringify(table))
  return `${Object.keys(table).length} spellings`
}
