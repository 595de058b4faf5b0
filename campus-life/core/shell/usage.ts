/*
 * Reports to the backend that an account is being used. The hook builds one reporter for an
 * account while it is enabled, and feeds it page changes as well as touches, clicks and keys. The
 * reporter drops whatever is hidden, untrusted, too early, off the listed routes or already
 * reported for the Shanghai day. What it remembers lives in its closure, so a new account or a
 * remount starts afresh.
 */
import { useEffect, useRef } from 'react'
import { apiRequest } from '../data/request'
import { shanghaiDateKey } from '../time/business-time'

type UsageEvent = 'page' | 'interaction'
const pause = 30_000

type Send = (event: UsageEvent, path: string) => Promise<{ day?: string }>

/**
 * The part after the base is optional, so '/v2' matches by itself and so does '/v2/coffee';
 * '/v2/exams' doesn't, as the whole path has to fit.
 */
const below = (base: string, names: string) => `${base}(?:/(?:${names}))?`
const usageRoute = new RegExp(
  `^(?:${below('/v2', 'partners|partners/teams|community|messages|teams|ai|me|settings|alumni|coffee|campus|campus/explore|campus/faculty|sports|shops|organizations|faculty|help|activities|activities/[^/]{1,150}')}|${below('/v2/teacher', 'coffee|schedule|messages|profile|settings')})$`,
)

export const isUsageRoute = (path: string) => usageRoute.test(path)

/** Tells the backend once per account and day that somebody was here. */
export function createUsageReporter(send: Send, now = Date.now) {
  let reported = ''
  let inFlight = false
  let notBefore = 0
  let disposed = false

  return {
    async record(accountId: string, path: string, visible: boolean, event: UsageEvent, trusted = true) {
      // A finger may fire both pointerdown and touchstart; inFlight is set before the await, so
      // the second finds it true and sends nothing.
      if (disposed || !accountId || !visible || !trusted || inFlight || now() < notBefore) return
      if (!isUsageRoute(path) || reported === `${accountId}:${shanghaiDateKey(now())}`) return
      inFlight = true
      try {
        const { day } = await send(event, path)
        // The day is worked out anew after the answer: a request that crosses midnight isn't taken
        // for the new day's report.
        if (day === shanghaiDateKey(now())) reported = `${accountId}:${day}`
        else notBefore = now() + pause // one of the two clocks is wrong
      } catch {
        notBefore = now() + pause
      } finally {
        inFlight = false
      }
    },
    dispose() {
      disposed = true
    },
  }
}

export function useUsageReporting(accountId: string, path: string, enabled: boolean) {
  // The listeners read the path from here, so a change of page needn't register them again or
  // discard what the reporter remembers.
  const latestPath = useRef(path)
  latestPath.current = path
  const reporter = useRef<ReturnType<typeof createUsageReporter>>(null)

  useEffect(() => {
    if (!enabled || !accountId) return
    const ending = new AbortController()
    const { signal } = ending
    const own = createUsageReporter((event, at) =>
      apiRequest('/api/usage/active', { event, path: at, visible: true }, { signal }),
    )
    reporter.current = own
    const note = ({ isTrusted }: Event) =>
      own.record(accountId, latestPath.current, !document.hidden, 'interaction', isTrusted)
    document.addEventListener('pointerdown', note, { passive: true, signal })
    document.addEventListener('touchstart', note, { passive: true, signal })
    document.addEventListener('keydown', note, { signal })
    return () => {
      // Aborting makes a running request reject, which record catches; dispose keeps this reporter
      // from sending again, even though the ref may still hold it.
      own.dispose()
      ending.abort()
    }
  }, [accountId, enabled])

  // Effects run in the order they are written, so on mount the reporter above already exists when
  // the first page is recorded.
  useEffect(() => {
    if (enabled) reporter.current?.record(accountId, path, !document.hidden, 'page')
  }, [accountId, enabled, path])
}
