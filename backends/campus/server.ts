/*
 * Builds one campus backend out of operation modules and mounts it on a Fastify app. The command
 * and route tables are joined once at creation, and the handlers only look into them. A command
 * passes session, lookup, once guard, mode, rights and input before it runs, and is audited after.
 * A route goes through `answer`, which checks session and rights, reads the input and hands over a
 * `Call`. Both paths refuse by throwing, and the error handler of `mount` turns what was thrown
 * into one JSON form.
 */
import { createHash } from 'node:crypto'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { z } from 'zod'
import { joinTables, loadModules, loadNamedModules } from '../core/modules'
import { createOnce } from '../core/once'
import { sendBytes } from '../core/ranges'
import { fail, Refusal } from '../core/refusal'
import type { World } from '../core/world'
import { isStaff } from './account-status'
import { subjectOf, writeAudit } from './audit'
import { type Account, type Campus, createCampus, type Rules } from './campus'
import { readInput } from './input'
import {
  type Call,
  type Command,
  FileAnswer,
  type OperationsModule,
  type Route,
  type SeedModule,
} from './operations'
import { createSessions } from './sessions'
import { createSnapshots, isRestricted } from './snapshot'

export async function createCampusBackend(world: World) {
  const modules = await loadNamedModules<OperationsModule>(new URL('./operations/', import.meta.url))
  // The values may be undefined because the names looked up here come from requests.
  const commands: Record<string, Command | undefined> = joinTables(modules, 'commands')
  const routes: Record<string, Route | undefined> = joinTables(modules, 'routes')
  const visible = joinTables(modules, 'visible')
  const campus = createCampus(world, {
    visible,
    noticePaths: joinTables(modules, 'noticePaths') as Rules['noticePaths'],
    forget: [...modules.values()].flatMap(({ forget }) => forget ?? []),
  })
  for (const { seed } of await loadModules<SeedModule>(new URL('./seed/', import.meta.url))) seed(campus)

  const due = [...modules.values()].flatMap((module) => module.due ?? [])
  const sessions = createSessions(campus)
  const snapshots = createSnapshots(modules, visible)
  // A refused command was not applied, so its id stays open for another try.
  const once = createOnce<object>(({ error }) => !error)

  /** What every operation may use, whichever way it was called. */
  const common = (account: Account | null, { headers }: FastifyRequest) => ({
    campus,
    endSessions: (accountId: string) => sessions.endAll(accountId),
    // Passing the request's cookie makes `endAll` spare that one session. Without an account
    // nothing is ended.
    endOtherSessions: () => account && sessions.endAll(account.id, headers.cookie ?? ''),
  })

  // A missing cookie, an expired session and an account that is gone all come back as null, and so
  // end in the same 401.
  function signedIn({ headers }: FastifyRequest) {
    return sessions.accountOf(headers.cookie) ?? fail(401, 'AUTH_REQUIRED', '请先登录。')
  }

  // Unknown actions and missing request ids are refused before `once` is asked, so they never take
  // up an id.
  function runCommand(request: FastifyRequest) {
    const account = signedIn(request)
    const { action, input, requestId } = jsonOf(request) as Record<string, unknown>
    // Only own keys count: a name such as `toString` would otherwise be found on an ordinary
    // object's prototype and pass for a command.
    const command = Object.hasOwn(commands, String(action)) ? commands[String(action)] : undefined
    if (!command) fail(400, 'UNKNOWN_ACTION', '这项操作不存在。')
    if (typeof requestId !== 'string' || !requestId) fail(400, 'INVALID_REQUEST', '缺少请求编号。')
    const run = async () => {
      // Mode and rights come before the input, so an account that may not act learns that first
      // and not what is wrong with its fields.
      checkMode(campus, account, String(action))
      checkRights(account, command)
      const given = readInput(command.input, input ?? {})
      const data = await command.run({ ...common(account, request), account, input: given })
      // Written only after the command has run: one that throws leaves no entry. The subject may
      // come from the input or from the result, so both are needed.
      writeAudit(campus, account, { action: String(action), requestId, ...subjectOf(given, data) })
      // JSON drops undefined members, so a command without a result answers null to keep `data` in
      // place.
      return { data: data ?? null }
    }
    // The account id in the key lets two accounts use the same request id. The digest goes along
    // to tell a repeat from another action or input under that id.
    return once(`${account.id} ${requestId}`, run, digest({ action, input }))
  }

  /** Answers one request of a route; the account comes from the session cookie. */
  async function answer(route: Route, request: FastifyRequest, reply: FastifyReply) {
    const { cookie, host } = request.headers
    // An open route goes on with null when nobody is signed in; others end here with 401. An
    // account that is signed in must meet the route's demands even on an open route.
    const account = route.open ? sessions.accountOf(cookie) : signedIn(request)
    if (account) checkRights(account, route)

    // Input is read while the call is built, so a body or query that is refused never reaches
    // `run`. A query without a schema is passed on as it came.
    const call: Call & { account: Account | null } = {
      ...common(account, request),
      account,
      body: route.upload
        ? await uploadOf(request, route.upload.types)
        : readInput(route.body ?? z.object({}), jsonOf(request)),
      query: route.query ? readInput(route.query, request.query) : request.query,
      params: request.params as Record<string, string>,
      headers: request.headers as Record<string, string | undefined>,
      header: (name, value) => void reply.header(name, value),
      signIn: (who) => void reply.header('set-cookie', sessions.start(who, host)),
      // Removes the session on this side and sends an empty cookie with age 0, which makes the
      // browser drop its own. The host must be given as at sign-in, or the cookie's domain would
      // differ and the old one would stay.
      signOut: () => void reply.header('set-cookie', sessions.end(cookie, host)),
    }
    const result = await route.run(call)
    return result instanceof FileAnswer ? sendFile(request, reply, result) : result
  }

  function mount(app: FastifyInstance) {
    // Fastify's own text parser would hand over a string, which `jsonOf` lets through. With it
    // gone, such bodies fall to the `*` parser as bytes and get a 415.
    app.removeAllContentTypeParsers()
    // The two `error` settings refuse JSON that carries `__proto__` or a `constructor` with a
    // prototype.
    app.addContentTypeParser(
      'application/json',
      { parseAs: 'string' },
      app.getDefaultJsonParser('error', 'error'),
    )
    app.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) => done(null, body))
    app.setErrorHandler((error, _request, reply) => {
      const refusal = refusalFor(error)
      // Logs only what nobody meant to throw. The 503 of `checkMode` is a `Refusal` itself, comes
      // back unchanged and stays out of the log.
      if (refusal !== error && refusal.status >= 500) console.error(error)
      const { status, code, message, details } = refusal
      return reply.status(status).send({ message, code, details, error: { message } })
    })
    app.addHook('onSend', async (_request, reply) => {
      // `sendFile` sets its own header, which has to survive; everything else is kept out of
      // caches.
      if (!reply.hasHeader('cache-control')) reply.header('cache-control', 'no-store')
    })

    // Runs before each handler, so commands and snapshots find the campus with these acts already
    // done. If one throws, the request is refused.
    app.addHook('preHandler', async () => due.forEach((act) => act(campus)))

    app.post('/api/commands', runCommand)
    app.get('/api/workspace', (request) => {
      const { scope, media } = request.query as { scope?: string; media?: string }
      const account = signedIn(request)
      // With references the app's scope is the staff's overview, which counts what isn't shown or decided yet.
      const isOverview = scope === 'app' && media === 'references' && isStaff(account)
      return snapshots.take(campus, account, isOverview ? 'all' : scope)
    })
    for (const [name, route] of Object.entries(routes)) {
      // A route's name holds method and path with one space between: `GET /api/shops` gives `GET`
      // and `/api/shops`.
      const [method, url] = name.split(' ') as [string, string]
      const handler = (request: FastifyRequest, reply: FastifyReply) => answer(route!, request, reply)
      app.route({ method, url, bodyLimit: route!.upload?.limit, handler })
    }
    // Fastify prefers the more specific path, so this gets only what no route above matches.
    app.all('/api/*', () => fail(404, 'NOT_FOUND', '这个地址没有内容。'))
  }

  return { campus, sessions, mount }
}

export type CampusBackend = Awaited<ReturnType<typeof createCampusBackend>>

/** What the framework refuses before an operation is asked. */
const refusals: Record<number, [code: string, message: string]> = {
  400: ['INVALID_REQUEST', '请求内容无法读取，请重试。'],
  413: ['TOO_LARGE', '内容过大，请缩小后再试。'],
  415: ['UNSUPPORTED_TYPE', '不支持这种格式的内容。'],
}

/**
 * Only the listed statuses keep their number. A framework error with 413 becomes `TOO_LARGE`,
 * while one with 422 or none becomes 500 `INTERNAL`, and its own message isn't sent.
 */
function refusalFor(error: unknown) {
  if (error instanceof Refusal) return error
  const status = (error as { statusCode?: number }).statusCode ?? 500
  const [code, message] = refusals[status] ?? ['INTERNAL', '服务暂时不可用，请稍后重试。']
  return new Refusal(refusals[status] ? status : 500, code, message)
}

const refuseType = () => fail(415, ...refusals[415]!)

/**
 * One matching role is enough, and a demand that isn't set asks nothing. The first unmet demand
 * decides the code of the refusal.
 */
function checkRights(
  account: Account,
  { roles, certified, speaks }: Pick<Command, 'roles' | 'certified' | 'speaks'>,
) {
  if (roles && !account.roles.some((role) => roles.includes(role))) {
    fail(403, 'FORBIDDEN', '当前账号没有这项权限。')
  }
  if (certified && isRestricted(account)) {
    fail(403, 'ALUMNI_CERTIFICATION_REQUIRED', '完成认证后即可参与校园互动。')
  }
  if (speaks && account.status === 'muted') {
    fail(403, 'ACCOUNT_MUTED', '账号已被禁言，暂时不能发布笔记、评论和消息。')
  }
}

/** What stays open while the system is maintained: help, and what belongs to the account itself. */
const alwaysOpen = /^(console\.support\.create|accounts\.|preferences\.)/

/**
 * Any mode but `NORMAL` counts as maintenance. Then `shop.like` gets 503 from a student, while
 * `preferences.` actions pass. Only `runCommand` asks this, so routes still answer.
 */
function checkMode({ system }: Campus, account: Account, action: string) {
  if (system.mode === 'NORMAL' || isStaff(account) || alwaysOpen.test(action)) return
  fail(503, 'SYSTEM_MAINTENANCE', system.message || '系统正在维护，请稍后再试。')
}

/**
 * Members count in the order given: the same input with its keys swapped has another digest.
 */
const digest = (value: unknown) => createHash('sha256').update(JSON.stringify(value)).digest('hex')

/** Bodies that aren't JSON arrive as bytes. */
const jsonOf = ({ body }: FastifyRequest) => (body instanceof Buffer ? refuseType() : (body ?? {}))

async function uploadOf({ body, headers }: FastifyRequest, types: string[]) {
  const type = headers['content-type'] ?? ''
  // Parameters are cut off before comparing, so `multipart/form-data; boundary=x` matches
  // `multipart/form-data`. JSON was parsed already, is no Buffer and is refused here.
  if (!(body instanceof Buffer) || !types.includes(type.split(';')[0]!.trim())) return refuseType()
  const bytes = new Uint8Array(body)
  if (!type.startsWith('multipart/form-data')) return new Blob([bytes], { type })
  // `Response` does the multipart parsing and needs the full header, since the boundary stands in
  // it. A body that can't be parsed becomes a 400.
  return new Response(bytes, { headers: { 'content-type': type } })
    .formData()
    .catch(() => fail(400, ...refusals[400]!))
}

/** Browsers keep files, but ask each time whether they may still show them. */
function sendFile(request: FastifyRequest, reply: FastifyReply, { bytes, type, name, etag }: FileAnswer) {
  // Set before the comparison, so that the 304 carries them too.
  reply.headers({ etag, 'cache-control': 'private, no-cache', 'x-content-type-options': 'nosniff' })
  if (request.headers['if-none-match'] === etag) return reply.status(304).send()
  if (name) {
    reply.header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(name)}`)
  }
  // The offset and length matter: `bytes` may be a window on a larger buffer, which would
  // otherwise be sent whole.
  return sendBytes(request, reply.type(type), Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength))
}
