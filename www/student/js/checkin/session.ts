/*
 * Keeps the device's copy of one exercise and derives from it the elapsed time, the automatic end,
 * an estimated credit and whether a start is allowed now. Starting, pausing and resuming return a
 * value and store nothing, so a caller has to pass the result to saveSession. Time is held as
 * banked milliseconds plus the begin of the running interval; sessionDurationMs adds both and
 * applies the cap. A session reported by the server enters through restoreServerSession, which
 * gives a complete copy or throws.
 */
import type { CheckInTimeWindow } from '../api'
import type { RecordDraftInput } from '../api/resources'
import { tx } from '../i18n'
import { localStore } from '../store'
import { businessToday, shanghaiParts } from '../time/business-time'
import { serverNow } from '../time/server-clock'

export * from '../time/business-time'

/** The bound of a duration without a cap: a numeric limit, not a rule. */
export const SESSION_MAX_MILLIS = Number.MAX_SAFE_INTEGER
export const MAX_EXERCISE_DESCRIPTION_LENGTH = 200
export const OTHER_SPORT_TYPE = 'other'

export interface ExerciseDetails {
  creditType: 'course' | 'general'
  sportType: string
  customSportName: string | null
  description: string
}

/** An exercise that runs, rests or waits for its submission. The server owns its facts; this is the copy on show. */
export interface LiveExercise {
  phase: 'active' | 'paused' | 'finished'
  startedAt: number
  /** Time banked before the current running interval. */
  accumulatedMs: number
  /** Begin of the current running interval; null while not running. */
  lastResumedAt: number | null
  details: ExerciseDetails
  serverId?: string
  serverVersion?: number
  /** Shown before the server agreed; a page that is killed now may have been too late or not. */
  isChanging?: true
  enrollmentId?: string
  maximumDurationSeconds?: number | null
  serverActualDurationSeconds?: number | null
  endedAt?: number
  activeDurationMillis?: number
  recordOrigin?: 'HISTORICAL'
  recordSubmission?: RecordSubmission
  swimDelayReason?: string
}

/** What has been asked of the server for this exercise; it lives until the record is accepted. */
export interface RecordSubmission {
  createKey: string
  submitKey: string
  input?: RecordDraftInput
  submitFingerprint?: string
}

export interface SubmittedExercise {
  phase: 'submitted'
  summary: {
    date: string
    startTime: string
    endTime: string
    duration: string
    creditedHours: number | null
    creditType: string
    sportType: string
    proofCount: number
  }
}

export type ExerciseSessionMirror = LiveExercise | SubmittedExercise

/**
 * The cast checks nothing at run time; isLive and isRunning decide by the phase how a stored value
 * is treated.
 */
export const loadSession = (accountId: string) =>
  localStore.getExerciseSession(accountId) as ExerciseSessionMirror | null

export const saveSession = (accountId: string, session: ExerciseSessionMirror | null) =>
  localStore.setExerciseSession(accountId, session)

export const clearSession = (accountId: string) => localStore.clearExerciseSession(accountId)

/**
 * An ended exercise stays live until it is submitted, which keeps it on the screen and the class
 * switch locked. isRunning leaves that phase out.
 */
export function isLive(session: ExerciseSessionMirror | null): session is LiveExercise {
  return session?.phase === 'active' || session?.phase === 'paused' || session?.phase === 'finished'
}

export function isRunning(session: ExerciseSessionMirror | null): session is LiveExercise {
  return session?.phase === 'active' || session?.phase === 'paused'
}

/** Tells one exercise from another, also before the server knows it. */
export const sessionKey = (session: ExerciseSessionMirror | null) =>
  isLive(session) ? (session.serverId ?? String(session.startedAt)) : ''

/** The exercise has the whole screen while it runs, rests or waits for its submission. */
export const isFocusedCheckin = (
  { tab, subScreen }: { tab: string; subScreen: string | null },
  session: ExerciseSessionMirror | null,
) => tab === 'checkin' && !subScreen && isLive(session)

/**
 * Both times take the same instant, so the first interval counts from zero with nothing banked.
 */
export function startSession(details: ExerciseDetails, now = Date.now()): LiveExercise {
  return { phase: 'active', startedAt: now, accumulatedMs: 0, lastResumedAt: now, details }
}

export function pauseSession<Session extends ExerciseSessionMirror>(
  session: Session,
  now = Date.now(),
): Session {
  // A second pause returns the same object, so no interval is banked twice.
  if (session.phase !== 'active') return session
  // A clock that went back would give a negative interval, which counts as zero. With 60000 banked
  // and a resume at 1000, a pause at 31000 adds 30000 and leaves 90000.
  const ran = session.lastResumedAt === null ? 0 : Math.max(0, now - session.lastResumedAt)
  return { ...session, phase: 'paused', accumulatedMs: session.accumulatedMs + ran, lastResumedAt: null }
}

export function resumeSession<Session extends ExerciseSessionMirror>(
  session: Session,
  now = Date.now(),
): Session {
  // A finished exercise comes back unchanged and can't be set running again. Banked time is kept;
  // just the interval begins anew.
  return session.phase === 'paused' ? { ...session, phase: 'active', lastResumedAt: now } : session
}

interface ServerSession {
  id: string
  enrollmentId: string
  status: string
  version: number
  actualDurationSeconds: number
  maximumDurationSeconds?: number | null
  startedAt: string | null
}

/**
 * Strings, NaN, fractions and null fail the first test, so the comparison sees real integers.
 */
const isCount = (value: unknown, least: number): value is number =>
  Number.isSafeInteger(value) && (value as number) >= least

/** The copy of a session that the server reports as open; anything doubtful is refused whole. */
export function restoreServerSession(
  server: ServerSession | null | undefined,
  details: ExerciseDetails,
  now = Date.now(),
): LiveExercise {
  // An unreadable start gives NaN instead of an exception; the last condition below turns that
  // into a refusal.
  const startedAt = Date.parse(server?.startedAt ?? '')
  // The seconds are tested again after the multiplication, since a safe number of seconds may
  // leave the safe range as milliseconds.
  const sound =
    server &&
    (server.status === 'IN_PROGRESS' || server.status === 'PAUSED') &&
    typeof server.id === 'string' &&
    server.id &&
    typeof server.enrollmentId === 'string' &&
    server.enrollmentId &&
    isCount(server.version, 1) &&
    isCount(server.actualDurationSeconds, 0) &&
    Number.isSafeInteger(server.actualDurationSeconds * 1000) &&
    !Number.isNaN(startedAt)
  if (!sound) throw new Error('INVALID_ACTIVE_SESSION')

  const paused = server.status === 'PAUSED'
  // The spread comes first because the fields after it replace its phase and start. The server's
  // total is banked and an active session counts on from now: begun at 10:00 with 600 seconds
  // reported at 10:15, it shows ten minutes, since counting from startedAt would include the
  // pauses.
  return {
    ...startSession(details, now),
    phase: paused ? 'paused' : 'active',
    startedAt,
    accumulatedMs: server.actualDurationSeconds * 1000,
    lastResumedAt: paused ? null : now,
    serverId: server.id,
    serverVersion: server.version,
    enrollmentId: server.enrollmentId,
    maximumDurationSeconds: server.maximumDurationSeconds ?? null,
  }
}

export function sessionDurationMs(session: ExerciseSessionMirror | null | undefined, now = Date.now()) {
  if (!session || session.phase === 'submitted') return 0
  const { accumulatedMs, lastResumedAt, maximumDurationSeconds: cap } = session
  const running = session.phase === 'active' && lastResumedAt !== null ? Math.max(0, now - lastResumedAt) : 0
  // A cap that is null, absent or fractional doesn't limit. With 3500000 banked, 200000 running
  // and a cap of 3600 seconds the result is 3600000.
  return Math.min(accumulatedMs + running, Number.isInteger(cap) ? cap! * 1000 : SESSION_MAX_MILLIS)
}

export function shouldAutoEnd(session: ExerciseSessionMirror | null | undefined, now = Date.now()) {
  if (session?.phase !== 'active' || !Number.isInteger(session.maximumDurationSeconds)) return false
  // The duration is already cut to the cap, so it can equal the cap but not exceed it; a plain
  // "greater than" would never hold.
  return sessionDurationMs(session, now) >= session.maximumDurationSeconds! * 1000
}

/** An estimate to show; the server's review decides the credit. */
export function creditedHours(durationMs: number, minimumMinutes: number | null, maximumMinutes = 60) {
  // Null means that no estimate is possible, while 0 means that the exercise is shorter than the
  // minimum.
  if (!isCount(minimumMinutes, 1) || minimumMinutes > 1440) return null
  if (!Number.isFinite(durationMs) || durationMs < 0) return null
  // Only full minutes count. With a minimum of 30, 29:59 gives 0 and 45 minutes give 0.75; 90
  // minutes are cut to 60 and give 1.
  const minutes = Math.floor(durationMs / 60_000)
  return minutes < minimumMinutes ? 0 : Math.min(minutes, maximumMinutes) / 60
}

export function formatTimer(durationMs: number) {
  // Negative durations show as zero. Hours don't wrap at a day: 90061000 gives 25:01:01.
  const total = Math.max(0, Math.floor(durationMs / 1000))
  return [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}

/** Null when an exercise may start now, else the reason why not. */
export function canStartExercise(
  window: Omit<CheckInTimeWindow, 'semesterDeadline'>,
  now: Date | number = serverNow(),
) {
  const { dailyStartTime: opens, dailyEndTime: closes, dateRangeStart: first, dateRangeEnd: last } = window
  // Has to come first: null times and dates count as "no limit" below, so rules that haven't
  // loaded could let a start through.
  if (window.windowMode === 'unavailable') {
    return tx(
      '打卡规则尚未从服务器加载，请刷新后重试',
      'Check-in rules have not loaded from the server. Refresh and try again.',
    )
  }
  const { date: today, time } = shanghaiParts(now)

  // Two nulls mean no daily limit, but a single one is a broken configuration and not an open end.
  if (opens !== null || closes !== null) {
    const isTime = (text: string | null): text is string => /^\d\d:\d\d$/.test(text ?? '')
    if (!isTime(opens) || !isTime(closes)) {
      return tx(
        '打卡时间配置无效，请联系管理员',
        'The check-in time configuration is invalid. Contact an administrator.',
      )
    }
    // Two-digit hours and minutes compare as text in time order. An opening later than the closing
    // spans midnight: for 22:00 to 02:00, 23:30 and 01:15 pass and 12:00 doesn't.
    const open = opens <= closes ? opens <= time && time <= closes : time >= opens || time <= closes
    if (!open) {
      return tx(
        `当前不在可运动时段（${opens} - ${closes}）`,
        `Exercise is unavailable now (${opens} - ${closes}).`,
      )
    }
  }
  // Past midnight in such a window, the date checks use the new day, not the evening on which it
  // opened.
  if (window.excludedDates.includes(today)) {
    return tx('今日为特殊排除日，不可开始运动', 'Today is an excluded date; exercise cannot be started.')
  }
  // An empty bound is no limit. The shape must be right before the next check, which compares
  // dates as text.
  if ([first, last].some((date) => date && !/^\d{4}-\d\d-\d\d$/.test(date))) {
    return tx(
      '打卡日期范围配置无效，请联系管理员',
      'The check-in date range is invalid. Contact an administrator.',
    )
  }
  if ((first && today < first) || (last && today > last)) {
    return tx(
      `当前不在开放日期（${first ?? ''} 至 ${last ?? ''}）`,
      `Check-in is unavailable outside ${first ?? ''} to ${last ?? ''}.`,
    )
  }
  return null
}

interface RecordDay {
  creditType: string
  businessDate?: string | null
  submittedAt?: string | null
}

export function hasSubmittedCheckInToday(
  workspace: { records: RecordDay[] },
  now: Date | number = serverNow(),
) {
  const today = businessToday(now)
  // Offset records don't count as a check-in. The business date wins; the submission time serves
  // without one, with its first ten characters taken as written.
  return workspace.records.some(
    (record) =>
      record.creditType !== 'offset' &&
      (record.businessDate || record.submittedAt || '').slice(0, 10) === today,
  )
}
