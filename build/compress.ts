import { readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import type { Plugin } from 'vite'

const worthwhile = /\.(bin|css|glb|hdr|html|js|json|md|pbf|svg|txt)$/
const large = 500_000

/** Puts a packed copy beside each file that gains from it, so the host packs nothing while it answers. */
export function compress(): Plugin {
  let folder = ''

  return {
    name: 'compress',
    apply: 'build',
    configResolved(config) {
      folder = config.build.outDir.startsWith('/')
        ? config.build.outDir
        : join(config.root, config.build.outDir)
    },
    async closeBundle() {
      const paths = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
        (path) => worthwhile.test(path) && path !== 'index.html',
      )
      await Promise.all(paths.map((path) => pack(join(folder, path))))
      await pack(join(folder, 'index.html')) // last: its copy says that the build came to its end
    },
  }
}

async function pack(path: string) {
  const { size } = statSync(path)
  if (size < 1000) return
  const bytes = readFileSync(path)
  const quality = { [constants.BROTLI_PARAM_QUALITY]: size > large ? 5 : 10 }
  const packed = {
    br: await promisify(brotliCompress)(bytes, { params: quality }),
    gz: await promisify(gzip)(bytes, { level: size > large ? 6 : 9 }),
  }
  for (const [ending, copy] of Object.entries(packed)) {
    if (copy.length < size * 0.95) writeFileSync(`${path}.${ending}`, copy)
  }
}
