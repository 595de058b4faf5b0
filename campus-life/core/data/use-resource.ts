import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react'
import { listCache } from './app-stores'
import { isGone, messageOf, statusOf } from './errors'
import type { ApiAnswer } from './fetch'
import type { Question } from './list-cache'
import type { Address } from './path-to'
import { createResourceStore, type ResourceStore } from './resource-store'
import { WORKSPACE_UPDATED_EVENT } from './session-workspace-store'

interface Options<Question> {
  /** Reads again this often, in milliseconds, while the page is visible and there is a connection. */
  interval?: number
  /** For a read that has to be posted. It may change nothing. */
  question?: Question
  /** Reads only when it is first shown and when asked: for answers that cost the backend much. */
  quiet?: boolean
  /** While another path is read for the first time, the last answer stays. */
  keepsLast?: boolean
}

const ignore = () => {}
const failed = '读取失败，请重试。'
const nothing = createResourceStore<ApiAnswer>(async () => ({}), { maxAge: 0 })

/**
 * What the backend answers to a path, kept fresh while it is shown. What was known stays visible, a read that
 * brought nothing new draws nothing, and without a path nothing is read.
 */
export function useResource<Answer = ApiAnswer, Body = Question>(
  path: string | Address<Answer, Body> | null,
  { interval = 0, question, quiet = false, keepsLast = false }: Options<NoInfer<Body>> = {},
) {
  const asked = JSON.stringify(question)
  const entry = useMemo(
    () => (path === null ? nothing : listCache.entryOf(path, asked && JSON.parse(asked))),
    [path, asked],
  )
  const select = useMemo(() => selectOutcome(entry), [entry])
  const { data, error } = useSyncExternalStore(entry.subscribe, select)
  const [refreshed, setRefreshed] = useState<typeof entry | null>(null)
  const last = useRef<ApiAnswer | null>(null)

  useEffect(() => {
    if (path !== null) return keepFresh(entry, interval, quiet)
  }, [entry, path, interval, quiet])

  const refresh = useCallback(async () => {
    if (path === null) return
    setRefreshed(entry)
    await entry.read({ force: true }).catch(ignore)
    setRefreshed((current) => (current === entry ? null : current))
  }, [entry, path])

  const isRefreshing = refreshed === entry
  if (data || isGone(error) || !keepsLast || path === null) last.current = data
  return {
    data: last.current as Answer | null,
    /** In words; empty while it is tried again on request. */
    error: error && !isRefreshing ? messageOf(error, failed) || failed : '',
    /** Of a refusal, for instance 404. */
    status: statusOf(error),
    /** Nothing is known yet. */
    loading: path !== null && !last.current && (!error || isRefreshing),
    /** What is shown is about to be replaced: somebody asked for it, or for another path. */
    busy: isRefreshing || (!error && last.current !== data),
    refresh,
    /** For what a command answered: it is newer than what was read. */
    seed: entry.seed as (answer: Answer) => void,
  }
}

/** Gives the same pair until data or error change. Trying again doesn't take back an error, success does. */
function selectOutcome(entry: ResourceStore<ApiAnswer>) {
  let outcome: { data: ApiAnswer | null; error: Error | null } = { data: null, error: null }
  return () => {
    const { data, error: latest, loading } = entry.getSnapshot()
    const isKnown =
      loading || (latest?.message === outcome.error?.message && statusOf(latest) === statusOf(outcome.error))
    const error = isKnown && data === outcome.data ? outcome.error : latest
    if (data !== outcome.data || error !== outcome.error) outcome = { data, error }
    return outcome
  }
}

/** Reads now and whenever the answer may have changed. Returns the end of it. */
function keepFresh(entry: ResourceStore<ApiAnswer>, interval: number, quiet: boolean) {
  const ending = new AbortController()
  const { signal } = ending
  const read = (force = false) => void entry.read({ force }).catch(ignore)
  const readIfSeen = () => document.hidden || read()

  read()
  window.addEventListener('online', () => (!quiet || entry.getSnapshot().error) && read(true), { signal })
  if (!quiet) {
    window.addEventListener('focus', readIfSeen, { signal })
    document.addEventListener('visibilitychange', readIfSeen, { signal })
    // A moment later, when every copy has been marked stale.
    window.addEventListener(WORKSPACE_UPDATED_EVENT, () => queueMicrotask(read), { signal })
  }
  const timer =
    interval > 0 ? setInterval(() => document.hidden || !navigator.onLine || read(true), interval) : undefined
  return () => {
    ending.abort()
    clearInterval(timer)
  }
}
