/*
 * Serves the student's notices, feedback tickets with their attachments, help articles and the log
 * of client errors, all kept in the support state. An attachment is reserved first, uploaded to
 * the returned address and confirmed; its id can then be named in a ticket. Notices, tickets and
 * attachments carry a userId, which is checked on access and left out of the answers. Error
 * reports come through an open route and need no signed-in user.
 */
import { z } from 'zod'
import { fail } from '../../core/refusal'
import { listQuery, type OperationsModule, openRoute, page, route } from '../operations'
import type { Sports, SportsUser } from '../sports'
import { type StoredAttachment, supportOf, type Ticket } from '../support'

const megabyte = 2 ** 20
/**
 * Content types by file extension, in lower case and without the dot. Other extensions are stored
 * as application/octet-stream.
 */
const types: Record<string, string> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  pdf: 'application/pdf',
  txt: 'text/plain',
  csv: 'text/csv',
}

/**
 * The times are text from the same clock, so comparing them as text orders them by time; b stands
 * before a to put the newest first.
 */
const newestFirst = (a: { createdAt: string }, b: { createdAt: string }) =>
  b.createdAt.localeCompare(a.createdAt)

export const routes: OperationsModule['routes'] = {
  'GET /notifications': route({
    query: listQuery,
    run: ({ sports, user, query }) =>
      page(
        [...supportOf(sports).notices.values()]
          .filter(({ userId }) => userId === user.id)
          .sort(newestFirst)
          .map(({ userId: _, ...notice }) => notice),
        query,
      ),
  }),
  'POST /notifications/:id/read': route({
    run({ sports, user, params }) {
      const notice = supportOf(sports).notices.get(params.id!)
      // An unknown notice has no userId and so fails the same comparison as a notice of someone
      // else. Both get the same 404.
      if (notice?.userId !== user.id) return fail(404, 'RESOURCE_NOT_FOUND', 'The notice is unknown.')
      // The first reading sets the time; later calls keep it, so the request can be repeated.
      notice.readAt ??= sports.clock.iso()
      const { userId: _, ...answer } = notice
      return answer
    },
  }),

  'GET /feedback': route({
    query: listQuery,
    run: ({ sports, user, query }) =>
      page(
        [...supportOf(sports).tickets.values()]
          .filter(({ userId }) => userId === user.id)
          .sort(newestFirst)
          .map(ticketAnswer),
        query,
      ),
  }),
  'POST /feedback': route({
    body: z.object({
      category: z.enum(['BUG', 'SUGGESTION', 'ACCESSIBILITY', 'PRIVACY', 'OTHER']),
      content: z.string().trim().min(1).max(5000),
      attachmentIds: z.array(z.string()).max(5),
      clientContext: z.object({ platform: z.literal('WEB') }),
    }),
    // clientContext has to be valid but is not kept: it is taken out before the input is spread
    // into the ticket.
    run({ sports, user, body: { clientContext: _, ...input } }) {
      // Runs before anything is stored, so one unknown or foreign attachment id refuses the whole
      // ticket.
      for (const id of input.attachmentIds) ownAttachment(sports, user, id)
      const ticket: Ticket = {
        ...input,
        id: sports.newId(),
        version: 1,
        userId: user.id,
        createdAt: sports.clock.iso(),
        status: 'OPEN',
        replies: [],
      }
      supportOf(sports).tickets.set(ticket.id, ticket)
      return ticketAnswer(ticket)
    },
  }),
  'GET /student/feedback/:id/history': route({
    run({ sports, user, params }) {
      // The replies are given here because ticketAnswer leaves them out of the lists.
      const { status, version, replies } = ownTicket(sports, user, params.id!)
      return { status, version, items: replies }
    },
  }),
  'GET /feedback/:id/attachments': route({
    run: ({ sports, user, params }) => ({
      items: ownTicket(sports, user, params.id!).attachmentIds.map((id) =>
        attachmentAnswer(ownAttachment(sports, user, id)),
      ),
    }),
  }),

  'POST /feedback-attachments': route({
    keyless: true,
    body: z.object({ fileName: z.string().min(1).max(255), size: z.number().int().positive() }),
    run({ sports, user, body }) {
      // The part after the last dot, in lower case: Photo.JPG gives jpg. A name without a dot is
      // taken whole, since lastIndexOf gives -1 and the slice then starts at 0.
      const extension = body.fileName.slice(body.fileName.lastIndexOf('.') + 1).toLowerCase()
      // Megabytes by kind: 50 for video, 10 for pictures, 20 for the rest, including unknown
      // extensions. A file of exactly the limit passes.
      const limit = /^(mp4|mov|webm)$/.test(extension) ? 50 : /^(jpe?g|png|webp)$/.test(extension) ? 10 : 20
      if (body.size > limit * megabyte) fail(422, 'MEDIA_SIZE_EXCEEDED', 'The file is too large.')
      const attachment: StoredAttachment = {
        ...body,
        id: sports.newId(),
        userId: user.id,
        mimeType: types[extension] ?? 'application/octet-stream',
        confirmed: false,
      }
      supportOf(sports).attachments.set(attachment.id, attachment)
      // The address is reserved for the declared size; the content type is not part of the
      // reservation but goes back to the client as a header to send.
      const url = sports.objects.reserve(keyOf(attachment), { size: body.size })
      return { id: attachment.id, url, requiredHeaders: { 'Content-Type': attachment.mimeType } }
    },
  }),
  'POST /feedback-attachments/:id/confirm': route({
    keyless: true,
    run({ sports, user, params }) {
      const attachment = ownAttachment(sports, user, params.id!)
      // Confirming needs the bytes to be in the object store already. Until then the attachment
      // stays unconfirmed and the client can try again; a repeated confirm changes nothing more.
      if (!sports.objects.get(keyOf(attachment)))
        fail(409, 'MEDIA_OBJECT_NOT_FOUND', 'The bytes have not arrived.')
      attachment.confirmed = true
      return attachmentAnswer(attachment)
    },
  }),
  'POST /feedback-attachments/:id/access': route({
    keyless: true,
    run({ sports, user, params }) {
      const attachment = ownAttachment(sports, user, params.id!)
      return { url: sports.objects.readAddress(keyOf(attachment)) }
    },
  }),

  'GET /student/help-articles': route({
    query: z.object({ locale: z.enum(['en', 'zh-CN']) }),
    run: ({ sports, query }) => supportOf(sports).articles.filter(({ locale }) => locale === query.locale),
  }),
  'POST /audit-logs/client-errors': openRoute({
    body: z.strictObject({
      platform: z.literal('WEB_STUDENT'),
      level: z.literal('ERROR'),
      errorCode: z.string(),
      category: z.string(),
      retryable: z.boolean(),
      clientOccurredAt: z.iso.datetime(),
      httpStatus: z.number().int().optional(),
      method: z.string().optional(),
      route: z.string().optional(),
      relatedRequestId: z.string().optional(),
    }),
    // push returns the new length of the list; void drops it, so the handler returns nothing.
    run: ({ sports, body }) => void supportOf(sports).clientErrors.push(body),
  }),
}

/**
 * Reserving, confirming and reading must meet at the same object, so the key is built from the id
 * alone. This and the two helpers below are constants defined after the routes, which works
 * because the handlers use them only when a request runs.
 */
const keyOf = ({ id }: { id: string }) => `sports-feedback/${id}`
/**
 * Leaves out the owner, and the replies and attachment ids, which have routes of their own.
 */
const ticketAnswer = ({ userId: _, replies: _replies, attachmentIds: _ids, ...ticket }: Ticket) => ticket
/**
 * Names the fields to give out one by one, so a field added to the stored attachment does not
 * reach the client by itself.
 */
const attachmentAnswer = ({ id, fileName, size, mimeType }: StoredAttachment) => ({
  id,
  fileName,
  size,
  mimeType,
})

/**
 * Finds a ticket for its owner. A ticket of another user gives the same 404 as a missing one, so
 * the answer does not tell whether the id exists.
 */
function ownTicket(sports: Sports, user: SportsUser, id: string): Ticket {
  const ticket = supportOf(sports).tickets.get(id)
  return ticket?.userId === user.id ? ticket : fail(404, 'RESOURCE_NOT_FOUND', 'The ticket is unknown.')
}

/**
 * The same rule for attachments. It guards the creation of a ticket as well as the confirm, access
 * and list routes.
 */
function ownAttachment(sports: Sports, user: SportsUser, id: string): StoredAttachment {
  const attachment = supportOf(sports).attachments.get(id)
  return attachment?.userId === user.id
    ? attachment
    : fail(404, 'RESOURCE_NOT_FOUND', 'The attachment is unknown.')
}
