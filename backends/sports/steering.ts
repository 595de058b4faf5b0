import type { FastifyInstance } from 'fastify'
import { z } from 'zod'
import type { NotificationProjection } from '../../contracts/sports'
import { applicationsOf } from './applications'
import { demoOf } from './demo'
import { prolongSupplements, recordsOf } from './exercise'
import { mediaOf } from './media'
import { schoolOf } from './school'
import type { Sports } from './sports'
import { supportOf } from './support'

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

  /** Decides about an application for an exemption. An exemption from the run takes the place of its result. */
  app.post('/__local/sports/application', (request, reply) => {
    const { applicationId, decision, publicComment } = z
      .object({
        applicationId: z.string(),
        decision: z.enum(['APPROVED', 'REJECTED', 'SUPPLEMENT_REQUIRED', 'REVOKED']),
        publicComment: z.string().nullable().default(null),
      })
      .parse(request.body)
    const sports = current()
    const application = applicationsOf(sports).exemptions.get(applicationId)
    if (!application) return reply.status(404).send({ message: '没有这份申请。' })
    const isRun = application.applicationType === 'PHYSICAL_TEST'
    const enrollment = schoolOf(sports).enrollments.get(application.enrollmentId)!
    if (isRun && decision === 'APPROVED') enrollment.physicalResult = { status: 'EXEMPT', result: null }
    notify(sports, enrollment.userId, {
      title: decisions[decision],
      body: publicComment || '可在申请中查看详情。',
      notificationType: 'APPLICATION_UPDATED',
      targetType: isRun ? 'physical_test_exemption' : 'checkin_exemption',
      targetId: application.id,
    })
    return Object.assign(application, {
      version: application.version + 1,
      status: decision,
      publicComment,
      decidedAt: sports.clock.iso(),
    })
  })

  /** Answers a student's report. */
  app.post('/__local/sports/report', (request, reply) => {
    const { ticketId, publicReply, status } = z
      .object({
        ticketId: z.string(),
        publicReply: z.string().min(1),
        status: z.enum(['IN_PROGRESS', 'RESOLVED', 'CLOSED']).default('RESOLVED'),
      })
      .parse(request.body)
    const sports = current()
    const ticket = supportOf(sports).tickets.get(ticketId)
    if (!ticket) return reply.status(404).send({ message: '没有这条反馈。' })
    Object.assign(ticket, { version: ticket.version + 1, status })
    ticket.replies.push({ publicReply })
    notify(sports, ticket.userId, {
      title: '反馈有新的回复',
      body: publicReply,
      notificationType: 'FEEDBACK_REPLIED',
      targetType: 'feedback',
      targetId: ticket.id,
    })
    return ticket
  })
}

const decisions = {
  APPROVED: '免测或免打卡申请已通过',
  REJECTED: '免测或免打卡申请未通过',
  SUPPLEMENT_REQUIRED: '免测或免打卡申请需补充材料',
  REVOKED: '免测或免打卡资格已撤销',
}

function notify(
  sports: Sports,
  userId: string,
  notice: Omit<NotificationProjection, 'id' | 'createdAt' | 'readAt'>,
) {
  const id = sports.newId()
  supportOf(sports).notices.set(id, { ...notice, id, userId, createdAt: sports.clock.iso(), readAt: null })
}
