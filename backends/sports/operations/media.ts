/*
 * Takes files in through reserve, upload, confirm and bind, and gives them out again. Reserving
 * checks the declared type, size and length and returns an address to which the client puts the
 * bytes itself. Confirming compares the stored object with the client's etag and records any fault
 * found. Binding ties the file to the session it was reserved for, which is what lets it count as
 * evidence. The media store and the object store are joined by objectKeyOf.
 */
import { z } from 'zod'
import type { MediaUploadReservation } from '../../../contracts/sports'
import { fail } from '../../core/refusal'
import { ownSession, recordOfSession } from '../exercise'
import {
  mediaAnswer,
  mediaOf,
  objectKeyOf,
  ownMedia,
  perRecord,
  processMedia,
  type StoredMedia,
} from '../media'
import { type OperationsModule, route } from '../operations'
import { carriesLocation } from '../photo-location'
import { ownEnrollment } from '../school'

const megabyte = 2 ** 20
/**
 * Largest size in bytes by media type; a file of exactly the limit passes. The 10 megabytes of an
 * image are 10,485,760 bytes.
 */
const limits = { IMAGE: 10 * megabyte, VIDEO: 200 * megabyte, DOCUMENT: 10 * megabyte }
/**
 * MIME types by purpose. Exercise evidence may be a picture or a video but no document; an
 * exemption application takes pictures and PDF but no video.
 */
const types: Record<string, RegExp> = {
  EXERCISE_RECORD: /^(image\/(jpeg|png)|video\/(mp4|quicktime|3gpp|webm))$/,
  EXEMPTION_APPLICATION: /^(image\/(jpeg|png|webp)|application\/pdf)$/,
}
const kinds = { IMAGE: 'image/', VIDEO: 'video/', DOCUMENT: 'application/' }

/**
 * The purpose decides which id must be given: sessionId for exercise evidence, enrollmentId for an
 * exemption application. An empty id counts as missing.
 */
const request = z
  .object({
    sessionId: z.string().optional(),
    enrollmentId: z.string().optional(),
    businessPurpose: z.enum(['EXERCISE_RECORD', 'EXEMPTION_APPLICATION']),
    mediaType: z.enum(['IMAGE', 'VIDEO', 'DOCUMENT']),
    mimeType: z.string(),
    fileSizeBytes: z.number().int().positive(),
    captureSource: z.enum(['IN_APP_CAMERA', 'FILE_PICKER']),
    declaredContentSha256: z.string().regex(/^[0-9a-f]{64}$/),
    durationSeconds: z.number().int().min(1).nullable(),
  })
  .refine((one) => (one.businessPurpose === 'EXERCISE_RECORD' ? one.sessionId : one.enrollmentId), {
    path: ['sessionId'],
  })

export const routes: OperationsModule['routes'] = {
  'POST /media-uploads': route({
    body: request,
    run({ sports, user, body }): MediaUploadReservation {
      // Both tests are needed. For exercise evidence, image/png declared as VIDEO passes the first
      // and fails the second; without the second it would get the larger video limit.
      if (
        !types[body.businessPurpose]!.test(body.mimeType) ||
        !body.mimeType.startsWith(kinds[body.mediaType])
      ) {
        fail(422, 'MEDIA_TYPE_NOT_ALLOWED', 'This type is not taken.')
      }
      if (body.fileSizeBytes > limits[body.mediaType])
        fail(422, 'MEDIA_SIZE_EXCEEDED', 'The file is too large.')
      // A null duration counts as 0 and passes. 10 seconds are accepted, 11 are not.
      if ((body.durationSeconds ?? 0) > 10)
        fail(422, 'MEDIA_VIDEO_DURATION_EXCEEDED', 'The video is too long.')
      const { all, processingReads } = mediaOf(sports)
      if (body.sessionId) {
        const session = ownSession(sports, user, body.sessionId)
        // Evidence for a live session must come from the camera in the app. A historical session
        // may also use the file picker.
        if (session.origin === 'LIVE' && body.captureSource === 'FILE_PICKER') {
          fail(422, 'MEDIA_CAPTURE_SOURCE_NOT_ALLOWED', 'Evidence is captured on the spot.')
        }
        // Files count once they are bound, by media type, and failed ones give their place back.
        // Reservations not yet bound are not counted.
        const bound = [...all.values()].filter(
          ({ boundTo, mediaType, failureCode }) =>
            boundTo === session.id && mediaType === body.mediaType && !failureCode,
        )
        // A record that is returned may get as many again.
        const rounds = 1 + (recordOfSession(sports, session.id)?.materialVersion ?? 0)
        // Before submission materialVersion is missing or null, so there is one round. A submitted
        // record at materialVersion 1 gives two rounds and thus twice the perRecord number in
        // total.
        if (bound.length >= rounds * perRecord[body.mediaType]) {
          fail(409, 'MEDIA_COUNT_LIMIT_EXCEEDED', 'There are enough files.')
        }
      } else ownEnrollment(sports, user, body.enrollmentId!)

      // The upload has an id of its own beside the media id; confirming uses the former, binding
      // and reading the latter. The upload time ends 15 minutes from now.
      const media: StoredMedia = {
        ...body,
        id: sports.newId(),
        version: 1,
        userId: user.id,
        uploadSessionId: sports.newId(),
        uploadEndsAt: sports.clock.now() + 15 * 60_000,
        state: 'RESERVED',
        boundTo: null,
        readsLeft: processingReads,
        failureCode: null,
        verifiedMimeType: null,
      }
      all.set(media.id, media)
      // Type, size and hash are handed to the object store with the reservation, so the address is
      // tied to the file that was declared.
      return {
        mediaId: media.id,
        uploadSessionId: media.uploadSessionId,
        uploadUrl: sports.objects.reserve(objectKeyOf(media), {
          type: body.mimeType,
          size: body.fileSizeBytes,
          sha256: body.declaredContentSha256,
        }),
        uploadMethod: 'PUT',
        requiredHeaders: { 'Content-Type': body.mimeType },
        expiresAt: new Date(media.uploadEndsAt).toISOString(),
      }
    },
  }),

  'POST /media-uploads/:id/confirm': route({
    body: z.object({ etag: z.string().min(1) }),
    run({ sports, user, params, body }) {
      const { all, nextFailures } = mediaOf(sports)
      // The id in this path is the upload session's, not the media id, so the map cannot be asked
      // by key and is searched. Another user's upload gives the same 404 as an unknown one.
      const media = [...all.values()].find(
        ({ uploadSessionId, userId }) => uploadSessionId === params.id && userId === user.id,
      )
      if (!media) return fail(404, 'MEDIA_OBJECT_NOT_FOUND', 'The upload is unknown.')
      const object = sports.objects.get(objectKeyOf(media))
      // The deadline matters only while the bytes are missing: 410 once it has passed, 409 before
      // that. Bytes that did arrive can still be confirmed later.
      if (!object) {
        const over = media.uploadEndsAt < sports.clock.now()
        return over
          ? fail(410, 'MEDIA_UPLOAD_SESSION_EXPIRED', 'The upload is over.')
          : fail(409, 'MEDIA_OBJECT_NOT_FOUND', 'The bytes have not arrived.')
      }
      // Etags often come wrapped in double quotes, so these are removed on both sides before
      // comparing.
      if (object.etag.replaceAll('"', '') !== body.etag.replaceAll('"', '')) {
        fail(422, 'MEDIA_INTEGRITY_MISMATCH', 'These are other bytes.')
      }
      // Judged once. A repeated confirm with the right etag skips this block and returns the same
      // version, so a client may retry.
      if (media.state === 'RESERVED') {
        // A failure waiting in nextFailures is used up first; otherwise the bytes are examined. A
        // fault does not refuse the request: it is stored on the file, which becomes CONFIRMED all
        // the same.
        media.failureCode = nextFailures.shift() ?? faultOf(media, object.bytes)
        media.verifiedMimeType = object.type
        media.state = 'CONFIRMED'
        media.version += 1
      }
      return { version: media.version }
    },
  }),

  'POST /media/:id/bind': route({
    body: z.object({ sessionId: z.string(), expectedVersion: z.number().int() }),
    run({ sports, user, params, body }) {
      const media = ownMedia(sports, user, params.id!)
      const session = ownSession(sports, user, body.sessionId)
      // The session was fixed when the upload was reserved; binding can confirm that choice but
      // not alter it.
      if (media.sessionId !== session.id)
        fail(409, 'MEDIA_BIND_TARGET_INVALID', 'It belongs to another session.')
      if (media.boundTo) fail(409, 'MEDIA_ALREADY_BOUND', 'It is bound already.')
      if (media.version !== body.expectedVersion) {
        fail(409, 'CONFLICT_VERSION_MISMATCH', 'The file has changed.', { actualVersion: media.version })
      }
      // Binding raises the version, so a client holding the earlier number has to read the file
      // again.
      media.boundTo = session.id
      media.version += 1
    },
  }),

  'GET /media/:id': route({
    run({ sports, user, params }) {
      const media = ownMedia(sports, user, params.id!)
      // The answer is taken before processMedia touches the file. Swapped, a read could report a
      // step that it had itself caused.
      const answer = mediaAnswer(media)
      processMedia(media)
      return answer
    },
  }),

  'POST /media/:id/access-url': route({
    body: z.object({ purpose: z.literal('VIEW_ORIGINAL') }),
    run({ sports, user, params }) {
      const media = ownMedia(sports, user, params.id!)
      return { accessUrl: sports.objects.readAddress(objectKeyOf(media)) }
    },
  }),
}

/** Whether the bytes begin as a JPEG or PNG does, whatever they are called. */
const isPicture = (bytes: Buffer) => ['ffd8ff', '89504e'].includes(bytes.toString('hex', 0, 3))

/** What the worker finds wrong with the bytes. */
function faultOf({ mediaType }: StoredMedia, bytes: Buffer) {
  // Location data is looked for first and in every media type, so a picture sent as a video that
  // also carries a location is reported for the location. Null means no fault.
  if (carriesLocation(bytes)) return 'MEDIA_LOCATION_METADATA_NOT_ALLOWED'
  return mediaType === 'VIDEO' && isPicture(bytes) ? 'MEDIA_INTEGRITY_MISMATCH' : null
}
