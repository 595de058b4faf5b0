/*
 * Opens the way to the sports platform and keeps a person's own exercises. One route takes all
 * operations, told apart by name, and the schema ties each to its own input. The operations that
 * change an exercise answer with the fresh list, so the client needs no second read.
 */
import { z } from 'zod'
import { newToken } from '../../core/secrets'
import { sportsOriginFor } from '../../core/sports-platform'
import { changeExercise, exerciseList, forgetExercise, startExercise } from '../movement/exercise'
import { isKnownToSports } from '../movement/newcomers'
import { sportsDashboard } from '../movement/term'
import { type OperationsModule, route } from '../operations'

const nothing = z.object({})
/**
 * The version travels with the id to changeExercise, for pausing, resuming and finishing alike.
 */
const change = z.object({ id: z.string(), version: z.number() })
/**
 * An invite is 16 to 200 characters long: one letter or digit, then 15 to 199 more from a set that
 * needs no escaping in a URL.
 */
const destination = z.union([
  z.object({ destination: z.literal('sports') }),
  z.object({ destination: z.literal('join'), invite: z.string().regex(/^[a-z\d][\w.~-]{15,199}$/i) }),
])

export const routes: OperationsModule['routes'] = {
  'GET /api/movement': route({
    // Open to accounts that are not certified, unlike the commands. The origin follows the host
    // the request came in on.
    run: ({ campus, account, headers }) => ({
      state: isKnownToSports(campus, account) ? 'existing' : 'new',
      sportsOrigin: sportsOriginFor(headers.host),
      localAcceptance: true,
    }),
  }),
  'POST /api/movement/command': route({
    certified: true,
    body: z.discriminatedUnion('operation', [
      z.object({ operation: z.literal('sports.dashboard'), input: nothing }),
      z.object({ operation: z.literal('launch'), input: destination }),
      z.object({ operation: z.literal('personal.list'), input: nothing }),
      z.object({
        operation: z.literal('personal.start'),
        input: z.object({ sport: z.string().trim().min(1).max(40) }),
      }),
      z.object({ operation: z.literal('personal.pause'), input: change }),
      z.object({ operation: z.literal('personal.resume'), input: change }),
      z.object({ operation: z.literal('personal.finish'), input: change }),
    ]),
    run({ campus, account, headers, body }) {
      const { id } = account
      // The dashboard and the launch return at once. The rest leave the switch and meet at the
      // list below; personal.list has no case of its own and gets there directly.
      switch (body.operation) {
        case 'sports.dashboard':
          return sportsDashboard(campus, account)
        case 'launch': {
          // Joining carries the invite in the query. Otherwise a new token for each launch goes
          // behind the #, a part that browsers do not send to the server.
          const page =
            body.input.destination === 'join'
              ? `?invite=${encodeURIComponent(body.input.invite)}`
              : `companion.html#${newToken()}`
          return { url: `${sportsOriginFor(headers.host)}/student/${page}` }
        }
        case 'personal.start':
          startExercise(campus, id, body.input.sport)
          break
        case 'personal.pause':
          changeExercise(campus, id, body.input, 'paused')
          break
        case 'personal.resume':
          changeExercise(campus, id, body.input, 'active')
          break
        case 'personal.finish':
          changeExercise(campus, id, body.input, 'finished')
      }
      return exerciseList(campus, id)
    },
  }),
}

export const forget: OperationsModule['forget'] = (campus, { id }) => {
  forgetExercise(campus, id)
}
