import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'

const folder = fileURLToPath(new URL('../../static/', import.meta.url))

/** Twelve digits in an address mean: this file never changes. */
export const contentTag = (bytes: Uint8Array, digits = 12) =>
  createHash('sha256').update(bytes).digest('hex').slice(0, digits)

/** Writes files of the shipped folder by their addresses, and remembers them. */
export function createMedia() {
  const written = new Map<string, number>()

  return {
    write(address: string, bytes: Uint8Array | string) {
      const path = join(folder, address)
      mkdirSync(dirname(path), { recursive: true })
      writeFileSync(path, bytes)
      written.set(address, Buffer.byteLength(bytes))
      return address
    },
    /** Writes `/folder/name-*.webp` with the content's tag in place of the star. */
    writeTagged(address: string, bytes: Uint8Array, digits = 12) {
      return this.write(address.replace('*', contentTag(bytes, digits)), bytes)
    },
    /** Removes what earlier runs left in folders that belong to the pictures alone. */
    sweep(folders: string[]) {
      for (const address of folders) {
        const start = join(folder, address)
        if (!existsSync(start)) continue
        for (const entry of readdirSync(start, { recursive: true, withFileTypes: true })) {
          const path = join(entry.parentPath, entry.name)
          if (entry.isFile() && !written.has(`/${relative(folder, path)}`)) rmSync(path)
        }
      }
    },
    summary: () => ({ files: written.size, bytes: [...written.values()].reduce((sum, size) => sum + size, 0) }),
  }
}

export type Media = ReturnType<typeof createMedia>
