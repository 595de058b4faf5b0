import { z } from 'zod'
import type { EvidenceContext, ProofTodo, RecordWorkflow } from '../../../contracts/sports'
import { fail } from '../../core/refusal'
import { creditOf } from '../credit'
import {
  businessDayOf,
  checkMayExercise,
  creditedBefore,
  ownRecord,
  ownSession,
  progressOf,
  recordAnswer,
  recordListOf,
  recordOfSession,
  recordsOf,
  type StoredRecord,
  sessionAnswer,
  sessionsOf,
  supplementOf,
  todoOf,
} from '../exercise'
import { checkEvidence, checkEvidenceCount, mediaOf, statusOf } from '../media'
import { change, listQuery, type OperationsModule, page, route } from '../operations'
import { ownEnrollment, schoolOf } from '../school'

const expectedVersion = z.number().int()

export const routes: OperationsModule['routes'] = {
  'GET /exercise-records': route({
    query: listQuery.extend({
      sort: z.literal('-businessDate').optional(),
      enrollmentId: z.string().optional(),
    }),
    // Without an enrollmentId the filter lets the whole list of the user through; with one it
    // keeps the records of that enrolment.
    run: ({ sports, user, query }) =>
      page(
        recordListOf(sports, user)
          .filter(({ enrollmentId }) => !query.enrollmentId || enrollmentId === query.enrollmentId)
          .map(recordAnswer),
        query,
      ),
  }),

  'POST /exercise-records': route({
    body: z.object({
      sessionId: z.string(),
      creditType: z.enum(['COURSE_RELATED', 'GENERAL']),
      sportType: z.string(),
      sportName: z.string().max(50).nullable(),
      description: z.string().max(500),
      clientRequestId: z.string(),
    }),
    // clientRequestId is taken out here so that the spread below does not carry it into the stored
    // record.
    run({ sports, user, body: { clientRequestId: _, ...details } }) {
      const session = ownSession(sports, user, details.sessionId)
      if (session.status !== 'COMPLETED') fail(409, 'SESSION_NOT_COMPLETED', 'The session still runs.')
      // A session has at most one record, which is why other code can look a record up by its
      // session. A discarded draft is deleted from the store and so no longer stands in the way.
      if (recordOfSession(sports, session.id)) {
        fail(409, 'EXERCISE_RECORD_ALREADY_EXISTS_FOR_SESSION', 'The session has a record.')
      }
      // The client's details come first in the spread, so the fields set here win over them.
      // Class, origin, business day and duration are taken from the session and the enrolment, not
      // from the request. Credit and workflow fields stay null until the draft is submitted.
      const record: StoredRecord = {
        ...details,
        id: sports.newId(),
        version: 1,
        userId: user.id,
        enrollmentId: session.enrollmentId,
        classSectionId: ownEnrollment(sports, user, session.enrollmentId).classSectionId,
        status: 'DRAFT',
        recordOrigin: session.origin,
        businessDate: businessDayOf(session),
        submittedAt: null,
        actualDurationSeconds: sessionAnswer(sports, session).actualDurationSeconds,
        creditedDurationSeconds: null,
        eligibleMinutes: null,
        creditReason: null,
        currentReview: null,
        workflowStage: null,
        workflowVersion: null,
        materialVersion: null,
        materials: [],
        supplementEndsAt: null,
      }
      recordsOf(sports).set(record.id, record)
      return recordAnswer(record)
    },
  }),

  'PATCH /exercise-records/:id': route({
    body: z.object({ description: z.string().max(500), expectedVersion }),
    run({ sports, user, params, body }) {
      const record = draftOf(ownRecord(sports, user, params.id!))
      // Only the description can be edited; the sport, the credit type and the session stay as
      // they were at creation.
      return recordAnswer(change(record, { description: body.description }, body.expectedVersion))
    },
  }),

  'POST /exercise-records/:id/submit': route({
    body: z.object({
      mediaIds: z.array(z.string()),
      expectedVersion,
      swimDelayReason: z.string().optional(),
    }),
    run({ sports, user, params, body }) {
      // The draft check comes first, so a second submission is refused as a duplicate before
      // evidence or credit is looked at.
      const record = draftOf(ownRecord(sports, user, params.id!))
      checkMayExercise(user)
      if (body.mediaIds.length === 0) fail(422, 'MEDIA_EVIDENCE_REQUIRED', 'Evidence is needed.')
      checkEvidenceCount(sports, user, body.mediaIds)
      // Files count as evidence only when they are bound to the session of this record, so a file
      // of another session cannot be handed in here.
      checkEvidence(sports, user, body.mediaIds, ({ boundTo }) => boundTo === record.sessionId)
      const { rules } = schoolOf(sports).sections.get(record.classSectionId)!
      // Credit depends on the duration, the rules of the class and what was credited before this
      // record. A missing duration counts as 0 seconds.
      const credit = creditOf(record.actualDurationSeconds ?? 0, rules, creditedBefore(sports, record))
      // Both refusals come before the change below, so a record that earns no credit remains a
      // draft and can still be edited or discarded.
      if (credit.outcome === 'tooShort') {
        return fail(422, 'EXERCISE_RECORD_DURATION_NOT_CREDITABLE', 'The exercise is too short.')
      }
      if (credit.outcome === 'dailyLimit') {
        return fail(409, 'EXERCISE_RECORD_DAILY_LIMIT_REACHED', 'The day is full.')
      }
      // Status, credit and workflow are set in one change under the client's expected version.
      // Both workflow counters start at 1, and the first materials carry materialVersion 1, which
      // tells them from files added later.
      const submitted = change(
        record,
        {
          status: 'SUBMITTED',
          submittedAt: sports.clock.iso(),
          creditedDurationSeconds: credit.seconds,
          eligibleMinutes: credit.eligibleMinutes,
          creditReason: credit.reason,
          workflowStage: 'PENDING_TEACHER',
          workflowVersion: 1,
          materialVersion: 1,
          materials: body.mediaIds.map((mediaId) => ({ mediaId, materialVersion: 1 })),
        },
        body.expectedVersion,
      )
      return recordAnswer(submitted)
    },
  }),

  'POST /exercise-records/:id/discard': route({
    body: z.object({ expectedVersion, reason: z.string() }),
    run({ sports, user, params, body }) {
      const record = draftOf(ownRecord(sports, user, params.id!))
      // The change is empty on purpose: it puts the expected version to the same check as an edit.
      // It has to come before the deletion, since a refusal afterwards would be too late to keep
      // the draft.
      change(record, {}, body.expectedVersion)
      recordsOf(sports).delete(record.id)
    },
  }),

  'GET /exercise-records/:id/workflow': route({
    run({ sports, user, params }): RecordWorkflow {
      const record = ownRecord(sports, user, params.id!)
      const supplement = supplementOf(sports, record)
      // A stored workflow stage wins. Without one, a record in status REVIEWED reads as DONE and
      // everything else as DRAFT; the version then reads as 1.
      return {
        stage: record.workflowStage ?? (record.status === 'REVIEWED' ? 'DONE' : 'DRAFT'),
        supplement: supplement && { paused: supplement.paused, expired: supplement.expired },
        materials: record.materials,
        version: record.workflowVersion ?? 1,
      }
    },
  }),

  'GET /exercise-records/:id/evidence-context': route({
    run({ sports, user, params }): EvidenceContext {
      const { sessionId, materials, status } = ownRecord(sports, user, params.id!)
      const session = sessionsOf(sports).get(sessionId)!
      // Files bound to the session that are AVAILABLE by now; those in another state are left out.
      const bound = [...mediaOf(sports).all.values()].filter(
        (media) => media.boundTo === sessionId && statusOf(media) === 'AVAILABLE',
      )
      // A draft has no materials yet, so it shows what is bound to its session. After submission
      // the list is what was handed in, and files bound since then do not appear. A session
      // without an end gives its start for both times.
      return {
        sessionId,
        mediaIds: status === 'DRAFT' ? bound.map(({ id }) => id) : materials.map(({ mediaId }) => mediaId),
        startedAt: new Date(session.startedAt).toISOString(),
        endedAt: new Date(session.endedAt ?? session.startedAt).toISOString(),
      }
    },
  }),

  'POST /exercise-records/:id/supplements': route({
    body: z.object({ mediaIds: z.array(z.string()).min(1), expectedVersion }),
    run({ sports, user, params, body }) {
      const record = ownRecord(sports, user, params.id!)
      const supplement = supplementOf(sports, record)
      if (!supplement) fail(409, 'PROOF_ALREADY_SUBMITTED', 'Nothing is awaited.')
      if (supplement.expired) fail(409, 'PROOF_WINDOW_CLOSED', 'The time is over.')
      // The client's expectedVersion is held against workflowVersion here, not against
      // record.version as in the draft routes. A record without a workflow version counts as 1.
      const version = record.workflowVersion ?? 1
      if (version !== body.expectedVersion) {
        fail(409, 'CONFLICT_VERSION_MISMATCH', 'The record has changed.', { actualVersion: version })
      }
      // Files already among the materials are dropped. With a and b handed in, sending b and c
      // adds c; sending b alone leaves nothing and is refused.
      const added = body.mediaIds.filter((id) => !record.materials.some(({ mediaId }) => mediaId === id))
      if (added.length === 0) fail(422, 'MEDIA_EVIDENCE_REQUIRED', 'Something new is needed.')
      checkEvidenceCount(sports, user, added)
      checkEvidence(sports, user, added, ({ boundTo }) => boundTo === record.sessionId)
      // The files of one supplement share the next number: after a first submission at 1 the new
      // files carry 2, while the earlier ones keep 1.
      const materialVersion = (record.materialVersion ?? 1) + 1
      // The version was compared above, so the record's own current version is passed and cannot
      // conflict. The change puts the record back before the teacher and clears the supplement
      // deadline.
      change(
        record,
        {
          workflowStage: 'PENDING_TEACHER',
          workflowVersion: version + 1,
          materialVersion,
          supplementEndsAt: null,
          materials: [...record.materials, ...added.map((mediaId) => ({ mediaId, materialVersion }))],
        },
        record.version,
      )
    },
  }),

  'GET /student-progress': route({
    query: listQuery,
    // Progress rows are keyed by enrolment, so the enrolment's id serves as the row id given to
    // page.
    run: ({ sports, user, query }) =>
      page(
        progressOf(sports, user).map((row) => ({ id: row.enrollmentId, ...row })),
        query,
      ),
  }),

  'GET /student/proof-todos': route({
    query: listQuery,
    always: true,
    run({ sports, user, query }) {
      const todos = recordListOf(sports, user)
        .map((record) => todoOf(sports, record))
        .filter((todo): todo is ProofTodo => todo !== null)
      const { items, nextCursor } = page(
        todos.map((todo) => ({ id: todo.recordId, ...todo })),
        query,
      )
      return { items, nextCursor }
    },
  }),
}

/**
 * Lets a draft through and ends the request for a record in another status. It returns the same
 * object it was given, not a copy, so callers go on working with the stored record.
 */
function draftOf(record: StoredRecord): StoredRecord {
  if (record.status !== 'DRAFT') fail(409, 'EXERCISE_RECORD_DUPLICATE_SUBMISSION', 'It was submitted before.')
  return record
}
