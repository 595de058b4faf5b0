import { printGuide } from './guide'
import { createServer } from './server'

export interface Order {
  /** The address at which people open the pages. */
  port: number
  /** Who was signed in to the backends before these. */
  signedIn?: { campus: never; sports: never }
}

/** The backends alone, as `./start --watch` runs them: a new process whenever their code has changed. */
const { host, backends } = await createServer({ log: (line) => console.log(line) })
const { campus, sports } = backends.current

process.on('message', async (order: Order | 'stop') => {
  if (order === 'stop') {
    return process.send!({ campus: campus.sessions.hand(), sports: sports.grants.hand() })
  }
  const { port, signedIn } = order
  if (signedIn) {
    campus.sessions.takeOver(signedIn.campus)
    sports.grants.takeOver(signedIn.sports)
  } else printGuide(backends, port)
  process.send!(await host.listen({ port: 0, host: '127.0.0.1' }))
})
process.on('disconnect', () => process.exit())
