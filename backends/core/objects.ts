import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import type { Clock } from './clock'
import { fail } from './refusal'

/** What was reserved for an object; a PUT that brings something else is refused. */
export interface Reservation {
  type?: string
  size?: number
  maxSize?: number
  /** SHA-256 in hexadecimal digits. */
  sha256?: string
}

interface StoredObject {
  bytes: Buffer
  type: string
  etag: string
  sha256: string
}

/** Bytes behind addresses that are signed, name one method and expire. */
export function createObjects(clock: Clock) {
  const stored = new Map<string, StoredObject>()
  const reserved = new Map<string, Reservation>()
  const secret = randomBytes(32)

  const signature = (method: string, key: string, expires: string) =>
    createHmac('sha256', secret).update(`${method}\n${key}\n${expires}`).digest('base64url')

  function sign(method: 'GET' | 'PUT', key: string, seconds: number) {
    const expires = String(clock.now() + seconds * 1000)
    const address = `/minio/${key.split('/').map(encodeURIComponent).join('/')}`
    return `${address}?expires=${expires}&signature=${signature(method, key, expires)}`
  }

  return {
    /** An address that takes one object of the reserved size, type and digest. */
    reserve(key: string, reservation: Reservation, seconds = 900) {
      reserved.set(key, reservation)
      return sign('PUT', key, seconds)
    },
    readAddress: (key: string, seconds = 900) => sign('GET', key, seconds),
    get: (key: string) => stored.get(key),
    put(key: string, bytes: Buffer, type: string) {
      const sha256 = createHash('sha256').update(bytes).digest('hex')
      const object = { bytes, type, sha256, etag: `"${createHash('md5').update(bytes).digest('hex')}"` }
      stored.set(key, object)
      return object
    },
    delete: (key: string) => stored.delete(key),
    /** Refuses an address that was changed, is over, or was signed for another method. */
    check(method: string, key: string, { expires = '', signature: given = '' }: Record<string, string>) {
      const expected = Buffer.from(signature(method, key, expires))
      const received = Buffer.from(given)
      if (expected.length !== received.length || !timingSafeEqual(expected, received)) {
        fail(403, 'SignatureDoesNotMatch', '这个地址不能用来传文件。')
      }
      if (Number(expires) < clock.now()) fail(403, 'AccessDenied', '这个地址已经过期。')
    },
    checkReserved(key: string, bytes: Buffer, type: string) {
      const { type: wanted, size, maxSize, sha256 } = reserved.get(key) ?? {}
      if (wanted && wanted !== type) fail(400, 'InvalidType', '文件类型与登记的不同。')
      if (
        (size !== undefined && size !== bytes.length) ||
        (maxSize !== undefined && bytes.length > maxSize)
      ) {
        fail(400, 'EntityTooLarge', '文件大小与登记的不同。')
      }
      if (sha256 && createHash('sha256').update(bytes).digest('hex') !== sha256) {
        fail(400, 'BadDigest', '文件内容与登记的不同。')
      }
    },
  }
}
