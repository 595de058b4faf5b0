/*
 * Keeps the exercise sessions and the records made from them, and works out what the students are
 * shown: time run, progress and open supplements. No timer runs here; durations are computed from
 * stored instants whenever somebody asks, and a session past its longest time is closed on the
 * next lookup. A session should therefore be fetched through `ownSession` or `openSessionOf`
 * before it is answered or changed. Records point to their session, and count for limits and
 * progress by enrolment and review.
 */
import type {
  ExerciseRecord,
  ExerciseSession,
  ProofTodo,
  StudentProgressProjection,
} from '../../contracts/sports'
import { beijingDay } from '../core/clock'
import { fail } from '../core/refusal'
import { type CreditedBefore, longestMinutes, weekOf } from './credit'
import { type Enrollment, enrollmentsOf, schoolOf } from './school'
import type { Sports, SportsUser } from './sports'

/**
 * Two hours; a pause of exactly that length can still be resumed.
 */
const longestPause = 2 * 3_600_000

/**
 * The status and the three nullable instants belong together: `runningSince` is set only in
 * progress, `pausedAt` only when paused, `endedAt` only when completed or cancelled. `moveSession`
 * keeps them so; whoever builds a session by hand has to do it too.
 */
export interface StoredSession {
  id: string
  /**
   * Goes up by one with each move, and has to be named by whoever wants to change the session.
   */
  version: number
  userId: string
  enrollmentId: string
  status: ExerciseSession['status']
  startedAt: number
  /** By the rules of the class as they were at the start. */
  maximumMs: number
  /**
   * Time collected up to the last move; the stretch now running is not in it.
   */
  activeMs: number
  /** Since when it runs; null while it doesn't. */
  runningSince: number | null
  pausedAt: number | null
  endedAt: number | null
  origin: 'LIVE' | 'HISTORICAL'
}

/**
 * What is added here is for the server alone, and `recordAnswer` takes it out again.
 */
export interface StoredRecord extends ExerciseRecord {
  userId: string
  materials: { mediaId: string; materialVersion: number }[]
  supplementEndsAt: string | null
}

const exerciseOf = (sports: Sports) =>
  sports.own('exercise', () => ({
    sessions: new Map<string, StoredSession>(),
    records: new Map<string, StoredRecord>(),
  }))

export const sessionsOf = (sports: Sports) => exerciseOf(sports).sessions
export const recordsOf = (sports: Sports) => exerciseOf(sports).records

// Sessions run on the server's clock

export function newSession(
  sports: Sports,
  userId: string,
  enrollmentId: string,
  session: Pick<StoredSession, 'startedAt'> & Partial<StoredSession>,
): StoredSession {
  const { enrollments, sections } = schoolOf(sports)
  // The enrolment and its section must exist; an unknown id throws here, before anything is
  // stored.
  const { rules } = sections.get(enrollments.get(enrollmentId)!.classSectionId)!
  // The given fields come last and win over the defaults. A session made in another status than
  // `IN_PROGRESS` must also bring `runningSince: null`, or it would go on counting.
  const made: StoredSession = {
    id: sports.newId(),
    version: 1,
    userId,
    enrollmentId,
    status: 'IN_PROGRESS',
    maximumMs: longestMinutes(rules) * 60_000,
    activeMs: 0,
    runningSince: session.startedAt,
    pausedAt: null,
    endedAt: null,
    origin: 'LIVE',
    ...session,
  }
  sessionsOf(sports).set(made.id, made)
  return made
}

/**
 * Adds the running stretch and caps the sum: 25 minutes collected and 40 running make 60, not 65,
 * when 60 is the maximum. A paused or ended session just has what it collected.
 */
const activeMsOf = ({ activeMs, runningSince, maximumMs }: StoredSession, now: number) =>
  runningSince === null ? activeMs : Math.min(activeMs + now - runningSince, maximumMs)

/**
 * Only reads: a session that has run over would still be answered as in progress, with its time
 * capped. A cancelled one has an `endedAt` but no `completedAt`.
 */
export function sessionAnswer(sports: Sports, session: StoredSession): ExerciseSession {
  const endedAt = session.endedAt === null ? null : new Date(session.endedAt).toISOString()
  return {
    id: session.id,
    enrollmentId: session.enrollmentId,
    status: session.status,
    version: session.version,
    actualDurationSeconds: Math.floor(activeMsOf(session, sports.clock.now()) / 1000),
    startedAt: new Date(session.startedAt).toISOString(),
    endedAt,
    completedAt: session.status === 'COMPLETED' ? endedAt : null,
    maximumDurationSeconds: session.maximumMs / 1000,
  }
}

/** The running or paused session; one that reached its longest time has ended by itself. */
export function openSessionOf(sports: Sports, user: SportsUser): StoredSession | null {
  for (const session of sessionsOf(sports).values()) {
    if (session.userId !== user.id) continue
    // What the present stretch may still take. With 25 of 60 minutes collected and running since
    // 10:00, 35 are left and the session ends at 10:35, even if nobody asks before noon.
    const left = session.maximumMs - session.activeMs
    if (session.runningSince !== null && sports.clock.now() - session.runningSince >= left) {
      // Ends it at the moment the time was up, not now. The version rises as well, so a change
      // that still names the old one is refused.
      moveSession(session, 'COMPLETED', session.runningSince + left)
    }
    // A session just completed above fails this test and the search goes on. The first open one is
    // returned without looking further, which counts on a student having no more than one.
    if (session.status === 'IN_PROGRESS' || session.status === 'PAUSED') return session
  }
  return null
}

export function ownSession(sports: Sports, user: SportsUser, id: string): StoredSession {
  // Called for its effect: it completes a session that has run over, so that the one read next is
  // up to date.
  openSessionOf(sports, user)
  const session = sessionsOf(sports).get(id)
  // Somebody else's session gets the same answer as an unknown one, which doesn't reveal that it
  // exists.
  return session?.userId === user.id ? session : fail(404, 'SESSION_NOT_FOUND', 'The session is unknown.')
}

/**
 * Read as target first, then the statuses it may be reached from. Completed and cancelled are in
 * none of the lists, so they are final, and no status can follow itself.
 */
const allowedFrom: Record<StoredSession['status'], StoredSession['status'][]> = {
  PAUSED: ['IN_PROGRESS'],
  IN_PROGRESS: ['PAUSED'],
  COMPLETED: ['IN_PROGRESS', 'PAUSED'],
  CANCELLED: ['IN_PROGRESS', 'PAUSED'],
}

export function changeSession(
  sports: Sports,
  session: StoredSession,
  status: StoredSession['status'],
  expectedVersion: number,
) {
  // All the checks come before `moveSession`, so a refused change leaves the session as it was.
  if (expectedVersion !== session.version) {
    fail(409, 'CONFLICT_VERSION_MISMATCH', 'The session has changed.', { actualVersion: session.version })
  }
  if (!allowedFrom[status].includes(session.status)) {
    fail(409, 'SESSION_TRANSITION_NOT_ALLOWED', 'The session does not allow this.', {
      currentState: session.status,
    })
  }
  const now = sports.clock.now()
  // Only resuming is refused after a long pause; the session stays paused and can still be
  // completed or cancelled.
  if (status === 'IN_PROGRESS' && session.pausedAt !== null && now - session.pausedAt > longestPause) {
    fail(409, 'SESSION_RESUME_WINDOW_EXPIRED', 'The pause was too long.')
  }
  moveSession(session, status, now)
}

function moveSession(session: StoredSession, status: StoredSession['status'], now: number) {
  // Has to come first, because it reads the old `runningSince` that the next line overwrites. The
  // other way round, the stretch just run would be lost.
  session.activeMs = activeMsOf(session, now)
  session.runningSince = status === 'IN_PROGRESS' ? now : null
  session.pausedAt = status === 'PAUSED' ? now : null
  session.endedAt = status === 'COMPLETED' || status === 'CANCELLED' ? now : null
  session.status = status
  session.version += 1
}

// Records

export function recordAnswer({
  userId: _user,
  materials: _materials,
  supplementEndsAt: _end,
  ...record
}: StoredRecord): ExerciseRecord {
  // Everything not picked out above is passed on, so a new field meant for the server alone has to
  // be named there too.
  return record
}

export function ownRecord(sports: Sports, user: SportsUser, id: string): StoredRecord {
  const record = recordsOf(sports).get(id)
  return record?.userId === user.id
    ? record
    : fail(404, 'EXERCISE_RECORD_NOT_FOUND', 'The record is unknown.')
}

/** Newest business day first. */
export const recordListOf = (sports: Sports, user: SportsUser) =>
  [...recordsOf(sports).values()]
    .filter(({ userId }) => userId === user.id)
    .sort(
      (a, b) =>
        b.businessDate.localeCompare(a.businessDate) ||
        (b.submittedAt ?? '').localeCompare(a.submittedAt ?? ''),
    )

export const recordOfSession = (sports: Sports, id: string) =>
  [...recordsOf(sports).values()].find(({ sessionId }) => sessionId === id)

/** Exercises are credited to a student whose address and details are known to be right. */
export function checkMayExercise({ emailVerified, status, profile }: SportsUser) {
  // The address is checked before the profile, so somebody with both troubles hears of the address
  // first.
  if (!emailVerified || status !== 'ACTIVE') {
    fail(403, 'USER_STATUS_NOT_ACTIVE', 'An address has to be bound first.')
  }
  if (profile.profileQualityStatus !== 'COMPLETE') {
    fail(422, 'USER_PROFILE_INVALID', 'The details have to be put right first.')
  }
}

export const hasOpenReview = (sports: Sports, user: SportsUser) =>
  recordListOf(sports, user).some(({ status }) => status === 'SUBMITTED')

export function creditedBefore(
  sports: Sports,
  record: Pick<StoredRecord, 'enrollmentId' | 'businessDate'> & { id?: string },
): CreditedBefore {
  // Leaves out the record itself, drafts, invalid ones and those credited with nothing; one still
  // awaiting review takes up room. A record made in a full week earned zero seconds and so doesn't
  // fill its day either. Each enrolment is counted by itself.
  const counted = [...recordsOf(sports).values()].filter(
    (one) =>
      one.id !== record.id &&
      one.enrollmentId === record.enrollmentId &&
      one.status !== 'DRAFT' &&
      one.currentReview?.result !== 'INVALID' &&
      (one.creditedDurationSeconds ?? 0) > 0,
  )
  // Two days share a week when they have the same Monday: 2026-11-15 and 2026-11-16 don't.
  const week = weekOf(record.businessDate)
  return {
    today: counted.filter(({ businessDate }) => businessDate === record.businessDate).length,
    thisWeek: counted.filter(({ businessDate }) => weekOf(businessDate) === week).length,
  }
}

/** Nobody should run, photograph and upload what can't be counted. */
export function checkDayHasRoom(sports: Sports, enrollment: Enrollment, startedAt: number) {
  const { rules } = schoolOf(sports).sections.get(enrollment.classSectionId)!
  // The Beijing day of the start counts: 17:00 UTC on the 12th is already the 13th. Without an id,
  // no record is left out of the count.
  const day = { enrollmentId: enrollment.id, businessDate: beijingDay(startedAt) }
  // Only a full day is refused here; in a full week the exercise may begin, though `creditOf`
  // gives it no seconds.
  if (creditedBefore(sports, day).today >= rules.daily_limit) {
    fail(409, 'EXERCISE_RECORD_DAILY_LIMIT_REACHED', 'The day is full.')
  }
}

/** Progress is the sum of what reviews found valid. */
export function progressOf(sports: Sports, user: SportsUser): StudentProgressProjection[] {
  const { sections } = schoolOf(sports)
  const valid = recordListOf(sports, user).filter(({ currentReview }) => currentReview?.result === 'VALID')
  return enrollmentsOf(sports, user)
    .filter(({ status }) => status === 'ACTIVE')
    .map((enrollment) => {
      const { id, semesterId, target } = sections.get(enrollment.classSectionId)!
      const sum = (creditType: ExerciseRecord['creditType']) =>
        valid
          .filter((record) => record.enrollmentId === enrollment.id && record.creditType === creditType)
          .reduce((total, { creditedDurationSeconds }) => total + (creditedDurationSeconds ?? 0), 0)
      const part = (seconds: number, targetSeconds: number | null) => ({
        effectiveSeconds: seconds,
        validExerciseSeconds: seconds,
        targetSeconds,
      })
      const course = sum('COURSE_RELATED')
      const general = sum('GENERAL')
      // All three targets must be met, and a missing one counts as zero. With targets of 600, 600
      // and 1,200 minutes, 700 for the course and 500 in general reach the total but not the
      // general part.
      const reached =
        course >= (target.courseTargetSeconds ?? 0) &&
        general >= (target.generalTargetSeconds ?? 0) &&
        course + general >= (target.totalTargetSeconds ?? 0)
      return {
        enrollmentId: enrollment.id,
        classSectionId: id,
        semesterId,
        status: reached ? 'COMPLETED' : 'IN_PROGRESS',
        courseRelated: part(course, target.courseTargetSeconds),
        general: part(general, target.generalTargetSeconds),
      }
    })
}

// Supplements: the time left stands still during maintenance

export function supplementOf(sports: Sports, record: StoredRecord) {
  if (record.workflowStage !== 'AWAITING_SUPPLEMENT' || !record.supplementEndsAt) return null
  const { mode, updatedAt } = sports.systemMode
  const paused = mode === 'MAINTENANCE'
  // During maintenance time is read as the moment the mode last changed. With a deadline at 12:00
  // and maintenance since 11:00, an hour is left however late it is.
  const now = paused ? Date.parse(updatedAt) : sports.clock.now()
  // Rounded down and never negative, so less than a full second left is already over.
  const remainingSeconds = Math.max(0, Math.floor((Date.parse(record.supplementEndsAt) - now) / 1000))
  const expired = remainingSeconds === 0
  // What had run out before the maintenance is shown as expired, not as paused.
  return { paused: paused && !expired, expired, remainingSeconds }
}

/** Gives back the time that the maintenance now ending took. */
export function prolongSupplements(sports: Sports) {
  // Must run while `systemMode` still describes the maintenance; once `updatedAt` is renewed, the
  // length of the pause is lost.
  const pausedFor = sports.clock.now() - Date.parse(sports.systemMode.updatedAt)
  for (const record of recordsOf(sports).values()) {
    if (!record.supplementEndsAt) continue
    // Maintenance from 11:00 to 13:00 moves a deadline of 12:00 to 14:00. One that had passed at
    // 10:30 moves to 12:30 and is still over.
    record.supplementEndsAt = new Date(Date.parse(record.supplementEndsAt) + pausedFor).toISOString()
  }
}

export function todoOf(sports: Sports, record: StoredRecord): ProofTodo | null {
  const supplement = supplementOf(sports, record)
  if (!supplement) return null
  const { sections, courses } = schoolOf(sports)
  const session = sessionsOf(sports).get(record.sessionId)
  // The start falls back to the submission when the session is gone, and to 1970 when there is
  // neither. The spread at the end adds the time left and whether it stands still.
  return {
    recordId: record.id,
    classSectionId: record.classSectionId,
    courseName: courses.get(sections.get(record.classSectionId)?.courseId ?? '')?.courseName ?? '',
    sportType: record.sportType ?? 'OTHER',
    sportName: record.sportName,
    startedAt: new Date(session?.startedAt ?? record.submittedAt ?? 0).toISOString(),
    actualDurationSeconds: record.actualDurationSeconds ?? 0,
    reasonCode: record.currentReview?.reasonCode,
    studentVisibleReason: null,
    publicComment: record.currentReview?.publicComment,
    deadlineAt: record.supplementEndsAt,
    ...supplement,
  }
}

/**
 * The day of the start, so a run past midnight belongs to the day on which it began.
 */
export const businessDayOf = (session: StoredSession) => beijingDay(session.startedAt)
