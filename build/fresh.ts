import { spawnSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = fileURLToPath(new URL('..', import.meta.url))
export const distFolder = join(root, 'dist')

const sources = ['build', 'campus-life', 'contracts', 'static', 'www']
const files = ['package-lock.json', 'settings.ts', 'vite.config.ts']

function newest(path: string): number {
  const entry = statSync(path, { throwIfNoEntry: false })
  if (!entry?.isDirectory()) return entry?.mtimeMs ?? 0
  return Math.max(entry.mtimeMs, ...readdirSync(path).map((name) => newest(join(path, name))))
}

/** Builds when a source is newer than the folder that was built last. */
export async function buildIfStale() {
  const built = statSync(join(distFolder, 'index.html.br'), { throwIfNoEntry: false })?.mtimeMs ?? 0
  if ([...sources, ...files].every((name) => newest(join(root, name)) < built)) return
  console.log('Building …')
  // In a process of its own: what a build takes, some 700 MB, would stay with whoever serves afterwards.
  const build = spawnSync('npm', ['run', '--silent', 'build', '--', '--logLevel', 'warn'], {
    cwd: root,
    stdio: 'inherit',
  })
  if (build.status !== 0) throw new Error('构建没有完成 / The build has not come to its end.')
}
