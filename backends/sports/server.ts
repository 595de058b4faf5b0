import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { ZodType } from 'zod'
import { loadModules } from '../core/modules'
import { createOnce } from '../core/once'
import { fail, Refusal } from '../core/refusal'
import type { World } from '../core/world'
import { type OperationsModule, Page, type Route, type SeedModule } from './operations'
import { createSports } from './sports'
import { createGrants } from './tokens'

export async function createSportsBackend(world: World) {
  const modules = await loadModules<OperationsModule>(new URL('./operations/', import.meta.url))
  const sports = createSports(world)
  for (const { seed } of await loadModules<SeedModule>(new URL('./seed/', import.meta.url))) seed(sports)

  const grants = createGrants(sports)
  // A refused call was not applied, so its key stays open for another try.
  const once = createOnce<unknown>(({ error }) => !error)
  /** What was applied under each key: another body is another intent, and its answer would be a lie. */
  const applied = new Map<string, string>()

  function answer(route: Route, request: FastifyRequest) {
    if (sports.systemMode.mode === 'MAINTENANCE' && !route.always) {
      fail(503, 'SYSTEM_MAINTENANCE', 'The system is under maintenance.')
    }
    const { authorization } = request.headers
    const user = route.open && !authorization ? null : grants.check(authorization)

    const apply = async () => {
      const result = await route.run({
        sports,
        grants,
        user,
        body: route.body ? parse(route.body, request.body ?? {}) : request.body,
        query: route.query ? parse(route.query, request.query) : request.query,
        params: request.params as Record<string, string>,
        headers: request.headers as Record<string, string | undefined>,
      })
      if (route.bare) return result
      const meta = { requestId: requestIdOf(request) }
      return result instanceof Page
        ? { data: result.items, meta: { ...meta, pagination: { nextCursor: result.nextCursor } } }
        : { data: result ?? null, meta }
    }

    const key = request.headers['idempotency-key']
    if (!key) {
      if (request.method === 'GET' || route.keyless) return apply()
      return fail(400, 'VALIDATION_FIELD_REQUIRED', 'A write needs a key.', {
        fieldErrors: [{ field: 'Idempotency-Key', code: 'VALIDATION_FIELD_REQUIRED' }],
      })
    }
    const intent = `${user?.id} ${request.method} ${request.url} ${key}`
    const body = JSON.stringify(request.body ?? null)
    if ((applied.get(intent) ?? body) !== body) {
      fail(409, 'CONFLICT_IDEMPOTENCY_KEY_REUSED', 'The key belongs to another request.')
    }
    return once(intent, async () => {
      const result = await apply()
      applied.set(intent, body)
      return result
    })
  }

  function mount(app: FastifyInstance) {
    app.setErrorHandler((error, request, reply) => {
      const refusal = error instanceof Refusal ? error : new Refusal(500, 'SYSTEM_INTERNAL_ERROR', 'Internal')
      if (refusal !== error) console.error(error)
      const { status, code, message, details = {} } = refusal
      return reply.status(status).send({
        code,
        message,
        details,
        requestId: requestIdOf(request),
        timestamp: sports.clock.iso(),
      })
    })
    app.addHook('onSend', async (_request, reply) => {
      reply.headers({ 'cache-control': 'no-store', date: new Date(sports.clock.now()).toUTCString() })
    })

    for (const { routes = {} } of modules) {
      for (const [key, route] of Object.entries(routes)) {
        const [method, path] = key.split(' ') as [string, string]
        app.route({ method, url: `/api/v1${path}`, handler: (request) => answer(route, request) })
      }
    }
    app.all('/api/v1/*', () => fail(404, 'RESOURCE_NOT_FOUND', 'There is nothing at this address.'))
  }

  return { sports, grants, mount }
}

export type SportsBackend = Awaited<ReturnType<typeof createSportsBackend>>

const requestIdOf = (request: FastifyRequest) => String(request.headers['x-request-id'] ?? request.id)

function parse(schema: ZodType, value: unknown) {
  const result = schema.safeParse(value)
  if (result.success) return result.data
  return fail(422, 'VALIDATION_FAILED', 'Some fields are not valid.', {
    fieldErrors: result.error.issues.map(({ path, message }) => ({
      field: path.join('.'),
      code: 'INVALID',
      message,
    })),
  })
}
