import { buildIfStale, distFolder } from '../build/fresh'
import { printGuide } from './guide'
import { createServer } from './server'

const port = Number(process.env.PORT ?? 8080)

async function serveBuiltPages() {
  await buildIfStale()
  const { host, backends } = await createServer({ folder: distFolder, log: (line) => console.log(line) })
  await host.listen({ port, host: '127.0.0.1' })
  printGuide(backends, port)
}

function explain(error: NodeJS.ErrnoException) {
  if (error.code === 'EADDRINUSE') {
    return `端口 ${port} 已被占用 / Port ${port} is taken. Choose another one: PORT=${port + 1} ./start`
  }
  if (error.code === 'ERR_SOCKET_BAD_PORT') return `PORT=${process.env.PORT} 不是端口号 / is no port number.`
  return error.stack
}

try {
  if (process.argv.includes('--watch')) await (await import('./watch')).watch(port)
  else await serveBuiltPages()
} catch (error) {
  console.error(explain(error as NodeJS.ErrnoException))
  process.exit(1)
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => process.exit(0))
}
