/*
 * Handles direct talks between two people: the inbox, a single thread, its pictures and sending.
 * The work is done by the talks module; what happens here is checking the input and passing on the
 * account, so that each read is made in the caller's name.
 */
import { z } from 'zod'
import { forgetTalks, readInbox, readPicture, readThread, sendDirect } from '../messages/talks'
import { command, type OperationsModule, route } from '../operations'

/**
 * The body may be empty after trimming, since its schema has no minimum; at most one picture is
 * taken.
 */
export const commands: OperationsModule['commands'] = {
  'direct.send': command(
    z.object({
      targetId: z.string(),
      body: z.string().trim().max(500),
      images: z.array(z.string().max(7_200_000)).max(1).optional(),
    }),
    ({ campus, account, input }) => {
      // Passes on just these two fields of what sendDirect returns.
      const { id, createdAt } = sendDirect(campus, account, input)
      return { id, createdAt }
    },
    { certified: true, speaks: true },
  ),
}

export const routes: OperationsModule['routes'] = {
  'GET /api/community/inbox': route({ run: ({ campus, account }) => readInbox(campus, account) }),
  'GET /api/community/direct': route({
    query: z.object({ person: z.string(), page: z.coerce.number<number>().int().min(1).optional() }),
    run: ({ campus, account, query: { person, page = 1 } }) => readThread(campus, account, person, page),
  }),
  'GET /api/community/direct/:message/images/:picture': route({
    run: ({ campus, account, params }) => readPicture(campus, account, params.message, params.picture),
  }),
}

export const forget: OperationsModule['forget'] = (campus, { id }) => forgetTalks(campus, id)
