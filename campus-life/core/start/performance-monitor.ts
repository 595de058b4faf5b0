/*
 * Gathers long tasks, long animation frames, web vitals and one milestone into a single snapshot
 * that hangs on the window. The observers and the vitals callbacks write through the snapshot's
 * own methods, which keep its lists short. Each vital also goes out as an event on the window.
 * Publishing joins the snapshot with the backend reads found in the resource timings and writes
 * both as JSON on the root element.
 */
import type { Metric } from 'web-vitals'

interface Durations {
  count: number
  maxMs: number
  /** The last twenty. */
  recentMs: number[]
}

type StoredMetric = Pick<Metric, 'name' | 'value' | 'delta' | 'rating' | 'navigationType'>

export function createPerformanceSnapshot() {
  const longTasks = { count: 0, totalMs: 0, maxMs: 0, recentMs: [] as number[] }
  const longAnimationFrames = { count: 0, totalBlockingMs: 0, maxMs: 0, recentMs: [] as number[] }
  const metrics: StoredMetric[] = []

  function add(durations: Durations, duration: number) {
    durations.count += 1
    durations.maxMs = Math.max(durations.maxMs, duration)
    // Builds a new array and cuts it from the front: the twenty-first duration pushes out the
    // oldest, while count and maxMs still cover them all.
    durations.recentMs = [...durations.recentMs, duration].slice(-20)
  }

  return {
    metrics,
    longTasks,
    longAnimationFrames,
    milestones: { homeContentReadyMs: null as number | null },
    record({ name, value, delta, rating, navigationType }: StoredMetric) {
      // Picks out the plain fields, since a metric also carries its performance entries, which can
      // hold on to elements of the page.
      const stored = { name, value, delta, rating, navigationType }
      metrics.push(stored)
      if (metrics.length > 50) metrics.shift()
      return stored
    },
    task(duration: number) {
      add(longTasks, duration)
      longTasks.totalMs += duration
    },
    frame(duration: number, blocking: number) {
      add(longAnimationFrames, duration)
      longAnimationFrames.totalBlockingMs += blocking
    },
  }
}

declare global {
  interface Window {
    __quelmarisPerformance?: ReturnType<typeof createPerformanceSnapshot>
  }
}

const readKinds: Record<string, string> = { '/api/auth/me': 'identity', '/api/workspace': 'workspace' }

/** How the first answers of the backend came. */
export function summarizeBootReads(entries: PerformanceResourceTiming[]) {
  return entries
    .flatMap(({ name, startTime, duration, responseStart, encodedBodySize }) => {
      const { origin, pathname } = new URL(name)
      const kind = origin === location.origin ? readKinds[pathname] : undefined
      if (!kind) return []
      // Where no response start is known it is 0, so a read begun at 120 would give -120; the
      // floor makes that 0.
      const ttfbMs = Math.max(0, responseStart - startTime)
      return { kind, startMs: startTime, durationMs: duration, ttfbMs, bytes: encodedBodySize }
    })
    .slice(-5)
}

function observe<Entry extends PerformanceEntry>(type: string, note: (entry: Entry) => void) {
  if (!window.PerformanceObserver?.supportedEntryTypes.includes(type)) return
  new PerformanceObserver((list) => (list.getEntries() as Entry[]).forEach(note)).observe({
    type,
    buffered: true,
  })
}

/** Keeps measurements in the page; with `?perf=1` they can be read from an attribute of the document. */
export function installPerformanceMonitor() {
  // A second call would put an empty snapshot in place of the first and add the listener and
  // observers again.
  if (window.__quelmarisPerformance) return
  const snapshot = createPerformanceSnapshot()
  window.__quelmarisPerformance = snapshot
  const published = new URLSearchParams(location.search).get('perf') === '1'

  function publish() {
    if (!published) return
    const { metrics, longTasks, longAnimationFrames, milestones } = snapshot
    const reads = summarizeBootReads(performance.getEntriesByType('resource') as PerformanceResourceTiming[])
    document.documentElement.setAttribute(
      'data-quelmaris-performance',
      JSON.stringify({ metrics, longTasks, longAnimationFrames, milestones, reads }),
    )
  }

  window.addEventListener('quelmaris:home-content-ready', () => {
    if (snapshot.milestones.homeContentReadyMs !== null) return
    snapshot.milestones.homeContentReadyMs = performance.now()
    publish()
  })
  // Neither observer publishes: their numbers reach the attribute with the next metric or the
  // milestone.
  observe('longtask', ({ duration }) => snapshot.task(duration))
  observe<PerformanceEntry & { blockingDuration: number }>(
    'long-animation-frame',
    ({ duration, blockingDuration }) => snapshot.frame(duration, blockingDuration),
  )

  function report(metric: Metric) {
    const detail = snapshot.record(metric)
    window.dispatchEvent(new CustomEvent('quelmaris:performance', { detail }))
    publish()
  }
  async function collect() {
    const { onCLS, onFCP, onINP, onLCP, onTTFB } = await import('web-vitals')
    // These three can still change while the page is in use, so each change is reported and one
    // metric may stand in the list several times.
    for (const watch of [onCLS, onINP, onLCP]) watch(report, { reportAllChanges: true })
    onFCP(report)
    onTTFB(report)
  }
  // A failed import is swallowed: the page then goes without vitals, while the observers carry on.
  const start = () => void collect().catch(() => {})
  if ('requestIdleCallback' in window) requestIdleCallback(start, { timeout: 5000 })
  else setTimeout(start, 1500)
}
