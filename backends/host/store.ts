/*
 * Takes and hands out stored objects over HTTP. Both routes check the signed address before they
 * touch the store; an upload must then also match its reservation before it is kept.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { sendBytes } from '../core/ranges'
import { fail, Refusal } from '../core/refusal'
import type { World } from '../core/world'

/** The object store under `/minio`, reached through signed addresses. */
export function mountObjectStore(app: FastifyInstance, { objects }: World) {
  const keyOf = (request: FastifyRequest) => (request.params as { '*': string })['*']

  // Bodies must arrive as raw bytes, since a parsed JSON body would no longer have the reserved
  // size and digest. This and the error handler change the whole instance passed in, so routes
  // that need parsed bodies belong elsewhere.
  app.removeAllContentTypeParsers()
  app.addContentTypeParser('*', { parseAs: 'buffer', bodyLimit: 300 * 2 ** 20 }, (_request, body, done) =>
    done(null, body),
  )
  app.setErrorHandler((error, _request, reply) => {
    const refusal = error instanceof Refusal ? error : new Refusal(500, 'InternalError', String(error))
    return reply.status(refusal.status).send({ code: refusal.code, message: refusal.message })
  })

  app.put('/minio/*', (request, reply) => {
    const key = keyOf(request)
    objects.check('PUT', key, request.query as Record<string, string>)
    // A PUT without a body stores an empty object, if the reservation allows that.
    const bytes = (request.body as Buffer | undefined) ?? Buffer.alloc(0)
    const type = request.headers['content-type'] ?? 'application/octet-stream'
    objects.checkReserved(key, bytes, type)
    reply.header('access-control-expose-headers', 'ETag').header('etag', objects.put(key, bytes, type).etag)
    return reply.send()
  })

  app.get('/minio/*', (request, reply) => {
    const key = keyOf(request)
    objects.check('GET', key, request.query as Record<string, string>)
    const object = objects.get(key) ?? fail(404, 'NoSuchKey', '没有这个文件。')
    reply.type(object.type).header('etag', object.etag)
    return sendBytes(request, reply, object.bytes)
  })
}
