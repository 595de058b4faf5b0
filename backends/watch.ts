import { type ChildProcess, fork } from 'node:child_process'
import { once } from 'node:events'
import { watch as watchFiles } from 'node:fs'
import { createServer, request as passOn } from 'node:http'
import { fileURLToPath } from 'node:url'
import { createServer as createVite } from 'vite'
import { isAnswered } from './server'
import type { Order } from './watched'

const path = (name: string) => fileURLToPath(new URL(`../${name}`, import.meta.url))

async function answerTo(process: ChildProcess, order: Order | 'stop') {
  process.send(order)
  const ended = once(process, 'exit').then(() => Promise.reject(new Error('The backends did not start.')))
  const [answer] = await Promise.race([once(process, 'message'), ended])
  return answer
}

/** Serves the sources with hot reload. Backends whose code changes start anew; who was signed in stays so. */
export async function watch(port: number) {
  async function start(signedIn?: Order['signedIn']) {
    const process = fork(path('backends/watched.ts'))
    return { process, address: (await answerTo(process, { port, signedIn })) as string }
  }
  async function startAnew(old: Awaited<ReturnType<typeof start>>) {
    const signedIn = await answerTo(old.process, 'stop')
    const next = await start(signedIn)
    old.process.kill()
    console.log('后端已更新 / The backends run their new code.')
    return next
  }

  let backends = start()
  let changed: NodeJS.Timeout | undefined
  for (const folder of ['backends', 'contracts']) {
    watchFiles(path(folder), { recursive: true }, () => {
      clearTimeout(changed)
      changed = setTimeout(() => {
        const old = backends
        backends = old.then(startAnew).catch((error) => {
          console.error(String(error))
          return old // a slip while typing: the last code that worked goes on answering
        })
      }, 150)
    })
  }

  const server = createServer(async (request, response) => {
    const { method, url = '/', headers } = request
    if (!isAnswered(url)) return vite.middlewares(request, response)
    const call = passOn((await backends).address + url, { method, headers }, (answer) => {
      response.writeHead(answer.statusCode!, answer.headers)
      answer.pipe(response)
    })
    call.on('error', () => response.destroy())
    request.pipe(call)
  })
  process.env.VITE_CONFIG_NATIVE_IGNORE_WARNING = 'true' // our files import each other without extensions
  const vite = await createVite({
    server: { middlewareMode: true, ws: { server } },
    cacheDir: `../node_modules/.vite/${port}`,
  })
  await backends
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve)
  })
}
