/*
 * Checks which responses may be kept and how the worker answers, without a real service worker.
 * `begin` hands `startAccessWorker` a scope made of a map and a network flag, and `ask` sends one
 * fetch event through the listener registered there. Calls of one `begin` share that state, so a
 * test fills the cache first and cuts the network afterwards.
 */
import { expect, test } from 'vitest'
import { isLasting, startAccessWorker } from './access-worker'

/**
 * These headers pass on their own, so a refused row fails through the one thing it changes.
 */
const lasting = {
  'Content-Type': 'text/javascript; charset=utf-8',
  'Cache-Control': 'public, max-age=9, immutable',
}

test.each([
  ['a hashed script', 200, {}, true],
  ['a script to ask about again', 200, { 'Cache-Control': 'public, immutable, no-cache' }, false],
  ['something private', 200, { 'Cache-Control': 'private, immutable' }, false],
  ['data', 200, { 'Content-Type': 'application/json' }, false],
  ['a part of a script', 206, {}, false],
])('%s', (_, status, headers, expected) => {
  expect(isLasting(new Response('', { status, headers: { ...lasting, ...headers } }))).toBe(expected)
})

/**
 * One more than the worker's limit of 96, so that asking for all of them pushes out just `part-0`.
 */
const files = Array.from({ length: 97 }, (_, index) => `/assets/part-${index}.js`)

/** A worker on a host of this name, with a network that may be gone and a cache in memory. */
function begin(hostname: string) {
  const origin = `https://${hostname}`
  // A map lists its keys in the order of insertion, which the removal of the oldest files relies
  // on.
  const kept = new Map<string, Response>()
  const listeners: Record<string, (event: never) => void> = {}
  const network = { gone: false, asked: [] as string[] }
  const cache = {
    // A body can be read only once, so the kept response must stay unread for the next match.
    match: async ({ url }: Request) => kept.get(url)?.clone(),
    put: async ({ url }: Request, response: Response) => void kept.set(url, response),
    keys: async () => [...kept.keys()].map((url) => ({ url })),
    delete: async ({ url }: Request) => kept.delete(url),
  }
  // There is no `clients` here: the activate listener is registered but not run.
  const scope = {
    location: new URL(origin),
    caches: { open: async () => cache },
    fetch: async ({ url }: Request) => {
      network.asked.push(url)
      if (network.gone) throw new TypeError('Failed to fetch')
      return new Response('content', { headers: lasting })
    },
    addEventListener: (name: string, listener: (event: never) => void) => {
      listeners[name] = listener
    },
  }
  startAccessWorker(scope as never, { version: '1', paths: files })

  /** Undefined when the worker leaves the request to the browser. */
  async function ask(path: string, more: { mode?: string; headers?: Record<string, string> } = {}) {
    const { mode, headers } = more
    const work: Promise<unknown>[] = []
    let answer: Promise<Response> | undefined
    // A plain object, because the `Request` constructor refuses the mode `navigate`.
    const request = {
      url: new URL(path, origin).href,
      method: 'GET',
      mode,
      destination: mode === 'navigate' ? 'document' : 'script',
      headers: new Headers(headers),
    }
    const event = {
      request,
      respondWith: (response: Promise<Response>) => {
        answer = response
      },
      waitUntil: (promise: Promise<unknown>) => work.push(promise),
    }
    listeners.fetch!(event as never)
    const response = await answer
    // Cache writes go on after the answer; waiting for them lets the next call see a settled
    // cache.
    await Promise.all(work)
    return response
  }
  return { ask, network, kept }
}

test('keeps the newest 96 files of the build and leaves everything else to the browser', async () => {
  const { ask, network, kept } = begin('student.quelmaris.example')
  for (const path of files) await ask(path)
  expect(kept.size).toBe(96)
  expect([...kept.keys()][0]).toMatch(/part-1\.js$/)

  network.gone = true
  // `part-5` comes from the cache, while `part-0` was pushed out and so meets the missing network.
  expect(await (await ask(files[5]!))?.text()).toBe('content')
  await expect(ask(files[0]!)).rejects.toThrow()
  for (const path of [
    '/api/auth/me',
    `${files[5]}?v=2`,
    '/assets/other.js',
    'https://elsewhere.example/a.js',
  ]) {
    expect(await ask(path), path).toBeUndefined()
  }
  expect(await ask(files[5]!, { headers: { Range: 'bytes=0-' } })).toBeUndefined()
})

// `/promotion` counts as a page although `/promo/film.html` doesn't, because an excluded name must
// fill the whole first part of the path.
test.each([
  ['student.quelmaris.example', '/v2/me', 'https://backup.quelmaris.example/v2'],
  ['backup.quelmaris.example', '/v2/me', undefined],
  ['student.quelmaris.example', '/promotion', 'https://backup.quelmaris.example/v2'],
])('without a network %s%s offers %s', async (host, path, link) => {
  const { ask, network } = begin(host)
  network.gone = true
  const page = await ask(path, { mode: 'navigate' })
  expect(page?.status).toBe(503)
  expect((await page!.text()).match(/href="([^"]*)"/)?.[1]).toBe(link)
  expect(await ask('/promo/film.html', { mode: 'navigate' })).toBeUndefined()
})
