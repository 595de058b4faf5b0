import { createHash } from 'node:crypto'
import { fail } from '../core/refusal'
import { FileAnswer } from './operations'

/**
 * The pictures that come with commands as data addresses. Each is kept once, by a name that follows from its bytes:
 * another picture has another name, and so another address. Who may see one is asked by the route that gives it out.
 */
export function createPictures() {
  const kept = new Map<string, FileAnswer>()

  return {
    /** Keeps a data address and returns the name of its picture. */
    keep(address: string) {
      const comma = address.indexOf(',')
      const type = /^data:(image\/(?:jpeg|png|webp));base64$/.exec(address.slice(0, comma))?.[1]
      const bytes = Buffer.from(address.slice(comma + 1), 'base64')
      if (!type || bytes.length === 0) return fail(400, 'INVALID_PICTURE', '请使用 JPG、PNG 或 WebP 图片。')
      const name = createHash('sha256').update(bytes).digest('hex').slice(0, 24)
      kept.set(name, new FileAnswer(bytes, type))
      return name
    },
    read: (name = '') => kept.get(name) ?? fail(404, 'NOT_FOUND', '没有这张图片。'),
  }
}
