/**
 * What a form sends when another window may have changed its record since it was `opened`: fields that weren't
 * touched go out as they are `stored` by now.
 */
export function withLatest<Entries extends object>(
  entered: Entries,
  opened: Partial<Entries>,
  stored?: Partial<Entries>,
) {
  const entries = { ...entered }
  for (const name in entered) {
    const isTouched = String(entered[name]) !== String(opened[name] ?? '')
    if (!isTouched) entries[name] = stored?.[name] ?? entered[name]
  }
  return entries
}
