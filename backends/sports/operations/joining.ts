/*
 * Leads a student from a course invitation to a signed-in session. The invite is previewed by its
 * token, then exchanged together with identity details for a join capability, and the capability
 * is finally presented with the same token to join. Preview, capability and join are open routes;
 * the member variant needs a signed-in user. The steps are tied together by the token and the
 * capability, not by state kept in this module.
 */
import { z } from 'zod'
import type { CourseInvitationContract, InvitePreview } from '../../../contracts/sports'
import { beijingDay } from '../../core/clock'
import { checkIdentity, identitySchema } from '../identity'
import { findInvite, inviteTimes, issueCapability, join, usableInvite } from '../joining'
import { type OperationsModule, openRoute, route } from '../operations'
import { schoolOf } from '../school'

const profile = identitySchema.extend({ joinEmailProof: z.string().optional() })

export const routes: OperationsModule['routes'] = {
  'GET /course-invites/:token/preview': openRoute({
    run({ sports, params }): InvitePreview {
      const invite = findInvite(sports, params.token!)
      // A closed class still shows its name; any other end is an end.
      if (invite.state !== 'CLOSED') usableInvite(sports, invite.token, { begun: true })
      const { sections, courses, teachers, semester } = schoolOf(sports)
      // The section and its course must exist for the preview. A missing teacher or semester just
      // gives an empty name.
      const section = sections.get(invite.classSectionId)!
      const course = courses.get(section.courseId)!
      return {
        enrollmentOpen: invite.state === 'OPEN',
        courseName: course.courseName,
        courseCode: course.courseCode,
        displayName: section.displayName,
        teacherDisplayName: teachers.get(section.teacherId ?? '')?.fullName ?? '',
        semesterDisplayName: semester?.displayName ?? '',
        classSectionId: section.id,
        expiresAt: inviteTimes(sports, invite).expiresAt,
      }
    },
  }),

  'GET /course-invitations/:code': openRoute({
    bare: true,
    run: ({ sports, params }): CourseInvitationContract =>
      inviteTimes(sports, findInvite(sports, params.code!)),
  }),

  'POST /course-invites/:token/join-capabilities': openRoute({
    body: profile,
    run({ sports, params, body }) {
      // The invite is checked before the identity, so an unusable invite is reported even when the
      // details are wrong too. The identity is judged against the present Beijing day.
      const invite = usableInvite(sports, params.token!, { begun: true })
      checkIdentity(body, beijingDay(sports.clock.now()))
      return issueCapability(sports, invite, body, null)
    },
  }),

  'POST /course-invites/:token/join-capabilities/member': route({
    body: profile,
    run({ sports, params, body, user }) {
      const invite = usableInvite(sports, params.token!, { begun: true })
      checkIdentity(body, beijingDay(sports.clock.now()))
      // The signed-in user goes into the capability here, where the open route above passes null.
      return issueCapability(sports, invite, body, user)
    },
  }),

  'POST /course-invites/:token/join': openRoute({
    run({ sports, grants, params, headers }) {
      // The capability comes from the x-join-capability header, not from the body, and join
      // receives it along with the token of the path. Since join returns the user, the new member
      // is signed in without a further code.
      const user = join(sports, headers['x-join-capability'], params.token!)
      return { authSession: grants.start(user) }
    },
  }),
}
