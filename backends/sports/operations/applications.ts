/*
 * Lets students read their certification applications and write their exemption applications. An
 * exemption starts as a draft that may be incomplete, can be edited, and is checked for
 * completeness when it is submitted. Editing and submitting both go through `openApplication`,
 * which settles ownership and status, and then through `change`, which compares the version.
 * Records belong to the student's profile id, not to the user id.
 */
import { z } from 'zod'
import type { ExemptionApplication } from '../../../contracts/sports'
import { fail } from '../../core/refusal'
import { applicationsOf } from '../applications'
import { checkEvidence } from '../media'
import { change, listQuery, type OperationsModule, page, route } from '../operations'
import { ownEnrollment } from '../school'
import type { Sports, SportsUser } from '../sports'

/**
 * Sets upper bounds but no lower ones: an empty reason, no organization and no files are fine for
 * a draft. What is required is decided at submission.
 */
const details = z.object({
  applicationSubtype: z.enum([
    'RUN_800M',
    'RUN_1000M',
    'SCHOOL_TEAM',
    'STUDENT_CLUB',
    'SPECIAL_CIRCUMSTANCE',
  ]),
  organizationName: z.string().max(128).nullable(),
  reason: z.string().max(2000),
  mediaIds: z.array(z.string()).max(3),
})

/** What was never sent is still being written. */
const newestFirst = (a: ExemptionApplication, b: ExemptionApplication) =>
  (b.submittedAt ?? '9').localeCompare(a.submittedAt ?? '9')

export const routes: OperationsModule['routes'] = {
  'GET /activity-certification-applications': route({
    query: listQuery,
    run: ({ sports, user, query }) =>
      page(
        [...applicationsOf(sports).certifications.values()].filter(
          ({ studentId }) => studentId === user.profile.id,
        ),
        query,
      ),
  }),
  'GET /activity-certification-applications/:id/recognition-allocation-revisions': route({
    query: listQuery,
    run({ sports, user, params, query }) {
      const { certifications, revisions } = applicationsOf(sports)
      // An unknown id gives `undefined` here, which differs from the profile id too, so missing
      // and foreign applications get the same 404.
      if (certifications.get(params.id!)?.studentId !== user.profile.id) {
        fail(404, 'RESOURCE_NOT_FOUND', 'The application is unknown.')
      }
      return page(
        revisions.filter(({ applicationId }) => applicationId === params.id),
        query,
      )
    },
  }),

  'GET /exemption-application-details': route({
    query: listQuery,
    // Unsent applications compare as `'9'`, which sorts above a timestamp of a year starting with
    // 2, so they come first. The sort is stable, so after `reverse` those that compare equal stay
    // with the latest made in front. `filter` returns a new array, which keeps the reversal away
    // from the stored order.
    run: ({ sports, user, query }) =>
      page(
        [...applicationsOf(sports).exemptions.values()]
          .filter(({ studentId }) => studentId === user.profile.id)
          .reverse()
          .sort(newestFirst),
        query,
      ),
  }),
  'POST /exemption-applications': route({
    body: details.extend({
      enrollmentId: z.string(),
      applicationType: z.enum(['PHYSICAL_TEST', 'EXERCISE_CHECK_IN']),
    }),
    run({ sports, user, body }) {
      const enrollment = ownEnrollment(sports, user, body.enrollmentId)
      if (enrollment.status !== 'ACTIVE') fail(409, 'ENROLLMENT_NOT_ACTIVE', 'The enrolment has ended.')
      // A file counts for the enrolment it was uploaded for. This holds for drafts too, so one
      // can't be saved with files still in processing.
      checkEvidence(sports, user, body.mediaIds, ({ enrollmentId }) => enrollmentId === enrollment.id)
      // The body is spread first, so the fields set here win over it.
      const application: ExemptionApplication = {
        ...body,
        id: sports.newId(),
        version: 1,
        classSectionId: enrollment.classSectionId,
        studentId: user.profile.id,
        status: 'DRAFT',
        publicComment: null,
        submittedAt: null,
        decidedAt: null,
      }
      applicationsOf(sports).exemptions.set(application.id, application)
      return application
    },
  }),
  'PATCH /exemption-applications/:id': route({
    body: details.extend({ expectedVersion: z.number().int() }),
    run({ sports, user, params, body: { expectedVersion, ...changed } }) {
      const application = openApplication(sports, user, params.id!)
      // The enrolment is taken from the stored application, since an edit can't move it to another
      // one. The evidence is checked before `change`, so a refusal leaves the application
      // untouched.
      checkEvidence(
        sports,
        user,
        changed.mediaIds,
        ({ enrollmentId }) => enrollmentId === application.enrollmentId,
      )
      // The status isn't among the changed fields: an application waiting for a supplement keeps
      // waiting until it is submitted again.
      return change(application, changed, expectedVersion)
    },
  }),
  'POST /exemption-applications/:id/submit': route({
    body: z.object({ expectedVersion: z.number().int() }),
    run({ sports, user, params, body }) {
      const application = openApplication(sports, user, params.id!)
      // Each entry is either `false` or the name of a missing field, and the filter keeps the
      // names. A `STUDENT_CLUB` application with a blank name and no files gives
      // `organizationName` and `mediaIds`; a `RUN_800M` one needs no organization.
      const missing = [
        ['SCHOOL_TEAM', 'STUDENT_CLUB'].includes(application.applicationSubtype) &&
          !application.organizationName?.trim() &&
          'organizationName',
        !application.reason.trim() && 'reason',
        application.mediaIds.length === 0 && 'mediaIds',
      ].filter((field) => field !== false)
      if (missing.length) {
        fail(422, 'VALIDATION_FIELD_REQUIRED', 'Something is missing.', {
          fieldErrors: missing.map((field) => ({ field, code: 'VALIDATION_FIELD_REQUIRED' })),
        })
      }
      // Submitting again after a supplement replaces the earlier time, which moves the application
      // up in the list, and clears the earlier decision time.
      change(
        application,
        { status: 'SUBMITTED', submittedAt: sports.clock.iso(), decidedAt: null },
        body.expectedVersion,
      )
    },
  }),
}

/** The student's own application while it can still be changed. */
function openApplication(sports: Sports, user: SportsUser, id: string): ExemptionApplication {
  const application = applicationsOf(sports).exemptions.get(id)
  if (application?.studentId !== user.profile.id) {
    return fail(404, 'EXEMPTION_APPLICATION_NOT_FOUND', 'The application is unknown.')
  }
  // Once submitted, an application is in neither state, so a second submission or a late edit ends
  // here with 409.
  if (!['DRAFT', 'SUPPLEMENT_REQUIRED'].includes(application.status)) {
    fail(409, 'EXEMPTION_APPLICATION_TRANSITION_NOT_ALLOWED', 'It is decided or under review.')
  }
  return application
}
