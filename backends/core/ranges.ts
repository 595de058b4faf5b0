import type { FastifyReply, FastifyRequest } from 'fastify'

/** Reads a `Range` header of one range. Null: send everything. 'unsatisfiable': answer 416. */
export function readRange(header: string | undefined, size: number) {
  const match = /^bytes=(\d*)-(\d*)$/.exec(header ?? '')
  if (!match || (!match[1] && !match[2])) return null
  const start = match[1] ? Number(match[1]) : Math.max(0, size - Number(match[2]))
  const end = match[1] && match[2] ? Math.min(Number(match[2]), size - 1) : size - 1
  return start > end || start >= size ? 'unsatisfiable' : { start, end }
}

/** Sends bytes, or the part that was asked for. */
export function sendBytes(request: FastifyRequest, reply: FastifyReply, bytes: Buffer) {
  reply.header('accept-ranges', 'bytes')
  const { length } = bytes
  const range = readRange(request.headers.range, length)
  if (range === 'unsatisfiable') return reply.status(416).header('content-range', `bytes */${length}`).send()
  if (!range) return reply.send(bytes)
  reply.status(206).header('content-range', `bytes ${range.start}-${range.end}/${length}`)
  return reply.send(bytes.subarray(range.start, range.end + 1))
}
