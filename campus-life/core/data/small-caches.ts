/** Identical reads in flight share one request. */
export function createSharedReads(limit = 32) {
  const reads = new Map<string, Promise<unknown>>()

  return {
    read<Value>(key: string, start: () => Promise<Value>): Promise<Value> {
      const known = reads.get(key) as Promise<Value> | undefined
      if (known) return known
      if (reads.size >= limit) return start()
      const promise = start().finally(() => {
        if (reads.get(key) === promise) reads.delete(key)
      })
      reads.set(key, promise)
      return promise
    },
    reset: () => reads.clear(),
  }
}

/** A few values that stay good for ten seconds. A value read before a clear is not stored after it. */
export function createTtlCache(now = Date.now) {
  const lifetime = 10_000
  const entries = new Map<string, { value: unknown; at: number }>()
  let epoch = 0

  return {
    epoch: () => epoch,
    get<Value>(key: string): Value | null {
      const entry = entries.get(key)
      if (entry && now() - entry.at < lifetime) return entry.value as Value
      entries.delete(key)
      return null
    },
    put(key: string, value: unknown, readIn: number) {
      if (readIn !== epoch) return
      entries.delete(key)
      if (entries.size >= 8) entries.delete(entries.keys().next().value!)
      entries.set(key, { value, at: now() })
    },
    clear() {
      epoch += 1
      entries.clear()
    },
  }
}

/** Remembers one thing that an account has been shown while the page lives. */
export function createShownOnceTracker() {
  let last = { owner: '', item: '' }
  const shown = (owner: string, item: string) => last.owner === owner && last.item === item

  return {
    shown,
    claim(owner: string, item: string) {
      if (!owner || !item || shown(owner, item)) return false
      last = { owner, item }
      return true
    },
    reset() {
      last = { owner: '', item: '' }
    },
  }
}
