import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const library = fileURLToPath(new URL('../node_modules/pdfjs-dist', import.meta.url))
const { version } = JSON.parse(readFileSync(join(library, 'package.json'), 'utf8')) as { version: string }
const folder = `assets/pdf-${version}`
const worker = 'legacy/build/pdf.worker.min.mjs'

/** Character maps of fonts that a document doesn't carry, the standard fonts, and decoders of rare pictures. */
const parts = ['cmaps', 'standard_fonts', 'wasm']

/**
 * What the PDF renderer fetches while it reads a document; `virtual:pdf-renderer` says where. The worker is called
 * `.js`: many hosts have no type for `.mjs`, and without one a browser refuses a script.
 */
export function pdfRenderer(): Plugin {
  const id = '\0virtual:pdf-renderer'
  let building = false

  return {
    name: 'pdf-renderer',
    configResolved(config) {
      building = config.command === 'build'
    },
    resolveId: (source) => (source === 'virtual:pdf-renderer' ? id : undefined),
    load(loaded) {
      if (loaded !== id) return
      const base = building ? `/${folder}` : `/@fs${library}`
      const address = building ? `${base}/worker.js` : `${base}/${worker}`
      return `export const pdfRenderer = ${JSON.stringify({ worker: address, parts: base })}`
    },
    generateBundle() {
      const copy = (from: string, to: string) =>
        this.emitFile({
          type: 'asset',
          fileName: `${folder}/${to}`,
          source: readFileSync(join(library, from)),
        })
      copy(worker, 'worker.js')
      for (const part of parts) {
        for (const file of readdirSync(join(library, part))) copy(`${part}/${file}`, `${part}/${file}`)
      }
    },
  }
}
