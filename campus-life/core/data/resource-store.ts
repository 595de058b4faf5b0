/*
 * Keeps one fetched value together with its error, loading flag and time, and tells subscribers
 * about each change. A read returns the running request if there is one, then a fresh value or a
 * recent error, and otherwise starts a fetch. Invalidating marks the value as outdated but leaves
 * it visible, and makes a running read fetch again; a reset aborts the read and empties or
 * replaces the value. Two counters let a running read find out which of these happened to it.
 */
import { pause } from './attempts'
import { isSignedOut, sessionChanged } from './errors'
import { structuralShare } from './structural-share'

export interface ResourceState<Data> {
  data: Data | null
  error: Error | null
  loading: boolean
  /** When the data came, in milliseconds; 0 without any. */
  updatedAt: number
}

interface Options {
  maxAge: number
  /** Which failures say that there is nothing left to show. */
  forgets?(error: unknown): boolean
  /** Which failures are worth one more try within the same read. */
  retry?(error: unknown): boolean
  retryDelay?: number
  now?(): number
}

/**
 * Milliseconds from the start of a failed read, not from its failure, during which unforced reads
 * get the kept error.
 */
const failurePause = 5000

/** One value of the backend, kept for a while; readers at the same time share one request. */
export function createResourceStore<Data>(
  fetcher: (signal: AbortSignal) => Promise<Data>,
  { maxAge, forgets, retry, retryDelay = 1000, now = Date.now }: Options,
) {
  const listeners = new Set<() => void>()
  let state: ResourceState<Data> = { data: null, error: null, loading: false, updatedAt: 0 }
  // Goes up with each reset; a read that began under a smaller number may no longer touch the
  // state.
  let generation = 0
  let invalidations = 0
  let stale = true
  let lastStart = Number.NEGATIVE_INFINITY
  let inFlight: { promise: Promise<Data>; controller: AbortController } | null = null

  function change(part: Partial<ResourceState<Data>>) {
    state = { ...state, ...part }
    listeners.forEach((listener) => listener())
  }

  async function load(signal: AbortSignal, mine: number): Promise<Data> {
    const superseded = () => signal.aborted || mine !== generation

    async function attempt(again: boolean): Promise<Data> {
      try {
        return await fetcher(signal)
      } catch (error) {
        // An overtaken read still passes on a sign-out, which callers must learn of; its other
        // failures become the session-changed error.
        if (superseded()) throw isSignedOut(error) ? error : sessionChanged()
        if (again || !retry?.(error)) throw error
        await pause(retryDelay, signal, sessionChanged)
        return attempt(true)
      }
    }

    let changed: boolean
    do {
      // Compared after the fetch: a different count means that the answer may predate the change,
      // so it is shown but the loop fetches once more.
      const before = invalidations
      const answer = await attempt(false)
      if (superseded()) throw sessionChanged()
      changed = before !== invalidations
      stale = changed
      change({ data: structuralShare(state.data, answer), error: null, updatedAt: now() })
    } while (changed)
    return state.data as Data
  }

  return {
    getSnapshot: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
      }
    },

    inUse: () => listeners.size > 0,

    read({ force = false, maxAge: age = maxAge } = {}): Promise<Data> {
      if (inFlight) return inFlight.promise
      if (!force) {
        if (!stale && state.data !== null && now() - state.updatedAt < age) return Promise.resolve(state.data)
        if (state.error && now() - lastStart < failurePause) return Promise.reject(state.error)
      }
      const mine = generation
      const controller = new AbortController()
      lastStart = now()

      // Starting in a microtask means that inFlight is set and loading announced before the
      // fetcher runs, so a read made from inside it joins this one.
      const promise = Promise.resolve()
        .then(() => load(controller.signal, mine))
        .catch((error) => {
          if (mine === generation && !controller.signal.aborted) {
            change({
              ...(forgets?.(error) && { data: null, updatedAt: 0 }),
              error: error instanceof Error ? error : new Error('读取失败，请重试。'),
            })
          }
          throw error
        })
        .finally(() => {
          // After a reset inFlight may belong to a newer read, which this one must not clear.
          if (mine !== generation) return
          inFlight = null
          change({ loading: false })
        })
      inFlight = { promise, controller }
      change({ loading: true, error: null })
      return promise
    },

    invalidate() {
      invalidations += 1
      stale = true
    },

    /** Takes a value that came another way. */
    seed(data: Data) {
      stale = false
      change({ data: structuralShare(state.data, data), error: null, updatedAt: now() })
    },

    reset(data?: Data) {
      generation += 1
      invalidations += 1
      inFlight?.controller.abort()
      inFlight = null
      // A given value counts as fresh; without one the next read has to fetch, and no failure
      // pause holds it back.
      stale = data === undefined
      lastStart = Number.NEGATIVE_INFINITY
      change({ data: data ?? null, error: null, loading: false, updatedAt: data === undefined ? 0 : now() })
    },
  }
}

export type ResourceStore<Data> = ReturnType<typeof createResourceStore<Data>>
