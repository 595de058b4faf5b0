import Fastify, { type InjectOptions } from 'fastify'
import { beforeEach } from 'vitest'
import { createWorld } from '../core/world'
import { type CampusBackend, createCampusBackend } from './server'

/** For tests: each gets a campus of its own, where the clock stands still, and people who ask and do things there. */
export function testCampus(now: string) {
  let backend: CampusBackend
  let app: ReturnType<typeof Fastify>
  let count = 0
  beforeEach(async () => {
    backend = await createCampusBackend(createWorld({ now: Date.parse(now) }))
    app = Fastify({ bodyLimit: 30 * 2 ** 20 })
    backend.mount(app)
  })
  const headersOf = (account: string) => ({
    cookie: backend.sessions.start(backend.campus.accounts.get(account)!).split(';')[0]!,
  })
  const post = (url: string, payload: object, account: string) =>
    app.inject({ method: 'POST', url, payload, headers: headersOf(account) })

  return {
    get campus() {
      return backend.campus
    },
    /** For requests of other kinds, with the session of an account. */
    ask: (request: InjectOptions) => app.inject(request),
    headersOf,
    get: (url: string, account: string) => app.inject({ url, headers: headersOf(account) }),
    post,
    /** Runs a command; `id` is that of its answer, `message` what a refusal says. */
    async act<Data = { id: string }>(
      action: string,
      input: object,
      account: string,
      requestId = `request ${++count}`,
    ) {
      const answer = await post('/api/commands', { action, input, requestId }, account)
      const { data, message = '' } = answer.json() as { data: Data & { id?: string }; message?: string }
      return { status: answer.statusCode, data, id: data?.id ?? '', message }
    },
    later: (time = 10_000) => backend.campus.clock.set(backend.campus.clock.now() + time),
  }
}
