/*
 * Serves a built web app from a folder. An address is first resolved to a file, a redirect or
 * nothing; then the headers are chosen by extension, and a precompressed copy is taken if the
 * browser accepts one. The last step answers with 304, 416, a part or the whole file. HTML is the
 * special case: it is revalidated on each use and carries a content policy computed from its own
 * text.
 */
import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs'
import { extname, join, normalize } from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { contentPolicy } from '../../build/content-policy'
import { readRange } from '../core/ranges'
import { sportsOriginFor } from '../core/sports-platform'

/** Below these a missing file is missing; anywhere else an address without an extension is a page of the app. */
const notPages =
  /^\/(api|minio|student|campus-map|models|promo|quelmaris-promo|assets|app-media|fonts|\.well-known)(\/|$)/

const types: Record<string, string> = {
  '.avif': 'image/avif',
  '.bin': 'application/octet-stream',
  '.css': 'text/css; charset=utf-8',
  '.glb': 'model/gltf-binary',
  '.hdr': 'application/octet-stream',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.md': 'text/markdown; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.mp4': 'video/mp4',
  '.pbf': 'application/x-protobuf',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

/** Everything below these carries a content hash in its name. */
const hashed = /^\/(assets|app-media|promo\/(editorial|optimized)|campus-map\/viewer\/assets)\//

/** The sports platform's pages, framed by the app, may record exercise too. */
const permissionsFor = (host?: string) =>
  ['camera', 'microphone', 'geolocation']
    .map((what) => `${what}=(self "${sportsOriginFor(host)}")`)
    .join(', ')

/**
 * A missing path gives false instead of an exception, and a folder is not a file.
 */
const isFile = (path: string) => statSync(path, { throwIfNoEntry: false })?.isFile() ?? false

/** The file behind an address, by the rules of the hosts that the folder is made for. */
function fileFor(folder: string, address: string): string | { redirect: string } | null {
  let path: string
  try {
    // Broken percent escapes such as `%zz` throw here and end as a 404.
    path = normalize(decodeURIComponent(address))
  } catch {
    return null
  }
  // For an address that starts with a slash, `normalize` already folds leading `..` parts away;
  // this catches one without that slash. File calls would throw on a NUL.
  if (path.includes('\0') || path.startsWith('..')) return null
  const exact = join(folder, path)
  if (isFile(exact)) return exact
  if (isFile(`${exact}.html`)) return `${exact}.html`
  if (isFile(join(exact, 'index.html'))) {
    // Without the final slash, relative links in the index page would resolve one folder too high.
    return path.endsWith('/') ? join(exact, 'index.html') : { redirect: `${path}/` }
  }
  // `/v2/rooms` gets the app's index page and leaves routing to the browser. `/api/rooms` and
  // `/v2/a.png` give null, so a missing resource is not answered with HTML.
  return extname(path) || notPages.test(path) ? null : join(folder, 'index.html')
}

/** Serves the shipped folder with the headers of a real host. */
export function createStaticHost(folder: string) {
  const policies = new Map<string, string>()

  function policyOf(path: string) {
    // The modification time is part of the key, so an edited page gets a fresh policy without a
    // restart.
    const key = `${path} ${statSync(path).mtimeMs}`
    const known = policies.get(key) ?? `${contentPolicy(readFileSync(path, 'utf8'))}; frame-ancestors 'self'`
    policies.set(key, known)
    return known
  }

  return (request: FastifyRequest, reply: FastifyReply) => {
    const [address = '/', query] = request.url.split('?')
    const file = fileFor(folder, address)
    if (!file) return reply.status(404).type('text/plain; charset=utf-8').send('这里没有内容。')
    if (typeof file === 'object') return reply.redirect(query ? `${file.redirect}?${query}` : file.redirect)

    const extension = extname(file)
    reply.header('x-content-type-options', 'nosniff')
    reply.header('referrer-policy', 'same-origin')
    reply.type(types[extension] ?? 'application/octet-stream')
    if (extension === '.html') {
      reply.header('cache-control', 'no-cache')
      reply.header('content-security-policy', policyOf(file))
      reply.header('permissions-policy', permissionsFor(request.headers.host))
    } else {
      reply.header(
        'cache-control',
        hashed.test(address) ? 'public, max-age=31536000, immutable' : 'public, max-age=0, must-revalidate',
      )
    }

    const accepted = String(request.headers['accept-encoding'] ?? '')
    // Brotli is tried before gzip. The content type was set from the original name above, so the
    // `.br` or `.gz` ending does not affect it.
    const packed = [
      ['br', '.br'],
      ['gzip', '.gz'],
    ].find(([encoding, ending]) => accepted.includes(encoding!) && existsSync(file + ending))
    // Ranges are answered from the plain file, so that their offsets count its bytes and not those
    // of a compressed copy.
    if (packed && !request.headers.range) {
      reply.header('content-encoding', packed[0]!).header('vary', 'accept-encoding')
      return send(request, reply, file + packed[1]!)
    }
    return send(request, reply, file)
  }
}

function send(request: FastifyRequest, reply: FastifyReply, file: string) {
  const { size, mtimeMs } = statSync(file)
  // Size and time in base 36: 1295 bytes begin the tag with `zz`. A packed copy is measured itself
  // and so has its own tag.
  const etag = `"${size.toString(36)}-${Math.round(mtimeMs).toString(36)}"`
  reply.header('etag', etag).header('accept-ranges', 'bytes')
  // Comes before the range, so a browser that already holds this version gets 304 even when it
  // asks for a part.
  if (request.headers['if-none-match'] === etag) return reply.status(304).send()

  const range = readRange(request.headers.range, size)
  if (range === 'unsatisfiable') return reply.status(416).header('content-range', `bytes */${size}`).send()
  if (range) {
    reply.status(206).header('content-range', `bytes ${range.start}-${range.end}/${size}`)
    // Both ends are inclusive, here and in `createReadStream`. For 1000 bytes, `bytes=-200` gives
    // 800 to 999, hence the + 1 for a length of 200.
    return reply.header('content-length', range.end - range.start + 1).send(createReadStream(file, range))
  }
  return reply.header('content-length', size).send(createReadStream(file))
}
