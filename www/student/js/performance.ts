/*
 * Gathers timings of the page load and sends them to a path on the page's own host. It runs on the
 * hosts named in the settings, for about one load in five or when the address asks for a
 * diagnosis. Several triggers race to send: some time after the load event, on leaving the page,
 * or after a minute. They share one flag, so the first that finds a navigation entry sends and the
 * rest do nothing.
 */
import { settings } from '../../../settings'

/** Tells how the load went: once a page, without a name, and without a second try. */
const longest = 600_000
const mostBytes = 100_000_000

/**
 * Gives a whole number from 0 to 600000. Missing or unreadable values become 0, as does a negative
 * difference; 12.6 becomes 13.
 */
const milliseconds = (value: unknown) => Math.min(longest, Math.max(0, Math.round(Number(value) || 0)))

/**
 * The padding gives each 32-bit word eight digits, so 255 is '000000ff' and the id made of two
 * words has 16 characters.
 */
const hex = (word: number) => word.toString(16).padStart(8, '0')

function sampleOf(navigation: PerformanceNavigationTiming, id: string) {
  const resources = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
  const paint = performance.getEntriesByName('first-contentful-paint')[0]
  const ready = performance.getEntriesByName('kolu:ready')[0]
  const { connectEnd, secureConnectionStart, responseStart, nextHopProtocol } = navigation
  // The spans overlap and can't be added up: `tls` is part of `connect`, and `ttfb`, `fcp`,
  // `ready` and `load` count from the start of the navigation. `count` passes through the same
  // rounding and limit as the times.
  const times = {
    dns: navigation.domainLookupEnd - navigation.domainLookupStart,
    connect: connectEnd - navigation.connectStart,
    tls: secureConnectionStart > 0 ? connectEnd - secureConnectionStart : 0,
    wait: responseStart - navigation.requestStart,
    download: navigation.responseEnd - responseStart,
    ttfb: responseStart,
    fcp: paint?.startTime,
    ready: ready?.startTime,
    load: navigation.loadEventEnd,
    count: resources.length,
  }
  // Browsers report a size of 0 for cached files and for other origins that don't share their
  // timing, so the sum can be lower than the real traffic.
  const bytes = resources.reduce((sum, { transferSize }) => sum + (transferSize || 0), 0)
  return new URLSearchParams({
    v: '1',
    id,
    ...Object.fromEntries(Object.entries(times).map(([name, value]) => [name, `${milliseconds(value)}`])),
    bytes: `${Math.min(mostBytes, bytes)}`,
    protocol: ['h2', 'h3', 'http/1.1'].includes(nextHopProtocol) ? nextHopProtocol : 'other',
    restored: navigation.type === 'back_forward' ? '1' : '0',
  })
}

function measure() {
  const [first, second] = crypto.getRandomValues(new Uint32Array(2)) as unknown as [number, number]
  if (first % 5 !== 0 && !new URLSearchParams(location.search).has('performance-diagnostic')) return
  let isSent = false

  function send() {
    const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
    // The flag is set once an entry exists, so a trigger that finds none leaves the sending to a
    // later one.
    if (isSent || !navigation) return
    isSent = true
    // `keepalive` lets the request outlive the page, which the trigger on `pagehide` needs.
    fetch(`/__performance?${sampleOf(navigation, hex(first) + hex(second))}`, {
      credentials: 'omit',
      cache: 'no-store',
      keepalive: true,
      referrerPolicy: 'no-referrer',
    }).catch(() => {})
  }

  // `loadEventEnd` is still 0 while the load event is being handled, so the sample has to wait
  // until after it.
  const soon = () => setTimeout(send, 15_000)
  addEventListener('pagehide', send, { once: true })
  if (document.readyState === 'complete') soon()
  else addEventListener('load', soon, { once: true })
  // Also covers a page whose load event is late or doesn't come.
  setTimeout(send, 60_000)
}

const canMeasure =
  typeof performance?.getEntriesByType === 'function' && typeof crypto?.getRandomValues === 'function'
if (settings.sports.measuredHosts.includes(location.hostname) && canMeasure) measure()
