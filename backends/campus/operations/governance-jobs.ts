/*
 * Lets staff follow the analysis jobs run on stored content versions, and lets a superadmin
 * restart a dead one. One route answers in two ways: with an id it gives a single job with its
 * events and assessments, each paged by its own cursor, and without one it gives a filtered list.
 * Both forms shape a job through the same function, which looks up the version for the title and
 * revision. The retry command works on the same stored jobs and refuses when the job has moved on
 * since it was read.
 */
import { z } from 'zod'
import { COMMUNITY_RULES } from '../../../contracts/community'
import type { GovernanceJob, GovernanceJobQuery, ModelAssessment } from '../../../contracts/moderation'
import { fail } from '../../core/refusal'
import type { Campus, Role } from '../campus'
import { reviewModel } from '../governance/analysis'
import { restartJob } from '../governance/jobs'
import { preparedImage } from '../governance/prepared-images'
import { checkReason } from '../governance/reasons'
import { governance, type StoredJob } from '../governance/state'
import { command, type OperationsModule, route } from '../operations'
import { pageAfter } from '../page-after'

const staff = { roles: ['operator', 'reviewer', 'superadmin'] as Role[] }
const rowsOnPage = 20
const eventsOnPage = 10
const assessmentsOnPage = 3

function present(
  campus: Campus,
  { id, versionId, status, cycle, attempt, ...job }: StoredJob,
): GovernanceJob {
  // The version may no longer be stored although the job is. The title then ends up blank and the
  // revision 0; with a version that lacks a title, the first 40 characters of its body stand in.
  const version = governance(campus).versions.get(versionId)
  return {
    id,
    title: version?.title || version?.body.slice(0, 40) || '',
    status,
    subjectRevision: version?.revision ?? 0,
    cycle,
    attempt,
    reasonCode: job.reasonCode,
    nextAttemptAt: job.nextAttemptAt,
    version: job.version,
  }
}

/** All that is asked for has to come from the same analysis. */
function matcher(query: GovernanceJobQuery) {
  const { policyVersion, modelVersion, promptVersion, policyHash, recommendation } = query
  // Filters left blank are dropped, so they do not demand a blank value in the assessment.
  const wanted = Object.entries({ policyVersion, modelVersion, promptVersion, policyHash }).filter(
    ([, value]) => value,
  ) as [keyof ModelAssessment, string][]
  // With nothing asked for, every job passes. Falling through to the test below would hide jobs
  // that have no assessment yet.
  if (wanted.length === 0 && !recommendation) return () => true
  // If one assessment used model A and approved, and another used model B and rejected, asking for
  // A together with reject finds nothing, since no single assessment has both.
  return ({ assessments }: StoredJob) =>
    assessments.some(
      (one) =>
        wanted.every(([key, value]) => one[key] === value) &&
        (!recommendation || one.result.recommendation === recommendation),
    )
}

/** One page of what is newest, and where the next begins. */
function pageOf<Item>(all: Item[], cursor = '', size = rowsOnPage) {
  // The cursor is an offset into the list read from its newest end. A missing or unreadable one
  // starts at 0.
  const from = Number(cursor) || 0
  const next = from + size
  // With 25 events and a size of 10, the cursors run 10, then 20, then undefined. The reversed
  // list is a copy, so the stored one keeps its order.
  return { rows: all.toReversed().slice(from, next), next: all.length > next ? String(next) : undefined }
}

/**
 * The two lists move independently. A request that carries only one cursor gets the newest page of
 * the other.
 */
function detail(campus: Campus, job: StoredJob, query: GovernanceJobQuery) {
  const events = pageOf(job.events, query.eventCursor, eventsOnPage)
  const assessments = pageOf(job.assessments, query.assessmentCursor, assessmentsOnPage)
  return {
    items: [present(campus, job)],
    events: events.rows,
    assessments: assessments.rows,
    nextEventCursor: events.next,
    nextAssessmentCursor: assessments.next,
  }
}

export const routes: OperationsModule['routes'] = {
  'GET /api/admin/community/jobs': route({
    ...staff,
    query: z.object({
      cursor: z.string().optional(),
      status: z.enum(['all', 'blocked', 'running', 'retry', 'dead', 'completed', 'cancelled']).optional(),
      policyVersion: z.string().max(200).optional(),
      modelVersion: z.string().max(200).optional(),
      promptVersion: z.string().max(200).optional(),
      policyHash: z.string().max(64).optional(),
      recommendation: z.enum(['', 'approve', 'reject', 'escalate']).optional(),
      id: z.string().optional(),
      eventCursor: z.string().optional(),
      assessmentCursor: z.string().optional(),
    }),
    run({ campus, account, query }) {
      const { id, status = 'all', cursor } = query
      const checkedAt = campus.clock.iso()
      // Once an id is given, the status and the other filters have no effect. An unknown id gives
      // empty lists instead of an error.
      if (id !== undefined) {
        const job = governance(campus).jobs.get(id)
        return job ? detail(campus, job, query) : { items: [], events: [], assessments: [] }
      }
      const isWanted = matcher(query)
      // Filtered in full before paging, so the total covers all matching jobs and not just the
      // page.
      const all = [...governance(campus).jobs.values()].filter(
        (job) => (status === 'all' || job.status === status) && isWanted(job),
      )
      const { rows, next } = pageAfter(all, { place: cursor, size: rowsOnPage })
      const { model, policyVersion } = reviewModel
      // canRetry mirrors the role that the retry command demands, so a screen can tell beforehand;
      // the command still declares the role itself. The runtime details are added only when
      // running jobs are asked for.
      return {
        items: rows.map((job) => present(campus, job)),
        total: all.length,
        checkedAt,
        nextCursor: next,
        canRetry: account.roles.includes('superadmin'),
        ...(status === 'running' && {
          runtime: {
            ready: true,
            enabled: true,
            model,
            policyVersion,
            checkedAt,
            rules: [...COMMUNITY_RULES],
          },
        }),
      }
    },
  }),
  'GET /api/admin/community/content-versions/:id/prepared-images/:index': route({
    ...staff,
    // Shares preparedImage with the info route below: this one answers with the file, that one
    // with the description of the same picture.
    run: async ({ campus, params }) => (await preparedImage(campus, params.id, Number(params.index))).file,
  }),
  'GET /api/admin/community/content-versions/:id/prepared-images/:index/info': route({
    ...staff,
    run: async ({ campus, params }) => (await preparedImage(campus, params.id, Number(params.index))).about,
  }),
}

export const commands: OperationsModule['commands'] = {
  'governance.job.retry': command(
    z.object({ id: z.string(), expectedVersion: z.number(), reason: z.string().max(1000) }),
    ({ campus, input: { id, expectedVersion, reason } }) => {
      const job = governance(campus).jobs.get(id) ?? fail(404, 'NOT_FOUND', '任务不存在或已过期。')
      // Both must hold: the version the caller saw is still current and the job is dead. A second
      // click on the same retry fails here once the first has changed either of them.
      if (job.version !== expectedVersion || job.status !== 'dead') {
        fail(409, 'VERSION_CONFLICT', '任务状态已经变化，请核对后再试。')
      }
      // Checked before the restart, so a refused reason leaves the job untouched.
      checkReason(reason)
      restartJob(campus, job, reason)
      return { id }
    },
    { roles: ['superadmin'] },
  ),
}
