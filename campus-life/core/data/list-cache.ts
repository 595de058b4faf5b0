import { createResourceStore, type ResourceStore } from './resource-store'

const limit = 64

/** One store for each list path, the oldest idle one dropped first. */
export function createListCache<Data>(fetch: (path: string, signal: AbortSignal) => Promise<Data>) {
  const entries = new Map<string, ResourceStore<Data>>()

  function makeRoom() {
    for (const [path, entry] of entries) {
      if (entries.size < limit) return
      if (!entry.getSnapshot().loading) entries.delete(path)
    }
  }

  function entryOf(path: string) {
    const known = entries.get(path)
    if (known) return known
    makeRoom()
    const entry = createResourceStore((signal) => fetch(path, signal), { maxAge: 10_000 })
    entries.set(path, entry)
    return entry
  }

  function invalidateWhere(matches: (path: string) => boolean) {
    for (const [path, entry] of entries) if (matches(path)) entry.invalidate()
  }

  return {
    read: (path: string, force = false) => entryOf(path).read({ force }),
    peek: (path: string) => entries.get(path)?.getSnapshot().data ?? undefined,
    drop(path: string) {
      entries.get(path)?.reset()
      entries.delete(path)
    },
    invalidateWhere,
    invalidate: () => invalidateWhere(() => true),
    reset() {
      for (const entry of entries.values()) entry.reset()
      entries.clear()
    },
  }
}
