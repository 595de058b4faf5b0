import { createHash } from 'node:crypto'
import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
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
    /** Removes pictures that earlier runs left in these folders; models and folders there belong to other steps. */
    sweep(...folders: string[]) {
      for (const address of folders) {
        for (const name of readdirSync(join(folder, address))) {
          const left = /\.(avif|jpg|webp)$/.test(name) && !addresses.has(`${address}/${name}`)
          if (left) rmSync(join(folder, address, name))
        }
      }
    },
  }
}
