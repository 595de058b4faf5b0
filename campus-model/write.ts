import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const projectFolder = fileURLToPath(new URL('..', import.meta.url))

let count = { files: 0, bytes: 0 }

/** Writes a file of the project, by its path from the project's folder. */
export function write(path: string, content: string | Uint8Array) {
  const target = join(projectFolder, path)
  mkdirSync(dirname(target), { recursive: true })
  writeFileSync(target, content)
  count.files++
  count.bytes += Buffer.byteLength(content)
}

/** What was written since the last question. */
export function written() {
  const result = count
  count = { files: 0, bytes: 0 }
  return result
}
