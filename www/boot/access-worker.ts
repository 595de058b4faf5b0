/*
 * Gives a service worker its install, activate and fetch listeners. Scripts and styles listed in
 * the build are answered from a cache named after the version, and fetched and stored when they
 * aren't there yet. Page loads go to the network, with a built-in page as the answer when that
 * fails. Other requests are left to the browser.
 */
import { settings } from '../../settings'
import { offlinePage } from './offline-page'

/** What the worker needs of its global scope; the document's types don't know it. */
interface WorkerScope {
  location: Location
  caches: CacheStorage
  clients: { claim(): Promise<void> }
  fetch: typeof fetch
  addEventListener(name: string, listener: (event: WorkerEvent) => void): void
}

interface WorkerEvent {
  request: Request
  respondWith(response: Promise<Response>): void
  waitUntil(work: Promise<unknown>): void
}

interface Build {
  /** Changes with every build. */
  version: string
  /** Addresses of the build's own scripts and style sheets. */
  paths: string[]
}

/**
 * Activation deletes caches by this beginning, so caches of other names on the same origin
 * survive.
 */
const prefix = 'quelmaris-public-'
const limit = 96
const notPages = /^\/(api|campus-map|models|promo|quelmaris-promo|assets|app-media|fonts|\.well-known)(\/|$)/
const backupHost = `backup.${settings.productDomain}`

/** Only what everybody may have, under a name that never changes its content. */
export function isLasting({ status, redirected, headers }: Response) {
  const cacheControl = headers.get('cache-control') ?? ''
  // Finds whole directives: `private="x"` counts as `private`, but `public` inside a longer word
  // doesn't count.
  const names = (word: string) => new RegExp(`(^|[\\s,])${word}($|[\\s,;=])`, 'i').test(cacheControl)
  return (
    status === 200 &&
    !redirected &&
    names('public') &&
    names('immutable') &&
    !['private', 'no-store', 'no-cache'].some(names) &&
    /^((text|application)\/(javascript|css)|font\/woff2)/i.test(headers.get('content-type') ?? '')
  )
}

/** Keeps the build's scripts and styles, and has a page to show when there is no network. */
export function startAccessWorker(scope: WorkerScope, { version, paths }: Build) {
  const cacheName = prefix + version
  const publicPaths = new Set(paths)
  // Writes queue up here, so that two of them never count and trim the cache at the same time.
  let writes: Promise<unknown> = Promise.resolve()

  async function keep(request: Request, response: Response) {
    const cache = await scope.caches.open(cacheName)
    await cache.put(request, response)
    const kept = await cache.keys()
    // With 97 entries the first one goes. `Math.max` matters below the limit: at 50 entries the
    // end would be -46, and `slice` would hand over the first four for deletion.
    for (const oldest of kept.slice(0, Math.max(0, kept.length - limit))) await cache.delete(oldest)
  }

  async function publicFile(event: WorkerEvent) {
    const { request } = event
    const known = await (await scope.caches.open(cacheName)).match(request)
    if (known) return known
    const response = await scope.fetch(request)
    if (isLasting(response)) {
      // Copied before the response is returned, because a body that is already being read can't be
      // cloned.
      const copy = response.clone()
      // The `catch` keeps a failed write from blocking the later ones; the page has its response
      // either way.
      writes = writes.then(() => keep(request, copy)).catch(() => {})
      event.waitUntil(writes)
    }
    return response
  }

  async function page(request: Request) {
    try {
      // An error status from the server is passed on as it is; only a failed request leads to the
      // offline page.
      return await scope.fetch(request)
    } catch {
      const backup = scope.location.hostname === backupHost ? undefined : `https://${backupHost}/v2`
      return new Response(offlinePage(backup), {
        status: 503,
        headers: {
          'Content-Type': 'text/html; charset=utf-8',
          'Cache-Control': 'no-store',
          'Content-Security-Policy':
            "default-src 'none'; style-src 'unsafe-inline'; script-src 'unsafe-inline'; base-uri 'none'; frame-ancestors 'none'",
        },
      })
    }
  }

  scope.addEventListener('install', (event) => event.waitUntil(scope.caches.open(cacheName)))

  scope.addEventListener('activate', (event) => {
    const dropOldBuilds = async () => {
      const old = (await scope.caches.keys()).filter((name) => name.startsWith(prefix) && name !== cacheName)
      await Promise.all(old.map((name) => scope.caches.delete(name)))
      // Pages that are already open come under this worker without a reload.
      await scope.clients.claim()
    }
    event.waitUntil(dropOldBuilds())
  })

  scope.addEventListener('fetch', (event) => {
    const { request } = event
    const { origin, pathname, search } = new URL(request.url)
    // Returning without `respondWith` lets the browser make the request itself. That call has to
    // happen while the event is being dispatched, so these decisions contain no `await`.
    if (request.method !== 'GET' || origin !== scope.location.origin) return
    if (request.mode === 'navigate' && request.destination === 'document') {
      if (!notPages.test(pathname)) event.respondWith(page(request))
    } else if (!search && publicPaths.has(pathname) && !request.headers.has('range')) {
      event.respondWith(publicFile(event))
    }
  })
}
