/*
 * Answers read requests about the semester, enrolments, class sections, courses and teachers out
 * of the school state. Lists start from the user's enrolments and leave through page, while a
 * single enrolment or section is looked up together with the user by ownEnrollment or ownSection.
 * Semester, course and teacher lookups take no user and end in a 404 when nothing is there. The
 * handlers store nothing.
 */
import type { HistorySettings, RosterStatusProjection } from '../../../contracts/sports'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import { listQuery, type OperationsModule, page, route } from '../operations'
import { enrollmentsOf, ownEnrollment, ownSection, schoolOf } from '../school'

export const routes: OperationsModule['routes'] = {
  'GET /semesters/current': route({
    run: ({ sports }) =>
      schoolOf(sports).semester ?? fail(404, 'RESOURCE_NOT_FOUND', 'No semester is running.'),
  }),
  'GET /enrollments': route({
    query: listQuery,
    run: ({ sports, user, query }) =>
      page(
        enrollmentsOf(sports, user).map(({ id, classSectionId, status, version }) => ({
          id,
          classSectionId,
          status,
          version,
        })),
        query,
      ),
  }),
  'GET /enrollments/:id/roster-status': route({
    run({ sports, user, params }): RosterStatusProjection {
      // A null roster means no roster status yet: available is then false, and rosterVersion and
      // status are both null. Registration counts as complete for MATCHED alone.
      const { id, classSectionId, roster } = ownEnrollment(sports, user, params.id!)
      return {
        enrollmentId: id,
        classSectionId,
        generatedAt: sports.clock.iso(),
        available: roster !== null,
        rosterVersion: roster && 3,
        status: roster,
        registrationComplete: roster === 'MATCHED',
      }
    },
  }),
  'GET /class-sections': route({
    query: listQuery,
    run({ sports, user, query }) {
      const { sections } = schoolOf(sports)
      // Sections are reached through the enrolments, so a class the user is not enrolled in cannot
      // appear. The lookup relies on the section of an enrolment being present.
      const joined = enrollmentsOf(sports, user).map(({ classSectionId }) => sections.get(classSectionId)!)
      // target, rules and history are taken out of the list rows; the three routes below give them
      // one section at a time.
      return page(
        joined.map(({ target: _target, rules: _rules, history: _history, ...section }) => section),
        query,
      )
    },
  }),
  'GET /class-sections/:id/progress-target': route({
    run: ({ sports, user, params }) => ownSection(sports, user, params.id!).target,
  }),
  'GET /class-sections/:id/v81-rules': route({
    run: ({ sports, user, params }) => ownSection(sports, user, params.id!).rules,
  }),
  'GET /class-sections/:id/history-settings': route({
    run({ sports, user, params }): HistorySettings {
      const { history, checkInStartDate } = ownSection(sports, user, params.id!)
      const now = sports.clock.now()
      // The earliest day is the later of the class's start and today less daysBack. With today
      // 2025-03-20 and daysBack 7 the reach is 2025-03-13; a start on 2025-03-17 replaces it, a
      // start on 2025-03-01 or none does not.
      const earliest = beijingDay(now, -history.daysBack)
      return {
        enabled: history.enabled,
        today: beijingDay(now),
        earliestDate: checkInStartDate && checkInStartDate > earliest ? checkInStartDate : earliest,
        latestDate: beijingDay(now),
        maximumMinutes: history.maximumMinutes,
      }
    },
  }),
  'GET /courses/:id': route({
    run: ({ sports, params }) =>
      schoolOf(sports).courses.get(params.id!) ?? fail(404, 'RESOURCE_NOT_FOUND', 'The course is unknown.'),
  }),
  'GET /teachers/:id': route({
    run: ({ sports, params }) =>
      schoolOf(sports).teachers.get(params.id!) ?? fail(404, 'RESOURCE_NOT_FOUND', 'The teacher is unknown.'),
  }),
  'GET /student/enrollments/:id/physical-result': route({
    run: ({ sports, user, params }) => ownEnrollment(sports, user, params.id!).physicalResult,
  }),
}
