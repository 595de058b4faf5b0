const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' &&
  value !== null &&
  (Object.getPrototypeOf(value) === Object.prototype || Object.getPrototypeOf(value) === null)

/** The new value with every unchanged part taken from the old one, so that screens see what stayed the same. */
export function structuralShare<Value>(old: unknown, next: Value): Value {
  if (Object.is(old, next)) return next
  const lists = Array.isArray(old) && Array.isArray(next)
  if (!lists && !(isPlain(old) && isPlain(next))) return next

  const before = old as Record<string, unknown>
  const after = next as Record<string, unknown>
  const keys = Object.keys(after)
  const shared: Record<string, unknown> = lists ? ([] as never) : {}
  let same = keys.length === Object.keys(before).length && (!lists || old.length === next.length)
  for (const key of keys) {
    const known = Object.hasOwn(before, key)
    const value = known ? structuralShare(before[key], after[key]) : after[key]
    // Defined, not assigned: a key named __proto__ stays data.
    Object.defineProperty(shared, key, { value, configurable: true, enumerable: true, writable: true })
    same &&= known && Object.is(value, before[key])
  }
  return (same ? old : shared) as Value
}
