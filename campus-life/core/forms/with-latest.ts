/** Each with what has to come after it. */
const TIMES = { startAt: 'endAt', startTime: 'endTime' }

/**
 * What a form sends when another window may have changed its record since it was `opened`: fields that weren't
 * touched go out as they are `stored` by now. What was sent `before`, perhaps without an answer, and is typed back was
 * touched as well.
 */
export function withLatest<Entries extends object>(
  entered: Entries,
  opened: Partial<Entries>,
  stored?: Partial<Entries>,
  before: Partial<Entries>[] = [],
) {
  const isTouched = (name: keyof Entries) =>
    [opened, ...before].some((one) => String(entered[name]) !== String(one[name] ?? ''))
  const entries = { ...entered }
  for (const name in entered) if (!isTouched(name)) entries[name] = stored?.[name] ?? entered[name]
  // A start from there and an end from here may not fit: then both go out as this form shows them.
  for (const [start, end] of Object.entries(TIMES) as [keyof Entries, keyof Entries][]) {
    if (isTouched(start) !== isTouched(end) && entries[end] && entries[end] <= entries[start]) {
      entries[start] = entered[start]
      entries[end] = entered[end]
    }
  }
  return entries
}
