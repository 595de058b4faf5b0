import { PLACE_CATEGORIES, PLACE_TYPE_NAMES, placeType } from '../../../../contracts/place-kinds'
import { type Entry, isPlace, nameOf } from './records'
import table from './spelling.generated.json'

type Spelling = [full: string, initials: string]
type Converter = (name: string) => string[]

const SPELLING_TABLE = table as unknown as Record<string, Spelling>
const isKnown = (name: string) => Object.hasOwn(SPELLING_TABLE, name)

let converter: Converter | undefined
const keys = new WeakMap<Entry, string>()

/** Loads the pinyin converter only when the data hold a name that came after the table was made. */
export async function prepareSearchSpelling(names: string[]) {
  if (converter || names.every(isKnown)) return
  const { pinyin } = await import('pinyin-pro')
  converter = (name) => pinyin(name, { toneType: 'none', type: 'array' })
}

export function spellName(name: string): Spelling {
  if (isKnown(name)) return SPELLING_TABLE[name]!
  if (!converter) throw new Error('Search spelling was not prepared')
  const readings = converter(name)
  return [readings.join(''), readings.map((reading) => [...reading][0] ?? '').join('')]
}

/** The way both keys and queries are written, so that width, case and blanks don't matter. */
export const normalizeSearchText = (text: unknown) =>
  String(text ?? '')
    .normalize('NFKC')
    .toLowerCase()
    .replace(/\s/g, '')

/** Everything an entry can be found by, in one run of characters. */
export function placeSearchKey(entry: Entry) {
  const known = keys.get(entry)
  if (known !== undefined) return known
  const name = nameOf(entry)
  const { tags = {}, mapSources = [] } = entry
  const category = isPlace(entry) ? (PLACE_CATEGORIES[entry.category] ?? '') : ''
  const referenceNames = mapSources.flatMap(({ properties }) =>
    Object.entries(properties)
      .filter(([key]) => key.includes('name') || key.includes('ref'))
      .map(([, value]) => value),
  )
  const key = normalizeSearchText(
    [
      name,
      entry.name_en,
      entry.id,
      entry.aliases,
      category,
      PLACE_TYPE_NAMES[placeType(tags)],
      ...spellName(name),
      ...Object.values(tags),
      ...referenceNames,
    ].join(' '),
  )
  keys.set(entry, key)
  return key
}
