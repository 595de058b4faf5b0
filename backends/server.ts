import { setTimeout as wait } from 'node:timers/promises'
import Fastify, { type FastifyInstance } from 'fastify'
import { type CampusBackend, createCampusBackend } from './campus/server'
import { createFaults } from './core/faults'
import { createWorld, type World } from './core/world'
import { mountCompanion } from './host/companion'
import { createStaticHost } from './host/static'
import { mountSteering } from './host/steering'
import { mountObjectStore } from './host/store'
import { createSportsBackend, type SportsBackend } from './sports/server'

interface State {
  world: World
  campus: CampusBackend
  sports: SportsBackend
}

export interface Backends {
  current: State
  faults: ReturnType<typeof createFaults>
  /** Whether an address begins as one of theirs does. */
  isServed(path: string): boolean
  reset(): Promise<void>
}

interface Options {
  /** The shipped folder; without one only the backends answer. */
  folder?: string
  /** A clock that stands still at this instant. */
  now?: number
  log?: (line: string) => void
}

/** Addresses that the backends answer; all others are files. */
export const isAnswered = (url: string) => /^\/(api|minio|__local|student\/companion\.html)([/?]|$)/.test(url)

/** Both backends, the object store and the host of the shipped folder, as one server that doesn't listen yet. */
export async function createServer({ folder, now, log }: Options = {}) {
  const host = Fastify({
    routerOptions: { ignoreTrailingSlash: true },
    bodyLimit: 30 * 2 ** 20,
    forceCloseConnections: true, // a browser's spare connection would hold the end up for a minute
  })
  const faults = createFaults()
  const served = new Set<string>()
  const backends: Backends = {
    current: await createState({ now, log }),
    faults,
    isServed: (path) => path.startsWith('/minio') || [...served].some((route) => beginsAs(path, route)),
    reset,
  }
  let answering = await mount(backends, served)

  async function reset() {
    faults.clear()
    backends.current = await createState({ now, log })
    answering = await mount(backends, served)
  }

  const serveFile = folder && createStaticHost(folder)
  host.removeAllContentTypeParsers()
  host.addContentTypeParser('*', (_request, _body, done) => done(null))
  host.all('*', (request, reply) => {
    if (isAnswered(request.url)) {
      reply.hijack()
      answering.routing(request.raw, reply.raw)
      return
    }
    return serveFile ? serveFile(request, reply) : reply.status(404).send('这里没有内容。')
  })
  return { host, backends }
}

async function createState({ now, log }: Options): Promise<State> {
  const world = createWorld({ now, log })
  return { world, campus: await createCampusBackend(world), sports: await createSportsBackend(world) }
}

/** The routes over one state; a reset mounts new ones and leaves the listening server alone. */
async function mount(backends: Backends, served: Set<string>) {
  const { world, campus, sports } = backends.current
  const app = Fastify({ bodyLimit: 30 * 2 ** 20 })
  app.addContentTypeParser('multipart/form-data', { parseAs: 'buffer' }, (_request, body, done) =>
    done(null, body),
  )
  app.addHook('onRoute', ({ url }) => void served.add(url))
  meetFaults(app, backends)
  app.register(async (part) => campus.mount(part))
  app.register(async (part) => sports.mount(part))
  app.register(async (part) => mountObjectStore(part, world))
  app.register(async (part) => mountCompanion(part))
  app.register(async (part) => mountSteering(part, backends))
  await app.ready()
  return app
}

/** `/api/v1/media/7/bi` begins as `/api/v1/media/:id/bind` does. */
function beginsAs(path: string, route: string) {
  const known = route.split('/')
  const parts = path.split('/')
  return parts.every((part, index) => {
    const last = index === parts.length - 1
    return known[index]?.startsWith(':') || (last ? known[index]?.startsWith(part) : known[index] === part)
  })
}

function meetFaults(app: FastifyInstance, { faults }: Backends) {
  const dropped = new WeakSet<object>()

  app.addHook('preHandler', async (request, reply) => {
    const fault = request.url.startsWith('/__local') ? undefined : faults.take(request.method, request.url)
    if (fault?.delay) await wait(fault.delay)
    if (fault?.drop) dropped.add(request.raw)
    if (!fault?.status) return
    const { status, code = 'FAULT', message = '服务暂时不可用，请稍后重试。', body } = fault
    if (body !== undefined) return reply.status(status).type('text/html').send(body)
    return reply.status(status).send({ code, message, details: {}, requestId: request.id })
  })
  app.addHook('onSend', async (request, _reply, payload) => {
    if (dropped.has(request.raw)) request.raw.socket.destroy()
    return payload
  })
}
