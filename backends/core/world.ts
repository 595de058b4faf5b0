import { createHash } from 'node:crypto'
import { type Clock, createClock } from './clock'
import { createObjects } from './objects'

/** A letter that never leaves this machine; it appears in the terminal and under `/__local/`. */
export interface Letter {
  to: string
  subject: string
  code?: string
  at: string
}

/** What both backends stand on. Ids follow from the seed, so a fixed clock gives the same campus on every run. */
export function createWorld({ now, log = () => {} }: { now?: number; log?: (line: string) => void } = {}) {
  const clock: Clock = createClock(now)
  let count = 0

  return {
    clock,
    objects: createObjects(clock),
    letters: [] as Letter[],
    newId() {
      const hex = createHash('sha256').update(`campus ${++count}`).digest('hex')
      return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-a${hex.slice(17, 20)}-${hex.slice(20, 32)}`
    },
    send(letter: Omit<Letter, 'at'>) {
      this.letters.push({ ...letter, at: clock.iso() })
      log(`信件 → ${letter.to}：${letter.subject}${letter.code ? ` ${letter.code}` : ''}`)
    },
  }
}

export type World = ReturnType<typeof createWorld>
