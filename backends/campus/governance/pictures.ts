import { readFileSync } from 'node:fs'
import { fail } from '../../core/refusal'
import type { Campus } from '../campus'
import { FileAnswer } from '../operations'

const site = new URL('../../../static/', import.meta.url)
const types: Record<string, string> = { jpg: 'image/jpeg', png: 'image/png', webp: 'image/webp' }

/** The file of a note's picture; those of the first notes lie among the pages. */
export function pictureFile(campus: Campus, name = '') {
  if (!name.startsWith('/')) return campus.pictures.read(name)
  try {
    const type = types[name.split('.').at(-1)!] ?? 'application/octet-stream'
    return new FileAnswer(readFileSync(new URL(name.slice(1), site)), type)
  } catch {
    return fail(404, 'NOT_FOUND', '没有这张图片。')
  }
}
