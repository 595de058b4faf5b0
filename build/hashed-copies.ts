import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { Plugin } from 'vite'

/** The first digits of a content's hash, for names that may be kept for good. */
export const contentHash = (bytes: Buffer | string, digits: number) =>
  createHash('sha256').update(bytes).digest('hex').slice(0, digits)

interface Options {
  /** The static folder. */
  from: string
  /** Which paths below it, written with slashes. */
  files: RegExp
  /** Where the copies lie on the site. */
  to: string
}

/**
 * Copies static files under names that carry their hash. `virtual:hashed-copies` exports the table from old to
 * new addresses; pages write `%hashed:/old/address%`. While developing, nothing is copied and names stay.
 */
export function hashedCopies({ from, files, to }: Options): Plugin {
  const id = '\0virtual:hashed-copies'
  let building = false
  const copies = new Map<string, { address: string; path: string }>()

  return {
    name: 'hashed-copies',
    configResolved(config) {
      building = config.command === 'build'
    },
    buildStart() {
      if (!building) return
      copies.clear()
      for (const file of readdirSync(from, { recursive: true, encoding: 'utf8' }).sort()) {
        if (!files.test(file)) continue
        const path = join(from, file)
        const name = `${contentHash(readFileSync(path), 20)}-${basename(file)}`
        copies.set(`/${file}`, { address: `${to}/${name}`, path })
      }
    },
    resolveId: (source) => (source === 'virtual:hashed-copies' ? id : undefined),
    load(loaded) {
      if (loaded !== id) return
      const table = Object.fromEntries([...copies].map(([source, { address }]) => [source, address]))
      return `export const hashedCopies = ${JSON.stringify(table)}`
    },
    transformIndexHtml: {
      order: 'pre',
      handler: (html) =>
        html.replace(/%hashed:([^%]+)%/g, (_, source: string) => copies.get(source)?.address ?? source),
    },
    generateBundle() {
      for (const { address, path } of copies.values()) {
        this.emitFile({ type: 'asset', fileName: address.slice(1), source: readFileSync(path) })
      }
    },
  }
}
