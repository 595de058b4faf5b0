/** A start and its end are one thing: half of another window's change would be a time that nobody meant. */
const TIMES = /^(start|end)(At|Time)$/

/**
 * What a form sends when another window may have changed its record since it was `opened`: fields that weren't
 * touched go out as they are `stored` by now.
 */
export function withLatest<Entries extends object>(
  entered: Entries,
  opened: Partial<Entries>,
  stored?: Partial<Entries>,
) {
  const names = Object.keys(entered) as (keyof Entries & string)[]
  const touched = names.filter((name) => String(entered[name]) !== String(opened[name] ?? ''))
  const isMoved = touched.some((name) => TIMES.test(name))
  const entries = { ...entered }
  for (const name of names) {
    if (touched.includes(name) || (isMoved && TIMES.test(name))) continue
    entries[name] = stored?.[name] ?? entered[name]
  }
  return entries
}
