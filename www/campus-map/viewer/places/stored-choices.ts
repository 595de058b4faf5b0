/*
 * Turns stored values of unknown shape into usable choices: a set of category keys and a full set
 * of layer flags.
 */
import { PLACE_CATEGORIES } from '../../../../contracts/place-kinds'
import { DEFAULT_LAYERS, type LayerFlags } from './services'

const CATEGORIES = Object.keys(PLACE_CATEGORIES).filter((key) => key !== 'all')

/** Stored lists from before transport had a box of its own still mean "everything". */
export function readCategories(stored: unknown) {
  // A list that is there but empty stays empty; just a value that is no list selects all.
  if (!Array.isArray(stored)) return new Set(CATEGORIES)
  const known = new Set(stored.filter((key) => CATEGORIES.includes(key)))
  if (CATEGORIES.every((key) => key === 'transport' || known.has(key))) known.add('transport')
  return known
}

export function readLayers(stored: unknown): LayerFlags {
  const flags = (stored ?? {}) as Record<string, unknown>
  const entries = Object.entries(DEFAULT_LAYERS).map(([key, usual]) => {
    const value = flags[key]
    // A missing key or a text such as "false" takes the default.
    return [key, typeof value === 'boolean' ? value : usual]
  })
  return Object.fromEntries(entries) as unknown as LayerFlags
}
