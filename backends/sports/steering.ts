import type { FastifyInstance } from 'fastify'
import { z } from 'zod'
import { demoOf } from './demo'
import { prolongSupplements, recordsOf } from './exercise'
import { mediaOf } from './media'
import type { Sports } from './sports'

/** Who can sign in, and with which invitation a class can be joined. */
export const sportsGuide = (sports: Sports) => ({
  students: [...sports.users.values()].map(({ email, status, profile }) => ({
    email,
    name: profile.fullName,
    status: status === 'ACTIVE' ? profile.profileQualityStatus : status,
  })),
  invitations: demoOf(sports).invites.map(({ token }) => token),
})

export function changeSystemMode(
  sports: Sports,
  {
    mode,
    title = '',
    message = '',
  }: { mode: Sports['systemMode']['mode']; title?: string; message?: string },
) {
  if (sports.systemMode.mode === 'MAINTENANCE') prolongSupplements(sports)
  sports.systemMode = {
    ...sports.systemMode,
    mode,
    announcement: title ? { titleZh: title, titleEn: title, bodyZh: message, bodyEn: message } : null,
    updatedAt: sports.clock.iso(),
  }
}

/** What only the sports backend has to turn; the rest is shared by both. */
export function mountSportsSteering(app: FastifyInstance, current: () => Sports) {
  /** What the worker finds wrong with the next file, and how many reads a file stays in processing. */
  app.post('/__local/sports/media', (request) => {
    const { failure, processingReads } = z
      .object({ failure: z.string().optional(), processingReads: z.number().int().min(0).optional() })
      .parse(request.body)
    const media = mediaOf(current())
    if (failure) media.nextFailures.push(failure)
    if (processingReads !== undefined) media.processingReads = processingReads
    return { nextFailures: media.nextFailures, processingReads: media.processingReads }
  })

  /** Decides about a record as its teacher would. */
  app.post('/__local/sports/review', (request, reply) => {
    const { recordId, result, reasonCode, publicComment } = z
      .object({
        recordId: z.string(),
        result: z.enum(['VALID', 'INVALID', 'RETURNED']),
        reasonCode: z.string().nullable().default(null),
        publicComment: z.string().nullable().default(null),
      })
      .parse(request.body)
    const sports = current()
    const record = recordsOf(sports).get(recordId)
    if (!record) return reply.status(404).send({ message: '没有这条记录。' })
    const returned = result === 'RETURNED'
    return Object.assign(record, {
      version: record.version + 1,
      status: returned ? 'SUBMITTED' : 'REVIEWED',
      workflowStage: returned ? 'AWAITING_SUPPLEMENT' : 'DONE',
      workflowVersion: (record.workflowVersion ?? 1) + 1,
      supplementEndsAt: returned ? new Date(sports.clock.now() + 2 * 86_400_000).toISOString() : null,
      currentReview: { result, reasonCode, publicComment },
    })
  })
}
