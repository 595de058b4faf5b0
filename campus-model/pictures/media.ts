import { createHash } from 'node:crypto'
import { existsSync, readdirSync, rmSync } from 'node:fs'
import { join, relative } from 'node:path'
import { projectFolder, write } from '../write'

/** Writes files of the shipped folder by their addresses, and remembers them. */
export function createMedia() {
  const folder = join(projectFolder, 'static')
  const addresses = new Set<string>()

  function put(address: string, bytes: Uint8Array | string) {
    write(`static${address}`, bytes)
    addresses.add(address)
    return address
  }

  return {
    put,
    count: () => addresses.size,
    /** A star in the address becomes the content's tag, which promises that the file never changes. */
    putTagged(address: string, bytes: Uint8Array, digits = 12) {
      return put(
        address.replace('*', createHash('sha256').update(bytes).digest('hex').slice(0, digits)),
        bytes,
      )
    },
    /** Removes what earlier runs left in folders that hold nothing but pictures. */
    sweep(...folders: string[]) {
      for (const address of folders) {
        const start = join(folder, address)
        if (!existsSync(start)) continue
        for (const entry of readdirSync(start, { recursive: true, withFileTypes: true })) {
          const path = join(entry.parentPath, entry.name)
          if (entry.isFile() && !addresses.has(`/${relative(folder, path)}`)) rmSync(path)
        }
      }
    },
  }
}
