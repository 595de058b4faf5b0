/*
 * Hands out codes and checks them. Both methods share one map in the campus, keyed by purpose and
 * normalised address, so a new code replaces the one before it.
 */
import { newCode } from '../core/secrets'
import type { Campus } from './campus'

interface SentCode {
  code: string
  endsAt: number
  tries: number
}

/** Codes sent by mail: random, for one use, ten minutes and five tries. */
export function codesOf(campus: Campus) {
  const sent = campus.own('codes', () => new Map<string, SentCode>())
  const keyOf = (purpose: string, address: string) => `${purpose} ${address.trim().toLowerCase()}`

  return {
    send(purpose: string, address: string, subject: string) {
      const code = newCode()
      sent.set(keyOf(purpose, address), { code, endsAt: campus.clock.now() + 600_000, tries: 0 })
      campus.send({ to: address, subject, code })
    },
    /** True once for the right code. */
    use(purpose: string, address: string, code: string) {
      const key = keyOf(purpose, address)
      const known = sent.get(key)
      if (!known || known.endsAt < campus.clock.now() || known.tries >= 5) return false
      // Counted before the comparison, so that wrong guesses add up. After five of them even the
      // right code fails, until send puts a fresh entry in place.
      known.tries += 1
      if (known.code !== code) return false
      sent.delete(key)
      return true
    },
  }
}
