import { isGone } from './errors'
import { createResourceStore, type ResourceStore } from './resource-store'

const limit = 64

/** What has to be posted to be read, for instance `{ operation: 'deadline.detail', input }`. */
export type Question = object

/** One store for each path that is read, the one unused for longest dropped first. */
export function createListCache<Data>(
  fetch: (path: string, signal: AbortSignal, question?: Question) => Promise<Data>,
) {
  const entries = new Map<string, ResourceStore<Data>>()

  function makeRoom() {
    for (const [key, entry] of entries) {
      if (entries.size < limit) return
      if (!entry.getSnapshot().loading && !entry.inUse()) entries.delete(key)
    }
  }

  function entryOf(path: string, question?: Question) {
    const key = question ? `${path} ${JSON.stringify(question)}` : path
    let entry = entries.get(key)
    if (entry) entries.delete(key)
    else {
      makeRoom()
      entry = createResourceStore((signal) => fetch(path, signal, question), {
        maxAge: 10_000,
        forgets: isGone,
      })
    }
    entries.set(key, entry)
    return entry
  }

  /** A screen that shows an entry keeps it: what is read for the screen must reach it. */
  function empty(key: string, entry: ResourceStore<Data>) {
    entry.reset()
    if (!entry.inUse()) entries.delete(key)
  }

  function invalidateWhere(matches: (path: string) => boolean) {
    for (const [path, entry] of entries) if (matches(path)) entry.invalidate()
  }

  return {
    entryOf,
    read: (path: string, force = false) => entryOf(path).read({ force }),
    peek: (path: string) => entries.get(path)?.getSnapshot().data ?? undefined,
    drop(path: string) {
      const entry = entries.get(path)
      if (entry) empty(path, entry)
    },
    invalidateWhere,
    invalidate: () => invalidateWhere(() => true),
    reset() {
      for (const [key, entry] of entries) empty(key, entry)
    },
  }
}
