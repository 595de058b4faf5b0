import { z } from 'zod'
import { settings } from '../../../settings'
import { type OperationsModule, route } from '../operations'

const hour = 3600

/** What the sports platform would say about a student's term. */
export const routes: OperationsModule['routes'] = {
  'GET /api/movement': route({
    run: ({ account }) => ({
      state: account.studentNumber ? 'existing' : 'new',
      sportsOrigin: settings.sports.origin,
      localAcceptance: true,
    }),
  }),
  'POST /api/movement/command': route({
    body: z.object({ operation: z.literal('sports.dashboard'), input: z.object({}) }),
    run: () => ({
      courses: [
        {
          current: true,
          progress: { courseSeconds: 9 * hour, generalSeconds: 6.5 * hour, totalTargetSeconds: 25 * hour },
        },
      ],
    }),
  }),
}
