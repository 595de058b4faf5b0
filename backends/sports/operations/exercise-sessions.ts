/*
 * Starts exercise sessions, moves them through pause, resume, finish and cancel, and enters past
 * ones. A live start must pass a chain of checks on the user, the enrolment, the open session, the
 * progress, the class hours and the room left in the day. Status moves go through changeSession
 * with the version the client expects. A historical entry skips the running phase and is stored as
 * completed, after checks on its reach, length and overlap. The session routes answer through
 * sessionAnswer.
 */
import { z } from 'zod'
import { beijingDay } from '../../core/clock'
import { fail } from '../../core/refusal'
import {
  changeSession,
  checkDayHasRoom,
  checkMayExercise,
  newSession,
  openSessionOf,
  ownSession,
  progressOf,
  recordListOf,
  type StoredSession,
  sessionAnswer,
  sessionsOf,
} from '../exercise'
import { type OperationsModule, type Route, route } from '../operations'
import { ownEnrollment, type Section, schoolOf } from '../school'

const step = z.object({ expectedVersion: z.number().int(), clientObservedAt: z.iso.datetime() })

/**
 * Builds the route for a plain status move; pause, resume and finish differ only in the status
 * passed. Whether a move is allowed from the present status is not decided here but left to
 * changeSession. Cancelling has its own route because its body carries a reason instead of a
 * client time.
 */
const move = (status: StoredSession['status']): Route =>
  route({
    body: step,
    run({ sports, user, params, body }) {
      const session = ownSession(sports, user, params.id!)
      changeSession(sports, session, status, body.expectedVersion)
      return sessionAnswer(sports, session)
    },
  })

export const routes: OperationsModule['routes'] = {
  'GET /exercise-sessions/active': route({
    run({ sports, user }) {
      const session = openSessionOf(sports, user)
      return session ? sessionAnswer(sports, session) : fail(404, 'SESSION_NOT_FOUND', 'Nothing is running.')
    },
  }),
  'GET /exercise-sessions/:id': route({
    run: ({ sports, user, params }) => sessionAnswer(sports, ownSession(sports, user, params.id!)),
  }),

  'POST /exercise-sessions': route({
    body: z.object({ enrollmentId: z.string(), clientObservedAt: z.iso.datetime() }),
    run({ sports, user, body }) {
      checkMayExercise(user)
      const enrollment = ownEnrollment(sports, user, body.enrollmentId)
      if (enrollment.status !== 'ACTIVE') fail(409, 'ENROLLMENT_NOT_ACTIVE', 'The enrolment has ended.')
      // A user has one open session at a time, across enrolments. The refusal carries the status
      // and start of the one that is open.
      const open = openSessionOf(sports, user)
      if (open) {
        fail(409, 'SESSION_ALREADY_ACTIVE', 'Another session runs.', {
          status: open.status,
          startedAt: new Date(open.startedAt).toISOString(),
        })
      }
      // An enrolment whose target is met takes no further live session. If there is no progress
      // row for it, the start goes on.
      const progress = progressOf(sports, user).find(({ enrollmentId }) => enrollmentId === enrollment.id)
      if (progress?.status === 'COMPLETED') fail(409, 'SESSION_ALREADY_COMPLETED', 'The target is met.')
      // One reading of the server's clock serves the class hours, the day's room and the stored
      // start, so they cannot fall on different days. The client's observed time does not enter
      // into it.
      const now = sports.clock.now()
      if (!isOpen(schoolOf(sports).sections.get(enrollment.classSectionId)!, now)) {
        fail(409, 'SESSION_OUTSIDE_TIME_WINDOW', 'The class is closed now.')
      }
      checkDayHasRoom(sports, enrollment, now)
      const session = newSession(sports, user.id, enrollment.id, { startedAt: now })
      return sessionAnswer(sports, session)
    },
  }),

  'POST /exercise-sessions/:id/pause': move('PAUSED'),
  'POST /exercise-sessions/:id/resume': move('IN_PROGRESS'),
  'POST /exercise-sessions/:id/finish': move('COMPLETED'),
  'POST /exercise-sessions/:id/cancel': route({
    body: z.object({ expectedVersion: z.number().int(), reason: z.string() }),
    run({ sports, user, params, body }) {
      const session = ownSession(sports, user, params.id!)
      changeSession(sports, session, 'CANCELLED', body.expectedVersion)
      return sessionAnswer(sports, session)
    },
  }),

  'POST /enrollments/:id/historical-sessions': route({
    body: z.object({
      startedAt: z.string().regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:00\+08:00$/),
      durationSeconds: z.number().int().min(60),
    }),
    run({ sports, user, params, body }) {
      checkMayExercise(user)
      const enrollment = ownEnrollment(sports, user, params.id!)
      const { history } = schoolOf(sports).sections.get(enrollment.classSectionId)!
      // The pattern admits whole minutes at offset +08:00 only, and the parsed value is in
      // milliseconds. An entry at 2025-03-10T18:00:00+08:00 with 1800 seconds ends at 18:30.
      const startedAt = Date.parse(body.startedAt)
      const endedAt = startedAt + body.durationSeconds * 1000
      const now = sports.clock.now()
      if (!history.enabled) fail(409, 'COURSE_CHECKIN_WINDOW_CLOSED', 'Past entries are not open.')
      // The limit is by calendar day, not by hours: with daysBack 7 on 20 March, the whole of 13
      // March is still within reach. The exercise must also have ended by now.
      if (beijingDay(startedAt) < beijingDay(now, -history.daysBack) || endedAt > now) {
        fail(422, 'SESSION_OUTSIDE_TIME_WINDOW', 'The day is out of reach.')
      }
      // Without a configured maximum, 60 minutes apply: 3600 seconds pass and 3601 do not.
      if (body.durationSeconds > (history.maximumMinutes ?? 60) * 60) {
        fail(422, 'VALIDATION_DURATION_INVALID', 'The exercise is too long.')
      }
      // Only completed sessions that have a record block the time, so an entry whose draft was
      // discarded can be made again. Touching ends do not overlap: after 18:00 to 18:30, a start
      // at 18:30 is accepted.
      const overlaps = [...sessionsOf(sports).values()].some(
        (one) =>
          one.userId === user.id &&
          one.status === 'COMPLETED' &&
          one.startedAt < endedAt &&
          startedAt < one.endedAt! &&
          recordListOf(sports, user).some(({ sessionId }) => sessionId === one.id),
      )
      if (overlaps) fail(409, 'CONFLICT_RESOURCE_ALREADY_EXISTS', 'There is a record of that time.')
      // The room is checked for the day of the exercise, not for today.
      checkDayHasRoom(sports, enrollment, startedAt)
      // Stored as already finished: the whole duration is active time and nothing is running. The
      // HISTORICAL origin passes on to the record made from it.
      const session = newSession(sports, user.id, enrollment.id, {
        startedAt,
        endedAt,
        status: 'COMPLETED',
        activeMs: body.durationSeconds * 1000,
        runningSince: null,
        origin: 'HISTORICAL',
      })
      return sessionAnswer(sports, session)
    },
  }),
}

/** Days and times of day are the campus's; the last minute still counts. */
function isOpen(section: Section, now: number) {
  const day = beijingDay(now)
  // Adding eight hours and reading the result as UTC gives the campus time as HH:MM: 00:30 UTC
  // becomes 08:30. The form is fixed in width, so times compare correctly as text.
  const time = new Date(now + 8 * 3_600_000).toISOString().slice(11, 16)
  // An unset date or time leaves that side open. Times are cut to HH:MM before comparing, so an
  // end of 21:00:00 still admits 21:00:59 and shuts at 21:01. A daily window cannot run past
  // midnight, because both bounds are tested on the same day.
  const { checkInStartDate, checkInEndDate, dailyStartTime, dailyEndTime, excludedDates } = section
  return (
    section.status === 'ACTIVE' &&
    section.checkInWindowMode === 'AVAILABLE' &&
    (!checkInStartDate || day >= checkInStartDate) &&
    (!checkInEndDate || day <= checkInEndDate) &&
    (!dailyStartTime || time >= dailyStartTime.slice(0, 5)) &&
    (!dailyEndTime || time <= dailyEndTime.slice(0, 5)) &&
    !excludedDates.includes(day)
  )
}
