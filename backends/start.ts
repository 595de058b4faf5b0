import { createServer as createHttpServer } from 'node:http'
import { buildIfStale, distFolder } from '../build/fresh'
import { demoPassword } from './campus/seed/accounts'
import { createServer } from './server'
import { demoCode } from './sports/challenges'
import { sportsGuide } from './sports/steering'

const port = Number(process.env.PORT ?? 8080)
const watching = process.argv.includes('--watch')

if (!watching) await buildIfStale()
const { host, backends } = await createServer({
  folder: watching ? undefined : distFolder,
  log: (line) => console.log(line),
})

try {
  if (watching) await watch()
  else await host.listen({ port, host: '127.0.0.1' })
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`端口 ${port} 已被占用 / Port ${port} is taken. Choose another one: PORT=${port + 1} ./start`)
  process.exit(1)
}

const address = `http://localhost:${port}`
const accounts = [...backends.current.campus.campus.accounts.values()]
const { students, invitations } = sportsGuide(backends.current.sports.sports)
console.log(`
澜汀舍 / campus life    ${address}/v2
三维校园 / 3D campus    ${address}/campus-map/viewer/
KOLU Sports            ${address}/student/

Demo accounts (password: ${demoPassword})
${accounts.map(({ email, name, roles }) => `  ${email.padEnd(32)} ${name ?? '（还没有姓名）'}  ${roles.join(', ') || '—'}`).join('\n')}

Students of KOLU Sports (code: ${demoCode})
${students.map(({ email, name, status }) => `  ${email.padEnd(32)} ${name}  ${status}`).join('\n')}

Course invitations
${invitations.map((token) => `  ${token}`).join('\n')}

Codes sent by mail appear here. Ctrl-C ends everything.
`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => process.exit(0))
}

/** The sources with hot reload, and the same backends behind them. */
async function watch() {
  const { createServer: createVite } = await import('vite')
  await host.ready()
  const server = createHttpServer((request, response) => {
    if (/^\/(api|minio|__local)(\/|$)/.test(request.url ?? '')) host.routing(request, response)
    else vite.middlewares(request, response)
  })
  const vite = await createVite({
    server: { middlewareMode: true, hmr: { server } },
    cacheDir: `../node_modules/.vite/${port}`,
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve)
  })
}
