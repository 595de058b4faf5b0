/*
 * Makes random tokens and numeric codes, and keeps secrets as salted scrypt hashes that can be
 * checked but not read back.
 */
import { randomBytes, randomInt, scryptSync, timingSafeEqual } from 'node:crypto'

/** A session or refresh token that nobody can guess. */
export const newToken = () => randomBytes(32).toString('base64url')

export const newCode = (digits = 6) => String(randomInt(10 ** digits)).padStart(digits, '0')

/**
 * Hashing and checking must share this cost; changing it makes hashes stored earlier stop
 * matching.
 */
const cost = { N: 2 ** 13 }

export function hashSecret(secret: string) {
  const salt = randomBytes(16)
  return `${salt.toString('base64')}:${scryptSync(secret, salt, 32, cost).toString('base64')}`
}

export function secretMatches(secret: string, stored: string) {
  const [salt = '', hash = ''] = stored.split(':')
  return timingSafeEqual(
    scryptSync(secret, Buffer.from(salt, 'base64'), 32, cost),
    Buffer.from(hash, 'base64'),
  )
}
