import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'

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
  const built = statSync(join(distFolder, 'index.html'), { throwIfNoEntry: false })?.mtimeMs ?? 0
  if ([...sources, ...files].every((name) => newest(join(root, name)) < built)) return
  console.log('Building …')
  process.env.VITE_CONFIG_NATIVE_IGNORE_WARNING = 'true' // our files import each other without extensions
  await build({
    root: join(root, 'www'),
    configFile: join(root, 'vite.config.ts'),
    logLevel: 'warn',
  })
}
