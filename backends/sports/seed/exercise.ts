/*
 * Fills the demo with exercise records for four enrolments. Each table row is a short tuple, which
 * `addRecord` expands into a completed session, then the media and the record; the session comes
 * first because both others carry its id. `valid` and `waiting` supply the review state, which is
 * laid over the defaults of a plain submitted record. `addMedia` stores an item together with its
 * bytes and hands back the id for the record's materials. Days are counted back from the clock's
 * `now`.
 */
import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { beijing } from '../../core/clock'
import { demoOf } from '../demo'
import { businessDayOf, newSession, recordsOf, type StoredRecord, type StoredSession } from '../exercise'
import { mediaOf, objectKeyOf } from '../media'
import { trackPicture } from '../picture'
import type { Enrollment } from '../school'
import type { Sports } from '../sports'

/**
 * The optional last part overrides fields of the stored record, except `video`, which only asks
 * for a film.
 */
type Entry = [
  daysAgo: number,
  minutes: number,
  credit: 'course' | 'general',
  sport: string,
  description: string,
  further?: Partial<StoredRecord> & { video?: true },
]

/**
 * Leaves the credited time to `addRecord`, so a valid record earns its full eligible minutes
 * unless the row says otherwise.
 */
const valid = (publicComment: string | null = null): Partial<StoredRecord> => ({
  status: 'REVIEWED',
  workflowStage: 'DONE',
  currentReview: { result: 'VALID', reasonCode: null, publicComment },
})
const waiting = (workflowStage: string): Partial<StoredRecord> => ({ status: 'SUBMITTED', workflowStage })

/** 390 course minutes and 240 general ones are valid; the others show every other state. */
const linsExercise: Entry[] = [
  [1, 46, 'course', 'BADMINTON', '双打练习，重点练后场步法', waiting('PENDING_TEACHER')],
  [2, 35, 'general', 'RUNNING', '湖边晨跑', waiting('PENDING_AI')],
  [
    3,
    52,
    'course',
    'BADMINTON',
    '教学赛两场',
    {
      ...waiting('AWAITING_SUPPLEMENT'),
      currentReview: {
        result: 'RETURNED',
        reasonCode: 'UNCLEAR_EVIDENCE',
        publicComment: '照片里看不清场地，请补一张场边的照片。',
      },
    },
  ],
  [
    5,
    40,
    'general',
    'CYCLING',
    '环湖骑行',
    { ...waiting('PENDING_TEACHER'), materialVersion: 2, workflowVersion: 3 },
  ],
  [6, 30, 'general', 'YOGA', '睡前拉伸', waiting('TECHNICAL')],
  [8, 63, 'course', 'BADMINTON', '杀球和网前', { ...valid('动作很稳，继续保持。'), video: true }],
  [10, 45, 'general', 'RUNNING', '操场 6 公里', valid()],
  [12, 61, 'course', 'BADMINTON', '和室友打了三局', valid()],
  [
    15,
    26,
    'general',
    'OTHER',
    '第一次尝试',
    {
      sportName: '攀岩',
      status: 'REVIEWED',
      workflowStage: 'DONE',
      creditedDurationSeconds: 0,
      currentReview: {
        result: 'INVALID',
        reasonCode: 'SESSION_MISMATCH',
        publicComment: '照片拍摄时间与本次运动不符。',
      },
    },
  ],
  [17, 45, 'course', 'BADMINTON', '发球专项', valid()],
  [
    20,
    41,
    'general',
    'SWIMMING',
    '学校泳池 800 米',
    { ...valid(), creditedDurationSeconds: 0, creditReason: 'WEEKLY_LIMIT_REACHED' },
  ],
  [22, 62, 'general', 'SWIMMING', '蛙泳换气', valid()],
  [26, 60, 'course', 'BADMINTON', '混双配合', valid()],
  [31, 45, 'general', 'FITNESS', '核心训练', { ...valid(), recordOrigin: 'HISTORICAL' }],
  [37, 45, 'course', 'BADMINTON', '步法课后练习', valid()],
  [44, 30, 'general', 'YOGA', '清晨瑜伽', valid()],
  [52, 75, 'course', 'BADMINTON', '院系友谊赛', valid('比赛加油！')],
  [60, 60, 'general', 'RUNNING', '夜跑', valid()],
  [66, 60, 'course', 'BADMINTON', '开学第一练', valid()],
]

/**
 * Gives 115 valid course minutes and 32 general ones. The run of 14 days ago has missed its
 * deadline for more material, as it is not under ten days old.
 */
const susBadminton: Entry[] = [
  [4, 55, 'course', 'BADMINTON', '单打', valid()],
  [11, 60, 'course', 'BADMINTON', '双打', valid()],
  [
    14,
    42,
    'general',
    'RUNNING',
    '夜跑',
    {
      ...waiting('AWAITING_SUPPLEMENT'),
      currentReview: { result: 'RETURNED', reasonCode: 'UNCLEAR_EVIDENCE', publicComment: '照片太暗。' },
    },
  ],
  [19, 32, 'general', 'TENNIS', '网球入门', valid()],
]
const susSwimming: Entry[] = [
  [2, 48, 'course', 'SWIMMING', '自由泳 1500 米', waiting('PENDING_TEACHER')],
  [9, 60, 'course', 'SWIMMING', '转身练习', valid()],
]

/** Every day something, five times a week with credit: the target is long met. */
const fangsTerm = Array.from({ length: 72 }, (_, day): Entry => {
  // Weeks are blocks of seven counted back from yesterday: `day` 5 and 6, that is 6 and 7 days
  // ago, are valid but earn nothing.
  const further =
    day % 7 < 5 ? valid() : { ...valid(), creditedDurationSeconds: 0, creditReason: 'WEEKLY_LIMIT_REACHED' }
  // Odd days bring 30 to 34 general minutes, even ones 31 or 33 course minutes. `day` 7, for
  // example, is a run of 32 minutes 8 days ago.
  return day % 2
    ? [day + 1, 30 + (day % 5), 'general', 'RUNNING', '湖边慢跑', further]
    : [day + 1, 31 + (day % 4), 'course', 'BADMINTON', '步法和多球', further]
})

export function seed(sports: Sports) {
  const { enrollments } = demoOf(sports)
  for (const entry of fangsTerm) addRecord(sports, enrollments.fang, entry)
  for (const entry of linsExercise) addRecord(sports, enrollments.lin, entry)
  for (const entry of susBadminton) addRecord(sports, enrollments.suBadminton, entry)
  for (const entry of susSwimming) addRecord(sports, enrollments.suSwimming, entry)
}

function addRecord(
  sports: Sports,
  { id: enrollmentId, classSectionId, userId }: Enrollment,
  [daysAgo, minutes, credit, sportType, description, { video, ...further } = {}]: Entry,
) {
  const now = sports.clock.now()
  // The time of day follows from the date, so it doesn't vary between runs: 15 days ago gives 15 %
  // 3 = 0 and thus 07:10.
  const startedAt = Date.parse(beijing(now, -daysAgo, ['07:10', '17:30', '19:05'][daysAgo % 3]))
  // Adds 0 to 3 minutes to the active time, like a pause. The 26 minutes of 15 days ago last 29,
  // until 07:39, and are submitted at 07:44.
  const endedAt = startedAt + (minutes + (daysAgo % 4)) * 60_000
  // Session and record share this value, so an override in the row reaches both.
  const origin = further.recordOrigin ?? 'LIVE'
  const session = newSession(sports, userId, enrollmentId, {
    startedAt,
    endedAt,
    status: 'COMPLETED',
    activeMs: minutes * 60_000,
    runningSince: null,
    origin,
  })
  const submittedAt = new Date(endedAt + 5 * 60_000).toISOString()
  // A session counts for 60 minutes at most. The 390 course minutes of `linsExercise` rest on
  // this: its 63, 61 and 75 enter as 60 each.
  const eligibleMinutes = Math.min(60, minutes)
  const materialVersion = further.materialVersion ?? 1
  // `further` comes last and wins over the defaults, so a row can set the credited seconds to 0
  // while the actual duration stays. One picture is stored per material version: the ride of 5
  // days ago has two, with looks 5 and 6.
  const record: StoredRecord = {
    id: sports.newId(),
    version: 2,
    userId,
    enrollmentId,
    classSectionId,
    sessionId: session.id,
    status: 'SUBMITTED',
    creditType: credit === 'course' ? 'COURSE_RELATED' : 'GENERAL',
    sportType,
    sportName: null,
    description,
    recordOrigin: origin,
    businessDate: businessDayOf(session),
    submittedAt,
    actualDurationSeconds: minutes * 60,
    creditedDurationSeconds: eligibleMinutes * 60,
    eligibleMinutes,
    creditReason: null,
    currentReview: null,
    workflowStage: null,
    workflowVersion: 1,
    materialVersion,
    materials: Array.from({ length: materialVersion }, (_, index) => ({
      mediaId: addMedia(sports, session, pictureOf(daysAgo + index)),
      materialVersion: index + 1,
    })),
    // What was returned long ago is too late by now.
    supplementEndsAt:
      further.workflowStage === 'AWAITING_SUPPLEMENT' ? beijing(now, daysAgo < 10 ? 2 : -1, '22:00') : null,
    ...further,
  }
  // The film comes after the pictures and belongs to the first submission.
  if (video) record.materials.push({ mediaId: addMedia(sports, session, film), materialVersion: 1 })
  recordsOf(sports).set(record.id, record)
}

const pictures = new Map<number, Buffer>()

function pictureOf(seed: number) {
  // The remainder alone decides the look, so at most eight pictures are drawn, however many
  // records there are. Media share these buffers, so nothing may write into them.
  const look = seed % 8
  const bytes = pictures.get(look) ?? trackPicture(look)
  pictures.set(look, bytes)
  return { bytes, mediaType: 'IMAGE', mimeType: 'image/png', durationSeconds: null } as const
}

/**
 * Read when the module loads, so a missing file makes the import fail. The path is relative to
 * this module, not to the working directory.
 */
const film = {
  bytes: readFileSync(new URL('../runner.webm', import.meta.url)),
  mediaType: 'VIDEO',
  mimeType: 'video/webm',
  durationSeconds: 3,
} as const

function addMedia(
  sports: Sports,
  { id: sessionId, userId }: StoredSession,
  { bytes, ...facts }: ReturnType<typeof pictureOf> | typeof film,
): string {
  // Unlike an attachment of an application, this item is bound from the start, to the session it
  // was taken in.
  const media = {
    ...facts,
    id: sports.newId(),
    version: 3,
    userId,
    sessionId,
    businessPurpose: 'EXERCISE_RECORD',
    fileSizeBytes: bytes.length,
    captureSource: 'IN_APP_CAMERA',
    declaredContentSha256: createHash('sha256').update(bytes).digest('hex'),
    uploadSessionId: sports.newId(),
    uploadEndsAt: 0,
    state: 'CONFIRMED',
    boundTo: sessionId,
    readsLeft: 0,
    failureCode: null,
    verifiedMimeType: facts.mimeType,
  } as const
  mediaOf(sports).all.set(media.id, media)
  sports.objects.put(objectKeyOf(media), bytes, media.mimeType)
  return media.id
}
