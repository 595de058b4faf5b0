import type { FastifyInstance } from 'fastify'
import { z } from 'zod'
import { settings } from '../../settings'
import type { Backends } from '../server'
import { changeSystemMode, mountSportsSteering, sportsGuide } from '../sports/steering'

const fault = z.strictObject({
  path: z.string(),
  method: z.string().optional(),
  times: z.number().int().positive().default(1),
  delay: z.number().optional(),
  status: z.number().optional(),
  code: z.string().optional(),
  message: z.string().optional(),
  body: z.string().optional(),
  drop: z.boolean().optional(),
})
const mode = z.object({
  mode: z.enum(['NORMAL', 'MAINTENANCE']),
  title: z.string().default(''),
  message: z.string().default(''),
})

/** A page elsewhere may let its own name lead to this machine, so the name counts too. */
function isOurHost(host = '') {
  const name = host.replace(/:\d+$/, '')
  return ['localhost', '127.0.0.1', '[::1]'].includes(name) || name.endsWith(`.${settings.productDomain}`)
}

/**
 * What tests and curious people turn: account, clock, system mode, faults. It answers only calls from this
 * machine that name it as their host, so no page elsewhere can reach it.
 */
export function mountSteering(app: FastifyInstance, backends: Backends) {
  app.addHook('onRequest', async (request, reply) => {
    const local = /^(::1|(::ffff:)?127\.)/.test(request.ip)
    const { host, origin } = request.headers
    if (!local || !isOurHost(host) || (origin && origin !== `http://${host}`)) {
      return reply.status(404).send('这里没有内容。')
    }
  })

  app.get('/__local/', () => {
    const { campus, sports, world } = backends.current
    return {
      now: world.clock.iso(),
      sports: sportsGuide(sports.sports),
      accounts: [...campus.campus.accounts.values()].map(({ password: _, ...account }) => account),
      letters: world.letters,
    }
  })
  /** Signs this browser in; `account` null signs it out. */
  app.post('/__local/account', (request, reply) => {
    const { account: id } = z.object({ account: z.string().nullable() }).parse(request.body)
    const { campus, sessions } = backends.current.campus
    const account = id === null ? null : campus.accounts.get(id)
    if (account === undefined) return reply.status(404).send({ message: '没有这个账号。' })
    const { cookie, host } = request.headers
    reply.header('set-cookie', account ? sessions.start(account, host) : sessions.end(cookie, host))
    return { account: id }
  })
  /** `now` as an ISO instant stands still; null runs again. */
  app.post('/__local/clock', (request) => {
    const { now } = z.object({ now: z.string().nullable() }).parse(request.body)
    backends.current.world.clock.set(now ? Date.parse(now) : undefined)
    return { now: backends.current.world.clock.iso() }
  })
  app.post('/__local/mode', (request) => {
    const status = mode.parse(request.body)
    const { campus, sports } = backends.current
    campus.campus.changeMode(status)
    changeSystemMode(sports.sports, status)
    return status
  })
  /** A fault that could never be met is a slip of whoever asks for it. */
  app.post('/__local/faults', (request, reply) => {
    const { data, error } = fault.safeParse(request.body)
    if (!data) return reply.status(400).send({ message: z.prettifyError(error) })
    const { path, delay, status, drop } = data
    if (!backends.isServed(path)) return reply.status(400).send({ message: `没有以 ${path} 开头的地址。` })
    if (!delay && !status && !drop) return reply.status(400).send({ message: '要有 delay、status 或 drop。' })
    backends.faults.add(data)
    return { added: true }
  })
  app.post('/__local/tokens/expire', () => {
    backends.current.sports.grants.expireAll()
    return { expired: true }
  })
  mountSportsSteering(app, () => backends.current.sports.sports)
  app.post('/__local/reset', async () => {
    await backends.reset()
    return { reset: true }
  })
}
