import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { ZodType } from 'zod'
import { loadModules } from '../core/modules'
import { createOnce } from '../core/once'
import { fail, Refusal } from '../core/refusal'
import type { World } from '../core/world'
import { type Account, createCampus, type Role } from './campus'
import {
  type Call,
  type Command,
  FileAnswer,
  type OperationsModule,
  type Route,
  type SeedModule,
} from './operations'
import { createSessions } from './sessions'
import { createSnapshots } from './snapshot'

export async function createCampusBackend(world: World) {
  const modules = await loadModules<OperationsModule>(new URL('./operations/', import.meta.url))
  const campus = createCampus(world)
  for (const { seed } of await loadModules<SeedModule>(new URL('./seed/', import.meta.url))) seed(campus)

  const sessions = createSessions(campus)
  const snapshots = createSnapshots(modules)
  const commands: Record<string, Command> = Object.assign({}, ...modules.map((module) => module.commands))
  const once = createOnce<object>(({ error }) => !error || (error instanceof Refusal && error.status < 500))

  function runCommand(account: Account, body: unknown) {
    const { action, input, requestId } = (body ?? {}) as Record<string, unknown>
    const command = Object.hasOwn(commands, String(action)) ? commands[String(action)] : undefined
    if (!command) fail(400, 'UNKNOWN_ACTION', '这项操作不存在。')
    if (typeof requestId !== 'string' || !requestId) fail(400, 'INVALID_REQUEST', '缺少请求编号。')
    return once(`${account.id} ${requestId}`, async () => {
      checkRoles(account, command.roles)
      const data = await command.run({ campus, account, input: parse(command.input, input ?? {}) })
      return { data: data ?? null }
    })
  }

  /** Answers one request of a route; the account comes from the session cookie. */
  async function answer(route: Route, request: FastifyRequest, reply: FastifyReply) {
    const { cookie, host } = request.headers
    const account = sessions.accountOf(cookie)
    if (!route.open && !account) fail(401, 'AUTH_REQUIRED', '请先登录。')
    if (account) checkRoles(account, route.roles)

    const call: Call & { account: Account | null } = {
      campus,
      account,
      body: route.body ? parse(route.body, request.body ?? {}) : request.body,
      query: route.query ? parse(route.query, request.query) : request.query,
      params: request.params as Record<string, string>,
      headers: request.headers as Record<string, string | undefined>,
      header: (name, value) => void reply.header(name, value),
      signIn: (who) => void reply.header('set-cookie', sessions.start(who, host)),
      signOut: () => void reply.header('set-cookie', sessions.end(cookie, host)),
      endSessions: sessions.endAll,
    }
    const result = await route.run(call)
    if (!(result instanceof FileAnswer)) return result
    if (result.name) {
      reply.header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(result.name)}`)
    }
    return reply.type(result.type).send(Buffer.from(result.bytes))
  }

  function mount(app: FastifyInstance) {
    app.setErrorHandler((error, _request, reply) => {
      const refusal =
        error instanceof Refusal ? error : new Refusal(500, 'INTERNAL', '服务暂时不可用，请稍后重试。')
      if (refusal !== error) console.error(error)
      const { status, code, message, details } = refusal
      return reply.status(status).send({ message, code, details, error: { message } })
    })
    app.addHook('onSend', async (_request, reply) => void reply.header('cache-control', 'no-store'))

    app.post('/api/commands', (request) => {
      const account = sessions.accountOf(request.headers.cookie)
      if (!account) fail(401, 'AUTH_REQUIRED', '请先登录。')
      return runCommand(account, request.body)
    })
    app.get('/api/workspace', (request) => {
      const account = sessions.accountOf(request.headers.cookie)
      if (!account) fail(401, 'AUTH_REQUIRED', '请先登录。')
      return snapshots.take(campus, account, (request.query as { scope?: string }).scope)
    })
    for (const { routes = {} } of modules) {
      for (const [key, route] of Object.entries(routes)) {
        const [method, url] = key.split(' ') as [string, string]
        app.route({ method, url, handler: (request, reply) => answer(route, request, reply) })
      }
    }
    app.all('/api/*', () => fail(404, 'NOT_FOUND', '这个地址没有内容。'))
  }

  return { campus, sessions, mount }
}

export type CampusBackend = Awaited<ReturnType<typeof createCampusBackend>>

function checkRoles(account: Account, roles?: Role[]) {
  if (roles && !account.roles.some((role) => roles.includes(role))) {
    fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
  }
}

function parse(schema: ZodType, value: unknown) {
  const result = schema.safeParse(value)
  if (result.success) return result.data
  const field = result.error.issues[0]?.path.join('.')
  return fail(400, 'INVALID_INPUT', `填写的内容有误${field ? `（${field}）` : ''}，请检查后再试。`)
}
